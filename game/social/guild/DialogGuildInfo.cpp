/*
 * Fetches the details of one guild from the server and shows them with its members and the buttons
 * that suit the player's place in it. SetGuildId() has to come before Setup(), which sends that
 * id, keeps the answer in _guildInfo and passes the members to Show(). The button handlers and
 * ShowJoinAndLeave() then read _guildInfo, while the player's own guild is read afresh from the
 * social data each time.
 */
#include "game/social/guild/DialogGuildInfo.h"

#include "data/masterdata/PlayerMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/SocialComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/SocialFunction.pb.h"
#include "framework/dialog/DialogManager.h"
#include "game/avatar/SocialUtility.h"
#include "game/social/guild/DialogGuildDisband.h"
#include "game/social/guild/DialogGuildSetting.h"
#include "game/social/guild/GuildRequest.h"

namespace game {
namespace {

int64_t OwnGuildId() { return Social().GuildData.GuildId; }

}  // namespace

void DialogGuildInfo::Init() {
    FetchedDialog::Init();
    BindDelayedTap(*_btnJoin, [this] {
        if (Social().IsEnableJoinGuild()) {
            StartRoutine(Join());
        } else {
            ShowMessage("Social_guild_text_82", "Social_guild_text_81");
        }
    });
    // The disband dialog gets a callback that closes this one too.
    BindDelayedTap(*_btnGuildLeave,
                   [this] { DialogGuildDisband::Open(_guildInfo, Guard([this] { Close(); })); });
    BindDelayedTap(*_btnGuildSetting, [this] { DialogGuildSetting::Open(_guildInfo); });
    BindDelayedTap(*_btnLeaderBoard,
                   [] { DialogManager::Instance()->CreateDialog(DialogType::SocialLeaderBoard); });
}

// An id below 1 means that the player is in no guild. Without the first test, a player with id 0
// would seem to own a dialog whose _guildId is still at its default 0.
bool DialogGuildInfo::IsOwnGuild() const { return OwnGuildId() > 0 && OwnGuildId() == _guildId; }

void DialogGuildInfo::OnGameEvent(GameEventType type, int64_t, const GameEventObject&) {
    if (type == GameEventType::SocialPlayerDataChanged) ShowJoinAndLeave();
    // Only the player's own guild is fetched again. If that request fails, Setup() returns before
    // it touches _guildInfo, so the dialog keeps what it showed.
    if (type != GameEventType::GuildStateChanged || !IsOwnGuild()) return;
    StartRoutine([this]() -> engine::Routine { co_await Setup(); });
}

engine::RoutineOf<bool> DialogGuildInfo::Setup() {
    Msg::GetGuildDetailInfoReq message;
    message.set_guild_id(_guildId);
    const auto answer = co_await AskServer<Msg::GetGuildDetailInfoAns>(message);
    if (!answer) co_return false;
    _guildInfo = answer->guild_info();
    Show({answer->member_info_list().begin(), answer->member_info_list().end()});
    co_return true;
}

// Called again while the dialog is open, since the player may join or leave the guild meanwhile.
void DialogGuildInfo::ShowJoinAndLeave() {
    const Player& player = *PlayerManager::Player();
    const int32_t releaseLevel = GameRules().GuildReleaseLevel;
    // All three conditions must hold: the level is reached, the player has no guild, and the guild
    // isn't closed.
    _btnJoin->GetObject().SetActive(player.BaseAttr->BaseData.Level >= releaseLevel && OwnGuildId() < 1 &&
                                    _guildInfo.join_type() != Msg::Closed);
    _guildSetting->SetActive(IsOwnGuild());
    _btnGuildSetting->GetObject().SetActive(_guildInfo.leader() == player.VobId);
}

void DialogGuildInfo::Show(std::vector<Msg::GuildMemberInfo> members) {
    ShowJoinAndLeave();
    _guildInfoView->SetGuildInfo(_guildInfo);
    _members->SetGuild(_guildInfo, SocialUtility::SortGuildMemberList(std::move(members),
                                                                      GuildMemberSortType::Trophy, true));
}

// Some guilds accept members only on request. After the answer the player is still in no guild then.
engine::Routine DialogGuildInfo::Join() {
    Msg::JoinGuildReq message;
    message.set_guild_id(_guildId);
    // Must be read before the request, since only a comparison with the id afterwards tells a real
    // entry from a mere request. If it stays 0, the message appears; if it goes from 0 to 42,
    // GuildBelongChanged is triggered.
    const int64_t before = OwnGuildId();
    if (!co_await AskServer<Msg::JoinGuildAns>(message)) co_return;
    if (OwnGuildId() == before) {
        ShowMessage("Social_guild_text_77", "Social_guild_text_28");
    } else {
        GameEvent::Trigger(GameEventType::GuildBelongChanged);
    }
    Close();
}

}  // namespace game
