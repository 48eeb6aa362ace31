#pragma once

#include <cstdint>
#include <functional>

namespace game {

// The stories that a quest tells when its boss comes and when it falls. InstallBattle sets these functions;
// until then there are no stories.
struct BossStories {
    // True when the story exists and the player hasn't seen it.
    std::function<bool(int32_t storyId)> CanPlayStory = [](int32_t) { return false; };
    // Plays the story on top of the battle if CanPlayStory, and calls `done` in any case.
    std::function<void(int32_t storyId, bool isAuto, std::function<void()> done)> EnterBossStory =
        [](int32_t, bool, const std::function<void()>& done) { done(); };

    static BossStories& Get() {
        static BossStories stories;
        return stories;
    }
};

}  // namespace game
