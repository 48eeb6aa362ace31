/*
 * Builds the sort menu and orders lists of characters and equipment by a chosen value. Both sort
 * functions take their list by value and return it, so the caller's own list keeps its order; a
 * type they can't sort by gives the list back as it came. They turn each record into one number
 * and leave the ordering to SortByKey, whose handling of equal keys SortCharaList relies on to
 * sort in two passes.
 */
#include "game/chara/CharaUtility.h"

#include <algorithm>

#include "data/masterdata/DungeonMstDataManager.h"
#include "data/masterdata/EquipMstDataManager.h"

namespace game {
namespace {

// Moves the records into a temporary list with their keys, sorts that and moves them back. The
// pointers must not be null, since the key function gets the record itself.
template <class Record, class Key>
void SortByKey(std::vector<std::shared_ptr<Record>>& records, bool isDesc, Key key) {
    // Each key is computed only once, since the power takes a while.
    struct Keyed {
        decltype(key(*records[0])) key;
        size_t place;  // so that records with equal keys keep their order
        std::shared_ptr<Record> record;
    };
    std::vector<Keyed> keyed;
    keyed.reserve(records.size());
    // The braces evaluate from left to right, so the key is read before the record is moved away.
    for (auto& record : records) keyed.push_back({key(*record), keyed.size(), std::move(record)});
    std::ranges::sort(keyed, [isDesc](const Keyed& a, const Keyed& b) {
        // Places ascend in both directions: keys 5, 7, 5 sorted descending give the 7, then the
        // first 5, then the second. The sort itself doesn't promise to keep equal elements in
        // order.
        if (a.key == b.key) return a.place < b.place;
        return isDesc ? b.key < a.key : a.key < b.key;
    });
    for (size_t i = 0; i < records.size(); ++i) records[i] = std::move(keyed[i].record);
}

}  // namespace

std::vector<std::pair<CharaSortType, std::string>> CharaUtility::GetSortMenuList(bool isEvent) {
    std::vector<std::pair<CharaSortType, std::string>> menu;
    for (const auto& [type, textId] : CharaDefine::CharaSortTypeList)
        if (isEvent || type != CharaSortType::Bonus) menu.emplace_back(type, textId);
    return menu;
}

CharaUtility::CharaList CharaUtility::SortCharaList(CharaList dataList, CharaSortType type, bool isDesc,
                                                    const SpecialCharaList* specialCharaList) {
    // Bonus needs the special list to have any values; other types have to lie from Power up to,
    // but not including, Max.
    if (type == CharaSortType::Bonus ? !specialCharaList
                                     : type < CharaSortType::Power || type >= CharaSortType::Max)
        return dataList;
    const auto special = [specialCharaList](const CharaDataShadow& chara) {
        return specialCharaList ? SpecialCharacter::Find(*specialCharaList, chara.CharaMstId) : nullptr;
    };
    // With a special list, the power includes the character's buff from it, and characters outside
    // the list get -1, which puts them below a power of 0.
    const auto power = [&](const CharaDataShadow& chara) {
        if (!specialCharaList) return CalcCharaPower(chara.Id);
        const SpecialCharacter* entry = special(chara);
        return entry ? CalcCharaPower(chara.Id, entry->Buff) : -1;
    };
    const auto key = [&](const CharaDataShadow& chara) -> int32_t {
        const CharaMstData* mst = CharaMstDataManager::Instance()->GetMstById(chara.CharaMstId);
        switch (type) {
            case CharaSortType::Power:
                return power(chara);
            case CharaSortType::Atk:
                return CharaDataExtensions::Atk(chara);
            case CharaSortType::Def:
                return CharaDataExtensions::Def(chara);
            case CharaSortType::Hp:
                return CharaDataExtensions::Hp(chara);
            case CharaSortType::Id:
                return chara.Id;
            case CharaSortType::Level:
                return chara.Level;
            case CharaSortType::Rarity:
                return mst ? mst->Rarity : 0;
            case CharaSortType::Type:
                return mst ? static_cast<int32_t>(mst->Type) : 0;
            case CharaSortType::Grade:
                return CharaDataExtensions::GetGradeNo(chara);
            case CharaSortType::Attribute:
                return mst ? mst->Attribute : 0;
            // Bonus is sorted here, by the rate in the special list. Characters without an entry
            // get -999 and so come last in a descending list, unless a rate is lower still.
            default: {
                const SpecialCharacter* entry = special(chara);
                return entry ? entry->Rate : -999;
            }
        }
    };
    // This first pass decides ties in the second: characters with an equal key stand by ascending
    // CharaMstId, even when isDesc is set.
    SortByKey(dataList, false, [](const CharaDataShadow& chara) -> int32_t { return chara.CharaMstId; });
    SortByKey(dataList, isDesc, key);
    return dataList;
}

CharaUtility::EquipList CharaUtility::SortEquipList(EquipList dataList, EquipSortType type, bool isDesc) {
    if (type < EquipSortType::Id || type >= EquipSortType::Max) return dataList;
    // The keys are floats because the rates for attack, defence and HP are compared here too.
    // There is no first pass as for characters, so equal items keep the order they came in.
    SortByKey(dataList, isDesc, [type](const EquipDataShadow& equip) -> float {
        const EquipMstData* mst = EquipMstDataManager::Instance()->GetEquipMst(equip.EquipMstId);
        switch (type) {
            case EquipSortType::Id:
                return static_cast<float>(equip.EquipMstId);
            case EquipSortType::Level:
                return static_cast<float>(equip.Level);
            case EquipSortType::Rarity:
                return static_cast<float>(mst ? mst->Rarity : 0);
            case EquipSortType::Attribute:
                return static_cast<float>(mst ? mst->Attribute : 0);
            case EquipSortType::Atk:
                return CharaDataExtensions::AtkRate(equip);
            case EquipSortType::Def:
                return CharaDataExtensions::DefRate(equip);
            default:
                return CharaDataExtensions::HpRate(equip);
        }
    });
    return dataList;
}

}  // namespace game
