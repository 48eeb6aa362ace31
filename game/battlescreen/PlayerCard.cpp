/*
 * Draws the state of one team member: gauges, grey look, buff icons and damage numbers. Each gauge
 * has one tween of its own, and setting or filling the gauge first kills that tween, so two
 * motions don't write the same bar. Awake makes the damage numbers, which ShowPlayerDamageText
 * then takes one by one, so it has to run first.
 */
#include "game/battlescreen/PlayerCard.h"

#include <cmath>

#include "engine/base/Format.h"
#include "framework/shared/Constants.h"
#include "game/assets/AssetManager.h"
#include "game/battle/BattleFormulas.h"
#include "game/battle/ZibuCombatUnit.h"

namespace game {

using engine::Color;
using engine::Tweens;

void PlayerCard::Awake() { numbers_.Make(*_playerDamageCenter, MAX_DAMAGE_PLAYER); }

// Rounds down, except between 0 and 1: 0.4 gives 1, 7.9 gives 7, and 0 stays 0.
int PlayerCard::RoundHp(float hp) { return hp > 0 && hp < 1 ? 1 : static_cast<int>(std::floor(hp)); }

engine::Vec2 PlayerCard::EffectHitPos(bool isCenter) const {
    return isCenter ? Position() : _playerBottom->place.WorldPosition();
}

void PlayerCard::SetHp(float part) {
    // A fill still running would overwrite the new value in its next step.
    hpFill_.Kill();
    _playerHpBar->SetFill(part);
}

// The returned tween is also kept here, so a later SetHp or FillHp kills the one the caller holds.
engine::Tween PlayerCard::FillHp(float part, float seconds) {
    hpFill_.Kill();
    return hpFill_ = Tweens::Fill(*_playerHpBar, part, seconds);
}

void PlayerCard::SetSkillBar(float part) {
    skillFill_.Kill();
    _playerSkillBar->SetFill(part);
}

engine::Tween PlayerCard::FillSkillBar(float part, float seconds) {
    skillFill_.Kill();
    return skillFill_ = Tweens::Fill(*_playerSkillBar, part, seconds);
}

void PlayerCard::SetGrey(bool isGrey) {
    // A default material brings back the normal look when isGrey is false.
    engine::Material look;
    if (isGrey) look.look = engine::Material::Look::Grey;
    _playerCards->SetMaterial(look);
}

// Each icon has the place of its buff in the list, so a buff whose turns are over leaves a gap.
void PlayerCard::UpdateBuffIcons(const ZibuCombatUnit& unit) {
    // Hiding comes before the test of the unit, so a fighter who isn't OK ends up without icons.
    for (const auto& icon : _playerBuffIcon)
        if (icon) icon->Hide();
    if (!unit.IsOk()) return;
    const int places = _playerBuffIcon.Count() - 1;  // the last icon is kept for the dungeon's bonus
    // Turns of 2, 0 and 3 fill icons 0 and 2 and leave behindLast at 3, where the bonus goes. It
    // can't exceed places, so even with a full row the bonus fits on the last icon.
    int place = 0, behindLast = 0;
    for (const ZibuBuff& buff : unit.BuffAttached) {
        if (place >= places) break;
        if (buff.CurrTurn > 0) {
            _playerBuffIcon[place]->Show(buff);
            behindLast = place + 1;
        }
        ++place;
    }
    AssetManager* assets = AssetManager::Instance();
    if (unit.IsSpBuff && assets && _playerBuffIcon.Count() > 0)
        _playerBuffIcon[behindLast]->Show(
            assets->Load<engine::Sprite>("Asset/CirclingDungeon/icon_buff_arrow"));
}

// The first matching case wins: a miss hides everything else, and a critical hit hides the
// attribute. With damage 120, hitAttr 1 and isCritical, the critical word stands above 120 and the
// strong look isn't used.
void PlayerCard::ShowPlayerDamageText(int hitAttr, int damage, bool isMiss, bool isCritical) {
    using Look = DamageLook;
    DamageNumber& number = numbers_.Next();
    const auto withWord = [damage](const char* word) { return engine::Format("{0}\n{1}", word, damage); };
    if (isMiss) {
        // A miss and invincibility show the word alone. The latter is recognised by the damage
        // value itself, so that value must not appear as a number.
        number.SetText(Constants::MISS_ATK, Look::DMG_FNT_NORMAL, Color::White());
    } else if (BattleFormulas::IsInvincible(static_cast<float>(damage))) {
        number.SetText(Constants::INVINCIBLE, Look::DMG_FNT_NORMAL, Color::White());
    } else if (isCritical) {
        number.SetText(withWord(Constants::CRITICAL_ATK), Look::DMG_FNT_STRONG, Look::DMG_CRI_COL);
        number.object->place.SetRotation(Look::DMG_CRI_ROT);
    } else if (hitAttr >= 1) {
        number.SetText(withWord(Constants::STRONG_ATK), Look::DMG_FNT_STRONG, Color::White());
        number.SetGradient(Look::DMG_STRONG_HI, Look::DMG_STRONG_LO);
    } else if (hitAttr <= -1) {
        number.SetText(withWord(Constants::WEAK_ATK), Look::DMG_FNT_NORMAL, Color::White());
        number.SetGradient(Look::DMG_WEAK_HI, Look::DMG_WEAK_LO);
    } else {
        number.SetText(std::to_string(damage), Look::DMG_FNT_NORMAL, Look::DMG_COL);
    }

    engine::Object& object = *number.object;
    engine::Sequence motion(object);
    // The object is hidden at the end, not destroyed, because it belongs to numbers_.
    motion.Append(Tweens::PunchScale(object, Look::DMG_TEXT_PUNCH_SCALE, 0.15f, 1))
        .AppendInterval(Look::DMG_TEXT_PAUSE)
        .AppendCallback([&object] { object.SetActive(false); });
    number.SetMotion(motion);
}

}  // namespace game
