/*
 * Unpacks what the server sends in a few numbers, such as a deck's slots and a quest's stars, and
 * installs the creators that make records as the extended classes. A deck's getters go through
 * Word and PartOf, which give 0 for numbers out of range.
 */
#include "data/playerdata/ExtendedRecords.h"

#include <bit>

#include "data/playerdata/RecordCreators.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "framework/shared/StringExtension.h"

namespace game {

const DeckShadowEx::Slot& DeckShadowEx::GetSlot(int32_t slotNo) {
    // A map's entries don't move when others are added, so references stay valid. The content is
    // read anew only by this call.
    Slot& slot = _slotListCache[slotNo];
    slot = {slotNo, CharaId(slotNo), EquipId(slotNo, 1), EquipId(slotNo, 2), EquipId(slotNo, 3)};
    return slot;
}

int32_t DeckShadowEx::GetItemDataId(int32_t itemSlot) const {
    const int32_t id = ItemId(itemSlot);
    return id > 0 ? id + Msg::BattleItem : 0;
}

bool DeckShadowEx::IsEmpty() const {
    for (int32_t slotNo = 1; slotNo <= 5; ++slotNo)
        if (CharaId(slotNo) != 0) return false;
    return true;
}

std::string DeckShadowEx::GetName() const { return Name_Str.empty() ? GetDefaultName(Id) : Name_Str; }

std::string DeckShadowEx::GetDefaultName(int32_t deckId) {
    return Localize("DeckModificationScreen_text_06", deckId);
}

int64_t DeckShadowEx::Word(int32_t slotNo) const {
    const int64_t* words[] = {&Slot1, &Slot2, &Slot3, &Slot4, &Slot5};
    return slotNo >= 1 && slotNo <= 5 ? *words[slotNo - 1] : 0;
}

int32_t DeckShadowEx::PartOf(int64_t word, int32_t number) {
    // With the number 3 the word moves down by 32 bits, and the mask keeps the lowest 16, without
    // any copies of the sign bit.
    return number >= 1 && number <= 4 ? word >> 16 * (number - 1) & 0xffff : 0;
}

int32_t QuestAchievedDataShadowEx::StarNum() const {
    // Each set bit is a star, so 5, binary 101, gives 2.
    return Value > 0 ? std::popcount(static_cast<uint64_t>(Value)) : 0;
}

void InstallRecordCreators() {
    DeckShadow::MsgCreator = [] { return std::make_shared<DeckShadowEx>(); };
    QuestAchievedDataShadow::MsgCreator = [] { return std::make_shared<QuestAchievedDataShadowEx>(); };
    SocialPlayerDataShadow::MsgCreator = [] { return std::make_shared<SocialPlayerDataShadowEx>(); };
    GuildPostShadow::MsgCreator = [] { return std::make_shared<GuildPostShadowEx>(); };
}

}  // namespace game
