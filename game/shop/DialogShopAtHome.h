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

// Sells an offer of the home screen.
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

// An item of an offer, with its name beside it (Shop/ItemInfoAtHome). The items stand on the left and on the
// right in turn, with a plus sign between them.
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
