/*
 * Gathers the enums, limits and constant tables that SocialUtility and the social screens share.
 * The tables connect enum values with text ids, colours or icon names, and code looks a row up
 * with Find or lists the rows in a menu. A value without a row is simply not found, which
 * SocialUtility uses to leave out pictures and chat posts. A new enum value therefore needs its
 * row here, and a new sort key also needs its case in the sort function.
 */
#pragma once

#include <array>
#include <cstdint>

#include "data/playerdata/SocialComponent.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "engine/base/Math.h"
#include "framework/util/FixedTable.h"

namespace game {

enum class PlayerSortType : int32_t { Trophy = 0, PlayTime = 1, PlayerLevel = 2, PlayerId = 3 };
// The numbers differ from PlayerSortType: PlayerLevel is 1 here but 2 there, so the two can't be
// cast into each other.
enum class GuildMemberSortType : int32_t { Trophy = 0, PlayerLevel = 1 };
// GuildPower has no row in GuildSortTypeList, and SortGuildList gives it the same key for every
// guild, so it leaves the order alone.
enum class GuildSortType : int32_t { GuildTrophy = 0, MemberNum = 1, GigantPoint = 2, GuildPower = 3 };
// GetPlayerRankingTypeIcon tests the range from Trophy to Exp, so a type added after Exp has no
// icon until that test is widened.
enum class PlayerRankingType : int32_t { Trophy = 0, Total = 1, Exp = 2 };

// Who follows whom: the player the other one, the other one the player, or both.
enum class FollowConnection : int32_t { None = 0, FromMe = 1, FromOther = 2, EachOther = 3 };

// How the guild's chat tells what has happened.
struct ChatSystemMessage {
    // Empty rather than null, so a default message can still be read as a string.
    const char* TextId = "";
    engine::Color Color{0, 0, 0, 0};
};

// The limits and names of everything between players. Texts are text ids; menus list a table in its order.
struct SocialDefine {
    // Without a slash at the end, since Picture puts one between this and the name.
    static constexpr const char* AtlasUi = "AtlasUI/social";

    static constexpr int32_t GuildChatChannel = SocialComponent::GuildChatChannel;  // others are global
    // GuildLanguageList puts this beside the ids of real languages, so no language may have the id
    // 100.
    static constexpr int32_t AnyLanguageId = 100;             // a guild in which any language is welcome
    static constexpr int32_t AllLanguageId = 101;             // looks for guilds of all languages
    static constexpr int32_t GigantLevelMax = 12;             // marks of a titan's level
    static constexpr const char* HiddenChatMessage = "****";  // sent in place of a message with a banned word

    static constexpr int32_t RecommndListPlayerNum = 20;
    static constexpr int32_t GuildSearchNumMax = 30;
    // In UTF-8.
    static constexpr int32_t ChatMessageByteMax = 180, GuildNameByteMax = 24, GuildMessageByteMax = 240;

    // The size is fixed at nine: with fewer values the rest would be 0, with more the code doesn't
    // compile.
    static constexpr std::array<int32_t, 9> GuildTrophySelectList{0,     500,   1000,  2500, 5000,
                                                                  10000, 20000, 30000, 50000};
    // A copy, so a change to the trophy steps changes these too.
    static constexpr std::array<int32_t, 9> GigantPointSelectList = GuildTrophySelectList;

    // The same three types have their icons in GetGuildRankingTypeIcon; keep both in step.
    static constexpr FixedTable<Msg::GuildRankType, const char*, 3> GuildRankingTypeName{{
        {Msg::GuildRankType_ByTrophy, "Social_guild_common_04"},
        {Msg::GuildRankType_ByPower, "Social_guild_common_01"},
        {Msg::GuildRankType_ByBossPoint, "Social_guild_common_03"},
    }};
    static constexpr FixedTable<Msg::GuildJoinType, const char*, 3> GuildJoinTypeNameList{{
        {Msg::Opened, "Social_guild_common_09"},
        {Msg::Accepting, "Social_guild_common_10"},
        {Msg::Closed, "Social_guild_common_11"},
    }};
    static constexpr FixedTable<Msg::GuildMemberType, const char*, 4> GuildMemberTypeNameList{{
        {Msg::Member, "Social_guild_common_15"},
        {Msg::SeniorMember, "Social_guild_common_16"},
        {Msg::SubLeader, "Social_guild_common_17"},
        {Msg::Leader, "Social_guild_common_18"},
    }};

