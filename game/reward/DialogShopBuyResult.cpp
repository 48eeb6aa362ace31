/*
 * Fills the dialog shown after a purchase, from either the answer to a shop order or the notice of
 * a market purchase. Both Set overloads end up in ShowPack or ShowIcon, which clear the list, and
 * Add makes one card for each thing received. An avatar offer carries no list of things, so
 * ShowIcon makes up a single one and sends it down the same path. A voice line is posted once the
 * contents are in place.
 */
#include "game/reward/DialogShopBuyResult.h"

#include "data/masterdata/ShopMstDataManager.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "engine/controls/LayoutGroups.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/GameObjectUtil.h"
#include "framework/widget/ButtonExtension.h"
#include "game/reward/ShopItemInfoView.h"
#include "game/sound/PostSound.h"

namespace game {
namespace {

constexpr const char* Thanks = "Play_SYS_0015";
constexpr float CardScale = 1.3f;

}  // namespace

void DialogShopBuyResult::Init() {
    ClosableDialog::Init();
    BindDelayedTap(*_btnOk, [this] { Close(); });
}

void DialogShopBuyResult::Set(const Msg::PurchaseAns& answer) {
    if (answer.shop_type() == Msg::ShopType_IconShop) {
        ShowIcon(answer.id());
    } else {
        ShowPack(answer.pack_id(), answer.obj_list());
    }
    _ItemList->SetPositionX(0);
    PostVoice(Thanks);
}

void DialogShopBuyResult::Set(const Msg::MarketPurchaseResultNotify& result) {
    ShowPack(result.pack_id(), result.obj_list());
    PostVoice(Thanks);
}

// An unknown pack leaves the title unchanged but still lists its contents. The old cards go first,
// so a second call doesn't add to the first result.
void DialogShopBuyResult::ShowPack(int32_t packId,
                                   const google::protobuf::RepeatedPtrField<Msg::PackObjData>& things) {
    if (const ShopGiftPackMst* pack = ShopMstDataManager::Instance()->GetGiftPackMst(packId))
        Name->SetText(Localize(pack->PackName));
    _ItemList->Content()->DestroyChildren();
    for (const Msg::PackObjData& thing : things) Add(thing);
}

void DialogShopBuyResult::ShowIcon(int32_t typeId) {
    _ItemList->Content()->DestroyChildren();
    const ShopAvatarMstBase* icon = ShopMstDataManager::Instance()->GetAvatarOffer(typeId);
    // The list is already empty here, so an unknown offer shows no cards rather than those of an
    // earlier purchase.
    if (!icon) return;
    const ShopAvatarId id = icon->GetAvatarID();
    Msg::PackObjData thing;
    // The offer's kind decides which of the three ids counts. A border offer, for example, gives a
    // thing of type PackObjType_Border with id.Border.
    switch (icon->GetAvatarShopType()) {
        case ShopAvatarMstBase::AvatarShopType::CHARA_ICON:
            thing.set_type(icon->GetPackObjType());
            thing.set_id(id.Icon);
            break;
        case ShopAvatarMstBase::AvatarShopType::BORDER:
            thing.set_type(Msg::PackObjType_Border);
            thing.set_id(id.Border);
            break;
        case ShopAvatarMstBase::AvatarShopType::PIN:
            thing.set_type(Msg::PackObjType_Pin);
            thing.set_id(id.Pin);
            break;
    }
    thing.set_num(1);
    Add(thing);
    Name->SetText(icon->GetItemName());
}

void DialogShopBuyResult::Add(const Msg::PackObjData& thing) {
    auto* card = GameObjectUtil::CreatePrefab<ShopItemInfoView>("Shop/ShopObjectInfo", _ItemList->Content());
    // A card that can't be created is skipped, and the rest are still shown.
    if (!card) return;
    card->GetObject().place.SetScale(CardScale);
    card->Set(thing, ShopItemInfoView::RARITY);
}

}  // namespace game
