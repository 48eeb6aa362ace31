#pragma once

#include <cstdint>
#include <string_view>

#include "engine/controls/Button.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/motion/Tween.h"
#include "engine/objects/Fields.h"

namespace game {

// The bar along the lower edge: buttons that lead to other scenes, and a menu with more of them that slides
// in. Outside the town it only has the button that leads home.
class FooterView : public engine::Component {
public:
    void Refresh();
    void UpdateFooterVisibleBtn(bool isHome);
    void ToggleMenu();  // does nothing while the menu is moving
    void HideMenu();

    void OnGachaBtn();
    void OnQuestBtn(int32_t areaId = 0);  // 0: the area that the player has reached

    engine::Object* HeroesIconPos() const { return _heroesIconPos.Get(); }

    void Awake() override;
    void Start() override;

private:
    using Button = engine::Field<engine::Button>;
    enum class Panel { Closed = -1, Sliding = 0, Open = 1 };

    void OnArenaBtn();
    void LeadTo(std::string_view scene);  // also closes the menu
    void Slide(bool isOpening);

    engine::Setting<std::string> _duelSprite{this, "_duelSprite"}, _noDuelSprite{this, "_noDuelSprite"};
    Button _btnMap{this, "_btnMap"}, _btnHeroes{this, "_btnHeroes"}, _btnGacha{this, "_btnGacha"},
        _btnMenu{this, "_btnMenu"}, _btnHome{this, "_btnHome"}, _btnMenuDuel{this, "_btnMenuDuel"},
        _btnSocial{this, "_btnSocial"}, _btnClosePanel{this, "_btnClosePanel"};
    engine::Field<engine::Object> _heroesIconPos{this, "_heroesIconPos"}, _menuPanel{this, "_menuPanel"};
    engine::Field<engine::Image> _duelIcon{this, "_duelIcon"};
    engine::Fields<engine::Text> _footerFonts{this, "_footerFonts"};
    Panel _showPanel = Panel::Closed;
    engine::Tween slide_;
};

}  // namespace game
