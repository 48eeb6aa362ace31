#pragma once

#include <deque>

#include "engine/assets/Layout.h"
#include "engine/objects/Fields.h"
#include "framework/shared/InputManager.h"
#include "framework/widget/EffectSetting.h"

namespace game {

// Plays an effect where the player touches the screen. Lies on a canvas in front of all others.
class TapEffectController : public engine::Component {
public:
    void Tap(engine::Vec2 position);  // in the world

    void Awake() override;
    void Start() override;

private:
    void OnTouch(const InputManager::TouchInfo& touch);

    std::shared_ptr<const engine::Layout> _tapEffectPrefab;
    std::deque<engine::Ref<EffectSetting>> _tapEffectPool;  // effects that have ended and can be reused
};

// Sets the drawing order of a surface of water.
class SimpleWater : public engine::Component {
public:
    void Awake() override;

private:
    engine::Setting<int> _sorthingOrder{this, "_sorthingOrder"};
};

}  // namespace game
