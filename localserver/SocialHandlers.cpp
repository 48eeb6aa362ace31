#include <algorithm>
#include <random>

#include "data/protocol/schema/SocialFunction.pb.h"
#include "localserver/Handlers.h"
#include "localserver/World.h"

// What the player hears of others.
namespace game::localserver {
namespace {

// Some of those who are about as far as the player, in any order.
Msg::ResultCode SelectRandomSocialPlayer(Call& call, const Msg::SelectRandomSocialPlayerReq& request,
                                         Msg::SelectRandomSocialPlayerAns& answer) {
    constexpr int32_t LevelsAbove = 12;
    std::vector<const Person*> fitting;
    for (const Person& person : People())
        if (person.social.level() <= call.player.base_data().level() + LevelsAbove)
            fitting.push_back(&person);
    static thread_local std::mt19937 random(static_cast<unsigned>(call.now));
    std::ranges::shuffle(fitting, random);
    const auto most = static_cast<size_t>(std::clamp(request.max_num(), 0, 20));
    for (size_t i = 0; i < std::min(most, fitting.size()); ++i)
        answer.add_target_player_data_list()->set_vobid(fitting[i]->social.vobid());
    return Msg::Success;
}

Msg::ResultCode GetSocialPlayerData(Call& call, const Msg::GetSocialPlayerDataReq& request,
                                    Msg::GetSocialPlayerDataAns& answer) {
    constexpr int64_t Hour = 3'600'000;
    for (const int64_t id : request.target_vobid_list()) {
        const Person* person = FindPerson(id);
        if (!person) continue;
        Msg::SocialPlayerData& social = *answer.add_target_player_data_list();
        social = person->social;
        social.set_last_login_time(call.now - id % 30 * Hour);
    }
    return Msg::Success;
}

}  // namespace

void AddSocialHandlers(Handlers& handlers) {
    handlers.Add(SelectRandomSocialPlayer);
    handlers.Add(GetSocialPlayerData);
}

}  // namespace game::localserver
