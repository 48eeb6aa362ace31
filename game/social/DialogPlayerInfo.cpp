/*
 * Fills another player's card with up to three server requests, one after the other: his basic
 * data if they aren't known yet, his details, and his guild if he has one. No widget is written
 * until all needed requests have succeeded, so after a refusal Setup returns false and
 * FetchedDialog closes the dialog unseen. SetPlayerId has to run before Setup, because the
 * requests and the texts use _vobId. The three follow buttons send their requests through
 * Following and close the dialog on success.
 */
#include "game/social/DialogPlayerInfo.h"

#include <algorithm>

#include "data/masterdata/PlayerMstDataManager.h"
#include "data/playerdata/SocialComponent.h"
#include "data/protocol/AskServer.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "engine/base/Format.h"
#include "framework/shared/StringExtension.h"
#include "framework/widget/ButtonExtension.h"
#include "game/avatar/SocialUtility.h"
#include "game/social/Following.h"

namespace game {

using engine::Routine;

void DialogPlayerInfo::Init() {
    FetchedDialog::Init();
    // The three functions of Following share one signature, so a plain function pointer is enough.
    // _vobId is read at the tap, not here, so Init may run before SetPlayerId.
    const auto bind = [this](CustomButton& button, Routine (*change)(int64_t, std::function<void()>)) {
        button.SetBtnEvent(
            [this, change](engine::Button&) { StartRoutine(change(_vobId, Guard([this] { Close(); }))); },
            UiSound::Play_ui_select_a);
    };
    bind(*_btnFollowing, Following::Follow);
    bind(*_btnFollowingCancel, Following::Unfollow);
    bind(*_btnFollowReject, Following::Reject);
}

engine::RoutineOf<bool> DialogPlayerInfo::Setup() {
    SocialComponent& social = Social();
    // Of some followers only the id is known. Their data have to be fetched first.
    const auto known = social.SocialPlayerList.GetData(_vobId);
    // An entry can exist without server data, so finding one isn't enough.
    if (!known || !known->IsDataTakenFromServer()) {
        Msg::GetSocialPlayerDataReq message;
        message.add_target_vobid_list(_vobId);
        // The answer is tested but not read: the data are taken from SocialPlayerList further
        // down.
        if (!co_await AskServer<Msg::GetSocialPlayerDataAns>(message)) co_return false;
    }

    Msg::GetSocialPlayerDetailDataReq message;
    message.set_target_vobid(_vobId);
    const auto detail = co_await AskServer<Msg::GetSocialPlayerDetailDataAns>(message);
    if (!detail) co_return false;
    // This refers into `detail`, which the routine keeps alive during the next request.
    const Msg::SocialPlayerData& person = detail->target_player_data();

    std::shared_ptr<const Msg::GetGuildDetailInfoAns> guild;
    // Without a guild, `guild` stays null, and both guild panels are hidden below.
    if (person.guild_id() > 0) {
        Msg::GetGuildDetailInfoReq guildMessage;
        guildMessage.set_guild_id(person.guild_id());
        guild = co_await AskServer<Msg::GetGuildDetailInfoAns>(guildMessage);
        if (!guild) co_return false;
    }
    // Looked up again, since the first request may have added the entry.
    const auto player = social.SocialPlayerList.GetData(_vobId);
    if (!player) co_return false;

    const Msg::PvpDeckData& deck = detail->pvp_deck();
    const Msg::PvpCharaData* charas[] = {&deck.chara1(), &deck.chara2(), &deck.chara3(), &deck.chara4(),
                                         &deck.chara5()};
    // `charas` has five entries, so the list may hold at most five icons. A slot whose master_id
    // isn't positive gets null.
    for (int i = 0; i < _charaIconList.Count(); ++i)
        _charaIconList[i]->SetData(charas[i]->master_id() > 0 ? charas[i] : nullptr);
    ShowPerson(*player);
    _playerListGuildParam->SetActive(guild != nullptr);
    _guildInfoParam->SetActive(guild != nullptr);
    if (guild) ShowGuild(person, *guild);
    co_return true;
}

void DialogPlayerInfo::ShowPerson(const SocialPlayerDataShadowEx& player) {
    _icon->SetData(AvatarIconData(player.IconData));
    _icon->SetIsVisibleExtraIcon(player.IsVip > 0);
    _iconFollowState->SetSprite(SocialUtility::GetFollowIcon(Following::With(_vobId)));
    _playerName->SetText(player.Name_Str);
    _playTime->SetText(SocialUtility::GetElapsedTimeFormat(player.LastLoginTime));
    _playerId->SetText(engine::Format("ID:{0}", _vobId));
    _trophy->SetText(std::to_string(player.Trophy));
    _level->SetText(std::to_string(player.Level));
    _guildIcon->SetData(GuildEmblem(player.GuildIconData).Icon());

    // Rejecting depends on IsFollower alone, so this button can appear beside either of the next
    // two, of which exactly one is active.
    _btnFollowReject->GetObject().SetActive(player.IsFollower);
    _btnFollowing->GetObject().SetActive(!player.IsFollowingPerson);
    _btnFollowingCancel->GetObject().SetActive(player.IsFollowingPerson);
}

void DialogPlayerInfo::ShowGuild(const Msg::SocialPlayerData& person,
                                 const Msg::GetGuildDetailInfoAns& guild) {
    // The role is known from the guild's member list, not from `person`. If he isn't listed there,
    // the role text is empty.
    const auto member = std::ranges::find(guild.member_info_list(), _vobId, &Msg::GuildMemberInfo::vobid);
    const char* role =
        member == guild.member_info_list().end()
            ? nullptr
            : SocialDefine::GuildMemberTypeNameList[static_cast<Msg::GuildMemberType>(member->member_type())];
    _guildRoleName->SetText(role ? Localize(role) : "");
    _playerGuildName->SetText(person.guild_name());
    _guildName->SetText(person.guild_name());
    const Msg::GuildInfo& info = guild.guild_info();
    _guildComment->SetText(info.description().empty() ? Localize("Social_text_03") : info.description());
    // With 12 members and a limit of 30 this shows "12/30".
    _guildMember->SetText(engine::Format("{0}/{1}", info.member_num(), GameRules().GuildMemberMax));
    _guildPower->SetText(std::to_string(info.trophy()));
}

}  // namespace game
