/*
 * Maps an achievement type to the number that the player's records hold for it, so that callers
 * needn't know which record counts what. Nothing is stored or computed here. The records are held
 * by reference and read at the time of the call, whereas the player's level is a copy made when
 * the struct was filled. The struct must therefore not outlive the records, and it should be built
 * anew after a level-up.
 */
#include "data/playerdata/AchievementRecords.h"

#include "data/protocol/schema/GameEnum.pb.h"

namespace game {

// The result is widened to int64_t, whatever the width of the record's field. A value of 0 means
// that the type is counted but nothing has been reached yet, which callers must keep apart from an
// empty result.
std::optional<int64_t> AchievementRecords::Count(Msg::AchievementType type) const {
    switch (type) {
        case Msg::AchievementType_PlayerLevelUpTo:
            return playerLevel;
        case Msg::AchievementType_CampResearchLevelUpTo:
            return academy.CampResearchLevel;
        case Msg::AchievementType_FactoryResearchLevelUpTo:
            return academy.FactoryResearchLevel;
        case Msg::AchievementType_ForgeResearchLevelUpTo:
            return academy.ForgeResearchLevel;
        case Msg::AchievementType_BuildingResearchLevelUpTo:
            return academy.BuildingResearchLevel;
        case Msg::AchievementType_TotalCollectedRiceNumUpTo:
            return resources.TotalCollectedRice;
        case Msg::AchievementType_TotalCollectedIronNumUpTo:
            return resources.TotalCollectedIron;
        case Msg::AchievementType_TotalCollectedElixirNumUpTo:
            return resources.TotalCollectedElixir;
        case Msg::AchievementType_CraftedBattleItemNumUpTo:
            return resources.CraftedBattleItemNum;
        case Msg::AchievementType_CraftedEquipmentNumUpTo:
            return resources.CraftedEquipmentNum;
        case Msg::AchievementType_CharaLevelUpTo:
            return quests.MaxCharaLevelUpLevel;
        case Msg::AchievementType_CharaGradeUpCountUpTo:
            return quests.TotalGradeUpCount;
        case Msg::AchievementType_KilledEnemyNumUpTo:
            return quests.TotalKilledEnemyNum;
        case Msg::AchievementType_TotalQuestWinCountUpTo:
            return quests.TotalQuestWin;
        case Msg::AchievementType_ReachedLeagueUpTo:
            return pvp.PvpReachedTopLeague;
        case Msg::AchievementType_TotalPvpWinNumUpTo:
            return pvp.PvpTotalWin;
        case Msg::AchievementType_PvpWinNumInARowUpTo:
            return pvp.PvpMaxWinInARow;
        case Msg::AchievementType_KilledGuildBossNumUpTo:
            return guild.GuildBossTotalKilled;
        case Msg::AchievementType_KilledGuildBossLevelUpTo:
            return guild.GuildBossKilledMaxLevel;
        // The empty braces make an empty optional, not 0. Because of this default, a type newly
        // added to the enum ends up here without a compiler warning.
        default:
            return {};
    }
}

}  // namespace game
