/*
 * Opens and closes the search panel, and finds a player by the id typed into it. SetIsOpen changes
 * the widgets, and Turn also reports the change through OnOpened. Search converts the text and
 * starts SearchPlayerProcess, which asks the server and opens the card of the player it returns.
 */
#include "game/social/PlayerSearchView.h"

#include "data/protocol/AskServer.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/SocialFunction.pb.h"
#include "engine/base/FromText.h"
#include "engine/system/System.h"
#include "framework/dialog/MessageBox.h"
#include "framework/shared/StringExtension.h"
#include "game/avatar/PlayerInfo.h"

namespace game {

void PlayerSearchView::Awake() {
    const auto bind = [](engine::Button& button, std::function<void()> action) {
        BindDelayedTap(button, UiSound::Play_ui_select_c, [action = std::move(action)] { action(); });
    };
    bind(*_btnOpen, [this] { Turn(true); });
    bind(*_btnClose, [this] { Turn(false); });
    bind(*_btnCopy, [] {
        engine::System::CopyText(std::to_string(PlayerManager::Player()->VobId));
        ShowMessage("Social_common_dialog_text_01", "Social_follow_text_28");
    });
    _btnSearch->SetBtnEvent(
        [this](engine::Button& button) {
            if (&button == _btnSearch.Get()) Search();
        },
        UiSound::Play_ui_select_c);
    // This tests for empty text alone. Whether the text is a number is decided in Search.
    const auto showCanSearch = [this](const std::string& text) {
        _btnSearch->SetIsInteractable(!text.empty());
    };
    _inputPlayerId->onChange.Add(*this, showCanSearch);
    _inputPlayerId->onEndEdit.Add(*this, showCanSearch);
    _inputPlayerId->SetPlaceholder(Localize("Social_follow_hint"));
    // SetIsOpen and not Turn, so that OnOpened isn't raised at the start: PageFollower would take
    // it for the end of a search and load a list.
    SetIsOpen(false);
}

void PlayerSearchView::Turn(bool isOpen) {
    SetIsOpen(isOpen);
    OnOpened(isOpen);
}

void PlayerSearchView::SetIsOpen(bool isOpen) {
    _btnOpen->GetObject().SetActive(!isOpen);
    _btnClose->GetObject().SetActive(isOpen);
    _searchTr->SetActive(isOpen);
    // Closing leaves the texts as they are, since the next opening sets them anew.
    if (!isOpen) return;
    _myId->SetText(Localize("Social_follow_text_04") + ": " + std::to_string(PlayerManager::Player()->VobId));
    _inputPlayerId->SetText("");
    // The field has just been emptied, so there is nothing to search for yet.
    _btnSearch->SetIsInteractable(false);
}

void PlayerSearchView::Search() {
    int64_t id = 0;
    // Text that can't be converted ends here with a message, and no request is sent.
    if (!engine::FromText(_inputPlayerId->GetText(), id))
        return ShowMessage("Social_common_dialog_text_01", "Social_follow_text_11");
    StartRoutine(SearchPlayerProcess(id));
}

engine::Routine PlayerSearchView::SearchPlayerProcess(int64_t vobId) {
    Msg::GetSocialPlayerDataReq message;
    message.add_target_vobid_list(vobId);
    const auto answer = co_await AskServer<Msg::GetSocialPlayerDataAns>(message);
    if (!answer) co_return;
    // Unlike the missing answer above, an empty list is a successful answer: no player has this
    // id.
    if (answer->target_player_data_list().empty()) {
        ShowMessage("Social_follow_text_27", "Social_follow_text_11");
    } else {
        ShowPlayer(answer->target_player_data_list(0).vobid());
    }
}

}  // namespace game
