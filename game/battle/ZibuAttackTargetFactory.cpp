/*
 * Picks the units that an attack hits, by one of several rules. The factory keeps one rule object
 * per target type; its GetTarget drops the fallen units, lets the chosen rule fill a list of unit
 * pointers and turns that list into slot numbers. The rules that go by element, share of HP or
 * character type first gather a preferred group: if it is larger than the wanted number they
 * choose within it, otherwise they take it whole and fill up from the other living units. Chances
 * and random picks come from Draw, so equal input can give different targets. One rule also
 * remembers its last result between calls.
 */
#include "game/battle/ZibuAttackTargetFactory.h"

#include <algorithm>
#include <array>
#include <utility>

#include "data/masterdata/PlayerMstDataManager.h"
#include "framework/shared/CommonFunc.h"
#include "game/battle/BattleFormulas.h"
#include "game/battle/ZibuCombatUnit.h"

namespace game {
namespace {

using Unit = const ZibuCombatUnit*;
using Parameters = std::vector<float>;

float Draw() { return CommonFunc::RandomFloat(0, 1); }

// The subtraction is done in signed numbers and cut off at 0, because a list that already holds
// more than `num` would otherwise wrap to a huge size_t: with `num` 2 and 3 targets, -1 becomes 0.
size_t Missing(const TargetUnits& targets, int32_t num) {
    return static_cast<size_t>(std::max(num - static_cast<int32_t>(targets.size()), 0));
}
bool Has(const TargetUnits& units, Unit unit) { return std::ranges::count(units, unit) > 0; }

TargetUnits Living(const TargetUnits& units) {
    TargetUnits living;
    for (Unit unit : units)
        if (unit->IsOk()) living.push_back(unit);
    return living;
}

// Keeps the order of `units`, and compares pointers, not contents. The result is a copy, so
// callers can append to `others` while they loop over it.
TargetUnits Without(const TargetUnits& units, const TargetUnits& others) {
    TargetUnits rest;
    for (Unit unit : units)
        if (!Has(others, unit)) rest.push_back(unit);
    return rest;
}

// `units` must not be empty, since the result of min_element is dereferenced. Callers ensure this
// by first checking that the list is longer than `num`, which holds for a `num` of 0 or more.
// Among units with equal HP the first in the list wins.
Unit Weakest(const TargetUnits& units) {
    return *std::ranges::min_element(units, {}, [](Unit unit) { return unit->CurrHp; });
}

// Appends up to `count` of the units, in random order.
void AppendAnyOf(const TargetUnits& units, size_t count, TargetUnits& targets) {
    if (count == 0) return;
    std::array<std::pair<float, size_t>, TargetUnits::Max> order;
    // Each unit gets a random key paired with its position; sorting by key shuffles the positions
    // without touching `units`. Only the first units.size() entries are filled, so only these are
    // sorted.
    for (size_t i = 0; i < units.size(); ++i) order[i] = {Draw(), i};
    std::sort(order.begin(), order.begin() + units.size());
    for (size_t i = 0; i < std::min(count, units.size()); ++i) targets.push_back(units[order[i].second]);
}

// Fills `targets` up to `num`, in the given order.
void AppendFirstOf(const TargetUnits& units, int32_t num, TargetUnits& targets) {
    // The candidates are worked out once, before the loop, while the number still missing is asked
    // anew for each unit, since every append lowers it.
    for (Unit unit : Without(units, targets))
        if (Missing(targets, num) > 0) targets.push_back(unit);
}

// Appends the weakest unit with that chance, then random others until there are `num` targets.
void AppendByHp(const TargetUnits& units, float chance, int32_t num, TargetUnits& targets) {
    const Unit weakest = Weakest(units);
    // The weakest unit is left out of the random rest whether or not it was drawn here. So it
    // can't be hit twice, and when the draw fails it is spared altogether: with more than `num`
    // units there are enough others to fill the list.
    if (Draw() < chance) targets.push_back(weakest);
    AppendAnyOf(Without(units, {weakest}), Missing(targets, num), targets);
}

class ZibuAttackTargetRandom : public ZibuAttackTarget {
    void GetTarget(const ZibuCombatUnit&, const TargetUnits& living, TargetUnits& targets, int32_t num,
                   const Parameters&) override {
        AppendAnyOf(living, Missing(targets, num), targets);
    }
};

class ZibuAttackTargetAll : public ZibuAttackTarget {
    void GetTarget(const ZibuCombatUnit&, const TargetUnits& living, TargetUnits& targets, int32_t,
                   const Parameters&) override {
        targets = living;
    }
};

class ZibuAttackTargetHp : public ZibuAttackTarget {
    void GetTarget(const ZibuCombatUnit&, const TargetUnits& living, TargetUnits& targets, int32_t num,
                   const Parameters& parameter) override {
        // With no more living units than targets there is nothing to choose, so all are hit and
        // the chance in parameter[0] isn't read.
        if (static_cast<int32_t>(living.size()) > num) {
            AppendByHp(living, parameter[0], num, targets);
        } else {
            targets = living;
        }
    }
};

// --- By the attacker's element against the target's ------------------------------------------------------

enum class AttributeType { GOOD = 0, THE_SAME = 1, BAD = 2 };

// Good and bad are told by exact equality with the values in the rules, so GetAttributeModifier
// has to return these very values. A unit with another element and neither modifier is of no kind;
// DrawByAttribute then leaves it out of its pool.
bool IsOf(AttributeType type, const ZibuCombatUnit& attacker, const ZibuCombatUnit& unit) {
    const PlayerSystemConst& rules = GameRules();
    const float modifier = BattleFormulas::GetAttributeModifier(attacker.Attribute, unit.Attribute);
    switch (type) {
        case AttributeType::GOOD:
            return modifier == rules.BattleAttrPositive;
        case AttributeType::THE_SAME:
            return unit.Attribute == attacker.Attribute;
        case AttributeType::BAD:
            return modifier == rules.BattleAttrNegative;
    }
    return false;
}

// Draws a kind of targets by the three chances, and further kinds as long as there aren't enough. The chance
// of a kind that was drawn goes to those that weren't yet.
TargetUnits DrawByAttribute(const ZibuCombatUnit& attacker, const TargetUnits& living, int32_t num,
                            const Parameters& parameter) {
    constexpr int Kinds = 3;
    TargetUnits pool;
    std::array<float, Kinds> chances{parameter[0], parameter[1], parameter[2]};
    std::array<bool, Kinds> wasDrawn{};
    int last = -1;
    // A kind joins the pool as a whole, so the pool can end up larger than `num`; the callers cut
    // it down. It can also stay smaller after three rolls, and then they fill it up.
    for (int rolls = 0; rolls < Kinds && Missing(pool, num) > 0; ++rolls) {
        if (last >= 0) {
            // With chances 0.5, 0.3 and 0.2, a first draw of 0.6 picks kind 1. If targets are
            // still missing, its 0.3 is split into 0.15 for each of the other two, which gives
            // 0.65, 0 and 0.35.
            const float share = std::exchange(chances[last], 0.f) / static_cast<float>(Kinds - rolls);
            for (int i = 0; i < Kinds; ++i)
                if (!wasDrawn[i]) chances[i] += share;
        }
        const float drawn = Draw();
        // The chances are laid end to end and the first kind whose running sum exceeds the draw is
        // taken. With 0.65, 0 and 0.35, a draw of 0.7 passes 0.65 twice and stops at 1.0, so kind
        // 2 is picked; a chance of 0 can't be hit.
        float sum = 0;
        last = -1;
        for (int i = 0; i < Kinds && last < 0; ++i)
            if (drawn < (sum += chances[i])) last = i;
        // Chances that add up to less than 1 leave a gap in which no kind is picked. Such a roll
        // still counts as one of the three.
        if (last < 0) continue;
        wasDrawn[last] = true;
        // Leaving out the pool's members keeps a unit that fits two kinds from being added twice.
        for (Unit unit : Without(living, pool))
            if (IsOf(static_cast<AttributeType>(last), attacker, *unit)) pool.push_back(unit);
    }
    return pool;
}

class ZibuAttackTargetAttribute : public ZibuAttackTarget {
    void GetTarget(const ZibuCombatUnit& attacker, const TargetUnits& living, TargetUnits& targets,
                   int32_t num, const Parameters& parameter) override {
        const TargetUnits pool = DrawByAttribute(attacker, living, num, parameter);
        // Too many candidates: the weakest gets an even chance to be hit and the others are
        // random. Otherwise the whole pool is hit, and living units of whatever kind fill the gap
        // in list order.
        if (static_cast<int32_t>(pool.size()) > num) {
            AppendByHp(pool, 0.5f, num, targets);
        } else {
            targets = pool;
            AppendFirstOf(living, num, targets);
        }
    }
};

// Prefers targets that the last attack didn't hit.
class ZibuAttackTargetAttribute2 : public ZibuAttackTarget {
    void GetTarget(const ZibuCombatUnit& attacker, const TargetUnits& living, TargetUnits& targets,
                   int32_t num, const Parameters& parameter) override {
        const TargetUnits pool = DrawByAttribute(attacker, living, num, parameter);
        if (static_cast<int32_t>(pool.size()) > num) {
            // Units that weren't hit last time are drawn first, and those that were only fill what
            // is left. With `num` 2, a pool of A, B and C and A and B hit before, C is certain and
            // one of A and B is drawn. On the first call nobody is remembered, so the whole pool
            // counts as others.
            const TargetUnits others = Without(pool, prevPlayerIndex);
            AppendAnyOf(others, Missing(targets, num), targets);
            AppendAnyOf(Without(pool, others), Missing(targets, num), targets);
        } else {
            targets = pool;
            AppendFirstOf(living, num, targets);
        }
        // Stored after both branches, so a round without a choice is remembered too. The pointers
        // are only compared later, not followed.
        prevPlayerIndex = targets;
    }
    TargetUnits prevPlayerIndex;  // picked by the last call, for any enemy
};

// --- By the target's own element -------------------------------------------------------------------------

class ZibuAttackTargetHpAttribute : public ZibuAttackTarget {
    void GetTarget(const ZibuCombatUnit&, const TargetUnits& living, TargetUnits& targets, int32_t num,
                   const Parameters& parameter) override {
        // The limit is a share of the unit's own maximum: with parameter[0] at 0.3, a unit with
        // 1000 maximum HP counts as weak from 300 HP down.
        TargetUnits weak;
        for (Unit unit : living)
            if (unit->CurrHp <= unit->MaxHp() * parameter[0]) weak.push_back(unit);
        if (static_cast<int32_t>(weak.size()) > num) {
            AppendByOwnAttribute(weak, num, parameter, targets);
        } else {
            targets = weak;
            AppendByOwnAttribute(Without(living, weak), num, parameter, targets);
        }
    }

protected:
    // `pool` must not hold units that are already in `targets`, because nothing here checks for
    // duplicates. Callers pass either an empty `targets` or a pool without its members.
    void AppendByOwnAttribute(const TargetUnits& pool, int32_t num, const Parameters& parameter,
                              TargetUnits& targets) const {
        if (Missing(targets, num) == 0) return;
        using enum AttributeType;
        // One draw decides which group is served first; the others follow in a fixed order. With
        // 0.5 and 0.3 as the two chances, a draw below 0.5 puts GOOD first, one below 0.8
        // THE_SAME, and any other BAD.
        const float drawn = Draw();
        const std::array order = drawn < parameter[1]                  ? std::array{GOOD, THE_SAME, BAD}
                                 : drawn < parameter[1] + parameter[2] ? std::array{THE_SAME, GOOD, BAD}
                                                                       : std::array{BAD, THE_SAME, GOOD};
        for (const AttributeType type : order) {
            TargetUnits fitting;
            for (Unit unit : pool)
                if (TypeOf(unit->Attribute) == type) fitting.push_back(unit);
            // A group that fits is taken whole, and the first that doesn't is drawn from at
            // random. With 3 targets missing and groups of 2 and 2, both of the first and one of
            // the second are taken; later groups then add nothing, as AppendAnyOf gets a count of
            // 0.
            if (fitting.size() > Missing(targets, num)) {
                AppendAnyOf(fitting, Missing(targets, num), targets);
            } else {
                for (Unit unit : fitting) targets.push_back(unit);
            }
        }
    }

private:
    // A fixed order of the elements, which doesn't depend on the attacker's.
    virtual AttributeType TypeOf(ZibuAttribute attribute) const {
        return attribute == ZibuAttribute::Wood    ? AttributeType::GOOD
               : attribute == ZibuAttribute::Water ? AttributeType::BAD
                                                   : AttributeType::THE_SAME;
    }
};

class ZibuAttackTargetTypeAttribute : public ZibuAttackTargetHpAttribute {
    void GetTarget(const ZibuCombatUnit&, const TargetUnits& living, TargetUnits& targets, int32_t num,
                   const Parameters& parameter) override {
        // Everything but the last three parameters names a type of characters.
        const auto types = std::ranges::subrange(parameter.begin(), parameter.end() - 3);
        TargetUnits wanted;
        for (Unit unit : living)
            if (std::ranges::any_of(
                    types, [&](float type) { return static_cast<int32_t>(type) == unit->CharaType; }))
                wanted.push_back(unit);
        if (static_cast<int32_t>(wanted.size()) > num) {
            targets.push_back(FirstOf(wanted));
        } else {
            targets = wanted;
            AppendByOwnAttribute(Without(living, wanted), num, parameter, targets);
        }
    }

