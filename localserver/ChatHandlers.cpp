/*
 * Runs the global chat and the player's blacklist. The lines live in memory, in LinesOf, and not
 * in the player's data; which channel he reads is stored in his base data. Logging in or changing
 * the channel pushes all its lines to the client, and sending a message pushes only the new one. A
 * channel is filled with the bots' talk when it is first asked for, whichever request does so.
 */
#include <algorithm>
#include <deque>
#include <map>

#include "data/masterdata/PlayerMstDataManager.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "data/protocol/schema/Login.pb.h"
#include "data/protocol/schema/SocialFunction.pb.h"
#include "localserver/Bots.h"
#include "localserver/Guilds.h"
#include "localserver/Handlers.h"
#include "localserver/Sales.h"
#include "localserver/Times.h"

// What people write to each other.
namespace game::localserver {
namespace {

using Channel = std::deque<Msg::ChatData>;

// What the bots have written before the player came.
const std::map<Msg::GlobalChannelType, std::vector<const char*>> Talk{
    {Msg::GlobalChannelType_FreeTalk,
     {"おはよう！今日もがんばろう", "Good morning, everybody!", "早上好！",
      "Did you see the new festival? The door was golden!"}},
    {Msg::GlobalChannelType_Beginner,
     {"Hello, I'm new here. Which hero should I level up first?", "One of each element, and whoever heals.",
      "How do I make the special pieces?",
      "Draw a longer line! From four pieces on, something special stays on the board.", "Thank you!"}},
    {Msg::GlobalChannelType_GuildInviting,
     {"We look for two active members, any level.", "Friendly guild, titan every day, 24/30.",
      "日本語ギルドです。初心者歓迎！"}},
    {Msg::GlobalChannelType_Japanese,
     {"こんばんは！", "アリーナで10連勝できた！", "すごい！どんな編成ですか？", "光2、闇2、回復1です"}},
    {Msg::GlobalChannelType_English,
     {"Hi all!", "My sky port is finally level 10 \\o/", "What do you do with all that wood?",
      "Build, build, build. The forge never has enough of it.",
      "Who else is stuck at the boss of the third area?",
      "Take a water team and save the skills for his last bar. Worked for me after the fifth try."}},
    {Msg::GlobalChannelType_Chinese, {"大家好！", "今天的泰坦打完了吗？", "刚打完，奖励不错"}},
};

// The lines of a chat channel. Each account has channels of its own, in which no other player writes.
Channel& LinesOf(int64_t vobId, Msg::GlobalChannelType type, int64_t now) {
    // The bots' lines are spaced by this, and their times are multiples of it.
    constexpr int64_t BetweenLines = 4 * Minute;
    // Each thread has its own map, so no lock is needed, but an account sees the same lines only
    // while its calls come from the same thread. References into a std::map stay valid when others
    // are added, so callers may keep the result.
    static thread_local std::map<std::pair<int64_t, Msg::GlobalChannelType>, Channel> channels;
    const auto [place, isNew] = channels.try_emplace({vobId, type});
    const auto talk = Talk.find(type);
    // The check for bots also keeps the remainder below from dividing by zero.
    if (!isNew || talk == Talk.end() || Bots().empty()) return place->second;
    const auto count = static_cast<int64_t>(talk->second.size());
    for (int64_t i = 0; i < count; ++i) {
        // Picks writers without chance, so a channel starts with the same ones each time. For a
        // type of value 2 and 40 bots, the lines come from bots 25, 32, 39 and, since 46 wraps
        // around, 6.
        const size_t who = static_cast<size_t>(type * 11 + i * 7 + 3) % Bots().size();
        const Msg::SocialPlayerData& writer = Bots()[who].social;
        Msg::ChatData& line = place->second.emplace_back();
        line.set_channel(type);
        line.set_vobid(writer.vobid());
        line.set_name(writer.name());
        line.set_icon_data(writer.icon_data());
        line.set_is_vip(writer.is_vip() > 0);
        // Puts all lines in the past, oldest first. If now is minute 103 and there are three
        // lines, 103 / 4 gives 25, and the lines get 22, 23 and 24 times 4: minutes 88, 92 and 96.
        line.set_sending_time((now / BetweenLines - count + i) * BetweenLines);
        line.set_message(talk->second[static_cast<size_t>(i)]);
    }
    return place->second;
}

// Sends the client all lines of the player's channel, or only the newest one.
void PushLines(Call& call, bool isFull) {
    const auto type = static_cast<Msg::GlobalChannelType>(call.player.base_data().channel());
    const Channel& lines = LinesOf(call.vobId, type, call.now);
    auto notify = std::make_shared<Msg::UpdateChatMessageToPlayerNotify>();
    notify->set_is_full_update(isFull);
    // An empty channel gives an empty range, as std::prev must not be called on the end of an
    // empty deque.
    notify->mutable_data_list()->Add(isFull || lines.empty() ? lines.begin() : std::prev(lines.end()),
                                     lines.end());
    call.pushes.push_back(std::move(notify));
}

// A player who logs in gets the lines that his channel has.
Msg::ResultCode LoginRequireFullPlayerData(Call& call, const Msg::LoginRequireFullPlayerDataReq&,
                                           Msg::LoginRequireFullPlayerDataAns&) {
    PushLines(call, true);
    const auto& posts = call.player.guild_post_list();
    // Only chat messages count here: a list that holds just other kinds of posts still leads to
    // Greet.
    if (std::ranges::count(posts, Msg::ChatMessage, &Msg::GuildPost::post_type) == 0)
        Greet(call.player, call.now);
    return Msg::Success;
}

Msg::ResultCode SetGlobalChatChannel(Call& call, const Msg::SetGlobalChatChannelReq& request,
                                     Msg::SetGlobalChatChannelAns&) {
    // The number is stored and later cast back to the enum, so unknown values are stopped here.
    if (!Msg::GlobalChannelType_IsValid(request.channel())) return Msg::InvalidRequest;
    // Must come before PushLines, which reads the channel from the player's data.
    call.player.mutable_base_data()->set_channel(request.channel());
    PushLines(call, true);
    return Msg::Success;
}

Msg::ResultCode SendGlobalChatMessage(Call& call, const Msg::SendGlobalChatMessageReq& request,
                                      Msg::SendGlobalChatMessageAns&) {
    // Counts bytes of UTF-8, not characters: 600 bytes hold 600 Latin letters, but only 200 kana.
    constexpr size_t MostBytes = 600;
    if (request.message().size() > MostBytes) return Msg::ChatMessageIsTooLong;
    const auto type = static_cast<Msg::GlobalChannelType>(call.player.base_data().channel());
    Channel& lines = LinesOf(call.vobId, type, call.now);
    Msg::ChatData& line = lines.emplace_back();
    line.set_channel(type);
    line.set_vobid(call.vobId);
    line.set_name(call.player.personal_data().name());
    line.set_icon_data(call.player.personal_data().icon_data());
    line.set_is_vip(HasVip(call.player, call.now));
    line.set_sending_time(call.now);
    line.set_message(request.message());
    // At least one line is kept, whatever the rules say, because PushLines is about to send the
    // newest. The oldest lines go first.
    const auto most = static_cast<size_t>(GameRules().ChatMessageCount);
    while (lines.size() > std::max<size_t>(most, 1)) lines.pop_front();
    PushLines(call, false);
    return Msg::Success;
}

// Can be repeated without harm: blocking adds a player only if he isn't listed yet, and unblocking
// one who isn't listed still succeeds.
Msg::ResultCode BlockPlayer(Call& call, const Msg::BlockPlayerReq& request, Msg::BlockPlayerAns&) {
    auto& blocked = *call.player.mutable_blacklist();
    const auto known =
        std::ranges::find(blocked, request.target_vobid(), &Msg::BlockedPlayerData::target_vobid);
    if (!request.blocked()) {
        if (known != blocked.end()) blocked.erase(known);
    } else if (known == blocked.end()) {
        blocked.Add()->set_target_vobid(request.target_vobid());
    }
    return Msg::Success;
}

}  // namespace

void AddChatHandlers(Handlers& handlers) {
    handlers.Add(LoginRequireFullPlayerData);
    handlers.Add(SetGlobalChatChannel);
    handlers.Add(SendGlobalChatMessage);
    handlers.Add(BlockPlayer);
}

}  // namespace game::localserver
