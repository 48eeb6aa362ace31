/*
 * Shows the streak as bar, elixir fill and trophy markers, all set anew from the list given to
 * UpdateWinStreak; the stored count then answers IsRewardReady.
 */
#include "game/arena/WinStreakView.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/graphics/Text.h"
#include "engine/motion/Tween.h"
#include "engine/objects/Need.h"

namespace game {

void WinStreakView::Awake() {
    engine::Tweens::Fade(*_winStreakShine, 0.7f, 0.8f)
        .SetEase(engine::Ease::Linear)
        .SetLoops(-1, engine::LoopType::BackAndForth);
    // An empty list hides the markers and the reward effects until real results arrive.
    UpdateWinStreak({});
}

int32_t WinStreakView::GetStreak(const std::vector<int32_t>& trophies) {
    return static_cast<int32_t>(std::ranges::count_if(trophies, [](int32_t won) { return won > 0; }));
}

void WinStreakView::UpdateWinStreak(const std::vector<int32_t>& trophies) {
    _currWinStreak = GetStreak(trophies);
    // Wins past the fifth keep the last width: 7 wins give step 5 and width 375.
    const auto step = static_cast<size_t>(std::min(_currWinStreak, WinsForReward));
    _winStreakBar->place.SetSize({WinStreakWidth[step], _winStreakBar->place.Size().y});
    _winStreakElixir->SetFill(static_cast<float>(_currWinStreak) / WinsForReward);
    _winStreakShine->GetObject().SetActive(IsRewardReady());
    _streakEffect->SetActive(IsRewardReady());
    for (int i = 0; i < _winStreakTrophy.Count(); ++i) {
        engine::Object& marker = *_winStreakTrophy[i];
        // The streak is a count over trophies, so an index below it is inside the list.
        marker.SetActive(i < _currWinStreak);
        if (i < _currWinStreak)
            Need<engine::Text>(marker, "Num")
                .SetText(engine::Format("+{0}", trophies[static_cast<size_t>(i)]));
    }
}

}  // namespace game
