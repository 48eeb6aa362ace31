#pragma once

#include <string>

#include "engine/controls/Button.h"
#include "engine/controls/InputField.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/dialog/ClosableDialog.h"
#include "framework/widget/LocalizeText.h"

namespace game {

// Where the player chooses a name, or later changes it. The first change is free.
class DialogPlayerName : public ClosableDialog {
public:
    // Tutorial: the player has to enter his first name. Plofile: he changes his name, and can cancel.
    enum class Mode : int32_t { Tutorial = 0, Plofile = 1 };
    static constexpr int32_t NameLengthMax = 24;  // bytes

    void SetMode(Mode mode);  // Plofile without this call
    void Init() override;
    bool Close() override;  // does nothing while the player has no name

private:
    static bool IsNotFree();
    void UpdateInputState();
    void ShowError(std::string_view textId);  // an empty id hides it
    void OnConfirmed();
    engine::Routine NameChangeProcess(std::string name);
    void OfferGems();

    Mode _mode = Mode::Plofile;
    engine::Field<engine::InputField> _name{this, "_name"};
    engine::Field<engine::Button> _btnChange{this, "_btnChange"}, _btnOk{this, "_btnOk"};
    engine::Field<engine::Text> _msgMoney{this, "_msgMoney"};
    engine::Field<LocalizeText> _msgError{this, "_msgError"};
    engine::Field<engine::Object> _footer1{this, "_footer1"}, _footer2{this, "_footer2"};
};

}  // namespace game
