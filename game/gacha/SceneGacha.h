#pragma once

#include "engine/Button.h"
#include "engine/Text.h"
#include "framework/SceneController.h"
#include "game/gacha/GachaFlowController.h"
#include "game/gacha/GachaListView.h"

namespace game {

// The list with what the player has to pay with above it.
class GachaTopView : public engine::Component {
public:
    void Refresh();
    void RefreshHud();
    GachaListView& List() const { return *_gachaListView; }

    void Awake() override;

private:
    static void TellOf(const engine::Button& button, int32_t tokenId);

    engine::Field<engine::Button> _btnHome{this, "_btnHome"}, _btnAddGem{this, "_btnAddGem"},
        _btnGoldHeroToken{this, "_btnGoldHeroToken"}, _btnSilverToken{this, "_btnSilverToken"},
        _btnGoldEquipToken{this, "_btnGoldEquipToken"};
    engine::Field<engine::Text> _gemNum{this, "_gemNum"}, _GoldHeroTokenNum{this, "_GoldHeroTokenNum"},
        _SilverTokenNum{this, "_SilverTokenNum"}, _GoldEquipTokenNum{this, "_GoldEquipTokenNum"};
    engine::Field<GachaListView> _gachaListView{this, "_gachaListView"};
};

// Where heroes and equipment are drawn.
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

// The offers whose result can be drawn anew, for those who only want to read of them.
class GachaIntroList : public engine::Component {
public:
    void RefreshGachaList();
    void Start() override { RefreshGachaList(); }

private:
    engine::Field<engine::ScrollView> _scroller{this, "_scroller"};
};

}  // namespace game
