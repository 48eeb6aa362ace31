/*
 * Keeps the buff list of each combat unit up to date and turns it into numbers for the battle.
 * Attaching looks up the definition, ends the buffs it overrides and then refreshes or adds the
 * entry. Ending a buff here only means setting CurrTurn to 0; the entry stays in the list until
 * UpdateBuffs runs for that side, which lets running buffs act, reports the ended ids in
 * BuffResult and removes them. The queries at the end sum up the buffs that don't act every turn,
 * while those that do go through ActionOf.
 */
#include "game/battle/ZibuSkillController.h"

#include <algorithm>
#include <optional>

#include "data/masterdata/ZibuSkillManager.h"
#include "game/battle/BattleFormulas.h"

// How buffs are attached, what they change, and what a turn does to them.
namespace game {
namespace {

using BuffType = ZibuBuff::BuffType;

// Relies on the elements being consecutive from Fire to Dark. OfElement needs this check first,
// because other values would lead to an unrelated buff type.
bool IsElement(ZibuAttribute attr) { return attr >= ZibuAttribute::Fire && attr <= ZibuAttribute::Dark; }

// Types that exist for each element are numbered in the elements' order.
BuffType OfElement(BuffType ofFire, ZibuAttribute attr) {
    // The element with value 1 gives `ofFire` itself, the one with value 3 the type two places
    // after it. Both enums must keep the same order of elements.
    return static_cast<BuffType>(static_cast<int>(ofFire) + static_cast<int>(attr) - 1);
}

// The value of the unit that buffs of this type change.
float BuffReferencedValue(BuffType type, const ZibuCombatUnit& unit) {
    if (type >= BuffType::FireAtkUp && type <= BuffType::DarkAtkUp) return unit.Power;
    if (type >= BuffType::FireDefUp && type <= BuffType::DarkDefUp) return unit.Defense;
    switch (type) {
        case BuffType::Attack:
            return unit.Power;
        case BuffType::Defend:
            return unit.Defense;
        case BuffType::Critical:
            return unit.Critical;
        case BuffType::HitRate:
            return unit.Hit;
        case BuffType::Dodge:
            return unit.Dodge;
        // With 0 as the base, a buff's Percentage adds nothing, and only its fixed Value counts in
        // SumOf.
        default:
            return 0;
    }
}

// Poison's damage on a titan, by the titan's level: a percentage of his HP would be too much.
float TitanPoison(int32_t level) {
    constexpr std::array<float, 11> ByLevel{45, 60, 75, 90, 105, 120, 135, 165, 240, 270, 315};
    // Level 1 gives 45 and level 11 gives 315. Levels outside the table, including 0 and below,
    // give 350.
    const bool isListed = level >= 1 && level <= static_cast<int32_t>(ByLevel.size());
    return isListed ? ByLevel[level - 1] : 350;
}

// A heal or a damage of `amount` HP.
struct HpChange {
    // The direction is in `isHeal`, not in the sign; UpdateBuffs negates the amount for damage.
    float amount;
    bool isHeal;
};

// How a buff that acts every turn changes the HP of its bearer now; none when it doesn't.
std::optional<HpChange> ActionOf(const ZibuBuff& buff, const ZibuCombatUnit& unit) {
    // With Percentage 0.05, BaseHp 1000 and Value 20 this is 70 HP.
    const float amount = buff.Percentage * unit.BaseHp + buff.Value;
    // Heals are answered before the check for Invincible, so an invincible unit still heals while
    // its poison and chaos damage is dropped.
    if (buff.Type == BuffType::Heal) return HpChange{amount, true};
    if (unit.BuffAttached.HasLive(BuffType::Invincible) && unit.IsOk()) return std::nullopt;
    if (buff.Type == BuffType::Damage)
        return HpChange{unit.IsTitan ? TitanPoison(unit.Level) + buff.Value : amount, false};
    // Chaos ignores the buff's Value and `amount`: its damage comes from the percentage and the
    // bearer's own power, defense and level.
    if (buff.Type == BuffType::Chaos)
        return HpChange{
            BattleFormulas::CalculateChaosDamage(buff.Percentage, unit.Power, unit.Defense, unit.Level),
            false};
    return std::nullopt;
}

}  // namespace

// --- Attaching -------------------------------------------------------------------------------------------

ZibuBuff* ZibuSkillController::AttachBuff(AttachedBuffs& buffs, int32_t buffId) const {
    // Returns the entry in the list, or null for an unknown id, in which case the list is left as
    // it was.
    const ZibuBuff* definition = ZibuSkillManager::Instance()->GetBuff(buffId);
    if (!definition) return nullptr;
    // Must come before the entry is refreshed or added. It may also end an attached buff with this
    // same id, whose turns are then restored below; run afterwards, it would end the new buff
    // itself.
    OverwriteBuff(buffs, *definition);
    ZibuBuff* buff = buffs.Find(buffId);
    if (buff) {
        // Attaching the same buff again restarts its turns instead of stacking a second entry.
        buff->CurrTurn = buff->TotalTurn;
        buff->ShowedEffect = false;
    } else {
        buff = &buffs.Add(*definition);
        buff->IsJustAdd = true;
    }
    // Buffs that remove others do it once, now.
    if (buff->Type == BuffType::RemoveBuff || buff->Type == BuffType::RemoveDebuff) {
        // The remover has no turns of its own, so it is dropped at the next update like the buffs
        // that it ends.
        buff->CurrTurn = 0;
        for (ZibuBuff& other : buffs) {
            // RemoveDebuff ends the offensive buffs and RemoveBuff the others. The remover skips
            // itself, as its own flags are still needed.
            if (&other == buff || other.IsOffensive != (buff->Type == BuffType::RemoveDebuff)) continue;
            other.IsJustAdd = false;
            other.ShowedEffect = true;
            other.CurrTurn = 0;
        }
    }
    return buff;
}

// Ends attached buffs of the same type. Types listed in Overwrite replace each other regardless of
// direction, those in OverwriteArrow only when both are offensive or both are not. Types in
// neither list can exist side by side under different ids.
void ZibuSkillController::OverwriteBuff(AttachedBuffs& buffs, const ZibuBuff& buff) const {
    const bool always = std::ranges::count(_overWrite.Overwrite, buff.Type) > 0;
    const bool sameWay = std::ranges::count(_overWrite.OverwriteArrow, buff.Type) > 0;
    for (ZibuBuff& attached : buffs)
        if (attached.Type == buff.Type && (always || (sameWay && attached.IsOffensive == buff.IsOffensive)))
            attached.CurrTurn = 0;
}

// --- A turn ----------------------------------------------------------------------------------------------

void ZibuSkillController::UpdateBuffs(bool isPlayer) {
    // Only this side's records are cleared, so the other side's stay readable. The clearing
    // matters for the logic too: the list of ended ids also decides what is removed below.
    isPlayer ? BuffResult.ResetPlayer() : BuffResult.ResetEnemy();
    auto& changes = isPlayer ? BuffResult.PlayerHpChange : BuffResult.EnemyHpChange;
    auto& ended = isPlayer ? BuffResult.PlayerBuff : BuffResult.EnemyBuff;

    for (ZibuCombatUnit& unit : isPlayer ? Players() : Enemies()) {
        if (!unit.IsOk() || unit.BuffAttached.empty()) continue;
        const auto apply = [&](const HpChange& change) {
            // The HP changes first, because RecordHp reads the unit's resulting HP.
            unit.AddHp(change.isHeal ? change.amount : -change.amount);
            changes[unit.Index]
                .emplace_back(unit.Index, isPlayer)
                .RecordHp(unit, change.amount, change.isHeal);
        };
        const ZibuBuff* lastStand = nullptr;  // a Stand buff that runs out now
        for (ZibuBuff& buff : unit.BuffAttached) {
            // Buffs ended earlier, by an override or a remover, no longer act, but are still
            // collected and removed below.
            if (buff.CurrTurn < 1) continue;
            buff.IsJustAdd = false;
            // Counting down before acting still gives the last turn its effect: a buff with
            // CurrTurn 3 acts in three updates and is removed in the third.
            --buff.CurrTurn;
            if (const auto action = buff.IsRunEveryTurn ? ActionOf(buff, unit) : std::nullopt) apply(*action);
            // Only a Stand buff that runs out by this countdown counts. One whose turns were set
            // to 0 elsewhere was skipped above and brings no heal.
            if (isPlayer && buff.CurrTurn < 1 && buff.Type == BuffType::Stand) lastStand = &buff;
        }
        // Comes after the loop, so offensive buffs have already acted this turn before they are
        // ended. A Percentage of 0.3 with 1000 maximum HP then heals 300.
        if (lastStand) {
            for (ZibuBuff& buff : unit.BuffAttached)
                if (buff.IsOffensive) buff.CurrTurn = 0;
            apply({unit.MaxHp() * lastStand->Percentage, true});
        }
        // Ids are gathered first and removed afterwards, so that the list doesn't change while it
        // is being walked. `lastStand` points into that list and must not be used after the
        // removal.
        for (const ZibuBuff& buff : unit.BuffAttached)
            if (buff.CurrTurn < 1) ended[unit.Index].push_back(buff.Id);
        for (const int32_t buffId : ended[unit.Index]) unit.BuffAttached.Remove(buffId);
    }
}

// --- What the attached buffs add up to -------------------------------------------------------------------

float ZibuSkillController::SumOf(BuffType type, const ZibuCombatUnit& unit, float referencedValue) {
    // Adds up the share of the base value and the fixed part of each matching buff. With a base of
    // 200, one buff of 0.1 and 5 and another of -0.2 and 0 give 25 - 40 = -15. A unit that isn't
    // OK gets 0.
    float sum = 0;
    if (!unit.IsOk()) return sum;
    // A negative `referencedValue` asks for the unit's own value; 0 is a real base and leaves just
    // the fixed parts.
    const float value = referencedValue >= 0 ? referencedValue : BuffReferencedValue(type, unit);
    for (const ZibuBuff& buff : unit.BuffAttached)
        if (buff.Type == type && !buff.IsRunEveryTurn) sum += value * buff.Percentage + buff.Value;
    return sum;
}

SlotList<int32_t> ZibuSkillController::GetBuffHpLink(bool isPlayer) const {
    SlotList<int32_t> linked;
    for (int32_t i = 0; i < static_cast<int32_t>(Players().size()); ++i)
        if (IsBuffOf(BuffType::HpLink, i, isPlayer)) linked.push_back(i);
    return linked;
}

float ZibuSkillController::BuffAttrAtkUp(int32_t i, ZibuAttribute attr, bool isPlayer) const {
    // The bonus counts only for attacks with the unit's own element. BuffAttrDefUp has no such
    // condition, as the element there needn't be the bearer's.
    const bool isOwn = IsElement(attr) && attr == UnitAt(i, isPlayer).Attribute;
    return isOwn ? GetBuffValueChange(OfElement(BuffType::FireAtkUp, attr), i, isPlayer) : 0;
}

float ZibuSkillController::BuffAttrDefUp(int32_t i, ZibuAttribute attr, bool isPlayer) const {
    return IsElement(attr) ? GetBuffValueChange(OfElement(BuffType::FireDefUp, attr), i, isPlayer) : 0;
}

bool ZibuSkillController::EnemyBuffAttrAvoid(int32_t i, ZibuAttribute attr) const {
    const ZibuCombatUnit& unit = Enemies()[i];
    if (!IsElement(attr) || !unit.IsOk()) return false;
    const BuffType avoids = OfElement(BuffType::FireAvoid, attr);
    // One matching buff is enough, and its amounts play no part. Those that act every turn don't
    // count, as in SumOf.
    return unit.BuffAttached.Has(avoids) && std::ranges::any_of(unit.BuffAttached, [&](const ZibuBuff& buff) {
               return buff.Type == avoids && !buff.IsRunEveryTurn;
           });
}

}  // namespace game
