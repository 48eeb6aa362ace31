#pragma once

#include "engine/objects/Fields.h"

namespace game {

// Words of praise for long paths and the strongest pieces, above the board. Each popup disappears after
// POPUP_TIME, and stays within the width of its container.
class PraisePopups : public engine::Component {
public:
    static constexpr float POPUP_TIME = 0.5f;  // seconds

    void PlayCoolPopup(engine::Vec2 place) { Play(*_popupCool, place); }
    void PlaySuperPopup(engine::Vec2 place) { Play(*_popupSuper, place); }
    void PlayWonderPopup(engine::Vec2 place) { Play(*_popupWonder, place); }
    void PlayStonishPopup(engine::Vec2 place) { Play(*_popupStone, place); }
    void PlayAstonishPopup(engine::Vec2 place) { Play(*_popupAstonish, place); }
    void PlayAwesomePopup(engine::Vec2 place) { Play(*_popupAwesome, place); }

private:
    void Play(engine::Object& popup, engine::Vec2 place);

    using Template = engine::Field<engine::Object>;
    Template _popupCool{this, "_popupCool"}, _popupSuper{this, "_popupSuper"};
    Template _popupWonder{this, "_popupWonder"}, _popupStone{this, "_popupStone"};
    Template _popupAstonish{this, "_popupAstonish"}, _popupAwesome{this, "_popupAwesome"};
    engine::Field<engine::Object> _superPopupContainer{this, "_superPopupContainer"};
};

}  // namespace game
