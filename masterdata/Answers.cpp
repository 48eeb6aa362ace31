/*
 * Fills the framework's hooks with functions that read the master data, so that the framework can
 * ask without knowing these managers. Each looks up its manager when called, not when installed.
 */
#include "masterdata/Answers.h"

#include "framework/Neighbours.h"
#include "masterdata/MstDataManager.h"
#include "masterdata/PlayerMstDataManager.h"
#include "masterdata/TextMstDataManager.h"

namespace game {

void AnswerNeighbours() {
    Neighbours& ask = Neighbours::Get();
    ask.GetLocalizeText = [](int32_t languageIndex, std::string_view textId, bool& isExist) {
        return TextMstDataManager::Instance()->GetLocalizeText(languageIndex, textId, isExist);
    };
    ask.UpdateMasterData = [] {
        MstDataManager* manager = MstDataManager::Instance();
        // Without a manager the caller gets an empty routine.
        return manager ? manager->UpdateMasterData(false) : engine::Routine();
    };
    ask.DailyDungeonUnlock = [] { return PlayerMstDataManager::Instance()->SystemConst.DailyDungeonUnlock; };
}

}  // namespace game
