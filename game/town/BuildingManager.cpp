/*
 * Sets up the town from the master data and the player's data, then answers taps on it. A tap goes
 * through ReadySelectOrder to the camera, from there to ShowSelectOrder, and the menu's first
 * button ends in Act, which picks a dialog or a place. Nearly everything walks BuildingGridList,
 * whose entries may be null and are tested before use. IsOperationLock holds back taps while new
 * land moves into place, and _selectOrderPanel and _goal record what CloseSelectOrderPanel has to
 * undo.
 */
#include "game/town/BuildingManager.h"

#include <algorithm>

#include "data/masterdata/BuildingMstDataManager.h"
#include "data/masterdata/PlayerMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/BuildingComponent.h"
#include "data/protocol/AskServer.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "engine/assets/Layout.h"
#include "engine/base/Format.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/HomeOverlay.h"
#include "framework/util/GameObjectUtil.h"
#include "game/assets/AssetManager.h"
#include "game/town/BuildingBalloon.h"
#include "game/town/BuildingCamera.h"
#include "game/town/BuildingGrid.h"
#include "game/town/BuildingKind.h"
#include "game/town/BuildingUtility.h"
#include "game/town/ProgressPanel.h"
#include "game/town/SelectOrderPanel.h"

using engine::Object;
using engine::Vec2;

