/*
 * Opens at a tapped line and acts on its author. Display stores the line that the profile, report
 * and block actions read, so it has to come before any of them. Close only hides the object and
 * leaves the line in place until the next Display.
 */
#include "game/social/chat/ChatGlobalPlayerMenu.h"

#include <algorithm>

#include "data/protocol/AskServer.h"
#include "data/protocol/schema/GameData.pb.h"
#include "data/protocol/schema/SocialFunction.pb.h"
#include "framework/dialog/DialogManager.h"
#include "framework/dialog/MessageBox.h"
#include "framework/widget/ButtonExtension.h"
#include "game/avatar/PlayerInfo.h"
#include "game/social/chat/DialogChatReport.h"

namespace game {

using engine::Routine;

void ChatGlobalPlayerMenu::Awake() {
    // Hands the menu to each action as an argument, so the actions themselves need no captures.
    const auto bind = [this](const Button& button, engine::SoundId sound, auto action) {
        BindDelayedTap(*button, sound, [this, action] { action(*this); });
    };
    bind(_btnProfile, UiSound::Play_ui_select_a, [](ChatGlobalPlayerMenu& menu) {
        ShowPlayer(menu._data->vobid());
        menu.Close();
    });
    bind(_btnReport, UiSound::Play_ui_select_a, [](ChatGlobalPlayerMenu& menu) {
        DialogManager::Instance()->OpenDialog<DialogChatReport>(
            DialogType::SocialChatReport, [&menu](auto& dialog) { dialog.SetData(menu._data); });
        menu.Close();
    });
    bind(_btnBlock, UiSound::Play_ui_select_a, [](ChatGlobalPlayerMenu& menu) {
        // The menu stays open behind the question. No closes it at once, while Yes closes it only
        // after the server has accepted the block.
        AskYesNo("Chat_text_42", "Chat_text_43",
                 menu.Guard([&menu] { menu.StartRoutine(menu.BlockPlayer()); }),
                 menu.Guard([&menu] { menu.Close(); }));
    });
    bind(_btnClose, UiSound::Play_ui_cancel, [](ChatGlobalPlayerMenu& menu) { menu.Close(); });
}

void ChatGlobalPlayerMenu::Display(SocialComponent::ChatLine line, engine::Vec2 worldPosition) {
    _data = std::move(line);
    GetObject().SetActive(true);
    engine::Place& place = _menu->place;
    place.SetWorldPosition(worldPosition);
    // With an object 1000 high and a menu 400 high, room is 300, so a y of 450 becomes 300. The
    // menu must not be higher than the object, because std::clamp needs a lower bound that isn't
    // above the upper one.
    const float room = (GetObject().place.Size().y - place.Size().y) / 2;  // above and below the middle
    place.SetPosition({place.Position().x, std::clamp(place.Position().y, -room, room)});
}

void ChatGlobalPlayerMenu::Close() { GetObject().SetActive(false); }

Routine ChatGlobalPlayerMenu::BlockPlayer() {
    Msg::BlockPlayerReq message;
    message.set_target_vobid(_data->vobid());
    message.set_blocked(true);
    // If the request fails, the menu stays open and the player can try again.
    if (co_await AskServer<Msg::BlockPlayerAns>(message)) Close();
}

}  // namespace game
