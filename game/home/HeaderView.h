/*
 * Declares the header component: its fields are tied to nodes of the layout by string keys, and
 * its public methods let the rest of the home overlay drive it. HomeMenu owns the field that leads
 * here and calls Refresh() when player data change, while HomeClasses.cpp reaches it through
 * HomeMenu to refresh it, to hide parts of it or to find its icons. The visibility setters switch
 * layout nodes and keep no state of their own, so the last call wins.
 */
#pragma once

#include <string>

#include "data/playerdata/BaseAttrComponent.h"
#include "engine/controls/Button.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "game/home/FooterView.h"

namespace game {

// The bar along the upper edge, with the player's name, level, stamina and resources. A tap on a part opens a
// balloon that explains it.
class HeaderView : public engine::Component {
public:
    void Refresh();
    void UpdateStaminaTime();

    // Some scenes show only a part of the header.
    void SetIsVisibleUpperParams(bool isVisible) { _upperParamsNode->SetActive(isVisible); }
    // HomeMenu::SetVisible() turns all four parts on again whenever its Header bit is set, so a
    // caller that wants this part hidden has to call the setter after SetVisible(), as
    // ShowHeader() in HomeClasses.cpp does.
    void SetIsVisibleMoneyParam(bool isVisible) { _upperMoneyNode->SetActive(isVisible); }
    void SetIsVisibleLowerParams(bool isVisible) { _lowerParamsNode->SetActive(isVisible); }
    void SetIsVisibleTrophyParam(bool isVisible) { _lowerTrophyNode->SetActive(isVisible); }

    // Where collected resources fly to.
    engine::Object* FoodIconPos() const { return _foodIconPos.Get(); }
    engine::Object* IronIconPos() const { return _ironIconPos.Get(); }
    engine::Object* ElixirIconPos() const { return _elixirIconPos.Get(); }

    void Awake() override;

private:
    using Label = engine::Field<engine::Text>;
    using Object = engine::Field<engine::Object>;
    using Button = engine::Field<engine::Button>;

    void BindButtons();
    // Text and bar come in as separate arguments, so the caller has to pass two that belong to the
    // same resource.
    void ShowStore(engine::Text& text, engine::Image& bar, int32_t amount, int32_t max);
    void ShowStamina(engine::Text& text, engine::Text& time, const StaminaData& stamina, int32_t max);
    // Opens a balloon beside the anchor.
    void ShowBalloon(const engine::Object& anchor, const std::string& text, bool isLeftAnchor);
    void ShowStoreBalloon(const engine::Object& anchor, int number, int32_t max, int32_t boostType,
                          bool isLeftAnchor);

    // The string is the key of the node, not a mere copy of the member's name: HomeMenu, for one,
    // ties chatPreview_ to "_btnChatContent". Renaming a member is harmless as long as its string
    // stays in step with the layout.
    Object _upperParamsNode{this, "_upperParamsNode"}, _upperMoneyNode{this, "_upperMoneyNode"},
        _lowerParamsNode{this, "_lowerParamsNode"}, _lowerTrophyNode{this, "_lowerTrophyNode"};
    Button _btnStaminaQuest{this, "_btnStaminaQuest"}, _btnStaminaGigant{this, "_btnStaminaGigant"},
        _btnStaminaDuel{this, "_btnStaminaDuel"}, _btnFood{this, "_btnFood"}, _btnIron{this, "_btnIron"},
        _btnRecruit{this, "_btnRecruit"}, _btnElixir{this, "_btnElixir"}, _btnChara{this, "_btnChara"},
        _btnShopCrystal{this, "_btnShopCrystal"}, _btnShopCrystalDesc{this, "_btnShopCrystalDesc"};
    engine::Field<engine::Image> _expGauge{this, "_expGauge"};
    Label _name{this, "_name"}, _level{this, "_level"}, _gem{this, "_gem"}, _trophyText{this, "_trophyText"};
    Object _expBuff{this, "_expBuff"}, _foodBuff{this, "_foodBuff"}, _ironBuff{this, "_ironBuff"},
        _elixirBuff{this, "_elixirBuff"};
    Label _stamina{this, "_stamina"}, _staminaTime{this, "_staminaTime"}, _staminaRaid{this, "_staminaRaid"},
        _staminaRaidTime{this, "_staminaRaidTime"}, _staminaPvp{this, "_staminaPvp"},
        _staminaPvpTime{this, "_staminaPvpTime"};
    Label _foodText{this, "_foodText"}, _ironText{this, "_ironText"}, _recruitText{this, "_recruitText"},
        _elixirText{this, "_elixirText"};
    engine::Field<engine::Image> _foodBar{this, "_foodBar"}, _ironBar{this, "_ironBar"},
        _recruitBar{this, "_recruitBar"}, _elixirBar{this, "_elixirBar"};
    Object _pveDescPos{this, "_pveDescPos"}, _pvpDescPos{this, "_pvpDescPos"},
        _titanDescPos{this, "_titanDescPos"}, _gemDescPos{this, "_gemDescPos"},
        _riceDescPos{this, "_riceDescPos"}, _ironDescPos{this, "_ironDescPos"},
        _recruitDescPos{this, "_recruitDescPos"}, _elixirDescPos{this, "_elixirDescPos"};
    // Food and rice are one resource here: FindTarget() answers Target::Rice with _foodIconPos.
    // Recruits have a text and a bar above but no icon position.
    Object _foodIconPos{this, "_foodIconPos"}, _ironIconPos{this, "_ironIconPos"},
        _elixirIconPos{this, "_elixirIconPos"};
    // The footer's menu closes when a button of the header opens another screen.
    engine::Field<FooterView> _footerView{this, "_footerView", engine::Optional};
};

}  // namespace game
