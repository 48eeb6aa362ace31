#pragma once

#include "engine/controls/Button.h"
#include "engine/graphics/Text.h"
#include "framework/dialog/DialogBehaviour.h"
#include "framework/widget/EffectSetting.h"
#include "game/arena/WinStreakView.h"
#include "game/avatar/SocialAvatarIcon.h"

namespace game {

struct PvpClearData;

// How a fight in the arena has ended. One of its buttons leads back to the arena; after a defeat another one
// leads to the same opponent again.
class DialogPvpResult : public DialogBehaviour {
public:
    void Set(const PvpClearData& result);

    void Init() override;
    bool Close() override { return false; }  // the back key does nothing: only the buttons close it

private:
    void ShowSelf();
    void ShowPeer();
    static void SetGray(const SocialAvatarIcon& loser);

    template <class T>
    using Field = engine::Field<T>;
    using Text = Field<engine::Text>;

    Field<engine::Button> _rematchButton{this, "_rematchButton"}, _nextButton{this, "_nextButton"};
    Text _rematchText{this, "_rematchText"};
    Field<SocialAvatarIcon> _selfIcon{this, "_selfIcon"}, _peerIcon{this, "_peerIcon"};
    Text _selfLevel{this, "_selfLevel"}, _selfPower{this, "_selfPower"}, _selfName{this, "_selfName"},
        _selfGuildName{this, "_selfGuildName"}, _selfTrophy{this, "_selfTrophy"};
    Text _peerLevel{this, "_peerLevel"}, _peerPower{this, "_peerPower"}, _peerName{this, "_peerName"},
        _peerGuildName{this, "_peerGuildName"}, _peerTrophy{this, "_peerTrophy"};
    Field<engine::Object> _selfWin{this, "_selfWin"}, _selfLose{this, "_selfLose"},
        _peerWin{this, "_peerWin"}, _peerLose{this, "_peerLose"};
    Field<EffectSetting> _selfEffect{this, "_selfEffect"}, _peerEffect{this, "_peerEffect"};
    Text _streakText{this, "_streakText"}, _trophyGet{this, "_trophyGet"}, _elixirGet{this, "_elixirGet"};
    Field<WinStreakView> _winStreak{this, "_winStreak"};
};

}  // namespace game
