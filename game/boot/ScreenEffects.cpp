/*
 * Plays a pooled effect where a touch begins, and sets the drawing order of water. OnTouch drops
 * unwanted touches and turns the position from screen to world; Tap then takes an ended effect
 * from the pool or makes a new one.
 */
#include "game/boot/ScreenEffects.h"

#include "engine/assets/Assets.h"
#include "engine/graphics/Canvas.h"
#include "framework/scene/TransitionManager.h"

namespace game {

void TapEffectController::Awake() {
    _tapEffectPrefab = engine::Assets::Load<engine::Layout>("Asset/Vfx/Particle/UI/FxTap01");
}

void TapEffectController::Start() {
    if (auto* input = InputManager::Instance())
        input->TouchEvent.Add(*this, [this](const InputManager::TouchInfo& touch) { OnTouch(touch); });
}

// Shows no effect in the boot and title scenes, where there is hardly anything to touch but dialogs.
void TapEffectController::OnTouch(const InputManager::TouchInfo& touch) {
    const auto* transition = TransitionManager::Instance();
    if (touch.State != TouchPhaseEx::Began || (transition && transition->IsInBootOrTitle())) return;
    if (const auto* canvas = engine::Canvas::RootOf(GetObject()))
        Tap(canvas->ScreenToWorld({touch.CurrPosition.x, touch.CurrPosition.y}));
}

// The pool starts empty and grows by need: three taps while nothing has ended yet make three
// effects, and later taps reuse them, the one that ended first going first.
void TapEffectController::Tap(engine::Vec2 position) {
    if (!_tapEffectPrefab) return;
    engine::Ref<EffectSetting> effect;
    if (!_tapEffectPool.empty()) {
        effect = _tapEffectPool.front();
        _tapEffectPool.pop_front();
    } else if (engine::Object* made = _tapEffectPrefab->Instantiate(&GetObject())) {
        effect = made->Get<EffectSetting>();
    }
    // An effect comes back only through this callback, so one that is still playing is never
    // handed to another tap.
    if (effect) effect->Play(position, {}, [this, effect] { _tapEffectPool.push_back(effect); });
}

void SimpleWater::Awake() {
    if (auto* surface = Get<engine::Graphic>()) surface->SetSorting({.order = _sorthingOrder});
}

}  // namespace game
