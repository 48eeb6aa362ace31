/*
 * Holds what the player knows of others and answers questions about follows, guild, titan, arena
 * and chat. OnUpdateDirtyData mirrors the player's own data and fires SocialPlayerDataChanged when
 * something came; OnHandleMsg takes separate messages, such as other players' records, pages of
 * the titan's log and chat lines. What the player has already seen is kept as times and ids, which
 * go through the common save. OnRenew zeroes some of these, so OnLoadData must come after it for
 * the saved values to last.
 */
#include "data/playerdata/SocialComponent.h"

#include <algorithm>
#include <functional>
#include <span>
#include <tuple>

#include "data/masterdata/PlayerMstDataManager.h"
#include "data/playerdata/MirrorUpdate.h"
#include "data/protocol/SaveLoadData.h"
#include "data/protocol/WebApiRequest.h"
#include "data/protocol/WebApiResponseErrorHandler.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "data/protocol/schema/SocialFunction.pb.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/util/Collections.h"

namespace game {

using engine::Routine;

// --- Other players ---------------------------------------------------------------------------------------

bool SocialComponent::IsFollowerPlayer(int64_t vobId) const {
    const auto player = SocialPlayerList.GetData(vobId);
    return player && player->IsFollower;
}
bool SocialComponent::IsFollowingPlayer(int64_t vobId) const {
    const auto player = SocialPlayerList.GetData(vobId);
    return player && player->IsFollowingPerson;
}

std::vector<int64_t> SocialComponent::GetNeedToRequestPlayerIdList(
    const std::vector<int64_t>& checkIdList) const {
    const DateTime now = MsgShadowHelper::GetLocalDateTimeNow();
    // A record must have come from the server and be at most 300,000 ms old; at exactly that age
    // it's still fresh.
    const auto isFresh = [&](int64_t id) {
        const auto player = SocialPlayerList.GetData(id);
        return player && player->IsDataTakenFromServer() &&
               (now - player->LocalDataLastUpdateTime()).milliseconds <= NeedToUpdatePlayerIntervalTime;
    };
    std::vector<int64_t> ids;
    std::ranges::remove_copy_if(checkIdList, std::back_inserter(ids), isFresh);
    return ids;
}

// The ids are taken by value, because the routine runs on after a co_await, when a caller's
// temporary list may be gone.
Routine SocialComponent::PreparePlayerData(std::vector<int64_t> ids) {
    // 45 ids make requests of 20, 20 and 5, one after another. An error gives up the batches still
    // to come, so callers may find players missing.
    for (size_t first = 0; first < ids.size(); first += PlayerRequestNumLimit) {
        Msg::GetSocialPlayerDataReq message;
        for (const int64_t id : std::span(ids).subspan(first) | std::views::take(PlayerRequestNumLimit))
            message.add_target_vobid_list(id);
        const auto request = WebApiRequest<Msg::GetSocialPlayerDataAns>::Request(std::move(message));
        co_await request->Ended();
        if (request->IsError) {
            WebApiResponseErrorHandler::HandleSimpleError(request->Result);
            co_return;
        }
    }
}

std::vector<std::pair<int64_t, std::shared_ptr<SocialPlayerDataShadowEx>>> SocialComponent::GetPlayerDataList(
    const std::vector<int64_t>& idList) const {
    std::vector<std::pair<int64_t, std::shared_ptr<SocialPlayerDataShadowEx>>> players;
    // Repeats are dropped: 7, 7, 9 give two pairs. An unknown id keeps its pair with a null
    // player, which callers must test for.
    for (const int64_t id : LinqExtension::Distinct(idList, std::identity()))
        players.emplace_back(id, SocialPlayerList.GetData(id));
    return players;
}

void SocialComponent::UpdateLastFollowerIdList() {
    LastFollowerIdList.clear();
    for (const auto& player : SocialPlayerList.AllData())
        if (!player->GetDeleted() && player->IsFollower) LastFollowerIdList.push_back(player->Vobid);
}

int32_t SocialComponent::GetAddFollowerCount() const {
    // Compares ids, not sizes: with 1 and 2 seen and 2 and 3 following now, one is new though both
    // lists hold two.
    return static_cast<int32_t>(std::ranges::count_if(SocialPlayerList.AllData(), [&](const auto& player) {
        return !player->GetDeleted() && player->IsFollower &&
               std::ranges::find(LastFollowerIdList, player->Vobid) == LastFollowerIdList.end();
    }));
}

// --- The guild's titan -----------------------------------------------------------------------------------

int32_t SocialComponent::GetCurrTitan() const {
    const int64_t now = DateTimeUtil::GetNowTimestamp();
    // The first and last moments both count, and a KillTime of 1 or more ends the fight early.
    const bool isHere = GuildBossInfo.BossId > 0 && GuildBossInfo.StartTime <= now &&
                        now <= GuildBossInfo.EndTime && GuildBossInfo.KillTime < 1;
    return isHere ? static_cast<int32_t>(GuildBossInfo.BossId) : -1;
}

// --- The arena -------------------------------------------------------------------------------------------

std::vector<std::shared_ptr<PvpLogShadow>> SocialComponent::GetPvpLogList(int32_t size) const {
    // Fights may share a LogTime, and a plain map would keep just one of them. Those with equal
    // times stay in the order of PvpLogList.
    std::multimap<int64_t, std::shared_ptr<PvpLogShadow>, std::greater<>> byTime;
    for (const auto& log : PvpLogList.AllData()) byTime.emplace(log->LogTime, log);
    std::vector<std::shared_ptr<PvpLogShadow>> newest;
    std::ranges::copy(byTime | std::views::values | std::views::take(std::max(0, size)),
                      std::back_inserter(newest));
    return newest;
}

// --- The guild -------------------------------------------------------------------------------------------

bool SocialComponent::IsEnableJoinGuild() const {
    const PlayerSystemConst& rules = GameRules();
    // Hours become milliseconds to match the timestamps: 24 give 86,400,000. A
    // LastWithdrawFromGuildTime of 0 puts the end of the wait far in the past, so it holds nobody
    // back.
    const int64_t interval = TimeSpan::FromHours(rules.GuildCreationIntervalTime).milliseconds;
    return rules.IsReleaseGuild && DateTimeUtil::GetNowTimestamp() >= LastWithdrawFromGuildTime + interval;
}

std::shared_ptr<GuildPostShadowEx> SocialComponent::GetGuildPostData(int32_t postId) const {
    return Extended<GuildPostShadowEx>(GuildPostList.GetData(postId));
}

// --- The chats -------------------------------------------------------------------------------------------

bool SocialComponent::ByContent::operator()(const ChatLine& a, const ChatLine& b) const {
    // Lines are ordered by what they say, not by pointer, so an equal line in another object finds
    // the same translation. A field left out here would let lines that differ only in it share
    // one. The strings are bound by reference, which holds while a and b keep their messages
    // alive.
    const auto content = [](const Msg::ChatData& line) {
        return std::tuple<int64_t, int64_t, int32_t, int64_t, bool, const std::string&, const std::string&>(
            line.sending_time(), line.vobid(), line.channel(), line.icon_data(), line.is_vip(), line.name(),
            line.message());
    };
    return content(*a) < content(*b);
}

const std::deque<SocialComponent::ChatLine>& SocialComponent::GetChatDisplayList() {
    const int32_t kept = GameRules().ChatMessageCount;
    // UpdateChat adds lines without a limit, so they are trimmed here, on reading. A negative
    // count becomes 0 first, since the cast would turn it into a huge size and nothing would be
    // dropped.
    const auto limit = static_cast<size_t>(std::max(0, kept));
    // The translation goes before its line, because front() is the key to find it by.
    for (; ChatDataList.size() > limit; ChatDataList.pop_front())
        TranslateChatDataList.erase(ChatDataList.front());
    return ChatDataList;
}

void SocialComponent::ForgetChat() {
    ChatDataList.clear();
    TranslateChatDataList.clear();
}

void SocialComponent::ChangeChatDefaultChannel(int32_t channel) {
    LastSawChatChannel = channel;
    // The guild chat is marked by post id, the global chat by time. All global channels share that
    // one time, taken from the last line whatever its channel.
    if (channel == GuildChatChannel) {
        const auto& posts = GuildPostList.AllData();
        LastSawGuildChatPostId = posts.empty() ? 0 : posts.back()->PostId;
    } else {
        LastSawGlobalChatTime = ChatDataList.empty() ? 0 : ChatDataList.back()->sending_time();
    }
}

void SocialComponent::ResetTranslatedState() {
    for (const auto& record : GuildPostList.AllData()) {
        const auto post = Extended<GuildPostShadowEx>(record);
        post->IsTranslatedMessage = false;
        post->TranslatedMessage.clear();
    }
    for (auto& [line, translation] : TranslateChatDataList) translation = {};
}

void SocialComponent::UpdateChat(const Msg::UpdateChatMessageToPlayerNotify& update) {
    if (update.is_full_update()) ForgetChat();
    for (const Msg::ChatData& line : update.data_list()) {
        // The line is copied, since the update belongs to the caller; the list and the
        // translations then share that copy.
        ChatDataList.push_back(std::make_shared<const Msg::ChatData>(line));
        TranslateChatDataList.try_emplace(ChatDataList.back());
    }
    // What was written before the player came isn't new.
    if (LastSawGlobalChatTime == 0 && !ChatDataList.empty())
        LastSawGlobalChatTime = ChatDataList.back()->sending_time();
    GameEvent::Trigger(GameEventType::ChatDataChanged);
}

// --- The session's calls ---------------------------------------------------------------------------------

void SocialComponent::OnReset() {
    SocialPlayerList.Reset();
    ForgetChat();
    OnRenew();
}

// Keeps the other players, since pages show them without asking for them again, and the chat, which may have
// come already.
void SocialComponent::OnRenew() {
    SocialPlayerList.ForgetFollows();
    SocialProperties.Reset();
    Blocklist.Reset();
    NotificationList.clear();
    LastSawNotitificationTime = 0;
    PvpLogList.Reset();
    GuildData.Reset();
    GuildPostList.Reset();
    LastSawGuildChatPostId = 0;
    GuildBossReward.Reset();
    ForgetBoss();
    // At 0, the next UpdateChat takes the lines so far as seen, unless OnLoadData has put a saved
    // time back by then.
    LastSawGlobalChatTime = 0;
}

void SocialComponent::OnHandleMsg(const google::protobuf::Message& sourceMsg) {
    if (const auto* players = dynamic_cast<const Msg::GetSocialPlayerDataAns*>(&sourceMsg)) {
        SocialPlayerList.UpdateSocialPlayerDirtyData(players->target_player_data_list());
    } else if (const auto* log = dynamic_cast<const Msg::GetGuildBossBattleLogAns*>(&sourceMsg)) {
        // A failed answer leaves the index where it was, so the same page can be asked for again.
        if (log->result() != Msg::Success) return;
        for (const Msg::GuildBossBattleLog& entry : log->log_list())
            GuildBossBattLogCacheList.Put(entry.log_id(), entry);
        CurrentGuildBossLogIndex = log->next_log_start_index();
    } else if (const auto* chat = dynamic_cast<const Msg::UpdateChatMessageToPlayerNotify*>(&sourceMsg)) {
        UpdateChat(*chat);
    }
}

void SocialComponent::OnUpdateDirtyData(const Msg::PlayerData& dataFrom, SyncType syncType,
                                        bool isForceUpdateData) {
    if (!SyncTypeChecker::IsMatched(SyncType::ServerTrust, syncType)) return;
    const MirrorUpdate update{syncType, isForceUpdateData};

    bool isChanged = SocialPlayerList.UpdateFollowingPeopleList(dataFrom.following_people_list());
    // The right side of |= runs even after a change was found; with || the later parts would then
    // be skipped.
    isChanged |= SocialPlayerList.UpdateFollowerList(dataFrom.follower_list());
    // Must run before GuildData and GuildBossInfo are updated: it compares their old ids with the
    // new ones, and its resets would wipe what had just arrived.
    isChanged |= ForgetFormerGuild(dataFrom, isForceUpdateData);
    isChanged |= update(GuildData, dataFrom.guild_data());
    isChanged |= update(SocialProperties, dataFrom.social_properties());
    isChanged |= update(GuildBossInfo, dataFrom.guild_boss_info());
    isChanged |= update(GuildBossReward, dataFrom.guild_boss_reward());

    // The server names the newest first.
    const auto& notifications = dataFrom.notification_list();
    // Walking backwards keeps the newest at the back: C, B, A from the server are appended as A,
    // B, C.
    for (auto data = notifications.rbegin(); data != notifications.rend(); ++data)
        NotificationList.emplace_back().CopyFrom(*data);

    update(Blocklist, dataFrom.blacklist());
    update(PvpLogList, dataFrom.pvp_log_list());
    update(GuildPostList, dataFrom.guild_post_list());
    isChanged |= !notifications.empty() || !dataFrom.blacklist().empty() ||
                 !dataFrom.pvp_log_list().empty() || !dataFrom.guild_post_list().empty();

    if (isChanged) GameEvent::Trigger(GameEventType::SocialPlayerDataChanged);
}

bool SocialComponent::ForgetFormerGuild(const Msg::PlayerData& dataFrom, bool isForceUpdateData) {
    const Msg::PlayerGuildBossInfo& boss = dataFrom.guild_boss_info();
    if (isForceUpdateData || dataFrom.guild_data().dirty_flag() > 0) {
        // A forced update without guild data reads as guild 0, so it clears a former guild as
        // well.
        if (GuildData.GuildId == dataFrom.guild_data().guild_id()) return false;
        GuildData.Reset();
        GuildPostList.Reset();
    } else if (boss.dirty_flag() <= 0 || boss.boss_id() == GuildBossInfo.BossId) {
        // Without new guild data, the titan decides. A different one clears the titan's state and
        // log, while the guild and its posts stay. An absent titan record has no dirty_flag and so
        // changes nothing.
        return false;
    }
    ForgetBoss();
    return true;
}

void SocialComponent::ForgetBoss() {
    GuildBossInfo.Reset();
    // The cached log and the index of its next page go together: an index kept alone would skip
    // the first pages of the new titan's log.
    GuildBossBattLogCacheList.clear();
    CurrentGuildBossLogIndex = 0;
}

void SocialComponent::OnSaveData(SaveDataType dataType, SaveLoadData& data) {
    if (dataType != SaveDataType::Common) return;
    data.LastSawNotificationTime = LastSawNotitificationTime;
    data.LastSawChatPostId = LastSawGuildChatPostId;
    data.LastSawGlobalChatTime = LastSawGlobalChatTime;
    data.LastSawChatChannel = LastSawChatChannel;
    data.LastFollowerIdList = LastFollowerIdList;
    data.LastWithdrawFromGuildTime = LastWithdrawFromGuildTime;
}

void SocialComponent::OnLoadData(SaveDataType dataType, const SaveLoadData& data) {
    if (dataType != SaveDataType::Common) return;
    LastSawNotitificationTime = data.LastSawNotificationTime;
    LastSawGuildChatPostId = data.LastSawChatPostId;
    LastSawGlobalChatTime = data.LastSawGlobalChatTime;
    LastSawChatChannel = data.LastSawChatChannel;
    // A save without this list leaves the present one in place; emptying it would make every
    // follower count as new.
    if (data.LastFollowerIdList) LastFollowerIdList = *data.LastFollowerIdList;
    LastWithdrawFromGuildTime = data.LastWithdrawFromGuildTime;
}

}  // namespace game
