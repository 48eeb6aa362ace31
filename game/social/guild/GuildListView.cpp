/*
 * Fills the two kinds of guild rows, the full one for lists and the narrow one with the members
 * online. Both keep just the guild's id, which the tap handler reads at the moment of the tap, so
 * a row that is filled again opens its new guild.
 */
#include "game/social/guild/GuildListView.h"

#include "data/masterdata/PlayerMstDataManager.h"
#include "data/playerdata/Icons.h"
#include "engine/base/Format.h"
#include "framework/shared/StringExtension.h"
#include "framework/widget/ButtonExtension.h"
#include "game/avatar/SocialUtility.h"
#include "game/social/GuildInfo.h"

namespace game {

void GuildListView::Awake() {
    BindDelayedTap(*_btnInfo, [this] { ShowGuild(guildId_); });
}

void GuildListView::SetGuildInfo(const Msg::GuildInfo& guild, GuildSortType sortType) {
    guildId_ = guild.guild_id();
    _guildIcon->SetData(GuildEmblem(guild.icon_data()).Icon());
    _guildName->SetText(guild.name());
    _memberNum->SetText(engine::Format("{0}/{1}", guild.member_num(), GameRules().GuildMemberMax));

    const bool isTitan = sortType == GuildSortType::GigantPoint;
    // Any order other than GigantPoint is shown as trophies. Title, icon and number all follow
    // isTitan and so always belong together.
    const GuildSortType shown = isTitan ? GuildSortType::GigantPoint : GuildSortType::GuildTrophy;
    _paramTitle->SetText(Localize(SocialDefine::GuildSortTypeList[shown]));
    _paramIcon->SetSprite(SocialUtility::GetGuildRankingTypeIcon(isTitan ? Msg::GuildRankType_ByBossPoint
                                                                         : Msg::GuildRankType_ByTrophy));
    _paramNum->SetText(std::to_string(isTitan ? guild.boss_point() : guild.trophy()));
}

void GuildListSimpleView::Awake() {
    BindDelayedTap(*_btnInfo, [this] { ShowGuild(guildId_); });
}

void GuildListSimpleView::SetGuildInfo(const Msg::GuildInfo& guild, int32_t onlineMemberCount) {
    guildId_ = guild.guild_id();
    _guildIcon->SetData(GuildEmblem(guild.icon_data()).Icon());
    _guildName->SetText(guild.name());
    _trophy->SetText(std::to_string(guild.trophy()));
    // Here the second number is the guild's present size, not the limit as in GuildListView: 12 of
    // 30 members online gives 12/30.
    _onlineMemberNum->SetText(engine::Format("{0}/{1}", onlineMemberCount, guild.member_num()));
}

}  // namespace game
