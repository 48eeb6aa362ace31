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

// Sells the parts of avatars: pictures, borders and pins.
class DialogShopAvator : public ShopPageDialog {};

// An offer of the line-up, which the server chooses for each player.
struct AvatarShopData {
    const ShopAvatarMstBase* ItemMst;
    bool IsSoldOut;  // a random part that only fills the row
};

// A card that sells a part of an avatar, either from the line-up or as a pack with a single item.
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

// A pack with a single item, and how long it is still offered.
class ShopEventAvatarIconView : public engine::ListCell {
public:
    void SetShopMst(const ShopGiftPackInfo& pack);

private:
    engine::Field<ShopAvatar> _OneItem{this, "_OneItem"};
    engine::Field<ShopTime> _Time{this, "_Time"};
};

// The list of the dialog. From the top: packs, the time until the line-up changes, the line-up.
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

// Asks before the player buys a part of an avatar.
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
