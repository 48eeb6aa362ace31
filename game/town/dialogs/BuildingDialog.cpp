/*
 * Each Show method picks a dialog class and its DialogType and sends its arguments through one of
 * two private templates to the DialogManager, which fills the new dialog by way of its Set.
 * OpenAlone raises IsActive before it opens, and the callback that runs on closing lowers it
 * again, so the flag is the one state these methods share. Shortages, warnings and the question
 * about busy builders go straight to Open, which doesn't look at the flag. The raid opens no
 * dialog here and changes the scene instead. The templates can be defined here because they are
 * private and called only from these methods.
 */
#include "game/town/dialogs/BuildingDialog.h"

#include <utility>

#include "framework/dialog/DialogManager.h"
#include "framework/scene/TransitionManager.h"
#include "game/chara/equip/DialogBuildingEquip.h"
#include "game/town/dialogs/DialogBuildingAlready.h"
#include "game/town/dialogs/DialogBuildingInsufficient.h"
#include "game/town/dialogs/DialogBuildingMore.h"
#include "game/town/dialogs/DialogBuildingOption.h"
#include "game/town/dialogs/DialogBuildingResearch.h"
#include "game/town/dialogs/DialogBuildingResult.h"
#include "game/town/dialogs/DialogBuildingSelect.h"
#include "game/town/dialogs/DialogBuildingUpgrade.h"
#include "game/town/dialogs/DialogBuildingWarning.h"

namespace game {

// With no DialogManager, or when OpenDialog reports failure, no dialog is left to run the closing
// callback. OnCloseAction is then called at once; otherwise IsActive would stay true after
// OpenAlone and block every later dialog that opens through it.
template <class Dialog, class... Given>
void BuildingDialog::Open(DialogType type, Given&&... args) {
    DialogManager* dialogs = DialogManager::Instance();
    // Holds the arguments by reference and forwards them, so moved ones are used up: it may run
    // only once, and only before Open returns.
    const auto setUp = [&](Dialog& dialog) { dialog.Set(std::forward<Given>(args)...); };
    if (!dialogs || !dialogs->OpenDialog<Dialog>(type, setUp, Guard([this] { OnCloseAction(); })))
        OnCloseAction();
}

template <class Dialog, class... Given>
void BuildingDialog::OpenAlone(DialogType type, Given&&... args) {
    // The exchange sets the flag and gives back its old value. A first tap gets false and opens; a
    // second one gets true and does nothing. The flag has to be set before Open, since Open lowers
    // it again on failure.
    if (!std::exchange(IsActive, true)) Open<Dialog>(type, std::forward<Given>(args)...);
}

void BuildingDialog::ShowBuildingSelect(int32_t placeId, Msg::BuildingType type) {
    OpenAlone<DialogBuildingSelect>(DialogType::BuildingSelect, placeId, type);
}

void BuildingDialog::ShowBuildingOption(int32_t placeId, Msg::BuildingType type, PlaceAction craftAction,
                                        PlaceAction skipAction, TownAction onCollectAction) {
    OpenAlone<DialogBuildingOption>(DialogType::BuildingOption, placeId, type, std::move(craftAction),
                                    std::move(skipAction), std::move(onCollectAction));
}

void BuildingDialog::ShowBuildingResearch(int32_t placeId, int32_t level, ResearchAction researchAction,
                                          PlaceAction goAction) {
    OpenAlone<DialogBuildingResearch>(DialogType::BuildingResearch, placeId, level, std::move(researchAction),
                                      std::move(goAction));
}

void BuildingDialog::ShowBuildingResult(int32_t placeId, Msg::BuildingType type, int32_t taskType,
                                        int32_t taskValue, TownAction onCollectAction) {
    // The last argument is an empty function. Its type is written out because a bare {} gives the
    // forwarding template nothing to deduce from.
    OpenAlone<DialogBuildingResult>(DialogType::BuildingResult, placeId, type, taskType, taskValue,
                                    std::move(onCollectAction), std::function<void(int32_t)>());
}

void BuildingDialog::ShowBuildingEquip() {
    // Without arguments here, the dialog's Set is called with none.
    OpenAlone<building::DialogBuildingEquip>(DialogType::BuildingEquip);
}

void BuildingDialog::ShowBuildingUpgrade(int32_t placeId, Msg::BuildingType type, PlaceAction upgradeAction) {
    OpenAlone<DialogBuildingUpgrade>(DialogType::BuildingUpgrade, placeId, type, std::move(upgradeAction));
}

void BuildingDialog::ShowBuildingMore(int32_t placeId, Msg::BuildingType type, int32_t level,
                                      PlaceAction relocateAction) {
    OpenAlone<DialogBuildingMore>(DialogType::BuildingMore, placeId, type, level, std::move(relocateAction));
}

void BuildingDialog::ShowBuildingInsufficient(BuildingShortage mode, int32_t level) {
    Open<DialogBuildingInsufficient>(DialogType::BuildingInsuffcient, mode, level);
}

void BuildingDialog::ShowBuildingWarning(std::function<void(TownAction)> execute, TownAction next,
                                         std::string owned, std::string price) {
    Open<DialogBuildingWarning>(DialogType::BuildingWarning, DialogBuildingWarning::Mode::Skip,
                                std::move(execute), std::move(next), std::move(owned), std::move(price));
}

void BuildingDialog::ShowBuildingAlready(
    int32_t placeId, Msg::BuildingType type, int32_t skipCost,
    std::function<void(int32_t, Msg::BuildingType, int32_t)> skipAction) {
    Open<DialogBuildingAlready>(DialogType::BuildingAlready, placeId, type, skipCost, std::move(skipAction));
}

void BuildingDialog::ShowBuildingRaid() {
    // IsActive stays as it is, since there is no dialog whose closing could lower it.
    TransitionManager::Instance()->ChangeScene(TransitionManager::ARENA_SCENE, {}, {}, 0.001f, false, 0);
}

}  // namespace game
