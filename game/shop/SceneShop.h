#pragma once

#include "engine/controls/Button.h"
#include "engine/controls/Toggle.h"
#include "engine/graphics/Image.h"
#include "framework/scene/SceneController.h"
#include "framework/shared/ParameterManager.h"
#include "framework/widget/RecycleListView.h"

namespace game {

using ShopPageCategory = ShopSceneParamer::Display;

// The shop's pages and their tabs.
class ShopTopView : public engine::Component {
public:
    // Shows the page and reads its offers anew, also when it is there already.
    void ChangePageCategory(ShopPageCategory category);
    void OnGemBtnClicked();  // shows the page that sells gems

    void Awake() override;

private:
    // By category.
    engine::Fields<engine::Toggle> _tabs{this, "_tab"};
    engine::Fields<engine::Object> _badges{this, "_badge"};
    engine::Fields<RecycleListView> _pages{this, "_page"};
    ShopPageCategory _pageCategory = ShopPageCategory::Recommend;
};

// The shop lies over the scene that the player comes from, with its dialogs and popups, and leads back there.
class SceneShop : public SceneController {
public:
    void OnStart() override;
    void OnOpenedAgain() override;
    void OnGameEvent(GameEventType type, int64_t param, const GameEventObject& object) override;

private:
    static ShopPageCategory TakeRequestedPage();  // as the caller has set it; resets it

    engine::Field<ShopTopView> _topView{this, "_topView"};
    engine::Field<engine::Button> _btnReturn{this, "_btnReturn"},
        _btnTicketServices{this, "_btnTicketServices"};
};

// The frame around the shop, which changes with the seasons.
class ShopDecoView : public engine::Component {
public:
    void Start() override;
    void LateUpdate() override;

private:
    engine::Field<engine::Image> _imgBg{this, "_imgBg"}, _imgTopRight{this, "_imgTopRight"},
        _imgTopLeft{this, "_imgTopLeft"}, _imgBottomLeft{this, "_imgBottomLeft"},
        _imgBottomRight{this, "_imgBottomRight"}, _imgCenter{this, "_imgCenter"};
};

}  // namespace game
