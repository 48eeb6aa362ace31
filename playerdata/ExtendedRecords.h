#pragma once

#include <map>
#include <string>

#include "framework/DateTime.h"
#include "playerdata/Records.h"

// Records that know more than what the server sends. InstallRecordCreators lets the lists make them, so every
// record of these kinds is one.
namespace game {

struct DeckShadowEx : DeckShadow {
    struct Slot {
        int32_t No = 0, CharaId = 0, Equip1Id = 0, Equip2Id = 0, Equip3Id = 0;
    };
    // 1 to 5, as it is now. The same object for the same number, so that it can be kept.
    const Slot& GetSlot(int32_t slotNo);

private:
    std::map<int32_t, Slot> slots_;
};

struct QuestAchievedDataShadowEx : QuestAchievedDataShadow {
    int32_t StarNum() const;
};

struct SocialPlayerDataShadowEx : SocialPlayerDataShadow {
    DateTime LastUpdateTime;         // of the last fetch from the server; the smallest time before it
    bool IsFollowingPerson = false;  // this player follows them
    bool IsFollower = false;         // they follow this player
};

struct GuildPostShadowEx : GuildPostShadow {
    bool IsTranslatedMessage = false;
    std::string TranslatedMessage;
};

}  // namespace game
