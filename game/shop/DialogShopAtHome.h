#pragma once

#include "engine/controls/Button.h"
#include "engine/controls/ScrollView.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "framework/dialog/ClosableDialog.h"
#include "game/reward/ShopItemInfoView.h"
#include "game/shop/ShopManager.h"
#include "game/shop/ShopTime.h"

namespace game {

// An offer that the player meets at home.
class DialogShopAtHome : public ClosableDialog {
public:
    void SetShopMst(const ShopGiftPackInfo& pack, Action okAction, Action closeAction);
    void Init() override;
    bool Close() override;
    void OnGameEvent(GameEventType type, int64_t param, const GameEventObject& object) override;

private:
    void ShowPrice();
    void OnBuy();

    engine::Field<engine::Image> _imgItemIcon{this, "_imgItemIcon"};
    engine::Field<engine::Button> _btnBuy{this, "_btnBuy"};
    engine::Field<ShopTime> _shopTime{this, "_shopTime"};
    engine::Field<engine::Text> _name{this, "_name"};
    engine::Field<engine::ScrollView> _itemList{this, "_itemList"};
    ShopGiftPackInfo shopMst;
    Action _okAction, _closeAction;
};

// One thing of an offer, beside its name (Shop/ItemInfoAtHome). They stand left and right in turn, with a
// plus in between.
class ItemInfoAtHome : public engine::Component {
public:
    void SetShopMst(const ShopGiftPackItemData& item, int32_t index, bool isLast);

private:
    engine::Field<ShopItemInfoView> _leftItem{this, "_leftItem"}, _rightItem{this, "_rightItem"};
    engine::Field<engine::Text> _name{this, "_name"};
    engine::Field<engine::Object> _plus{this, "_plus"};
};

// The offer's icon on the home screen.
class ShopIcon : public engine::Component {
public:
    static void Create(const ShopGiftPackInfo& pack, engine::Object& parent);
    void SetShopMst(const ShopGiftPackInfo& pack);
    void Awake() override;

private:
    void UpdateTime();

    engine::Field<engine::Image> _imgItemIcon{this, "_imgItemIcon"};
    engine::Field<engine::Text> _time{this, "_time"};
    engine::Field<engine::Button> _btn{this, "_btn"};
    ShopGiftPackInfo shopMst;
    engine::Timer update_;
};

}  // namespace game
