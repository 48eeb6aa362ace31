#pragma once

#include <cstdint>
#include <functional>

#include "engine/objects/Routine.h"
#include "framework/util/Singleton.h"

namespace game {

struct DungeonQuestMst;

// Decides when a chapter of the story is due, and starts it. Each chapter plays once: the server stores the
// last chapter of the main story, the device the chapters of dungeons.
//
//     if (StoryManager::Instance()->EnterAreaScenario(areaId)) return;  // the story's end leads on
//
// True: a story has started, and its end leads to the next scene. False: there is no story now, and the
// caller has to change the scene itself.
class StoryManager : public SingletonBehaviour<StoryManager> {
public:
    using Action = std::function<void()>;

    // Whether the chapter exists, and comes after all that the player has seen.
    static bool CanPlayStory(int32_t storyId);

    bool EnterAreaScenario(int32_t areaId);
    bool EnterQuestPrelogueScenario(int32_t areaId, int32_t questId);
    // The story of the next area follows at once, when there is one.
    bool EnterQuestClearScenario(int32_t areaId, int32_t questId, int32_t nextAreaId);
    // Plays the story on top of the battle. `onComplete` is called in any case.
    bool EnterBossStory(int32_t storyId, bool isAuto, Action onComplete);

    // A dungeon's stories count as told as soon as they begin. Without a quest there is no story.
    bool DungeonOpening(const DungeonQuestMst* quest);
    bool DungeonBattleStart(const DungeonQuestMst& quest);
    bool DungeonEnding(const DungeonQuestMst& quest);

    // Tells the server how far the player has read. If the server refuses this, the game returns to the
    // title, and the chapter plays again later.
    void SaveStoryId(int32_t storyId, Action onComplete);
    engine::Routine SaveStoryIdRequest(int32_t storyId, Action onComplete);
};

}  // namespace game
