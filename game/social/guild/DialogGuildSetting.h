/*
 * Declares the settings form as a dialog that leaves the input fields to GuildSettingView and only
 * sends the result.
 */
#pragma once

#include "data/protocol/schema/GameData.pb.h"
#include "framework/dialog/ClosableDialog.h"
#include "game/social/guild/GuildSettingView.h"

namespace game {

// Lets the leader change the settings of his guild.
class DialogGuildSetting : public ClosableDialog {
public:
    static void Open(const Msg::GuildInfo& guild);

    void Init() override;

private:
    void SetGuildInfo(const Msg::GuildInfo& guild);
    void Change();

    engine::Field<CustomButton> _btnChange{this, "_btnChange"};
    engine::Field<LocalizeText> _messageText{this, "_messageText"};
    engine::Field<GuildSettingView> _settingView{this, "_settingView"};

    // The guild as it was when the dialog opened, against which Change() detects a new name or
    // description.
    Msg::GuildInfo _currentGuildInfo;
};

}  // namespace game
