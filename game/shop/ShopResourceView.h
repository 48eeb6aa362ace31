/*
 * Declares two shop lists that are built alike, one for resources and one for battle items.
 * ShopTableView does the shared work, and its subclasses only say which master table to read and
 * which prefab to use for a row. Each row is a ShopRow that hands its entries to the cards with
 * Set. What a tap on the buy button does is virtual, so the two kinds of card can differ there.
 */
#pragma once

#include "engine/controls/Button.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "framework/widget/RecycleListView.h"
#include "game/shop/ShopManager.h"
#include "game/shop/ShopRow.h"

namespace game {

// The card of an offer for gems: resources, stamina, or room for more heroes or parties.
class ResourceIconView : public engine::Component {
public:
    // ShopRow::Refresh calls this for places past the last entry too: with 3 icons and 4 entries,
    // row 1 fills its first icon with entry 3 and hides the other two.
    void SetIsVisible(bool isVisible) { _root->SetActive(isVisible); }
    void Set(const ShopItemMst* row);
    void Awake() override;

protected:
    void Refresh();
    virtual void onBuyBtnClicked();

    // Null until a row is assigned. The card doesn't own the row, which must outlive it.
    const ShopItemMst* ShopMst = nullptr;

private:
    void ShowObstacle(Msg::ResultCode code);

    engine::Field<engine::Object> _root{this, "_root"};
    engine::Field<engine::Object> _btnFull{this, "_btnFull", engine::Optional};
    engine::Field<engine::Text> _ItemName{this, "_ItemName"}, _TextPrice{this, "_TextPrice"};
    engine::Field<engine::Text> _ErrorMessage{this, "_ErrorMessage", engine::Optional};
    engine::Field<engine::Image> _ImgItem{this, "_ImgItem"};
    engine::Field<engine::Button> _btnBuy{this, "_btnBuy"};
};

// The card of a battle item.
class ItemIconView : public ResourceIconView {
protected:
    void onBuyBtnClicked() override;
};

using ResourceIconListView = ShopRow<ResourceIconView, const ShopItemMst*>;
class ItemIconListView : public ResourceIconListView {};

// The rows of a table, those with the highest Order first.
class ShopTableView : public engine::Rows<ResourceIconListView, RecycleListView> {
public:
    void OnStart() override;
    void OnRefresh() override { _scroller->ReloadData(); }
    int GetNumberOfCells(engine::RecyclingList& list) override;

protected:
    virtual const MstList<ShopItemMst>& Table() const = 0;
    virtual const char* RowLayout() const = 0;

private:
    engine::Ref<ResourceIconListView> rowTemplate_;
    // Plain pointers to entries owned elsewhere, which must stay in place as long as they are
    // listed here.
    std::vector<const ShopItemMst*> _shopItemMstList;
};

class ShopResourceView : public ShopTableView {
protected:
    const MstList<ShopItemMst>& Table() const override {
        return ShopMstDataManager::Instance()->ShopResourceMstList;
    }
    const char* RowLayout() const override { return "Shop/ListIconResource"; }
};

class ShopItemView : public ShopTableView {
protected:
    const MstList<ShopItemMst>& Table() const override {
        return ShopMstDataManager::Instance()->ShopBattleItemMstList;
    }
    const char* RowLayout() const override { return "Shop/ListIconItem"; }
};

}  // namespace game
