#pragma once

#include <cstdint>
#include <functional>
#include <string_view>

#include "engine/controls/Button.h"
#include "engine/graphics/Image.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Routine.h"
#include "framework/util/GameEvent.h"
#include "game/avatar/SocialAvatarIcon.h"
#include "game/home/ChatPreview.h"
#include "game/home/EndedBoosts.h"
#include "game/home/FooterView.h"
#include "game/home/HeaderView.h"
#include "game/home/QuickAchivement.h"

namespace game {

// The overlay of the town: the header, the footer, and between them buttons that lead to other screens, with
// badges where something waits. Other scenes show parts of it. The overlay exists as long as the game runs.
// Each change of scene hides all of it, and the new scene shows the parts that it needs.
class HomeMenu : public engine::Component {
public:
    struct Display {
        enum : uint32_t { Header = 1, Footer = 2, HomeMenu = 4, All = UINT32_MAX };
    };

    static HomeMenu* Instance();  // the first call activates the overlay with all parts hidden
    game::HeaderView& HeaderView() const { return *_headerView; }
    game::FooterView& FooterView() const { return *_footerView; }

    void SetVisible(uint32_t display, bool isVisible);
    void ResetAll();
    void Refresh();
    engine::Object& ChatLines() const { return _btnChatContent->GetObject(); }
    void HideForTutorial();  // hides all parts if the tutorial isn't finished

    void Awake() override;

private:
    using Button = engine::Field<engine::Button>;
    using Object = engine::Field<engine::Object>;

    void BindButtons();
    void OnGameEvent(GameEventType type, int64_t param, const GameEventObject& object);
    void OnTick();
    void PlaceBars(bool isShown);  // header and footer; moved off the screen while a page is open

    void SetEventVisible(bool isVisible);
    void UpdateTitan();
    void UpdateNotifyBadge();
    void UpdateShopIcon();
    void UpdateFreeGacha();
    void UpdateSafeAreaRect();

    engine::Field<game::HeaderView> _headerView{this, "_headerView"};
    engine::Field<game::FooterView> _footerView{this, "_footerView"};
    Object _menuOptionR{this, "_menuOptionR"}, _menuChat{this, "_menuChat"}, _shop{this, "_shop"},
        _event{this, "_event"}, _freeGacha{this, "_freeGacha"}, _mission{this, "_mission"};
    Button _btnTitan{this, "_btnTitan"}, _btnOption{this, "_btnOption"}, _btnMail{this, "_btnMail"},
        _btnInfo{this, "_btnInfo"}, _btnShop{this, "_btnShop"}, _btnRank{this, "_btnRank"},
        _btnChat{this, "_btnChat"}, _btnAchievement{this, "_btnAchievement"}, _btnItem{this, "_btnItem"},
        _btnChatContent{this, "_btnChatContent"}, _btnDaily{this, "_btnDaily"},
        _btnDailyLock{this, "_btnDailyLock"}, _btnTrophy{this, "_btnTrophy"},
        _btnMission{this, "_btnMission"};
    engine::Field<SocialAvatarIcon> _avatarIcon{this, "_avatarIcon"};
    engine::Field<engine::Image> _eventBg{this, "_eventBg"};
    Object _achievementNotify{this, "_achievementNotify"}, _mailNotify{this, "_mailNotify"},
        _socialNotify{this, "_socialNotify"}, _charaNotify{this, "_charaNotify"},
        _chatNotify{this, "_chatNotify"}, _itemNotify{this, "_itemNotify"}, _menuNotify{this, "_menuNotify"},
        _missionNotify{this, "_missionNotify"}, _shopNotify{this, "_shopNotify"};
    engine::Field<QuickAchivement> quickAchivement{this, "quickAchivement"};
    engine::Field<ChatPreview> chatPreview_{this, "_btnChatContent"};

    engine::Vec2 _footerDefPos, _displayAnchorMin, _displayAnchorMax;
    bool _shouldUpdate = false;  // the present scene is the town or the map of quests
    bool isPageOpen_ = false;
    engine::RoutineRef decoLoad_;
    EndedBoosts endedBoosts_;
};

}  // namespace game
