/*
 * Fills the footers below the two rankings from two sources. The ranks, and for a guild also its
 * points and details, come from the fetched ranking data; names and the player's own values come
 * from the local player data, so they can be shown even when a request has failed.
 */
#include "game/social/leaderboard/OwnRanks.h"

#include "data/masterdata/PlayerMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/SocialComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "engine/base/Format.h"
#include "game/avatar/SocialUtility.h"

namespace game {

void PlayerRanking::Show(const PlayerRankListData& ranks, PlayerRankingType type) {
    const Player& player = *PlayerManager::Player();
    const BaseAttrComponent& base = *player.BaseAttr;
    const std::string& guild = player.SocialAttr->GuildData.GuildName_Str;
    RankNo->SetText(ranks.MyRankNo < 1 ? "-" : std::to_string(ranks.MyRankNo));
    Name->SetText(base.PersonalData.Name_Str);
    GuildName->SetText(guild);
    GuildName->GetObject().SetActive(!guild.empty());
    PlayerLevel->SetText(std::to_string(base.BaseData.Level));
    // The local trophy count, which can be newer than the cached ranking above it.
    Point->SetText(std::to_string(player.SocialAttr->SocialProperties.Trophy));
    RankTypeIcon->SetSprite(SocialUtility::GetPlayerRankingTypeIcon(type));

    AvatarIconData icon;
    icon.SetData(base.Avatar(), base.Background(), base.Pin(), AvatarIconData::AvatarType::Player);
    Icon->SetData(icon);
    Icon->SetIsVisibleExtraIcon(base.IsVIP());
}

void GuildRanking::Show(const GuildRankListData& ranks, Msg::GuildRankType type) {
    const PlayerGuildDataShadow& guild = Social().GuildData;
    const bool isInGuild = guild.GuildId > 0;
    // All three are needed for a number. When no answer came, MyGuildRankNo is still 99999, but
    // MyGuildPoint is 0, so a dash is shown. Rank 5 with 1200 points shows 5.
    const bool isRanked = isInGuild && ranks.MyGuildRankNo > 0 && ranks.MyGuildPoint > 0;
    RankNo->SetText(isRanked ? std::to_string(ranks.MyGuildRankNo) : "-");
    _guildInfoNode->SetActive(isInGuild);
    GuildName->SetText(guild.GuildName_Str);
    Point->SetText(std::to_string(ranks.MyGuildPoint));
    PointName->SetTextId(SocialDefine::GuildRankingTypeName[type]);
    RankTypeIcon->SetSprite(SocialUtility::GetGuildRankingTypeIcon(type));
    // The details come from a request of their own. A guild_id of 0 means that it brought nothing;
    // the member count and the emblem then keep what they showed before.
    if (!isInGuild || ranks.MyGuildInfo.guild_id() < 1) return;
    GuildMember->SetText(
        engine::Format("{0}/{1}", ranks.MyGuildInfo.member_num(), GameRules().GuildMemberMax));
    Icon->SetData(GuildEmblem(ranks.MyGuildInfo.icon_data()).Icon());
}

}  // namespace game
