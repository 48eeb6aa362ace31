#pragma once

#include <functional>
#include <string>

namespace game {

struct PuzzleClearData;
struct PvpClearData;

// What follows when a battle's last animation is over. The parts for quests and the arena set these
// functions; until then, each leads to the town.
struct BattleResults {
    BattleResults();

    std::function<void(const PuzzleClearData* data)> ShowClear;  // none when nothing is known of the gains
    std::function<void()> ShowLose;
    std::function<void(const PvpClearData& data)> ShowPvpResult;

    static BattleResults& Get();
    // Changes to that scene as soon as no other change of scene is running, or to the town when there is no
    // such scene. The present scene, which a skipped quest may lead back to, is loaded anew.
    static void LeaveFor(std::string scene);
};

}  // namespace game
