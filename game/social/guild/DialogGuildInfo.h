#pragma once

#include "framework/widget/CustomButton.h"
#include "game/social/FetchedDialog.h"
#include "game/social/GuildInfo.h"
#include "game/social/guild/GuildInfoView.h"
#include "game/social/guild/GuildMembers.h"

namespace game {

// Shows any guild. The player can join it here, or leave it if it is his own.
class DialogGuildInfo : public FetchedDialog<GuildInfoDialog> {
public:
    void SetGuildId(int64_t guildId) override { _guildId = guildId; }

    void Init() override;
    void OnGameEvent(GameEventType type, int64_t param, const GameEventObject& object) override;

protected:
    engine::RoutineOf<bool> Setup() override;

private:
    bool IsOwnGuild() const;
    void ShowJoinAndLeave();  // the buttons to join or to leave
    void Show(std::vector<Msg::GuildMemberInfo> members);
    engine::Routine Join();

    engine::Field<GuildInfoView> _guildInfoView{this, "_guildInfoView"};
    engine::Field<GuildMembers> _members{this, "_members"};
    engine::Field<engine::Button> _btnGuildLeave{this, "_btnGuildLeave"},
        _btnGuildSetting{this, "_btnGuildSetting"}, _btnLeaderBoard{this, "_btnLeaderBoard"};
    engine::Field<CustomButton> _btnJoin{this, "_btnJoin"};
    engine::Field<engine::Object> _guildSetting{this, "_guildSetting"};

    int64_t _guildId = 0;
    Msg::GuildInfo _guildInfo;
};

}  // namespace game
