/*
 * Reads the owner's id where Player is a complete type, and gives 0 while no owner is set.
 */
#include "data/playerdata/PlayerComponent.h"

#include "data/protocol/Player.h"

namespace game {

int64_t PlayerComponent::VobId() const { return Owner ? Owner->VobId : 0; }

}  // namespace game
