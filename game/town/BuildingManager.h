#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/graphics/Canvas.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "framework/util/Singleton.h"
#include "game/town/dialogs/BuildingDialog.h"

namespace game {

class BuildingGrid;

// The town. It makes its places, shows as much of the islands as the sky port has opened, and is the
// switchboard between sprites, places, camera, menu and dialogs: each tells the manager what the player
// wants, and the manager finds the place that it concerns. Calls for a place that doesn't exist do nothing.
class BuildingManager : public SingletonBehaviour<BuildingManager> {
public:
    // What an empty plot is for. A Lookout is never built on.
    enum class BuildingWasteland { None = 0, Product = 1, Func = 2, Lookout = 3 };

    std::vector<engine::Ref<BuildingGrid>> BuildingGridList;  // in the order of the master data
    bool IsRelocate = false;                                  // a building is being moved
    int32_t RelocateId = 0;                                   // the place that it is moved from
    bool IsOperationLock = false;                             // the town ignores the player's taps

    // The layers of the places' badges and balloons, and of their progress panels, both in the world; and the
    // canvas of the action menu.
    engine::Field<engine::Object> InfoHud{this, "InfoHud"}, InfoProgress{this, "InfoProgress"};
    engine::Field<engine::Canvas> MenueCanvas{this, "MenueCanvas"};

    // --- Scenery ---
    // Shows what a level of the sky port opens; 0 stands for the present level. Any other level has just been
    // reached: some then play an animation before the new plots can be used.
    void SetCityArea(int32_t level);
    void SetArsenalLevel(int32_t level) { SetCityArea(level); }
    void SetWasteland(int32_t level);
    void SetCitySprite();
    // Gives the renderer the picture of that name in the town's present design (PlatformImage in the master
    // data), if there is one.
    void LoadCitySprite(engine::SpriteRenderer& target, std::string_view name, TownAction onComplete);
    void PlaceBuilding();

    // --- Looking for places ---
    BuildingGrid* GetBuildingGrid(int32_t placeId) const;
    bool ExistGrid(int32_t placeId) const { return GetBuildingGrid(placeId) != nullptr; }
    BuildingGrid* GetBuildingGridFromType(Msg::BuildingType type) const;
    std::vector<BuildingGrid*> GetBuildingGridFromCond(Msg::BuildingType type) const;  // idle buildings
    bool IsDialog() const;

    // --- The menu over a building ---
    void ReadySelectOrder(int32_t placeId, float x, float y, Msg::BuildingType type);  // moves the view first
    void ShowSelectOrder(int32_t placeId, Msg::BuildingType type);
    void CloseSelectOrderPanel();  // also ends the highlight that GoPlaceOpen has set
    // After a change at one place: closes its menu, but not that of another place. A change of the sky port
    // closes any menu, since the view may move away from under it.
    void CloseSelectOrderPanelOf(const BuildingGrid& grid);
    // Opens the menu of the best building of that type: idle before busy, then by level. Without such a
    // building it shows where to build one.
    void Focus(Msg::BuildingType type);

    // --- Dialogs ---
    void ShowSelectConstruct(int32_t placeId);
    void ShowUpgradeConfirm(int32_t placeId, Msg::BuildingType type);
    void ShowMore(int32_t placeId, Msg::BuildingType type, int32_t level);
    void ShowNecessaryCondition(int32_t placeId);
    void ShowNecessaryResource(BuildingShortage mode);
    void ShowWhereToBuild(Msg::BuildingType type);  // or the sky port level that it needs
    void ShowBuildingWarning(std::function<void(TownAction)> execute, TownAction next, std::string owned,
                             std::string price);
    void ShowAlreadyProgress(int32_t placeId, Msg::BuildingType type);
    void ShowResult(int32_t placeId, Msg::BuildingType type, int32_t taskType, int32_t taskValue,
                    TownAction onCollect);
    void ShowSelectTrain(int32_t placeId, int32_t level, TownAction onCollect);
    void ShowSelectFactory(int32_t placeId, int32_t level, TownAction onCollect);
    void ShowSelectForge(int32_t placeId, int32_t level, TownAction onCollect);
    void ShowRaid(int32_t placeId, int32_t level, TownAction onCollect);
    void ShowResearch(int32_t placeId, int32_t level, TownAction onCollect);
    void ShowEquip();
    // For a task that needs research: closes the task's dialog, and then opens the academy's.
    static void ForceOpenResearch(Msg::AcademyResearchType type);

