#include "game/social/guild/PageGuildCreate.h"

#include "data/playerdata/SocialComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/SocialFunction.pb.h"
#include "game/avatar/SocialUtility.h"
#include "game/social/guild/GuildRequest.h"

namespace game {

void PageGuildCreate::Awake() {
    _settingView->SetButton(*_btnCreate, *_messageText, [this] {
        if (Social().IsEnableJoinGuild()) return Create();
        ShowMessage("Social_guild_text_82", "Social_guild_text_81");
    });
    _settingView->ShowState();
}

void PageGuildCreate::Create() {
    const GuildSetting setting = _settingView->GetSetting();
    Msg::CreateGuildReq message;
    message.set_name(setting.GuildName);
    message.set_description(setting.GuildComment);
    message.set_pattern(setting.PatternId);
    message.set_symbol(setting.SymbolId);
    message.set_language(static_cast<Msg::AppLanguageType>(setting.Language));
    message.set_required_trophy(setting.RequiredTrophy);
    message.set_join_type(static_cast<Msg::GuildJoinType>(setting.GuildType));
    // Not a routine of this page: the answer takes the player into his guild, which hides the page and would
    // stop the routine before onSuccess.
    engine::Routines::Start(GuildRequest<Msg::CreateGuildAns>(
        message, [](const auto&) { GameEvent::Trigger(GameEventType::GuildBelongChanged); }));
}

}  // namespace game
