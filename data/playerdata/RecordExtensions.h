#pragma once

#include <cstdint>
#include <string>

#include "data/playerdata/Records.h"

namespace Msg {
enum ItemType : int;
}

// Simple look-ups in the player's records.
namespace game {

struct PlayerDataExtensions {
    // Whether any bit of the mask is set.
    static bool GetPlayerDataFlag(const PlayerPersonalDataShadow& personal, int32_t type) {
        return (personal.Flags & type) != 0;
    }
};

// By ResourceType or by PackObjType, which number the town's resources alike; 0 for every other kind.
struct PlayerResourceDataShadowEx {
    static int32_t Current(const PlayerResourceDataShadow& resource, int32_t type);
    static int32_t Max(const PlayerResourceDataShadow& resource, int32_t type);
};

// An item's id is the value of its type plus its id in the master data.
struct ItemDataExtensions {
    static Msg::ItemType GetItemType(const ItemDataShadow& item);
    static int32_t GetMstId(const ItemDataShadow& item);
    static int32_t GetItemBaseID(Msg::ItemType type) { return static_cast<int32_t>(type); }
    static int32_t ConvertToItemId(Msg::ItemType type, int32_t itemMstId) {
        return GetItemBaseID(type) + itemMstId;
    }
};

struct AchievementDataExtensions {
    // A reward waits.
    static bool IsTakable(const AchievementDataShadow& achievement) {
        return achievement.CurrentStep >= 1 && achievement.CurrentStep > achievement.ReachedStep;
    }
};

struct DailyMissionRecordShadowExtensions {
    static bool NotFinished(const DailyMissionRecordShadow& record);
    static bool Finished(const DailyMissionRecordShadow& record);
    static bool Taken(const DailyMissionRecordShadow& record);
};

struct LoginBonusRecordShadowExtensions {
    static int32_t Type(const LoginBonusRecordShadow& record) { return record.TypeId >> 8 & 0xff; }
    static int32_t Id(const LoginBonusRecordShadow& record) { return record.TypeId & 0xff; }
};

// The guild's titan.
struct PlayerGuildBossInfoShadowExtensions {
    static int64_t RemainTime(const PlayerGuildBossInfoShadow& boss);  // milliseconds; 0 once it is killed
    static bool IsEventEnd(const PlayerGuildBossInfoShadow* boss);     // also when there is none
    static std::string RemainTimeText(const PlayerGuildBossInfoShadow* boss);  // "23:59:59"
};

}  // namespace game
