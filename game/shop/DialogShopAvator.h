#pragma once

#include <vector>

#include "engine/controls/Button.h"
#include "engine/graphics/Text.h"
#include "framework/dialog/DialogBehaviour.h"
#include "framework/widget/RecycleListView.h"
#include "game/avatar/ShopAvatarIcon.h"
#include "game/shop/ShopManager.h"
#include "game/shop/ShopPageDialog.h"
#include "game/shop/ShopRecommendView.h"
#include "game/shop/ShopRow.h"
#include "game/shop/ShopTime.h"

namespace game {

// The shop for what an avatar is made of.
class DialogShopAvator : public ShopPageDialog {};

// An offer of the line-up that the server has put together for the player.
struct AvatarShopData {
    const ShopAvatarMstBase* ItemMst;
    bool IsSoldOut;  // only there to fill the row
};

// Whatever is sold of an avatar: one part of the line-up, or a pack with a single thing in it.
class ShopAvatar : public engine::Component {
public:
    void SetIsVisible(bool isVisible) { GetObject().SetActive(isVisible); }
    void Set(const AvatarShopData& offer);
    void Set(const ShopGiftPackInfo& pack);
    void Refresh();
    void Awake() override;

private:
    void onBuyBtnClicked();

    engine::Field<engine::Button> _btnGet{this, "_btnGet"}, _btnPreview{this, "_btnPreview"};
    engine::Field<engine::Object> _btnSoldout{this, "_btnSoldout"}, _btnHold{this, "_btnHold"};
    engine::Field<ShopAvatarIconBase> avatarIcon{this, "avatarIcon"};
    engine::Field<engine::Text> _ItemName{this, "_ItemName"}, _TypeName{this, "_TypeName"};
    AvatarIconData data;
    AvatarShopData ShopMst{};
    ShopGiftPackInfo pack_;
};

using ShopAvatarListView = ShopRow<ShopAvatar, AvatarShopData>;

// A pack with a single thing in it, for a time.
class ShopEventAvatarIconView : public engine::ListCell {
public:
    void SetShopMst(const ShopGiftPackInfo& pack);

private:
    engine::Field<ShopAvatar> _OneItem{this, "_OneItem"};
    engine::Field<ShopTime> _Time{this, "_Time"};
};

// From the top: packs, how long the line-up stays, the line-up.
class ShopAvatarView : public RecycleListView {
public:
    void OnStart() override;
    void OnRefresh() override;
    int GetNumberOfCells(engine::RecyclingList& list) override;
    float GetCellViewSize(engine::RecyclingList& list, int dataIndex) override;
    engine::ListCell* GetCellView(engine::RecyclingList& list, int dataIndex, int cellIndex) override;

private:
    void ReadLineUp();
    int Packs() const { return static_cast<int>(_eventShopItemList.size()); }
    bool isHaveAvatarShopTime() const;

    engine::Ref<ShopAvatarListView> rowTemplate_;
    engine::Ref<ShopEventAvatarIconView> _shopEventAvatarCellView;
    engine::Ref<RecommendBannerView> _shopEventAvatarManyCellView;
    engine::Ref<ShopTime> _AvatarShopTimePrefab;
    std::vector<ShopGiftPackInfo> _eventShopItemList;
    std::vector<AvatarShopData> _shopItemList;
};

// Asks before it buys.
class DialogBuyAvatar : public DialogBehaviour {
public:
    void SetShopMst(const ShopAvatarMstBase& offer, Action onBought);
    void SetAvatarGiftPackData(const ShopGiftPackInfo& pack, Action onBought);
    void Init() override;
    void OnGameEvent(GameEventType type, int64_t param, const GameEventObject& object) override;

private:
    void Show(const AvatarIconData& avatar, const std::string& name, Action onBought);
    void onBuyButtonClicked();
    void GoToGems();
    engine::Routine BuyProcess();

    engine::Field<engine::Text> _TypeName{this, "_TypeName"}, _ItemName{this, "_ItemName"};
    engine::Field<ShopAvatarIconBase> _AvatarIcon{this, "_AvatarIcon"};
    engine::Field<engine::Button> _BtnBuy{this, "_BtnBuy"}, _BtnClose{this, "_BtnClose"};
    const ShopAvatarMstBase* shopMst = nullptr;
    ShopGiftPackInfo avatarData;
    AvatarIconData data;
    Action onBuySuccessful;
};

}  // namespace game
