#include "game/town/dialogs/TownDialog.h"

#include <utility>

#include "framework/CommonFunc.h"

namespace game {

void TownDialog::Init() {
    DialogBehaviour::Init();
    CommonFunc::ApplySafeArea(_rootRect->place);
    ButtonExtension::OnClickExt(
        *_closeButton, [this] { Close(); }, UiSound::Play_ui_cancel);
}

void TownDialog::OnClickAndClose(engine::Button& button, Action action) {
    ButtonExtension::OnClickExt(
        button,
        [this, action = std::move(action)] {
            if (action) action();
            Close();
        },
        UiSound::Play_ui_select_a);
}

}  // namespace game
