/*
 * Fills the dialog for an empty place and hands the chosen type to the BuildingManager. Set either
 * shows one fixed type or gathers the types that may still be built; the first of these becomes
 * the recommended option and the rest go to ConstructList. That list feeds the recycling list when
 * it is long, and plain rows otherwise. Either way the options get their action from OnBuild,
 * which leads to OnConstruct and closes the dialog.
 */
#include "game/town/dialogs/DialogBuildingSelect.h"

#include <algorithm>
#include <utility>

#include "data/masterdata/BuildingMstDataManager.h"
#include "data/playerdata/BuildingComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "game/sound/PostSound.h"
#include "game/town/BuildingManager.h"
#include "game/town/BuildingUtility.h"

namespace game {

void DialogBuildingSelect::Init() {
    TownDialog::Init();
    if (auto* strip = InventoryResource::Create("Building/Dialog/InventoryResource", _inventoryObject.Get()))
        strip->SetPlayers(Msg::Rice, Msg::Iron);
}

void DialogBuildingSelect::Set(int32_t placeId, Msg::BuildingType type) {
    _placeId = placeId;
    if (type == Msg::UnknownBuildingType) type = BuildingUtility::GetOnlyType(placeId);
    if (type != Msg::UnknownBuildingType) {
        SetRecommend(type);
        ShowPlainRows();
        return;
    }
    if (SetScrollData()) {
        // The handler has to be in place before ReloadData, so that the cells made then get their
        // action. A cell gets it once, while Refresh renews the type for the row it shows.
        _scroller->onCellCreated.Add(*this, [this](engine::RecyclingList&, engine::ListCell& cell) {
            static_cast<ConstructOption&>(cell).Set(OnBuild());
        });
        SetRows(*_baseCellView,
                [this](ConstructOption& row, int index) { row.Refresh(ConstructList[index]); });
        _scroller->SetSource(this);
        _scroller->ReloadData();
    } else {
        SetOther();
        ShowPlainRows();
    }
    const bool hasAny = _recommendType != Msg::UnknownBuildingType;
    _recommendObject->SetActive(hasAny);
    _normoreText->SetActive(!hasAny);
    PostSe(SoundEventType::Play_ui_building_end);
}

// --- What there is to build ------------------------------------------------------------------------------

bool DialogBuildingSelect::IsPossible(Msg::BuildingType type) {
    const Player* player = PlayerManager::Player();
    const int32_t number = player ? player->BuildingAttr->GetBuildingNumber(type) : 0;
    // With 2 built and a limit of 3 there is room for one more; with 3 built there is not. Without
    // a player the number counts as 0.
    return number < BuildingRules().GetBuildingLimit(type, BuildingUtility::SkyPortLevel());
}

bool DialogBuildingSelect::SetScrollData() {
    std::vector<std::pair<int32_t, Msg::BuildingType>> offers;
    for (const TypeMst& row : BuildingRules().TypeMstList) {
        const auto type = static_cast<Msg::BuildingType>(row.Type);
        if (type == Msg::Academy) continue;  // the academy has a place of its own
        if (row.Priority >= 0 && IsPossible(type)) offers.emplace_back(row.Priority, type);
    }
    // Pairs sort by priority and then by the number of the type, so equal priorities still give a
    // fixed order. The lowest pair takes the recommended slot.
    std::ranges::sort(offers);
    for (const auto& [priority, type] : offers)
        if (!SetRecommend(type)) ConstructList.push_back(type);
    // Four offers leave three others, which need the list; three offers leave two, which fit as
    // plain rows.
    if (ConstructList.size() <= MostPlainRows) return false;
    _baseCellView = ConstructOption::Create(&GetObject());
    return true;
}

bool DialogBuildingSelect::SetRecommend(Msg::BuildingType type) {
    // Only the first call takes the slot. The false of later calls makes SetScrollData put the
    // type in ConstructList.
    if (_recommendType != Msg::UnknownBuildingType) return false;
    _recommendType = type;
    AddOption(*_recommendObject, type);
    return true;
}

void DialogBuildingSelect::SetOther() {
    for (const Msg::BuildingType type : ConstructList) AddOption(*_otherObject, type);
}

void DialogBuildingSelect::AddOption(engine::Object& parent, Msg::BuildingType type) {
    ConstructOption* option = ConstructOption::Create(&parent);
    if (!option) return;
    option->GetObject().SetName("ConstructOption(Clone)");
    option->Refresh(type);
    option->Set(OnBuild());
}

void DialogBuildingSelect::ShowPlainRows() {
    constexpr float Recommended = 352, Row = 180;
    _scroller->GetObject().SetActive(false);
    const auto rows = static_cast<float>(ConstructList.size());
    // Two others give 352 + 2 * 180 = 712. A single fixed type leaves ConstructList empty and the
    // height at 352.
    _windowContainer->place.SetSize({_windowContainer->place.Size().x, Recommended + rows * Row});
}

// --- The choice ------------------------------------------------------------------------------------------

ConstructOption::BuildAction DialogBuildingSelect::OnBuild() {
    return Guard([this](Msg::BuildingType type) { OnConstruct(type); });
}

void DialogBuildingSelect::OnConstruct(Msg::BuildingType type) {
    BuildingManager::Instance()->ConstructGrid(_placeId, type);
    Close();
}

void DialogBuildingSelect::OnConstructTutorial(int32_t type) {
    BuildingManager::Instance()->ConstructGridTutorial(_placeId, static_cast<Msg::BuildingType>(type));
    Close();
}

}  // namespace game
