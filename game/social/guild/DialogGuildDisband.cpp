/*
 * Confirms and carries out the player's exit from his guild. Open fills the dialog from the
 * guild's data, Break chooses the request by his role, and when the request calls back, OnLeft
 * records the exit and closes the dialog. The close action then calls the caller's onLeft,
 * provided that IsDisband was set.
 */
#include "game/social/guild/DialogGuildDisband.h"

#include "data/playerdata/Icons.h"
#include "data/playerdata/SocialComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/SocialFunction.pb.h"
#include "framework/dialog/DialogManager.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/util/GameEvent.h"
#include "framework/widget/ButtonExtension.h"
#include "game/avatar/SocialUtility.h"
#include "game/social/guild/GuildRequest.h"

namespace game {

void DialogGuildDisband::Open(const Msg::GuildInfo& guild, std::function<void()> onLeft) {
    auto* dialog = DialogManager::Instance()->OpenDialog<DialogGuildDisband>(
        DialogType::SocialGuildBreak, [&](DialogGuildDisband& opened) { opened.SetData(guild); });
    if (dialog && onLeft)
        dialog->OnCloseAction = [dialog, onLeft = std::move(onLeft)] {
            // Cancel closes the dialog too, so the flag tells the two cases apart. It is set for a
            // member who quits as well as for a disbanded guild.
            if (dialog->IsDisband) onLeft();
        };
}

void DialogGuildDisband::Init() {
    DialogBehaviour::Init();
    BindDelayedTap(*_btnCancel, UiSound::Play_ui_cancel, [this] { Close(); });
    BindDelayedTap(*_btnBreak, [this] { Break(); });
}

void DialogGuildDisband::SetData(const Msg::GuildInfo& guild) {
    _isLeader = guild.leader() == PlayerManager::Player()->VobId;
    isAlone_ = guild.member_num() < 2;
    _guildIcon->SetData(GuildEmblem(guild.icon_data()).Icon());
    _title->SetTextId(_isLeader ? "Social_guild_text_19" : "Social_guild_text_18");
    _message->SetTextId(_isLeader ? "Social_guild_text_21" : "Social_guild_text_20");
}

void DialogGuildDisband::Break() {
    const auto onDone = [this](const auto&) { OnLeft(); };
    // A member simply quits. A leader can disband only when member_num is below 2; with 3 members
    // he gets a message and nothing is sent.
    if (!_isLeader) {
        StartRoutine(GuildRequest<Msg::QuitGuildAns>(Msg::QuitGuildReq(), onDone));
    } else if (isAlone_) {
        StartRoutine(GuildRequest<Msg::DisbandGuildAns>(Msg::DisbandGuildReq(), onDone));
    } else {
        ShowMessage("Social_text_06", "Social_text_07");
    }
}

void DialogGuildDisband::OnLeft() {
    GameEvent::Trigger(GameEventType::GuildBelongChanged);
    // From now on the player has to wait before he can join another guild.
    Social().LastWithdrawFromGuildTime = DateTimeUtil::GetNowTimestamp();
    PlayerManager::Instance()->SavePlayerData(SaveDataType::All);
    // Has to come before Close, as the close action reads it.
    IsDisband = true;
    Close();
}

}  // namespace game
