/*
 * Shows what a building is for and, depending on its type, what it stores and makes per hour. Set
 * keeps the building's data, lets SwitchDisplay choose which parts are visible and how high the
 * window is, and then fills in the numbers. The move button closes the dialog and passes the place
 * id to the caller's action.
 */
#include "game/town/dialogs/DialogBuildingMore.h"

#include <utility>

#include "data/masterdata/BuildingMstDataManager.h"
#include "framework/shared/CommonFunc.h"
#include "framework/shared/StringExtension.h"
#include "game/town/BuildingKind.h"
#include "game/town/BuildingUtility.h"
#include "game/town/dialogs/BuildingTexts.h"

namespace game {
namespace {

constexpr float WindowWidth = 608;

}  // namespace

void DialogBuildingMore::Init() {
    TownDialog::Init();
    OnClickAndClose(*_relocateButton, [this] {
        if (_relocateAction) _relocateAction(_placeId);
    });
}

void DialogBuildingMore::Set(int32_t placeId, Msg::BuildingType type, int32_t level,
                             PlaceAction relocateAction) {
    _placeId = placeId;
    _type = type;
    _level = level;
    _relocateAction = std::move(relocateAction);
    // Reads _type and _level, as do SetStorage and SetProduction, so the fields above must be set
    // first.
    SwitchDisplay();
    _titleText->SetText(Localize(BuildingTexts::Of(type).Title, level));
    if (const TypeMst* row = BuildingRules().GetTypeMst(type)) _infoText->SetTextId(row->InfoAfter);
    SetStorage();
    SetProduction();
}

void DialogBuildingMore::SwitchDisplay() {
    // A type with a description shows that text in place of the storage and production parts.
    const char* description = BuildingTexts::Of(_type).Description;
    const bool isStore = BuildingTexts::IsStore(_type), isFixed = BuildingKind::Of(_type).isLandmark;
    _strongholdText->GetObject().SetActive(description != nullptr);
    // Without a row for the next level the building can't be upgraded further, and the text says
    // so instead.
    if (description)
        _strongholdText->SetTextId(BuildingRules().GetUpgradeMst(_type, _level + 1) ? description
                                                                                    : "BUD_UPGRADE_MAX");
    for (engine::Object* part : {_capacityTitle.Get(), _capacityValue.Get()}) part->SetActive(!description);
    for (engine::Object* part : {_hourTitle.Get(), _hourValue.Get()})
        part->SetActive(!description && !isStore);
    _relocateButton->GetObject().SetActive(!isFixed);
    // Buildings that can't be moved need less height, as their button is hidden. 0 stands for all
    // other cases and leaves the window at the size it has.
    const float height = description ? (isFixed ? 324.f : 384.f) : isStore ? 435.f : isFixed ? 512.f : 0.f;
    if (height > 0) _windowContainer->place.SetSize({WindowWidth, height});
}

void DialogBuildingMore::SetStorage() {
    _capacityImage->SetSprite(
        BuildingUtility::GetResourceIcon(BuildingRules().GetStorageResourceType(_type, _level), true));
    _capacityText->SetText(Localize(BuildingTexts::Of(_type).Storage, ""));
    _capacityCurrentText->SetText(
        CommonFunc::GetResourceNumFormat(BuildingRules().GetStorageNum(_type, _level)));
}

void DialogBuildingMore::SetProduction() {
    _hourImage->SetSprite(
        BuildingUtility::GetResourceIcon(BuildingRules().GetStorageResourceType(_type, _level), true));
    // The mark is for buildings whose output is collected, and just while there is an extra on
    // their production.
    _buffImage->SetActive(BuildingKind::Of(_type).action == BuildingKind::Action::Collect &&
                          BuildingMstDataManager::GetProductionPerHourExtraValue(_type, 100) > 0);
    _hourText->SetText(Localize(BuildingTexts::Of(_type).Production, ""));
    _hourCurrentText->SetText(
        CommonFunc::GetResourceNumFormat(BuildingRules().GetProductionPerHour(_type, _level)));
    // The mark stands behind the number.
    engine::Place& mark = _buffImage->place;
    // The width is that of the text set just above, so this must come last. With a number 80 wide
    // at x = 30 the mark goes to 40 + 30 + 12 = 82; its height stays.
    mark.SetLocalPosition(
        {_hourCurrentText->PreferredWidth() / 2 + _hourCurrentText->GetObject().place.LocalPosition().x + 12,
         mark.LocalPosition().y});
}

}  // namespace game
