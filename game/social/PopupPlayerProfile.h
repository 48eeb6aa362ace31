/*
 * Declares a popup with two faces, the profile itself and an editor for the picture, joined by
 * TurnTo. The overrides are the hooks through which the engine and the Popup base drive it, and
 * the private methods bind the buttons and fill the panels. Widgets are held as engine fields,
 * each built from the owner and a name. The requests to change the icon and to get a guild are
 * coroutines, so their results arrive later than the call that starts them.
 */
#pragma once

#include "data/protocol/schema/GameEnum.pb.h"
#include "engine/controls/Button.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/motion/Animator.h"
#include "framework/shared/InputManager.h"
#include "game/avatar/SocialAvatarIcon.h"
#include "game/chara/Popup.h"
#include "game/social/AvatarScroller.h"

namespace game {

// The player's own profile, with his statistics. Here he changes his name and his picture.
class PopupPlayerProfile : public Popup {
public:
    // InstallSocial puts this call into HomeOverlay, so code below this layer can open the popup
    // without including this header. The returned pointer is dropped there.
    static PopupPlayerProfile* Open();

    void Close(bool isImmediately) override;
    void OnInitEvent() override;
    void OnGameEvent(GameEventType type, int64_t param, const GameEventObject& object) override;
    engine::Routine OnCloseAnimation() override;
    void OnSleep(bool isAsleep) override;
    void Update() override;

private:
    using Object = engine::Field<engine::Object>;
    using Button = engine::Field<engine::Button>;
    using Image = engine::Field<engine::Image>;
    using Text = engine::Field<engine::Text>;

    void BindButtons();
    void Refresh();
    void ShowAvatar();
    void ShowLevel();
    void updateExpBuffLeftTime();
    // The id is passed by value because a coroutine copies such parameters into its own frame. A
    // reference could dangle after the first suspension.
    engine::Routine RequestGuild(int64_t guildId);

    // Plays the animation between the profile and the editor for the picture, and then calls `onTurned`.
    void TurnTo(const char* state, std::function<void()> onTurned);
    void OpenEditor();
    void CloseEditor();
    engine::Routine ChangeIcon(int32_t id, Msg::PlayerIconType type);

    // The string is what the field receives as its name. Renaming the C++ member does not change
    // it, and changing the string alone alters what the field refers to.
    Object _header{this, "_header"}, _bottom{this, "_bottom"}, _guildPanel{this, "_guildPanel"},
        _statistics{this, "_statistics"}, _infoPanel{this, "_infoPanel"}, _editPanel{this, "_editPanel"},
        _expBuff{this, "_expBuff"};
    Image _charaIcon{this, "_charaIcon"}, _border{this, "_border"}, _pin{this, "_pin"},
        _expGauge{this, "_expGauge"}, _backBtnImage{this, "_backBtnImage"};
    Text _playerName{this, "_playerName"}, _playerLevel{this, "_playerLevel"}, _playerId{this, "_playerId"},
        _expText{this, "_expText"}, _expBuffTime{this, "_expBuffTime"}, _guildName{this, "_guildName"},
        _powerNum{this, "_powerNum"}, _backBtnText{this, "_backBtnText"};
    engine::Field<SocialAvatarIcon> _guildIcon{this, "_guildIcon"};
    engine::Field<engine::Animator> _transAnimator{this, "_transAnimator"};
    Button _btnClose{this, "_btnClose"}, _btnAvatar{this, "_btnAvatar"}, _btnName{this, "_btnName"},
        _btnPower{this, "_btnPower"}, _btnDone{this, "_btnDone"}, _btnMore{this, "_btnMore"},
        _btnExpansion{this, "_btnExpansion"};

    engine::Ref<AvatarScroller> _avatarScroller;  // exists while the editor is open
    engine::Timer turn_;
    InputLock nativeInput_;  // keeps drags on the profile from scrolling the scene below
};

}  // namespace game
