/*
 * Counts a battle's time down frame by frame and drives its display. Begin supplies the screen and
 * the limits, Advance does the counting, and Stop detaches the screen, after which Advance does
 * nothing.
 */
#include "game/battle/TimeLimit.h"

#include <cmath>
#include <utility>

#include "data/masterdata/PlayerMstDataManager.h"
#include "game/battle/BattleScreen.h"

namespace game {

void TimeLimit::Begin(bool isPvp, BattleScreen& screen) {
    const auto& rules = GameRules();
    screen_ = &screen;
    left_ = isPvp ? rules.PvpTimer : rules.TitanTimer;
    // 0 means no notice in a titan battle, as Advance gets to that check only with time left.
    noticeBelow_ = isPvp ? rules.PvpWarningMinute : 0;
    countBelow_ = isPvp ? rules.PvpWarningSecond : rules.TitanWarningSecond;
}

// The screen shows the time that was left before this frame.
bool TimeLimit::Advance(float seconds) {
    if (!screen_ || isOver_) return false;
    screen_->UpdateBattleTimer(left_);
    left_ -= seconds;
    if (left_ <= 0) {
        isOver_ = true;
        screen_->UpdateBattleTimer(left_);
        screen_->SetBattleCountDown(false, 0);
        return true;
    }
    // The exchange sets the threshold to 0, so the notice comes once. A threshold of 120 shows 2
    // minutes.
    if (left_ < static_cast<float>(noticeBelow_))
        screen_->ShowPvpTimewarningMinute(std::exchange(noticeBelow_, 0) / 60);
    // Updated in each frame from here on; 9.7 seconds left show as 9.
    if (left_ < static_cast<float>(countBelow_))
        screen_->SetBattleCountDown(true, static_cast<int32_t>(std::floor(left_)));
    return false;
}

void TimeLimit::Stop() {
    // Without a screen a second call has no effect, and IsOver keeps its value.
    if (BattleScreen* screen = std::exchange(screen_, nullptr)) screen->SetBattleCountDown(false, 0);
}

}  // namespace game
