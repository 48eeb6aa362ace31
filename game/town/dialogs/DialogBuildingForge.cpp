/*
 * Lets the player pick how many pieces of a task to make, then hands the task id and that number
 * to the action given to Set. Set fills the window from a copy of the option and builds the cost
 * lines. After that the minus, plus and max buttons all go through SetCount, which redraws the
 * number, the rest and the costs together. Whether the player can pay is checked on plus and again
 * on OK.
 */
#include "game/town/dialogs/DialogBuildingForge.h"

#include <algorithm>
#include <utility>

#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/StringExtension.h"
#include "game/sound/PostSound.h"
#include "game/town/dialogs/DialogBuildingInsufficient.h"

namespace game {

void DialogBuildingForge::Init() {
    TownDialog::Init();
    BindTap(*_okButton, [this] {
        // If anything is missing, the list of needed things opens instead, and this dialog stays
        // open with its number unchanged.
        if (ShowInsuffcient(_count)) return;
        if (_action) _action(_taskId, _count);
        Close();
    });
    BindTap(*_minusButton, UiSound::Play_ui_select_d, [this] { Minus(); });
    BindTap(*_plusButton, UiSound::Play_ui_select_c, [this] { Plus(); });
    BindTap(*_maxButton, [this] { Max(); });
}

void DialogBuildingForge::Set(Msg::BuildingType type, const OptionData& optionData, int32_t taskId,
                              CraftAction action) {
    _type = type;
    _optionData = optionData;
    _taskId = taskId;
    _action = std::move(action);
    // SetCount below reads this limit, and it also refreshes the lines that CreateNeeded adds, so
    // both must come before it.
    _maxNum = _optionData.MostAffordable();
    SetTexts();
    CreateNeeded();
    SetCount(_count);
    SetPlayerResources();
    _resultImage->SetSprite(_optionData.LoadIcon(type));
}

void DialogBuildingForge::SetTexts() {
    const TaskKind& kind = TaskKind::Of(_type);
    _titleText->SetTextId(_optionData.NameId);
    _descriptionText->SetTextId(_optionData.DescId);
    _okText->SetTextId(kind.Start);
    _needTitleText->SetTextId(kind.NeedTitle);
    _maxText->SetTextId(kind.Max);
    _timeText->SetText(Localize(kind.Time, DateTimeUtil::SecondToLocalizeTime(_optionData.Time)));
    _inventoryObject->SetActive(_type == Msg::Factory);
    _inventoryText->SetText(Localize("Factory_text_08", _optionData.Inventory));
}

void DialogBuildingForge::SetPlayerResources() {
    const auto& kinds = TaskKind::Of(_type).Resources;
    if (auto* strip =
            InventoryResource::Create("Building/Dialog/InventoryResource", _inventoryResourceObject.Get()))
        strip->SetPlayers(kinds[0], kinds[1]);
}

void DialogBuildingForge::CreateNeeded() {
    // The lines are added to the lists without clearing them first, so a second Set on the same
    // dialog would show the costs twice.
    for (const OptionData::Cost& cost : _optionData.Costs) {
        if (cost.IsResource)
            _neededResourceList.emplace_back(NeededResource::Create(
                "Building/Dialog/NeededResource", cost.Id, cost.Num, _neededResourceObject.Get(), false));
        else
            _neededMaterialList.emplace_back(NeededMaterial::Create("Building/Dialog/NeededMaterial", cost.Id,
                                                                    Msg::Material, cost.Num,
                                                                    _neededMaterialObject.Get(), false));
    }
}

// --- The number ------------------------------------------------------------------------------------------

void DialogBuildingForge::SetCount(int32_t count) {
    _count = count;
    // When not even one piece is affordable, 0 is shown although _count stays at 1.
    _countText->SetText(std::to_string(_maxNum < 1 ? 0 : _count));
    // What could still be made beyond the choice: with 5 affordable and 2 chosen it shows 3. With
    // 0 affordable, 0 - 1 is raised to 0.
    _craftNum->SetText(std::to_string(std::max(_maxNum - _count, 0)));
    for (const auto& line : _neededMaterialList)
        if (line) line->Refresh(_count);
    for (const auto& line : _neededResourceList)
        if (line) line->Refresh(_count);
}

void DialogBuildingForge::Minus() {
    if (_count > 1) SetCount(_count - 1);
}

void DialogBuildingForge::Plus() {
    // The check is for the number after the step, so a press that can't be paid opens the list and
    // leaves the number as it was. At CraftMax nothing happens.
    if (_count < OptionData::CraftMax && !ShowInsuffcient(_count + 1)) SetCount(_count + 1);
}

void DialogBuildingForge::Max() {
    // With nothing affordable the number stays as it is, so _count does not drop to 0.
    if (_maxNum > 0) SetCount(_maxNum);
}

bool DialogBuildingForge::ShowInsuffcient(int32_t count) const {
    return DialogBuildingInsufficient::OpenIfShort(_optionData.GetNeeded(count));
}

void DialogBuildingForge::OnClickButton() {
    PostSe(UiSound::Play_ui_select_a);
    Close();
    if (_action) _action(_taskId, _count);
}

}  // namespace game
