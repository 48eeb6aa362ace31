/*
 * Shows one guild member and decides which actions the player may take on him. SetMemberInfo()
 * stores the member for the tap handlers and hides the rank badge, so SetRankNo() has to be called
 * after it.
 */
#include "game/social/guild/GuildMemberListView.h"

#include "data/playerdata/Icons.h"
#include "data/playerdata/SocialComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "framework/shared/StringExtension.h"
#include "game/avatar/PlayerInfo.h"
#include "game/avatar/SocialUtility.h"

namespace game {

void GuildMemberListView::Awake() {
    _btnInfo->SetBtnEvent([this](engine::Button&) { ShowPlayer(member_.vobid()); },
                          UiSound::Play_ui_select_a);
    BindDelayedTap(*_btnSetting, [this] { OnSetting(member_); });
    BindDelayedTap(*_btnDismiss, [this] { OnDismiss(member_); });
}

void GuildMemberListView::SetMemberInfo(int64_t guildId, const Msg::GuildMemberInfo& member,
                                        const std::optional<Msg::GuildMemberInfo>& appointer) {
    member_ = member;
    _rankingIcon->GetObject().SetActive(false);
    _name->SetText(member.name());
    const char* type =
        SocialDefine::GuildMemberTypeNameList[static_cast<Msg::GuildMemberType>(member.member_type())];
    _memberType->SetText(type ? Localize(type) : "");
    _trophy->SetText(std::to_string(member.trophy()));
    _level->SetText(std::to_string(member.level()));
    _icon->SetData(AvatarIconData(member.icon_data()));
    _icon->SetIsVisibleExtraIcon(member.is_vip());

    const Player& player = *PlayerManager::Player();
    // The player can't open, dismiss or promote himself from his own row.
    const bool isOther = member.vobid() != player.VobId;
    const bool isMate = isOther && guildId == player.SocialAttr->GuildData.GuildId;
    // The appointer must stand strictly higher, so two members of equal rank can't dismiss each
    // other. Without an appointer, neither rank test restricts the buttons.
    const bool isAbove = !appointer || appointer->member_type() > member.member_type();
    const bool isChief = !appointer || appointer->member_type() >= Msg::SubLeader;
    _btnInfo->SetInteractable(isOther);
    _btnDismiss->GetObject().SetActive(isMate && isAbove);
    // Changing a rank takes at least a SubLeader, while dismissing only takes a higher rank than
    // the member's.
    _btnSetting->GetObject().SetActive(isMate && isAbove && isChief);
}

void GuildMemberListView::SetRankNo(int32_t rank) {
    const engine::SpriteRef badge = SocialUtility::GetGuildMemberRankingNoIcon(rank);
    // A rank without a badge hides the icon.
    _rankingIcon->GetObject().SetActive(badge != nullptr);
    _rankingIcon->SetSprite(badge);
}

}  // namespace game
