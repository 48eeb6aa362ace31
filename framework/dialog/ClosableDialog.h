#pragma once

#include "engine/Button.h"
#include "engine/Fields.h"
#include "framework/ButtonExtension.h"
#include "framework/DialogBehaviour.h"

namespace game {

// The base of dialogs whose button _btnClose does what the back key does.
class ClosableDialog : public DialogBehaviour {
public:
    void Init() override {
        DialogBehaviour::Init();
        BindDelayedTap(*_btnClose, UiSound::Play_ui_cancel, [this] { Close(); });
    }

private:
    engine::Field<engine::Button> _btnClose{this, "_btnClose"};
};

}  // namespace game
