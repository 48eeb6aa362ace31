#pragma once

#include <functional>

#include "data/protocol/schema/GameData.pb.h"
#include "engine/controls/Button.h"
#include "framework/dialog/DialogBehaviour.h"
#include "framework/widget/LocalizeText.h"
#include "game/avatar/SocialAvatarIcon.h"

namespace game {

// Asks before the player leaves his guild, or disbands it as its leader and last member.
class DialogGuildDisband : public DialogBehaviour {
public:
    // `onLeft` is called when he has left it.
    static void Open(const Msg::GuildInfo& guild, std::function<void()> onLeft = {});

    void Init() override;

private:
    void SetData(const Msg::GuildInfo& guild);
    void Break();
    void OnLeft();

    engine::Field<LocalizeText> _title{this, "_title"}, _message{this, "_message"};
    engine::Field<SocialAvatarIcon> _guildIcon{this, "_guildIcon"};
    engine::Field<engine::Button> _btnCancel{this, "_btnCancel"}, _btnBreak{this, "_btnBreak"};

    bool _isLeader = false, isAlone_ = false, IsDisband = false;
};

}  // namespace game
