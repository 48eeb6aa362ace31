#pragma once

#include "engine/Scenes.h"

namespace game {

// The first thing that runs: brings the global scene, whose managers take over, and goes with its own.
class Starter : public engine::Component {
public:
    void Start() override {
        engine::Scenes::Load("GlobalScene");
        engine::Scenes::Unload("Starter");
    }
};

}  // namespace game
