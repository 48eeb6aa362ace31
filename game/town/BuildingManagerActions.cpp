/*
 * Passes the player's wishes on to the building dialog, and the dialog's answers on to the places.
 * Most dialogs are given callbacks that come back into this class with a place id, which With
 * looks up anew: ShowUpgradeConfirm, for one, leads to UpgradeGrid and so to the place itself.
 * Without a building dialog the methods that open one do nothing. The tutorial has its own entry
 * points, which play the click sound themselves and pass over some of the usual checks.
 */
#include "game/town/BuildingManager.h"

#include <algorithm>
#include <utility>

#include "data/masterdata/BuildingMstDataManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "framework/dialog/DialogManager.h"
#include "framework/dialog/MessageBox.h"
#include "game/sound/PostSound.h"
#include "game/town/BuildingBalloon.h"
#include "game/town/BuildingCamera.h"
#include "game/town/BuildingGrid.h"
#include "game/town/BuildingKind.h"
#include "game/town/BuildingUtility.h"
#include "game/town/dialogs/DialogBuildingResearch.h"

// Methods that only call a dialog or a single place.
namespace game {

// --- Dialogs ---------------------------------------------------------------------------------------------

void BuildingManager::ShowSelectConstruct(int32_t placeId) {
    // A place that is being worked on, or a town that is locked by an animation, offers no choice
    // of buildings.
    if (_buildingDialog && !IsOperationLock && !IsWorking(placeId))
        _buildingDialog->ShowBuildingSelect(placeId, Msg::UnknownBuildingType);
}

void BuildingManager::ShowUpgradeConfirm(int32_t placeId, Msg::BuildingType type) {
    // Nothing is upgraded yet; UpgradeGrid runs only when the dialog calls back.
    if (_buildingDialog && !IsWorking(placeId))
        _buildingDialog->ShowBuildingUpgrade(placeId, type, Guard([this](int32_t id) { UpgradeGrid(id); }));
}

void BuildingManager::ShowMore(int32_t placeId, Msg::BuildingType type, int32_t level) {
    // The callback starts the moving of this building, which is how the player gets into that mode
    // from the menu.
    if (_buildingDialog)
        _buildingDialog->ShowBuildingMore(placeId, type, level,
                                          Guard([this](int32_t id) { SetRelocateMode(id); }));
}

void BuildingManager::ShowNecessaryCondition(int32_t) {
    // Names the next level of the sky port as the condition: at level 4 the dialog speaks of 5.
    // The place itself plays no part.
    if (_buildingDialog)
        _buildingDialog->ShowBuildingInsufficient(BuildingShortage::SkyPort,
                                                  BuildingUtility::SkyPortLevel() + 1);
}

void BuildingManager::ShowWhereToBuild(Msg::BuildingType type) {
    if (!_buildingDialog || IsOperationLock) return;
    // A limit of 0 means that the type can't be built at that level of the sky port.
    const auto isAllowed = [type](int32_t port) { return BuildingRules().GetBuildingLimit(type, port) > 0; };
    int32_t port = BuildingUtility::SkyPortLevel();
    // Counts up to the first level that allows the type: from level 2, for a type first allowed at
    // 5, the dialog names 5. The search also ends at a level without an upgrade row, so it can't
    // run on for a type that no level allows.
    if (!isAllowed(port)) {
        while (BuildingRules().GetUpgradeMst(Msg::SkyPort, port) && !isAllowed(port)) ++port;
        return _buildingDialog->ShowBuildingInsufficient(BuildingShortage::SkyPort, port);
    }
    // A landmark fits only the place reserved for it. For other types the wanted value is
    // UnknownBuildingType, which keeps them off the reserved places.
    const Msg::BuildingType onlyType = BuildingKind::Of(type).isLandmark ? type : Msg::UnknownBuildingType;
    // Takes the first place that is open, empty and of the right sort.
    const auto place = std::ranges::find_if(BuildingGridList, [&](const auto& grid) {
        return grid && !grid->IsLock() && grid->Type() == Msg::UnknownBuildingType &&
               BuildingUtility::GetOnlyType(grid->PlaceId) == onlyType;
    });
    // With no such place nothing opens. ShowSelectConstruct makes its own checks again.
    if (place != BuildingGridList.end()) ShowSelectConstruct((*place)->PlaceId);
}

void BuildingManager::ShowNecessaryResource(BuildingShortage mode) {
    // Passes -1 where the calls about the sky port pass a level.
    if (_buildingDialog) _buildingDialog->ShowBuildingInsufficient(mode, -1);
}

void BuildingManager::ShowBuildingWarning(std::function<void(TownAction)> execute, TownAction next,
                                          std::string owned, std::string price) {
    if (_buildingDialog)
        _buildingDialog->ShowBuildingWarning(std::move(execute), std::move(next), std::move(owned),
                                             std::move(price));
}

void BuildingManager::ShowAlreadyProgress(int32_t placeId, Msg::BuildingType type) {
    // The price is read as the dialog opens. When the player agrees, the dialog returns the place
    // to finish along with the work that was wanted, and SkipGrid does both.
    if (_buildingDialog)
        _buildingDialog->ShowBuildingAlready(placeId, type, GetWorkingSkipCost(),
                                             Guard([this](int32_t id, Msg::BuildingType wanted,
                                                          int32_t skipId) { SkipGrid(id, wanted, skipId); }));
}

void BuildingManager::ShowResult(int32_t placeId, Msg::BuildingType type, int32_t taskType, int32_t taskValue,
                                 TownAction onCollect) {
    if (_buildingDialog)
        _buildingDialog->ShowBuildingResult(placeId, type, taskType, taskValue, std::move(onCollect));
}

void BuildingManager::ShowOption(int32_t placeId, Msg::BuildingType type, TownAction onCollect) {
    // The two guarded callbacks lead back to the place, one to set a task going and one to finish
    // it early; onCollect is handed through untouched.
    if (_buildingDialog)
        _buildingDialog->ShowBuildingOption(placeId, type, Guard([this](int32_t id) { SetProgressGrid(id); }),
                                            Guard([this](int32_t id) { SkipTrainingComplete(id); }),
                                            std::move(onCollect));
}

// This method and the two after it are the same dialog with the type filled in; the level isn't
// used.
void BuildingManager::ShowSelectTrain(int32_t placeId, int32_t, TownAction onCollect) {
    ShowOption(placeId, Msg::Camp, std::move(onCollect));
}
void BuildingManager::ShowSelectFactory(int32_t placeId, int32_t, TownAction onCollect) {
    ShowOption(placeId, Msg::Factory, std::move(onCollect));
}
void BuildingManager::ShowSelectForge(int32_t placeId, int32_t, TownAction onCollect) {
    ShowOption(placeId, Msg::Forge, std::move(onCollect));
}

void BuildingManager::ShowRaid(int32_t, int32_t, TownAction) {
    if (_buildingDialog) _buildingDialog->ShowBuildingRaid();
}

void BuildingManager::ShowResearch(int32_t placeId, int32_t level, TownAction) {
    // The dialog has two ways back: starting research goes to the academy through SetResearchGrid,
    // while the other callback moves the view to a different place and opens its tasks.
    if (_buildingDialog)
        _buildingDialog->ShowBuildingResearch(
            placeId, level, Guard([this](Msg::AcademyResearchType branch, int32_t rank, int32_t seconds) {
                SetResearchGrid(branch, rank, seconds);
            }),
            Guard([this](int32_t id) { GoPlaceOpen(id); }));
}

void BuildingManager::ShowEquip() {
    if (_buildingDialog) _buildingDialog->ShowBuildingEquip();
}

void BuildingManager::ForceOpenResearch(Msg::AcademyResearchType type) {
    BuildingManager* town = Instance();
    const BuildingGrid* academy = town ? town->GetBuildingGridFromType(Msg::Academy) : nullptr;
    if (!academy) return;
    // The end time is tested, not the time left, so research that is over still blocks the academy
    // until its end time is cleared.
    if (academy->TaskEndTime() > 0) {
        // The qualifier is needed: inside the class the plain name would find the member
        // functions, which can't be called from a static method without an object.
        game::ShowMessage("ラボは使用できません!!");  // the id of a text
        return;
    }
    if (DialogBehaviour* tasks = DialogManager::Instance()->GetDialog(DialogType::BuildingOption))
        tasks->Close();
    // Place and level are copied into the routine, so that it doesn't depend on the academy's
    // pointer after the wait.
    town->StartRoutine(
        [town, type, placeId = academy->PlaceId, level = academy->Level()]() -> engine::Routine {
            // The same building dialog shows both the tasks and the research, so the first has to
            // be closed before the second can open.
            co_await engine::Until([town] { return !town->IsDialog(); });
            // Set right before the dialog opens, and after the wait, since this is a static value
            // shared by whatever opens that dialog.
            DialogBuildingResearch::OpenAcademyResearchType = type;
            town->ShowResearch(placeId, level, {});
        });
}

// --- Messages --------------------------------------------------------------------------------------------

void BuildingManager::ShowMessage(Msg::BuildingType type) {
    const char* text = BuildingKind::Of(type).storesFull;
    // Types without such a text stay silent: no message and no sound.
    if (!text) return;
    ShowMessage(text);
    PostSe(SoundEventType::Play_ui_error);
}

void BuildingManager::ShowMessage(std::string_view textId) {
    BuildingMessagePanel::Create("Building/BuildingMessagePanel", textId, &MenueCanvas->GetObject());
}

// --- Calls to one place ----------------------------------------------------------------------------------

template <class Function>
void BuildingManager::With(int32_t placeId, Function function) {
    // The id is looked up at the moment of the call. A dialog may answer long after it opened, and
    // by then the place may have been replaced or removed. The template is defined in this source
    // file, so only code here can use it.
    if (BuildingGrid* grid = GetBuildingGrid(placeId)) function(*grid);
}

void BuildingManager::ConstructGrid(int32_t placeId, Msg::BuildingType type) {
    With(placeId, [type](BuildingGrid& grid) { grid.ConstructContent(type); });
}
void BuildingManager::UpgradeGrid(int32_t placeId) {
    With(placeId, [](BuildingGrid& grid) { grid.UpgradeContent(); });
}
void BuildingManager::ForcedUpgradeGrid(int32_t placeId) {
    With(placeId, [](BuildingGrid& grid) { grid.ForcedUpgradeContent(); });
}
void BuildingManager::SetProgressGrid(int32_t placeId) {
    With(placeId, [](BuildingGrid& grid) { grid.RestartTraining(); });
}
void BuildingManager::SetResearchGrid(Msg::AcademyResearchType researchType, int32_t rank, int32_t waitTime) {
    // The research dialog doesn't report a place, so the academy is found by its type.
    if (BuildingGrid* academy = GetBuildingGridFromType(Msg::Academy))
        academy->ResearchContent(researchType, rank, waitTime);
}
void BuildingManager::MoveItemToStorage(int32_t placeId, int32_t, TownAction) {
    // The level and the callback belong to the signature that Act uses for its actions; the place
    // needs neither.
    With(placeId, [](BuildingGrid& grid) { grid.MoveItemToStorage(false); });
}
void BuildingManager::SkipTrainingComplete(int32_t placeId) {
    With(placeId, [](BuildingGrid& grid) { grid.SkipTrainingComplete(); });
}
void BuildingManager::RemoveBallon(int32_t placeId) {
    With(placeId, [](BuildingGrid& grid) { grid.SetBalloon(false); });
}
void BuildingManager::ShowBallon(int32_t placeId) {
    With(placeId, [](BuildingGrid& grid) { grid.SetBalloon(true); });
}
void BuildingManager::updateUpgradeIcon() {
    for (const auto& grid : BuildingGridList)
        if (grid) grid->UpgradeIcon();
}

void BuildingManager::SkipGrid(int32_t placeId, Msg::BuildingType type, int32_t skipId) {
    // Begins with the place to be finished, not the one to be built on. If skipId has no place,
    // nothing is built either.
    With(skipId, [=, this](BuildingGrid& grid) {
        // The new work waits for the callback, because the builder has to be released first.
        grid.SkipProgress(Guard([=, this] {
            // The type tells the two cases apart. With place 4, Mine and skipId 2, place 2 is
            // finished and a mine is begun on 4; with UnknownBuildingType, the building on 4 is
            // upgraded.
            if (type != Msg::UnknownBuildingType)
                ConstructGrid(placeId, type);
            else
                UpgradeGrid(placeId);
        }));
    });
}

void BuildingManager::GoPlaceOpen(int32_t placeId) {
    BuildingGrid* grid = GetBuildingGrid(placeId);
    BuildingCamera* camera = BuildingCamera::Instance();
    if (!grid || !camera) return;
    // Must come before the goal is set, since it clears the goal and its highlight.
    CloseSelectOrderPanel();
    grid->Select(true);
    // Remembered during the journey, so that CloseSelectOrderPanelOf can end the highlight if the
    // place changes before the camera arrives.
    _goal = grid;
    camera->Focus(placeId, grid->PosX, grid->PosY, 0.8f,
                  Guard([this](int32_t id, Msg::BuildingType type) { OnGoPlace(id, type); }), grid->Type());
}

void BuildingManager::OnGoPlace(int32_t placeId, Msg::BuildingType type) {
    // On arrival this ends the highlight that GoPlaceOpen has set.
    CloseSelectOrderPanel();
    BuildingGrid* grid = GetBuildingGrid(placeId);
    // For a building without tasks the journey is all that happens. The place is looked up again
    // after the move, and the guard is taken from the place, because it is the place that the
    // callback uses.
    if (grid && BuildingKind::Of(type).HasTasks())
        ShowOption(placeId, type, grid->Guard([grid] { grid->OnCollect(); }));
}

// --- Steps of the tutorial -------------------------------------------------------------------------------

static void PlayClick() { PostSe(SoundEventType::Play_ui_select_a); }

void BuildingManager::FocusConstructTutorial(int32_t placeId, Msg::BuildingType type, TownAction action) {
    const BuildingGrid* grid = GetBuildingGrid(placeId);
    BuildingCamera* camera = BuildingCamera::Instance();
    if (!grid || !camera) return;
    CloseSelectOrderPanel();  // the view moves away from under it
    BuildingCamera::OnFocus showMenu;
    // What stands on the place decides, not the type passed in: an empty plot or a mine gets no
    // menu, and only the given action follows.
    if (grid->Type() != Msg::UnknownBuildingType && grid->Type() != Msg::Mine)
        showMenu = Guard([this](int32_t id, Msg::BuildingType t) { ShowSelectOrder(id, t); });
    camera->Fixed(grid->PosX, grid->PosY, 4, 1, std::move(action), std::move(showMenu), placeId, type);
}

void BuildingManager::ShowSelectConstructTutorial(int32_t placeId) {
    PlayClick();
    // The tutorial's places are fixed by number: place 5 asks for the mine, place 2 for the camp.
    // Any other place is passed on with no type set, as in ShowSelectConstruct, but without its
    // checks for the lock and for work in progress.
    const Msg::BuildingType type = placeId == 2   ? Msg::Camp
                                   : placeId == 5 ? Msg::Mine
                                   : placeId == 6 ? Msg::IronStorage
                                   : placeId == 7 ? Msg::Barrack
                                                  : Msg::UnknownBuildingType;
    if (_buildingDialog) _buildingDialog->ShowBuildingSelect(placeId, type);
}

void BuildingManager::ConstructGridTutorial(int32_t placeId, Msg::BuildingType type) {
    PlayClick();
    // The place has separate tutorial versions of building, skipping and upgrading, and the steps
    // here call those instead of the usual ones.
    With(placeId, [type](BuildingGrid& grid) { grid.ConstructContentTutorial(type); });
}
void BuildingManager::SkipGridTutorial(int32_t placeId) {
    PlayClick();
    With(placeId, [](BuildingGrid& grid) { grid.SkipConstructTutorial(); });
}
void BuildingManager::MoveItemToStorageTutorial(int32_t placeId) {
    PlayClick();
    // Collecting has no tutorial version: this is the same call as in MoveItemToStorage.
    With(placeId, [](BuildingGrid& grid) { grid.MoveItemToStorage(false); });
}
void BuildingManager::UpgradeGridTutorial(int32_t placeId) {
    PlayClick();
    With(placeId, [](BuildingGrid& grid) { grid.UpgradeContentTutorial(); });
}
void BuildingManager::SkipUpgradeGridTutorial(int32_t placeId) {
    PlayClick();
    With(placeId, [](BuildingGrid& grid) { grid.SkipUpgradeTutorial(); });
}
void BuildingManager::CollectionItemTutorial(int32_t placeId) {
    PlayClick();
    With(placeId, [](BuildingGrid& grid) { grid.CollectionItem(); });
}
void BuildingManager::ShowSelectTrainTutorial(int32_t placeId, int32_t, TownAction onCollect) {
    PlayClick();
    // Unlike ShowOption, this leaves the callbacks for starting and for skipping empty, so neither
    // leads back to the place from here; only onCollect is passed on.
    if (_buildingDialog)
        _buildingDialog->ShowBuildingOption(placeId, Msg::Camp, {}, {}, std::move(onCollect));
}

}  // namespace game
