#pragma once

#include <cstdint>
#include <memory>
#include <string>

namespace game::building {

// A piece of the player's equipment as the forge's screens show it. List and detail dialog hold the same
// record, so that a lock that one of them changes shows in both.
struct EquipData {
    bool IsLock = false, IsSelect = false;  // selected: to be fed to another piece
    int32_t Id = -1;                        // below 0: an empty place
    int32_t EquipMstId = 0;
    std::string Name;      // text id
    std::string TeamName;  // the player's name for the first deck that holds it
    int32_t Rarity = 0, Level = 0, Attribute = 0;
    float AtkRate = 0, DefRate = 0, HpRate = 0, CriRate = 0, DgrRate = 0;  // in per cent
    int32_t Exp = 0;

    // None when the player no longer has it, or the master data don't know it.
    static std::shared_ptr<EquipData> Make(int32_t equipDataId);
    std::shared_ptr<EquipData> Clone() const { return std::make_shared<EquipData>(*this); }
    // The player has it no longer, since it was fed here or on another device.
    bool IsGone() const;
};
using EquipDataRef = std::shared_ptr<EquipData>;

}  // namespace game::building
