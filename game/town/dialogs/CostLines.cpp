/*
 * Fills the small cost and building views from the master data and the player's data. The cost
 * lines come from static Create methods, which build a prefab, and they keep the amount for one
 * piece so that Refresh can scale it by a count. ConstructOption works differently, as a cell that
 * a list reuses: Set binds its button, and Refresh then replaces all that the button's handler
 * depends on whenever the cell shows another type.
 */
#include "game/town/dialogs/CostLines.h"

#include "data/masterdata/BuildingMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/ItemComponent.h"
#include "data/playerdata/RecordExtensions.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "engine/base/Format.h"
#include "framework/dialog/DialogManager.h"
#include "framework/shared/CommonFunc.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/util/GameObjectUtil.h"
#include "framework/widget/ButtonExtension.h"
#include "game/assets/AssetManager.h"
#include "game/town/BuildingItem.h"
#include "game/town/BuildingManager.h"
#include "game/town/BuildingUtility.h"
#include "game/town/dialogs/DialogBuildingItemInfo.h"

using engine::Format;

namespace game {
namespace {

constexpr engine::Color TooMuch{1, 0.4f, 0, 1};

// Wraps the text in rich text tags, so that part of a line can be red while the rest keeps its
// colour.
std::string InRed(const std::string& text, bool isRed) {
    return isRed ? "<color=#ff0000>" + text + "</color>" : text;
}

}  // namespace

// --- What something costs --------------------------------------------------------------------------------

NeededMaterial* NeededMaterial::Create(std::string_view path, int32_t id, Msg::ItemType itemType, int32_t num,
                                       engine::Object* parent, bool isShort) {
    auto* line = GameObjectUtil::CreatePrefab<NeededMaterial>(path, parent);
    if (!line) return nullptr;
    if (AssetManager* assets = AssetManager::Instance())
        line->_image->SetSprite(assets->LoadItemIcon(id, itemType));
    // Without a player the line still appears, with 0 owned.
    const Player* player = PlayerManager::Player();
    line->id_ = id;
    line->num_ = num;
    line->owned_ = player ? player->ItemAttr->GetItemNum(itemType, id) : 0;
    // The caller decides on isShort; it isn't worked out from the two numbers here. With 3 owned,
    // 5 needed and isShort set, the text is "3 / <color=#ff0000>5</color>".
    line->_numText->SetText(Format("{0} / {1}", line->owned_, InRed(std::to_string(num), isShort)));
    return line;
}

void NeededMaterial::Awake() {
    // The handler reads id_ when the button is tapped, so it doesn't matter whether Create has
    // filled the field before the binding.
    BindTap(*_helpButton, [this] {
        DialogManager::Instance()->OpenDialog<DialogBuildingItemInfo>(
            DialogType::BuildingItemInfo, [this](auto& dialog) {
                dialog.SetItemMstId(InventoryItemType::Material, id_, DialogBuildingItemInfo::HowToGet);
            });
    });
}

// Starts from the amount for one piece each time, so repeated calls don't add up. With 7 owned and
// 3 for each piece, a count of 4 gives "7 / 12". The owned number is the one read in Create.
void NeededMaterial::Refresh(int32_t count) { _numText->SetText(Format("{0} / {1}", owned_, count * num_)); }

NeededResource* NeededResource::Create(std::string_view path, int32_t kind, int32_t num,
                                       engine::Object* parent, bool isShort) {
    auto* line = GameObjectUtil::CreatePrefab<NeededResource>(path, parent);
    if (!line) return nullptr;
    line->num_ = num;
    line->_image->SetSprite(BuildingUtility::GetResourceIcon(kind, true));
    line->_numText->SetText(InRed(CommonFunc::GetResourceNumFormat(num), isShort));
    return line;
}

// The count multiplies the amount kept by Create, not the one shown last: 200 for one piece and a
// count of 3 give 600 before formatting.
void NeededResource::Refresh(int32_t count) {
    _numText->SetText(CommonFunc::GetResourceNumFormat(count * num_));
}

InventoryResource* InventoryResource::Create(std::string_view path, engine::Object* parent) {
    return GameObjectUtil::CreatePrefab<InventoryResource>(path, parent);
}

void InventoryResource::Set(int32_t resourceType1, int32_t num1, int32_t resourceType2, int32_t num2,
                            int32_t resourceType3, int32_t num3) {
    const std::pair<int32_t, int32_t> resources[] = {
        {resourceType1, num1}, {resourceType2, num2}, {resourceType3, num3}};
    for (int i = 0; i < 3; ++i) {
        const auto [kind, num] = resources[i];
        // The first slot is filled whatever its kind. After it, a kind of 0 ends the loop even if
        // a later one is set: kinds 1, 0, 3 fill only the first slot.
        if (i > 0 && kind == 0) return;
        _slot[i]->SetActive(true);
        _icon[i]->SetSprite(BuildingUtility::GetResourceIcon(kind, true));
        _num[i]->SetText(CommonFunc::GetResourceNumFormat(num));
    }
}

void InventoryResource::SetPlayers(int32_t resourceType1, int32_t resourceType2) {
    const Player* player = PlayerManager::Player();
    if (!player) return;
    const auto& resource = player->BaseAttr->Resource;
    // The closing 0 keeps the third slot out. A resourceType2 of 0 likewise leaves just the first.
    Set(resourceType1, PlayerResourceDataShadowEx::Current(resource, resourceType1), resourceType2,
        PlayerResourceDataShadowEx::Current(resource, resourceType2), 0, 0);
}

// --- What there is to build ------------------------------------------------------------------------------

ConstructOption* ConstructOption::Create(engine::Object* parent) {
    return GameObjectUtil::CreateTemplate<ConstructOption>("Building/Dialog/ConstructOption", parent);
}

void ConstructOption::Set(BuildAction constructAction) {
    GetObject().SetActive(true);
    // The type and the shortage are read at the tap, not copied at the binding, so one binding
    // serves the cell for every building it shows. A shortage leads to the dialog about missing
    // resources in place of constructAction.
    BindTap(*_buildButton, [this, constructAction = std::move(constructAction)] {
        if (isNotEnoughItem_)
            BuildingManager::Instance()->ShowNecessaryResource(BuildingShortage::Resourse);
        else if (constructAction)
            constructAction(type_);
    });
}

void ConstructOption::Refresh(Msg::BuildingType type) {
    const BuildingMstDataManager& rules = BuildingRules();
    type_ = type;
    // Has to be cleared before the early return below. A type without a construction row would
    // otherwise keep the shortage of the building that the cell showed before.
    isNotEnoughItem_ = false;
    ShowPressed(false);  // a row that was scrolled away while it was pressed got no OnPointerUp
    _image->SetSprite(BuildingUtility::GetSelectBuildingSprite(type));
    if (const TypeMst* row = rules.GetTypeMst(type)) {
        _title->SetTextId(row->Name);
        _description->SetTextId(row->Info);
    }
    // Building something new counts as the upgrade to level 1, so price and time come from that
    // row. Without one the price is hidden and a tap goes straight to the action.
    const UpgradeMst* construction = rules.GetUpgradeMst(type, 1);
    _price->SetActive(construction != nullptr);
    if (!construction) return;
    isNotEnoughItem_ = !BuildingItem::IsHave(construction->Material, construction->MaterialNum);
    _timeText->SetText(DateTimeUtil::SecondToLocalizeTime(rules.GetUpgradeBuildingRequiredTime(type, 1)));
    _itemImage->SetSprite(BuildingUtility::GetResourceIcon(construction->Material, true));
    _numText->SetText(std::to_string(construction->MaterialNum));
    // Both colours are set explicitly, since a reused cell may still have the colour of its last
    // row.
    _numText->SetColor(isNotEnoughItem_ ? TooMuch : engine::Color::White());
}

void ConstructOption::ShowPressed(bool isPressed) {
    _imagePanel->SetActive(isPressed);
    _imageBack->SetActive(isPressed);
}

}  // namespace game
