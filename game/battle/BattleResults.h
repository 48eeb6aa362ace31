#pragma once

#include <functional>
#include <string>

namespace game {

struct PuzzleClearData;
struct PvpClearData;

// Where a battle leads when its last animation is over. The parts for quests and the arena answer; until
// they do, each leads to the town.
struct BattleResults {
    BattleResults();

    std::function<void(const PuzzleClearData* data)> ShowClear;  // none when nothing is known of the gains
    std::function<void()> ShowLose;
    std::function<void(const PvpClearData& data)> ShowPvpResult;

    static BattleResults& Get();
    // The present scene makes room for this one, as soon as no other change runs; for the town, where there
    // is no such scene. After a quest that was skipped it may be the same one, which then begins anew.
    static void LeaveFor(std::string scene);
};

}  // namespace game
