#include "game/town/dialogs/BuildingDialog.h"

#include <utility>

#include "framework/dialog/DialogManager.h"
#include "framework/scene/TransitionManager.h"
#include "game/chara/equip/DialogBuildingEquip.h"

namespace game {

template <class SetUp, class... Given>
void BuildingDialog::Open(DialogType type, Given&&... args) {
    DialogManager* dialogs = DialogManager::Instance();
    const auto setUp = [&](DialogBehaviour& dialog) {
        if (auto* opened = dynamic_cast<SetUp*>(&dialog)) opened->Set(std::forward<Given>(args)...);
    };
    if (!dialogs || !dialogs->CreateDialog(type, setUp, Guard([this] { OnCloseAction(); }))) OnCloseAction();
}

template <class SetUp, class... Given>
void BuildingDialog::OpenAlone(DialogType type, Given&&... args) {
    if (!std::exchange(IsActive, true)) Open<SetUp>(type, std::forward<Given>(args)...);
}

void BuildingDialog::ShowBuildingSelect(int32_t placeId, Msg::BuildingType type) {
    OpenAlone<BuildingSelectSetUp>(DialogType::BuildingSelect, placeId, type);
}

void BuildingDialog::ShowBuildingOption(int32_t placeId, Msg::BuildingType type, PlaceAction craftAction,
                                        PlaceAction skipAction, TownAction onCollectAction) {
    OpenAlone<BuildingOptionSetUp>(DialogType::BuildingOption, placeId, type, std::move(craftAction),
                                   std::move(skipAction), std::move(onCollectAction));
}

void BuildingDialog::ShowBuildingResearch(int32_t placeId, int32_t level, ResearchAction researchAction,
                                          PlaceAction goAction) {
    OpenAlone<BuildingResearchSetUp>(DialogType::BuildingResearch, placeId, level, std::move(researchAction),
                                     std::move(goAction));
}

void BuildingDialog::ShowBuildingResult(int32_t placeId, Msg::BuildingType type, int32_t taskType,
                                        int32_t taskValue, TownAction onCollectAction) {
    OpenAlone<BuildingResultSetUp>(DialogType::BuildingResult, placeId, type, taskType, taskValue,
                                   std::move(onCollectAction), std::function<void(int32_t)>());
}

void BuildingDialog::ShowBuildingEquip() {
    OpenAlone<building::DialogBuildingEquip>(DialogType::BuildingEquip);
}

void BuildingDialog::ShowBuildingUpgrade(int32_t placeId, Msg::BuildingType type, PlaceAction upgradeAction) {
    OpenAlone<BuildingUpgradeSetUp>(DialogType::BuildingUpgrade, placeId, type, std::move(upgradeAction));
}

void BuildingDialog::ShowBuildingMore(int32_t placeId, Msg::BuildingType type, int32_t level,
                                      PlaceAction relocateAction) {
    OpenAlone<BuildingMoreSetUp>(DialogType::BuildingMore, placeId, type, level, std::move(relocateAction));
}

void BuildingDialog::ShowBuildingInsufficient(BuildingShortage mode, int32_t level) {
    Open<BuildingInsufficientSetUp>(DialogType::BuildingInsuffcient, mode, level);
}

void BuildingDialog::ShowBuildingWarning(std::function<void(TownAction)> action1, TownAction action2,
                                         std::string text1, std::string text2) {
    Open<BuildingWarningSetUp>(DialogType::BuildingWarning, BuildingWarningMode::Skip, std::move(action1),
                               std::move(action2), std::move(text1), std::move(text2));
}

void BuildingDialog::ShowBuildingAlready(
    int32_t placeId, Msg::BuildingType type, int32_t skipCost,
    std::function<void(int32_t, Msg::BuildingType, int32_t)> skipAction) {
    Open<BuildingAlreadySetUp>(DialogType::BuildingAlready, placeId, type, skipCost, std::move(skipAction));
}

void BuildingDialog::ShowBuildingRaid() {
    TransitionManager::Instance()->ChangeScene(TransitionManager::ARENA_SCENE, {}, {}, 0.001f, false, 0);
}

}  // namespace game
