#pragma once

#include <functional>

#include "engine/graphics/Canvas.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/motion/Tween.h"
#include "engine/objects/Fields.h"
#include "framework/widget/ButtonExtension.h"
#include "game/battlescreen/BuffIcon.h"
#include "game/battlescreen/DamageNumbers.h"
#include "game/battlescreen/ZibuEffectPlayerPanel.h"

namespace game {

struct ZibuCombatUnit;

// The card of one member of the team: picture, health, skill gauge, buffs, and the numbers of damage over it.
class PlayerCard : public engine::Component {
public:
    template <class T>
    using Field = engine::Field<T>;
    using Callback = std::function<void()>;

    static constexpr int MAX_DAMAGE_PLAYER = 5;
    static constexpr float FILL_TIME = 0.1f;
    static constexpr float PLAYER_HP_REDUCE_TIME = 0.5f;

    // HP as a number to show: a living fighter never has 0.
    static int RoundHp(float hp);

    // --- Places in the world ---
    engine::Vec2 Position() const { return GetObject().place.WorldPosition(); }
    engine::Vec2 EffectHitPos(bool isCenter) const;  // the card's middle, else its lower edge

    // --- Gauges, from 0 to 1 ---
    void SetHp(float part);
    engine::Tween FillHp(float part, float seconds = PLAYER_HP_REDUCE_TIME);
    float Hp() const { return _playerHpBar->Fill(); }
    void ShowHpNum(float hp) { _playerHpNum->SetText(std::to_string(RoundHp(hp))); }
    void SetSkillBar(float part);
    engine::Tween FillSkillBar(float part, float seconds = FILL_TIME);

    // Shows the member in grey, as after his fall.
    void SetGrey(bool isGrey);
    void UpdateBuffIcons(const ZibuCombatUnit& unit);

    // Shows the damage, or a word like "Miss".
    void ShowPlayerDamageText(int hitAttr, int damage, bool isMiss, bool isCritical);

    // --- Its parts ---
    Field<engine::CanvasGroup> _playerRectGroup{this, "Group"};
    Field<engine::Object> _playerCardEmpty{this, "CardEmpty"}, _playerCardShadow{this, "CardShadow"};
    Field<engine::Image> _playerCardBg{this, "Card"};
    Field<engine::Image> _playerCards{this, "Chara"};
    Field<engine::Object> _playerGaugeBg{this, "GaugeBg"};
    Field<engine::Image> _playerSkillBar{this, "SkillBar"}, _playerHpBar{this, "HpBar"};
    Field<engine::Text> _playerHpNum{this, "HpCurrent"};
    Field<engine::Image> _playerAttrOrb{this, "Orb"}, _playerOrbFrame{this, "AttrOrb"};
    engine::Fields<BuffIcon> _playerBuffIcon{this, "Buff"};  // Buff0 to Buff5
    Field<engine::Image> _playerItemCircle{this, "ItemCircle"};
    Field<engine::Object> _playerBottom{this, "Bottom"}, _playerDamageCenter{this, "Damage"};
    Field<ZibuEffectPlayerPanel> _playerEffectPanel{this, "CharaPanelEffect"};
    Field<engine::Object> _onAttackedSplash{this, "Splash"};  // where an enemy strikes

    void Awake() override;

private:
    DamageNumbers numbers_;
    engine::Tween hpFill_, skillFill_;
};

}  // namespace game
