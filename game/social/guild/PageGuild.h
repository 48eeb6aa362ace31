#pragma once

#include "game/social/PageContent.h"
#include "game/social/guild/GuildInfoView.h"
#include "game/social/guild/GuildMembers.h"

namespace game {

// The player's guild.
class PageGuild : public PageContent {
public:
    void Refresh(bool isForceUpdate) override;

    void Awake() override;

private:
    engine::Field<engine::Object> _guild{this, "_guild"}, _missing{this, "_missing"};
    engine::Field<GuildInfoView> _guildInfoView{this, "_guildInfoView"};
    engine::Field<GuildMembers> _members{this, "_members"};
    engine::Field<engine::Button> _btnGuildLeave{this, "_btnGuildLeave"},
        _btnGuildSetting{this, "_btnGuildSetting"}, _btnLeaderBoard{this, "_btnLeaderBoard"};
};

}  // namespace game
