#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "engine/graphics/Image.h"
#include "engine/objects/Fields.h"

namespace game {

// The wins in a row: what each of them brought, and how far it is to the elixir for five.
class WinStreakView : public engine::Component {
public:
    static constexpr int32_t WinsForReward = 5;
    // The width of the bar, by number of wins.
    static constexpr std::array<float, WinsForReward + 1> WinStreakWidth{0, 86, 160, 235, 305, 375};

    static int32_t GetStreak(const std::vector<int32_t>& trophies);
    // `trophies` has the number that each win brought, the first win first.
    void UpdateWinStreak(const std::vector<int32_t>& trophies);
    int32_t CurrWinStreak() const { return _currWinStreak; }
    bool IsRewardReady() const { return _currWinStreak >= WinsForReward; }
    // Particles are drawn above the pages that open over the scene, so the scene hides them meanwhile.
    void ShowEffect(bool isOn) { _streakEffect->SetActive(isOn && IsRewardReady()); }

    void Awake() override;

private:
    engine::Field<engine::Object> _winStreakBar{this, "_winStreakBar"}, _streakEffect{this, "_streakEffect"};
    engine::Field<engine::Image> _winStreakElixir{this, "_winStreakElixir"},
        _winStreakShine{this, "_winStreakShine"};
    engine::Fields<engine::Object> _winStreakTrophy{this, "_winStreakTrophy"};
    int32_t _currWinStreak = 0;
};

}  // namespace game
