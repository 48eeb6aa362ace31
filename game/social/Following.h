#pragma once

#include <cstdint>
#include <functional>

#include "engine/objects/Routine.h"
#include "game/avatar/SocialDefine.h"

namespace game {

// Whether the player and somebody else follow each other, and the requests that change it. `onDone` runs when
// the server has accepted the request. After a refusal, a message is shown instead.
struct Following {
    static FollowConnection With(int64_t vobId);

    // Also shows a message when the server has accepted it.
    static engine::Routine Follow(int64_t vobId, std::function<void()> onDone);
    static engine::Routine Unfollow(int64_t vobId, std::function<void()> onDone);
    static engine::Routine Reject(int64_t vobId, std::function<void()> onDone);  // removes a follower
};

}  // namespace game
