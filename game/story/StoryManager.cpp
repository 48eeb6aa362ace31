/*
 * Each Enter or Dungeon method looks up a story id and returns false when there is nothing to
 * play. Otherwise it fills the one shared StoryParameter and requests the story scene. What comes
 * after the story is stored there too, as NextScene, as OnComplete or as both. Chapters of the
 * main story are checked against the player's progress, those of dungeons against an id of 0.
 * Saving the progress is a separate request to the server.
 */
#include "game/story/StoryManager.h"

#include "data/masterdata/DungeonMstDataManager.h"
#include "data/masterdata/QuestMstDataManager.h"
#include "data/playerdata/QuestComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/ResultCode.h"
#include "data/protocol/WebApiRequest.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "engine/base/Format.h"
#include "framework/dialog/MessageBox.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/Constants.h"
#include "framework/shared/ParameterManager.h"
#include "game/board/EnterBattle.h"

namespace game {
namespace {

constexpr float FadeTime = 0.3f;
constexpr int32_t LastNormalArea = Constants::LAST_NORMAL;  // areas of the Hard mode have no stories

// Resets the parameters for a new story. The caller fills in the rest.
EnterStoryParameter& Prepare(int32_t storyId, std::string chapterName) {
    // The reference leads to the shared parameter, so what the caller sets afterwards reaches the
    // story directly. There is room for one story only: another Prepare overwrites the one before.
    EnterStoryParameter& story = ParameterManager::Instance()->StoryParameter;
    story.Reset();
    story.IsTap = true;
    story.ChapterId = storyId;
    story.ChapterName = std::move(chapterName);
    return story;
}

// Pads the id to seven digits: 12 gives "Story0000012".
std::string MainChapter(int32_t storyId) { return engine::Format("Story{0:0000000}", storyId); }
std::string DungeonChapter(const DungeonQuestMst& quest, int32_t storyId) {
    // Story 12 of a daily dungeon is "Daily0000012"; every other quest type gets "Event".
    return engine::Format("{0}{1:0000000}",
                          quest.QuestType == Msg::QuestType_DailyDungeon ? "Daily" : "Event", storyId);
}

void StartStory(bool isReload = false) {
    TransitionManager::Instance()->ChangeScene(TransitionManager::STORY_SCENE, {}, {}, FadeTime, isReload, 0);
}

void SetQuestScene(int32_t areaId, int32_t questId, const DungeonQuestMst* dungeon = nullptr) {
    auto& parameter = ParameterManager::Instance()->EnterQuestSceneParameter;
    parameter.Reset();
    parameter.AreaId = areaId;
    parameter.QuestId = questId;
    parameter.Dungeon = dungeon;
}

}  // namespace

bool StoryManager::CanPlayStory(int32_t storyId) {
    const Player* player = PlayerManager::Player();
    // Ids have to be greater than the stored one, not just its successor: with a MainSceniorId of
    // 7, both 8 and 10 can play, but 7 cannot. An id below 1 stands for no story, and without a
    // player nothing plays.
    return storyId >= 1 && player && storyId > player->QuestAttr->QuestData.MainSceniorId;
}

// --- Quests ----------------------------------------------------------------------------------------------

bool StoryManager::EnterAreaScenario(int32_t areaId) {
    const NormalAreaMst* area = QuestMstDataManager::Instance()->GetNormalAreaMst(areaId);
    if (!area || !CanPlayStory(area->StoryId)) return false;
    Prepare(area->StoryId, MainChapter(area->StoryId)).NextScene = TransitionManager::QUEST_SCENE;
    StartStory(/*isReload=*/true);  // the scene may still be open from a quest's story
    // This is for the quest scene that follows the story, not for the story itself. Only the area
    // is known here, so the quest id is 0.
    SetQuestScene(areaId, 0);
    return true;
}

bool StoryManager::EnterQuestPrelogueScenario(int32_t areaId, int32_t questId) {
    const NormalQuestMst* quest = QuestMstDataManager::Instance()->GetNormalQuestMst(areaId, questId);
    if (!quest || !CanPlayStory(quest->StoryBeforeId)) return false;
    Prepare(quest->StoryBeforeId, MainChapter(quest->StoryBeforeId)).NextScene =
        TransitionManager::QUEST_SCENE;
    StartStory();
    SetQuestScene(areaId, questId);
    return true;
}

bool StoryManager::EnterQuestClearScenario(int32_t areaId, int32_t questId, int32_t nextAreaId) {
    const NormalQuestMst* quest = QuestMstDataManager::Instance()->GetNormalQuestMst(areaId, questId);
    if (!quest || !CanPlayStory(quest->StoryId)) return false;
    EnterStoryParameter& story = Prepare(quest->StoryId, MainChapter(quest->StoryId));
    // If the area stays the same, or the next one lies beyond the normal areas, no area story can
    // follow and the quest scene comes next. Going from area 3 to 4 takes the other branch,
    // provided that 4 is still a normal area.
    if (nextAreaId == areaId || nextAreaId > LastNormalArea) {
        story.NextScene = TransitionManager::QUEST_SCENE;
    } else {
        story.OnComplete = [nextAreaId] {
            // This has to wait for the end of the current story, since EnterAreaScenario would
            // overwrite the parameter that is still in use. If the next area has no story due, the
            // quest scene opens instead.
            if (Instance()->EnterAreaScenario(nextAreaId)) return;
            TransitionManager::Instance()->ChangeScene(TransitionManager::QUEST_SCENE);
        };
    }
    StartStory();
    return true;
}

bool StoryManager::EnterBossStory(int32_t storyId, bool isAuto, Action onComplete) {
    if (!CanPlayStory(storyId)) {
        // Without a story the callback runs before this method returns; otherwise it is handed to
        // the story. Callers have to cope with both orders.
        if (onComplete) onComplete();
        return false;
    }
    EnterStoryParameter& story = Prepare(storyId, MainChapter(storyId));
    story.IsAdditive = true;
    story.IsTap = false;
    story.IsAuto = isAuto;
    story.OnComplete = std::move(onComplete);
    TransitionManager::Instance()->LoadStoryScene();
    return true;
}

// --- Dungeons --------------------------------------------------------------------------------------------

bool StoryManager::DungeonOpening(const DungeonQuestMst* quest) {
    // A missing quest counts as id 0, so both cases leave through the same check.
    const int32_t storyId = quest ? quest->GetStoryID(DungeonQuestMst::Opening) : 0;
    if (storyId == 0) return false;
    quest->PlayedStory(DungeonQuestMst::Opening);
    EnterStoryParameter& story = Prepare(storyId, DungeonChapter(*quest, storyId));
    story.NextScene = TransitionManager::EVENT_DUNGEON_SCENE;
    // The lambda keeps just the pointer, so the quest has to stay alive until the story has ended.
    story.OnComplete = [quest] { SetQuestScene(0, 0, quest); };
    StartStory();
    return true;
}

bool StoryManager::DungeonBattleStart(const DungeonQuestMst& quest) {
    const int32_t storyId = quest.GetStoryID(DungeonQuestMst::BattleStart);
    if (storyId == 0) return false;
    quest.PlayedStory(DungeonQuestMst::BattleStart);
    Prepare(storyId, DungeonChapter(quest, storyId)).OnComplete = [] { EnterBattle(); };
    StartStory();
    return true;
}

bool StoryManager::DungeonEnding(const DungeonQuestMst& quest) {
    const int32_t storyId = quest.GetStoryID(DungeonQuestMst::Ending);
    if (storyId == 0) return false;
    quest.PlayedStory(DungeonQuestMst::Ending);
    Prepare(storyId, DungeonChapter(quest, storyId)).NextScene = TransitionManager::EVENT_DUNGEON_SCENE;
    StartStory();
    return true;
}

// --- How far the player has read -------------------------------------------------------------------------

void StoryManager::SaveStoryId(int32_t storyId, Action onComplete) {
    StartRoutine(SaveStoryIdRequest(storyId, std::move(onComplete)));
}

engine::Routine StoryManager::SaveStoryIdRequest(int32_t storyId, Action onComplete) {
    Msg::UpdateMainSceniorIdReq message;
    message.set_main_scenior_id(storyId);
    const auto request = WebApiRequest<Msg::UpdateMainSceniorIdAns>::Request(message);
    co_await *request;
    // After a logout the routine ends silently: neither the callback nor a message follows, so
    // callers must not count on `onComplete`.
    if (request->IsLogout) co_return;
    if (!request->IsError) {
        if (onComplete) onComplete();
        co_return;
    }
    // The callback is left out here as well, because the progress was not stored.
    ShowMessage("Error", ResultCodeName(request->Result),
                [] { TransitionManager::Instance()->ChangeScene(TransitionManager::TITLE_SCENE); });
}

}  // namespace game
