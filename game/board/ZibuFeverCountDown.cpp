/*
 * Plays the count-in with its sounds and shows the remaining time; OnComplete reports the end to
 * whoever called BeginCount and then reveals the timer.
 */
#include "game/board/ZibuFeverCountDown.h"

#include "framework/shared/CommonFunc.h"
#include "game/sound/PostSound.h"

namespace game {

void ZibuFeverCountDown::BeginCount(std::function<void()> onComplete) {
    _onComplete = std::move(onComplete);
    Get<engine::Animator>()->Play("CountDown");
}

void ZibuFeverCountDown::ShowTime(float seconds) { FeverTime->SetText(CommonFunc::SecondToString(seconds)); }

void ZibuFeverCountDown::CountDownSe(int32_t beat) {
    PostSe(beat == 0 ? "Play_fever_time_full_release" : "Play_fever_time_count_down");
}

void ZibuFeverCountDown::OnComplete() {
    // Taken out before the call, so that it runs only once and may itself start a new count
    // without its callback being lost.
    const auto onComplete = std::exchange(_onComplete, nullptr);
    if (onComplete) onComplete();
    _timerObject->SetActive(true);
}

}  // namespace game
