#pragma once

#include "engine/controls/Button.h"
#include "engine/objects/Fields.h"
#include "framework/dialog/DialogBehaviour.h"
#include "framework/widget/ButtonExtension.h"

namespace game {

// What the town's dialogs have in common: they keep to the part of the screen that is safe, and have a button
// that closes them.
class TownDialog : public DialogBehaviour {
public:
    void Init() override;

protected:
    // A button that does something and then closes the dialog.
    void OnClickAndClose(engine::Button& button, Action action);

    engine::Field<engine::Button> _closeButton{this, "_closeButton"};
};

}  // namespace game
