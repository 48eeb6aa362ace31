#pragma once

#include "engine/controls/Button.h"
#include "engine/graphics/Text.h"
#include "framework/scene/SceneController.h"
#include "game/gacha/GachaFlowController.h"
#include "game/gacha/GachaListView.h"

namespace game {

// The list of offers, and above it the player's gems and tokens.
class GachaTopView : public engine::Component {
public:
    void Refresh();
    void RefreshHud();
    GachaListView& List() const { return *_gachaListView; }

    void Awake() override;

private:
    static void ShowTokenInfo(const engine::Button& button, int32_t tokenId);

    engine::Field<engine::Button> _btnHome{this, "_btnHome"}, _btnAddGem{this, "_btnAddGem"},
        _btnGoldHeroToken{this, "_btnGoldHeroToken"}, _btnSilverToken{this, "_btnSilverToken"},
        _btnGoldEquipToken{this, "_btnGoldEquipToken"};
    engine::Field<engine::Text> _gemNum{this, "_gemNum"}, _GoldHeroTokenNum{this, "_GoldHeroTokenNum"},
        _SilverTokenNum{this, "_SilverTokenNum"}, _GoldEquipTokenNum{this, "_GoldEquipTokenNum"};
    engine::Field<GachaListView> _gachaListView{this, "_gachaListView"};
};

// The scene in which the player draws heroes and equipment.
class SceneGacha : public SceneController {
public:
    GachaFlowController& Flow() const { return *_gachaController; }
    GachaListView& List() const { return _gachaTop->List(); }
    void ShowTop(bool isShown) { _gachaTop->GetObject().SetActive(isShown); }

    void OnStart() override;
    void OnGameEvent(GameEventType type, int64_t param, const GameEventObject& object) override;

private:
    engine::Field<GachaTopView> _gachaTop{this, "_gachaTop"};
    engine::Field<GachaFlowController> _gachaController{this, "_gachaController"};
};

// Lists the offers whose result can be drawn anew, only for information: nothing can be drawn from this list.
class GachaIntroList : public engine::Component {
public:
    void RefreshGachaList();
    void Start() override { RefreshGachaList(); }

private:
    engine::Field<engine::ScrollView> _scroller{this, "_scroller"};
};

}  // namespace game
