/*
 * Fills the rows of the player lists. SetData stores an id, and RefreshCellView looks the player
 * up anew at each call, so a visible row can be redrawn without being given its data again.
 * PlayerFollowListView lets its base fill the row first and then sets its two buttons, whose taps
 * it passes on as events with the id.
 */
#include "game/social/PlayerListView.h"

#include "data/playerdata/SocialComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "engine/base/Format.h"
#include "framework/widget/ButtonExtension.h"
#include "game/avatar/PlayerInfo.h"
#include "game/avatar/SocialUtility.h"
#include "game/social/Following.h"

namespace game {

void PlayerListView::Awake() {
    // VobId is read at the tap, so one binding stays right when the cell is reused for somebody
    // else.
    BindDelayedTap(*_btnInfo, UiSound::Play_ui_select_c, [this] { ShowPlayer(VobId); });
}

void PlayerListView::RefreshCellView() {
    const auto known = Social().SocialPlayerList.GetData(VobId);
    // Of a player whose data couldn't be fetched, only the id is shown.
    const auto player = known ? known : std::make_shared<SocialPlayerDataShadowEx>();
    _name->SetText(player->Name_Str);
    _guildName->SetText(player->GuildName_Str);
    _guildName->GetObject().SetActive(player->GuildId > 0);
    // This tests `known` because the substitute entry has no real login time to count from.
    _playTime->SetText(known ? SocialUtility::GetElapsedTimeFormat(player->LastLoginTime) : "");
    _playerVobId->SetText(engine::Format("ID:{0}", VobId));
    _trophy->SetText(std::to_string(player->Trophy));
    _level->SetText(std::to_string(player->Level));

    _avatarIcon->SetData(AvatarIconData(player->IconData));
    _avatarIcon->SetIsVisibleExtraIcon(player->IsVip > 0);
    _avatarGuildIcon->GetObject().SetActive(player->GuildId > 0);
    _avatarGuildIcon->SetData(GuildEmblem(player->GuildIconData).Icon());
    _followStateIcon->SetSprite(SocialUtility::GetFollowIcon(Following::With(VobId)));
}

void PlayerFollowListView::Awake() {
    PlayerListView::Awake();
    BindDelayedTap(*_btnFollow, UiSound::Play_ui_select_c, [this] { OnFollow(VobId); });
    BindDelayedTap(*_btnCancel, UiSound::Play_ui_select_c, [this] { OnCancel(VobId); });
}

void PlayerFollowListView::RefreshCellView() {
    PlayerListView::RefreshCellView();
    const bool isFollowing = Social().IsFollowingPlayer(VobId);
    _btnFollow->GetObject().SetActive(!isFollowing);
    // Somebody followed gets neither button where CanCancel is false, as in the list of followers.
    _btnCancel->GetObject().SetActive(isFollowing && CanCancel);
}

}  // namespace game
