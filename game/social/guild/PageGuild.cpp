#include "game/social/guild/PageGuild.h"

#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "framework/dialog/DialogManager.h"
#include "game/social/SceneSocial.h"
#include "game/social/guild/DialogGuildDisband.h"
#include "game/social/guild/DialogGuildSetting.h"
#include "game/social/leaderboard/DialogLeaderBoard.h"

namespace game {

void PageGuild::Awake() {
    const auto bind = [](engine::Button& button, void (*action)(const Msg::GuildInfo&)) {
        BindDelayedTap(button, [action] {
            const SceneSocial* scene = SceneSocial::Current();
            if (scene && scene->GuildInfo) action(*scene->GuildInfo);
        });
    };
    bind(*_btnGuildLeave, [](const Msg::GuildInfo& guild) { DialogGuildDisband::Open(guild); });
    bind(*_btnGuildSetting, [](const Msg::GuildInfo& guild) { DialogGuildSetting::Open(guild); });
    bind(*_btnLeaderBoard, [](const Msg::GuildInfo&) {
        DialogManager::Instance()->OpenDialog<DialogLeaderBoard>(
            DialogType::SocialLeaderBoard,
            [](auto& dialog) { dialog.SetData(DialogLeaderBoard::ListType::Guild); });
    });
}

void PageGuild::Refresh(bool isForceUpdate) {
    const SceneSocial* scene = SceneSocial::Current();
    _guild->SetActive(scene && scene->GuildInfo);
    _missing->SetActive(scene && scene->IsGuildMissing());
    if (!scene || !scene->GuildInfo) return;
    const Msg::GuildInfo& guild = *scene->GuildInfo;
    _members->ShowMemberNum(guild);
    if (!IsNeedRefresh() && !isForceUpdate && IsReady) return;
    IsReady = true;
    _lastUpdatedTime = DateTimeUtil::GetNowTimestamp();
    _btnGuildSetting->GetObject().SetActive(guild.leader() == PlayerManager::Player()->VobId);
    _guildInfoView->SetGuildInfo(guild);
    _members->SetGuild(guild, scene->GuildMemberList);
}

}  // namespace game
