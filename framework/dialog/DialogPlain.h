#pragma once

#include "engine/Button.h"
#include "engine/Fields.h"
#include "framework/ButtonExtension.h"
#include "framework/DialogBehaviour.h"

namespace game {

// A message with one button. It also stands in for dialogs that don't exist yet.
class DialogPlain : public DialogBehaviour {
public:
    void Init() override {
        DialogBehaviour::Init();
        AfterTap(*_btnClose, UiSound::Play_ui_cancel, [this] { Close(); });
    }

private:
    engine::Field<engine::Button> _btnClose{this, "_btnClose"};
};

}  // namespace game
