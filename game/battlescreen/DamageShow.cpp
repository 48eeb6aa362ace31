/*
 * Turns changes of a fighter's health or energy into what is seen and heard. Hits on enemies, by
 * pieces or skills, meet in ShowPieceDamage; hits on members meet in PlayerOnHitEffect, which runs
 * a sequence of its own and reports its end through a callback. HP and gauges live in the units,
 * and the code here carries them over to the cards and enemy displays. The Change methods return
 * tweens for the caller to arrange, while the Sync methods act at the call.
 */
#include "game/battlescreen/DamageShow.h"

#include <cmath>

#include "framework/shared/CommonFunc.h"
#include "game/battle/BattleFormulas.h"
#include "game/battlescreen/BattleSounds.h"
#include "game/battlescreen/EffectNames.h"

namespace game {
namespace {

// The steps of PlayerOnHitEffect are measured in this time. From its start, the splash comes at
// 0.15 s, the number at 0.225 s, the card is smallest at 0.375 s and back to full size at 0.525 s.
constexpr float PLAYER_FLASH_TIME = 0.15f;

// Damage above 0 is shown as 1 at least.
int ShownDamage(float damage) { return damage > 0 && damage < 1 ? 1 : static_cast<int>(std::floor(damage)); }

// Invincibility is told by the damage value itself, so a caller must not alter such a value on its
// way here.
bool IsInvincible(int32_t damage) { return BattleFormulas::IsInvincible(static_cast<float>(damage)); }

}  // namespace

// --- Enemies ---

void DamageShow::ShowPieceDamage(const BattleScreen::EnemyHit& hit) {
    EnemyDisplay& enemy = stage_.Enemy(hit.EnemyId);
    // Only the look of the effect is left to chance: 0 or 1 gives the critical look. The number
    // goes by hit.IsCritical, so the two can differ.
    const bool looksCritical = CommonFunc::RandomInt(0, 10) < 2;
    stage_._effectController->BeginHitEffect(hit.IsSkill, looksCritical, hit.Attribute,
                                             enemy.EffectHitPos(true));
    // The panel controller hears only of hits that landed. A miss still gets the effect, the
    // skeleton's Damage animation and a text.
    if (!hit.IsMiss && stage_._panelController) stage_._panelController->OnEnemyHit(hit.EnemyId, hit.Remain);
    if (ZibuEnemySkeleton* skeleton = stage_.Skeleton(hit.EnemyId)) {
        const auto& perform = stage_.EnemyUnit(hit.EnemyId).PerformInfo;
        if (!hit.IsSkill) skeleton->Flash();
        skeleton->Damage(perform ? perform->DamageSpeed : 1);
    }
    enemy.ReduceHp(hit.Remain);
    PostSe("Play_enemy_hit_rnd");
    // ShownDamage rounds down but keeps a tiny hit visible: 0.4 is shown as 1, 12.7 as 12, and 0
    // stays 0.
    enemy.ShowDamageText(ShownDamage(hit.Damage), hit.HitAttr, hit.IsMiss, hit.IsCritical, hit.IsSkill);
}

// This sound plays at the call, while the rest waits until the sequence runs. `unit` is copied
// into the callback for that reason. A heal shows its effect and the new bar, but no number.
engine::Sequence DamageShow::EnemyHpChange(const UnitSkillDamage& unit, bool isSkill) {
    if (!unit.IsHeal) PostSe("Play_enemy_hit_rnd");
    engine::Sequence change(stage_);
    change.AppendCallback([this, unit, isSkill] {
        if (unit.IsHeal) {
            stage_._effectController->BeginEffect(recoveryEffectName, stage_.Enemy(unit.Id).Position());
            stage_.Enemy(unit.Id).SetHp(unit.Remain);
        } else {
            ShowPieceDamage({.EnemyId = unit.Id,
                             .Damage = unit.Change,
                             .Remain = unit.Remain,
                             .Attribute = unit.SkillAttr,
                             .IsMiss = unit.IsMissed,
                             .IsSkill = isSkill});
        }
    });
    return change;
}

engine::Tween DamageShow::EnemyMpChange(const UnitSkillDamage& unit) {
    return stage_.Enemy(unit.Id).FillSkillBar(unit.Remain, 0.5f);
}

void DamageShow::SyncEnemySkillGauge(int index, float percent) {
    stage_.Enemy(index).FillSkillBar(percent);
    stage_.SetAtkBg(index);
}

// --- Members ---

void DamageShow::PlayerOnHitEffect(const PlayerHit& hit, Action onComplete) {
    PlayerCard& card = stage_.Card(hit.PlayerId);
    // `hit` may be gone by the time the steps run, so the callbacks that need it hold copies. The
    // card is held by reference and has to outlive the sequence.
    const auto showNumber = [&card, hit] {
        card.ShowPlayerDamageText(hit.HitAttr, hit.Damage, hit.IsMiss, hit.IsCritical);
    };
    engine::Sequence steps(stage_);
    // Set before the early return below, so that a miss or an invincible member also reports the
    // end. PlayerHpChange relies on this to bring the HP up to date.
    steps.OnComplete(std::move(onComplete));
    if (hit.IsMiss || IsInvincible(hit.Damage)) {
        showNumber();
        // The number is already visible; this interval alone puts off `onComplete`, by 0.15 s.
        steps.AppendInterval(PLAYER_FLASH_TIME);
        return;
    }

    engine::Object& cardObject = card._playerCardBg->GetObject();
    ZibuEffectPlayerPanel& panel = *card._playerEffectPanel;
    steps.AppendInterval(PLAYER_FLASH_TIME);
    if (hit.IsShowSplash) {
        steps.AppendCallback([this, &card, hit] {
            // EnemyId is tested first, because -1 must not reach EnemyUnit as an index. An attack
            // effect with two empty names counts as none, and the card's own splash appears
            // instead.
            const auto* effect = hit.EnemyId >= 0 && stage_.EnemyUnit(hit.EnemyId).AttackEffect
                                     ? &*stage_.EnemyUnit(hit.EnemyId).AttackEffect
                                     : nullptr;
            if (effect && !(effect->BeginEffect.empty() && effect->EndEffect.empty())) {
                if (!effect->BeginEffect.empty()) syncEnemyAttackBeginVFX(*effect, hit.PlayerId, hit.EnemyId);
                if (!effect->EndEffect.empty()) syncEnemyAttackEndVFX(*effect, hit.PlayerId);
            } else {
                card._onAttackedSplash->SetActive(true);
            }
        });
    }
    steps.AppendInterval(PLAYER_FLASH_TIME / 2)
        .AppendCallback(showNumber)
        .AppendCallback([&card, &panel, hit] {
            // Runs even if an attack effect took the splash's place, since this step does not know
            // which of them was shown.
            if (hit.IsShowSplash) card._onAttackedSplash->SetActive(false);
            panel.GetObject().SetActive(true);
            panel.Play("Damage");
        })
        .Append(engine::Tweens::Fade(*card._playerRectGroup, 0.5f, PLAYER_FLASH_TIME))
        .Join(engine::Tweens::Scale(cardObject, 0.8f, PLAYER_FLASH_TIME))
        .AppendCallback([this, &card, hit] {
            // Asked at this moment, not when the hit was recorded. A dead member's card keeps the
            // grey it has.
            if (stage_.PlayerUnit(hit.PlayerId).IsAlive()) card.SetGrey(false);
        })
        .Append(engine::Tweens::Fade(*card._playerRectGroup, 1, PLAYER_FLASH_TIME))
        .Join(engine::Tweens::Scale(cardObject, 1, PLAYER_FLASH_TIME))
        .AppendCallback([&panel] { panel.GetObject().SetActive(false); });
}

void DamageShow::PlayerOnKillEffect(int index) {
    stage_.Card(index).SetGrey(true);
    stage_.PlayerSkillMaxOff(index);
}

void DamageShow::PostPlayerHurt(int index, float before, float after) {
    PostSe("Play_player_hit");
    auto* sounds = SonqSoundManager::Instance();
    // The voice marks the crossing of half: from 0.6 to 0.5 it is heard, from 0.5 to 0.3 it is
    // not, as he was at half already.
    if (sounds && after <= 0.5f && before > 0.5f)
        sounds->PlayCharaVoice(stage_.PlayerUnit(index).MasterId, SonqSoundManager::CharaVoiceType::DAM,
                               true);
}

// The returned sequence holds a single callback. For damage this starts the separate sequence of
// PlayerOnHitEffect, so the returned one ends before the card has stopped moving. `onHeal` is
// called for heals only.
engine::Sequence DamageShow::PlayerHpChange(const UnitSkillDamage& unit, Action onHeal, bool simple) {
    engine::Sequence change(stage_);
    change.AppendCallback([this, unit, onHeal = std::move(onHeal), simple] {
        PlayerCard& card = stage_.Card(unit.Id);
        if (unit.IsHeal) {
            if (onHeal) onHeal();
            card.FillHp(unit.Remain);
            card.ShowHpNum(unit.Curr);
            return;
        }
        // An invincible value keeps its sign, so that PlayerOnHitEffect can still recognise it.
        // Other changes lose sign and fraction: -12.7 becomes 12.
        const int32_t damage = BattleFormulas::IsInvincible(unit.Change)
                                   ? static_cast<int32_t>(unit.Change)
                                   : static_cast<int32_t>(std::floor(std::abs(unit.Change)));
        // The member may have been healed or hurt again since `unit` was recorded, so the card shows his
        // present HP.
        PlayerOnHitEffect({.PlayerId = unit.Id, .Damage = damage}, [this, &card, id = unit.Id, simple] {
            const ZibuCombatUnit& member = stage_.PlayerUnit(id);
            const float part = member.HpRatio();
            if (!member.IsAlive()) PlayerOnKillEffect(id);
            // Has to come before the bar is set below, while card.Hp() still gives the share from
            // before the hit. There is no hurt sound for a member who died or whose card was
            // already at 0.
            if (member.IsAlive() && card.Hp() > 0) PostPlayerHurt(id, card.Hp(), part);
            card.ShowHpNum(member.CurrHp);
            if (simple) {
                card.SetHp(part);
                if (!member.IsAlive()) card.SetSkillBar(0);
            } else {
                card.FillHp(part);
                if (!member.IsAlive()) card.FillSkillBar(0, PlayerCard::PLAYER_HP_REDUCE_TIME);
            }
        });
    });
    return change;
}

engine::Tween DamageShow::PlayerMpChange(const UnitSkillDamage& unit) {
    const int index = unit.Id;
    // The full-gauge effect is switched when the bar has finished. The unit is asked only then, so
    // a gauge spent or filled in the meantime counts.
    return stage_.Card(index).FillSkillBar(unit.Remain).OnComplete([this, index] {
        const ZibuCombatUnit& member = stage_.PlayerUnit(index);
        if (member.IsSkill()) {
            stage_.PlayerSkillMaxOn(index, member.Attribute);
        } else {
            stage_.PlayerSkillMaxOff(index);
        }
    });
}

void DamageShow::SyncSkillGauge(int index, float percent, ZibuAttribute attr, bool isMax) {
    stage_.Card(index).FillSkillBar(percent);
    if (isMax) {
        stage_.PlayerSkillMaxOn(index, attr);
    } else {
        stage_.PlayerSkillMaxOff(index);
    }
}

void DamageShow::SyncPlayerRevived() {
    for (int i = 0; i < BattleStage::Slots; ++i) {
        const ZibuCombatUnit& unit = stage_.PlayerUnit(i);
        if (!unit.IsOk()) continue;
        PlayerCard& card = stage_.Card(i);
        card.SetGrey(false);
        // The bar is put to full, 1 being the whole bar, while the number comes from the unit.
        card.SetHp(1);
        card.ShowHpNum(unit.CurrHp);
        card.FillSkillBar(0);
    }
}

void DamageShow::SyncAllHp() {
    for (int i = 0; i < BattleStage::Slots; ++i) {
        const ZibuCombatUnit& enemy = stage_.EnemyUnit(i);
        // Dead units are included here, with their bars at 0; only slots without a valid unit are
        // left as they are.
        if (enemy.IsValid) stage_.Enemy(i).SetHp(enemy.IsAlive() ? enemy.HpRatio() : 0);
        const ZibuCombatUnit& member = stage_.PlayerUnit(i);
        if (!member.IsValid) continue;
        stage_.Card(i).SetGrey(!member.IsAlive());
        stage_.Card(i).SetHp(member.IsAlive() ? member.HpRatio() : 0);
        stage_.Card(i).ShowHpNum(member.IsAlive() ? member.CurrHp : 0);
    }
}

// --- The effects of an enemy's attack ---

float DamageShow::syncEnemyAttackBeginVFX(const EnemyAttackEffect& effect, int playerIndex, int enemyIndex) {
    // Without a skeleton the effect starts from the middle of the stage, even if position 1 is
    // asked for.
    const ZibuEnemySkeleton* attacker = stage_.Skeleton(enemyIndex);
    const engine::Vec2 from =
        effect.BeginEffectPosition == 1 && attacker ? attacker->GetSkillPosition() : stage_.Middle();
    ZibuEffectController& effects = *stage_._effectController;
    const EffectSetting* begun =
        effect.BeginEffectIsFollow
            ? effects.BeginEffect(effect.BeginEffect, from, stage_.Card(playerIndex).Position())
            : effects.BeginEffect(effect.BeginEffect, from);
    // An effect that did not begin counts as 0 seconds, so a caller that waits for this time goes
    // on at once.
    return begun ? begun->GetCompleteTime() : 0;
}

float DamageShow::syncEnemyAttackEndVFX(const EnemyAttackEffect& effect, int playerIndex) {
    const PlayerCard& card = stage_.Card(playerIndex);
    EffectSetting* begun = stage_._effectController->BeginEffect(effect.EndEffect, card.Position());
    if (!begun) return 0;
    // The option can be read only from the effect once begun, so a Bottom effect starts at the
    // card's position and is then moved.
    if (begun->Option() == EffectPosOption::Bottom)
        begun->GetObject().place.SetWorldPosition(card.EffectHitPos(false));
    return begun->GetCompleteTime();
}

}  // namespace game
