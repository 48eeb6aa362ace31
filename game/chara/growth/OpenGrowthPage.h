#pragma once

#include <cstdint>

#include "framework/util/GameEvent.h"

namespace engine {
class Object;
}

namespace game {

// A character's detail popup leads to its level-up and its ascension by the events MoveToCharaLevelUp and
// MoveToCharaAscensionUp. Each scene where that popup can be open hands its events to this function, which
// opens the page that is meant, and ignores all other events. Without a parent the page lies under the
// scene's page controller.
void OpenGrowthPage(GameEventType type, int64_t charaDataId, engine::Object* parent = nullptr);

}  // namespace game
