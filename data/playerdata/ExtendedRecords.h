#pragma once

#include <cassert>
#include <map>
#include <memory>
#include <string>

#include "data/playerdata/Icons.h"
#include "data/playerdata/Records.h"
#include "framework/util/DateTime.h"

// Classes that add members to the records that the server sends. After InstallRecordCreators all records of
// these kinds are made as these classes.
namespace game {

template <class Ex, class Record>
std::shared_ptr<Ex> Extended(const std::shared_ptr<Record>& record) {
    assert((!record || dynamic_cast<Ex*>(record.get())) && "InstallRecordCreators was forgotten");
    return std::static_pointer_cast<Ex>(record);
}

// Five characters with three pieces of equipment each, and four battle items.
struct DeckShadowEx : DeckShadow {
    struct Slot {
        int32_t No = 0, CharaId = 0, Equip1Id = 0, Equip2Id = 0, Equip3Id = 0;
    };
    // A slot, 1 to 5, with its present content. It is always the same object for a number, so references can
    // be kept.
    const Slot& GetSlot(int32_t slotNo);
    // What is in a slot, 1 to 5, with its equipment, 1 to 3: 0 where nothing is.
    int32_t CharaId(int32_t slotNo) const { return PartOf(Word(slotNo), 1); }
    int32_t EquipId(int32_t slotNo, int32_t equipNo) const { return PartOf(Word(slotNo), equipNo + 1); }

    // The battle item in a place, 1 to 4: its master id, and its key in the player's list of items.
    int32_t ItemId(int32_t itemSlot) const { return PartOf(Items, itemSlot); }
    int32_t GetItemDataId(int32_t itemSlot) const;

    bool IsEmpty() const;  // without characters, whatever else it holds
    // The player's own name for it, or else the default one.
    std::string GetName() const;
    static std::string GetDefaultName(int32_t deckId);

private:
    int64_t Word(int32_t slotNo) const;
    static int32_t PartOf(int64_t word, int32_t number);  // 1 to 4, 16 bits each

    std::map<int32_t, Slot> _slotListCache;
};

struct QuestAchievedDataShadowEx : QuestAchievedDataShadow {
    int32_t StarNum() const;
};

struct SocialPlayerDataShadowEx : SocialPlayerDataShadow {
    DateTime LastUpdateTime;         // of the last fetch from the server; the smallest time before it
    bool IsFollowingPerson = false;  // this player follows them
    bool IsFollower = false;         // they follow this player

    bool IsDataTakenFromServer() const { return LastUpdateTime != DateTime(); }

    // Of the character that they lend as a guest.
    int32_t SkillLevel() const { return FavorCharaAttr & 0xff; }
    int32_t GradeUpCount() const { return FavorCharaAttr >> 8 & 0xff; }

    int32_t Avatar() const { return AvatarIconData(IconData).IconId; }
    int32_t Background() const { return AvatarIconData(IconData).BorderId; }
    int32_t Pin() const { return AvatarIconData(IconData).PinId; }
    int32_t GuildSymbol() const { return GuildEmblem(GuildIconData).Symbol; }
    int32_t GuildPattern() const { return GuildEmblem(GuildIconData).Pattern; }
};

struct GuildPostShadowEx : GuildPostShadow {
    bool IsTranslatedMessage = false;  // the translation is shown instead of the text
    std::string TranslatedMessage;
};

}  // namespace game
