/*
 * Gives the VobId of the owning player, or 0 while the component has no owner.
 */
#include "playerdata/PlayerComponent.h"

#include "protocol/Player.h"

namespace game {

int64_t PlayerComponent::VobId() const { return Owner ? Owner->VobId : 0; }

}  // namespace game
