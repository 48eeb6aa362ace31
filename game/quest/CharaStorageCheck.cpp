/*
 * Lets a quest go on at once while there is room for another hero, and otherwise leaves the
 * decision to a yes/no question, whose callbacks carry the answer on to the caller.
 */
#include "game/quest/CharaStorageCheck.h"

#include "framework/dialog/MessageBox.h"
#include "framework/scene/OpenShop.h"
#include "game/town/BuildingUtility.h"

namespace game {

void CheckCharaStorage(ShopSceneParamer::Display shopPage, std::function<void(bool goesOn)> callback) {
    if (BuildingUtility::GetRemainingCharaList() > 0) return callback(true);
    auto* question = AskYesNo(
        "CharaFrameFul_text_04", "CharaFrameFul_text_05",
        {.yes = "CharaFrameFul_text_07", .no = "CharaFrameFul_text_06"},
        [shopPage, callback] {
            OpenShop(shopPage);
            callback(false);
        },
        [callback] { callback(true); });
    // The back key cancels, unlike the No button, which goes on to the battle.
    if (question) question->OnBackKey = [callback] { callback(false); };
}

}  // namespace game
