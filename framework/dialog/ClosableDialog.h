#pragma once

#include "engine/controls/Button.h"
#include "engine/objects/Fields.h"
#include "framework/dialog/DialogBehaviour.h"
#include "framework/widget/ButtonExtension.h"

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
