/*
 * Loads the item tables and works out what it costs in gems to refill rice or iron and to buy more
 * room for characters and decks. SetupFromMstData reads the effects before the battle items,
 * because a battle item is judged by its effect, and then fills two rate lists from the resource
 * curve. The price getters take stock, store levels or extra room from the player and pass plain
 * numbers to PriceToFill, PriceOfCharaCapacity and PriceOfDeckCapacity, which hold the arithmetic.
 * The prices of room come from GameRules() and not from these tables.
 */
#include "data/masterdata/ItemMstDataManager.h"

#include <algorithm>

#include "data/masterdata/PlayerMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/BuildingComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/schema/GameEnum.pb.h"

namespace game {
namespace {

// What a gem buys of rice and iron.
constexpr const char* ResourceCurve = "building_resource_curve";
constexpr int32_t RiceCurve = 4, IronCurve = 5;

// Adds up the levels of all buildings of one type. A player with no such building gives 0, which
// PriceToFill treats like level 1.
int64_t TotalLevel(const Player& player, Msg::BuildingType store) {
    int64_t level = 0;
    for (const auto& building : player.BuildingAttr->BuildingDataList.AllData())
        if (building->Type == store) level += building->Level;
    return level;
}

}  // namespace

ItemMstDataManager::ItemMstDataManager() = default;
ItemMstDataManager::~ItemMstDataManager() = default;

void ItemMstDataManager::Clear() {
    ClearMstTables(GeneralItemMstList, BattleItemMstList, BattleItemEffectMstList, MaterialMstList);
}

bool ItemMstDataManager::SetupFromMstData() {
    // The curve table is dereferenced further down without a null test, which relies on this
    // check.
    if (!HasMstTables({BattleItemMstList.Table(), ResourceCurve})) return false;
    if (!ReadMstTables(GeneralItemMstList, BattleItemEffectMstList, MaterialMstList)) return false;
    BattleItemMstList.Read([this](BattleItemMstData& item) {
        // The effects must be loaded by now. An item whose effect isn't found is left out of the
        // list.
        const BattleItemEffectMstData* effect = GetBattleItemEffectMstById(item.EffectId);
        // An item with a negative target stays in the list and can be looked up, but isn't marked
        // as released.
        item.IsRelease = effect && effect->Target >= 0;
        return effect != nullptr;
    });

    // The rates are appended, so without this the old ones would stay in front after a second
    // setup and still be used.
    PurchaseRiceRequiredGemRateList.clear();
    PurchaseIronRequiredGemRateList.clear();
    for (const MasterRecord& record : FindMstTable(ResourceCurve)->AllRecords()) {
        const int32_t type = record.GetIntValue("n_type"), value = record.GetIntValue("n_curve");
        // The position in the list stands for the level: the first row of a type is for total
        // level 1, the second for 2. The order of the table's rows therefore matters.
        if (type == RiceCurve) PurchaseRiceRequiredGemRateList.push_back(value);
        if (type == IronCurve) PurchaseIronRequiredGemRateList.push_back(value);
    }
    return true;
}

// The pointers lead into MaterialMstList, so they must not be kept beyond its rows.
std::vector<const MaterialMstData*> ItemMstDataManager::GetMatelialListByType(int32_t type) const {
    std::vector<const MaterialMstData*> materials;
    for (const MaterialMstData& material : MaterialMstList)
        if (material.Type == type) materials.push_back(&material);
    return materials;
}

int32_t ItemMstDataManager::PriceToFill(const std::vector<int32_t>& gemRates, int32_t missing,
                                        int64_t storeLevel, bool isHalf) {
    if (gemRates.empty() || missing <= 0) return 0;
    const auto last = static_cast<int64_t>(gemRates.size()) - 1;
    // Level 1 takes the first rate, and so does level 0; a level beyond the list takes the last
    // rate.
    const int32_t perGem = gemRates[static_cast<size_t>(std::clamp<int64_t>(storeLevel - 1, 0, last))];
    if (isHalf && missing != 1) missing /= 2;
    // Both divisions round down, but the price is at least 1. With 1001 missing, isHalf set and
    // 200 per gem, 1001 / 2 is 500 and 500 / 200 gives 2 gems. A rate of 0 also costs 1, which
    // avoids dividing by zero.
    return perGem == 0 ? 1 : std::max(missing / perGem, 1);
}

int32_t ItemMstDataManager::GetRequiredGemeForPurchaseRice(const Player& player, bool isHalfRice) const {
    const PlayerResourceDataShadow& resource = player.BaseAttr->Resource;
    return PriceToFill(PurchaseRiceRequiredGemRateList, resource.RiceMax - resource.Rice,
                       TotalLevel(player, Msg::Silo), isHalfRice);
}

// Gives the whole price, not a rate, just as for rice.
int32_t ItemMstDataManager::GetRequiredGemRateForPurchaseIron(const Player& player, bool isHalfIron) const {
    const PlayerResourceDataShadow& resource = player.BaseAttr->Resource;
    return PriceToFill(PurchaseIronRequiredGemRateList, resource.IronMax - resource.Iron,
                       TotalLevel(player, Msg::IronStorage), isHalfIron);
}

// The price goes up in steps, counted over all purchases ever made. If a purchase brought 5 places
// and the price rose every 2 purchases, 15 extra places would mean 3 made; of two more, the first
// would cost the base and 1 increase (3 / 2), the second the base and 2 (4 / 2).
int32_t ItemMstDataManager::PriceOfCharaCapacity(int32_t extraCharaNum, int32_t unitNum) {
    const PlayerSystemConst& rules = GameRules();
    const int32_t perPurchase = rules.IncreaseCharaNumPerPurchase;
    const int32_t made = perPurchase == 0 ? 0 : extraCharaNum / perPurchase;
    int32_t price = 0;
    for (int32_t i = 0; i < unitNum; ++i)
        price += rules.PurchaseCharaNumBaseGem +
                 rules.PurchaseCharaNumIncreasedGem * ((made + i) / PlayerSystemConst::AddIncreasedGemTime);
    return price;
}

int32_t ItemMstDataManager::GetRequiredGemForPurchaseCharaCapacity(const Player& player, int32_t unitNum) {
    return PriceOfCharaCapacity(player.BaseAttr->BaseData.ExtraCharaNum, unitNum);
}

int32_t ItemMstDataManager::GetRequiredGemForPurchaseExtraCharaCapaciy(const Player& player,
                                                                       int32_t unitNum) {
    // Counts places, not purchases, in 64 bits so that the product can't overflow. Reaching the
    // maximum exactly is still allowed.
    const int64_t wanted = int64_t{unitNum} * GameRules().IncreaseCharaNumPerPurchase;
    return player.BaseAttr->BaseData.ExtraCharaNum + wanted <= GameRules().MaxExtraCharaNum
               ? GetRequiredGemForPurchaseCharaCapacity(player, unitNum)
               : 0;
}

// Here the price rises with every single deck. With 2 extra decks, two more cost twice the base
// plus 2 + 3 increases.
int32_t ItemMstDataManager::PriceOfDeckCapacity(int32_t extraDeckNum, int32_t unitNum) {
    const PlayerSystemConst& rules = GameRules();
    int32_t price = 0;
    for (int32_t i = 0; i < unitNum; ++i)
        price += rules.PurchaseDeckNumBaseGem + (extraDeckNum + i) * rules.PurchaseDeckNumIncreasedGem;
    return price;
}

int32_t ItemMstDataManager::GetRequiredGemForPurchaseDeckCapaciy(const Player& player, int32_t unitNum) {
    return PriceOfDeckCapacity(player.BaseAttr->BaseData.ExtraDeckNum, unitNum);
}

int32_t ItemMstDataManager::GetRequiredGemForPurchaseExtraDeckCapaciy(const Player& player, int32_t unitNum) {
    // One unit is one deck, so nothing is multiplied here, unlike for characters.
    const int64_t wanted = int64_t{player.BaseAttr->BaseData.ExtraDeckNum} + unitNum;
    return wanted <= GameRules().MaxExtraDeckNum ? GetRequiredGemForPurchaseDeckCapaciy(player, unitNum) : 0;
}

}  // namespace game
