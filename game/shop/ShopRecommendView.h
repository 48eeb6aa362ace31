/*
 * Declares the shop's first page and two of its kinds of cells. ShopRecommendView owns the list of
 * packs and hands one to each RecommendBannerView that the recycling list takes or reuses;
 * BannerAvatar needs no data from the page.
 */
#pragma once

#include "engine/controls/Button.h"
#include "engine/controls/ScrollView.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "framework/widget/RecycleListView.h"
#include "game/avatar/SocialAvatarIcon.h"
#include "game/reward/ShopItemInfoView.h"
#include "game/shop/GrowthFund.h"
#include "game/shop/ShopManager.h"
#include "game/shop/ShopTime.h"

namespace game {

// A pack with its picture, price and contents. A tap opens DialogShopGiftPackConfirm, which sells it.
class RecommendBannerView : public engine::ListCell {
public:
    // Must be called before Refresh or a tap, which use the pack's pointers without testing them.
    void SetShopMst(const ShopGiftPackInfo& pack);
    void Refresh();
    void Awake() override;

private:
    void ShowStock();
    void ShowContents();
    void onBuyItemClicked();
    void onBuySuccessfully();

    // Tinted in the pack's colour; hidden when it has none.
    engine::Fields<engine::Image> _coloured{this, "_coloured"};
    engine::Field<engine::Text> _name{this, "_name"}, _stockNum{this, "_stockNum"},
        _getText{this, "_getText"};
    engine::Field<ShopTime> _Time{this, "_Time"};
    engine::Field<engine::Image> _imgBanner{this, "_imgBanner"};
    engine::Field<SocialAvatarIcon> _avatarIcon{this, "_avatarIcon"};
    engine::Field<engine::Button> _btnBuy{this, "_btnBuy"}, _btnBanner{this, "_btnBanner"},
        btnPreview{this, "btnPreview"};
    engine::Field<engine::Object> _btnHold{this, "_btnHold"}, _SoldOut{this, "_SoldOut"},
        _Mask{this, "_Mask"}, _LeftItems{this, "_LeftItems"};
    engine::Field<engine::ScrollView> _ItemList{this, "_ItemList"};
    engine::Field<ShopItemInfoView> _LeftObject1{this, "_LeftObject1"}, _LeftObject2{this, "_LeftObject2"};
    // The cell's own copy. It shares the offer with the page's list, while the rows of the tables
    // are plain pointers that it doesn't own.
    ShopGiftPackInfo ShopMst;
};

// Opens the shop for parts of avatars.
class BannerAvatar : public engine::ListCell {
public:
    void Start() override;

private:
    engine::Field<engine::Button> _btnGet{this, "_btnGet"};
    engine::Field<SocialAvatarIcon> avatarIcon{this, "avatarIcon"};
};

// The shop's first page: avatars, the growth fund, and the packs of the moment.
class ShopRecommendView : public RecycleListView {
public:
    void OnStart() override;
    void OnRefresh() override;
    int GetNumberOfCells(engine::RecyclingList& list) override;
    float GetCellViewSize(engine::RecyclingList& list, int dataIndex) override;
    engine::ListCell* GetCellView(engine::RecyclingList& list, int dataIndex, int cellIndex) override;

private:
    // Index of the first pack, and also the number of cells before it: the avatar banner, plus the
    // growth fund when it is shown.
    int FirstPack() const { return showGrowthFundBanner ? 2 : 1; }

    // Templates for the three kinds of cells, made in OnStart; they also tell the heights.
    engine::Ref<BannerAvatar> _avatarCellView;
    engine::Ref<BannerGrowthFund> _growthFundCellView;
    engine::Ref<RecommendBannerView> packTemplate_;
    // Sorted in OnStart and then left alone, because cells find their pack by position.
    std::vector<ShopGiftPackInfo> _shopMstList;
    bool showGrowthFundBanner = false;
};

}  // namespace game
