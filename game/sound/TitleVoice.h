#pragma once

#include <string>
#include <string_view>

#include "engine/base/Format.h"
#include "engine/base/Random.h"
#include "engine/sound/Sound.h"

namespace game {

// One of the characters who greet the player before the game begins.
struct TitleVoice {
    std::string bank;
    engine::SoundId event;

    static TitleVoice Any(std::string_view line) {
        constexpr int Characters[] = {10001, 10002, 10003, 10004, 10005, 24011, 34009, 90011};
        const int id = Characters[engine::Random::Range(0, static_cast<int>(std::size(Characters)))];
        return {engine::Format("Vo_{0}", id), engine::SoundIdOf(engine::Format("Play_{0}_{1}", id, line))};
    }
};

}  // namespace game
