#pragma once

#include "engine/Fields.h"
#include "engine/Text.h"
#include "framework/SceneController.h"

namespace game {

// Stands where the town will be: greets the player by name, and tells what they own.
class SceneGreeting : public SceneController {
public:
    void OnStart() override { Refresh(); }
    void OnGameEvent(GameEventType type, int64_t param, const GameEventObject& object) override;

private:
    void Refresh();

    engine::Field<engine::Text> _welcome{this, "_welcome"}, _level{this, "_level"};
    engine::Field<engine::Text> _gems{this, "_gems"}, _rice{this, "_rice"}, _iron{this, "_iron"},
        _recruits{this, "_recruits"}, _elixir{this, "_elixir"};
};

}  // namespace game
