/*
 * Answers requests about other players, who are bots here, and keeps the lists of whom the player
 * follows and who follows him. Full records of bots pass through WithGuild on their way into an
 * answer, and Self makes the same kind of record of the player, so that he can stand beside them.
 * The follow handlers change only the two lists in call.player, where they store nothing but ids.
 */
#include <algorithm>

#include "data/protocol/schema/SocialFunction.pb.h"
#include "localserver/Bots.h"
#include "localserver/Chance.h"
#include "localserver/Guilds.h"
#include "localserver/Handlers.h"
#include "localserver/Times.h"

// What the player can see of others, and whom he follows.
namespace game::localserver {
namespace {

// Some bots whose level is near the player's, or below it, in any order.
Msg::ResultCode SelectRandomSocialPlayer(Call& call, const Msg::SelectRandomSocialPlayerReq& request,
                                         Msg::SelectRandomSocialPlayerAns& answer) {
    constexpr int32_t LevelsAbove = 12;
    constexpr size_t Near = 16;
    std::vector<const Bot*> fitting;  // the weakest first, as in Bots()
    for (const Bot& bot : Bots())
        if (bot.social.level() <= call.player.base_data().level() + LevelsAbove) fitting.push_back(&bot);
    // The weakest stand first, so cutting the front keeps the 16 strongest that fit: of 40, the
    // first 24 go. This must happen before the shuffle, which destroys that order.
    if (fitting.size() > Near) fitting.erase(fitting.begin(), fitting.end() - Near);
    std::ranges::shuffle(fitting, Random());
    // A negative max_num becomes 0 before the cast, which would turn it into a huge number.
    const auto most = static_cast<size_t>(std::clamp(request.max_num(), 0, 20));
    for (size_t i = 0; i < std::min(most, fitting.size()); ++i)
        answer.add_target_player_data_list()->set_vobid(fitting[i]->social.vobid());
    return Msg::Success;
}

Msg::ResultCode GetSocialPlayerData(Call& call, const Msg::GetSocialPlayerDataReq& request,
                                    Msg::GetSocialPlayerDataAns& answer) {
    for (const int64_t id : request.target_vobid_list()) {
        const Bot* bot = FindBot(id);
        // Ids that belong to no bot are left out, so the answer can be shorter than the request.
        if (!bot) continue;
        Msg::SocialPlayerData& social = *answer.add_target_player_data_list();
        social = WithGuild(call, bot->social);
        // Depends on the id, so that a bot's last login is equally long ago at each request: id 65
        // gives 65 % 30 = 5 hours.
        social.set_last_login_time(call.now - id % 30 * Hour);
    }
    return Msg::Success;
}

// The player himself, as others see him.
Msg::SocialPlayerData Self(Call& call) {
    return WithGuild(call, Describe(call.player, call.vobId, call.now));
}

Msg::ResultCode GetSocialPlayerDetailData(Call& call, const Msg::GetSocialPlayerDetailDataReq& request,
                                          Msg::GetSocialPlayerDetailDataAns& answer) {
    const Bot* bot = FindBot(request.target_vobid());
    if (!bot && request.target_vobid() != call.vobId) return Msg::InvalidRequest;
    *answer.mutable_target_player_data() = bot ? WithGuild(call, bot->social) : Self(call);
    // The player's own data goes out without a deck.
    if (bot) *answer.mutable_pvp_deck() = bot->deck;
    return Msg::Success;
}

using Followers = google::protobuf::RepeatedPtrField<Msg::SimpleSocialPlayerData>;

bool Has(const Followers& people, int64_t vobId) {
    return std::ranges::find(people, vobId, &Msg::SimpleSocialPlayerData::vobid) != people.end();
}
void Remove(Followers& people, int64_t vobId) {
    // This only moves the entries that stay to the front and returns the rest, which must still be
    // erased. An id that isn't in the list changes nothing.
    const auto gone = std::ranges::remove(people, vobId, &Msg::SimpleSocialPlayerData::vobid);
    people.erase(gone.begin(), gone.end());
}

// Every second bot follows the player back.
Msg::ResultCode FollowPlayer(Call& call, const Msg::FollowPlayerReq& request, Msg::FollowPlayerAns&) {
    const int64_t id = request.target_vobid();
    auto& following = *call.player.mutable_following_people_list();
    auto& followers = *call.player.mutable_follower_list();
    if (!FindBot(id) || Has(following, id)) return Msg::InvalidRequest;
    following.Add()->set_vobid(id);
    // UnfollowPlayer leaves the follower list alone, so a bot that is followed again may still be
    // in it and must not get a second entry.
    if (id % 2 == 0 && !Has(followers, id)) followers.Add()->set_vobid(id);
    return Msg::Success;
}

Msg::ResultCode UnfollowPlayer(Call& call, const Msg::UnfollowPlayerReq& request, Msg::UnfollowPlayerAns&) {
    Remove(*call.player.mutable_following_people_list(), request.target_vobid());
    return Msg::Success;
}

Msg::ResultCode KickFollower(Call& call, const Msg::KickFollowerReq& request, Msg::KickFollowerAns&) {
    Remove(*call.player.mutable_follower_list(), request.target_vobid());
    return Msg::Success;
}

// The arena's ladder, the player on it.
Msg::ResultCode GetGlobalPvpRankList(Call& call, const Msg::GetGlobalPvpRankListReq&,
                                     Msg::GetGlobalPvpRankListAns& answer) {
    std::vector<Msg::SocialPlayerData> ladder{Self(call)};
    for (const Bot& bot : Bots()) ladder.push_back(WithGuild(call, bot.social));
    // Most trophies first. The sort is stable and the player was put in first, so he stands before
    // bots with as many trophies.
    std::ranges::stable_sort(ladder, std::greater(), &Msg::SocialPlayerData::trophy);
    for (size_t i = 0; i < ladder.size(); ++i) {
        // Equals share a rank, and the next one counts everybody before him: 900, 800, 800, 700
        // trophies give the ranks 1, 2, 2, 4.
        const bool isEqual = i > 0 && ladder[i].trophy() == ladder[i - 1].trophy();
        ladder[i].set_global_pvp_rank(isEqual ? ladder[i - 1].global_pvp_rank()
                                              : static_cast<int32_t>(i) + 1);
    }
    answer.mutable_pvp_rank_data_list()->Add(ladder.begin(), ladder.end());
    return Msg::Success;
}

}  // namespace

void AddSocialHandlers(Handlers& handlers) {
    handlers.Add(SelectRandomSocialPlayer);
    handlers.Add(GetSocialPlayerData);
    handlers.Add(GetSocialPlayerDetailData);
    handlers.Add(FollowPlayer);
    handlers.Add(UnfollowPlayer);
    handlers.Add(KickFollower);
    handlers.Add(GetGlobalPvpRankList);
}

}  // namespace game::localserver
