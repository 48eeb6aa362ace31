#pragma once

#include <cstdint>

#include "data/playerdata/Records.h"

namespace Msg {
enum CharaFlagsType : int;
enum EquipFlagsType : int;
}  // namespace Msg

namespace game {

// A character's values: whole numbers on the screens, fractions while they are computed.
template <class T>
struct BaseParam {
    T Atk{}, Def{}, Hp{}, Critical{}, Avoidance{}, Power{};
};

// How strong a character with these values is, as one number. `level` counts all levels that it has gained,
// also those before its grade-ups.
int32_t CalcPower(int32_t level, float atk, float def, float hp);

// The values of the player's characters and equipment, computed from the master data; 0 for unknown ones.
struct CharaDataExtensions {
    // --- Characters, at their level and grade, without equipment ---
    static int32_t Hp(const CharaDataShadow& chara);
    static int32_t Atk(const CharaDataShadow& chara);
    static int32_t Def(const CharaDataShadow& chara);
    static int32_t GetGradeNo(const CharaDataShadow& chara);  // as screens show it

    static bool GetIsLock(const CharaDataShadow& chara);
    static bool GetIsGuest(const CharaDataShadow& chara);
    static void SetIsLock(CharaDataShadow& chara, bool isLock);
    static void SetIsGuest(CharaDataShadow& chara, bool isGuest);
    // Whether any of the bits is set.
    static bool GetDataFlag(const CharaDataShadow& chara, Msg::CharaFlagsType flag);
    static void SetDataFlag(CharaDataShadow& chara, Msg::CharaFlagsType flag, bool isSet);

    // --- Equipment: by how much it raises its owner's values ---
    static float AtkRate(const EquipDataShadow& equip);
    static float DefRate(const EquipDataShadow& equip);
    static float HpRate(const EquipDataShadow& equip);
    static float CriticalRate(const EquipDataShadow& equip);
    static float AvoidanceRate(const EquipDataShadow& equip);

    static bool GetIsLock(const EquipDataShadow& equip);
    static void SetIsLock(EquipDataShadow& equip, bool isLock);
    static bool GetEquipFlags(const EquipDataShadow& equip, Msg::EquipFlagsType flag);
    static void SetEquipFlags(EquipDataShadow& equip, Msg::EquipFlagsType flag, bool isSet);
};

}  // namespace game
