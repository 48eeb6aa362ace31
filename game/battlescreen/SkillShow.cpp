/*
 * Turns the finished results of skills, items, buffs and fever attacks into cut-ins, effects,
 * sounds and timed sequences on the battle stage. The result functions build one sequence from the
 * changes that DamageShow makes, and then let EnemyShow play the falls of killed enemies. A step
 * that takes a callback either hands it on to the effect, cut-in or sequence that ends the step,
 * or runs it at once when there is nothing to show, so that the caller's chain of steps goes on.
 */
#include "game/battlescreen/SkillShow.h"

#include <algorithm>

#include "data/masterdata/CharaMstDataManager.h"
#include "data/masterdata/ItemMstDataManager.h"
#include "data/masterdata/ZibuSkillManager.h"
#include "engine/base/Format.h"
#include "game/battle/BossTemplate.h"
#include "game/battle/ZibuItemController.h"
#include "game/battlescreen/BattleSounds.h"
#include "game/battlescreen/EffectNames.h"

namespace game {
namespace {

constexpr float Start = 0.001f;  // before the first step, in seconds

// Calling an empty std::function throws, and a callback here may be empty because the caller gave
// none or because an effect has already taken it.
void Call(const std::function<void()>& action) {
    if (action) action();
}

// A change that is not valid counts as no kill, whatever its Killed field holds. The index is the
// enemy's slot.
EnemyShow::Flags KilledOf(const SkillResult::Changes& changes) {
    EnemyShow::Flags killed{};
    for (size_t i = 0; i < changes.size(); ++i) killed[i] = changes[i].IsValid && changes[i].Killed;
    return killed;
}

}  // namespace

// --- Cut-in and effects ---

void SkillShow::SyncSkillCutin(int userId, Action onComplete) {
    const ZibuCombatUnit& member = stage_.PlayerUnit(userId);
    PostSe("Play_ui_ingame_char_skill_cuting");
    const CharaMstData* chara = CharaMstDataManager::Instance()->GetMstById(member.MasterId);
    // The extra effect in the colour of the element needs rarity 5 or more and a master record.
    // Without the record the cut-in itself still plays.
    if (member.Rarity >= 5 && chara) {
        const std::string_view effect =
            EffectOf(cutinEffectName, static_cast<ZibuAttribute>(chara->Attribute));
        if (!effect.empty()) stage_._effectController->BeginEffect(effect, stage_.Middle());
    }
    // Rarity 5 and above share one clip, and anything below 4 falls back to the lowest: a member
    // of rarity 3 gets "Level1Cutin".
    stage_.PlayCutin(member,
                     member.Rarity >= 5   ? "Level5Cutin"
                     : member.Rarity == 4 ? "Level4Cutin"
                                          : "Level1Cutin",
                     std::move(onComplete));
    if (auto* sounds = SonqSoundManager::Instance())
        sounds->PlayCharaVoice(member.MasterId, SonqSoundManager::CharaVoiceType::SKL, false);
    PostVoice(engine::Format("Play_{0}_ASK", member.MasterId));
}

void SkillShow::SyncSkillBeginVfx(const SkillResult& result, int userId, SkillUserType userType,
                                  Action onComplete) {
    const ZibuMainSkill* skill = ZibuSkillManager::Instance()->GetSkill(result.SkillId);
    if (!skill || skill->BeginEffect.empty()) return Call(onComplete);

    // The effect starts in the middle of the stage unless the skill asks for position 1, its user.
    // An enemy without a skeleton has no skill position, so its effect stays in the middle.
    Vec2 from = stage_.Middle();
    if (skill->BeginEffectStartPosition == 1 && userType == SkillUserType::Player)
        from = stage_.Card(userId).Position();
    if (skill->BeginEffectStartPosition == 1 && userType == SkillUserType::Enemy && stage_.Skeleton(userId))
        from = stage_.Skeleton(userId)->GetSkillPosition();

    // A following effect flies to the average position of the targets hit on the side opposite the
    // user. With two enemies hit at x = 2 and x = 6 it aims at x = 4. With no target hit it aims
    // at the middle, which also avoids a division by zero.
    if (skill->BeginEffectIsFollow) {
        Vec2 sum;
        int targets = 0;
        for (int i = 0; i < BattleStage::Slots; ++i) {
            const bool isOnEnemies = userType == SkillUserType::Player;
            if (!(isOnEnemies ? result.IsHitEnemy(i) : result.IsHitPlayer(i))) continue;
            sum += isOnEnemies ? stage_.Enemy(i).EffectHitPos(true) : stage_.Card(i).Position();
            ++targets;
        }
        const Vec2 aim = targets > 0 ? sum / static_cast<float>(targets) : stage_.Middle();
        stage_._effectController->BeginEffect(skill->BeginEffect, from, aim, std::move(onComplete));
    } else {
        stage_._effectController->BeginEffect(skill->BeginEffect, from, std::move(onComplete));
    }
    PostEffectSe(skill->BeginEffect);
}

// The exchange leaves the caller's variable empty, so a loop over targets can pass the same
// variable each time. With three targets hit, the first effect gets the callback and the other two
// get an empty one, so it is not run three times. The callback is handed over even if the returned
// pointer is null.
EffectSetting* SkillShow::BeginAt(const std::string& effect, Vec2 center, Vec2 bottom, Action& onComplete) {
    EffectSetting* begun =
        stage_._effectController->BeginEffect(effect, center, std::exchange(onComplete, {}));
    // Where the effect wants to stand is known only from the begun instance, so it begins at the
    // center and is then moved down.
    if (begun && begun->Option() == EffectPosOption::Bottom)
        begun->GetObject().place.SetWorldPosition(bottom);
    return begun;
}

void SkillShow::BeginOnPlayers(const std::string& effect, const SkillResult& result, Action& onComplete) {
    for (int i = 0; i < BattleStage::Slots; ++i)
        if (result.IsHitPlayer(i))
            BeginAt(effect, stage_.Card(i).Position(), stage_.Card(i).EffectHitPos(false), onComplete);
}

void SkillShow::BeginOnEnemies(const std::string& effect, const SkillResult& result, Action& onComplete) {
    for (int i = 0; i < BattleStage::Slots; ++i) {
        if (!result.IsHitEnemy(i)) continue;
        const EnemyDisplay& enemy = stage_.Enemy(i);
        const EffectSetting* begun =
            BeginAt(effect, enemy.EffectHitPos(true), enemy.EffectHitPos(false), onComplete);
        // The enemy flashes for as long as the effect on it lasts, so this needs both a begun
        // effect and a skeleton.
        if (begun && stage_.Skeleton(i)) stage_.Skeleton(i)->FlashMultipleTime(begun->Duration());
    }
}

engine::Vec2 SkillShow::MiddleOf(bool isPlayers) const {
    return (isPlayers ? stage_._onPlayerSkillPos : stage_._movableGroundCenter)->place.WorldPosition();
}

void SkillShow::SyncSkillEndVfx(const SkillResult& result, bool useByPlayer, Action onComplete) {
    const ZibuMainSkill* skill = ZibuSkillManager::Instance()->GetSkill(result.SkillId);
    if (!skill || skill->EndEffect.empty()) return Call(onComplete);
    PostEffectSe(skill->EndEffect);

    // This moves the callback away, and a moved-from std::function has no specified content. The
    // branches that use it therefore return without reaching the Call at the end.
    const auto beginOne = [&](bool isOnPlayer) {
        return stage_._effectController->BeginSkillEndVfx(skill->EndEffect, MiddleOf(isOnPlayer), isOnPlayer,
                                                          std::move(onComplete));
    };
    // Own and opposing are seen from the user, while the two helpers are split into members and
    // enemies. For an enemy's skill useByPlayer is false, so its own side (true) leads to the
    // enemies and the opposing side (false) to the members.
    const auto beginOnSide = [&](bool isOwn) {
        if (isOwn == useByPlayer) {
            BeginOnPlayers(skill->EndEffect, result, onComplete);
        } else {
            BeginOnEnemies(skill->EndEffect, result, onComplete);
        }
    };
    // A single effect covers the whole opposing side. When a member used the skill, the enemies
    // that were hit flash for the length of that one effect.
    if (skill->IsOpposeTargetAll && skill->IsOneEffect) {
        const EffectSetting* begun = beginOne(!useByPlayer);
        for (int i = 0; begun && useByPlayer && i < BattleStage::Slots; ++i)
            if (result.IsHitEnemy(i) && stage_.Skeleton(i))
                stage_.Skeleton(i)->FlashMultipleTime(begun->Duration());
        return;
    }
    if (skill->IsOpposeTargetAll) {
        beginOnSide(false);
    } else if (skill->IsSelfTargetAll && skill->IsOneEffect) {
        beginOne(useByPlayer);
        return;
    } else if (skill->IsSelfTargetAll) {
        beginOnSide(true);
    } else {
        // Side 1 shows the effect on the user's side alone, side 2 on the opposing side alone, and
        // other values on both. The user's own side goes first, so a target hit there gets the
        // callback before the opposing ones.
        if (skill->EndEffectSide != 2) beginOnSide(true);
        if (skill->EndEffectSide != 1) beginOnSide(false);
    }
    Call(onComplete);  // does nothing if an effect has taken over the callback
}

void SkillShow::SyncItemEndVfx(const SkillResult& result, Action onComplete) {
    const auto* items = stage_.Get<ZibuItemController>();
    // ItemId is used as an index into the current items, not as a master id, so it is checked
    // against both ends of the range before the access.
    const bool isSlot = items && result.ItemId >= 0 && result.ItemId < Constants::MAX_ITEM_IN_PUZZLE;
    const BattleItem* item = isSlot ? &items->CurrentItems[result.ItemId] : nullptr;
    if (!item || !item->Effect || item->Effect->VfxEnd.empty()) return Call(onComplete);

    using Target = ZibuSkill::SkillTargetType;
    const std::string& effect = item->Effect->VfxEnd;
    const auto target = static_cast<Target>(item->Effect->Target);
    const int32_t id = item->Master ? item->Master->Id : 0;
    PostEffectSe(effect);
    // Items 3 and 11 show their effect on each target hit even though they aim at a whole side. An
    // item without a master record has id 0 here and so takes the shared effect.
    if ((target == Target::FriendAll || target == Target::OpposeAll) && id != 3 && id != 11) {
        stage_._effectController->BeginSkillEndVfx(effect, MiddleOf(target == Target::FriendAll), false,
                                                   std::move(onComplete));
        return;
    }
    // Both sides are gone through, and the hit flags decide who gets an effect. Enemies come
    // first, so the callback goes to a member's effect only if no enemy was hit.
    for (int i = 0; i < BattleStage::Slots; ++i) {
        const Vec2 ring = stage_.Enemy(i)._enemyItemCircle->place.WorldPosition();
        if (result.IsHitEnemy(i)) BeginAt(effect, ring, ring, onComplete);
    }
    for (int i = 0; i < BattleStage::Slots; ++i) {
        const Vec2 card = stage_.Card(i).Position();
        if (result.IsHitPlayer(i)) BeginAt(effect, card, card, onComplete);
    }
    Call(onComplete);
}

// --- The results of skills and items ---

SkillShow::Action SkillShow::PlayRecovery(int member) {
    // The slot is captured rather than the position, so the card's place is read when the effect
    // starts. The action also holds this object, which must live as long as the sequence that uses
    // the action.
    return [this, member] {
        stage_._effectController->BeginEffect(recoveryEffectName, stage_.Card(member).Position());
    };
}

// The changed cells are all inserted at time 0 of an inner sequence, so they turn together and
// count as one step. Without a board or a changed cell, steps is left as it was.
void SkillShow::AppendBoard(engine::Sequence& steps, const SkillResult& result) {
    BattleControls* battle = stage_._panelController;
    if (!battle || !result.IsBoardChanged()) return;
    engine::Sequence cells(stage_);
    for (size_t i = 0; i < SkillResult::Cells; ++i)
        if (result.BoardChange[i])
            cells.Insert(0, battle->SkillBoardChange(static_cast<int32_t>(i), result.BoardSkillType,
                                                     result.BoardAttribute[i], result.BoardSpecial[i]));
    steps.Append(cells);
}

// Shows the changes of all enemies at the same time.
bool SkillShow::AppendEnemies(engine::Sequence& steps, const SkillResult& result) {
    engine::Sequence enemies(stage_);
    bool isHurt = false;
    for (int i = 0; i < BattleStage::Slots; ++i) {
        const UnitSkillDamage &hp = result.EnemyHpChange[i], &mp = result.EnemyMpChange[i];
        if (hp.IsValid) {
            enemies.Insert(0, damage_.EnemyHpChange(hp, true));
            // A change of HP takes precedence over a debuff on the same enemy. The reaction to a
            // debuff is called right here, while the sequence is still being built, so it does not
            // wait for the steps before it.
            isHurt = true;
        } else if (result.IsEnemyDebuff[i] && stage_.Skeleton(i)) {
            stage_.Skeleton(i)->Damage(1);
        }
        if (mp.IsValid) enemies.Insert(0, damage_.EnemyMpChange(mp));
    }
    steps.Append(enemies);
    // The pause follows only when some enemy's HP changed; MP changes alone add none.
    if (isHurt) steps.AppendInterval(0.5f);
    return isHurt;
}

// Members and enemies hurt by counters are shown at the same time, as one step. The result tells
// the caller whether a second round of falls has to be played.
bool SkillShow::AppendCounters(engine::Sequence& steps, const SkillResult& result) {
    engine::Sequence counters(stage_);
    bool isAny = false;
    for (int i = 0; i < BattleStage::Slots; ++i) {
        if (result.CounterPlayer[i].IsValid)
            counters.Insert(0, damage_.PlayerHpChange(result.CounterPlayer[i], {}, true));
        if (result.CounterEnemy[i].IsValid)
            counters.Insert(0, damage_.EnemyHpChange(result.CounterEnemy[i], false));
        isAny |= result.CounterPlayer[i].IsValid || result.CounterEnemy[i].IsValid;
    }
    steps.Append(counters);
    return isAny;
}

void SkillShow::SyncSkillResult(const SkillResult& result, Action onComplete, bool checkCounter) {
    engine::Sequence steps(stage_);
    steps.AppendInterval(Start);
    AppendBoard(steps, result);
    if (stage_._panelController) stage_._panelController->CheckSpecialDropVFX();
    for (int i = 0; i < BattleStage::Slots; ++i) {
        if (result.PlayerHpChange[i].IsValid)
            steps.Join(damage_.PlayerHpChange(result.PlayerHpChange[i], PlayRecovery(i), false));
        if (result.PlayerMpChange[i].IsValid) steps.Join(damage_.PlayerMpChange(result.PlayerMpChange[i]));
    }
    AppendEnemies(steps, result);
    const bool hasCounters = checkCounter && AppendCounters(steps, result);

    // The callback must wait for both rounds of falls when there are counters. Then the count goes
    // from 2 to 1 after the first round and to 0 after the second, which runs it; without counters
    // the first round is enough. The count is shared because copies of a std::function would
    // otherwise each have their own.
    const auto left = std::make_shared<int>(hasCounters ? 2 : 1);
    const Action onFallen = [left, onComplete = std::move(onComplete)] {
        if (--*left == 0) Call(onComplete);
    };
    const Flags killed = KilledOf(result.EnemyHpChange);
    enemies_.EnemiesKilledByItr(killed, steps, onFallen);
    if (hasCounters) {
        Flags byCounter = KilledOf(result.CounterEnemy);
        // An enemy killed by the skill already falls in the first round. If the counter marks it
        // as killed too, it is taken out here, so that it does not fall twice.
        for (size_t i = 0; i < killed.size(); ++i) byCounter[i] = byCounter[i] && !killed[i];
        enemies_.EnemiesKilledByItr(byCounter, steps, onFallen);
    }
    // The icons are redrawn at once and do not wait for the sequence.
    stage_.UpdatePlayersBuffIcon();
    stage_.UpdateEnemiesBuffIcon();
}

void SkillShow::SyncItemResult(const SkillResult& result, Action onComplete) {
    engine::Sequence steps(stage_);
    steps.AppendInterval(Start);
    AppendBoard(steps, result);
    for (int i = 0; i < BattleStage::Slots; ++i)
        if (result.PlayerHpChange[i].IsValid)
            steps.Join(damage_.PlayerHpChange(result.PlayerHpChange[i], {}, false));
    // Unlike in SyncSkillResult, MP gains are appended one by one, each with its own effect on the
    // card just before the bar changes.
    for (int i = 0; i < BattleStage::Slots; ++i) {
        if (!result.PlayerMpChange[i].IsValid) continue;
        steps.AppendCallback([this, i] {
            stage_._effectController->BeginEffect("Item/FxItemSkillCureWheel01", stage_.Card(i).Position());
        });
        steps.Append(damage_.PlayerMpChange(result.PlayerMpChange[i]));
    }
    // The sound is posted once for each enemy that takes damage, now and not as a step of the
    // sequence. Heals stay silent.
    for (const UnitSkillDamage& change : result.EnemyHpChange)
        if (change.IsValid && !change.IsHeal) PostSe("Play_enemy_hit_rnd");
    AppendEnemies(steps, result);
    enemies_.EnemiesKilledByItr(KilledOf(result.EnemyHpChange), steps, std::move(onComplete));
    stage_.UpdatePlayersBuffIcon();
    stage_.UpdateEnemiesBuffIcon();
    if (result.EnemyApChange > 0) stage_.SetTapCount();
}

// --- Buffs ---

// Plays the effects of new buffs. Returns true when one of them has removed other buffs.
bool SkillShow::ShowNewBuffs(ZibuCombatUnit& unit, Vec2 center, Vec2 bottom) {
    bool hasRemoved = false;
    for (ZibuBuff& buff : unit.BuffAttached) {
        // The flag is set in the same step as it is read, so a buff is announced once however
        // often this runs. This is why the unit is not const.
        if (std::exchange(buff.ShowedEffect, true)) continue;
        Action none;
        if (!buff.Effect.empty()) BeginAt(buff.Effect, center, bottom, none);
        // A percentage of exactly 0 gets the sound of a drop.
        PostSe(buff.Percentage > 0 ? "Play_FxSkillStatusParaUpM01" : "Play_FxSkillStatusParaDownM01");
        hasRemoved |=
            buff.Type == ZibuBuff::BuffType::RemoveBuff || buff.Type == ZibuBuff::BuffType::RemoveDebuff;
    }
    return hasRemoved;
}

void SkillShow::SyncBuffAddEffect() {
    bool redrawPlayers = false, redrawEnemies = false;
    for (int i = 0; i < BattleStage::Slots; ++i) {
        const PlayerCard& card = stage_.Card(i);
        if (stage_.PlayerUnit(i).IsOk())
            redrawPlayers |= ShowNewBuffs(stage_.PlayerUnit(i), card.Position(), card.EffectHitPos(false));
    }
    // The icons need a redraw here only when a new buff has removed others from one of the
    // members. The enemies are handled the same way below.
    if (redrawPlayers) stage_.UpdatePlayersBuffIcon();
    for (int i = 0; i < BattleStage::Slots; ++i) {
        const EnemyDisplay& enemy = stage_.Enemy(i);
        if (stage_.EnemyUnit(i).IsOk())
            redrawEnemies |=
                ShowNewBuffs(stage_.EnemyUnit(i), enemy.EffectHitPos(true), enemy.EffectHitPos(false));
    }
    if (redrawEnemies) stage_.UpdateEnemiesBuffIcon();
}

bool SkillShow::FallsLast(int enemy) const {
    return stage_.EnemyUnit(enemy).IsBoss || BossTemplate::DueToExit(*stage_._combatManager, enemy);
}

// The callback has one owner: the sequence itself when nobody is left to fall, or else the delayed
// falls that follow the sequence.
void SkillShow::EndWith(engine::Sequence steps, std::vector<int> last, Action onComplete) {
    if (last.empty()) {
        steps.OnComplete(std::move(onComplete));
    } else {
        enemies_.delayPlayKillAnim(std::move(last), steps, std::move(onComplete));
    }
}

void SkillShow::SyncBuffResult(const BuffUpdateResult& result, Action onComplete) {
    stage_.UpdatePlayersBuffIcon();
    stage_.UpdateEnemiesBuffIcon();

    // The members' changes and the enemies' rounds both start at time 0 of the outer sequence, so
    // neither side waits for the other.
    engine::Sequence both(stage_), steps(stage_);
    for (int i = 0; i < BattleStage::Slots; ++i)
        for (const UnitSkillDamage& change : result.PlayerHpChange[i])
            if (change.IsValid) both.Insert(0, damage_.PlayerHpChange(change, PlayRecovery(i), false));

    // An enemy's changes are shown one after another.
    size_t count = 0;
    // The longest list sets the number of rounds. If one enemy has three changes and another has
    // one, the first round shows both and the next two show the first enemy alone. Each round is
    // followed by 0.3 seconds of rest.
    for (const auto& changes : result.EnemyHpChange) count = std::max(count, changes.size());
    std::vector<int> last;
    for (size_t step = 0; step < count; ++step) {
        engine::Sequence together(stage_);
        for (int i = 0; i < BattleStage::Slots; ++i) {
            const auto& changes = result.EnemyHpChange[i];
            if (step >= changes.size() || !changes[step].IsValid) continue;
            engine::Sequence change = damage_.EnemyHpChange(changes[step], true);
            // An enemy may fall only after its last change, or later numbers would appear on a
            // fallen enemy. One that falls last is put on the list for EndWith instead, in the
            // order of the rounds.
            if (step + 1 == changes.size() && changes[step].Killed) {
                if (FallsLast(i)) {
                    last.push_back(i);
                } else {
                    change.Append(enemies_.CreateEnemyKillAnimation(i));
                }
            }
            together.Insert(0, change);
        }
        steps.Append(together).AppendInterval(0.3f);
    }
    both.Insert(0, steps);
    EndWith(both, std::move(last), std::move(onComplete));
}

void SkillShow::SyncFeverAttackResult(const std::array<FeverAttackResult, BattleStage::Slots>& results,
                                      Action onComplete) {
    Flags killed{};
    std::vector<int> last;
    // The slot comes from EnemyId, not from the position in the array, so the results may stand in
    // any order.
    for (const FeverAttackResult& result : results) {
        if (!result.IsValid) continue;
        stage_.Enemy(result.EnemyId).FillHp(result.Remain);
        if (!result.Killed) continue;
        if (FallsLast(result.EnemyId)) {
            last.push_back(result.EnemyId);
        } else {
            killed[result.EnemyId] = true;
        }
    }
    engine::Sequence steps(stage_);
    // The HP bars were already told their new values above. This wait gives them the time to
    // shrink before the ordinary enemies fall; those in the other list follow after the sequence.
    steps.AppendInterval(EnemyDisplay::DAMAGE_REDUCE_HP_TIME).Append(enemies_.EnemiesKilled(killed));
    EndWith(steps, std::move(last), std::move(onComplete));
}

}  // namespace game
