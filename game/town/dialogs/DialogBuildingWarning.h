#pragma once

#include <string>

#include "engine/graphics/Text.h"
#include "framework/widget/LocalizeText.h"
#include "game/town/dialogs/BuildingDialog.h"
#include "game/town/dialogs/TownDialog.h"

namespace game {

// Asks before something is done: mostly before gems are spent to finish something at once.
class DialogBuildingWarning : public TownDialog {
public:
    enum class Mode : int32_t { Skip = 0, Merging = 1 };

    // The Yes button calls `execute` with `next`. Mode Skip shows `text` as what the player has, and the
    // price; Merging shows only `text`.
    void Set(Mode mode, std::function<void(TownAction)> execute, TownAction next, std::string text,
             std::string price);
    // Yes calls `action` with the count. Title and message are text ids.
    void Set(Mode mode, std::function<void(int32_t)> action, int32_t count, std::string_view titleId,
             std::string_view messageId);
    void Init() override;

private:
    engine::Field<engine::Button> _noButton{this, "_noButton"}, _yesButton{this, "_yesButton"};
    engine::Field<LocalizeText> _titleText{this, "_titleText"};
    engine::Field<engine::Object> _descriptionPanel{this, "_descriptionPanel"},
        _infoPanel{this, "_infoPanel"}, _inventoryPanel{this, "_inventoryPanel"},
        _requirePanel{this, "_requirePanel"};
    engine::Field<engine::Text> _descriptionText{this, "_descriptionText"}, _infoText{this, "_infoText"},
        _inventoryText{this, "_inventoryText"}, _requireText{this, "_requireText"};
};

}  // namespace game
