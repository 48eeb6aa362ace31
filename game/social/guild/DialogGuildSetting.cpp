/*
 * Edits the settings of an existing guild and sends them to the server. SetGuildInfo() keeps a
 * copy of the guild, fills the form and connects the button; Change() later compares the form with
 * that copy. The answer triggers GuildStateChanged, on which DialogGuildInfo fetches the player's
 * own guild again.
 */
#include "game/social/guild/DialogGuildSetting.h"

#include "data/protocol/schema/SocialFunction.pb.h"
#include "framework/dialog/DialogManager.h"
#include "framework/util/GameEvent.h"
#include "game/social/guild/GuildRequest.h"

namespace game {

void DialogGuildSetting::Open(const Msg::GuildInfo& guild) {
    DialogManager::Instance()->OpenDialog<DialogGuildSetting>(
        DialogType::SocialGuildSetting, [&](DialogGuildSetting& dialog) { dialog.SetGuildInfo(guild); });
}

void DialogGuildSetting::Init() {
    ClosableDialog::Init();
    _messageText->GetObject().SetActive(false);
}

// SetButton comes last, so that filling the form doesn't disable the button: an old guild may have a name
// that today's rules forbid.
void DialogGuildSetting::SetGuildInfo(const Msg::GuildInfo& guild) {
    _currentGuildInfo = guild;
    _settingView->InitByGuildInfo(guild);
    _settingView->SetButton(*_btnChange, *_messageText, [this] { Change(); });
}

void DialogGuildSetting::Change() {
    const GuildSetting setting = _settingView->GetSetting();
    Msg::UpdateGuildSettingReq message;
    message.set_name(setting.GuildName);
    // The name and the description each carry a flag that says whether they differ from the copy
    // taken at opening. Typing a new name and then restoring the old one counts as unchanged.
    message.set_name_changed(setting.GuildName != _currentGuildInfo.name());
    message.set_description(setting.GuildComment);
    message.set_description_changed(setting.GuildComment != _currentGuildInfo.description());
    message.set_symbol(setting.SymbolId);
    message.set_pattern(setting.PatternId);
    message.set_required_trophy(setting.RequiredTrophy);
    message.set_language(static_cast<Msg::AppLanguageType>(setting.Language));
    message.set_join_type(static_cast<Msg::GuildJoinType>(setting.GuildType));
    // The remaining settings aren't compared one by one; they are sent each time as changed.
    message.set_other_setting_changed(true);
    StartRoutine(GuildRequest<Msg::UpdateGuildSettingAns>(message, [this](const auto&) {
        GameEvent::Trigger(GameEventType::GuildStateChanged);
        Close();
    }));
}

}  // namespace game
