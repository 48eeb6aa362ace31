/*
 * Draws the icons of the player's bag and handles the use of an item. ItemIconListView gives each
 * icon a BagEntry and then calls Refresh, which looks the data up again through Entry on every
 * call. GeneralItemIconView extends the base Refresh, while EquipIconView replaces it, because its
 * entry names a kind of equipment and a level instead of an item record.
 */
#include "game/item/ItemIconView.h"

#include <algorithm>

#include "data/masterdata/EquipMstDataManager.h"
#include "data/masterdata/ItemMstDataManager.h"
#include "data/playerdata/CharaComponent.h"
#include "data/playerdata/ItemComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "engine/base/Format.h"
#include "engine/objects/Need.h"
#include "framework/dialog/DialogManager.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/StringExtension.h"
#include "framework/widget/ButtonExtension.h"
#include "game/assets/AssetManager.h"
#include "game/chara/CharaUtility.h"
#include "game/item/ItemListViews.h"
#include "game/item/ItemStamina.h"
#include "game/item/ItemUseDialogs.h"

namespace game::item {
namespace {

enum GeneralItemType : int32_t { Instant = 1, Booster = 2, Ticket = 3 };

int32_t PackTypeOf(Msg::ItemType type) {
    // Any type other than the first two counts as material.
    return type == Msg::BattleItem    ? Msg::PackObjType_BattleItem
           : type == Msg::GeneralItem ? Msg::PackObjType_GeneralItem
                                      : Msg::PackObjType_Material;
}

// The result can be null, so each caller checks it before use.
std::shared_ptr<ItemDataShadow> Record(int32_t itemDataId) {
    return PlayerManager::Player()->ItemAttr->GetItemById(itemDataId);
}

}  // namespace

// --- Icons of every kind ---------------------------------------------------------------------------------

void ItemIconView::SetIsVisible(bool isVisible) {
    _root->SetActive(isVisible);
    if (!isVisible) ShowBadge({});
}

void ItemIconView::Refresh() {
    const auto record = Record(Entry.Id);
    // Both early returns leave the icon showing what it showed before.
    if (!record) return;
    const Msg::ItemType type = ItemDataExtensions::GetItemType(*record);
    // Entry.Id identifies the player's record, while texts and pictures need the master id taken
    // from that record.
    const int32_t id = ItemDataExtensions::GetMstId(*record);
    const ItemInfo info = ItemUtility::Describe(PackTypeOf(type), id);
    if (info.NameId.empty()) return;
    _name->SetTextId(info.NameId);
    _description->SetTextId(info.DescId);
    _num->SetText(engine::Format("×{0}", record->Num));
    _rarity->SetRarity(info.Rarity);
    _iconItem.Load(&AssetManager::AsyncLoadItemIcon, id, type);
    ShowBadge(ItemUtility::GetDiffCountBadge(Entry.Id));
}

void ItemIconView::ShowBadge(const ItemBadgeData& badge) {
    // At most one mark shows: 3 added pieces of a new item light _markNew, 3 more of a known one
    // show "+3", and 0 hides both.
    _markNew->SetActive(badge.AddNum > 0 && badge.IsNew);
    _markNumber->SetActive(badge.AddNum > 0 && !badge.IsNew);
    Need<engine::Text>(*_markNumber, "Text").SetText(engine::Format("+{0}", badge.AddNum));
}

// --- What can be used ------------------------------------------------------------------------------------

void GeneralItemIconView::Awake() {
    _btnUse->SetBtnEvent(
        [this](engine::Button& tapped) {
            // A tap on the disabled button arrives here too, and is told apart by its address.
            if (&tapped != _btnUse->BtnDisable()) OnUse();
        },
        UiSound::Play_ui_select_a);
}

void GeneralItemIconView::Refresh() {
    const auto record = Record(Entry.Id);
    if (!record || record->Num < 1) {
        // The last item of this kind was used, so the list gets shorter.
        if (auto* list = GetObject().GetAbove<ItemListView>()) list->Refresh();
        return;
    }
    // The base version comes first, as it sets the full name that is shortened below.
    ItemIconView::Refresh();
    const GeneralItemMstData* item =
        ItemMstDataManager::Instance()->GetGeneralItemMst(ItemDataExtensions::GetMstId(*record));
    if (!item) return;
    // Only the first part of "Experience・1 hour": _dayInfo shows the time.
    std::string name = Localize(item->NameId);
    // For "Experience・1 hour" rfind gives 10, and the name is cut to "Experience". A name without
    // the separator stays whole.
    if (const size_t end = name.rfind("・"); end != std::string::npos) name.resize(end);
    // The text is already localized, so it goes to the Text component directly and not through
    // SetTextId.
    _name->GetObject().Get<engine::Text>()->SetText(name);

    const bool isBoost = item->EffectParam2 > 0;
    _extraInfo->GetObject().SetActive(isBoost);
    _dayInfo->GetObject().SetActive(isBoost);
    _extraInfo->SetText(engine::Format("{0}%UP", item->EffectParam2));
    constexpr int32_t ThreeDays = 72, Week = 168;  // hours
    // The longer limit is tested first: 168 hours or more gives BOOSTER_LENGTH_3, 100 hours
    // BOOSTER_LENGTH_2, and 71 hours BOOSTER_LENGTH_1.
    _dayInfo->SetText(Localize(item->EffectParam1 >= Week        ? "BOOSTER_LENGTH_3"
                               : item->EffectParam1 >= ThreeDays ? "BOOSTER_LENGTH_2"
                                                                 : "BOOSTER_LENGTH_1"));
    ShowUse(*item);
}

void GeneralItemIconView::ShowUse(const GeneralItemMstData& item) {
    // Of the tickets, only those with ids 7 to 9 get a use button.
    const bool isGachaTicket = item.Type == Ticket && item.Id >= 7 && item.Id <= 9;
    _btnUse->GetObject().SetActive(item.Type == Instant || item.Type == Booster || isGachaTicket);
    // Stays empty for a booster or ticket, which leaves the button enabled. Only an instant item
    // whose stamina is already full disables it.
    const auto stamina = item.Type == Instant ? ItemStamina::Of(item.EffectType) : std::nullopt;
    _btnUse->SetIsInteractable(!stamina || !stamina->IsFull);
}

void GeneralItemIconView::OnUse() {
    // Looked up again, because the record may have gone since the last Refresh.
    const auto record = Record(Entry.Id);
    const GeneralItemMstData* item =
        record ? ItemMstDataManager::Instance()->GetGeneralItemMst(ItemDataExtensions::GetMstId(*record))
               : nullptr;
    if (!item) return;
    // The ticket's id isn't checked here; that relies on ShowUse having hidden the button for the
    // others.
    if (item->Type == Ticket) {
        TransitionManager::Instance()->ChangeScene(TransitionManager::GACHA_SCENE);
        return;
    }
    // The dialog gets Refresh as its callback, which reads the new count, or refreshes the whole
    // list once nothing is left.
    DialogManager::Instance()->OpenDialog<DialogItemUse>(
        item->Type == Booster ? DialogType::ItemUseBooster : DialogType::ItemUseStaminaRecovery,
        [this](auto& dialog) { dialog.SetItemDataId(Entry.Id, Guard([this] { Refresh(); })); });
}

// --- Equipment -------------------------------------------------------------------------------------------

void EquipIconView::Refresh() {
    // Here Entry.Id is the master id itself, so no player record is looked up.
    const EquipMstData* equip = EquipMstDataManager::Instance()->GetEquipMst(Entry.Id);
    if (!equip) return;
    _name->SetTextId(equip->NameId);
    _description->SetTextId(equip->DescId);
    _rarity->SetRarity(equip->Rarity);
    _level->SetText(engine::Format("Lv.{0}", Entry.Level));
    _iconAttribute->SetSprite(CharaUtility::GetAttributeIcon(equip->Attribute, true));
    // One icon stands for all pieces of the same kind and level: three at level 2 and one at level
    // 3 make two entries, "×3" and "×1". Deleted pieces are still in the list and must be skipped.
    const auto count = std::ranges::count_if(
        PlayerManager::Player()->CharaAttr->EquipDataList.AllData(), [this](const auto& piece) {
            return !piece->GetDeleted() && piece->EquipMstId == Entry.Id && piece->Level == Entry.Level;
        });
    _num->SetText(engine::Format("×{0}", static_cast<int>(count)));
    _iconItem.Load(&AssetManager::AsyncLoadEquipIcon, Entry.Id);
    ShowBadge(ItemUtility::GetEquipDiffCountBadge(Entry.Id, Entry.Level));

    ShowParam(0, equip->AtkRate(Entry.Level));
    ShowParam(1, equip->DefRate(Entry.Level));
    ShowParam(2, equip->HpRate(Entry.Level));
    const float critical = equip->CriticalRate(Entry.Level), dodge = equip->AvoidanceRate(Entry.Level);
    // Critical and dodge share the fourth place, and critical wins if both are above zero. With
    // critical 0 and dodge 5, it shows "5%" and the dodge icon; with both 0, text and icon are
    // hidden.
    ShowParam(3, critical > 0 ? critical : dodge);
    const bool hasFourth = critical > 0 || dodge > 0;
    _paramList[3]->GetObject().SetActive(hasFourth);
    _iconParam4->GetObject().SetActive(hasFourth);
    _iconParam4->SetSprite(
        CharaUtility::GetParamIcon(critical > 0 ? CharaParamType::Critical : CharaParamType::Dodge));
}

void EquipIconView::ShowParam(int index, float rate) {
    // Keeps at most one decimal, so 12.5 gives "12.5%" and 12 gives "12%"; zero shows as a dash.
    _paramList[index]->SetText(rate > 0 ? engine::Format("{0:0.#}%", rate) : "-");
}

// --- A row -----------------------------------------------------------------------------------------------

const std::vector<engine::Ref<ItemIconView>>& ItemIconListView::IconList() {
    // The icons are searched for on the first call and kept, so icons added below this row later
    // aren't noticed.
    if (icons_.empty())
        for (ItemIconView* icon : GetObject().GetAllBelow<ItemIconView>()) icons_.emplace_back(icon);
    return icons_;
}

void ItemIconListView::RefreshCellView() {
    // The row can be asked to refresh before it has been given any entries.
    if (!entries_) return;
    RecycleScrollerCellViewExtension::RefreshMultiCell(
        *this, *entries_, IconList(), [](const BagEntry& entry, const engine::Ref<ItemIconView>& icon) {
            // Entry must be set before Refresh, which reads everything through it.
            icon->Entry = entry;
            icon->Refresh();
        });
}

}  // namespace game::item
