/*
 * Derives from the stored social data how the player and somebody else follow each other, and
 * sends the requests that change it. Follow, Unfollow and Reject all end in Ask, which runs the
 * callback if the server has answered. Follow and Reject also edit LastFollowerIdList as soon as
 * they are called, without waiting for the answer.
 */
#include "game/social/Following.h"

#include <algorithm>

#include "data/playerdata/SocialComponent.h"
#include "data/protocol/AskServer.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/SocialFunction.pb.h"
#include "framework/dialog/MessageBox.h"
#include "game/avatar/SocialUtility.h"

namespace game {
namespace {

using engine::Routine;

// Both parameters are taken by value, because the routine still needs them after the wait, when
// the caller's variables may be gone.
template <class Request, class Answer>
Routine Ask(int64_t vobId, std::function<void()> onDone) {
    Request message;
    message.set_target_vobid(vobId);
    if (co_await AskServer<Answer>(message) && onDone) onDone();
}

}  // namespace

FollowConnection Following::With(int64_t vobId) {
    const SocialComponent& social = Social();
    const bool isFollowing = social.IsFollowingPlayer(vobId), isFollower = social.IsFollowerPlayer(vobId);
    return isFollowing && isFollower ? FollowConnection::EachOther
           : isFollowing             ? FollowConnection::FromMe
           : isFollower              ? FollowConnection::FromOther
                                     : FollowConnection::None;
}

Routine Following::Follow(int64_t vobId, std::function<void()> onDone) {
    // Marks the player as seen, so that a badge doesn't announce him as a new follower.
    std::vector<int64_t>& seen = Social().LastFollowerIdList;
    // The test keeps an id from being listed twice.
    if (std::ranges::count(seen, vobId) == 0) seen.push_back(vobId);
    // This wrapper is never empty, so `onDone` has to be tested again inside it: PageFollower
    // passes an empty one.
    return Ask<Msg::FollowPlayerReq, Msg::FollowPlayerAns>(vobId, [onDone = std::move(onDone)] {
        if (onDone) onDone();
        ShowMessage("Social_follow_text_27", "Social_follow_text_15");
    });
}

Routine Following::Unfollow(int64_t vobId, std::function<void()> onDone) {
    return Ask<Msg::UnfollowPlayerReq, Msg::UnfollowPlayerAns>(vobId, std::move(onDone));
}

Routine Following::Reject(int64_t vobId, std::function<void()> onDone) {
    // Once rejected, he no longer counts as seen.
    std::erase(Social().LastFollowerIdList, vobId);
    return Ask<Msg::KickFollowerReq, Msg::KickFollowerAns>(vobId, std::move(onDone));
}

}  // namespace game
