/*
 * Carries out what bosses do when their conditions come true. An Execute works on the damage data
 * passed in, on the boss's unit or attack pattern, or on the screen, and returns the seconds the
 * battle has to wait. Movements and changes of shape run on in a routine of the boss after Execute
 * has returned, so the returned time has to match the waits inside it. BossFeatureTurnLoop and
 * BossFeatureChangeMode build smaller features in their constructors and run them through the same
 * Execute. Values and setters that are given by name are looked up in the two tables at the top.
 */
#include "game/battle/BossFeature.h"

#include <algorithm>

#include "data/masterdata/ZibuSkillManager.h"
#include "framework/shared/CommonFunc.h"
#include "game/battle/BattleScreen.h"
#include "game/battle/BossTemplate.h"
#include "game/battle/ZibuAttackPattern.h"
#include "game/battle/ZibuCombatUnit.h"

using engine::Routine;
using engine::Seconds;

namespace game {
namespace {

// A value of a unit, and the name by which features change it.
struct NamedValue {
    std::string_view name;
    // Each row sets exactly one of the two pointers. The features test real first and take whole
    // for granted otherwise, so a row with neither would break them.
    float ZibuCombatUnit::*real = nullptr;
    int32_t ZibuCombatUnit::*whole = nullptr;
};
constexpr NamedValue Values[] = {
    {.name = "Power", .real = &ZibuCombatUnit::Power},
    {.name = "Defense", .real = &ZibuCombatUnit::Defense},
    {.name = "MaxAp", .whole = &ZibuCombatUnit::MaxAp},
    {.name = "SkillId", .whole = &ZibuCombatUnit::SkillId},
};
// The result points into the constant table and stays valid; an unknown name gives null.
const NamedValue* FindValue(std::string_view name) {
    const auto* found = std::ranges::find(Values, name, &NamedValue::name);
    return found == std::end(Values) ? nullptr : found;
}

// Every setter is wrapped to take an int32_t, so that one plain function pointer type fits them
// all, including the one that needs an enum.
struct NamedOperation {
    std::string_view name;
    void (*run)(ZibuAttackPattern& pattern, int32_t value);
};
constexpr NamedOperation Operations[] = {
    {"SetAttackID", [](ZibuAttackPattern& pattern, int32_t value) { pattern.SetAttackID(value); }},
    {"SetAttackTargetType",
     [](ZibuAttackPattern& pattern, int32_t value) {
         pattern.SetAttackTargetType(static_cast<ZibuAttackTargetType>(value));
     }},
    {"SetAttackNum", [](ZibuAttackPattern& pattern, int32_t value) { pattern.SetAttackNum(value); }},
    {"SetMinAttackNum", [](ZibuAttackPattern& pattern, int32_t value) { pattern.SetMinAttackNum(value); }},
    {"SetMaxAttackNum", [](ZibuAttackPattern& pattern, int32_t value) { pattern.SetMaxAttackNum(value); }},
};

// A screen is only returned if unit.Boss is set. The features below rely on this when they call
// target.Boss->StartRoutine after checking the screen alone.
BattleScreen* ScreenOf(const ZibuCombatUnit& unit) { return unit.Boss ? unit.Boss->Screen() : nullptr; }

}  // namespace

bool IsContain(BossFeatureType type, BossActionState state) {
    using enum BossActionState;
    switch (type) {
        case BossFeatureType::DAMAGE:
        case BossFeatureType::DAMGE_WITH_COMBO:
            return state == BEFORE_RECEIVE_DAMAGE;
        case BossFeatureType::CHARGE:
            return state == AFTER_ATTACK;
        case BossFeatureType::CHARGE_DAMAGE:
            return state == BEFORE_GIVE_DAMAGE;
        case BossFeatureType::POSITION_CHANGE:
            return state == PLAYER_FIN_ATTACK;
        case BossFeatureType::PREFAB_CHANGE:
            return state == PLAYER_FIN_ATTACK || state == AFTER_ATTACK;
        case BossFeatureType::USE_SKILL:
            return state != BEFORE_RECEIVE_DAMAGE && state != ENEMY_DEAD;
        // Kinds without a case, such as BUFF or TURN_LOOP, act at every moment. A new kind does so
        // too until it gets a case here.
        default:
            return true;
    }
}

float BossFeatureDamage::Execute(BossFeatureDamageData& value) {
    const auto attribute = static_cast<size_t>(value.zibuAttribute);
    if (value.skill) {
        value.damage *= skillDamageRatio;
    } else if (attribute < attributeDamageRatio.size()) {
        value.damage *= attributeDamageRatio[attribute];
    }
    return 0;
}

float BossFeatureComboDamage::Execute(BossFeatureDamageData& value) {
    // With comboNum 2, erases 1 and 2 are changed and erase 3 is not. The values 0 and -1 don't
    // pass either, so damage marked that way is left alone.
    return value.combo > 0 && value.combo <= comboNum ? BossFeatureDamage::Execute(value) : 0;
}

float BossFeatureCharge::Execute(BossFeatureDamageData& value) {
    // With a charge of 9, a growth of 3 and a maximum of 10, the charge ends at 10.
    chargeNum = std::min(chargeNum + value.charge, maxChargeNum);
    return 0;
}

float BossFeatureCharge::GetDamageRatio() const {
    static constexpr float Ratios[] = {1, 1.1f, 1.2f, 1.3f, 1.5f, 2, 2.5f, 3, 3.5f, 4, 5};
    // The charge is the index into the table: 1 gives 1.1, 5 gives 2, 10 gives 5. The range is
    // tested first, so nothing outside the table is read; the factor is 1 there.
    return chargeNum > 0 && chargeNum < static_cast<int32_t>(std::size(Ratios)) ? Ratios[chargeNum] : 1;
}

float BossFeatureChargeDamage::Execute(BossFeatureDamageData& value) {
    if (!charge) return 0;
    value.damage *= charge->GetDamageRatio();
    // Reset comes after the multiplication, so the skill still profits from the charge it uses up:
    // at charge 4, 200 damage becomes 300, then the charge is 0. Other attacks keep it.
    if (value.skill) charge->Reset();
    return 0;
}

float BossFeatureAssignParameter::Execute(BossFeatureDamageData&) {
    const NamedValue* named = FindValue(parameterName);
    if (!target.IsValid || !named) return 0;
    if (named->real) {
        target.*named->real = static_cast<float>(parameterValue);
    } else {
        target.*named->whole = parameterValue;
    }
    return 0;
}

// Reads the present value on each run, so repeated runs build on each other: Power to Power with a
// part of 0.5 goes from 100 to 150, then to 225. Whole-number values are passed over.
float BossFeatureParameterUp::Execute(BossFeatureDamageData&) {
    const NamedValue* from = FindValue(parameterNameGetValue);
    const NamedValue* to = FindValue(parameterNameSetValue);
    if (target.IsValid && from && from->real && to && to->real)
        target.*to->real += target.*from->real * parameterValue;
    return 0;
}

float BossFeatureResetStatus::Execute(BossFeatureDamageData&) {
    target.ResetToDefault();
    return 0;
}

float BossFeaturePositionChange::Execute(BossFeatureDamageData&) {
    BattleScreen* screen = ScreenOf(target);
    if (!screen || positionIDList.empty()) return 0;
    std::vector<int32_t> others = positionIDList;
    std::erase(others, beforePos);
    // From {10, 11, 12} with 11 drawn last, the choice is between 10 and 12. A list with a single
    // formation leaves no others, so that one is used again. The index must stay below
    // others.size(), so this counts on RandomInt leaving out its upper bound.
    beforePos = others.empty() ? positionIDList.front()
                               : others[CommonFunc::RandomInt(0, static_cast<int32_t>(others.size()))];
    static constexpr engine::Vec3 OutOfView{10000, 10000, 0};
    // Local copies, so that the routine doesn't touch this feature, which may be removed before
    // the routine ends.
    const int32_t enemy = target.Index, place = bossIndex, formation = beforePos;
    target.Boss->StartRoutine([=]() -> Routine {
        screen->CreateEnemySandSmoke(enemy, false);
        screen->PlayEnemyAnim(enemy, "defeat", false, 0);
        co_await Seconds(1.2f);
        screen->SetEnemyPosition(enemy, OutOfView);
        screen->EnableBossRect(enemy, false);
        co_await Seconds(1);
        // For a moment the boss is put at its new place while the smoke is made there, then it is
        // hidden again until it comes up 0.6 seconds later.
        screen->SetEnemyPosition(enemy, formation, place);
        screen->CreateEnemySandSmoke(enemy, true);
        screen->SetEnemyPosition(enemy, OutOfView);
        co_await Seconds(0.6f);
        screen->PlayEnemyAnim(enemy, "in", false, 1.4f);
        screen->SetEnemyPosition(enemy, formation, place);
        co_await Seconds(0.5f);
        screen->EnableBossRect(enemy, true);
    });
    // The "in" animation starts after 1.2 + 1 + 0.6 = 2.8 seconds, which the 3 seconds cover. With
    // an enter animation of 1.5 seconds the battle waits 4.5.
    return screen->GetEnemyEnterAnimTime(enemy) + 3;
}

float BossFeatureAttackModeChange::Execute(BossFeatureDamageData&) {
    const auto* operation = std::ranges::find(Operations, methondName, &NamedOperation::name);
    if (target.AttackPattern && operation != std::end(Operations))
        operation->run(*target.AttackPattern, parameter);
    return 0;
}

float BossFeatureBuff::Execute(BossFeatureDamageData&) {
    // Looked up on the unit first, so the same buff is not attached twice. An id that the skill
    // data doesn't know changes nothing.
    if (ZibuBuff* attached = target.BuffAttached.Find(buffID)) {
        attached->CurrTurn = attached->TotalTurn;
    } else if (const ZibuBuff* buff = ZibuSkillManager::Instance()->GetBuff(buffID)) {
        target.BuffAttached.Add(*buff);
    }
    return 0;
}

float BossFeatureRemoveFeature::Execute(BossFeatureDamageData&) {
    if (target.Boss) target.Boss->RemoveBossFeature(featureType);
    return 0;
}

// Builds one feature for each turn, in the given order. The parameters must have the number and
// types that the kind expects: at throws if one is absent, std::get if it has another type, so an
// int32_t where PARAMETER_UP wants a float is an error.
BossFeatureTurnLoop::BossFeatureTurnLoop(ZibuCombatUnit& boss, const std::vector<TurnData>& turns)
    : IBossFeature(boss) {
    for (const TurnData& turn : turns) {
        const auto& given = turn.Parameters;
        const auto whole = [&](size_t i) { return std::get<int32_t>(given.at(i)); };
        const auto text = [&](size_t i) { return std::get<std::string>(given.at(i)); };
        switch (turn.Type) {
            case BossFeatureType::ASSIGN_PARAMEtER:
                featureList.push_back(std::make_unique<BossFeatureAssignParameter>(boss, text(0), whole(1)));
                break;
            case BossFeatureType::PARAMETER_UP:
                featureList.push_back(std::make_unique<BossFeatureParameterUp>(boss, text(0), text(1),
                                                                               std::get<float>(given.at(2))));
                break;
            case BossFeatureType::RESET_STATUS:
                featureList.push_back(std::make_unique<BossFeatureResetStatus>(boss));
                break;
            case BossFeatureType::POSITION_CHANGE: {
                // The first number is the slot, the rest are formations: {0, 10, 11} means slot 0
                // in formation 10 or 11. Without a formation the turn is dropped.
                if (given.size() < 2) break;
                std::vector<int32_t> formations;
                for (size_t i = 1; i < given.size(); ++i) formations.push_back(whole(i));
                featureList.push_back(
                    std::make_unique<BossFeaturePositionChange>(boss, whole(0), std::move(formations)));
                break;
            }
            case BossFeatureType::ATTACK_MODE:
                featureList.push_back(std::make_unique<BossFeatureAttackModeChange>(boss, text(0), whole(1)));
                break;
            case BossFeatureType::BUFF:
                featureList.push_back(std::make_unique<BossFeatureBuff>(boss, whole(0)));
                break;
            // Other kinds get no entry and no empty turn, so the loop can be shorter than the list
            // it was built from.
            default:
                break;
        }
    }
}

float BossFeatureTurnLoop::Execute(BossFeatureDamageData& value) {
    if (featureList.empty()) return 0;
    const size_t now = index;
    // Three features run as 0, 1, 2, 0. The test for an empty list above also keeps this from
    // dividing by zero.
    index = (index + 1) % featureList.size();
    return featureList[now]->Execute(value);
}

float BossFeatureUseSkill::Execute(BossFeatureDamageData&) {
    if (target.Boss) target.Boss->UseSkillSoon(skillId);
    return 0;
}

// Turns each row into a list of small features, leaving out the fields that hold their "not given"
// value. For Attack and Defense that is -1, so 0 is a real value there. A field left out keeps
// whatever the mode before had set: a row with only Attack = 120 changes "Power" and nothing else.
BossFeatureChangeMode::BossFeatureChangeMode(ZibuCombatUnit& boss, const std::vector<ChangeModeData>& modes)
    : IBossFeature(boss) {
    for (const ChangeModeData& data : modes) {
        changeModeFeature mode{{}, data.IdleAnim, data.AttackAnim, data.EffectName};
        // Both helpers write into mode by reference, so they may only be used before it is moved
        // into the list.
        const auto assign = [&](const char* name, int32_t value) {
            mode.FeatureList.push_back(std::make_unique<BossFeatureAssignParameter>(boss, name, value));
        };
        const auto attack = [&](const char* method, int32_t value) {
            mode.FeatureList.push_back(std::make_unique<BossFeatureAttackModeChange>(boss, method, value));
        };
        if (data.AttackTarget > 0) attack("SetAttackTargetType", data.AttackTarget);
        if (data.Attack != -1) assign("Power", data.Attack);
        if (data.Defense != -1) assign("Defense", data.Defense);
        if (data.AttackCount > 0) assign("MaxAp", data.AttackCount);
        if (data.AttackID != 0) attack("SetAttackID", data.AttackID);
        if (data.SkillID >= 0)
            mode.FeatureList.push_back(std::make_unique<BossFeatureUseSkill>(boss, data.SkillID));
        changeModeList.push_back(std::move(mode));
    }
    // The first mode applies at once, without its effect, and the returned wait is dropped. With
    // no modes, SetMode returns early.
    SetMode(0, false);
}

float BossFeatureChangeMode::Execute(BossFeatureDamageData&) {
    // Two modes alternate 0, 1, 0. The empty list is caught first, since the remainder by 0 is
    // undefined.
    return changeModeList.empty() ? 0 : SetMode((modeIndex + 1) % changeModeList.size(), true);
}

float BossFeatureChangeMode::SetMode(size_t mode, bool playsEffect) {
    if (mode >= changeModeList.size()) return 0;
    modeIndex = mode;
    const changeModeFeature& now = changeModeList[mode];
    // The overrides are set besides playing the animation below, so that the pattern uses the new
    // mode's names from now on.
    if (target.AttackPattern) {
        target.AttackPattern->OverrideIdleAnim = now.IdleAnim;
        target.AttackPattern->OverrideAttackAnim = now.AttackAnim;
    }
    if (BattleScreen* screen = ScreenOf(target)) {
        screen->PlayEnemyAnim(target.Index, now.IdleAnim, true, 0);
        if (playsEffect && !now.EffectName.empty())
            screen->CreateEnemyEffect(now.EffectName, target.Index, EffectPosition::POSITION, [] {});
    }
    float wait = 0;
    // Empty data is enough, since the kinds of features that a mode holds don't read it.
    BossFeatureDamageData nothing;
    for (const auto& feature : now.FeatureList) wait = std::max(wait, feature->Execute(nothing));
    return wait;
}

float BossFeaturePrefabChange::Execute(BossFeatureDamageData&) {
    static constexpr int32_t BlackHole = 90000;
    static constexpr int32_t Unbeaten[] = {90008, 91008, 92008};  // change without the animation "defeat"

    BattleScreen* screen = ScreenOf(target);
    const int32_t newMonster = target.NewMonsterId;
    // Without a skeleton for the new monster the boss stays as it is, and the battle doesn't wait.
    if (!screen || !screen->HasEnemySkeleton(newMonster)) return 0;
    const int32_t enemy = target.Index, monster = target.MasterId;
    const bool falls = std::ranges::find(Unbeaten, monster) == std::end(Unbeaten);
    // Asked before the skeleton is exchanged, so it is the time of the old monster. A negative
    // time counts as 0.
    const float dieTime = falls ? std::max(0.f, screen->GetEnemyDieTime(enemy)) : 0;
    // A pointer and not a copy, because the routine below watches the unit's state until it falls.
    // The unit has to outlive that routine.
    const ZibuCombatUnit* unit = &target;
    target.Boss->StartRoutine([=]() -> Routine {
        int32_t hole = 0;
        if (monster == BlackHole)
            hole =
                screen->CreateEnemyEffectLoop("Boss/15_DarkGrayHawk/FxBossDarkBlackHole01", {0, 13}, enemy);
        if (falls) {
            screen->PlayEnemyAnim(enemy, "defeat", false, 0);
            co_await Seconds(dieTime);
        }
        // Comes after the wait, so that the old monster's "defeat" is seen to its end.
        screen->ChangeEnemySkeleton(enemy, newMonster);
        // The rest only looks after the looping effect, which no other monster has started.
        if (monster != BlackHole) co_return;
        co_await Seconds(1);
        screen->LetEffectLoopRunOut(hole);
        // The effect's id is kept until the boss is down, and only then is the loop stopped for
        // good.
        co_await engine::Until([unit] { return !unit->IsOk(); });
        screen->StopEffectLoop(hole);
    });
    // Covers both animations: 1.2 seconds of "defeat" and 2 of entering give 3.2. For a monster in
    // Unbeaten the first part is 0.
    return dieTime + screen->GetEnemyEnterAnimTimeByMonsterId(newMonster);
}

}  // namespace game
