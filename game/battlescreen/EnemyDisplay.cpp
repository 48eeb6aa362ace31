/*
 * Drives what surrounds one enemy: the fading of its display, its gauges, its buff icons and the
 * numbers that rise on a hit. Each gauge keeps its running tween, which is killed before a new
 * value is set, so that two tweens never write to the same bar. A hit goes through ShowDamageText,
 * which chooses text and colour, and then PutNumber, which places the number and moves it.
 */
#include "game/battlescreen/EnemyDisplay.h"

#include "engine/base/Format.h"
#include "engine/base/Random.h"
#include "framework/shared/CommonFunc.h"
#include "framework/shared/Constants.h"
#include "game/battle/BattleFormulas.h"
#include "game/battle/ZibuCombatUnit.h"

namespace game {

using engine::Color;
using engine::Tweens;
using engine::Vec2;

void EnemyDisplay::Awake() { numbers_.Make(*_enemyDamageCenter, MAX_DAMAGE_TEXT); }

// Without a figure, the middle falls back to the position of the display itself.
Vec2 EnemyDisplay::EffectHitPos(bool isCenter) const {
    if (!isCenter) return _enemyBottom->place.WorldPosition();
    return _enemySkeleton ? _enemySkeleton->HitPos() : Position();
}

void EnemyDisplay::FadeDisplay(bool isIn) {
    auto* group = Get<engine::CanvasGroup>();
    if (!group) return;
    fade_.Kill();
    // The alpha jumps to the starting value, so the fade runs its full range even when it
    // interrupts another one.
    group->SetAlpha(isIn ? 0 : 1);
    fade_ = Tweens::Fade(*group, isIn ? 1 : 0, ENEMY_UI_FADE_TIME);
}

// --- Gauges ---

void EnemyDisplay::SetHp(float part) {
    hpFill_.Kill();
    if (_enemyHpBar) _enemyHpBar->SetFill(part);
}

void EnemyDisplay::FillHp(float part) {
    hpFill_.Kill();
    hpAim_ = part;
    if (_enemyHpBar) hpFill_ = Tweens::Fill(*_enemyHpBar, part, DAMAGE_REDUCE_HP_TIME);
}

void EnemyDisplay::ReduceHp(float part) {
    if (!_enemyHpBar) return;
    // While the bar still runs, the new value is compared with its goal, not with what is visible.
    // On the way from 0.8 to 0.5, a hit that gives 0.6 is ignored, though the bar may still show
    // 0.7; 0.4 starts a new run.
    if (part < (hpFill_.IsActive() ? hpAim_ : _enemyHpBar->Fill())) FillHp(part);
}

void EnemyDisplay::SetSkillBar(float part) {
    skillFill_.Kill();
    if (_enemySkillBar) _enemySkillBar->SetFill(part);
}

engine::Tween EnemyDisplay::FillSkillBar(float part, float seconds) {
    skillFill_.Kill();
    // Without a bar, an empty sequence is returned, so the caller still gets a tween to chain.
    return skillFill_ = _enemySkillBar ? Tweens::Fill(*_enemySkillBar, part, seconds) : engine::Sequence();
}

// Each icon has the place of its buff in the list, so a buff whose turns are over leaves a gap.
void EnemyDisplay::UpdateBuffIcons(const ZibuCombatUnit& unit) {
    for (const auto& icon : _enemyBuffIcons)
        if (icon) icon->Hide();
    if (!unit.IsOk()) return;
    int place = 0;
    for (const ZibuBuff& buff : unit.BuffAttached) {
        if (place >= _enemyBuffIcons.Count()) break;
        if (buff.CurrTurn > 0) _enemyBuffIcons[place]->Show(buff);
        ++place;
    }
}

// --- Numbers ---

void EnemyDisplay::ShowDamageText(int damage, int hitAttr, bool isMiss, bool isCritical, bool isSkill) {
    using Look = DamageLook;
    using Word = DamageNumber::Word;
    DamageNumber& number = numbers_.Next();
    const auto show = [&](Word word, const char* name, float fontSize, Color color) {
        // Asked before the number takes the word itself, or it would count as the visible one and
        // lose its label.
        const bool isLabelled = !numbers_.Shows(word);
        if (isLabelled) number.word = word;
        number.SetText(isLabelled ? engine::Format("{0}\n{1}", name, damage) : std::to_string(damage),
                       fontSize, color);
    };
    // The first match wins. A miss hides the damage, and a negative damage is a code for a word,
    // not an amount. Critical goes before the attribute: damage 120 with hitAttr 1 reads
    // "Critical" if isCritical is set, else "Strong". A damage of 0 is shown plain.
    if (isMiss) {
        number.SetText(Constants::MISS_ATK, Look::DMG_FNT_NORMAL, Look::DMG_COL);
    } else if (damage < 0) {
        const bool isInvincible = BattleFormulas::IsInvincible(static_cast<float>(damage));
        number.SetText(isInvincible ? Constants::INVINCIBLE : Constants::HERO_MISS, Look::DMG_FNT_NORMAL,
                       Color::White());
    } else if (isCritical && damage > 0) {
        show(Word::Critical, Constants::CRITICAL_ATK, Look::DMG_FNT_STRONG, Look::DMG_CRI_COL);
    } else if (hitAttr >= 1 && damage >= 1) {
        show(Word::Strong, Constants::STRONG_ATK, Look::DMG_FNT_STRONG, Color::White());
        number.SetGradient(Look::DMG_STRONG_HI, Look::DMG_STRONG_LO);
    } else if (hitAttr <= -1 && damage >= 1) {
        show(Word::Weak, Constants::WEAK_ATK, Look::DMG_FNT_NORMAL, Color::White());
        number.SetGradient(Look::DMG_WEAK_HI, Look::DMG_WEAK_LO);
    } else {
        number.SetText(std::to_string(damage), Look::DMG_FNT_NORMAL, Look::DMG_COL);
    }
    PutNumber(number, isCritical ? Look::DMG_TEXT_PUNCH_SCALE : Vec2{1, 1}, isSkill);
}

void EnemyDisplay::PutNumber(DamageNumber& number, Vec2 scale, bool isSkill) {
    engine::Object& object = *number.object;
    float aside = CommonFunc::RandomFloat(-2, 2);
    // Labelled numbers go 3.5 to the left or right, while plain ones stay within 2 of the middle,
    // so the two kinds overlap less.
    if (number.word != DamageNumber::Word::None) {
        aside = CommonFunc::RandomInt(0, 2) == 0 ? -3.5f : 3.5f;
    } else {
        object.SetSiblingIndex(26);  // behind the latest numbers with a label
    }
    const Vec2 from = EffectHitPos(true) + Vec2{aside, 0};
    object.place.SetWorldPosition(from);
    object.place.SetScale(scale);

    engine::Sequence motion(object);
    if (isSkill) motion.AppendInterval(DamageLook::DMG_TEXT_PAUSE);
    motion
        .Append(
            Tweens::MoveWorld(object, from + DamageLook::DMG_TEXT_JUMP_OFFSET, DamageLook::DMG_TEXT_JUMP_TIME)
                .SetEase(engine::Ease::Linear))
        .Join(Tweens::Fade(*number.text, 0, DamageLook::DMG_TEXT_JUMP_TIME).SetEase(engine::Ease::Linear))
        .AppendCallback([&number] {
            // Gives the label free again, so that a later number can carry this word.
            number.word = DamageNumber::Word::None;
            number.Hide();
        });
    number.SetMotion(motion);
}

}  // namespace game
