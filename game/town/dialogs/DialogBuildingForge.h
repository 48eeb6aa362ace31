/*
 * Declares the dialog that turns a task and a chosen number into one call of the given action,
 * which receives both.
 */
#pragma once

#include <functional>
#include <vector>

#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "framework/widget/LocalizeText.h"
#include "game/town/dialogs/TaskKind.h"
#include "game/town/dialogs/TownDialog.h"

namespace game {

// Lets the player choose how many pieces of a task a camp, a forge or a factory makes.
class DialogBuildingForge : public TownDialog {
public:
    using CraftAction = std::function<void(int32_t taskId, int32_t count)>;

    // Call this once before the dialog is used: the buttons work on the option, the limit and the
    // action stored here. The option is copied, so later changes to the caller's list don't reach
    // this dialog.
    void Set(Msg::BuildingType type, const OptionData& optionData, int32_t taskId, CraftAction action);
    void OnClickButton();  // like a tap on the button, but without checking the price

    void Init() override;

private:
    void SetTexts();
    void SetPlayerResources();
    void CreateNeeded();
    void SetCount(int32_t count);
    void Minus();
    void Plus();
    void Max();
    // True when the player lacks something for that number; the list of needed things has then
    // been opened already.
    bool ShowInsuffcient(int32_t count) const;

    engine::Field<engine::Button> _okButton{this, "_okButton"}, _minusButton{this, "_minusButton"},
        _plusButton{this, "_plusButton"}, _maxButton{this, "_maxButton"};
    engine::Field<LocalizeText> _titleText{this, "_titleText"}, _descriptionText{this, "_descriptionText"},
        _needTitleText{this, "_needTitleText"}, _maxText{this, "_maxText"}, _okText{this, "_okText"};
    engine::Field<engine::Text> _timeText{this, "_timeText"}, _countText{this, "_countText"},
        _craftNum{this, "_craftNum"}, _inventoryText{this, "_inventoryText"};
    engine::Field<engine::Image> _resultImage{this, "_resultImage"};
    engine::Field<engine::Object> _inventoryObject{this, "_inventoryObject"},
        _inventoryResourceObject{this, "_inventoryResourceObject"},
        _neededMaterialObject{this, "_neededMaterialObject"},
        _neededResourceObject{this, "_neededResourceObject"};

    Msg::BuildingType _type = Msg::UnknownBuildingType;
    OptionData _optionData;
    int32_t _taskId = 0;
    // May be empty; confirming then just closes the dialog.
    CraftAction _action;
    // The choice starts at 1 and is not lowered below it. _maxNum is what the player could afford
    // when Set ran, and is 0 if that is nothing.
    int32_t _count = 1, _maxNum = 1;
    // Kept so that SetCount can refresh each line's amount for the new number.
    std::vector<engine::Ref<NeededMaterial>> _neededMaterialList;
    std::vector<engine::Ref<NeededResource>> _neededResourceList;
};

}  // namespace game
