#pragma once

#include <cstdint>
#include <functional>

#include "engine/objects/Routine.h"
#include "framework/util/Singleton.h"

namespace game {

struct DungeonQuestMst;

// Decides when a chapter of the story is due, and starts it. Every one plays once: the server keeps the last
// chapter of the main story, the device what was told of each dungeon.
//
//     if (StoryManager::Instance()->EnterAreaScenario(areaId)) return;  // the story's end leads on
//
// True: a story has started. False: there is none now, and the caller goes on by himself.
class StoryManager : public SingletonBehaviour<StoryManager> {
public:
    using Action = std::function<void()>;

    // Whether the chapter exists, and comes after all that the player has seen.
    static bool CanPlayStory(int32_t storyId);

    bool EnterAreaScenario(int32_t areaId);
    bool EnterQuestPrelogueScenario(int32_t areaId, int32_t questId);
    // The story of the next area follows at once, when there is one.
    bool EnterQuestClearScenario(int32_t areaId, int32_t questId, int32_t nextAreaId);
    // On top of the battle. `onComplete` runs in any case.
    bool EnterBossStory(int32_t storyId, bool isAuto, Action onComplete);

    // A dungeon's stories count as told as soon as they begin. Without a quest there is no story.
    bool DungeonOpening(const DungeonQuestMst* quest);
    bool DungeonBattleStart(const DungeonQuestMst& quest);
    bool DungeonEnding(const DungeonQuestMst& quest);

    // Tells the server how far the player has read. A refusal leads to the title, and the chapter comes
    // again.
    void SaveStoryId(int32_t storyId, Action onComplete);
    engine::Routine SaveStoryIdRequest(int32_t storyId, Action onComplete);
};

}  // namespace game
