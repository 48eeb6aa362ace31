#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/masterdata/MstRows.h"
#include "framework/util/ThreadSingleton.h"

namespace game {

class Player;

// Items that work at once or for a time.
struct GeneralItemMstData : MstRow {
    int32_t Id = RecordId();
    std::string NameId = Text("s_name_id");
    std::string DescId = Text("s_info_text_id");
    std::string GetInfoId = Text("s_get_info_text_id");  // where to get it
    int32_t Rarity = Int("n_rarity");
    int32_t Type = Int("n_type");
    std::string IconName = Text("s_icon_id");
    int32_t EffectType = Int("n_effect_type");
    int32_t EffectParam1 = Int("n_effect_param1");
    int32_t EffectParam2 = Int("n_effect_param2");
};

// What a battle item does.
struct BattleItemEffectMstData : MstRow {
    int32_t Id = RecordId();
    int32_t Target = Int("n_target_type1");  // negative: not released yet
    int32_t Buff1Id = Int("n_buff_1");
    int32_t Buff2Id = Int("n_buff_2");
    int32_t SkillId = Int("n_item_function");
    std::string VfxStart = Text("s_VFX_start");
    std::string VfxEnd = Text("s_VFX_end");
    int32_t EnemyAp = Int("n_enemy_ap");  // what the enemies' action points grow by
    bool IsShuffle = Flag("n_shuffle");   // the board is shuffled
};

struct BattleItemMstData : MstRow {
    int32_t Id = RecordId();
    std::string NameId = Text("s_name_text_id");
    std::string DescId = Text("s_info_text_id");
    std::string GetInfoId = Text("s_get_info_text_id");
    int32_t Rarity = Int("n_rarity");
    int32_t Type = Int("n_type");
    int32_t CarryLimitNum = Int("n_max_num");  // in one deck
    int32_t EffectId = Int("n_library_id");
    std::string Icon = Text("s_icon_id");
    bool IsRelease = false;  // decks can take it
};

struct MaterialMstData : MstRow {
    int32_t Id = RecordId();
    int32_t Type = Int("n_material_type");
    std::string NameId = Text("s_name_id");
    std::string DescId = Text("s_info_text_id");
    std::string GetInfoId = Text("s_get_info_text_id");
    int32_t Rarity = Int("n_rarity");
    int32_t DropConditionAreaId = Int("n_drop_area_condition");  // the number in GetInfoId's text
    int32_t DropInfo = Int("n_start_drop_info");
    std::string Icon = Text("s_icon_id");
};

// Items, and what rice, iron and more room cost in gems.
class ItemMstDataManager : public ThreadSingleton<ItemMstDataManager> {
public:
    ItemMstDataManager();
    ~ItemMstDataManager();

    bool SetupFromMstData();
    void Clear();

    MstList<GeneralItemMstData> GeneralItemMstList{"general"};
    MstList<BattleItemMstData> BattleItemMstList{"item_setting"};  // only those that do something
    MstList<BattleItemEffectMstData> BattleItemEffectMstList{"item_library"};
    MstList<MaterialMstData> MaterialMstList{"material"};
    // How much a gem buys, by the total level of the player's stores, from 1 on.
    std::vector<int32_t> PurchaseRiceRequiredGemRateList;
    std::vector<int32_t> PurchaseIronRequiredGemRateList;

    const GeneralItemMstData* GetGeneralItemMst(int32_t id) const { return GeneralItemMstList.Find(id); }
    const BattleItemMstData* GetBattleItemMstById(int32_t id) const { return BattleItemMstList.Find(id); }
    const BattleItemEffectMstData* GetBattleItemEffectMstById(int32_t id) const {
        return BattleItemEffectMstList.Find(id);
    }
    const MaterialMstData* GetMaterialMstById(int32_t id) const { return MaterialMstList.Find(id); }
    std::vector<const MaterialMstData*> GetMatelialListByType(int32_t type) const;

    // --- Prices in gems. 0 when there is nothing to buy. ---
    // To fill the store, or half of what it lacks.
    int32_t GetRequiredGemeForPurchaseRice(const Player& player, bool isHalfRice) const;
    int32_t GetRequiredGemRateForPurchaseIron(const Player& player, bool isHalfIron) const;
    // The price of `unitNum` more purchases. The functions with "Extra" give 0 when the player may not have
    // that many.
    static int32_t GetRequiredGemForPurchaseCharaCapacity(const Player& player, int32_t unitNum);
    static int32_t GetRequiredGemForPurchaseExtraCharaCapaciy(const Player& player, int32_t unitNum);
    static int32_t GetRequiredGemForPurchaseDeckCapaciy(const Player& player, int32_t unitNum);
    static int32_t GetRequiredGemForPurchaseExtraDeckCapaciy(const Player& player, int32_t unitNum);
    // The same from plain numbers, for code without a Player.
    static int32_t PriceToFill(const std::vector<int32_t>& gemRates, int32_t missing, int64_t storeLevel,
                               bool isHalf);
    static int32_t PriceOfCharaCapacity(int32_t extraCharaNum, int32_t unitNum);
    static int32_t PriceOfDeckCapacity(int32_t extraDeckNum, int32_t unitNum);
};

}  // namespace game
