#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace game {

// What only this device knows of an account: what the player has already seen, and what was chosen last. It
// is kept as JSON.
struct SaveLoadData {
    bool IsFirstTimeLoadData = true;  // no record of this account had been read when this one was written
    std::optional<std::map<int32_t, int32_t>> PreviousItemNumList;  // counts by item id
    std::optional<std::vector<int32_t>> PrevCharaDataIdList;
    std::optional<std::vector<int32_t>> PrevEquipDataIdList;
    int32_t DeckIdForQuest = 0;
    int32_t DeckIdForGigant = 0;
    int32_t DeckIdForDuel = 0;
    int64_t LastSawNotificationTime = 0;
    int32_t LastSawChatPostId = 0;
    int64_t LastSawGlobalChatTime = 0;
    int32_t LastSawChatChannel = 0;
    std::optional<std::vector<int64_t>> LastFollowerIdList;
    int64_t LastWithdrawFromGuildTime = 0;
    int64_t LastReceivedLoginBonusTime = 0;

    // Of an account that nobody has played on this device.
    static SaveLoadData ForNewAccount();

    // Sets times in the future to `now`: they were saved while the clock was wrong.
    void ForgetWrongClock(int64_t now);

    // Leaves out members that have their default values.
    std::string ToJson() const;
    // Throws when it is no such record. Keys that aren't there leave the defaults.
    static SaveLoadData FromJson(std::string_view json);
};

}  // namespace game
