#pragma once

#include "engine/assets/Scenes.h"

namespace game {

// The first component that runs: loads the global scene, whose managers take over, and unloads its own scene.
class Starter : public engine::Component {
public:
    void Start() override {
        engine::Scenes::Load("GlobalScene");
        engine::Scenes::Unload("Starter");
    }
};

}  // namespace game
