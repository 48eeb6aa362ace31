#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "data/protocol/schema/GameEnum.pb.h"

// The arguments that each dialog of the town gets when it opens. A dialog derives from its set-up, and
// BuildingDialog calls it:
//
//     class DialogBuildingMore : public DialogBehaviour, public BuildingMoreSetUp {
//         void Set(int32_t placeId, Msg::BuildingType type, int32_t level, PlaceAction relocate) override;
namespace game {

enum class InventoryItemType : int32_t;

template <class... Args>
class DialogSetUp {
public:
    virtual void Set(Args... args) = 0;

protected:
    ~DialogSetUp() = default;
};

using TownAction = std::function<void()>;
using PlaceAction = std::function<void(int32_t placeId)>;

// What the player is short of. For the sky port the level tells which one is needed.
enum class BuildingShortage : int32_t { SkyPort = 0, Resourse = 1, Gem = 2, CharaMax = 3, ElixirFull = 4 };
enum class BuildingWarningMode : int32_t { Skip = 0, Merging = 1 };

// What to build on a place; with a type, only that building is offered.
using BuildingSelectSetUp = DialogSetUp<int32_t /*placeId*/, Msg::BuildingType>;
using BuildingUpgradeSetUp = DialogSetUp<int32_t /*placeId*/, Msg::BuildingType, PlaceAction /*upgrade*/>;
using BuildingMoreSetUp =
    DialogSetUp<int32_t /*placeId*/, Msg::BuildingType, int32_t /*level*/, PlaceAction /*relocate*/>;
// All builders are busy. `skip` finishes the work at skipPlaceId, and then begins the work at placeId.
using BuildingAlreadySetUp =
    DialogSetUp<int32_t /*placeId*/, Msg::BuildingType, int32_t /*skipCost*/,
                std::function<void(int32_t placeId, Msg::BuildingType type, int32_t skipPlaceId)> /*skip*/>;
using BuildingInsufficientSetUp = DialogSetUp<BuildingShortage, int32_t /*level*/>;
// The Yes button calls the first action, and passes it the second one, to be run after a success.
using BuildingWarningSetUp = DialogSetUp<BuildingWarningMode, std::function<void(TownAction next)>,
                                         TownAction, std::string, std::string>;

// The tasks of a camp, a forge or a factory. `craft` runs once, when the dialog closes.
using BuildingOptionSetUp = DialogSetUp<int32_t /*placeId*/, Msg::BuildingType, PlaceAction /*craft*/,
                                        PlaceAction /*skip*/, TownAction /*onCollect*/>;
// `after` gets the id of the battle item that was made; -1 for all else.
using BuildingResultSetUp =
    DialogSetUp<int32_t /*placeId*/, Msg::BuildingType, int32_t /*taskType*/, int32_t /*taskValue*/,
                TownAction /*onCollect*/, std::function<void(int32_t itemId)> /*after*/>;
using ResearchAction = std::function<void(Msg::AcademyResearchType branch, int32_t rank, int32_t seconds)>;
using BuildingResearchSetUp =
    DialogSetUp<int32_t /*placeId*/, int32_t /*level*/, ResearchAction, PlaceAction /*go*/>;
// An item by its id in the master data; `type` 0 tells where to get it, all else what it is.
using BuildingItemInfoSetUp = DialogSetUp<InventoryItemType, int32_t /*id*/, int32_t /*type*/>;

}  // namespace game
