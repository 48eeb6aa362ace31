#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "data/playerdata/ExtendedRecords.h"
#include "data/protocol/schema/GameData.pb.h"
#include "engine/assets/Assets.h"
#include "game/avatar/SocialDefine.h"

namespace game {

class SocialComponent;

// Sorts players and guilds, writes the texts about them, and counts what is new.
class SocialUtility {
public:
    using PlayerList = std::vector<std::shared_ptr<SocialPlayerDataShadowEx>>;
    using MemberList = std::vector<Msg::GuildMemberInfo>;
    using GuildList = std::vector<Msg::GuildInfo>;

    // Those with equal keys keep their order; a key that isn't in the menu changes nothing.
    static PlayerList SortPlayerList(PlayerList dataList, PlayerSortType type, bool isDesc);
    static MemberList SortGuildMemberList(MemberList dataList, GuildMemberSortType type, bool isDesc);
    static GuildList SortGuildList(GuildList dataList, GuildSortType type, bool isDesc);

    // --- What the player hasn't seen yet ---
    static int32_t GetSocialBadgeCount();  // new followers
    static int32_t GetChatBadgeCount(int32_t channel);
    // Deleted posts of a guild, and those of a newer version of the game, are passed over everywhere.
    static bool IsShownInChat(int32_t postType);

    // --- Pictures; none for what isn't listed ---
    static engine::SpriteRef GetRankingNoIcon(int32_t rank);  // from the fourth on they look alike
    static engine::SpriteRef GetGuildMemberRankingNoIcon(int32_t rank);
    static engine::SpriteRef GetPlayerRankingTypeIcon(PlayerRankingType type);
    static engine::SpriteRef GetGuildRankingTypeIcon(Msg::GuildRankType type);
    static engine::SpriteRef GetChatFrame(bool isLeader);
    static engine::SpriteRef GetFollowIcon(FollowConnection state);
    static std::array<engine::SpriteRef, 2> GetTabIcon(bool isUpper, bool isSide);  // normal and selected

    // --- Texts; times are timestamps ---
    // How long ago that was, in the largest whole unit: "3 hours ago".
    static std::string GetElapsedTimeFormat(int64_t lastPlayTime);
    static std::string GetNextTimeFormat(int64_t nextTime);  // "25:01:01" to go
    // Ids and names of what a guild can speak, the last one being any language.
    static std::vector<std::pair<int32_t, std::string>> GuildLanguageList();
};

SocialComponent& Social();  // the player's followers, guild and chats

// "120", and a word for those who aren't ranked.
std::string ArenaRankText(int32_t rank);
// How many fights in a row were won.
std::string ArenaVictoriesText(int64_t wins);
// The trophies that a fight can bring or cost: "+20/-12", the loss in red.
std::string ArenaTrophiesText(int32_t won, int32_t lost);

}  // namespace game
