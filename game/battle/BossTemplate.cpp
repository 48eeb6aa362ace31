/*
 * Turns a boss's row in the monsters' table into settings and lets them act at the moments of the
 * battle. The constructor builds the pairs of condition and feature through AddSettings, and
 * Initialize prepares the conditions. The battle's calls then go through InvokBossFeature, which
 * asks the settings whether they can act, runs the features and returns the longest wait. Damage
 * travels by reference in a BossFeatureDamageData, so that features can change it on the way. The
 * fighter itself is a slot in the combat manager's Enemies, which must be filled before a boss
 * with settings is built.
 */
#include "game/battle/BossTemplate.h"

#include <algorithm>

#include "data/masterdata/QuestMstDataManager.h"
#include "engine/objects/Object.h"
#include "framework/util/AppLog.h"
#include "game/battle/BattleScreen.h"
#include "game/battle/BossCondition.h"
#include "game/battle/CombatHost.h"

using engine::Routine;

namespace game {

BossTemplate::BossTemplate(const NormalQuestMst& quest, const NormalQuestMonsterMst& monster, int32_t slot,
                           ZibuCombatManager& combat)
    : _id(slot),
      questMst(&quest),
      combatManager(combat),
      appearAction(monster.AppearAction),
      appearSkill(monster.AppearSkill) {
    if (monster.AiChangeType != 0) AddSettings(monster);
}

BossTemplate::BossTemplate(int32_t slot, ZibuCombatManager& combat) : _id(slot), combatManager(combat) {}

BossTemplate::~BossTemplate() = default;

void BossTemplate::AddSettings(const NormalQuestMonsterMst& monster) {
    const int32_t kind = monster.AiChangeType;
    // This condition only tests whether the kind is known, and is dropped at once. Without the
    // test, the features below would be added with a null condition, which Initialize would
    // dereference.
    if (!createBossCoditionAction(kind, monster.AiChangeTypeNum)) {
        AppLog::AddLog(AppLogType::Warning, "Monster {0}: there is no condition of the type {1}", monster.Id,
                       kind);
        return;
    }
    ZibuCombatUnit& unit = Unit();
    // Each feature gets its own condition, since a condition changes with each call.
    const auto add = [&](std::unique_ptr<IBossFeature> feature, int32_t maxUseNum = 1) {
        AddBossFeature(createBossCoditionAction(kind, monster.AiChangeTypeNum), std::move(feature),
                       maxUseNum);
    };
    const auto assign = [&](const char* name, int32_t value) {
        add(std::make_unique<BossFeatureAssignParameter>(unit, name, value));
    };
    const auto attack = [&](const char* method, int32_t value) {
        add(std::make_unique<BossFeatureAttackModeChange>(unit, method, value));
    };
    if (monster.newAttackTarget > 0) attack("SetAttackTargetType", monster.newAttackTarget);
    // For Power, Defense and ModeChangeSkill -1 means no change, so 0 is a value that can be set.
    // The fields tested with > 0 take 0 as no change.
    if (monster.newAttack != -1) assign("Power", monster.newAttack);
    if (monster.newDef != -1) assign("Defense", monster.newDef);
    if (monster.newAttackCount > 0) assign("MaxAp", monster.newAttackCount);
    if (monster.newAttackId != 0) attack("SetAttackID", monster.newAttackId);
    if (monster.newSkillId > 0) assign("SkillId", monster.newSkillId);
    if (monster.ActionChange == 1)
        add(std::make_unique<BossFeatureCustom>(unit, [this] { onActionChange1Occured(); }));
    if (monster.newImage > 0) {
        // With AFTER_ATTACK the figure may change without limit; under another condition it
        // changes once, like the features above.
        const bool afterEachAttack = kind == static_cast<int32_t>(BossConditionActionType::AFTER_ATTACK);
        add(std::make_unique<BossFeaturePrefabChange>(unit), afterEachAttack ? Unlimited : 1);
    }
    if (monster.ModeChangeSkill != -1)
        add(std::make_unique<BossFeatureUseSkill>(unit, monster.ModeChangeSkill));
}

std::unique_ptr<BossConditionAction> BossTemplate::createBossCoditionAction(int32_t kind,
                                                                            int32_t parameter) const {
    const auto make = [&]<class Condition>(auto... more) -> std::unique_ptr<BossConditionAction> {
        return std::make_unique<Condition>(combatManager, Unit(), more...);
    };
    // The table holds a percentage: 30 becomes 0.3. The two kinds on HP use it; the others take
    // the plain number or none.
    const float part = static_cast<float>(parameter) * 0.01f;
    switch (static_cast<BossConditionActionType>(kind)) {
        using enum BossConditionActionType;
        case HP:
            return make.operator()<BossConditionAcionHP>(part);
        case ENEMY_DEAD:
            return make.operator()<BossConditionActionEnemyDead>();
        case ONLY_BOSS_ALIVE:
            return make.operator()<BossConditionActionBossOnly>();
        case HP_AND_ONLY_BOSS_ALIVE:
            return make.operator()<BossConditionActionHpAndBossOnly>(part);
        case TURN_NUM:
            return make.operator()<BossConditionActionTurnNum>(parameter);
        case TURN_LOOP:
            return make.operator()<BossCondiionActionTurnLoopNum>(std::vector<int32_t>{parameter});
        case ONLY_NUM_UNIT_ALIVE:
            return make.operator()<BossConditionActionNumUnitAlive>(parameter);
        case AFTER_ATTACK:
            return make.operator()<BossConditionActionAfterAttack>();
        case ALL_PASS:
            return make.operator()<BossConditionActionAllPass>();
        default:
            return nullptr;
    }
}

void BossTemplate::Initialize() {
    for (BossFeatureSetting& setting : featureSettingList) setting.Condition->Initialize();
}

void BossTemplate::AddBossFeature(std::unique_ptr<BossConditionAction> condition,
                                  std::unique_ptr<IBossFeature> feature, int32_t maxUseNum) {
    featureSettingList.push_back({std::move(condition), std::move(feature), maxUseNum});
}

void BossTemplate::RemoveBossFeature(BossFeatureType type) {
    // Erasing from the deque invalidates references to its settings, so this mustn't run while
    // InvokBossFeature still works with one. That is why the features that remove others act after
    // its loop.
    std::erase_if(featureSettingList, [type](const BossFeatureSetting& setting) {
        return setting.Feature->GetFeatureType() == type;
    });
}

bool BossTemplate::BossFeatureSetting::IsCanInvokeAt(BossActionState state) {
    if (MaxUseNum != Unlimited && TotalUseNum >= MaxUseNum) return false;
    // Conditions on HP are checked at every moment, so that low HP count even if a heal follows.
    const BossConditionActionType kind = Condition->GetConditionType();
    const bool isLow =
        (kind == BossConditionActionType::HP || kind == BossConditionActionType::HP_AND_ONLY_BOSS_ALIVE) &&
        Condition->IsAccomplished();
    // For kinds other than those on HP, the condition is asked only at a moment that suits the
    // feature. A call changes the condition, so asking it at other moments would upset its state.
    return IsContain(Feature->GetFeatureType(), state) && (isLow || Condition->IsAccomplished());
}

float BossTemplate::InvokBossFeature(BossActionState state, BossFeatureDamageData& value) {
    bossAction_ = state;
    float wait = 0;
    std::vector<std::shared_ptr<IBossFeature>> last;  // features that remove others act last
    const size_t count = featureSettingList.size();   // features added meanwhile don't act yet
    for (size_t i = 0; i < count; ++i) {
        // A feature may add settings while it runs. The deque's push_back leaves references to its
        // elements valid, so this one still holds afterwards; with a vector it could dangle.
        BossFeatureSetting& setting = featureSettingList[i];
        if (!setting.IsCanInvokeAt(state)) continue;
        if (setting.Feature->GetFeatureType() == BossFeatureType::REMOVE_FEATURE) {
            last.push_back(setting.Feature);
        } else {
            ++setting.TotalUseNum;
            // The waits overlap instead of adding up: 0.5 and 1.2 seconds give 1.2.
            wait = std::max(wait, setting.Feature->Execute(value));
        }
        // The first setting that acts moves the mode on; once it is NEED_CHANGE or CHANGED, later
        // ones leave it alone.
        if (isChangeMode == ModeChangeState::NORMAL) isChangeMode = ModeChangeState::NEED_CHANGE;
    }
    // The shared pointers in `last` keep these features alive even when one of them erases its own
    // setting.
    for (const auto& feature : last) feature->Execute(value);
    return wait;
}

float BossTemplate::InvokBossFeature(BossActionState state) {
    BossFeatureDamageData nothing;
    return InvokBossFeature(state, nothing);
}

float BossTemplate::BeforeReceiveDamage(ZibuAttribute attribute, float damage, bool isSkill, int32_t combo,
                                        float& wait) {
    // The features get `hit` by reference and may change its damage; if none acts, the damage
    // comes back as it went in.
    BossFeatureDamageData hit{.zibuAttribute = attribute, .skill = isSkill, .damage = damage, .combo = combo};
    wait = InvokBossFeature(BossActionState::BEFORE_RECEIVE_DAMAGE, hit);
    return hit.damage;
}

float BossTemplate::BeforeGiveDdamage(bool isSkill, float damage, float& wait) {
    BossFeatureDamageData hit{.skill = isSkill, .damage = damage};
    wait = InvokBossFeature(BossActionState::BEFORE_GIVE_DAMAGE, hit);
    return hit.damage;
}

void BossTemplate::OnAfterAttack(const ZibuCombatUnit& attacker, float& wait) {
    BossFeatureDamageData attack{.charge = attacker.IsBoss ? 2 : 1};
    wait = InvokBossFeature(BossActionState::AFTER_ATTACK, attack);
}

void BossTemplate::OnAfterReceiveDamage(float& wait) {
    // The features must act first, since they may set NEED_CHANGE. onChangeMode then gets their
    // wait and can change it.
    wait = InvokBossFeature(BossActionState::AFTER_RECEIVE_DAMAGE);
    onChangeMode(wait);
}

void BossTemplate::OnEnemyDead(float& wait) {
    wait = InvokBossFeature(BossActionState::ENEMY_DEAD);
    onChangeMode(wait);
}

BattleScreen* BossTemplate::Screen() const { return combatManager.Get<BattleScreen>(); }

void BossTemplate::StartRoutine(std::function<Routine()> routine) {
    combatManager.StartRoutine(std::move(routine));
}

void BossTemplate::UseSkillSoon(int32_t skillId) {
    CombatHost* host = combatManager.Get<CombatHost>();
    if (!host) return;
    // The routine captures the host and the unit's address instead of this, so it doesn't reach
    // through the boss when it resumes a frame later.
    StartRoutine([host, unit = &Unit(), skillId]() -> Routine {
        co_await engine::NextFrame();
        host->StartEnemySkill(*unit, skillId);
    });
}

// _id is a slot in Enemies, not a monster's id.
ZibuCombatUnit& BossTemplate::Unit() const { return combatManager.Enemies[_id]; }

}  // namespace game
