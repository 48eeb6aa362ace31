#pragma once

#include <cstdint>

#include "framework/util/DateTime.h"

namespace game {

// Who decides what is right: the client, both, or the server. Each mirrored record has one of these types. An
// update says which types it is for, and changes only their records.
enum class SyncType : int32_t {
    ClientTrust = 1,
    ClientServerTrust = 2,
    ServerTrust = 4,
    All = 7,
};
constexpr SyncType operator|(SyncType a, SyncType b) {
    return static_cast<SyncType>(static_cast<int32_t>(a) | static_cast<int32_t>(b));
}

enum class DirtyType : int32_t {
    None = 0,
    Client = 1,
    Server = 2,
    All = 3,
};

struct SyncTypeChecker {
    static constexpr bool IsMatched(SyncType left, SyncType right) {
        return (static_cast<int32_t>(left) & static_cast<int32_t>(right)) > 0;
    }
};

// Flags by number, 0 to 31, in one word.
struct FlagHelper {
    static constexpr bool GetFlagValue(int32_t currentFlag, int32_t flagIndex) {
        return (static_cast<uint32_t>(currentFlag) >> (flagIndex & 31)) & 1;
    }
    static constexpr int32_t SetFlagValue(int32_t currentFlag, int32_t flagIndex, bool value) {
        const uint32_t bit = 1u << (flagIndex & 31), flags = static_cast<uint32_t>(currentFlag);
        return static_cast<int32_t>(value ? flags | bit : flags & ~bit);
    }
};

struct MsgShadowHelper {
    // The device's local time, not corrected to the server's clock as DateTimeUtil is.
    static DateTime GetLocalDateTimeNow() { return DateTime::Now(); }
};

}  // namespace game
