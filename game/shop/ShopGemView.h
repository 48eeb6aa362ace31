#pragma once

#include "engine/controls/Button.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "framework/util/GameEvent.h"
#include "framework/widget/RecycleListView.h"
#include "game/shop/GemRecommendBannerView.h"
#include "game/shop/ShopManager.h"
#include "game/shop/ShopRow.h"

namespace game {

// A pack of gems for money.
struct ShopGemInfo {
    const ShopGemsMst* GemMst;
    const ShopGiftPackMst* GiftPackMst;
    const ShopGiftPackItemMst* ItemMst;
};

// The card of a pack of gems. The first purchase of a pack may bring a bonus.
class GemIconView : public engine::Component {
public:
    void SetIsVisible(bool isVisible) { _root->SetActive(isVisible); }
    void Set(const ShopGemInfo& info);
    void Refresh();
    void Awake() override;

private:
    engine::Field<engine::Object> _root{this, "_root"}, _firstPurchaseText{this, "_firstPurchaseText"};
    engine::Field<engine::Text> _ItemName{this, "_ItemName"}, _bonusText{this, "_bonusText"},
        _discountText{this, "_discountText"}, _price{this, "_price"};
    engine::Field<engine::Image> _imgItemIcon{this, "_imgItemIcon"};
    engine::Field<engine::Button> _btnBuy{this, "_btnBuy"};
    ShopGemInfo ShopMst{};
};

using GemIconListView = ShopRow<GemIconView, ShopGemInfo>;

// The page that sells gems. It asks the store for the available packs each time that it opens.
class ShopGemView : public RecycleListView {
public:
    void OnStart() override;
    void OnRefresh() override;
    void OnDestroy() override { EndLoading(); }
    int GetNumberOfCells(engine::RecyclingList& list) override;
    float GetCellViewSize(engine::RecyclingList& list, int dataIndex) override;
    engine::ListCell* GetCellView(engine::RecyclingList& list, int dataIndex, int cellIndex) override;

private:
    void FillList();
    void EndLoading();

    engine::Ref<GemIconListView> rowTemplate_;
    engine::Ref<GemRecommendBannerView> _recommendCellView;  // the first row
    std::vector<ShopGemInfo> _shopItemList;
    int32_t loadingId_ = -1;  // the id of the loading dialog
    engine::Timer timeOut_;
};

}  // namespace game
