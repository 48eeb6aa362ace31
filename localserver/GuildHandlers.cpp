/*
 * Lets the player look for, found, join and leave guilds, and lets members manage them and chat.
 * The player's own guild comes from OwnGuild, the others from WorldGuilds and FindGuild, and the
 * remaining members are played by bots. Functions that use call.guild directly do so only after
 * OwnGuild has been called for the same request, and this order has to be kept. The chat is more
 * than a display: its notices are also the memory of who has asked to join, was refused or was
 * removed, and AddJoinRequests, AddNewMembers and ReplyGuildPost decide by them.
 */
#include <algorithm>

#include "data/masterdata/PlayerMstDataManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/Login.pb.h"
#include "engine/base/FromText.h"
#include "localserver/Chance.h"
#include "localserver/Guilds.h"
#include "localserver/Sales.h"
#include "localserver/Titan.h"

// Looking for guilds, joining and leaving them, and what their members may do.
namespace game::localserver {
namespace {

constexpr int64_t FirstFoundedId = 1'000'000;  // guilds that a player has founded have ids from here on

// The pointer leads into the guild's own list, so changes through it change the member. It is of
// no use any more once that member is erased.
Msg::GuildMemberInfo* FindMember(Guild& guild, int64_t vobId) {
    auto& members = *guild.mutable_member_info_list();
    const auto found = std::ranges::find(members, vobId, &Msg::GuildMemberInfo::vobid);
    return found == members.end() ? nullptr : &*found;
}

// The member, if the player has a higher rank; otherwise none.
Msg::GuildMemberInfo* FindSubordinate(Call& call, int64_t vobId) {
    Guild& guild = OwnGuild(call);
    const Msg::GuildMemberInfo* self = FindMember(guild, call.vobId);
    Msg::GuildMemberInfo* target = FindMember(guild, vobId);
    // The rank has to be strictly higher, so members of equal rank can't act on each other and
    // nobody can act on himself. A result that isn't null also proves that the player is a member,
    // which callers rely on when they look him up again without a check.
    return self && target && self->member_type() > target->member_type() ? target : nullptr;
}

// All guilds, the player's own one as it is now.
std::vector<Msg::GuildInfo> AllGuilds(Call& call) {
    std::vector<Msg::GuildInfo> all;
    // The own guild comes first, which matters for ties in GetGlobalGuildRankList. If it is one of
    // the world's guilds, the world's entry is left out below, so that it isn't listed twice.
    const Guild& own = OwnGuild(call);
    if (own.guild_id() > 0) all.push_back(own.guild_info());
    for (const Guild& guild : WorldGuilds())
        if (guild.guild_id() != own.guild_id()) all.push_back(guild.guild_info());
    return all;
}

// Adds a notice to the guild's chat, about a member or about somebody who wants to become one.
void Tell(Call& call, Msg::PostType type, int64_t vobId, const std::string& name) {
    Msg::GuildPost& post = AddGuildPost(call.player, type, call.now);
    post.set_target_vobid(vobId);
    post.set_target_name(name);
}
// Reads the member's id and name, so it has to be called before the member is erased.
void Tell(Call& call, Msg::PostType type, const Msg::GuildMemberInfo& member) {
    Tell(call, type, member.vobid(), member.name());
}

// Compares names exactly, so a difference in upper and lower case makes another name. SearchGuild,
// in contrast, ignores case.
bool IsNameTaken(const std::string& name) {
    return std::ranges::any_of(WorldGuilds(),
                               [&](const Guild& guild) { return guild.guild_info().name() == name; });
}

// Doesn't look at the limit of members. Both callers check it beforehand.
void AddMember(Call& call, const Bot& bot) {
    Msg::GuildMemberInfo& member = *call.guild.add_member_info_list() = AsMember(bot.social, Msg::Member);
    member.set_join_time(call.now);
}

// The newest notice about somebody in the guild's chat, or none.
Msg::GuildPost* FindLastNotice(Msg::PlayerData& player, int64_t vobId) {
    // New posts are at the end of the list, so the search starts there. Posts of the type
    // UnknownPostType are passed over, which is how a request that has been dealt with stops
    // counting.
    auto& posts = *player.mutable_guild_post_list();
    const auto last = std::find_if(posts.rbegin(), posts.rend(), [vobId](const Msg::GuildPost& post) {
        return post.target_vobid() == vobId && post.post_type() != Msg::UnknownPostType;
    });
    return last == posts.rend() ? nullptr : &*last;
}

// The bots that could join the player's guild.
std::vector<const Bot*> BotsWithoutGuild(Call& call) {
    Guild& own = OwnGuild(call);
    std::vector<const Bot*> free;
    // A bot's own record isn't changed when it joins the player's guild and goes on to say that it
    // has none. So the list of members has to be checked as well.
    for (const Bot& bot : Bots())
        if (bot.social.guild_id() == 0 && !FindMember(own, bot.social.vobid())) free.push_back(&bot);
    return free;
}

// Bots without a guild ask to join the player's guild, if it takes requests.
void AddJoinRequests(Call& call) {
    // Has to run after the guild's join type has been set, since it does nothing for any other
    // type.
    if (OwnGuild(call).guild_info().join_type() != Msg::Accepting) return;
    for (const Bot* bot : BotsWithoutGuild(call)) {
        const int64_t vobId = bot->social.vobid();
        const Msg::GuildPost* last = FindLastNotice(call.player, vobId);
        // A bot whose request is still open doesn't ask again. One that was refused or removed has
        // a newer notice of another type and may ask again.
        if (last && last->post_type() == Msg::PlayerRequestToJoinGuild) continue;
        Tell(call, Msg::PlayerRequestToJoinGuild, vobId, bot->social.name());
        // The post carries a copy of the bot's data, with a login time of now. The bot itself
        // isn't changed.
        Msg::SocialPlayerData asking = bot->social;
        asking.set_last_login_time(call.now);
        // The last post is the one that Tell has just added.
        call.player.mutable_guild_post_list()->rbegin()->set_s_param(asking.SerializeAsString());
    }
}

// Bots without a guild join the player's guild at once, if it is open to all. Those whom the leader has
// refused or removed don't.
void AddNewMembers(Call& call, const google::protobuf::Message&, const google::protobuf::Message&) {
    // Applies only to guilds founded by a player, not to those of the world that he has joined.
    if (call.player.guild_data().guild_id() < FirstFoundedId) return;
    const Msg::GuildInfo& guild = OwnGuild(call).guild_info();
    if (guild.join_type() != Msg::Opened) return;
    for (const Bot* bot : BotsWithoutGuild(call)) {
        // Checked for each bot anew, since each one that joins takes a place.
        if (call.guild.member_info_list_size() >= GameRules().GuildMemberMax) return;
        if (bot->social.trophy() < guild.required_trophy()) continue;
        // Only the newest notice counts. A bot that was removed stays away as long as that is the
        // last thing the chat says about it, and SetGuild forgets it along with the rest of the
        // chat.
        Msg::GuildPost* last = FindLastNotice(call.player, bot->social.vobid());
        const int32_t type = last ? last->post_type() : Msg::UnknownPostType;
        if (type == Msg::PlayerKickedFromGuild || type == Msg::PlayerToJoinGuildRequestRejected) continue;
        // A request from before the guild was opened needs no reply any more.
        if (type == Msg::PlayerRequestToJoinGuild) last->set_post_type(Msg::UnknownPostType);
        // From now on the bot is in the list of members, so BotsWithoutGuild no longer returns it.
        AddMember(call, *bot);
        Tell(call, Msg::PlayerJoinGuild, bot->social.vobid(), bot->social.name());
    }
}

// Makes this the player's guild, with an empty chat. The id 0 stands for no guild.
void SetGuild(Call& call, int64_t guildId, const std::string& name) {
    call.player.mutable_guild_data()->set_guild_id(guildId);
    call.player.mutable_guild_data()->set_guild_name(name);
    // This post isn't shown. It only carries on the numbers of the posts, so that those that follow are new
    // to the client.
    AddGuildPost(call.player, Msg::UnknownPostType, call.now).set_post_time(0);
    auto& posts = *call.player.mutable_guild_post_list();
    // Keeps only the post just added: with five old posts there are now six, and the first five
    // go. The list has at least this one post, so the count can't be negative.
    posts.DeleteSubrange(0, posts.size() - 1);
}

// The notice tells the two ways in apart: joining at once, or having a request accepted.
void AdmitPlayer(Call& call, const Msg::GuildInfo& guild, Msg::PostType notice) {
    SetGuild(call, guild.guild_id(), guild.name());
    // OwnGuild has to be called after SetGuild, so that it goes by the new guild. The result of
    // FindMember isn't checked: this relies on the player being among that guild's members.
    Msg::GuildMemberInfo& self = *FindMember(OwnGuild(call), call.vobId);
    self.set_member_type(Msg::Member);
    Tell(call, notice, self);
    Greet(call.player, call.now);
}

// --- Lists and details -----------------------------------------------------------------------------------

Msg::ResultCode GetGuildDetailInfo(Call& call, const Msg::GetGuildDetailInfoReq& request,
                                   Msg::GetGuildDetailInfoAns& answer) {
    const Guild& own = OwnGuild(call);
    // The id 0 asks for the player's own guild. That one is always answered from his own state,
    // even if the world has a guild with the same id. Without a guild, the request goes to
    // FindGuild like any other.
    const bool isOwn =
        own.guild_id() > 0 && (request.guild_id() == own.guild_id() || request.guild_id() == 0);
    const Guild* guild = isOwn ? &own : FindGuild(request.guild_id());
    if (!guild) return Msg::GuildIsNotExist;
    answer.set_guild_id(guild->guild_id());
    *answer.mutable_guild_info() = guild->guild_info();
    *answer.mutable_member_info_list() = guild->member_info_list();
    return Msg::Success;
}

Msg::ResultCode GetRandomGuild(Call& call, const Msg::GetRandomGuildReq& request,
                               Msg::GetRandomGuildAns& answer) {
    std::vector<Msg::GuildInfo> all = AllGuilds(call);
    std::ranges::shuffle(all, Random());
    // A negative number would turn into a huge size, so it is raised to 0. The smaller of the two
    // sizes is taken because resize would otherwise fill up with empty guilds: asking for 20 of 12
    // brings 12.
    all.resize(std::min(all.size(), static_cast<size_t>(std::max(request.num(), 0))));
    answer.mutable_guild_info_list()->Add(all.begin(), all.end());
    return Msg::Success;
}

// The parameter is an unsigned char because tolower isn't defined for negative values, which a
// plain char may have. It works byte by byte, so letters that take several bytes in UTF-8 don't
// match across cases.
std::string Lower(std::string text) {
    std::ranges::transform(text, text.begin(), [](unsigned char c) { return std::tolower(c); });
    return text;
}

Msg::ResultCode SearchGuild(Call& call, const Msg::SearchGuildReq& request, Msg::SearchGuildAns& answer) {
    // An empty keyword is found in every name, so then only the other conditions decide.
    const std::string keyword = Lower(std::string(engine::Trimmed(request.by_name_keyword())));
    for (const Msg::GuildInfo& guild : AllGuilds(call)) {
        const bool speaks = request.app_language() == Msg::AllLanguage ||
                            guild.language() == request.app_language() ||
                            guild.language() == Msg::UnknownAppLanguage;  // any language is welcome
        // Asking for open guilds leaves out only the closed ones. Those that take requests are
        // still listed.
        const bool isOpen = request.join_type() != Msg::Opened || guild.join_type() != Msg::Closed;
        // The trophies in the request are a lower bound for what a guild demands. They aren't
        // compared with the player's own.
        if (speaks && isOpen && guild.required_trophy() >= request.required_trophy() &&
            Lower(guild.name()).find(keyword) != std::string::npos)
            *answer.add_guild_info_list() = guild;
    }
    return Msg::Success;
}

Msg::ResultCode GetGlobalGuildRankList(Call& call, const Msg::GetGlobalGuildRankListReq& request,
                                       Msg::GetGlobalGuildRankListAns& answer) {
    // Used both for sorting and for the player's own value, so that the two can't differ. Rank
    // types other than power and boss points go by trophies.
    const auto value = [type = request.rank_type()](const Msg::GuildInfo& guild) {
        return type == Msg::GuildRankType_ByPower       ? guild.power()
               : type == Msg::GuildRankType_ByBossPoint ? guild.boss_point()
                                                        : guild.trophy();
    };
    std::vector<Msg::GuildInfo> all = AllGuilds(call);
    // The sort is stable and AllGuilds puts the player's guild first, so among guilds of equal
    // value his own gets the best rank.
    std::ranges::stable_sort(all, std::greater(), value);
    answer.mutable_guild_info_list()->Add(all.begin(), all.end());
    const auto own = std::ranges::find(all, OwnGuild(call).guild_id(), &Msg::GuildInfo::guild_id);
    // Without a guild the player still gets the list, only without a rank of his own.
    if (own == all.end()) return Msg::Success;
    // Positions count from 0 and ranks from 1, so the guild at position 2 has rank 3.
    answer.set_my_guild_rank(static_cast<int32_t>(own - all.begin()) + 1);
    answer.set_my_guild_value(value(*own));
    return Msg::Success;
}

// --- Coming and going ------------------------------------------------------------------------------------

Msg::ResultCode CreateGuild(Call& call, const Msg::CreateGuildReq& request, Msg::CreateGuildAns&) {
    if (call.player.guild_data().guild_id() > 0) return Msg::PlayerAlreadyInAnotherGuild;
    if (request.name().empty()) return Msg::InvalidRequest;
    if (IsNameTaken(request.name())) return Msg::GuildNameIsDuplicated;
    // The seconds of the current time, cut to nine digits, make the id. At 1,700,000,000,000
    // milliseconds they are 1,700,000,000, of which 700,000,000 remain, and the id is 701,000,000.
    // The highest possible id is 1,000,999,999, which still fits into 32 bits.
    SetGuild(call, FirstFoundedId + call.now / 1000 % 1'000'000'000, request.name());
    // Fetched only after SetGuild, so that these settings go to the new guild.
    Msg::GuildInfo& info = *OwnGuild(call).mutable_guild_info();
    info.set_description(request.description());
    // The symbol takes the lower 16 bits and the pattern those above: symbol 3 and pattern 2 give
    // 3 + 2 * 65536 = 131075. A symbol of 65536 or more would run into the pattern.
    // UpdateGuildSetting packs them in the same way.
    info.set_icon_data(request.symbol() | request.pattern() << 16);
    info.set_join_type(request.join_type());
    info.set_required_trophy(request.required_trophy());
    info.set_language(request.language());
    info.set_create_time(call.now);
    AddJoinRequests(call);
    return Msg::Success;
}

// A guild of the type Accepting answers later, in SyncPlayerData. Until then the player's guild record names
// it, with the time at which he asked.
Msg::ResultCode JoinGuild(Call& call, const Msg::JoinGuildReq& request, Msg::JoinGuildAns&) {
    const Guild* guild = FindGuild(request.guild_id());
    // A closed guild is reported as if it didn't exist.
    if (!guild || guild->guild_info().join_type() == Msg::Closed) return Msg::GuildIsNotExist;
    if (call.player.guild_data().guild_id() > 0) return Msg::PlayerAlreadyInAnotherGuild;
    if (guild->member_info_list_size() >= GameRules().GuildMemberMax) return Msg::GuildMemberAreFull;
    if (call.player.social_properties().trophy() < guild->guild_info().required_trophy())
        return Msg::PlayerTrophyIsNotEnoughForJoinGuild;
    if (guild->guild_info().join_type() == Msg::Accepting) {
        // Only the guild info gets the id. The player's guild id stays 0, so he still counts as
        // having no guild and may ask another one, which replaces this request.
        Msg::GuildInfo& asked = *OwnGuild(call).mutable_guild_info();
        asked.set_guild_id(guild->guild_id());
        asked.set_create_time(call.now);
    } else {
        AdmitPlayer(call, guild->guild_info(), Msg::PlayerJoinGuild);
    }
    return Msg::Success;
}

// Sent by the client every half a minute. A guild that the player has asked to join accepts him then.
Msg::ResultCode SyncPlayerData(Call& call, const Msg::SyncPlayerDataReq&, Msg::SyncPlayerDataAns&) {
    constexpr int64_t Consideration = 5'000;  // milliseconds
    const Guild& own = OwnGuild(call);
    // A guild id of 0 together with an id in the guild info is the mark that JoinGuild leaves for
    // an open request. Once the player is admitted his guild id is no longer 0, so this can't
    // happen twice.
    const Guild* asked = own.guild_id() == 0 ? FindGuild(own.guild_info().guild_id()) : nullptr;
    // If the client asks 2 seconds after the request, nothing happens yet, and the player is
    // admitted when it asks again half a minute later.
    if (asked && call.now - own.guild_info().create_time() >= Consideration)
        AdmitPlayer(call, asked->guild_info(), Msg::PlayerToJoinGuildRequestAllowed);
    return Msg::Success;
}

void Leave(Call& call) {
    // Done while the player's record still names the guild, since SetGuild then replaces it with
    // none and clears the chat.
    LeaveTitan(call);
    SetGuild(call, 0, "");
}

Msg::ResultCode QuitGuild(Call& call, const Msg::QuitGuildReq&, Msg::QuitGuildAns&) {
    const Msg::GuildMemberInfo* self = FindMember(OwnGuild(call), call.vobId);
    if (!self) return Msg::PlayerIsNotJoinAnyGuildYet;
    // A leader has to hand over the guild with TransferGuildMaster first, or disband it once he is
    // alone.
    if (self->member_type() == Msg::Leader) return Msg::YouCanNotQuitGuildBecauseYouAreMaster;
    Leave(call);
    return Msg::Success;
}

Msg::ResultCode DisbandGuild(Call& call, const Msg::DisbandGuildReq&, Msg::DisbandGuildAns&) {
    Guild& guild = OwnGuild(call);
    const Msg::GuildMemberInfo* self = FindMember(guild, call.vobId);
    // Only a leader who is the last member can disband the guild, so the others have to be removed
    // before.
    if (!self || self->member_type() != Msg::Leader || guild.member_info_list_size() > 1)
        return Msg::YouHaveNoAuthorizationToDoIt;
    Leave(call);
    return Msg::Success;
}

// --- What members may do ---------------------------------------------------------------------------------

Msg::ResultCode KickGuildMember(Call& call, const Msg::KickGuildMemberReq& request,
                                Msg::KickGuildMemberAns&) {
    // Any higher rank is enough here. The player needn't be the leader.
    const Msg::GuildMemberInfo* target = FindSubordinate(call, request.target_vobid());
    if (!target) return Msg::YouHaveNoAuthorizationToDoIt;
    // The notice comes first because target points to the member that is erased below. It also
    // keeps a removed bot from coming back through AddNewMembers.
    Tell(call, Msg::PlayerKickedFromGuild, *target);
    auto& members = *call.guild.mutable_member_info_list();
    members.erase(std::ranges::find(members, request.target_vobid(), &Msg::GuildMemberInfo::vobid));
    return Msg::Success;
}

Msg::ResultCode ChangeGuildMemberType(Call& call, const Msg::ChangeGuildMemberTypeReq& request,
                                      Msg::ChangeGuildMemberTypeAns&) {
    Msg::GuildMemberInfo* target = FindSubordinate(call, request.target_vobid());
    const int32_t type = request.target_new_member_type();
    // Without a target the rank is 0, so that the next condition refuses the request before target
    // is used.
    const int32_t own = target ? FindMember(call.guild, call.vobId)->member_type() : 0;
    // The player has to be at least SubLeader and can't give a rank above his own. Leader can't be
    // given here at all, only through TransferGuildMaster, which keeps the guild at one leader.
    if (own < Msg::SubLeader || type < Msg::Member || type >= Msg::Leader || type > own)
        return Msg::YouHaveNoAuthorizationToDoIt;
    // Has to be compared before the new rank overwrites the old one.
    const bool isPromoted = type > target->member_type();
    target->set_member_type(type);
    Tell(call, isPromoted ? Msg::PlayerGuildMemberTypePromoted : Msg::PlayerGuildMemberTypeDemoted, *target);
    return Msg::Success;
}

Msg::ResultCode TransferGuildMaster(Call& call, const Msg::TransferGuildMasterReq& request,
                                    Msg::TransferGuildMasterAns&) {
    Msg::GuildMemberInfo* target = FindSubordinate(call, request.target_vobid());
    Msg::GuildMemberInfo* self = FindMember(call.guild, call.vobId);
    // If there is a target, FindSubordinate has found the player too, so self is read only when it
    // isn't null.
    if (!target || self->member_type() != Msg::Leader) return Msg::YouHaveNoAuthorizationToDoIt;
    // Both ranks change together, so that the guild never has two leaders or none between
    // requests.
    target->set_member_type(Msg::Leader);
    self->set_member_type(Msg::SubLeader);
    Tell(call, Msg::GuildMasterIsTransfered, *target);
    return Msg::Success;
}

Msg::ResultCode UpdateGuildSetting(Call& call, const Msg::UpdateGuildSettingReq& request,
                                   Msg::UpdateGuildSettingAns&) {
    Guild& guild = OwnGuild(call);
    const Msg::GuildMemberInfo* self = FindMember(guild, call.vobId);
    if (!self || self->member_type() != Msg::Leader) return Msg::YouHaveNoAuthorizationToDoIt;
    Msg::GuildInfo& info = *guild.mutable_guild_info();
    // The flags tell which fields the client means to change. The others are left alone, even if
    // the request holds empty values for them. The name is checked before anything is written, so
    // a refused request changes nothing.
    if (request.name_changed()) {
        if (request.name().empty()) return Msg::InvalidRequest;
        if (IsNameTaken(request.name())) return Msg::GuildNameIsDuplicated;
        // As in SetGuild, the name is written to the player's guild record and not to the guild
        // info.
        call.player.mutable_guild_data()->set_guild_name(request.name());
    }
    if (request.description_changed()) info.set_description(request.description());
    if (request.other_setting_changed()) {
        info.set_icon_data(request.symbol() | request.pattern() << 16);
        info.set_join_type(request.join_type());
        info.set_required_trophy(request.required_trophy());
        info.set_language(request.language());
    }
    AddGuildPost(call.player, Msg::GuildSettingChanged, call.now);
    // If the guild takes requests from now on, bots ask at once. If it is open instead,
    // AddNewMembers brings them in.
    AddJoinRequests(call);
    return Msg::Success;
}

// --- The guild's chat ------------------------------------------------------------------------------------

Msg::ResultCode SendGuildMessage(Call& call, const Msg::SendGuildMessageReq& request,
                                 Msg::SendGuildMessageAns&) {
    if (call.player.guild_data().guild_id() < 1) return Msg::PlayerIsNotJoinAnyGuildYet;
    Msg::GuildPost& post = AddGuildPost(call.player, Msg::ChatMessage, call.now);
    // Name, icon and VIP state are copied into the post, so it shows them as they were when it was
    // written.
    post.set_poster_vobid(call.vobId);
    post.set_poster_name(call.player.personal_data().name());
    post.set_poster_icon_data(call.player.personal_data().icon_data());
    post.set_poster_is_vip(HasVip(call.player, call.now));
    post.set_s_param(request.message());
    return Msg::Success;
}

// The leader accepts or refuses somebody who has asked to join.
Msg::ResultCode ReplyGuildPost(Call& call, const Msg::ReplyGuildPostReq& request,
                               Msg::ReplyGuildPostAns& answer) {
    Guild& guild = OwnGuild(call);
    const Msg::GuildMemberInfo* self = FindMember(guild, call.vobId);
    if (!self || self->member_type() != Msg::Leader) return Msg::YouHaveNoAuthorizationToDoIt;
    auto& posts = *call.player.mutable_guild_post_list();
    const auto post = std::ranges::find(posts, request.post_id(), &Msg::GuildPost::post_id);
    if (post == posts.end()) return Msg::PostIsNotExist;
    // A request that has been answered has another type by now, so a second reply ends here.
    if (post->post_type() != Msg::PlayerRequestToJoinGuild) return Msg::YouCanNotReplyThisPost;
    const Bot* bot = FindBot(post->target_vobid());
    if (!bot) return Msg::InvalidRequest;
    // The value 1 accepts, and every other value refuses.
    const bool isAccepted = request.i_param() == 1;
    if (isAccepted) {
        // Returns before the post is changed, so the request stays open and can be accepted once
        // there is room.
        if (guild.member_info_list_size() >= GameRules().GuildMemberMax) return Msg::GuildMemberAreFull;
        AddMember(call, *bot);
    }
    // Has to happen before Tell, which adds a post to the same list and may thereby make the
    // iterator invalid.
    post->set_post_type(Msg::UnknownPostType);  // the client doesn't show such posts
    // A refusal is also what AddNewMembers looks for later, so that this bot doesn't simply join
    // when the guild is opened.
    Tell(call, isAccepted ? Msg::PlayerToJoinGuildRequestAllowed : Msg::PlayerToJoinGuildRequestRejected,
         bot->social.vobid(), bot->social.name());
    answer.set_post_id(request.post_id());
    answer.set_i_param(request.i_param());
    return Msg::Success;
}

}  // namespace

void AddGuildHandlers(Handlers& handlers) {
    handlers.Add(GetGuildDetailInfo);
    handlers.Add(GetRandomGuild);
    handlers.Add(GetGlobalGuildRankList);
    handlers.Add(SearchGuild);
    handlers.Add(CreateGuild);
    handlers.Add(JoinGuild);
    handlers.Add(SyncPlayerData);
    handlers.Add(QuitGuild);
    handlers.Add(DisbandGuild);
    handlers.Add(KickGuildMember);
    handlers.Add(ChangeGuildMemberType);
    handlers.Add(TransferGuildMaster);
    handlers.Add(UpdateGuildSetting);
    handlers.Add(SendGuildMessage);
    handlers.Add(ReplyGuildPost);
    // AddNewMembers takes messages of any type, so it isn't tied to one request as the handlers
    // above are.
    handlers.AddFollowUp(AddNewMembers);
}

}  // namespace game::localserver
