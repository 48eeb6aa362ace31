/*
 * Holds the equipment tables and works out how much a piece raises its owner's values at a given
 * level. SetupFromMstData has to run before the lookups find anything. Pieces are found by id,
 * feeding values by rarity, and level-up rows by an id made from rarity and level. Lookups give
 * null when no row fits, so callers must check.
 */
#pragma once

#include <algorithm>
#include <cstdint>
#include <string>

#include "data/masterdata/CharaMstDataManager.h"
#include "framework/util/ThreadSingleton.h"

namespace game {

// Each member reads its own column while the row is being constructed.
struct EquipMstData : MstRow {
    int32_t Id = RecordId();
    std::string NameId = Text("s_name_id");
    std::string DescId = Text("s_desc_id");
    const std::string& GetInfoId() const { return DescId; }  // where to get it
    int32_t Rarity = Int("n_rarity");
    int32_t Attribute = Int("n_attribute");
    std::string IconPath = Text("s_icon_id");
    int32_t PassiveSkillId = Int("n_passive_skill_1");

    // By how much it raises its owner's values, at level 1 and with each further level.
    float InitAtkRate = Float("f_atk"), GrowAtkRate = Float("f_grow_atk");
    float InitDefRate = Float("f_def"), GrowDefRate = Float("f_grow_def");
    float InitHpRate = Float("f_hp"), GrowHpRate = Float("f_grow_hp");
    float InitCriRate = Float("f_cri"), GrowCriRate = Float("f_grow_cri");
    float InitDgrRate = Float("f_dgr"), GrowDgrRate = Float("f_grow_dgr");

    float AtkRate(int32_t level) const { return At(InitAtkRate, GrowAtkRate, level); }
    float DefRate(int32_t level) const { return At(InitDefRate, GrowDefRate, level); }
    float HpRate(int32_t level) const { return At(InitHpRate, GrowHpRate, level); }
    float CriticalRate(int32_t level) const { return At(InitCriRate, GrowCriRate, level); }
    float AvoidanceRate(int32_t level) const { return At(InitDgrRate, GrowDgrRate, level); }

private:
    // Growth starts after level 1, hence level - 1: with init 0.1 and grow 0.02, level 6 gives 0.1
    // + 0.02 * 5 = 0.2. A negative growth can bring a rate down to 0 but not below.
    static float At(float init, float grow, int32_t level) {
        return std::max(init + grow * static_cast<float>(level - 1), 0.f);
    }
};

// What a piece of a rarity gives when it is fed to another.
struct EquipExpMstData : MstRow {
    int32_t Id = RecordId();
    int32_t Rarity = Int("n_rarity");
    int32_t Exp = Int("n_e_exp");
};

class EquipMstDataManager : public ThreadSingleton<EquipMstDataManager> {
public:
    EquipMstDataManager();
    ~EquipMstDataManager();

    bool SetupFromMstData() { return ReadMstTables(EquipMstList, EquipExpMstList, EquipLevelUpMstList); }
    void Clear();

    MstList<EquipMstData> EquipMstList{"equipment_table"};
    MstList<EquipExpMstData> EquipExpMstList{"equipment_exp_setting"};
    MstList<EquipLevelUpMstData> EquipLevelUpMstList{"equipment_level_up_setting"};

    const EquipMstData* GetEquipMst(int32_t equipMstId) const { return EquipMstList.Find(equipMstId); }
    const EquipExpMstData* GetEquipExpMst(int32_t rarity) const;
    const EquipLevelUpMstData* GetEquipLevelUpMst(int32_t id) const { return EquipLevelUpMstList.Find(id); }
    // The rows' ids are those of characters without grade-ups: rarity 4, level 7 is 4007.
    const EquipLevelUpMstData* GetEquipLevelUpMst(int32_t rarity, int32_t level) const {
        // The 0 stands for no grade-ups, which lets equipment share the numbering of characters.
        return GetEquipLevelUpMst(CharaMstDataManager::GetLevelUpMstId(rarity, 0, level));
    }
};

}  // namespace game
