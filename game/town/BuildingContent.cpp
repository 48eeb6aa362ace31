/*
 * Shows one place of the town: the picture of its building or empty plot, and a badge with level,
 * name, upgrade sign and balloon. BuildingContent chooses a prefab by type and level and hangs the
 * picture under its own object. The badge is a BuildingInfo made by the first SetLevel with a
 * level above 0; it lives under the town's InfoHud, so it is placed and destroyed separately, and
 * calls meant for it do nothing until it exists. A tap on the balloon comes back through
 * BuildingInfo::OnCollect, which passes it to the grid, to the collecting of characters or to the
 * result display.
 */
#include "game/town/BuildingContent.h"

#include <algorithm>
#include <cstdlib>

#include "data/masterdata/BuildingMstDataManager.h"
#include "engine/assets/Layout.h"
#include "engine/base/Format.h"
#include "engine/render/Sprite.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/GameObjectUtil.h"
#include "game/town/BuildingCamera.h"
#include "game/town/BuildingItem.h"
#include "game/town/BuildingKind.h"
#include "game/town/BuildingUtility.h"
#include "game/town/Town.h"

using engine::Vec2;

namespace game {
namespace {

// An empty plot has no type of its own to go by, so its place decides which wasteland is shown.
// The sky port, arena and academy have one path for all levels; their picture is adapted by Set
// instead.
std::string SpriteOf(Msg::BuildingType type, int32_t level, int32_t placeId) {
    switch (type) {
        case Msg::UnknownBuildingType:
            switch (BuildingUtility::GetOnlyType(placeId)) {
                case Msg::Academy:
                    return "Building/Building/WastelandAcademySprite";
                case Msg::Arena:
                    return "Building/Building/WastelandArenaSprite";
                default:
                    return "Building/Building/WastelandSprite";
            }
        case Msg::SkyPort:
            return "Building/Building/StrongholdSprite_base";
        case Msg::Arena:
            return "Building/Building/ArenaSprite_base";
        case Msg::Academy:
            return "Building/Building/AcademySprite_base";
        default:
            return BuildingUtility::GetBuildingPath(type, level);
    }
}

}  // namespace

// --- The picture -----------------------------------------------------------------------------------------

void BuildingContent::Awake() {
    // The grid is looked up in the parent, so this object has to be created directly under its
    // grid, as BuildingGrid::Start does.
    _buildingGrid = GetObject().Parent() ? GetObject().Parent()->Get<BuildingGrid>() : nullptr;
}

void BuildingContent::Show(const std::string& path) {
    _colliderSprite = GameObjectUtil::CreatePrefab<BuildingColliderSprite>(path);
    if (!_colliderSprite) return;
    _colliderSprite->GetObject().SetParent(&GetObject(), engine::Object::Keep::Local);
    // Without its grid the picture ignores presses.
    _colliderSprite->BaseGrid = _buildingGrid;
}

// Brings picture and badge in line with the grid's type and the given level. An ordinary building
// gets a new picture on each call, because its path may depend on the level, while a landmark's
// fitting picture is kept and refreshed by Set.
void BuildingContent::SetInfo(int32_t level) {
    const Msg::BuildingType type = _buildingGrid->Type();
    ClearColliderSprite(type);
    // ClearColliderSprite keeps the picture when a landmark is built. That of the empty plot is removed here.
    if (_colliderSprite && !_colliderSprite->IsFor(type)) {
        _colliderSprite->GetObject().Destroy();
        _colliderSprite = nullptr;
    }
    if (!_colliderSprite) Show(SpriteOf(type, level, _buildingGrid->PlaceId));
    if (_colliderSprite) {
        _colliderSprite->Set();
        _colliderSprite->SetZ();
    }
    if (type == Msg::UnknownBuildingType) return;
    SetLevel(type, level);
    // With less than a second left the upgrade counts as over, and the level may be seen again.
    SetActiveHud(_buildingGrid->UpgradeRemainingTime() < 1);
}

void BuildingContent::ClearColliderSprite(Msg::BuildingType type) {
    if (!_colliderSprite || BuildingKind::Of(type).isLandmark) return;
    _colliderSprite->GetObject().Destroy();
    _colliderSprite = nullptr;
}

void BuildingContent::SetUnderConstruction(Msg::BuildingType type) {
    if (BuildingKind::Of(type).isLandmark) return;
    ClearColliderSprite(type);
    // The scaffold takes the place of _colliderSprite, so the next SetInfo removes it like an
    // ordinary picture.
    Show("Building/Building/Underconstruction/Underconstruction");
    if (_colliderSprite) _colliderSprite->SetZ();
}

void BuildingContent::EnableWasteland(bool locked) {
    if (_colliderSprite && _buildingGrid->Type() == Msg::UnknownBuildingType)
        _colliderSprite->EnabledSprite(!locked);
}

// --- The badge -------------------------------------------------------------------------------------------

void BuildingContent::SetLevel(Msg::BuildingType type, int32_t level) {
    // A building gets its badge at level 1, which BuildingGrid::SetBuilding passes when
    // construction ends.
    if (level <= 0) return;
    if (!_buildingInfo) {
        _buildingInfo = GameObjectUtil::CreatePrefab<BuildingInfo>(_hudTemplate.Get(), Town().InfoHud.Get());
        if (!_buildingInfo) return;
        // The position is set first, because AjustPos adds to it. Both happen just once, when the
        // badge is made; if the shift were repeated with each SetInfo, the arena's badge would
        // wander by another 0.3 every time.
        UpdateLevelPos();
        if (type == Msg::SkyPort) _buildingInfo->AjustPos(-0.08f, -0.25f);
        if (type == Msg::Arena) _buildingInfo->AjustPos(0, -0.3f);
        if (type == Msg::Academy) _buildingInfo->AjustPos(0, -0.75f);
    }
    // Set before the calls below, as the badge's balloon and collecting code read the grid without
    // checking it.
    _buildingInfo->BaseGrid = _buildingGrid;
    _buildingInfo->SetName(type);
    _buildingInfo->SetLevelUp(level);
    UpgradeIcon();
}

void BuildingContent::SetActiveHud(bool value) {
    if (!_buildingInfo) return;
    _buildingInfo->SetVisible(BuildingInfo::BuildingHud::Level, value);
    _buildingInfo->SetVisible(BuildingInfo::BuildingHud::LevelBack, value);
}

void BuildingContent::UpgradeIcon() {
    if (_buildingInfo) _buildingInfo->SetVisible(BuildingInfo::BuildingHud::LevelUp, IsUpgradeable());
}

// True when the place is idle, the sky port's level allows another step, a rule for the next level
// exists and the player has the material. With the sky port at level 5, a building of level 4
// passes the second test and one of level 5 doesn't; the sky port itself is exempt.
bool BuildingContent::IsUpgradeable() const {
    const BuildingGrid& grid = *_buildingGrid;
    if (grid.UpgradeRemainingTime() >= 1 || grid.TaskRemainingTime() >= 1) return false;
    if (grid.Type() != Msg::SkyPort && grid.Level() >= BuildingUtility::SkyPortLevel()) return false;
    // No row for the next level means that the building can't go higher.
    const UpgradeMst* row = BuildingRules().GetUpgradeMst(grid.Type(), grid.Level() + 1);
    const BuildingItem* items = BuildingItem::Instance();
    return row && items && items->IsHave(row->Material, row->MaterialNum);
}

void BuildingContent::Select(bool value) {
    SetSelect(value);
    if (_colliderSprite) _colliderSprite->SetSelected(value);
}

void BuildingContent::SetSelect(bool value) {
    if (!_buildingInfo) return;
    // Here true hides the name: the menu shows it instead.
    _buildingInfo->SetVisible(BuildingInfo::BuildingHud::Name, value);
    // The level's background and the upgrade sign give way both to the menu and to a running
    // upgrade, so deselecting a building under upgrade doesn't bring them back.
    const bool isHidden = value || _buildingGrid->UpgradeRemainingTime() >= 1;
    _buildingInfo->SetVisible(BuildingInfo::BuildingHud::LevelBack, !isHidden);
    if (isHidden)
        _buildingInfo->SetVisible(BuildingInfo::BuildingHud::LevelUp, false);
    else
        UpgradeIcon();
}

void BuildingContent::Flashing(bool value) {
    if (!_colliderSprite) return;
    if (value)
        _colliderSprite->FlashOn();
    else
        _colliderSprite->FlashOff();
}

void BuildingContent::SetBalloon(Msg::BuildingType type, int32_t taskId, bool value) {
    if (type != Msg::UnknownBuildingType && _buildingInfo) _buildingInfo->SetBalloon(type, taskId, value);
}

void BuildingContent::FullBallon(bool value) {
    if (_buildingInfo) _buildingInfo->FullBallon(value);
}

Vec2 BuildingContent::GetBalloonPos() const {
    // Gives the zero vector without a badge. Callers that need a real position have to show the
    // balloon first, as BuildingGrid::MoveItemToStorage does.
    return _buildingInfo ? _buildingInfo->GetBalloonPos() : Vec2();
}

void BuildingContent::CollectionItem() {
    if (_buildingInfo) _buildingInfo->CollectionItem();
}

void BuildingContent::UpdateLevelPos() {
    if (_buildingInfo) _buildingInfo->GetObject().place.SetWorldPosition(GetObject().place.WorldPosition());
}

void BuildingContent::Clear() {
    if (_buildingInfo) _buildingInfo->GetObject().Destroy();
    GetObject().Destroy();
}

// --- BuildingInfo ----------------------------------------------------------------------------------------

void BuildingInfo::Awake() {
    BuildingCamera::ScaleWithView(*this, {_infoTransform, _balloonTransform, _levelTransform});
}

void BuildingInfo::SetName(Msg::BuildingType type) {
    const TypeMst* row = BuildingRules().GetTypeMst(type);
    if (!row) return;
    _subnameText->GetObject().SetActive(!row->Subname.empty());
    if (!row->Subname.empty()) _subnameText->SetText(engine::Format("-{0}-", Localize(row->Subname)));
    SetVisible(BuildingHud::Name, false);
}

void BuildingInfo::SetLevelUp(int32_t level) {
    // The shown text serves as the stored level. Text that isn't a number reads as 0, so a first
    // level of 1 is written; with 5 shown, 4 and 5 change nothing and 6 replaces it.
    if (std::atoi(_levelText->GetText().c_str()) < level) _levelText->SetText(std::to_string(level));
}

void BuildingInfo::AjustPos(float x, float y) {
    engine::Place& place = GetObject().place;
    place.SetWorldPosition(place.WorldPosition() + Vec2{x, y});
}

// Switches one part of the badge. Balloon goes by the grid's current type and task, so BaseGrid
// must be set for it; the other parts are plain objects of the badge.
void BuildingInfo::SetVisible(BuildingHud hud, bool value) {
    switch (hud) {
        case BuildingHud::Balloon:
            SetBalloon(BaseGrid->Type(), BaseGrid->TaskId(), value);
            break;
        case BuildingHud::LevelUp:
            _levelUpImage->SetActive(value);
            break;
        case BuildingHud::Level:
            _levelText->GetObject().SetActive(value);
            break;
        case BuildingHud::LevelBack:
            _levelBackImage->SetActive(value);
            break;
        case BuildingHud::Name:
            _subnamePanel->SetActive(!value);
            break;
    }
}

// --- The balloon -----------------------------------------------------------------------------------------

void BuildingInfo::SetBalloon(Msg::BuildingType type, int32_t taskId, bool value) {
    if (value)
        CreateBollon(type, taskId);
    else
        RemoveBollon();
}

void BuildingInfo::CreateBollon(Msg::BuildingType type, int32_t taskId) {
    // Repeated requests, such as those of the production check, keep the present balloon. A
    // different type or task takes effect after RemoveBollon.
    if (_buildingBalloon) return;
    _buildingBalloon =
        BuildingBalloon::Create("Building/BuildingBalloon", _balloonTransform.Get(), type, taskId);
    if (!_buildingBalloon) return;
    _buildingBalloon->OnCollect.Add(*this,
                                    [this](Msg::BuildingType t, Vec2 position) { OnCollect(t, position); });
}

void BuildingInfo::RemoveBollon() {
    if (_buildingBalloon) _buildingBalloon->FadeOutBalloon();
    // Forgotten at once, so that a new balloon can be made while the old one still fades.
    _buildingBalloon = nullptr;
}

void BuildingInfo::FullBallon(bool value) {
    if (_buildingBalloon) _buildingBalloon->SetFull(value);
}

Vec2 BuildingInfo::GetBalloonPos() const {
    return _buildingBalloon ? _buildingBalloon->GetBalloonPos() : Vec2();
}

// Sends a tap the way that fits the building: gathered goods fly to the storage, characters of the
// camp are limited by free room, and other results are shown directly. While the town's operations
// are locked the tap is ignored and the balloon stays.
void BuildingInfo::OnCollect(Msg::BuildingType type, Vec2 balloonPos) {
    if (Town().IsOperationLock) return;
    if (BuildingKind::Of(type).Gathers())
        BaseGrid->MoveItem(balloonPos, false);
    else if (type == Msg::Camp)
        CollectChara(balloonPos);
    else
        CollectionItem();
}

void BuildingInfo::CollectionItem() {
    // The balloon goes before the result is shown; BuildingGrid::OnCollect or CheckResultsLater
    // brings it back if something is left.
    SetVisible(BuildingHud::Balloon, false);
    OnCollectChara();
}

void BuildingInfo::CollectChara(Vec2 balloonPos) {
    const int32_t free = BuildingUtility::GetRemainingCharaList();
    if (free < 1) {
        Town().ShowNecessaryResource(BuildingShortage::CharaMax);
        return;
    }
    const int32_t ready = GetCollectionNum();
    BuildingItem* items = BuildingItem::Instance();
    if (ready < 1 || !items) return;
    // The balloon stays when not everybody fits. With 5 ready and room for 3, 3 move and it
    // remains; with 3 ready and room for 5, all 3 move and it goes.
    SetVisible(BuildingHud::Balloon, free < ready);
    items->MovePath(balloonPos, std::min(ready, free), Guard([this] { OnCollectChara(); }));
}

int32_t BuildingInfo::GetCollectionNum() const { return BaseGrid->GetCollectableNum(); }

void BuildingInfo::OnCollectChara() {
    // The callback holds the grid and not this badge, which BuildingContent::Clear may destroy
    // before the result is confirmed.
    BuildingGrid& grid = *BaseGrid;
    Town().ShowResult(grid.PlaceId, grid.Type(), grid.TaskId(), grid.TaskValue(),
                      grid.Guard([&grid] { grid.OnCollect(); }));
    // Called after ShowResult, because it waits until no dialog is open. Started earlier, it could
    // find none and look at the results too soon.
    grid.CheckResultsLater();
}

// --- BuildingFront ---------------------------------------------------------------------------------------

void BuildingFront::ActiveGrid(bool value) { _gridSprite->SetActive(value); }

// The island's own renderer may be absent and is then skipped; the temple is set in either case.
void BuildingFront::SetLevel(int32_t level) {
    if (auto* island = Get<engine::SpriteRenderer>())
        island->LoadSprite(BuildingUtility::GetIslandsResourcePath(level));
    _templeSprite->LoadSprite(BuildingUtility::GetTempleResourcePath(level));
}

}  // namespace game
