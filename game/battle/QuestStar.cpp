/*
 * Sets up the counters and missions for a battle and judges each mission by comparing its counter
 * with the mission's number. Initialize takes the missions from the quest's master data and counts
 * the team by attribute; the other counters grow through the On... calls during the battle.
 * IsClear can be asked at any time, but missions with an upper limit can still fail later.
 */
#include "game/battle/QuestStar.h"

#include "data/masterdata/QuestMstDataManager.h"
#include "framework/shared/ParameterManager.h"
#include "game/battle/ZibuCombatManager.h"

namespace game {

void QuestStar::Initialize(const ZibuCombatManager& combatManager) {
    continueNum = skillNum = feverTimeNum = playerDeadNum = itemNum = bossDeadBySkill = 0;
    playerAttribute.fill(0);
    for (const ZibuCombatUnit& unit : combatManager.Players)
        if (unit.IsValid) ++playerAttribute.at(static_cast<size_t>(unit.Attribute));

    const PuzzleParameter& battle = ParameterManager::Instance()->EnterPuzzleParameter;
    // The counters are already reset here, so a dungeon only goes without missions.
    if (battle.IsDungeon()) return;
    if (const NormalQuestMst* quest =
            QuestMstDataManager::Instance()->GetNormalQuestMst(battle.AreaId, battle.QuestId))
        for (const NormalQuestStarMst& star : quest->StarList) addStartInfo(star.StarID, star.StarParameter);
}

bool QuestStar::IsClear(int32_t index) const {
    return index >= 0 && index < static_cast<int32_t>(startInfoList.size()) &&
           IsClear(startInfoList[index].Type, startInfoList[index].Value);
}

bool QuestStar::IsClear(int32_t type, int32_t value) const {
    switch (type) {
        case CONTINUE:
            return continueNum <= value;
        case USE_SKILL:
            return skillNum >= value;
        case FEVER_TIME_Lv1:
            return feverTimeNum >= value;
        case PLAYER_DIED:
            return playerDeadNum < 1;
        case USE_ITEM:
            return itemNum >= value;
        case BOSS_DEAD_BY_SKILL:
            return bossDeadBySkill >= value;
        case USE_SKILL_MAX:
            return skillNum <= value;
        case FEVER_TIME_Lv1_MAX:
            return feverTimeNum <= value;
        case USE_ITEM_MAX:
            return itemNum <= value;
        default:
            break;
    }
    // Turns the kind into an attribute's index, where fire is 1: WATER_ATTRIBUTE gives 6 - 5 + 1 =
    // 2, and WATER_ATTRIBUTE_MAX below gives 15 - 14 + 1 = 2 as well.
    if (type >= FIRE_ATTRIBUTE && type <= DARK_ATTRIBUTE)
        return playerAttribute[type - FIRE_ATTRIBUTE + 1] >= value;
    if (type >= FIRE_ATTRIBUTE_MAX && type <= DARK_ATTRIBUTE_MAX)
        return playerAttribute[type - FIRE_ATTRIBUTE_MAX + 1] <= value;
    // An unknown kind is never cleared, and so also keeps IsAllClear false.
    return false;
}

bool QuestStar::IsAllClear() const {
    for (size_t i = 0; i < startInfoList.size(); ++i)
        if (!IsClear(static_cast<int32_t>(i))) return false;
    return true;
}

}  // namespace game
