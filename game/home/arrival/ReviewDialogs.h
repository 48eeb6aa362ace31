#pragma once

#include <vector>

#include "engine/controls/Button.h"
#include "engine/controls/InputField.h"
#include "engine/objects/Fields.h"
#include "framework/dialog/DialogBehaviour.h"
#include "framework/widget/LocalizeText.h"

namespace game {

// Asks whether the player likes the game.
class DialogReviewHaveFun : public DialogBehaviour {
public:
    void Init() override;
    bool Close() override;  // the back key also postpones the question

private:
    void GoOnWith(DialogType type, bool isLike);

    engine::Field<engine::Button> _btnClose{this, "_btnClose"}, _btnNo{this, "_btnNo"},
        _btnYes{this, "_btnYes"};
};

// Lets the player send stars and a text to the makers.
class DialogReviewFeedback : public DialogBehaviour {
public:
    void SetFeedbackType(bool isLike);
    void Init() override;
    bool Close() override;

private:
    void LightStars(int clicked);
    int32_t Rating() const;
    engine::Routine Submit();

    engine::Field<LocalizeText> _textTitle{this, "_textTitle"};
    engine::Field<engine::Object> luckyYes{this, "luckyYes"}, luckyNo{this, "luckyNo"};
    engine::Field<engine::Object> starGo{this, "starGo"};  // its children are the stars, the best one first
    engine::Field<engine::InputField> _inputFeedback{this, "_inputFeedback"};
    engine::Field<engine::Button> _btnSubmit{this, "_btnSubmit"}, _btnClose{this, "_btnClose"};
    std::vector<bool> starFlag;
};

// Asks whether the player would rate the game in the store.
class DialogReviewToStore : public DialogBehaviour {
public:
    void Init() override;
    bool Close() override;

private:
    engine::Field<engine::Button> _btnSubmit{this, "_btnSubmit"}, _btnClose{this, "_btnClose"};
};

}  // namespace game
