#pragma once

#include <cstdint>

#include "framework/DateTime.h"

namespace game {

// Whose word counts. A mirrored record knows one level, an update carries a set of them, and the two meet
// when they share one.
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
    // The clock on the device's wall, not the game's own.
    static DateTime GetLocalDateTimeNow() { return DateTime::Now(); }
};

}  // namespace game