    static constexpr FixedTable<PlayerSortType, const char*, 4> PlayerSortTypeList{{
        {PlayerSortType::Trophy, "Social_common_text_11"},
        {PlayerSortType::PlayTime, "Social_common_text_10"},
        {PlayerSortType::PlayerLevel, "Social_common_text_09"},
        {PlayerSortType::PlayerId, "Social_common_text_08"},
    }};
    static constexpr FixedTable<GuildMemberSortType, const char*, 2> GuildMemberSortTypeList{{
        {GuildMemberSortType::Trophy, "Social_common_text_11"},
        {GuildMemberSortType::PlayerLevel, "Social_common_text_09"},
    }};
    static constexpr FixedTable<GuildSortType, const char*, 3> GuildSortTypeList{{
        {GuildSortType::GuildTrophy, "Social_guild_common_04"},
        {GuildSortType::MemberNum, "Social_guild_common_02"},
        {GuildSortType::GigantPoint, "Social_guild_common_03"},
    }};

    // The guild chat's system messages: texts and colours. Posts that players write have none.
    static constexpr engine::Color Plain = engine::Color::White(),
                                   Good = engine::Color::Bytes(0x33, 0xf5, 0xc1),
                                   Bad = engine::Color::Bytes(0xff, 0x00, 0x70);
    // IsShownInChat looks posts up here, so a new type of system message is passed over, and not
    // counted as new, until it has a row.
    static constexpr FixedTable<Msg::PostType, ChatSystemMessage, 14> ChatSystemMsgList{{
        {Msg::UnknownPostType, {}},
        {Msg::PlayerRequestToJoinGuild, {"Social_chat_text_01", Plain}},
        {Msg::PlayerJoinGuild, {"Social_chat_text_02", Good}},
        {Msg::PlayerQuitGuild, {"Social_chat_text_03", Bad}},
        {Msg::PlayerKickedFromGuild, {"Social_chat_text_04", Bad}},
        {Msg::PlayerGuildMemberTypePromoted, {"Social_chat_text_05", Good}},
        {Msg::PlayerGuildMemberTypeDemoted, {"Social_chat_text_06", Bad}},
        {Msg::GuildSettingChanged, {"Social_chat_text_07", Plain}},
        {Msg::PlayerToJoinGuildRequestAllowed, {"Social_chat_text_08", Good}},
        {Msg::PlayerToJoinGuildRequestRejected, {"Social_chat_text_09", Bad}},
        {Msg::GuildMasterIsTransfered, {"Social_text_08", Plain}},
        {Msg::GuildBossIsActived, {"Social_text_09", Plain}},
        {Msg::GuildBossIsKilled, {"Social_text_10", Good}},
        {Msg::GuildBossIsEscaped, {"Social_text_11", Bad}},
    }};
    static constexpr FixedTable<Msg::GlobalChannelType, const char*, 6> GlobalChatChannelList{{
        {Msg::GlobalChannelType_FreeTalk, "Chat_text_03"},
        {Msg::GlobalChannelType_Beginner, "Chat_text_04"},
        {Msg::GlobalChannelType_GuildInviting, "Chat_text_05"},
        {Msg::GlobalChannelType_Japanese, "Chat_text_01"},
        {Msg::GlobalChannelType_English, "Chat_text_02"},
        {Msg::GlobalChannelType_Chinese, "Chat_text_40"},
    }};

    // The states work like bits: FromMe is 1, FromOther is 2, and both together make EachOther, 3.
    static constexpr FixedTable<FollowConnection, const char*, 4> FollowConnectIconList{{
        {FollowConnection::None, "icon_social_followD"},
        {FollowConnection::FromMe, "icon_social_followB"},
        {FollowConnection::FromOther, "icon_social_followC"},
        {FollowConnection::EachOther, "icon_social_followA"},
    }};
};

}  // namespace game
