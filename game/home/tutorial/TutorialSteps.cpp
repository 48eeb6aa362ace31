/*
 * Keeps the tutorial's place and moves it on. A step is the id in the player's data, which is
 * reported to the server; SubStepId counts the parts of a step on the device alone. ExecuteCurrent
 * starts a step, MoveForward is called when a part is done, and CheckNext decides between the next
 * part, the next step and the end. Install connects these methods to TutorialManager and
 * GameHooks, so it must run before they are called from there. Routines started through Run are
 * collected in underWay_, so that StopAll can end them.
 */
#include "game/home/tutorial/TutorialSteps.h"

#include "data/playerdata/QuestComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/ResultCode.h"
#include "data/protocol/WebApiRequest.h"
#include "data/protocol/WebApiResponseErrorHandler.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "data/protocol/schema/ResultCode.pb.h"
#include "engine/base/Log.h"
#include "engine/system/Settings.h"
#include "framework/dialog/DialogManager.h"
#include "framework/dialog/MessageBox.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/GameHooks.h"
#include "game/board/ZibuCache.h"
#include "game/home/HomeMenu.h"
#include "game/options/DialogAppAgreement.h"
#include "game/tutorial/TutorialManager.h"
#include "sdk/PlyxEventManager.h"
#include "sdk/account/VobSDKLogin.h"

