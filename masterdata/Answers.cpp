#include "masterdata/Answers.h"

#include "framework/Neighbours.h"
#include "masterdata/MstDataManager.h"
#include "masterdata/PlayerMstDataManager.h"
#include "masterdata/TextMstDataManager.h"
#include "playerdata/PlayerDataNeighbours.h"

namespace game {

void AnswerNeighbours() {
    Neighbours& ask = Neighbours::Get();
    ask.GetLocalizeText = [](int32_t languageIndex, std::string_view textId, bool& isExist) {
        return TextMstDataManager::Instance()->GetLocalizeText(languageIndex, textId, isExist);
    };
    ask.UpdateMasterData = [] {
        MstDataManager* manager = MstDataManager::Instance();
        return manager ? manager->UpdateMasterData(false) : engine::Routine();
    };
    ask.DailyDungeonUnlock = [] { return PlayerMstDataManager::Instance()->SystemConst.DailyDungeonUnlock; };
}

void TellPlayerData() {
    PlayerDataNeighbours& tables = PlayerDataNeighbours::Get();
    const PlayerMstDataManager& player = *PlayerMstDataManager::Instance();
    tables.LevelMstList.clear();
    for (const PlayerLevelMstData& level : player.LevelMstList)
        tables.LevelMstList[level.Level] = {level.MaxStaminaNum, level.CharaNumMax};

    const PlayerSystemConst& rules = player.SystemConst;
    tables.DefaultDeckNum = rules.DefaultDeckNum;
    tables.MaxEquipmentNum = rules.MaxEquipmentNum;
    tables.QuestStaminaRecoveryTime = rules.QuestStaminaRecoveryTime;
    tables.GigantStaminaRecoveryTime = rules.GigantStaminaRecoveryTime;
    tables.DuelStaminaRecoveryTime = rules.DuelStaminaRecoveryTime;
    tables.GigantStaminaMax = rules.GigantStaminaMax;
    tables.DuelStaminaMax = rules.DuelStaminaMax;
    tables.IsReleaseGuild = rules.IsReleaseGuild;
    tables.GuildCreationIntervalTime = rules.GuildCreationIntervalTime;
    tables.ChatMessageCount = rules.ChatMessageCount;
}

}  // namespace game
