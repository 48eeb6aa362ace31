#pragma once

#include <array>
#include <cstdint>
#include <vector>

namespace game {

class ZibuCombatManager;

// Counts what a quest's three star missions ask for, during one battle. A dungeon has no missions.
class QuestStar {
public:
    // A mission's kind. The mission also has a number, with which the counter is compared.
    enum QuestCondition : int32_t {
        CONTINUE = 1,  // at most so many
        USE_SKILL = 2,
        FEVER_TIME_Lv1 = 3,
        PLAYER_DIED = 4,  // nobody has fallen; needs no number
        FIRE_ATTRIBUTE = 5,
        WATER_ATTRIBUTE = 6,
        WOOD_ATTRIBUTE = 7,
        LIGHT_ATTRIBUTE = 8,
        DARK_ATTRIBUTE = 9,
        USE_ITEM = 10,
        BOSS_DEAD_BY_SKILL = 11,
        // From here on: at most so many.
        USE_SKILL_MAX = 12,
        FEVER_TIME_Lv1_MAX = 13,
        FIRE_ATTRIBUTE_MAX = 14,
        WATER_ATTRIBUTE_MAX = 15,
        WOOD_ATTRIBUTE_MAX = 16,
        LIGHT_ATTRIBUTE_MAX = 17,
        DARK_ATTRIBUTE_MAX = 18,
        USE_ITEM_MAX = 19,
    };

    // To be called after the team has been loaded.
    void Initialize(const ZibuCombatManager& combatManager);
    void addStartInfo(int32_t type, int32_t value) { startInfoList.push_back({type, value}); }

    void OnGameContinue() { ++continueNum; }
    void OnUseSkill() { ++skillNum; }
    void OnUseFeverTime() { ++feverTimeNum; }
    void OnPlayerDead() { ++playerDeadNum; }
    void OnUseItem() { ++itemNum; }
    void OnBossDeadBySkill() { ++bossDeadBySkill; }

    bool IsClear(int32_t index) const;  // false when there is no such mission
    bool IsClear(int32_t type, int32_t value) const;
    bool IsAllClear() const;  // true when there are no missions

private:
    struct QuestStarInfo {
        int32_t Type, Value;
    };
    std::vector<QuestStarInfo> startInfoList;
    int32_t continueNum = 0, skillNum = 0, feverTimeNum = 0, playerDeadNum = 0, itemNum = 0;
    int32_t bossDeadBySkill = 0;
    std::array<int32_t, 8> playerAttribute{};  // members, by ZibuAttribute
};

}  // namespace game
