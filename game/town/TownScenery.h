#pragma once

#include "engine/motion/Timeline.h"
#include "engine/objects/Fields.h"
#include "framework/util/Singleton.h"
#include "framework/util/StoredValue.h"

namespace game {

// Scenery far behind the town, which follows the camera more slowly than the camera moves.
class BuildingSky : public engine::Component {
public:
    void LateUpdate() override;

private:
    engine::Setting<float> _gap{this, "_gap", 3};
};

class BuildingCloud : public engine::Component {
public:
    void LateUpdate() override;

private:
    engine::Setting<float> _moveRate{this, "_moveRate", 3}, _offsetX{this, "_offsetX"},
        _offsetY{this, "_offsetY"};
};

}  // namespace game
