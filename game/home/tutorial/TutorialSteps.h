#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <vector>

#include "engine/objects/Routine.h"
#include "framework/util/GameEvent.h"
#include "framework/util/Singleton.h"
#include "game/tutorial/TutorialSettings.h"

namespace Msg {
enum AchievementType : int;
}

namespace game {

class TutorialManager;

// The tutorial for new players, and the short lessons of some achievements. The server stores the number of
// the step that the player has reached (0: the tutorial is finished). Each step has several parts, which only
// the client counts. So a player who quits in the middle of a step begins that step anew. Other code only
// uses TutorialManager, which passes its calls on to this class.
class TutorialSteps : public Singleton<TutorialSteps> {
public:
    using Action = std::function<void()>;
    static constexpr int32_t STEP_101 = 101;  // a lesson after the tutorial, in the first quest

    static void Install();
    TutorialSteps();
    ~TutorialSteps() { GameEvent::Remove(gameEvents_); }

    // Begins the step that the player has reached, or leads home when the tutorial is over.
    void ExecuteCurrent(bool isReload, bool isFromTitle);
    void MoveForward(bool isReload);
    engine::Routine MoveForwardRoutine(bool isReload);
    // When the server refuses the request, the player is led back to the title, and `onComplete` isn't
    // called.
    engine::Routine UpdateTutorialId(int32_t id, Action onComplete);
    bool Launch101();

    // Returns false when the achievement has no lesson, or none that can be shown now.
    bool LaunchAchivementTutorial(Msg::AchievementType type, int32_t achievementId);

private:
    enum class Next { None, SubStep, Step };
    struct Talk {
        bool noFinger = false, isBlank = false;
        float delay = 1;  // seconds
        Action onClose = {};
    };

    // --- The steps: TutorialSteps.cpp ---
    void LoadSteps();
    int32_t Step() const;
    const TutorialContent* GetTutorial(int32_t step, int32_t subStep) const;
    const TutorialContent* GetCurrent() const { return GetTutorial(Step(), SubStepId); }
    Next CheckNext();
    void SkipStep() { SubStepId = steps_[Step()].rbegin()->first; }  // the next step follows
    engine::Routine Execute(TutorialContent content, bool isReload);
    // Starts a routine. StopAll ends it when the game returns to its start, where the title takes over.
    void Run(engine::Routine routine);
    void StopAll();
    engine::Routine EndOfTutorial();
    void OnUpdateEndTutorialFinished();
    engine::Routine GoHome();
    void GreetAtHome();

    // --- The kinds of steps: TutorialKinds.cpp ---
    void Enter(const std::string& scene, bool isReload, Action onEntered);
    // These functions return false when this part of the step has nothing to do. Then the next part follows.
    bool ExecuteScenario(const TutorialContent& content);
    bool ExecutePuzzle(const TutorialContent& content, bool isReload);
    bool ExecuteBuilding(const TutorialContent& content, bool isReload);
    bool ExecuteQuest(const TutorialContent& content);
    bool ExecuteInputName();
    bool ExecuteGacha(const TutorialContent& content);
    bool ExecuteShowCircle();
    bool ExecuteChara(const TutorialContent& content);
    bool ExecuteBlank(const TutorialContent& content);
    bool ExecuteLast(const TutorialContent& content);
    bool ExecuteGachaInro(const TutorialContent& content);
    engine::Routine StartPuzzle(bool isReload);
    void OpenTutorialDialog(const TutorialQuestSetting& setting, Talk talk);
    engine::Routine DialogEndingWait();
    void CloseTutorial();

    // --- Achievements: AchievementTutorials.cpp ---
    engine::Routine Teach(Msg::AchievementType type, TutorialAchievement lesson);
    static void OpenAchievementTutorial(const TutorialAchievement& lesson);

    std::map<int32_t, std::map<int32_t, TutorialContent>> steps_;  // by step and part
    int32_t SubStepId = 1;
    int32_t tutorialDialogId_ = -1;
    bool isFromTitle_ = false;
    bool isLaunching_ = false;  // an achievement's lesson is being opened
    std::vector<engine::RoutineRef> underWay_;
    GameEvent::Id gameEvents_ = 0;
};

}  // namespace game
