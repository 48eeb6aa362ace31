/*
 * Fits a dialog into the screen's safe area and wires its buttons; a button's action, if there is
 * one, runs before the dialog closes.
 */
#include "game/town/dialogs/TownDialog.h"

#include <utility>

#include "framework/shared/CommonFunc.h"

namespace game {

void TownDialog::Init() {
    DialogBehaviour::Init();
    CommonFunc::ApplySafeArea(_rootRect->place);
    BindTap(*_closeButton, UiSound::Play_ui_cancel, [this] { Close(); });
}

void TownDialog::OnClickAndClose(engine::Button& button, Action action) {
    BindTap(button, [this, action = std::move(action)] {
        if (action) action();
        Close();
    });
}

}  // namespace game
