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

// Leads a new player through his first steps, and later through what single achievements teach. The server
// keeps the number of the step that he has reached (0: the tutorial is over); the parts of a step are the
// client's own, so a player who leaves in the middle of a step, or is led away, begins that step anew.
//
// The other parts know only TutorialManager, which passes its calls on to this class.
class TutorialSteps : public Singleton<TutorialSteps> {
public:
    using Action = std::function<void()>;
    static constexpr int32_t STEP_101 = 101;  // what follows the tutorial, with the first quest

    static void Install();
    TutorialSteps();
    ~TutorialSteps() { GameEvent::Remove(gameEvents_); }

    // Begins the step that the player has reached, or leads home when the tutorial is over.
    void ExecuteCurrent(bool isReload, bool isFromTitle);
    void MoveForward(bool isReload);
    engine::Routine MoveForwardRoutine(bool isReload);
    // After a refusal the player goes back to the title, and `onComplete` doesn't run.
    engine::Routine UpdateTutorialId(int32_t id, Action onComplete);
    bool Launch101();

    // False when the achievement has nothing to teach now.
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
    engine::Routine Execute(TutorialContent content, bool isReload);
    // Starts a routine. StopAll ends it when the game returns to its start, where the title takes over.
    void Run(engine::Routine routine);
    void StopAll();
    engine::Routine EndOfTutorial();
    void OnUpdateEndTutorialFinished();
    engine::Routine GoHome();
    void GreetAtHome();

    // --- The kinds of steps: TutorialKinds.cpp ---
    // False when there is nothing to do in this part of the step, and the next part follows.
    void Enter(const std::string& scene, bool isReload, Action onEntered);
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
    bool isLaunching_ = false;  // an achievement's lesson is on its way
    std::vector<engine::RoutineRef> underWay_;
    GameEvent::Id gameEvents_ = 0;
};

}  // namespace game
