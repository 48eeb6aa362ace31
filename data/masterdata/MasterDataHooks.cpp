/*
 * Connects the framework's hooks to the master-data managers. The lambdas look up their manager or
 * rules when they are called, not when they are installed, so a hook answers from what is loaded
 * at that moment. Waves turns a quest's typed rows into the framework's own wave type.
 */
#include "data/masterdata/MasterDataHooks.h"

#include "data/masterdata/DungeonMstDataManager.h"
#include "data/masterdata/MstDataManager.h"
#include "data/masterdata/PlayerMstDataManager.h"
#include "data/masterdata/QuestMstDataManager.h"
#include "data/masterdata/TextMstDataManager.h"
#include "framework/shared/GameHooks.h"

namespace game {
namespace {

// One wave for each entry of WaveList, in its order; an empty list gives no waves.
std::vector<GameHooks::Wave> Waves(const NormalQuestMst& quest) {
    std::vector<GameHooks::Wave> waves;
    for (const NormalQuestWaveMst& wave : quest.WaveList)
        waves.push_back({wave.WaveType, {wave.MonsterId.begin(), wave.MonsterId.end()}});
    return waves;
}

}  // namespace

void InstallMasterDataHooks() {
    GameHooks& hooks = GameHooks::Get();
    hooks.GetLocalizeText = [](int32_t languageIndex, std::string_view textId, bool& isExist) {
        return TextMstDataManager::Instance()->GetLocalizeText(languageIndex, textId, isExist);
    };
    hooks.UpdateMasterData = [] {
        MstDataManager* manager = MstDataManager::Instance();
        // False reloads only the files that this download brought. Without a manager the caller
        // gets a default Routine.
        return manager ? manager->UpdateMasterData(false) : engine::Routine();
    };
    hooks.FirstQuest = [] {
        const QuestMstDataManager& quests = *QuestMstDataManager::Instance();
        return GameHooks::QuestId{quests.FirstAreaId, quests.FirstQuestId};
    };
    hooks.GetNormalQuestMst = [](int32_t areaId, int32_t questId) {
        return QuestMstDataManager::Instance()->GetNormalQuestMst(areaId, questId);
    };
    hooks.QuestWaves = Waves;
    hooks.DungeonWaves = Waves;
    hooks.DailyDungeonUnlock = [] { return GameRules().DailyDungeonUnlock; };
}

}  // namespace game