namespace game {

using engine::Routine;
using engine::Routines;

namespace {

// A setting: 1 once the end of the tutorial has been reached on this device.
constexpr const char* TutorialWasEnded = "ShowAgreement";

TutorialManager& Manager() { return *TutorialManager::Instance(); }
int32_t TutorialId() { return PlayerManager::Player()->QuestAttr->QuestData.TutorialId; }

// Leads to the title, which begins the step again.
void TellError(Msg::ResultCode result) {
    ShowMessage("Error", ResultCodeName(result), [] {
        TransitionManager::Instance()->ChangeScene(TransitionManager::TITLE_SCENE, {}, {}, 0.3f,
                                                   /*isReload=*/true, 0);
    });
}

}  // namespace

TutorialSteps::TutorialSteps() {
    // What still waits belongs to a step that the title will begin again, so it must not go on
    // after the change.
    gameEvents_ = GameEvent::OnEvent([this](GameEventType type, int64_t, const GameEventObject&) {
        if (type == GameEventType::SceneChangedStart && TransitionManager::Instance()->IsInBootOrTitle())
            StopAll();
    });
}

void TutorialSteps::Install() {
    TutorialManager& manager = Manager();
    manager.ExecuteCurrent = [](bool isReload, bool isFromTitle) {
        Instance()->ExecuteCurrent(isReload, isFromTitle);
    };
    manager.MoveForward = [](bool isReload) { Instance()->MoveForward(isReload); };
    manager.MoveForwardRoutine = [](bool isReload) { return Instance()->MoveForwardRoutine(isReload); };
    manager.Launch101 = [] { Instance()->Launch101(); };
    GameHooks& hooks = GameHooks::Get();
    hooks.IsTutorialFinished = [] { return Manager().IsFinished; };
    // Copies the function, so ExecuteCurrent must be set above.
    hooks.ExecuteTutorial = manager.ExecuteCurrent;
    hooks.LaunchAchivementTutorial = [](int32_t type, int32_t achievementId) {
        return Instance()->LaunchAchivementTutorial(static_cast<Msg::AchievementType>(type), achievementId);
    };
}

// --- What comes next -------------------------------------------------------------------------------------

void TutorialSteps::LoadSteps() {
    if (!steps_.empty()) return;
    // For two contents with the same step and sub-step the first one is kept.
    for (TutorialContent& content : TutorialSettings::LoadAll())
        steps_[content.Step].try_emplace(content.SubStep, std::move(content));
}

// After the tutorial STEP_101 stands in for the player's id.
int32_t TutorialSteps::Step() const { return Manager().IsFinished ? STEP_101 : TutorialId(); }

const TutorialContent* TutorialSteps::GetTutorial(int32_t step, int32_t subStep) const {
    const auto found = steps_.find(step);
    if (found == steps_.end()) return nullptr;
    const auto content = found->second.find(subStep);
    return content == found->second.end() ? nullptr : &content->second;
}

// A step with sub-steps 1 and 2 gives SubStep at 1. At 2 this looks for sub-step 1 of the
// following step and, if that exists, sets SubStepId back to 1 at once. So call it just once per
// move.
TutorialSteps::Next TutorialSteps::CheckNext() {
    if (GetTutorial(Step(), SubStepId + 1)) return Next::SubStep;
    if (!GetTutorial(Step() + 1, 1)) return Next::None;
    SubStepId = 1;
    return Next::Step;
}

void TutorialSteps::Run(Routine routine) {
    // Drops finished routines, so the list doesn't grow with each step.
    std::erase_if(underWay_, [](const engine::RoutineRef& other) { return !other.IsRunning(); });
    underWay_.push_back(Routines::Start(std::move(routine)));
}

void TutorialSteps::StopAll() {
    // The list is emptied first, so a routine that is started while these stop doesn't disturb the
    // loop.
    for (engine::RoutineRef& routine : std::exchange(underWay_, {})) routine.Stop();
    // A stopped Teach can't clear the flag itself.
    isLaunching_ = false;
}

void TutorialSteps::ExecuteCurrent(bool isReload, bool isFromTitle) {
    constexpr int32_t FirstBattles = 8;
    LoadSteps();
    isFromTitle_ = isFromTitle;
    if (isFromTitle) SubStepId = 1;  // the title begins the step again
    const int32_t id = TutorialId();
    Manager().IsFinished = id == 0;
    if (id == FirstBattles) PlyxEventManager::Instance()->sendBattleTutorial();
    if (id == 0) return OnUpdateEndTutorialFinished();
    if (steps_.empty()) return TellError(Msg::LocalResourceIsCorrupt);
    // A tutorial that starts anew may reach its end again on this device, so the mark of the
    // earlier end goes.
    if (id == 1) engine::Settings::Delete(TutorialWasEnded);
    engine::Log::Info("Execute current tutorial ID {0}", id);
    if (const TutorialContent* content = GetCurrent()) {
        Run(Execute(*content, isReload));
    } else {
        // No content for this id means the steps are used up, and the server is told so.
        Manager().IsFinished = true;
        Run(EndOfTutorial());
    }
}

// A change of scene closes dialogs, too, before the player has done what they ask for. During the tutorial
// that only happens on the way to the title, which begins the step again.
void TutorialSteps::MoveForward(bool isReload) {
    // The setting goes even when a scene change keeps the tutorial from moving on.
    Manager().ClearSetting();
    if (!TransitionManager::Instance()->IsChangeScene()) Run(MoveForwardRoutine(isReload));
}

Routine TutorialSteps::MoveForwardRoutine(bool isReload) {
    const Next next = CheckNext();
    const auto execute = [this, isReload]() -> Routine {
        if (const TutorialContent* content = GetCurrent()) co_await Execute(*content, isReload);
    };
    if (next == Next::SubStep) {
        // Sub-steps aren't reported, so after a restart from the title the step begins at its
        // first part.
        ++SubStepId;
        isFromTitle_ = false;
        co_await execute();
    } else if (next == Next::Step && !Manager().IsFinished) {
        // The new step starts after the request has succeeded. ExecuteCurrent reads the id from
        // the player's data, which must hold the new one by then.
        co_await UpdateTutorialId(TutorialId() + 1, [this, isReload] { ExecuteCurrent(isReload, false); });
    } else if (next == Next::None) {
        CloseTutorial();
        // After a later lesson the flag is already set and nothing more happens; the first time,
        // the server is told and the player goes home.
        if (std::exchange(Manager().IsFinished, true)) co_return;
        co_await EndOfTutorial();
    }
}

bool TutorialSteps::Launch101() {
    LoadSteps();
    SubStepId = 1;
    if (const TutorialContent* content = GetCurrent()) Run(Execute(*content, true));
    return true;
}

Routine TutorialSteps::UpdateTutorialId(int32_t id, Action onComplete) {
    Msg::UpdateTutorialIdReq message;
    message.set_tutorial_id(id);
    const auto request = WebApiRequest<Msg::UpdateTutorialIdAns>::Request(message, {}, false, true);
    co_await *request;
    if (!request->IsError) {
        if (onComplete) onComplete();
    } else if (!WebApiResponseErrorHandler::EndsSession(*request)) {
        TellError(request->Result);
    }
}

// --- The end ---------------------------------------------------------------------------------------------

Routine TutorialSteps::EndOfTutorial() {
    // Id 0 marks the finished tutorial, which ExecuteCurrent checks at the next start.
    co_await UpdateTutorialId(0, [this] { OnUpdateEndTutorialFinished(); });
}

void TutorialSteps::OnUpdateEndTutorialFinished() { Run(GoHome()); }

Routine TutorialSteps::GoHome() {
    co_await TransitionManager::WhenFree();
    TransitionManager& transition = *TransitionManager::Instance();
    const std::string& scene = transition.CurrentSceneName();
    // From the title or a battle the player goes to the town; from another scene he isn't moved
    // here.
    if (scene == TransitionManager::TITLE_SCENE || scene == TransitionManager::ZIBU_SCENE) {
        transition.ChangeScene(TransitionManager::BUILDING_SCENE, ZibuCache::Free, {}, 0.3f, true, 0);
        co_await TransitionManager::WhenFree();
    }
    HomeMenu* menu = HomeMenu::Instance();
    if (menu && transition.CurrentSceneName() == TransitionManager::BUILDING_SCENE)
        menu->SetVisible(HomeMenu::Display::All, true);
    GreetAtHome();
}

void TutorialSteps::GreetAtHome() {
    VobSDKLogin& account = *VobSDKLogin::Instance();
    // Holds when the end is reached in play, not from the title, and this device has no mark of an
    // earlier end.
    if (!isFromTitle_ && engine::Settings::GetInt(TutorialWasEnded) == 0) {
        // The tutorial ends on the quests' map. TransitionManager shows the start popups when the player
        // arrives in the town.
        PlyxEventManager::Instance()->sendTutorialFin();
        account.needShowAgreement = false;
        engine::Settings::SetInt(TutorialWasEnded, 1);
        // The lambda captures nothing, because its closure is gone by the time the routine
        // resumes.
        return Run([]() -> Routine {
            co_await TransitionManager::WhenFree();
            TransitionManager::Instance()->ChangeScene(TransitionManager::BUILDING_SCENE, {}, {}, 0.3f, true,
                                                       0);
        }());
    }
    // Copies the flag, since the popups may start much later, when the agreement dialog has
    // closed.
    const auto greet = [isLogin = isFromTitle_] { GameHooks::Get().RunStartPopups(isLogin); };
    if (!account.needShowAgreement) return greet();
    DialogManager::Instance()->OpenDialog<DialogAppAgreementSimple>(
        DialogType::AppAgreementSimple, [](auto& dialog) { dialog.Set(); }, greet);
}

}  // namespace game
