#pragma once

#include <deque>
#include <map>
#include <ranges>
#include <string>
#include <utility>
#include <vector>

#include "data/playerdata/MessageMap.h"
#include "data/playerdata/PlayerComponent.h"
#include "data/playerdata/SocialPlayerList.h"
#include "engine/objects/Routine.h"

namespace Msg {
class ChatData;
class GuildBossBattleLog;
class UpdateChatMessageToPlayerNotify;
}  // namespace Msg

namespace game {

// The player among others: whom they follow and are followed by, their guild with its posts and its titan,
// fights in the arena, the global chat; and what of all this the player has seen.
class SocialComponent : public PlayerComponent {
public:
    // --- Other players ---
    PlayerSocialPropertiesShadow SocialProperties;
    SocialPlayerDataShadowListEx SocialPlayerList;
    BlockedPlayerDataShadowList Blocklist;
    std::deque<NotificationShadow> NotificationList;  // grows until the next login
    int64_t LastSawNotitificationTime = 0;

    bool IsFollowerPlayer(int64_t vobId) const;
    bool IsFollowingPlayer(int64_t vobId) const;
    auto GetBlockPlayerIdList() const {
        return Blocklist.AllData() | std::views::filter([](const auto& player) { return !player->Deleted; }) |
               std::views::transform([](const auto& player) { return player->TargetVobid; });
    }

    // Players are known for five minutes; then they should be fetched anew:
    //
    //     co_await social.PreparePlayerData(social.GetNeedToRequestPlayerIdList(ids));
    //     for (const auto& [id, player] : social.GetPlayerDataList(ids)) …
    static constexpr int32_t PlayerRequestNumLimit = 20;  // for one request
    static constexpr int64_t NeedToUpdatePlayerIntervalTime = 300'000;
    std::vector<int64_t> GetNeedToRequestPlayerIdList(const std::vector<int64_t>& checkIdList) const;
    // Ends early, with a dialog, when the server refuses.
    engine::Routine PreparePlayerData(std::vector<int64_t> ids);
    // One entry for each id, in the order of the ids; with none for a player who isn't known.
    std::vector<std::pair<int64_t, std::shared_ptr<SocialPlayerDataShadowEx>>> GetPlayerDataList(
        const std::vector<int64_t>& idList) const;

    // The followers whom the player has seen; all others count as new.
    std::vector<int64_t> LastFollowerIdList;
    void UpdateLastFollowerIdList();
    int32_t GetAddFollowerCount() const;

    // --- The arena ---
    PvpLogShadowList PvpLogList;
    std::vector<std::shared_ptr<PvpLogShadow>> GetPvpLogList(int32_t size) const;  // the newest first
    std::shared_ptr<PvpLogShadow> GetPvpLog(int32_t logId) const { return PvpLogList.GetData(logId); }

    // --- The guild ---
    PlayerGuildDataShadow GuildData;  // GuildId 0: none
    GuildPostShadowList GuildPostList;
    int32_t LastSawGuildChatPostId = 0;
    int64_t LastWithdrawFromGuildTime = 0;  // set by the dialog for leaving a guild

    bool IsEnableJoinGuild() const;  // some time must pass after leaving one
    std::shared_ptr<GuildPostShadowEx> GetGuildPostData(int32_t postId) const;
    // Without the deleted ones.
    auto GetGuildPostList() const {
        return GuildPostList.AllData() |
               std::views::filter([](const auto& post) { return post->PostType != 0; });
    }

    // --- The guild's titan ---
    PlayerGuildBossInfoShadow GuildBossInfo;
    int32_t GetCurrTitan() const;                 // that the guild can fight now; -1: none
    PlayerGuildBossRewardShadow GuildBossReward;  // BossRewardValue above 0: a reward waits
    MessageMap<Msg::GuildBossBattleLog> GuildBossBattLogCacheList;
    int32_t CurrentGuildBossLogIndex = 0;  // where the next page of the log begins

    // --- The chats ---
    static constexpr int32_t GuildChatChannel = 100;  // all others are channels of the global chat
    using ChatLine = std::shared_ptr<const Msg::ChatData>;
    struct TranslateData {
        bool IsTranslated = false;  // the translation is shown instead of the line
        std::string TranslatedMessage;
    };
    struct ByContent {
        bool operator()(const ChatLine& a, const ChatLine& b) const;
    };

    std::deque<ChatLine> ChatDataList;  // oldest first
    // Equal lines share an entry. Use [] to read, since a line may have no entry yet.
    std::map<ChatLine, TranslateData, ByContent> TranslateChatDataList;
    int64_t LastSawGlobalChatTime = 0;
    int32_t LastSawChatChannel = -1;  // -1: none was ever chosen

    // Drops the oldest lines if there are more than the server keeps.
    const std::deque<ChatLine>& GetChatDisplayList();
    void ForgetChat();
    // Chooses a channel, and takes all that is in it as seen.
    void ChangeChatDefaultChannel(int32_t channel);
    // Shows every line and post as it was written.
    void ResetTranslatedState();

protected:
    void OnReset() override;
    void OnRenew() override;
    void OnHandleMsg(const google::protobuf::Message& sourceMsg) override;
    void OnUpdateDirtyData(const Msg::PlayerData& dataFrom, SyncType syncType,
                           bool isForceUpdateData) override;
    void OnSaveData(SaveDataType dataType, SaveLoadData& data) override;
    void OnLoadData(SaveDataType dataType, const SaveLoadData& data) override;

private:
    // Clears what belongs to the former guild or titan if the data bring another. Says whether they do.
    bool ForgetFormerGuild(const Msg::PlayerData& dataFrom, bool isForceUpdateData);
    void ForgetBoss();
    void UpdateChat(const Msg::UpdateChatMessageToPlayerNotify& update);
};

}  // namespace game
