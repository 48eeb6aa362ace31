/*
 * Registers PlayerManager with the engine's classes, under its name as text.
 */
#include "protocol/ProtocolClasses.h"

#include "engine/Classes.h"
#include "protocol/PlayerManager.h"

using engine::Classes;

namespace game {

void AddProtocolClasses() { Classes::Add<PlayerManager>("PlayerManager"); }

}  // namespace game
