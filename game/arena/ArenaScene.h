#pragma once

#include "framework/scene/SceneController.h"

namespace game {

// The building of the arena: a scene that shows nothing but its dialog.
class ArenaScene : public SceneController {
public:
    void OnStart() override;
    void OnGameEvent(GameEventType type, int64_t param, const GameEventObject& object) override;
};

}  // namespace game
