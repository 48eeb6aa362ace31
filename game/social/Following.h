#pragma once

#include <cstdint>
#include <functional>

#include "engine/objects/Routine.h"
#include "game/avatar/SocialDefine.h"

namespace game {

// Who follows whom, and how the player changes it. `onDone` runs when the server has agreed; a refusal is
// shown.
struct Following {
    static FollowConnection With(int64_t vobId);

    static engine::Routine Follow(int64_t vobId, std::function<void()> onDone);  // then shows a message
    static engine::Routine Unfollow(int64_t vobId, std::function<void()> onDone);
    static engine::Routine Reject(int64_t vobId, std::function<void()> onDone);  // a follower
};

}  // namespace game
