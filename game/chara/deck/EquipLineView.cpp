/*
 * Shows a piece of equipment next to the values it had when it was assigned. SetEquipDataId takes
 * those values as the base, and each later Refresh compares the current ones with them.
 */
#include "game/chara/deck/EquipLineView.h"

#include <algorithm>

#include "data/masterdata/EquipMstDataManager.h"
#include "data/playerdata/CharaComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "game/assets/AssetManager.h"
#include "game/chara/CharaUtility.h"
#include "game/reward/DialogItemGetInfo.h"

namespace game::chara {

void EquipLineView::SetEquipDataId(int32_t equipDataId) {
    EquipDataId = equipDataId;
    // Taken before Refresh, which needs it for the comparison. Right after this call both sides
    // come from the same state. If attack then rises from 100 to 120, the next Refresh passes 120
    // and 100.
    _baseParam = CharaUtility::GetEquipParam(equipDataId);
    Refresh();
}

void EquipLineView::Refresh() {
    const auto equip = PlayerManager::Player()->CharaAttr->GetEquipById(EquipDataId);
    const EquipMstData* mst =
        equip ? EquipMstDataManager::Instance()->GetEquipMst(equip->EquipMstId) : nullptr;
    _paramRoot->SetActive(mst);
    _emptyRoot->SetActive(!mst);
    if (!mst) {
        // Forgets a record that can't be shown, so a long press does nothing and the line stays
        // empty until the next SetEquipDataId.
        EquipDataId = -1;
        return;
    }
    _name->SetTextId(mst->NameId);
    // Rarity 3 turns on children 0 to 2 and turns off the rest, within the smaller of the two
    // limits.
    for (int32_t i = 0; i < std::min(_rarityNode->ChildCount(), CharaDefine::MAX_EQUIP_RARITY_NUM); ++i)
        _rarityNode->Child(i).SetActive(i < mst->Rarity);
    if (AssetManager* assets = AssetManager::Instance())
        _iconWeapon->SetSprite(assets->LoadEquipIcon(equip->EquipMstId));
    _skillName->SetTextId("---");
    _level->SetText(std::to_string(equip->Level));
    CharaUtility::UpdateEquipDiffParamsHud(
        CharaUtility::GetEquipParam(EquipDataId), _baseParam, {_atk.Get(), _atkChange.Get()},
        {_def.Get(), _defChange.Get()}, {_hp.Get(), _hpChange.Get()}, {_param4.Get(), _param4Change.Get()});
}

void EquipLineView::OnLongPressEvent() {
    const auto equip = PlayerManager::Player()->CharaAttr->GetEquipById(EquipDataId);
    if (equip)
        DialogItemGetInfo::Open(InventoryItemType::Equip, equip->EquipMstId, DialogItemGetInfo::Description);
}

}  // namespace game::chara