// The scenery, the menu, the builders and the moving of buildings. Methods that only call a dialog or a place
// are in BuildingManagerActions.cpp.
namespace game {

void BuildingManager::Start() {
    _buildingDialog = Get<BuildingDialog>();
    // With 0 no celebration matches, so entering the town never replays an animation.
    SetCityArea(0);
    SetCitySprite();
    PlaceBuilding();
    SetVip();
}

void BuildingManager::OnApplicationPause(bool paused) {
    // Only the return to the game matters: time has passed meanwhile, and the places get the
    // chance to catch up.
    if (paused) return;
    for (const auto& grid : BuildingGridList)
        if (grid) grid->OnResume();
}

// --- Scenery ---------------------------------------------------------------------------------------------

void BuildingManager::SetCityArea(int32_t level) {
    struct Step {
        int32_t level;
        // Indices into _additionalArea.
        std::vector<int> off, on;
    };
    // Must stay sorted by level, because the loop below stops at the first step that is too high.
    // Steps build on one another: at level 5 the first four run, area 0 gives way to 1 and 1 to 3,
    // and areas 2 and 3 remain visible.
    static const Step Steps[] = {{1, {}, {0}},     {2, {0}, {1}},  {3, {}, {2}},   {5, {1}, {3}},
                                 {11, {}, {4, 5}}, {15, {5}, {6}}, {18, {6}, {7}}, {20, {7}, {8}}};
    // Levels that are celebrated: where to look, and what moves into place there.
    struct Celebration {
        int32_t level;
        // Empty when the view should stay where it is.
        std::optional<Vec2> place;
        const engine::Field<engine::Animator>& animator;
        const char* state;
    };
    // Not static like the steps, since it refers to the animators of this object.
    const Celebration celebrations[] = {
        {1, {}, _aninme_platform_2_0, "anime_Platform_2_0_in"},
        {3, Vec2{-1.86f, -0.33f}, _aninme_platform_3_1, "anime_Platform_3_1_in"},
        {11, Vec2{4.81f, 0.03f}, _aninme_platform_4_1, "anime_Platform_4_1_in"},
    };

    // Only the scenery uses the resolved level. The celebrations compare the raw argument, which
    // is what tells a level just reached from a plain refresh.
    const int32_t present = level == 0 ? BuildingUtility::SkyPortLevel() : level;
    for (const Step& step : Steps) {
        if (present < step.level) break;
        for (const int area : step.off)
            if (_additionalArea[area]) _additionalArea[area]->SetActive(false);
        for (const int area : step.on)
            if (_additionalArea[area]) _additionalArea[area]->SetActive(true);
    }
    for (const Celebration& celebration : celebrations) {
        // A match returns before SetWasteland at the end, so the new plots stay locked until
        // WaitOperation opens them.
        if (celebration.level != level) continue;
        BuildingCamera* camera = BuildingCamera::Instance();
        // Place 0 and an empty callback: the view moves, but no menu opens on arrival.
        if (celebration.place && camera)
            camera->Focus(0, celebration.place->x, celebration.place->y, 2, {}, Msg::UnknownBuildingType);
        celebration.animator->Play(celebration.state);
        WaitOperation(*celebration.animator, level);
        return;
    }
    SetWasteland(present);
}

// The new plots open when the animation has ended. Until then the player can't do anything in the town.
void BuildingManager::WaitOperation(engine::Animator& animator, int32_t level) {
    // ReadySelectOrder, SetRelocateMode, ShowSelectConstruct and ShowWhereToBuild return early
    // while this is set.
    IsOperationLock = true;
    // The animator is held as a Ref and tested in the loop, so that the lock also ends when the
    // animator is destroyed halfway. The check runs every 0.1 seconds, so the lock can outlast the
    // animation by about that much.
    StartRoutine([this, level, moving = engine::Ref<engine::Animator>(animator)]() -> engine::Routine {
        while (moving && moving->Time() <= 1) co_await engine::Seconds(0.1f);
        IsOperationLock = false;
        if (level > 0) SetWasteland(level);
    });
}

void BuildingManager::SetWasteland(int32_t level) {
    // LockId is the first level at which a place is open: with LockId 3 it is locked at level 2
    // and open at level 3.
    for (const auto& grid : BuildingGridList)
        if (grid) grid->SetIsLock(level < grid->LockId);
}

void BuildingManager::SetCitySprite() {
    for (const auto& sprite : _citySprites)
        if (sprite) LoadCitySprite(*sprite, sprite->GetObject().Name(), {});
}

void BuildingManager::LoadCitySprite(engine::SpriteRenderer& target, std::string_view name,
                                     TownAction onComplete) {
    // The design number is part of the folder name: design 2 and the name "Rock" load
    // "Asset/Building/Platform_2/Rock".
    const int32_t design = GameRules().PlatformImage;
    AssetManager* assets = AssetManager::Instance();
    // Without a design the renderer keeps the picture it has. The callback still runs, so a caller
    // that waits for it isn't left hanging.
    if (design <= 0 || !assets) {
        if (onComplete) onComplete();
        return;
    }
    // Loading ends later, when the renderer may be gone; hence the Ref, which is tested again
    // before use.
    assets->AsyncLoad<engine::Sprite>(
        engine::Format("Asset/Building/Platform_{0}/{1}", design, name),
        Guard([target = engine::Ref<engine::SpriteRenderer>(target),
               onComplete = std::move(onComplete)](const engine::SpriteRef& sprite) {
            // A picture that couldn't be loaded leaves the old one, and completion is reported all
            // the same.
            if (sprite && target) target->SetSprite(sprite);
            if (onComplete) onComplete();
        }));
}

// Adds to BuildingGridList without clearing it, so the list must be empty beforehand, as it is in
// Start and after the clearing in ResetBuildingInfoJson. The layout is loaded once and
// instantiated for each row.
void BuildingManager::PlaceBuilding() {
    const auto layout = engine::Layout::Load(_gridTemplate.Get());
    if (!layout) return;
    for (const GridMst& row : BuildingRules().GridMstList) {
        Object* object = layout->Instantiate(_buildingGrids.Get());
        object->SetName(engine::Format("BuildingGrid{0:D2}", row.PlaceId));
        auto* grid = object->Get<BuildingGrid>();
        // The place must have its row, and with it its PlaceId, before it can be found through the
        // list.
        grid->SetMasterData(row);
        BuildingGridList.emplace_back(grid);
    }
}

// The order matters: the old places and what hangs in their layers go first, then the player's
// building data is zeroed, and only then are new places made, so that they don't start from the
// old buildings.
void BuildingManager::ResetBuildingInfoJson() {
    for (const auto& grid : BuildingGridList)
        if (grid) grid->GetObject().Destroy();
    BuildingGridList.clear();
    InfoHud->DestroyChildren();
    InfoProgress->DestroyChildren();
    if (const Player* player = PlayerManager::Player())
        for (const auto& building : player->BuildingAttr->BuildingDataList.AllData()) {
            building->Set(building->Type, 0);
            building->Set(building->Level, 0);
            building->Set(building->UpgradeEndTime, 0);
        }
    SetCityArea(0);
    PlaceBuilding();
}

// --- Looking for places ----------------------------------------------------------------------------------

BuildingGrid* BuildingManager::GetBuildingGrid(int32_t placeId) const {
    // Place ids are compared, not positions in the list. Callers rely on the null result for an
    // unknown id to do nothing.
    for (const auto& grid : BuildingGridList)
        if (grid && grid->PlaceId == placeId) return grid.Get();
    return nullptr;
}

// When several buildings share the type, the first in the order of the master data wins. Focus is
// the one that looks for the best of them.
BuildingGrid* BuildingManager::GetBuildingGridFromType(Msg::BuildingType type) const {
    for (const auto& grid : BuildingGridList)
        if (grid && grid->Type() == type) return grid.Get();
    return nullptr;
}

std::vector<BuildingGrid*> BuildingManager::GetBuildingGridFromCond(Msg::BuildingType type) const {
    std::vector<BuildingGrid*> idle;
    // Both clocks must have run down, that of the upgrade and that of the task; less than 1 left
    // counts as finished.
    for (const auto& grid : BuildingGridList)
        if (grid && grid->Type() == type && grid->UpgradeRemainingTime() < 1 && grid->TaskRemainingTime() < 1)
            idle.push_back(grid.Get());
    return idle;
}

bool BuildingManager::IsDialog() const { return _buildingDialog && _buildingDialog->IsActive; }

// --- The menu below a building ---------------------------------------------------------------------------

void BuildingManager::ReadySelectOrder(int32_t placeId, float x, float y, Msg::BuildingType type) {
    BuildingCamera* camera = BuildingCamera::Instance();
    if (IsOperationLock || !camera) return;
    // The old menu was positioned for the present view and would be out of place once the camera
    // moves.
    CloseSelectOrderPanel();
    // The menu is made in the callback, because its position is worked out from where the camera
    // has come to rest and how far it is zoomed.
    camera->Focus(placeId, x, y, 0.15f,
                  Guard([this](int32_t id, Msg::BuildingType t) { ShowSelectOrder(id, t); }), type);
}

void BuildingManager::ShowSelectOrder(int32_t placeId, Msg::BuildingType type) {
    BuildingGrid* grid = GetBuildingGrid(placeId);
    Object* canvas = &MenueCanvas->GetObject();
    auto* menu = grid ? GameObjectUtil::CreatePrefab<SelectOrderPanel>(_menuTemplate.Get(), canvas) : nullptr;
    if (!menu) return;
    // Kept so that CloseSelectOrderPanel can destroy this menu before another one opens.
    _selectOrderPanel = &menu->GetObject();
    menu->BaseGrid = grid;
    menu->UpgradeAction = Guard([this](int32_t id, Msg::BuildingType t) { ShowUpgradeConfirm(id, t); });
    menu->MoreAction =
        Guard([this](int32_t id, Msg::BuildingType t, int32_t level) { ShowMore(id, t, level); });

    const auto* camera = BuildingCamera::Instance();
    const BuildingKind& kind = BuildingKind::Of(type);
    const float size = camera ? camera->OrthographicSize() : 6;
    // The menu moves up a little as the view zooms in. With the default -1.12, a camera size of 6
    // gives -1.12 + 0.5 * 0.15 = -1.045, and a size of 4 gives -1.12 + 2.5 * 0.15 = -0.745. At 6.5
    // menuBelow applies unchanged.
    const Vec2 place = grid->GetTransformPosition() + Vec2{0, kind.menuBelow + (6.5f - size) * 0.15f};
    if (const engine::Camera* eye = engine::Camera::Main()) {
        engine::Place& own = menu->GetObject().place;
        // The town and the menu's canvas have separate coordinates, and the screen is the step
        // between them.
        const auto onCanvas = [&](Vec2 point) {
            return MenueCanvas->ScreenToWorld(eye->WorldToScreen(point));
        };
        own.SetWorldPosition(onCanvas(place));
        if (const ProgressPanel* progress = grid->Progress()) {  // the menu mustn't cover the panel
            const engine::Place& view = canvas->place;
            const float above = view.WorldToLocal(onCanvas(place)).y -
                                view.WorldToLocal(onCanvas({place.x, progress->Bottom()})).y;
            // A pivot above 1 hangs the menu's top edge below its anchor. If the anchor is 30
            // units above the panel's lower edge and the menu is 200 high, the pivot becomes 1.15,
            // which lowers the top by 30, level with that edge. If the anchor is already lower,
            // max keeps the pivot at 1.
            own.SetPivot({0.5f, 1 + std::max(above, 0.f) / own.Size().y});
        }
    }
    // Has to follow the choice of pivot, since the menu's local rectangle is measured from it.
    KeepInView(menu->GetObject());

    // The button reports only the place and the level, so the type is captured here for Act.
    menu->CollectAction = Guard([this, type](int32_t id, int32_t level, TownAction onCollect) {
        Act(type, id, level, std::move(onCollect));
    });
}

void BuildingManager::Act(Msg::BuildingType type, int32_t placeId, int32_t level, TownAction onCollect) {
    using enum BuildingKind::Action;
    // Types whose row has no action, such as the silo or the sky port, fall through to None and
    // nothing happens.
    switch (BuildingKind::Of(type).action) {
        case Collect:
            return MoveItemToStorage(placeId, level, std::move(onCollect));
        case Tasks:
            return ShowOption(placeId, type, std::move(onCollect));
        case Raid:
            return ShowRaid(placeId, level, std::move(onCollect));
        case Research:
            return ShowResearch(placeId, level, std::move(onCollect));
        case None:
            break;
    }
}

// Moves the menu inside its canvas, and above the footer.
void BuildingManager::KeepInView(engine::Object& menu) const {
    const engine::Place& canvas = MenueCanvas->GetObject().place;
    const engine::Rect view = canvas.LocalRect(), own = menu.place.LocalRect();
    // Starts at the lower edge of the canvas and is raised to the top of whichever visible part
    // reaches highest.
    float bottom = view.y;
    for (const auto below : {HomeOverlay::Target::Footer, HomeOverlay::Target::ChatLines}) {
        const Object* part = HomeOverlay::Get().Find(below);
        if (!part || !part->IsActive()) continue;
        Vec2 corners[4];
        part->place.WorldCorners(corners);
        // The overlay's parts have their own root canvas, so the corner goes through the screen
        // before it can be compared with positions on the menu's canvas.
        const Vec2 top = engine::Canvas::RootOf(*part)->WorldToScreen(corners[1]);
        bottom = std::max(bottom, canvas.WorldToLocal(MenueCanvas->ScreenToWorld(top)).y);
    }
    const Vec2 place = menu.place.LocalPosition();
    // The rectangle of the menu is relative to its pivot, so subtracting it turns edges into
    // allowed positions. With a view from -400 to 400 and a centred menu 200 wide, x stays between
    // -300 and 300. The menu must fit into the remaining room, since std::clamp needs a lower
    // bound that isn't above the upper one.
    menu.place.SetLocalPosition({std::clamp(place.x, view.x - own.x, view.Right() - own.Right()),
                                 std::clamp(place.y, bottom - own.y, view.Top() - own.Top())});
}

// Can be called at any time: with no menu and no goal it changes nothing.
void BuildingManager::CloseSelectOrderPanel() {
    if (_selectOrderPanel) _selectOrderPanel->Destroy();
    _selectOrderPanel = nullptr;
    if (_goal) _goal->Select(false);
    _goal = nullptr;
}

void BuildingManager::CloseSelectOrderPanelOf(const BuildingGrid& grid) {
    const auto* menu = _selectOrderPanel ? _selectOrderPanel->Get<SelectOrderPanel>() : nullptr;
    // While the camera is still travelling for GoPlaceOpen there is no menu yet, and the place
    // concerned is the goal.
    const BuildingGrid* shown = menu ? menu->BaseGrid.Get() : _goal.Get();
    if (shown == &grid || grid.Type() == Msg::SkyPort) CloseSelectOrderPanel();
}

void BuildingManager::Focus(Msg::BuildingType type) {
    const int64_t now = DateTimeUtil::GetNowTimestamp();
    const auto rank = [now](const BuildingGrid& grid) {
        const bool isIdle = now >= grid.UpgradeEndTime() && now >= grid.TaskEndTime();
        // Pairs compare their first part first, and true is greater than false: an idle building
        // of level 3 beats a busy one of level 9. Among equals the level decides. An end time of 0
        // counts as idle.
        return std::pair(isIdle, grid.Level());
    };
    const BuildingGrid* best = nullptr;
    // The strict comparison keeps the earlier place when two rank the same.
    for (const auto& grid : BuildingGridList)
        if (grid && grid->Type() == type && (!best || rank(*grid) > rank(*best))) best = grid.Get();
    if (best)
        ReadySelectOrder(best->PlaceId, best->PosX, best->PosY, best->Type());
    else
        ShowWhereToBuild(type);
}

// --- Builders --------------------------------------------------------------------------------------------

bool BuildingManager::IsWorking(int32_t placeId) const {
    const BuildingGrid* grid = GetBuildingGrid(placeId);
    // Tests the end time, not the time left: a building whose upgrade has run out counts as being
    // worked on until its end time is cleared. The count of busy builders below uses the time left
    // instead, so there the builder is free at once.
    return grid && grid->UpgradeEndTime() > 0;
}

static int64_t CountWorking(const BuildingManager& town) {
    return std::ranges::count_if(town.BuildingGridList,
                                 [](const auto& grid) { return grid && grid->UpgradeRemainingTime() > 0; });
}

bool BuildingManager::IsWorking() const {
    const Player* player = PlayerManager::Player();
    // The comparison isn't for equality, because two upgrades may still be running when the pass
    // ends and the limit falls from 2 to 1.
    return CountWorking(*this) >= (player && player->BaseAttr->IsVIP() ? 2 : 1);
}

bool BuildingManager::IsMultibuilding() const { return CountWorking(*this) > 1; }

void BuildingManager::SetBuilderCount() {
    const Player* player = PlayerManager::Player();
    // Numbers make sense only where two builders can be at work, which includes two upgrades that
    // outlast the pass.
    if (!player || !(player->BaseAttr->IsVIP() || IsMultibuilding())) return;
    int32_t number = 0;
    // Numbered in list order among the busy places: if the first and the fourth are being
    // upgraded, they get 1 and 2.
    for (const auto& grid : BuildingGridList)
        if (grid && grid->UpgradeRemainingTime() > 0) grid->RefreshBuilderCount(++number);
}

int32_t BuildingManager::GetWorkingSkipCost() const {
    return BuildingGridList.empty() || !BuildingGridList[0] ? 0 : BuildingGridList[0]->GetSkipCost();
}

// --- Moving a building -----------------------------------------------------------------------------------

void BuildingManager::SetRelocateMode(int32_t placeId) {
    // A second call during a move is ignored, so RelocateId keeps the place that the move began
    // with.
    if (IsOperationLock || IsRelocate) return;
    IsRelocate = true;
    RelocateId = placeId;
    for (const auto& grid : BuildingGridList)
        if (grid && grid->PlaceId != placeId) grid->Flashing(true);
}

void BuildingManager::CancelRelocateMode() {
    // Clears the flag and reads its old value in one step, so that a repeated call doesn't go
    // through the places again.
    if (!std::exchange(IsRelocate, false)) return;
    for (const auto& grid : BuildingGridList)
        if (grid) grid->Flashing(false);
}

void BuildingManager::RelocateGrid(int32_t placeId1, int32_t placeId2) {
    // Choosing the building's own place sends nothing and leaves the mode on.
    if (placeId1 != placeId2 && IsRelocate) StartRoutine(SendRelocate(placeId1, placeId2));
}

engine::Routine BuildingManager::SendRelocate(int32_t placeId1, int32_t placeId2) {
    if (!PlayerManager::Player()) co_return;
    Msg::MoveBuildingReq message;
    message.set_place_id(placeId1);
    message.set_target_place_id(placeId2);
    // When the request fails, the mode stays on and the places keep flashing, so the player can
    // choose again or cancel.
    if (!co_await AskServer<Msg::MoveBuildingAns>(message)) co_return;
    CancelRelocateMode();
    // The move concerns both ends, so both places are set up anew.
    for (const int32_t id : {placeId1, placeId2})
        if (BuildingGrid* grid = GetBuildingGrid(id)) grid->Reset();
}

// --- The titan of the VIP pass ---------------------------------------------------------------------------

void BuildingManager::SetVip() {
    const Player* player = PlayerManager::Player();
    if (!player) return;
    SetVipExpired();
    _isVip = player->BaseAttr->IsVIP();
    _isVip.Subscribe(*this, [this](bool isVip) { OnVipChanged(isVip); });
    // Looks again at intervals, so that a pass that begins or ends during play reaches
    // OnVipChanged through the observable.
    Every(1, [this] { UpdateInfo(); });
}

void BuildingManager::UpdateInfo() {
    if (const Player* player = PlayerManager::Player()) _isVip = player->BaseAttr->IsVIP();
}

void BuildingManager::OnVipChanged(bool isVip) {
    _mini_titan->SetActive(isVip);
    if (isVip) {
        if (!_miniTitanModel)
            _miniTitanModel = GameObjectUtil::CreatePrefab("Building/City/vip_mini_titan/vip_mini_titan",
                                                           _transform_mini_titan.Get());
        CreateMiniTitanInfo();
    } else if (_miniTitanModel) {
        _miniTitanModel->Destroy();
        _miniTitanModel = nullptr;
        // Decides whether the balloon outlives the titan.
        SetVipExpired();
    }
}

// The balloon stays for a week, to remind of the pass.
void BuildingManager::SetVipExpired() {
    constexpr int64_t Week = 7 * DateTimeUtil::MilliSecondOneDay;
    const Player* player = PlayerManager::Player();
    // A player with no pass on record gets no reminder.
    if (!player || player->BaseAttr->VipData.VipType < 1) return;
    const int64_t since = DateTimeUtil::GetNowTimestamp() - player->BaseAttr->VipData.VipEndTime;
    // The end still lies ahead, so the pass is running and the balloon is up to OnVipChanged.
    if (since < 0) return;
    // Counted in milliseconds from the end of the pass: after three days the balloon is put up if
    // it is missing, after exactly seven it is removed.
    if (since < Week) {
        CreateMiniTitanInfo();
    } else if (_miniTitanInfo) {
        _miniTitanInfo->Destroy();
        _miniTitanInfo = nullptr;
    }
}

void BuildingManager::CreateMiniTitanInfo() {
    // Called both for a running pass and for one that has ended, so an existing balloon is kept
    // instead of adding a second.
    if (_miniTitanInfo) return;
    _miniTitanInfo = GameObjectUtil::CreatePrefab("Building/MiniTitanInfo", InfoHud.Get());
    // The balloon hangs in the InfoHud layer and not under the titan, so the titan's position has
    // to be copied.
    if (_miniTitanInfo) _miniTitanInfo->place.SetWorldPosition(_transform_mini_titan->place.WorldPosition());
}

}  // namespace game
