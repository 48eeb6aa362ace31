#pragma once

#include "engine/controls/Button.h"
#include "engine/objects/Fields.h"
#include "framework/dialog/DialogBehaviour.h"
#include "framework/widget/ButtonExtension.h"

namespace game {

// The base of dialogs with a button that does what the back key does. A dialog whose button has another name
// or sound than usual passes them to this constructor:
//
//     DialogSimple() : ClosableDialog("_okButton", UiSound::Play_ui_select_a, BindTap) {}
class ClosableDialog : public DialogBehaviour {
public:
    using BindFunction = void(engine::Button&, engine::SoundId, std::function<void()>);

    // `bind` is BindTap or BindDelayedTap.
    explicit ClosableDialog(const char* closeButton = "_btnClose",
                            engine::SoundId sound = UiSound::Play_ui_cancel,
                            BindFunction* bind = BindDelayedTap)
        : closeButton_(this, closeButton), sound_(sound), bind_(bind) {}

    void Init() override {
        DialogBehaviour::Init();
        bind_(*closeButton_, sound_, [this] { Close(); });
    }

private:
    engine::Field<engine::Button> closeButton_;
    engine::SoundId sound_;
    BindFunction* bind_;
};

}  // namespace game
