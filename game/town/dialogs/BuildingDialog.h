#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "data/protocol/schema/GameEnum.pb.h"
#include "engine/objects/Component.h"

namespace game {

enum class DialogType : int32_t;

// What the player is short of. For the sky port the level tells which one is needed.
enum class BuildingShortage : int32_t { SkyPort = 0, Resourse = 1, Gem = 2, CharaMax = 3, ElixirFull = 4 };

// What the town's dialogs call when the player has decided.
using TownAction = std::function<void()>;
using PlaceAction = std::function<void(int32_t placeId)>;
using ResearchAction = std::function<void(Msg::AcademyResearchType branch, int32_t rank, int32_t seconds)>;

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
    void ShowBuildingWarning(std::function<void(TownAction)> execute, TownAction next, std::string owned,
                             std::string price);
    void ShowBuildingAlready(int32_t placeId, Msg::BuildingType type, int32_t skipCost,
                             std::function<void(int32_t, Msg::BuildingType, int32_t)> skipAction);

    void ShowBuildingRaid();  // changes to the arena's scene, which opens DialogBuildingRaid

private:
    // Both open a dialog, and call its Set with the arguments. OpenAlone does nothing while IsActive.
    template <class Dialog, class... Given>
    void Open(DialogType type, Given&&... args);
    template <class Dialog, class... Given>
    void OpenAlone(DialogType type, Given&&... args);
    void OnCloseAction() { IsActive = false; }
};

}  // namespace game
