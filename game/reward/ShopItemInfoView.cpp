/*
 * Shows one thing of a pack as a card, either as a portrait or as an item with its number. Set
 * stores the data and picks one of the two halves of the layout, which ShowPortrait or ShowItem
 * then fills. IconOf finds the picture for both halves and can also be used without a card. Taps
 * read the stored data when they happen, so a card that is set again opens the details of its new
 * content.
 */
#include "game/reward/ShopItemInfoView.h"

#include <map>

#include "data/masterdata/CharaMstDataManager.h"
#include "data/masterdata/EquipMstDataManager.h"
#include "data/masterdata/ItemMstDataManager.h"
#include "data/protocol/schema/GameData.pb.h"
#include "engine/base/Format.h"
#include "framework/dialog/DialogManager.h"
#include "framework/widget/ButtonExtension.h"
#include "game/assets/AssetManager.h"
#include "game/reward/DialogItemGetInfo.h"
#include "game/reward/ItemUtility.h"
#include "game/reward/PackObjHelper.h"

namespace game {
namespace {

// Kinds that the shop has pictures of its own for.
const std::map<int32_t, const char*> ShopIcons{
    {Msg::PackObjType_Rice, "Rice"},
    {Msg::PackObjType_Iron, "Iron"},
    {Msg::PackObjType_Elixir, "Elixir"},
    {Msg::PackObjType_HalfRice, "Rice-50"},
    {Msg::PackObjType_FullRice, "Rice-100"},
    {Msg::PackObjType_HalfIron, "Iron-50"},
    {Msg::PackObjType_FullIron, "Iron-100"},
    {Msg::PackObjType_HalfRecruit, "Rice"},
    {Msg::PackObjType_FullRecruit, "Rice"},
    {Msg::PackObjType_HalfElixir, "Elixir-50"},
    {Msg::PackObjType_FullElixir, "Elixir-100"},
    {Msg::PackObjType_FullQuestStamina, "world-stamina-recovery-FULL"},
    {Msg::PackObjType_FullGuildBossStamina, "Gigant-stamina-recovery-FULL"},
    {Msg::PackObjType_FullPvpStamina, "PVP-stamina-recovery-FULL"},
    {Msg::PackObjType_CharacterCapacity, "Hero+"},
    {Msg::PackObjType_DeckCapacity, "Hero-Team-+"},
};

// Decides which half of the card is used. It covers more kinds than CharaOf, so a portrait needn't
// have character data behind it.
bool IsPortrait(int32_t type) {
    return type == Msg::PackObjType_Character || type == Msg::PackObjType_Avarar ||
           type == Msg::PackObjType_EnemyAvarar || type == Msg::PackObjType_TitanAvarar;
}

// None for the pictures of monsters and titans, whose ids aren't those of characters.
const CharaMstData* CharaOf(const PackObj& data) {
    const bool isChara = data.Type == Msg::PackObjType_Character || data.Type == Msg::PackObjType_Avarar;
    return isChara ? CharaMstDataManager::Instance()->GetMstById(data.Id) : nullptr;
}

}  // namespace

// The shop's own table comes first and overrides the general icons: a HalfRecruit is shown as
// "Rice", whatever its id. Avatars are loaded by id from the set they belong to. What is left,
// Character included, gets the icon from its item info. Without an AssetManager the result is null
// for all kinds.
engine::SpriteRef ShopItemInfoView::IconOf(int32_t type, int32_t id) {
    AssetManager* assets = AssetManager::Instance();
    if (!assets) return nullptr;
    if (const auto icon = ShopIcons.find(type); icon != ShopIcons.end())
        return assets->LoadShopIcon(icon->second);
    if (type == Msg::PackObjType_Avarar) return assets->LoadCharacterIcon(id);
    if (type == Msg::PackObjType_EnemyAvarar) return assets->LoadMonsterIcon(id);
    if (type == Msg::PackObjType_TitanAvarar) return assets->LoadTitanIcon(id);
    if (type == Msg::PackObjType_Exp) return PackObjHelper::Icon(type, id, PackObjHelper::IconType::Large);
    return ItemUtility::GetItemInfo(type, id, false).Icon;
}

void ShopItemInfoView::Awake() {
    BindTap(*_btnChara, UiSound::None, [this] {
        // Portraits of monsters and titans have no character data, so tapping them does nothing.
        // An avatar's id is that of its character, which is why the dialog can be asked for a
        // Character in both cases.
        if (CharaOf(itemData))
            PackObjHelper::ShowInfoDialog(Msg::PackObjType_Character, itemData.Id, {}, false);
    });
    BindTap(*_btnItem, UiSound::None, [this] { OpenDetails(); });
}

void ShopItemInfoView::Set(const Msg::PackObjData& data, ShowInfo info) {
    Set(PackObj{data.type(), data.id(), data.num()}, info);
}

void ShopItemInfoView::Set(const PackObj& data, ShowInfo info) {
    // Stored before anything is shown, because ShowPortrait and ShowItem read itemData instead of
    // taking it as a parameter.
    itemData = data;
    const bool isPortrait = IsPortrait(itemData.Type);
    _Chara->SetActive(isPortrait);
    _Item->SetActive(!isPortrait);
    if (isPortrait) {
        ShowPortrait(info);
    } else {
        ShowItem(info);
    }
}

void ShopItemInfoView::ShowPortrait(ShowInfo info) {
    _ImgChara->SetSprite(IconOf(itemData.Type, itemData.Id));
    const CharaMstData* chara = CharaOf(itemData);
    // Zero hides each star, for portraits without character data.
    _CharaRarity->SetRarity(chara ? chara->Rarity : 0);
    // With NONE the whole row is hidden, even though its stars have been set.
    _CharaRarity->GetObject().SetActive(info == RARITY);
}

void ShopItemInfoView::ShowItem(ShowInfo info) {
    _ImgItem->SetSprite(IconOf(itemData.Type, itemData.Id));
    if (itemData.Type == Msg::PackObjType_Gem || itemData.Type == Msg::PackObjType_PaidGem)
        _ImgItem->GetObject().place.SetSize({68, 60});
    _ItemRarity->SetRarity(PackObjHelper::Rarity(itemData.Type, itemData.Id));
    _ItemRarity->GetObject().SetActive(info == RARITY);
    _ItemNum->SetText(engine::Format("×{0}", itemData.Num));

    // Stays null for other kinds, which hides the attribute icon below. The sprite is loaded just
    // for equipment that was found, since its name contains the attribute: 3 gives
    // "icon_attribute3_s".
    const EquipMstData* equip = itemData.Type == Msg::PackObjType_Equipment
                                    ? EquipMstDataManager::Instance()->GetEquipMst(itemData.Id)
                                    : nullptr;
    _ImgAttribute->GetObject().SetActive(equip);
    if (equip)
        _ImgAttribute->LoadSprite(engine::Format("AtlasUI/chara/icon_attribute{0}_s", equip->Attribute));

    const GeneralItemMstData* item = itemData.Type == Msg::PackObjType_GeneralItem
                                         ? ItemMstDataManager::Instance()->GetGeneralItemMst(itemData.Id)
                                         : nullptr;
    // Zero stands for "no effect to show", be it another kind, an unknown item or an item without
    // a bonus. A value of 20 is shown as "20%UP".
    const int32_t effect = item ? item->EffectParam2 : 0;
    _GeneralItemEffect->GetObject().SetActive(effect > 0);
    _GeneralItemEffect->SetText(engine::Format("{0}%UP", effect));
}

void ShopItemInfoView::OpenDetails() const {
    const auto category = DialogItemGetInfo::CategoryOf(itemData.Type);
    auto* dialogs = DialogManager::Instance();
    // Kinds without a category have no details, so the tap is ignored.
    if (!category || !dialogs) return;
    dialogs->OpenOverlayDialog<DialogItemGetInfo>(DialogType::ItemGetInfoMini, [&](auto& dialog) {
        dialog.SetItemMstId(*category, itemData.Id, DialogItemGetInfo::Description);
    });
}

}  // namespace game