    // Light comes first, then fire, water and wood alike, then dark. Of the units that come first, returns
    // the weakest of those at the front of the list that share one element.
    static Unit FirstOf(const TargetUnits& units) {
        // Rank 2 depends on the numeric order of ZibuAttribute: what isn't Light and has a value
        // up to that of Wood gets it, all else gets 3.
        const auto rank = [](Unit unit) {
            return unit->Attribute == ZibuAttribute::Light  ? 1
                   : unit->Attribute <= ZibuAttribute::Wood ? 2
                                                            : 3;
        };
        const int first = rank(*std::ranges::min_element(units, {}, rank));
        TargetUnits alike;
        for (Unit unit : units) {
            if (rank(unit) != first) continue;
            // For Dark, Water, Water, Fire the best rank is 2: Dark is skipped, both Waters are
            // kept and Fire ends the search, so the weaker Water is returned. At least one unit
            // has the best rank, so `alike` isn't empty afterwards.
            if (!alike.empty() && unit->Attribute != alike[0]->Attribute) break;
            alike.push_back(unit);
        }
        return Weakest(alike);
    }

    // Changes the grouping inside the inherited AppendByOwnAttribute, which calls this through the
    // virtual function. GOOD and BAD are just names for the groups here and say nothing about the
    // attacker.
    AttributeType TypeOf(ZibuAttribute attribute) const override {
        return attribute == ZibuAttribute::Light  ? AttributeType::GOOD
               : attribute == ZibuAttribute::Dark ? AttributeType::BAD
                                                  : AttributeType::THE_SAME;
    }
};

}  // namespace

ZibuAttackTargetFactory::ZibuAttackTargetFactory() {
    using enum ZibuAttackTargetType;
    // A new target type needs an entry here, since GetTarget looks types up with at(), which
    // throws std::out_of_range for a missing one.
    AttackTargetDict[RANDOM] = std::make_unique<ZibuAttackTargetRandom>();
    AttackTargetDict[ATTRIBUTE_COMPATIBLE] = std::make_unique<ZibuAttackTargetAttribute>();
    AttackTargetDict[HP] = std::make_unique<ZibuAttackTargetHp>();
    AttackTargetDict[ATTRIBUTE_COMPATIBLE_NO_HP] = std::make_unique<ZibuAttackTargetAttribute2>();
    AttackTargetDict[HP_ATTRIBUTE] = std::make_unique<ZibuAttackTargetHpAttribute>();
    AttackTargetDict[TYPE_ATTRIBUTE] = std::make_unique<ZibuAttackTargetTypeAttribute>();
    AttackTargetDict[ALL] = std::make_unique<ZibuAttackTargetAll>();
}

SlotList<int32_t> ZibuAttackTargetFactory::GetTarget(ZibuAttackTargetType type,
                                                     const ZibuCombatUnit& attacker,
                                                     const TargetUnits& fromUnits, int32_t num,
                                                     const std::vector<float>& parameter) {
    TargetUnits targets;
    // The rules rely on getting living units only and don't check it again. `targets` starts
    // empty, which lets some of them assign to it instead of appending.
    AttackTargetDict.at(type)->GetTarget(attacker, Living(fromUnits), targets, num, parameter);
    SlotList<int32_t> slots;
    for (Unit unit : targets) slots.push_back(unit->Index);
    return slots;
}

}  // namespace game
