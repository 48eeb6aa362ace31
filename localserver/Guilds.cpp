/*
 * Builds a fixed world of guilds from a table and the bots, and lays the player's own guild over
 * it. PlaceInGuilds writes a guild id into the bots; MakeGuilds gathers them by that id, once,
 * when WorldGuilds is first called. The bots must therefore have their guilds before that, and
 * both functions must number the rows of Templates alike. OwnGuild copies the player's guild from
 * this world into call.guild and adds him, and GuildMates and WithGuild build on it. Chat posts
 * live in the player's record instead.
 */
#include "localserver/Guilds.h"

#include <algorithm>

#include "data/protocol/schema/GameEnum.pb.h"
#include "localserver/Inventory.h"
#include "localserver/Titan.h"

namespace game::localserver {
namespace {

// A guild's id is its row's place counted from 1, so Skywardens is 1 and Little Lanterns 7. Moving
// a row changes the id by which a player's record knows the guild. `members` is the number of bots
// wanted; fewer come if the bots run out.
struct GuildTemplate {
    const char* name;
    const char* description;
    int32_t symbol, pattern;
    Msg::GuildJoinType joinType;
    int32_t requiredTrophy;
    size_t members;
};
// New players begin in the first guild.
constexpr GuildTemplate Templates[] = {
    {"Skywardens", "We look after the harbour, and after each other.", 3, 104, Msg::Opened, 0, 10},
    {"Moonriders", "Night shift on the outer islands.", 5, 102, Msg::Opened, 0, 6},
    {"Ember Bakers", "First the bread, then the titan.", 7, 101, Msg::Accepting, 0, 5},
    {"Tidecallers", "", 2, 105, Msg::Opened, 500, 4},
    {"Quiet Corner", "No chat, just puzzles.", 9, 103, Msg::Closed, 0, 4},
    {"Stormbreakers", "Three attacks a day, every day.", 11, 106, Msg::Opened, 1000, 7},
    {"Little Lanterns", "Beginners welcome!", 1, 107, Msg::Opened, 0, 3},
};

// Sums up the members' values. FindBot doesn't know the player, so his party's power is given.
void Sum(Guild& guild, int32_t playersPower) {
    Msg::GuildInfo& info = *guild.mutable_guild_info();
    int32_t trophy = 0, power = 0;
    for (const Msg::GuildMemberInfo& member : guild.member_info_list()) {
        trophy += member.trophy();
        const Bot* bot = FindBot(member.vobid());
        // The list may hold one such member at most, or the player's power would count twice.
        power += bot ? bot->deck.team_power() : playersPower;
        if (member.member_type() != Msg::Leader) continue;
        info.set_leader(member.vobid());
        info.set_leader_name(member.name());
    }
    info.set_member_num(guild.member_info_list_size());
    info.set_trophy(trophy);
    info.set_power(power);
}

// The points that the guild's members have won from titans before the player came.
int32_t FormerTitanPoints(const Guild& guild) {
    constexpr int32_t PerLevel = 150;
    int32_t levels = 0;
    for (const Msg::GuildMemberInfo& member : guild.member_info_list()) levels += member.level();
    // Ten members of level 20 have 200 levels together, which makes 30000 points.
    return levels * PerLevel;
}

// Ranks follow from the order of Bots() alone: the first bot of a guild leads it, the second is
// his deputy, the third and fourth are senior members, and the rest are plain members.
std::vector<Guild> MakeGuilds() {
    std::vector<Guild> guilds;
    for (const GuildTemplate& row : Templates) {
        Guild& guild = guilds.emplace_back();
        // The new entry is already counted, so ids start at 1 and 0 is left to mean no guild.
        guild.set_guild_id(static_cast<int64_t>(guilds.size()));
        for (const Bot& bot : Bots()) {
            if (bot.social.guild_id() != guild.guild_id()) continue;
            const int others = guild.member_info_list_size();
            *guild.add_member_info_list() = AsMember(bot.social, others == 0   ? Msg::Leader
                                                                 : others == 1 ? Msg::SubLeader
                                                                 : others < 4  ? Msg::SeniorMember
                                                                               : Msg::Member);
        }
        Msg::GuildInfo& info = *guild.mutable_guild_info();
        info.set_guild_id(guild.guild_id());
        info.set_name(row.name);
        info.set_description(row.description);
        // The symbol fills the low 16 bits and the pattern those above: 3 and 104 give 104 * 65536
        // + 3 = 6815747. PlaceInGuilds must pack it the same way, as the bots carry the icon too.
        info.set_icon_data(row.symbol | row.pattern << 16);
        info.set_join_type(row.joinType);
        info.set_required_trophy(row.requiredTrophy);
        info.set_language(Msg::UnknownAppLanguage);
        info.set_boss_point(FormerTitanPoints(guild));
        Sum(guild, 0);
    }
    return guilds;
}

}  // namespace

Msg::GuildMemberInfo AsMember(const Msg::SocialPlayerData& social, Msg::GuildMemberType type) {
    Msg::GuildMemberInfo member;
    member.set_vobid(social.vobid());
    member.set_name(social.name());
    member.set_level(social.level());
    member.set_trophy(social.trophy());
    member.set_icon_data(social.icon_data());
    member.set_is_online(social.is_online());
    member.set_member_type(type);
    member.set_is_vip(social.is_vip() > 0);
    return member;
}

// Each guild takes every third bot that is still free, so that all strengths are mixed.
void PlaceInGuilds(std::vector<Bot>& bots) {
    // Bots 0 to 2 stay out. The others line up as 3, 6, 9 and so on, then 4, 7, 10, then 5, 8, 11.
    // With 31 bots or more, the first guild's ten members are 3, 6 and so on up to 30.
    std::vector<Bot*> free;
    for (size_t first : {3u, 4u, 5u})
        for (size_t i = first; i < bots.size(); i += 3) free.push_back(&bots[i]);
    auto next = free.begin();
    int64_t id = 0;
    for (const GuildTemplate& row : Templates) {
        ++id;
        // `next` runs on from guild to guild, so no bot is placed twice. If the line ends early,
        // the later guilds get fewer members or none.
        for (size_t i = 0; i < row.members && next != free.end(); ++i, ++next) {
            Msg::SocialPlayerData& social = (*next)->social;
            social.set_guild_id(id);
            social.set_guild_name(row.name);
            social.set_guild_icon_data(row.symbol | row.pattern << 16);
        }
    }
}

const std::vector<Guild>& WorldGuilds() {
    // Made at the first call and constant from then on, so pointers from FindGuild stay valid.
    static const std::vector<Guild> guilds = MakeGuilds();
    return guilds;
}

const Guild* FindGuild(int64_t guildId) {
    const auto found = std::ranges::find(WorldGuilds(), guildId, &Guild::guild_id);
    return found == WorldGuilds().end() ? nullptr : &*found;
}

// call.guild is loaded from the world only when the player's guild id has changed. What depends on
// the player is worked out anew at each call, while the other members stay as they were left.
Guild& OwnGuild(Call& call) {
    const auto& mine = call.player.guild_data();
    if (call.guild.guild_id() != mine.guild_id()) {
        // A guild that the world doesn't know starts empty, so the player becomes its first member
        // and, by the rule below, its leader. The id is set even then, or the next call would load
        // the guild again and lose its changes.
        const Guild* joined = FindGuild(mine.guild_id());
        call.guild = joined ? *joined : Guild{};
        call.guild.set_guild_id(mine.guild_id());
    }
    if (mine.guild_id() < 1) return call.guild;

    // The player's own entry is written anew, since his level or trophies may have changed.
    auto& members = *call.guild.mutable_member_info_list();
    const auto self = std::ranges::find(members, call.vobId, &Msg::GuildMemberInfo::vobid);
    // From this level on the player is the leader's deputy.
    constexpr int32_t Experienced = 10;
    const int32_t least = members.empty()                                  ? Msg::Leader
                          : call.player.base_data().level() >= Experienced ? Msg::SubLeader
                                                                           : Msg::Member;
    const int32_t own = self == members.end() ? least : self->member_type();
    // This needs enum values that rise with the rank: a rank above `least` is kept, and a plain
    // member who reaches level 10 moves up.
    const auto type = static_cast<Msg::GuildMemberType>(std::max(own, least));
    (self == members.end() ? *members.Add() : *self) =
        AsMember(Describe(call.player, call.vobId, call.now), type);
    Msg::GuildInfo& info = *call.guild.mutable_guild_info();
    info.set_guild_id(mine.guild_id());
    info.set_name(mine.guild_name());
    // The base comes from the world's guild and not from call.guild, or the player's points would
    // be added again at each call. With 30000 from before and 500 of his own, the result stays
    // 30500.
    const Guild* before = FindGuild(mine.guild_id());
    info.set_boss_point((before ? before->guild_info().boss_point() : 0) + TitanPoints(call.player));
    constexpr int32_t FirstParty = 1;  // whose power the player's profile shows
    // Comes last, since the sums must include the player's new entry.
    Sum(call.guild, PowerOf(call.player, FirstParty));
    return call.guild;
}

std::vector<Msg::GuildMemberInfo> GuildMates(Call& call) {
    // OwnGuild has put the player in, so he is taken out of this copy; call.guild keeps him.
    const auto& members = OwnGuild(call).member_info_list();
    std::vector<Msg::GuildMemberInfo> mates(members.begin(), members.end());
    std::erase_if(mates, [&](const Msg::GuildMemberInfo& member) { return member.vobid() == call.vobId; });
    return mates;
}

Msg::SocialPlayerData WithGuild(Call& call, Msg::SocialPlayerData person) {
    const Guild& own = OwnGuild(call);
    if (std::ranges::count(own.member_info_list(), person.vobid(), &Msg::GuildMemberInfo::vobid) > 0) {
        person.set_guild_id(own.guild_id());
        person.set_guild_name(own.guild_info().name());
        person.set_guild_icon_data(own.guild_info().icon_data());
    }
    return person;
}

Msg::GuildPost& AddGuildPost(Msg::PlayerData& player, Msg::PostType type, int64_t now) {
    constexpr int Most = 100;
    auto& posts = *player.mutable_guild_post_list();
    // Ids go on from the newest post, so they keep rising when old posts are dropped.
    const int32_t last = posts.empty() ? 0 : posts.rbegin()->post_id();
    if (!posts.empty()) now = std::max(now, posts.rbegin()->post_time());  // the chat's times never go back
    // Makes room for the new post: of 100 posts the oldest goes, of 130 the oldest 31, and the new
    // one makes it 100 again.
    if (posts.size() >= Most) posts.DeleteSubrange(0, posts.size() - Most + 1);
    Msg::GuildPost& post = *posts.Add();
    post.set_post_id(last + 1);
    post.set_post_type(type);
    post.set_post_time(now);
    return post;
}

void Greet(Msg::PlayerData& player, int64_t now) {
    // Reads the world's guild, not OwnGuild, so the leader is a bot. In a guild outside the table
    // nobody greets.
    const Guild* guild = FindGuild(player.guild_data().guild_id());
    const Bot* leader = guild ? FindBot(guild->guild_info().leader()) : nullptr;
    if (!leader) return;
    Msg::GuildPost& post = AddGuildPost(player, Msg::ChatMessage, now);
    post.set_poster_vobid(leader->social.vobid());
    post.set_poster_name(leader->social.name());
    post.set_poster_icon_data(leader->social.icon_data());
    post.set_poster_is_vip(leader->social.is_vip() > 0);
    post.set_s_param("Welcome among us! Strike the titan whenever you can: every blow counts.");
}

}  // namespace game::localserver
