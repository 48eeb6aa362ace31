#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/objects/Component.h"

namespace game {

// Calls back when the animator's present state has been played through once.
class AnimatorCallback : public engine::Component {
public:
    void Set(std::function<void()> onComplete);

private:
    std::function<void()> _onComplete;
    engine::Timer timer_;
};

// Tells of the animator's states that end, by their names, and of the events that a motion sends ("event 0.3
// OnEvent:cheer"). If a motion reports a state's end by an event of its own ("event 1 OnFinishEvent:Open"),
// that replaces the real end.
class AnimatorCallback2 : public engine::Component {
public:
    engine::Event<const std::string&> OnFinishAnimation, OnCustomEvent;

    void OnFinishEvent(const std::string& name) { OnFinishAnimation(name); }
    void OnEvent(const std::string& param) { OnCustomEvent(param); }

    void Awake() override;
};

}  // namespace game
