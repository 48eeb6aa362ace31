/*
 * Draws a pack's picture and its row of item cards, and switches the arrows beside such a row.
 * Fill rebuilds the cards from nothing, while PackArrows measures the list anew each frame and so
 * needs no notice of the change.
 */
#include "game/shop/PackContents.h"

#include "data/protocol/schema/GameEnum.pb.h"
#include "framework/util/GameObjectUtil.h"
#include "game/assets/AssetManager.h"
#include "game/shop/ShopUtility.h"

namespace game {

void PackContents::ShowPicture(const ShopGiftPackInfo& pack, engine::Image& banner,
                               SocialAvatarIcon& avatar) {
    // The avatar appears only for an avatar shop pack without an icon of its own. ItemMst is
    // dereferenced in that case, so it must be set there.
    const bool isAvatar = pack.Mst->Place == ShopPlace::AVATAR_SHOP && pack.Mst->PackIcon.empty();
    avatar.GetObject().SetActive(isAvatar);
    banner.GetObject().SetActive(!isAvatar);
    if (isAvatar) {
        avatar.SetData(ShopUtility::GetAvatar(*pack.ItemMst));
    } else if (AssetManager* assets = AssetManager::Instance()) {
        banner.SetSprite(assets->LoadShopIcon(pack.Mst->PackIcon));
    }
}

void PackContents::Fill(engine::ScrollView& list, const std::vector<ShopGiftPackItemData>& items, float scale,
                        ShopItemInfoView::ShowInfo info) {
    // Old cards go first, or a second call would append to them.
    list.Content()->DestroyChildren();
    for (const ShopGiftPackItemData& item : items) {
        auto* card = GameObjectUtil::CreatePrefab<ShopItemInfoView>("Shop/ShopObjectInfo", list.Content());
        if (!card) return;
        card->GetObject().place.SetScale(scale);
        card->Set(PackObj{item.ItemData.ObjectType, item.ItemData.ObjectID, item.ItemData.ObjectNum}, info);
    }
    // Returns to the start, as the list may still be scrolled from its former contents.
    list.SetPositionX(0);
}

void PackArrows::LateUpdate() {
    const bool hasMore = list_->Content()->place.Size().x > list_->Viewport().place.Size().x;
    // Position runs from 0 to 1, and the margin of 0.01 absorbs small remainders: at 0.005 the
    // left arrow is already hidden.
    Left->SetActive(hasMore && list_->Position().x > 0.01f);
    Right->SetActive(hasMore && list_->Position().x < 0.99f);
}

bool PackContents::IsAvatar(const ShopItemData& item) {
    switch (item.ObjectType) {
        case Msg::PackObjType_Avarar:
        case Msg::PackObjType_Border:
        case Msg::PackObjType_Pin:
        case Msg::PackObjType_EnemyAvarar:
        case Msg::PackObjType_TitanAvarar:
            return true;
        default:
            return false;
    }
}

}  // namespace game
