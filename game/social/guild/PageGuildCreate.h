#pragma once

#include "game/social/PageContent.h"
#include "game/social/guild/GuildSettingView.h"

namespace game {

// The page on which the player founds a guild.
class PageGuildCreate : public PageContent {
public:
    void Awake() override;

private:
    void Create();

    engine::Field<CustomButton> _btnCreate{this, "_btnCreate"};
    engine::Field<GuildSettingView> _settingView{this, "_settingView"};
    engine::Field<LocalizeText> _messageText{this, "_messageText"};
};

}  // namespace game
