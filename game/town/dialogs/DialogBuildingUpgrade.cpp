/*
 * Compares a building's present level with the next one and starts the upgrade if nothing stands
 * in its way. Set stores the place, type and action, reads the level from the building's record
 * and passes it to the methods that fill in price, storage and production. While filling in the
 * price, SetUpgradeButton notes in _isNotEnoughItem whether something is lacking. OnClickUpgrade
 * later weighs that flag and the sky port's level, and then either explains the obstacle or calls
 * the stored action.
 */
#include "game/town/dialogs/DialogBuildingUpgrade.h"

#include <utility>

#include "data/masterdata/BuildingMstDataManager.h"
#include "data/playerdata/Records.h"
#include "engine/base/Format.h"
#include "framework/shared/CommonFunc.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/StringExtension.h"
#include "game/town/BuildingItem.h"
#include "game/town/BuildingManager.h"
#include "game/town/BuildingUtility.h"
#include "game/town/dialogs/BuildingTexts.h"

using engine::Format;

namespace game {
namespace {

constexpr float Width = 608;

std::string Number(int32_t number) { return CommonFunc::GetResourceNumFormat(number); }

}  // namespace

void DialogBuildingUpgrade::Init() {
    TownDialog::Init();
    BindTap(*_upgradeButton, [this] { OnClickUpgrade(); });
}

void DialogBuildingUpgrade::Set(int32_t placeId, Msg::BuildingType type, PlaceAction upgradeAction) {
    _placeId = placeId;
    _type = type;
    _upgradeAction = std::move(upgradeAction);
    SwitchDisplay();

    const auto record = BuildingUtility::GetBuildingData(placeId);
    // A place without a record is shown as level 1, so the dialog then compares Lv1 with Lv2.
    const int32_t level = record ? record->Level : 1;
    _titleText->SetText(Localize("ConstructionUIFlow_text_07"));
    _currentLevelText->SetText(Format("Lv{0}", level));
    _nextLevelText->SetText(Format("Lv{0}", level + 1));
    if (const char* time = BuildingTexts::Of(type).UpgradeTime)
        _waittimeText->SetText(
            Localize(time, DateTimeUtil::SecondToLocalizeTime(
                               BuildingRules().GetUpgradeBuildingRequiredTime(type, level + 1))));
    SetUpgradeButton(level);
    SetStorage(level);
    SetProduction(level);
}

// Buildings without numbers have a text that says what the level brings.
void DialogBuildingUpgrade::SwitchDisplay() {
    // There are three layouts: a description hides all the numbers, a store shows its capacity but
    // no hourly output, and other buildings show both.
    const char* description = BuildingTexts::Of(_type).Description;
    const bool isStore = BuildingTexts::IsStore(_type);
    _strongholdText->GetObject().SetActive(description != nullptr);
    if (description) _strongholdText->SetTextId(description);
    for (engine::Object* part : {_capacityTitle.Get(), _capacityValue.Get()}) part->SetActive(!description);
    for (engine::Object* part : {_hourTitle.Get(), _hourValue.Get()})
        part->SetActive(!description && !isStore);
    // Only the two reduced layouts set a size; with both blocks of numbers the window keeps the
    // one it has.
    if (description || isStore) _windowContainer->place.SetSize({Width, description ? 576.f : 574.f});
}

void DialogBuildingUpgrade::SetUpgradeButton(int32_t level) {
    _spMaterial->SetActive(false);
    // The price belongs to the level to be reached: a building at level 4 looks up the row of
    // level 5.
    const UpgradeMst* row = BuildingRules().GetUpgradeMst(_type, level + 1);
    if (!row) {
        // Without a row there is no price to show. The flag keeps OnClickUpgrade from calling the
        // upgrade action.
        _isNotEnoughItem = true;
        for (engine::Object* part : {&_itemImage->GetObject(), &_numText->GetObject()})
            part->SetActive(false);
        return;
    }
    _itemImage->SetSprite(BuildingUtility::GetResourceIcon(row->Material, true));
    _upgradeText->SetTextId("BUD_UPGRADE");
    _numText->SetText(Number(row->MaterialNum));
    // Both materials share this flag, so a lack of either one is enough to block the upgrade.
    if (!BuildingItem::IsHave(row->Material, row->MaterialNum)) _isNotEnoughItem = true;
    // The second material is optional. Its panel was hidden at the start and appears only if the
    // row names one.
    if (row->SpMaterial < 1) return;
    _spMaterial->SetActive(true);
    _spItemImage->SetSprite(BuildingUtility::GetResourceIcon(row->SpMaterial, true));
    _spNumText->SetText(Number(row->SpMaterialNum));
    if (!BuildingItem::IsHave(row->SpMaterial, row->SpMaterialNum)) _isNotEnoughItem = true;
}

void DialogBuildingUpgrade::SetStorage(int32_t level) {
    _capacityImage->SetSprite(
        BuildingUtility::GetResourceIcon(BuildingRules().GetStorageResourceType(_type, level), true));
    _capacityText->SetText(Localize(BuildingTexts::Of(_type).Storage, ""));
    _capacityNumText->SetText(Number(BuildingRules().GetStorageNum(_type, level)));
    _capacityUpText->SetText(Number(BuildingRules().GetStorageNum(_type, level + 1)));
}

void DialogBuildingUpgrade::SetProduction(int32_t level) {
    _hourImage->SetSprite(
        BuildingUtility::GetResourceIcon(BuildingRules().GetStorageResourceType(_type, level), true));
    // Only whether there is an extra matters here; its amount is not shown, just the two marks.
    const bool isBoosted = BuildingMstDataManager::GetProductionPerHourExtraValue(_type, 100) > 0;
    _hourNumBuff->SetActive(isBoosted);
    _hourUpBuff->SetActive(isBoosted);
    _hourText->SetText(Localize(BuildingTexts::Of(_type).Production, ""));
    _hourNumText->SetText(Number(BuildingRules().GetProductionPerHour(_type, level)));
    _hourUpText->SetText(Number(BuildingRules().GetProductionPerHour(_type, level + 1)));
    // The mark stands behind the number.
    const engine::Place& text = _hourUpText->GetObject().place;
    engine::Place& mark = _hourUpBuff->place;
    // The left edge of the text box is its x less half its width, and the mark goes past the
    // measured text from there. With x 100, box width 80 and text width 50 that is 50 + 100 - 40 +
    // 6.7 = 116.7. The text must be set first, or the width would be that of the old number.
    mark.SetLocalPosition({_hourUpText->PreferredWidth() + text.LocalPosition().x - text.Size().x / 2 + 6.7f,
                           mark.LocalPosition().y});
}

// --- The decision ----------------------------------------------------------------------------------------

bool DialogBuildingUpgrade::IsEnoughSkyPortLevel() const {
    // The sky port sets the bound for the others, so it cannot be held to it itself.
    if (_type == Msg::SkyPort) return true;
    const auto record = BuildingUtility::GetBuildingData(_placeId);
    // The level must be strictly below the sky port's, since the upgrade adds one: under a sky
    // port of level 5, a building may go from 4 to 5 but not from 5 to 6. Without a record the
    // answer is no.
    return record && record->Level >= 0 && record->Level < BuildingUtility::SkyPortLevel();
}

void DialogBuildingUpgrade::OnClickUpgrade() {
    BuildingManager& town = *BuildingManager::Instance();
    // The sky port comes first, so a player who also lacks material is told about the level. This
    // check reads the levels at the tap, whereas the material was checked when the dialog was
    // filled.
    if (!IsEnoughSkyPortLevel())
        town.ShowNecessaryCondition(_placeId);
    else if (_isNotEnoughItem)
        town.ShowNecessaryResource(BuildingShortage::Resourse);
    else if (_upgradeAction)
        _upgradeAction(_placeId);
    // The dialog closes on every path, also when only an obstacle was shown.
    Close();
}

void DialogBuildingUpgrade::OnClickUpgradeTutorial() {
    // Goes straight to the manager, without the checks of OnClickUpgrade and without the stored
    // action.
    BuildingManager::Instance()->UpgradeGridTutorial(_placeId);
    Close();
}

}  // namespace game
