/*
 * Registers PlayerManager with the engine's classes under the name "PlayerManager".
 */
#include "data/protocol/ProtocolClasses.h"

#include "data/protocol/PlayerManager.h"
#include "engine/objects/Classes.h"

using engine::Classes;

namespace game {

void AddProtocolClasses() { Classes::Add<PlayerManager>("PlayerManager"); }

}  // namespace game
