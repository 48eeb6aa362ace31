#pragma once

#include <cstdint>

namespace game {

// Where the player returns to after a quest or a dungeon.
struct QuestReturn {
    // Where the map opens next: at the quest's own area when it had been cleared before, else at the one that
    // the player has reached.
    static void SetQuestScene();
    // Back to the map or the dungeons, from the battle.
    static void Leave();
};

}  // namespace game
