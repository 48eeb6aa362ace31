/*
 * Builds the record that the forge's screens show by joining the player's own piece with its
 * master data, and tells whether the player still has that piece.
 */
#include "game/chara/equip/EquipData.h"

#include "data/masterdata/CharaDataExtensions.h"
#include "data/masterdata/EquipMstDataManager.h"
#include "data/playerdata/CharaComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"

namespace game::building {

// Each call gives a new record, so two records of the same piece are equal by Id but not by
// pointer. IsSelect and TeamName keep their defaults; the caller fills them in.
EquipDataRef EquipData::Make(int32_t equipDataId) {
    const auto equip = PlayerManager::Player()->CharaAttr->GetEquipById(equipDataId);
    const EquipMstData* mst =
        equip ? EquipMstDataManager::Instance()->GetEquipMst(equip->EquipMstId) : nullptr;
    if (!mst) return nullptr;
    auto data = std::make_shared<EquipData>();
    data->IsLock = CharaDataExtensions::GetIsLock(*equip);
    data->Id = equip->Id;
    data->EquipMstId = mst->Id;
    data->Name = mst->NameId;
    data->Rarity = mst->Rarity;
    data->Level = equip->Level;
    data->Attribute = mst->Attribute;
    data->AtkRate = CharaDataExtensions::AtkRate(*equip);
    data->DefRate = CharaDataExtensions::DefRate(*equip);
    data->HpRate = CharaDataExtensions::HpRate(*equip);
    data->CriRate = CharaDataExtensions::CriticalRate(*equip);
    data->DgrRate = CharaDataExtensions::AvoidanceRate(*equip);
    data->Exp = equip->Exp;
    return data;
}

// Empty places have a negative Id and never count as gone, so they don't trigger a rebuild of the
// list.
bool EquipData::IsGone() const { return Id >= 0 && !PlayerManager::Player()->CharaAttr->GetEquipById(Id); }

}  // namespace game::building
