#pragma once

#include "engine/objects/Component.h"
#include "game/town/dialogs/DialogSetUps.h"

namespace game {

enum class DialogType : int32_t;

// Opens the dialogs of the town. While one is open most others stay shut, so that quick taps on the town open
// only one; shortages and questions come on top of whatever is there.
class BuildingDialog : public engine::Component {
public:
    // OpenAlone has opened a dialog, and no dialog that was opened here has closed since.
    bool IsActive = false;

    void ShowBuildingSelect(int32_t placeId, Msg::BuildingType type);
    void ShowBuildingOption(int32_t placeId, Msg::BuildingType type, PlaceAction craftAction,
                            PlaceAction skipAction, TownAction onCollectAction);
    void ShowBuildingResearch(int32_t placeId, int32_t level, ResearchAction researchAction,
                              PlaceAction goAction);
    void ShowBuildingResult(int32_t placeId, Msg::BuildingType type, int32_t taskType, int32_t taskValue,
                            TownAction onCollectAction);
    void ShowBuildingEquip();
    void ShowBuildingUpgrade(int32_t placeId, Msg::BuildingType type, PlaceAction upgradeAction);
    void ShowBuildingMore(int32_t placeId, Msg::BuildingType type, int32_t level, PlaceAction relocateAction);

    // --- On top of others; closing one of these lets the next dialog open, too ---
    void ShowBuildingInsufficient(BuildingShortage mode, int32_t level);
    void ShowBuildingWarning(std::function<void(TownAction)> action1, TownAction action2, std::string text1,
                             std::string text2);
    void ShowBuildingAlready(int32_t placeId, Msg::BuildingType type, int32_t skipCost,
                             std::function<void(int32_t, Msg::BuildingType, int32_t)> skipAction);

    void ShowBuildingRaid();  // changes to the arena's scene, which opens DialogBuildingRaid

private:
    // Both open a dialog, and pass it the arguments. OpenAlone does nothing while IsActive.
    template <class SetUp, class... Given>
    void Open(DialogType type, Given&&... args);
    template <class SetUp, class... Given>
    void OpenAlone(DialogType type, Given&&... args);
    void OnCloseAction() { IsActive = false; }
};

}  // namespace game
