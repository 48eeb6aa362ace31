/*
 * Turns social data into what the screens need: sorted lists, badge counts, sprites and localized
 * texts. It keeps no state of its own; the counts read the player's SocialComponent, and the two
 * time formats compare a timestamp with the present. Sorting goes through SortByKey, with a key
 * function for each kind of list, and sprites from the social atlas go through Picture.
 */
#include "game/avatar/SocialUtility.h"

#include <algorithm>
#include <functional>

#include "data/masterdata/TextMstDataManager.h"
#include "data/playerdata/SocialComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "engine/base/Format.h"
#include "engine/render/Sprite.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/StringExtension.h"

namespace game {

// Needs a loaded player: neither the player nor its SocialAttr is tested for null.
SocialComponent& Social() { return *PlayerManager::Player()->SocialAttr; }

std::string ArenaRankText(int32_t rank) {
    return rank < 1 ? Localize("Arena_text_33") : std::to_string(rank);
}
std::string ArenaVictoriesText(int64_t wins) {
    return wins == 1 ? Localize("PvP_text_51") : Localize("PvP_text_52", wins);
}
// Pass the loss without a sign, because the minus is part of the format: -12 would read --12.
std::string ArenaTrophiesText(int32_t won, int32_t lost) {
    return engine::Format("+{0}/<color=#ff0000ff>-{1}</color>", won, lost);
}

namespace {

// Takes the list by value and returns it, so the caller's list changes only if it was moved in.
// The sort is stable in both directions; reversing an ascending list would turn equal elements
// round.
template <class List, class Key>
List SortByKey(List list, bool isDesc, Key key) {
    if (isDesc) {
        std::ranges::stable_sort(list, std::greater(), key);
    } else {
        std::ranges::stable_sort(list, std::less(), key);
    }
    return list;
}

// An empty name gives no sprite; null isn't allowed, since the first character is read.
engine::SpriteRef Picture(const char* name) {
    return *name ? engine::LoadSprite(engine::Format("{0}/{1}", SocialDefine::AtlasUi, name)) : nullptr;
}

}  // namespace

// --- Order -----------------------------------------------------------------------------------------------

SocialUtility::PlayerList SocialUtility::SortPlayerList(PlayerList dataList, PlayerSortType type,
                                                        bool isDesc) {
    return SortByKey(std::move(dataList), isDesc, [type](const auto& player) -> int64_t {
        switch (type) {
            case PlayerSortType::Trophy:
                return player->Trophy;
            case PlayerSortType::PlayTime:
                // PlayTime means the last login, so descending order puts the latest first.
                return player->LastLoginTime;
            case PlayerSortType::PlayerLevel:
                return player->Level;
            case PlayerSortType::PlayerId:
                return player->Vobid;
        }
        // One key for everyone, so the stable sort leaves the order alone.
        return 0;
    });
}

SocialUtility::MemberList SocialUtility::SortGuildMemberList(MemberList dataList, GuildMemberSortType type,
                                                             bool isDesc) {
    return SortByKey(std::move(dataList), isDesc, [type](const Msg::GuildMemberInfo& member) -> int64_t {
        switch (type) {
            case GuildMemberSortType::Trophy:
                return member.trophy();
            case GuildMemberSortType::PlayerLevel:
                return member.level();
        }
        return 0;
    });
}

SocialUtility::GuildList SocialUtility::SortGuildList(GuildList dataList, GuildSortType type, bool isDesc) {
    return SortByKey(std::move(dataList), isDesc, [type](const Msg::GuildInfo& guild) -> int64_t {
        switch (type) {
            case GuildSortType::GuildTrophy:
                return guild.trophy();
            case GuildSortType::MemberNum:
                return guild.member_num();
            case GuildSortType::GigantPoint:
                return guild.required_trophy();  // not the titan's points, despite the type's name
            case GuildSortType::GuildPower:
                break;
        }
        return 0;
    });
}

// --- What is new -----------------------------------------------------------------------------------------

int32_t SocialUtility::GetSocialBadgeCount() { return Social().GetAddFollowerCount(); }

// Guild posts are new by their id, global lines by their sending time, both strictly after the
// last one seen. For global chat the channel's number plays no further part: the count covers
// whatever the display list holds, without lines from blocked players.
int32_t SocialUtility::GetChatBadgeCount(int32_t channel) {
    SocialComponent& social = Social();
    if (channel == SocialDefine::GuildChatChannel)
        return static_cast<int32_t>(std::ranges::count_if(social.GetGuildPostList(), [&](const auto& post) {
            return post->PostId > social.LastSawGuildChatPostId && IsShownInChat(post->PostType);
        }));
    std::vector<int64_t> blocked;
    for (const int64_t id : social.GetBlockPlayerIdList()) blocked.push_back(id);
    return static_cast<int32_t>(std::ranges::count_if(social.GetChatDisplayList(), [&](const auto& line) {
        // The time is compared first, so the blocked list is searched just for newer lines.
        return line->sending_time() > social.LastSawGlobalChatTime &&
               std::ranges::find(blocked, line->vobid()) == blocked.end();
    }));
}

bool SocialUtility::IsShownInChat(int32_t postType) {
    const auto type = static_cast<Msg::PostType>(postType);
    // UnknownPostType has a row in the table and must be ruled out before the lookup; ChatMessage
    // has none and must be let in by name.
    return type != Msg::UnknownPostType &&
           (type == Msg::ChatMessage || SocialDefine::ChatSystemMsgList.Find(type));
}

// --- Pictures --------------------------------------------------------------------------------------------

engine::SpriteRef SocialUtility::GetRankingNoIcon(int32_t rank) {
    constexpr FixedTable<int32_t, const char*, 3> First{{
        {1, "icon_social_bg_globalRank1st"},
        {2, "icon_social_bg_globalRank2nd"},
        {3, "icon_social_bg_globalRank3rd"},
    }};
    // Find gives a pointer to the row's value, or null when there is no row.
    const char* const* name = First.Find(rank);
    // Whatever isn't 1, 2 or 3 gets the fourth picture, 0 and negative ranks included.
    return Picture(name ? *name : "icon_social_bg_globalRank4th");
}

engine::SpriteRef SocialUtility::GetGuildMemberRankingNoIcon(int32_t rank) {
    constexpr FixedTable<int32_t, const char*, 3> Names{{
        {1, "icon_social_MemberRankIcon1st"},
        {2, "icon_social_MemberRankIcon2nd"},
        {3, "icon_social_MemberRankIcon3rd"},
    }};
    const char* const* name = Names.Find(rank);
    // Unlike in the global ranking, a rank of 4 has no picture.
    return name ? Picture(*name) : nullptr;
}

engine::SpriteRef SocialUtility::GetPlayerRankingTypeIcon(PlayerRankingType type) {
    return type >= PlayerRankingType::Trophy && type <= PlayerRankingType::Exp ? Picture("icon_ranking")
                                                                               : nullptr;
}

engine::SpriteRef SocialUtility::GetGuildRankingTypeIcon(Msg::GuildRankType type) {
    constexpr FixedTable<Msg::GuildRankType, const char*, 3> Names{{
        {Msg::GuildRankType_ByTrophy, "icon_social_GuildTrophy"},
        {Msg::GuildRankType_ByPower, "icon_social_Guildpower"},
        {Msg::GuildRankType_ByBossPoint, "icon_social_GigantPower"},
    }};
    const char* const* name = Names.Find(type);
    return name ? Picture(*name) : nullptr;
}

engine::SpriteRef SocialUtility::GetChatFrame(bool isLeader) {
    return Picture(isLeader ? "social_bg_chatMaster" : "social_bg_chatMember");
}

engine::SpriteRef SocialUtility::GetFollowIcon(FollowConnection state) {
    const char* const* name = SocialDefine::FollowConnectIconList.Find(state);
    return name ? Picture(*name) : nullptr;
}

std::array<engine::SpriteRef, 2> SocialUtility::GetTabIcon(bool isUpper, bool isSide) {
    const std::string name = engine::Format("AtlasUI/common/common_tab_{0}_{1}", isUpper ? "upper" : "downer",
                                            isSide ? "side" : "center");
    return {engine::LoadSprite(name), engine::LoadSprite(name + "_selected")};
}

// --- Texts -----------------------------------------------------------------------------------------------

std::string SocialUtility::GetElapsedTimeFormat(int64_t lastPlayTime) {
    const int64_t elapsed = DateTimeUtil::GetNowTimestamp() - lastPlayTime;
    // Lengths in milliseconds, from long to short, because the loop stops at the first that fits:
    // 7,500,000 is less than a day and gives 7,500,000 / 3,600,000 = 2 hours.
    const struct {
        int64_t length;
        const char* textId;
    } units[] = {{86'400'000, "Time_day"}, {3'600'000, "Time_hour"}, {60'000, "Time_minute"}};
    // The unit's text becomes part of the format, so braces in it would be read as placeholders.
    for (const auto& [length, textId] : units)
        if (elapsed >= length)
            return engine::Format("{0}" + Localize(textId), elapsed / length) + Localize("Time_ago");
    // Below a minute, and also for a time in the future, where elapsed is negative.
    return Localize("Time_just");
}

std::string SocialUtility::GetNextTimeFormat(int64_t nextTime) {
    // Milliseconds become whole seconds, rounded down, and a time that has passed counts as 0.
    const int64_t seconds = std::max<int64_t>((nextTime - DateTimeUtil::GetNowTimestamp()) / 1000, 0);
    // The hours aren't wrapped at 24: 90,061 seconds are 25 hours, 1 minute and 1 second.
    return engine::Format("{0:D2}:{1:D2}:{2:D2}", seconds / 3600, seconds / 60 % 60, seconds % 60);
}

std::vector<std::pair<int32_t, std::string>> SocialUtility::GuildLanguageList() {
    std::vector<std::pair<int32_t, std::string>> list;
    for (const LanguageData& language : TextMstDataManager::Instance()->LanguageList())
        list.emplace_back(language.Id, language.Name);
    list.emplace_back(SocialDefine::AnyLanguageId, Localize("Social_guild_text_66"));
    return list;
}

}  // namespace game
