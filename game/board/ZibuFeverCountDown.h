#pragma once

#include <functional>

#include "engine/graphics/Text.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"

namespace game {

// Counts down to fever, and shows how long fever still lasts. The Animator on the same object has a state
// "CountDown" that calls CountDownSe at each beat, and OnComplete.
class ZibuFeverCountDown : public engine::Component {
public:
    void BeginCount(std::function<void()> onComplete);
    void ShowTime(float seconds);
    void CloseTimer() { _timerObject->SetActive(false); }

    // --- For the motion ---
    void CountDownSe(int32_t beat);  // 0 is the last one
    void OnComplete();

private:
    engine::Field<engine::Object> _timerObject{this, "_timerObject"};
    engine::Field<engine::Text> FeverTime{this, "FeverTime"};
    std::function<void()> _onComplete;
};

}  // namespace game
