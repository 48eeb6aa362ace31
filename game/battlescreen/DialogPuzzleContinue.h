#pragma once

#include "engine/controls/Button.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/dialog/DialogBehaviour.h"
#include "framework/widget/LocalizeText.h"

namespace game {

// Asks after a lost battle whether the player goes on for gems. The back key means no.
class DialogPuzzleContinue : public DialogBehaviour {
public:
    // The action of the chosen button runs once the dialog has closed.
    void Set(const std::string& content, const std::string& content2, Action onYes, Action onNo);

    void Init() override;
    bool Close() override { return CloseWith(_noAction); }

private:
    bool CloseWith(const Action& action);

    engine::Field<LocalizeText> _content{this, "_content"};
    engine::Field<engine::Text> _content2{this, "_content2"};
    engine::Field<engine::Button> _yesButton{this, "_yesButton"}, _noButton{this, "_noButton"};
    Action _yesAction, _noAction;
};

}  // namespace game
