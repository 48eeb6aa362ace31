/*
 * Fills the rows of the two leaderboards. SetData stores an entry and draws it through
 * RefreshCellView, which works from the stored members and the current game state, so a row can be
 * redrawn later without being given its data again. The tap handlers are bound once in Awake and
 * read the id at the moment of the tap, so a reused row opens the entry it shows now.
 */
#include "game/social/leaderboard/LeaderBoardRows.h"

#include "data/masterdata/PlayerMstDataManager.h"
#include "data/playerdata/AnswerExtensions.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "engine/base/Format.h"
#include "framework/widget/ButtonExtension.h"
#include "game/avatar/PlayerInfo.h"
#include "game/avatar/SocialUtility.h"
#include "game/social/Following.h"
#include "game/social/GuildInfo.h"

namespace game {

void LeaderBoardPlayerListView::Awake() {
    BindTap(*_btnInfo, [this] { ShowPlayer(_player.vobid()); });
}

void LeaderBoardPlayerListView::SetData(Msg::SocialPlayerData player, int32_t rank, PlayerRankingType type) {
    _player = std::move(player);
    _rank = rank;
    _rankingType = type;
    RefreshCellView();
}

void LeaderBoardPlayerListView::RefreshCellView() {
    _icon->SetData(AvatarIconData(_player.icon_data()));
    _icon->SetIsVisibleExtraIcon(_player.is_vip() > 0);
    _level->SetText(std::to_string(_player.level()));
    _rankNo->SetText(std::to_string(_rank));
    _rankIcon->SetSprite(SocialUtility::GetRankingNoIcon(_rank));
    _rankTypeIcon->SetSprite(SocialUtility::GetPlayerRankingTypeIcon(_rankingType));
    _point->SetText(std::to_string(_player.trophy()));
    _name->SetText(_player.name());
    _guild->SetText(_player.guild_name());
    // Set in both directions, because the row may have shown a player without a guild before.
    _guild->GetObject().SetActive(!_player.guild_name().empty());

    // The player's own row can't be tapped and has no follow icon. Both are set at each redraw,
    // since a reused row may have belonged to someone else.
    const bool isSelf = _player.vobid() == PlayerManager::Player()->VobId;
    _btnInfo->SetInteractable(!isSelf);
    _friendIcon->GetObject().SetActive(!isSelf);
    // The follow state is looked up at each redraw and not stored, so redrawing the visible rows
    // is enough to show a change.
    if (!isSelf) _friendIcon->SetSprite(SocialUtility::GetFollowIcon(Following::With(_player.vobid())));
}

void LeaderBoardGuildListView::Awake() {
    BindTap(*_btnInfo, [this] { ShowGuild(_guildData.guild_id()); });
}

void LeaderBoardGuildListView::SetData(Msg::GuildInfo guild, int32_t rank, Msg::GuildRankType type) {
    _guildData = std::move(guild);
    _rank = rank;
    _rankType = type;
    RefreshCellView();
}

void LeaderBoardGuildListView::RefreshCellView() {
    _icon->SetData(GuildEmblem(_guildData.icon_data()).Icon());
    _name->SetText(_guildData.name());
    // 12 members with a maximum of 30 are shown as 12/30.
    _memberNum->SetText(engine::Format("{0}/{1}", _guildData.member_num(), GameRules().GuildMemberMax));
    _rankNo->SetText(std::to_string(_rank));
    _rankIcon->SetSprite(SocialUtility::GetRankingNoIcon(_rank));
    _rankTypeIcon->SetSprite(SocialUtility::GetGuildRankingTypeIcon(_rankType));
    _rankPointType->SetTextId(SocialDefine::GuildRankingTypeName[_rankType]);
    // DialogLeaderBoard ranks the guilds by the same function, so guilds that share a rank also
    // show the same points.
    _point->SetText(std::to_string(GuildInfoExtensions::GetRankPoint(_guildData, _rankType)));
}

}  // namespace game
