#pragma once

#include <functional>

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/objects/Component.h"

namespace game {

// Reports the touches on a battle's scene, one finger at a time. Places are those of the screen, in pixels
// from the lower left.
class ZibuInput : public engine::Component {
public:
    using Action = std::function<void(engine::Vec2 position)>;

    // `down` is called in every frame while the finger is down.
    void SetCallback(Action down, Action up);

    void Awake() override;
    void OnDestroy() override;

private:
    Action _onTouchDown, _onTouchUp;
    bool _isMultiTouch = false;  // the setting before this scene
};

}  // namespace game
