/*
 * Wires the buttons of two small dialogs; the one for a new opponent also keeps an action that its
 * caller hands over in Set.
 */
#include "game/arena/ArenaDialogs.h"

#include "framework/widget/ButtonExtension.h"

namespace game {

void DialogPvpReroll::Init() {
    DialogBehaviour::Init();
    BindTap(*_onClose, UiSound::Play_ui_cancel, [this] { Close(); });
    BindTap(*_onReroll, [this] {
        // Closes before the action runs. Without an action the button just closes the dialog.
        Close();
        if (_rerollAction) _rerollAction();
    });
}

void DialogPvpReroll::Set(std::string_view content, int32_t cost, Action reroll) {
    _content->SetText(std::string(content));
    _cost->SetText(std::to_string(cost));
    _rerollAction = std::move(reroll);
}

void DialogPvpGetElixir::Init() {
    DialogBehaviour::Init();
    for (engine::Button* button : {_okButton.Get(), _bgButton.Get()}) BindTap(*button, [this] { Close(); });
}

}  // namespace game
