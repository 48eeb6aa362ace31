#pragma once

#include <functional>

#include "data/masterdata/ShopMstDataManager.h"
#include "data/protocol/ResultCode.h"
#include "engine/controls/Button.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Routine.h"
#include "framework/dialog/ClosableDialog.h"

namespace game {

class ShopTopView;

// Base of the dialogs that sell a row of the shop's tables: shows the row, checks whether the player can buy
// it, and buys it.
class ShopBuyDialog : public ClosableDialog {
public:
    void Init() override;

protected:
    void SetRow(const ShopItemMst& row, ShopTopView* shop, std::function<void()> onBought);
    bool HasRow() const { return _shopMst != nullptr; }  // false before SetRow
    const ShopItemMst& Row() const { return *_shopMst; }
    void ShowAmounts(engine::Text& before, engine::Text& after, int32_t count) const;

    virtual int32_t Count() const { return 1; }
    // Calls Purchase with the table's ShopType.
    virtual engine::Routine BuyProcess() = 0;
    // Sends the request and closes the dialog. A count of 0 stands for one.
    engine::Routine Purchase(int32_t shopType, int32_t count);

private:
    void OnBuy();

    engine::Field<engine::Button> _btnBuy{this, "_btnBuy"};
    engine::Field<engine::Text> _itemName{this, "_itemName"}, _itemDescription{this, "_itemDescription"};
    engine::Field<engine::Image> _icon{this, "_icon"};
    const ShopItemMst* _shopMst = nullptr;
    engine::Ref<ShopTopView> shopTopView;
    std::function<void()> onBuySuccessful;
};

// For resources, which are bought one at a time. Shows how much the player has, and how much he would have
// afterwards.
class DialogShopBuyResource : public ShopBuyDialog {
public:
    void SetData(const ShopItemMst& row, ShopTopView* shop, std::function<void()> onBought);

protected:
    engine::Routine BuyProcess() override;

private:
    engine::Field<engine::Text> _itemMoneyNum{this, "_itemMoneyNum"}, _Original{this, "_Original"},
        _After{this, "_After"};
};

// For battle items. The player chooses how many he buys.
class DialogShopBuyItem : public ShopBuyDialog {
public:
    void SetData(const ShopItemMst& row, ShopTopView* shop, std::function<void()> onBought = {});
    void Init() override;

protected:
    virtual void refreshBuyNumInfo();
    virtual bool checkIfCanAddItem(int32_t /*count*/) const { return true; }
    int32_t Count() const override { return _buyCount; }
    engine::Routine BuyProcess() override;

private:
    void ChangeCount(int32_t count);
    void refreshBtnAddItem(bool canAdd);

    engine::Field<engine::Button> _btnAddItem{this, "_btnAddItem"}, _btnReduceItem{this, "_btnReduceItem"};
    engine::Field<engine::Text> _gemNum{this, "_gemNum"}, _itemBuyNum{this, "_itemBuyNum"};
    engine::Field<engine::Text> _holdNum{this, "_holdNum", engine::Optional};
    int32_t _buyCount = 1;
};

// For room for more heroes or parties, which has a limit.
class DialogShopBuyMultiResource : public DialogShopBuyItem {
protected:
    void refreshBuyNumInfo() override;
    bool checkIfCanAddItem(int32_t count) const override;
    engine::Routine BuyProcess() override;

private:
    engine::Field<engine::Text> _Original{this, "_Original"}, _After{this, "_After"};
};

// Buys an offer by its number alone (dialog/ShopBuyRecommend). It has no DialogType, so callers make it from
// its layout.
class DialogShopBuyRecommend : public ClosableDialog {
public:
    void SetData(int32_t shopId);
    void Init() override;
    bool Close() override;

private:
    engine::Routine BuyProcess();

    engine::Field<engine::Button> _btnBuy{this, "_btnBuy"}, _btnAddItem{this, "_btnAddItem"},
        _btnReduceItem{this, "_btnReduceItem"};
    int32_t _shopMstId = -1;
    int32_t _buyCount = 1;  // BuyProcess doesn't send it
};

}  // namespace game
