/*
 * Mirrors the player's characters, equipment and decks from the server, and remembers which
 * characters and equipment were already seen. An update goes into the three lists first; the seen
 * ids are then filled or pruned by the new state. Seen ids and the chosen deck numbers go into the
 * common save data. The limit on decks, the favourite character and the defence deck are read from
 * the owner's BaseAttr.
 */
#include "data/playerdata/CharaComponent.h"

#include <algorithm>

#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/MirrorUpdate.h"
#include "data/protocol/Player.h"
#include "data/protocol/SaveLoadData.h"
#include "data/protocol/schema/PlayerData.pb.h"

namespace game {
namespace {

constexpr int32_t FirstDecks = 5;  // that everybody has, whatever the tables say

template <class List>
void CollectIds(const List& list, std::vector<int32_t>& ids) {
    // Starts from nothing, so ids that have left the list or are marked deleted drop out.
    ids.clear();
    for (const auto& record : list.AllData())
        if (!record->GetDeleted()) ids.push_back(record->Id);
}

// The server may give the id of a deleted record to a new one, which the player hasn't seen.
template <class List>
void ForgetDeletedIds(const List& list, std::vector<int32_t>& ids) {
    // An id without a record stays; only a record marked deleted removes it. If 7 was seen and
    // then deleted, 7 is dropped here, and a later record with the id 7 counts as new.
    std::erase_if(ids, [&](int32_t id) {
        const auto record = list.GetData(id);
        return record && record->GetDeleted();
    });
}

}  // namespace

std::shared_ptr<CharaDataShadow> CharaComponent::GetCharaDataById(int32_t charaDataId) const {
    return UnlessDeleted(CharaDataList.GetData(charaDataId));
}
std::shared_ptr<EquipDataShadow> CharaComponent::GetEquipById(int32_t equipDataId) const {
    return UnlessDeleted(EquipDataList.GetData(equipDataId));
}
std::shared_ptr<CharaDataShadow> CharaComponent::FavoriteChara() const {
    return GetCharaDataById(Owner->BaseAttr->Battle.FavoriteCharaId);
}

// --- Decks -----------------------------------------------------------------------------------------------

int32_t CharaComponent::MaxDeckNum() const { return Owner->BaseAttr->MaxDeckNum(); }

std::shared_ptr<DeckShadowEx> CharaComponent::GetDeckById(int32_t id) {
    // Checked first, because GetData with true creates a missing deck, and this must not happen
    // beyond the limit. With a limit of 5, id 6 gives none and leaves the list alone.
    if (id < 1 || id > MaxDeckNum()) return nullptr;
    return Extended<DeckShadowEx>(DeckList.GetData(id, true));
}

std::shared_ptr<DeckShadowEx> CharaComponent::GetDeckByType(Msg::DeckUseType type) {
    switch (type) {
        case Msg::DeckUseType_ForQuest:
            return GetDeckById(DeckIdForQuest);
        case Msg::DeckUseType_ForRaid:
            return GetDeckById(DeckIdForGigant);
        case Msg::DeckUseType_ForDuel:
            return GetDeckById(DeckIdForDuel);
        case Msg::DeckUseType_ForDuelDef:
            // The number of the defence deck is part of the battle record; the other three are
            // this component's own fields, which OnSaveData stores.
            return GetDeckById(Owner->BaseAttr->Battle.DefenseDeckId);
        default:
            return nullptr;
    }
}

// Returns a copy, so the caller's slot stays the same when GetSlot fills its cached one again.
DeckShadowEx::Slot CharaComponent::GetDeckSlotBySlotNo(int32_t deckId, int32_t slotNo) {
    return Extended<DeckShadowEx>(DeckList.GetData(deckId, true))->GetSlot(slotNo);
}

// --- What the player has seen ----------------------------------------------------------------------------

void CharaComponent::UpdatePrevCharaIdList() { CollectIds(CharaDataList, PrevCharaDataIdList); }
void CharaComponent::UpdatePrevEquipIdList() { CollectIds(EquipDataList, PrevEquipDataIdList); }

// --- The session's calls ---------------------------------------------------------------------------------

bool CharaComponent::OnInit() {
    for (int32_t id = 1; id <= FirstDecks; ++id) DeckList.GetData(id, true);
    return true;
}

void CharaComponent::OnReset() {
    CharaDataList.Reset();
    EquipDataList.Reset();
    DeckList.Reset();
    PrevCharaDataIdList.clear();
    PrevEquipDataIdList.clear();
    // The list was just emptied, so the permitted decks are made again. How many depends on what
    // BaseAttr holds at this moment.
    for (int32_t id = 1; id <= MaxDeckNum(); ++id) DeckList.GetData(id, true);
}

void CharaComponent::OnUpdateDirtyData(const Msg::PlayerData& dataFrom, SyncType syncType,
                                       bool isForceUpdateData) {
    const MirrorUpdate update{syncType, isForceUpdateData};
    update(CharaDataList, dataFrom.chara_data_list());
    update(EquipDataList, dataFrom.equip_data_list());
    update(DeckList, dataFrom.deck_list());
    // At an account's first login on this device nothing counts as new.
    if (PrevCharaDataIdList.empty()) UpdatePrevCharaIdList();
    if (PrevEquipDataIdList.empty()) UpdatePrevEquipIdList();
    // Must follow the updates above, which bring the deleted marks that this looks for.
    ForgetDeletedIds(CharaDataList, PrevCharaDataIdList);
    ForgetDeletedIds(EquipDataList, PrevEquipDataIdList);
}

void CharaComponent::OnSaveData(SaveDataType dataType, SaveLoadData& data) {
    if (dataType != SaveDataType::Common) return;
    data.PrevCharaDataIdList = PrevCharaDataIdList;
    data.PrevEquipDataIdList = PrevEquipDataIdList;
    data.DeckIdForQuest = DeckIdForQuest;
    data.DeckIdForGigant = DeckIdForGigant;
    data.DeckIdForDuel = DeckIdForDuel;
}

void CharaComponent::OnLoadData(SaveDataType dataType, const SaveLoadData& data) {
    if (dataType != SaveDataType::Common) return;
    // A save without this list leaves the present one alone; if that is empty, the next update
    // fills it with all that the player has.
    if (data.PrevCharaDataIdList) PrevCharaDataIdList = *data.PrevCharaDataIdList;
    if (data.PrevEquipDataIdList) PrevEquipDataIdList = *data.PrevEquipDataIdList;
    // Decks are numbered from 1, so a stored 0 becomes 1; GetDeckById would give none for it.
    DeckIdForQuest = std::max(1, data.DeckIdForQuest);
    DeckIdForGigant = std::max(1, data.DeckIdForGigant);
    DeckIdForDuel = std::max(1, data.DeckIdForDuel);
}

}  // namespace game
