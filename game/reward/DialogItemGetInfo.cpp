/*
 * Shows one item or piece of equipment in a dialog: name, rarity, picture, and either its
 * description or where to get it. Open hands the choice to SetItemMstId, which stores it in the
 * fields and redraws through Refreah. Refreah looks up the master row for the category and fills
 * the widgets from it; for a material it lets MaterialGetInfo build a longer text with the areas
 * that drop it. The box around the text is sized last, because its height follows from the text.
 */
#include "game/reward/DialogItemGetInfo.h"

#include <algorithm>

#include "data/masterdata/EquipMstDataManager.h"
#include "data/masterdata/ItemMstDataManager.h"
#include "data/masterdata/QuestMstDataManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "framework/dialog/DialogManager.h"
#include "framework/shared/StringExtension.h"
#include "framework/widget/ButtonExtension.h"
#include "game/assets/AssetManager.h"
#include "game/reward/ItemUtility.h"

namespace game {

void DialogItemGetInfo::Init() {
    DialogBehaviour::Init();
    // The close button is an optional field, so a layout without one must not bind a tap.
    if (_btnClose) BindDelayedTap(*_btnClose, UiSound::Play_ui_cancel, [this] { Close(); });
}

void DialogItemGetInfo::Open(InventoryItemType category, int32_t itemMstId, InfoType type, Action onClose) {
    if (auto* dialogs = DialogManager::Instance())
        dialogs->OpenDialog<DialogItemGetInfo>(
            DialogType::ItemGetInfo, [&](auto& dialog) { dialog.SetItemMstId(category, itemMstId, type); },
            std::move(onClose));
}

std::optional<InventoryItemType> DialogItemGetInfo::CategoryOf(int32_t type) {
    switch (type) {
        case Msg::PackObjType_Equipment:
            return InventoryItemType::Equip;
        case Msg::PackObjType_Material:
            return InventoryItemType::Material;
        case Msg::PackObjType_GeneralItem:
            return InventoryItemType::General;
        case Msg::PackObjType_BattleItem:
            return InventoryItemType::Battle;
        default:
            return {};
    }
}

// All three fields are set before the redraw, because Refreah and MaterialGetInfo take no
// arguments and read them from the dialog.
void DialogItemGetInfo::SetItemMstId(InventoryItemType category, int32_t itemMstId, int32_t type) {
    _category = category;
    _itemMstId = itemMstId;
    _type = type;
    Refreah();
}

void DialogItemGetInfo::Refreah() {
    AssetManager* assets = AssetManager::Instance();
    // With no master row the name, rarity and text stay as they were. Any type other than HowToGet
    // shows the description.
    const auto show = [&](const auto* mst, const std::string& getInfoId) {
        if (!mst) return;
        _name->SetTextId(mst->NameId);
        _rarity->SetRarity(mst->Rarity);
        _description->SetText(Localize(_type == HowToGet ? getInfoId : mst->DescId));
    };
    const ItemMstDataManager& items = *ItemMstDataManager::Instance();
    switch (_category) {
        case InventoryItemType::Battle: {
            const auto* item = items.GetBattleItemMstById(_itemMstId);
            // The argument is evaluated before show can test for null, so the missing row has to
            // be handled here as well.
            show(item, item ? item->GetInfoId : "");
            if (assets) _icon.Show(assets->LoadItemIcon(_itemMstId, Msg::BattleItem));
            break;
        }
        case InventoryItemType::Equip: {
            const auto* equip = EquipMstDataManager::Instance()->GetEquipMst(_itemMstId);
            show(equip, equip ? equip->GetInfoId() : "");
            if (assets) _icon.Show(assets->LoadEquipIcon(_itemMstId));
            break;
        }
        case InventoryItemType::Material: {
            const auto* material = items.GetMaterialMstById(_itemMstId);
            show(material, material ? material->GetInfoId : "");
            // Replaces the plain text that show has just set, so it must come after it. The row is
            // checked here because MaterialGetInfo dereferences it without a test.
            if (material && _type == HowToGet) _description->SetText(MaterialGetInfo());
            if (assets) _icon.Show(assets->LoadItemIcon(_itemMstId, Msg::Material));
            break;
        }
        case InventoryItemType::General: {
            const auto* item = items.GetGeneralItemMst(_itemMstId);
            show(item, item ? item->GetInfoId : "");
            if (item) _icon.Load(&AssetManager::AsyncLoadItemIcon, _itemMstId, Msg::GeneralItem);
            break;
        }
    }
    constexpr float MostHeight = 480;
    // Measured after the text is set. A text 300 high gets a box of 300, one of 700 gets 480.
    _details->SetPreferredHeight(std::min(_description->PreferredHeight(), MostHeight));
}

std::string DialogItemGetInfo::AreasTitle() const { return Localize("SYS_info_90012"); }

// How to get the material, with a line for each quest area that drops it.
std::string DialogItemGetInfo::MaterialGetInfo() const {
    const auto* material = ItemMstDataManager::Instance()->GetMaterialMstById(_itemMstId);
    std::string text = Localize(material->GetInfoId, material->DropConditionAreaId);
    const std::vector<int32_t> areas = ItemUtility::GetMaterialDropAreaIdList(_itemMstId);
    // Without areas the title is left out too. Each area begins with its own line break, so two
    // areas give the title followed by two lines.
    if (!areas.empty()) text += AreasTitle();
    for (int32_t id : areas) {
        const NormalAreaMst* area = QuestMstDataManager::Instance()->GetNormalAreaMst(id);
        // The area's Name is itself a text id, so it is localized first and then put into the
        // line's pattern together with the area's id.
        text += "\n" + Localize("SYS_info_90009", Localize(area->Name), id);
    }
    return text;
}

}  // namespace game
