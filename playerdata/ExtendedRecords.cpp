/*
 * Unpacks deck slots, counts quest stars and tells the lists to create the extended records.
 */
#include "playerdata/ExtendedRecords.h"

#include <bit>

#include "playerdata/RecordCreators.h"

namespace game {

const DeckShadowEx::Slot& DeckShadowEx::GetSlot(int32_t slotNo) {
    // Entries of a map stay where they are when others are added, so references given out earlier
    // remain valid and are refreshed here.
    Slot& slot = slots_[slotNo];
    slot.No = slotNo;
    const int64_t* words[] = {&Slot1, &Slot2, &Slot3, &Slot4, &Slot5};
    if (slotNo < 1 || slotNo > 5) return slot;
    const auto word = static_cast<uint64_t>(*words[slotNo - 1]);
    // Four ids of 16 bits each, lowest first: 0x000300020001 gives character 1, equipment 2 and 3,
    // and no third.
    slot.CharaId = word & 0xffff;
    slot.Equip1Id = word >> 16 & 0xffff;
    slot.Equip2Id = word >> 32 & 0xffff;
    slot.Equip3Id = word >> 48 & 0xffff;
    return slot;
}

int32_t QuestAchievedDataShadowEx::StarNum() const {
    // Each set bit is a star: 5, binary 101, gives 2.
    return Value > 0 ? std::popcount(static_cast<uint64_t>(Value)) : 0;
}

void InstallRecordCreators() {
    DeckShadow::MsgCreator = [] { return std::make_shared<DeckShadowEx>(); };
    QuestAchievedDataShadow::MsgCreator = [] { return std::make_shared<QuestAchievedDataShadowEx>(); };
    SocialPlayerDataShadow::MsgCreator = [] { return std::make_shared<SocialPlayerDataShadowEx>(); };
    GuildPostShadow::MsgCreator = [] { return std::make_shared<GuildPostShadowEx>(); };
}

}  // namespace game
