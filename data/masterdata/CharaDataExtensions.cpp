/*
 * Derives the values of characters and equipment from the player's records and the master data,
 * and reads and changes the flags in those records. The value getters hand a member function of
 * the master row to one shared helper, which finds the row and calls it with the record's level.
 * The flag methods end in one pair for each kind of record, and both setters share one helper for
 * the bits.
 */
#include "data/masterdata/CharaDataExtensions.h"

#include <cmath>

#include "data/masterdata/EquipMstDataManager.h"
#include "data/masterdata/PlayerMstDataManager.h"
#include "data/protocol/schema/GameEnum.pb.h"

namespace game {
namespace {

const CharaMstData* MstOf(const CharaDataShadow& chara) {
    return CharaMstDataManager::Instance()->GetMstById(chara.CharaMstId);
}

// `value` picks the getter, so the lookup and the 0 for an unknown character stand in one place.
int32_t ValueOf(const CharaDataShadow& chara, int32_t (CharaMstData::*value)(int32_t, int32_t) const) {
    const CharaMstData* mst = MstOf(chara);
    return mst ? (mst->*value)(chara.Level, chara.GradeUpCount) : 0;
}

// Equipment has no grade-ups here: its rate depends on the level alone.
float RateOf(const EquipDataShadow& equip, float (EquipMstData::*rate)(int32_t) const) {
    const EquipMstData* mst = EquipMstDataManager::Instance()->GetEquipMst(equip.EquipMstId);
    return mst ? (mst->*rate)(equip.Level) : 0;
}

template <class Record>
void SetBits(Record& record, int32_t bits, bool isSet) {
    // Other flags keep their state: with flags 5, setting bit 4 leaves 5 and clearing it leaves 1.
    // The new value goes in through the record's own Set, not by plain assignment.
    record.Set(record.Flags, isSet ? record.Flags | bits : record.Flags & ~bits);
}

}  // namespace

// --- Characters ------------------------------------------------------------------------------------------

int32_t CalcPower(int32_t level, float atk, float def, float hp) {
    const float c1 = GameRules().BattleDmgConst1, c2 = GameRules().BattleDmgConst2;
    const float a = c1 * static_cast<float>(level);
    const float n = a + def + c2;
    // The same as atk * hp * (1 + def / (a + c2)), so a + c2 must not be 0. With a + c2 = 100, def
    // 50, atk 20 and hp 300, q is 9000.
    const float q = atk * hp * n / (a + c2);
    // The root is cut to a whole number: 9000 gives 94.
    return static_cast<int32_t>(std::sqrt(q));
}

int32_t CharaDataExtensions::Hp(const CharaDataShadow& chara) { return ValueOf(chara, &CharaMstData::GetHp); }
int32_t CharaDataExtensions::Atk(const CharaDataShadow& chara) {
    return ValueOf(chara, &CharaMstData::GetAtk);
}
int32_t CharaDataExtensions::Def(const CharaDataShadow& chara) {
    return ValueOf(chara, &CharaMstData::GetDef);
}

// Counts on from the first grade of the rarity: a first grade of 3 and two grade-ups give 5. It is
// 0 if the character or its rarity has no master row.
int32_t CharaDataExtensions::GetGradeNo(const CharaDataShadow& chara) {
    const CharaMstData* mst = MstOf(chara);
    const RarityMstData* rarity = mst ? CharaMstDataManager::Instance()->GetRarityMst(mst->Rarity) : nullptr;
    return rarity ? rarity->GradeFirst + chara.GradeUpCount : 0;
}

bool CharaDataExtensions::GetIsLock(const CharaDataShadow& chara) {
    return GetDataFlag(chara, Msg::CharaFlags_IsLock);
}
bool CharaDataExtensions::GetIsGuest(const CharaDataShadow& chara) {
    return GetDataFlag(chara, Msg::CharaFlags_IsGuest);
}
void CharaDataExtensions::SetIsLock(CharaDataShadow& chara, bool isLock) {
    SetDataFlag(chara, Msg::CharaFlags_IsLock, isLock);
}
void CharaDataExtensions::SetIsGuest(CharaDataShadow& chara, bool isGuest) {
    SetDataFlag(chara, Msg::CharaFlags_IsGuest, isGuest);
}
bool CharaDataExtensions::GetDataFlag(const CharaDataShadow& chara, Msg::CharaFlagsType flag) {
    return (chara.Flags & flag) != 0;
}
// `flag` may hold several bits; they are then set or cleared together.
void CharaDataExtensions::SetDataFlag(CharaDataShadow& chara, Msg::CharaFlagsType flag, bool isSet) {
    SetBits(chara, flag, isSet);
}

// --- Equipment -------------------------------------------------------------------------------------------

float CharaDataExtensions::AtkRate(const EquipDataShadow& equip) {
    return RateOf(equip, &EquipMstData::AtkRate);
}
float CharaDataExtensions::DefRate(const EquipDataShadow& equip) {
    return RateOf(equip, &EquipMstData::DefRate);
}
float CharaDataExtensions::HpRate(const EquipDataShadow& equip) {
    return RateOf(equip, &EquipMstData::HpRate);
}
float CharaDataExtensions::CriticalRate(const EquipDataShadow& equip) {
    return RateOf(equip, &EquipMstData::CriticalRate);
}
float CharaDataExtensions::AvoidanceRate(const EquipDataShadow& equip) {
    return RateOf(equip, &EquipMstData::AvoidanceRate);
}

bool CharaDataExtensions::GetIsLock(const EquipDataShadow& equip) {
    return GetEquipFlags(equip, Msg::EquipFlags_IsLock);
}
void CharaDataExtensions::SetIsLock(EquipDataShadow& equip, bool isLock) {
    SetEquipFlags(equip, Msg::EquipFlags_IsLock, isLock);
}
// Equipment has its own flags enum, so a character's flag must not be passed on to this one.
bool CharaDataExtensions::GetEquipFlags(const EquipDataShadow& equip, Msg::EquipFlagsType flag) {
    return (equip.Flags & flag) != 0;
}
void CharaDataExtensions::SetEquipFlags(EquipDataShadow& equip, Msg::EquipFlagsType flag, bool isSet) {
    SetBits(equip, flag, isSet);
}

}  // namespace game