    void ShowMessage(Msg::BuildingType type);  // says that the stores for its product are full
    void ShowMessage(std::string_view textId);

    // --- Builders: one, and another with the VIP pass ---
    bool IsWorking(int32_t placeId) const;
    bool IsWorking() const;  // whether all builders are busy
    bool IsMultibuilding() const;
    void SetBuilderCount();
    int32_t GetWorkingSkipCost() const;

    // --- Passed on to the place ---
    void ConstructGrid(int32_t placeId, Msg::BuildingType type);
    void UpgradeGrid(int32_t placeId);
    void ForcedUpgradeGrid(int32_t placeId);
    void SetProgressGrid(int32_t placeId);
    void SetResearchGrid(Msg::AcademyResearchType researchType, int32_t rank, int32_t waitTime);
    void MoveItemToStorage(int32_t placeId, int32_t level, TownAction onCollect);
    void SkipTrainingComplete(int32_t placeId);
    void RemoveBallon(int32_t placeId);
    void ShowBallon(int32_t placeId);
    void updateUpgradeIcon();  // passed on to all places
    // Finishes the work at skipId for gems. Its builder then builds `type` at placeId, or upgrades what is
    // there.
    void SkipGrid(int32_t placeId, Msg::BuildingType type, int32_t skipId);
    void GoPlaceOpen(int32_t placeId);  // moves the view there, then opens the task dialog

    // --- Moving a building ---
    void SetRelocateMode(int32_t placeId);
    void CancelRelocateMode();
    void RelocateGrid(int32_t placeId1, int32_t placeId2);

    // --- The titan that lives here while the player has the VIP pass ---
    void SetVip();
    void UpdateInfo();
    void SetVipExpired();

    // --- Steps of the tutorial, called by name ---
    void FocusConstructTutorial(int32_t placeId, Msg::BuildingType type, TownAction action);
    void ShowSelectConstructTutorial(int32_t placeId);
    void ConstructGridTutorial(int32_t placeId, Msg::BuildingType type);
    void SkipGridTutorial(int32_t placeId);
    void MoveItemToStorageTutorial(int32_t placeId);
    void UpgradeGridTutorial(int32_t placeId);
    void SkipUpgradeGridTutorial(int32_t placeId);
    void CollectionItemTutorial(int32_t placeId);
    void ShowSelectTrainTutorial(int32_t placeId, int32_t level, TownAction onCollect);

    void ResetBuildingInfoJson();  // clears all buildings, and sets the town up again

    void Start() override;
    void OnApplicationPause(bool paused) override;

private:
    template <class Function>
    void With(int32_t placeId, Function function);  // does nothing when there is no such place
    // Carries out BuildingKind::action.
    void Act(Msg::BuildingType type, int32_t placeId, int32_t level, TownAction onCollect);
    void ShowOption(int32_t placeId, Msg::BuildingType type, TownAction onCollect);
    void WaitOperation(engine::Animator& animator, int32_t level);
    void OnGoPlace(int32_t placeId, Msg::BuildingType type);
    void KeepInView(engine::Object& menu) const;
    engine::Routine SendRelocate(int32_t placeId1, int32_t placeId2);
    void OnVipChanged(bool isVip);
    void CreateMiniTitanInfo();

    engine::Setting<std::string> _gridTemplate{this, "_gridTemplate", "Building/BuildingGrid"};
    engine::Setting<std::string> _menuTemplate{this, "_menuTemplate", "Building/SelectOrderPanel"};
    engine::Field<engine::Object> _buildingGrids{this, "_buildingGrids"};
    engine::Fields<engine::Object> _additionalArea{this, "_additionalArea"};
    engine::Field<engine::Animator> _aninme_platform_2_0{this, "_aninme_platform_2_0"},
        _aninme_platform_3_1{this, "_aninme_platform_3_1"},
        _aninme_platform_4_1{this, "_aninme_platform_4_1"};
    // Each is named after its picture for LoadCitySprite.
    engine::Fields<engine::SpriteRenderer> _citySprites{this, "_citySprites"};
    engine::Field<engine::Object> _mini_titan{this, "_mini_titan"},
        _transform_mini_titan{this, "_transform_mini_titan"};

    engine::Ref<BuildingDialog> _buildingDialog;
    engine::Ref<engine::Object> _selectOrderPanel, _miniTitanModel, _miniTitanInfo;
    engine::Ref<BuildingGrid> _goal;  // the place that GoPlaceOpen moves the view to
    engine::Observable<bool> _isVip;
};

}  // namespace game
