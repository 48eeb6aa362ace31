/*
 * Turns a step's content into a scene, a battle or a dialog. Execute picks the handler by type;
 * the handler loads its setting if it has one, enters the scene if needed and usually leaves a
 * callback that moves on. It returns true once it has taken over the step and false when nothing
 * was started, in which case Execute itself goes on to the next step. Waits are started through
 * Run, so StopAll can end them. tutorialDialogId_ names the open talk, and the current battle
 * script lives in TutorialManager.
 */
#include "game/home/tutorial/TutorialSteps.h"

#include <algorithm>

#include "data/masterdata/GachaMstDataManager.h"
#include "data/masterdata/PuzzleParameterEx.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/CharaComponent.h"
#include "data/protocol/AskServer.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "engine/assets/Scenes.h"
#include "engine/base/Format.h"
#include "framework/dialog/DialogManager.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/ParameterManager.h"
#include "game/board/EnterBattle.h"
#include "game/board/ZibuCache.h"
#include "game/home/HomeMenu.h"
#include "game/options/DialogPlayerName.h"
#include "game/story/StoryManager.h"
#include "game/town/BuildingManager.h"
#include "game/town/BuildingUtility.h"
#include "game/tutorial/DialogTutorial.h"
#include "game/tutorial/TutorialManager.h"

// What happens in the steps of each kind. All of them end in MoveForward.
namespace game {

using engine::Routine;

namespace {

constexpr float FadeTime = 0.3f;

TutorialManager& Tutorial() { return *TutorialManager::Instance(); }
const std::string& CurrentScene() { return TransitionManager::Instance()->CurrentSceneName(); }

// Takes the action by value, so that the routine owns it while it waits.
Routine RunWhenFree(std::function<void()> action) {
    co_await TransitionManager::WhenFree();
    action();
}

// What ChangeScene does when the present scene is gone: after a battle, it frees the battle's data.
std::function<void()> AfterBattle() {
    if (CurrentScene() != TransitionManager::ZIBU_SCENE) return {};
    return ZibuCache::Free;
}

// In the town, shows the footer, which leads to the draws and to the heroes. The other menus stay hidden.
void ShowFooterInTown() {
    HomeMenu* menu = HomeMenu::Instance();
    if (menu && CurrentScene() == TransitionManager::BUILDING_SCENE)
        menu->SetVisible(HomeMenu::Display::Footer, true);
}

// Whether the player has done the training lesson already. He can't repeat it: the hero with whom he has
// trained the other one is gone.
bool HasTrained() {
    const int32_t trained = GachaMstDataManager::Instance()->TutorialTrainCard;
    // Owning the hero isn't enough: at level 1 the training is still to come, at level 2 it counts
    // as done.
    return std::ranges::any_of(
        PlayerManager::Player()->CharaAttr->CharaDataList.AllData(),
        [trained](const auto& chara) { return chara->CharaMstId == trained && chara->Level > 1; });
}

// Whether this part asks the player to build on a place that has a building already. That happens when he has
// left the game during the lesson, after he had ordered the building.
bool HasBuilt(const TutorialBuildingSetting& setting) {
    // Settings with another method never count as built, whatever stands on the place.
    if (setting.CallFunc != "ShowSelectConstructTutorial") return false;
    const auto building = BuildingUtility::GetBuildingData(setting.TargetPlace);
    return building && building->Type != Msg::UnknownBuildingType;
}

void LockTown(bool isLocked) {
    if (BuildingManager* town = BuildingManager::Instance()) town->IsOperationLock = isLocked;
}

}  // namespace

// Calls `onEntered` when the curtain is up, or at once when the scene doesn't change.
void TutorialSteps::Enter(const std::string& scene, bool isReload, Action onEntered) {
    if (CurrentScene() == scene && !isReload) return onEntered();
    // Waits until the transition is over, because MoveForward does nothing during a scene change:
    // a dialog closed too early wouldn't lead on. The wait goes through Run so that StopAll can
    // end it.
    TransitionManager::Instance()->ChangeScene(
        scene, AfterBattle(), [this, onEntered = std::move(onEntered)] { Run(RunWhenFree(onEntered)); },
        FadeTime, isReload, 0);
}

Routine TutorialSteps::Execute(TutorialContent content, bool isReload) {
    co_await TransitionManager::WhenFree();
    const auto execute = [&] {
        // These three types also run after the tutorial has ended, when Step gives STEP_101.
        switch (content.Type) {
            case TutorialType::Scenario:
                return ExecuteScenario(content);
            case TutorialType::Puzzle:
                return ExecutePuzzle(content, isReload);
            case TutorialType::Quest:
                return ExecuteQuest(content);
            default:
                break;
        }
        if (Tutorial().IsFinished) return false;  // the other types belong to the tutorial itself
        switch (content.Type) {
            case TutorialType::Building:
                return ExecuteBuilding(content, isReload);
            case TutorialType::InputName:
                return ExecuteInputName();
            case TutorialType::Gacha:
                return ExecuteGacha(content);
            case TutorialType::Cycle:
                return ExecuteShowCircle();
            case TutorialType::Chara:
                return ExecuteChara(content);
            case TutorialType::Blank:
                return ExecuteBlank(content);
            case TutorialType::Last:
                return ExecuteLast(content);
            case TutorialType::Intro:
                return ExecuteGachaInro(content);
            default:
                return false;
        }
    };
    if (execute()) co_return;
    // Steps that aren't due, or whose file can't be read, are left out.
    const bool staysHere = content.Type == TutorialType::InputName || content.Type == TutorialType::Blank;
    Tutorial().ClearSetting();
    // A skipped story asks for a reload even when isReload is false; a skipped name or blank step
    // passes false even when it is true. Awaiting the routine here keeps a chain of skipped
    // sub-steps inside one routine.
    co_await MoveForwardRoutine(!staysHere && (isReload || content.Type == TutorialType::Scenario));
}

// --- Stories and battles ---------------------------------------------------------------------------------

bool TutorialSteps::ExecuteScenario(const TutorialContent& content) {
    const auto setting = TutorialSettings::LoadScenario(content.JsonName);
    // A story that can't be played counts as a skipped step.
    if (!setting || !StoryManager::CanPlayStory(setting->ScenarioId)) return false;
    EnterStoryParameter& story = ParameterManager::Instance()->StoryParameter;
    story.Reset();
    story.ChapterId = setting->ScenarioId;
    story.ChapterName = engine::Format("Story{0:0000000}", setting->ScenarioId);
    story.IsTap = true;
    story.IsAdditive = setting->Additive;
    story.OnComplete = [this] { MoveForward(false); };
    TransitionManager::Instance()->ChangeScene(TransitionManager::STORY_SCENE, AfterBattle(), {}, FadeTime,
                                               true, 0);
    return true;
}

bool TutorialSteps::ExecutePuzzle(const TutorialContent& content, bool isReload) {
    constexpr int32_t FirstQuest = 101, SecondQuest = 102;  // they begin with a request to the server
    auto setting = TutorialSettings::LoadPuzzle(content.JsonName);
    if (!setting) return false;
    // The manager takes over the setting; script refers to the manager's copy and holds until that
    // is cleared or replaced.
    Tutorial().SetSetting(std::move(*setting));
    const TutorialPuzzleSetting& script = *Tutorial().Setting();

    PuzzleParameter& battle = ParameterManager::Instance()->EnterPuzzleParameter;
    // Copied first, because the guest has to survive Reset: his values are put back for the first
    // quest.
    const PuzzleParameter before = battle;
    battle.Reset();
    battle.StageType = PuzzleStageType::Tutorial;
    battle.AreaId = script.AreaId;
    battle.QuestId = script.QuestId;
    battle.WaveId = script.WaveId;
    if (script.QuestId == FirstQuest) {
        battle.GuestVobId = before.GuestVobId;
        battle.GuestCharaMstId = before.GuestCharaMstId;
        battle.GuestName = before.GuestName;
        battle.GuestActiveSkillMstId = before.GuestActiveSkillMstId;
        battle.GuestLevel = before.GuestLevel;
    }
    // After the tutorial each battle starts with a request. During it, quests 101 and 102 do so,
    // and another id enters the battle directly.
    if (Tutorial().IsFinished || script.QuestId == FirstQuest || script.QuestId == SecondQuest) {
        Run(StartPuzzle(isReload));
    } else {
        // Between two waves the battle goes on, with the new script.
        EnterBattle(isReload);
    }
    return true;
}

Routine TutorialSteps::StartPuzzle(bool isReload) {
    Msg::StartQuestBattleExReq message;
    message.set_quest_type(Msg::QuestType_NormalQuest);
    message.set_quest_id(ParameterManager::Instance()->EnterPuzzleParameter.QuestId);
    // Deck 1 is used in the request, in the player's data and in the battle, and the three have to
    // agree.
    message.set_deck_id(1);
    const auto answer = co_await AskServer<Msg::StartQuestBattleExAns>(message);
    // Without an answer the battle isn't entered and the player's deck stays as it was.
    if (!answer) co_return;
    Player& player = *PlayerManager::Player();
    player.CharaAttr->DeckIdForQuest = 1;
    player.SavePlayerData(SaveDataType::Common);
    PuzzleParameter& battle = ParameterManager::Instance()->EnterPuzzleParameter;
    battle.IsSpecial = false;
    battle.DeckId = 1;
    // The drops come from the server's answer and must be set before the battle is entered.
    PuzzleParameterEx::SetDrop(battle, answer->quest_drop());
    EnterBattle(isReload);
}

// --- The town --------------------------------------------------------------------------------------------

bool TutorialSteps::ExecuteBuilding(const TutorialContent& content, bool isReload) {
    const auto setting = TutorialSettings::LoadBuilding(content.JsonName);
    if (!setting) return false;
    if (HasBuilt(*setting)) {
        // SkipStep must come before the return, since Execute then looks for the next step at
        // once.
        SkipStep();
        return false;
    }
    // A reload is asked for only when the player is in the scene already; from elsewhere Enter
    // changes the scene anyway. The callback owns a copy of the setting, because it may run after
    // this method has returned.
    Enter(setting->Scene, isReload && CurrentScene() == setting->Scene, [this, setting = *setting] {
        if (HomeMenu* menu = HomeMenu::Instance()) menu->HideForTutorial();
        // Locked from here until the talk closes, so the lock also covers the time in which the
        // place is brought into focus.
        LockTown(true);
        const auto talk = [this, setting] {
            OpenTutorialDialog(setting, {.noFinger = setting.NoFinger, .onClose = [] { LockTown(false); }});
        };
        BuildingManager* town = BuildingManager::Instance();
        // The talk waits until the place is in focus. Without a focus, a town or a grid for the
        // place it opens at once, since otherwise the step would never go on.
        if (setting.IsFocus && town && town->GetBuildingGrid(setting.TargetPlace)) {
            town->FocusConstructTutorial(setting.TargetPlace,
                                         static_cast<Msg::BuildingType>(setting.TargetBuilding), talk);
        } else {
            talk();
        }
    });
    return true;
}

bool TutorialSteps::ExecuteInputName() {
    if (PlayerManager::Player()->BaseAttr->IsNameSet()) return false;
    Enter(TransitionManager::BUILDING_SCENE, false, [this] {
        if (HomeMenu* menu = HomeMenu::Instance()) menu->HideForTutorial();
        DialogManager::Instance()->OpenDialog<DialogPlayerName>(
            DialogType::PlayerName, [](auto& dialog) { dialog.SetMode(DialogPlayerName::Mode::Tutorial); },
            [this] {
                // Closing the dialog without a name leaves the tutorial on this step.
                if (PlayerManager::Player()->BaseAttr->IsNameSet()) MoveForward(true);
            });
    });
    return true;
}

bool TutorialSteps::ExecuteShowCircle() {
    Enter(TransitionManager::BUILDING_SCENE, true, [this] {
        if (HomeMenu* menu = HomeMenu::Instance()) menu->HideForTutorial();
        // Here only OnOk moves on; closing the dialog in another way doesn't.
        DialogManager::Instance()->OpenDialog<DialogTutorialCircle>(
            DialogType::TutorialCircle,
            [this](auto& dialog) { dialog.OnOk = [this] { MoveForward(true); }; });
    });
    return true;
}

// --- Talks -----------------------------------------------------------------------------------------------

bool TutorialSteps::ExecuteQuest(const TutorialContent& content) {
    const auto setting = TutorialSettings::LoadQuest(content.JsonName);
    if (!setting) return false;
    const bool isThere = CurrentScene() == setting->Scene;
    // The parameters are for a scene about to load; for a player who is there already they stay as
    // they are.
    if (!isThere) {
        auto& quests = ParameterManager::Instance()->EnterQuestSceneParameter;
        quests.Reset();
        quests.AreaId = setting->AreaId;
        quests.QuestId = setting->QuestId;
    }
    Enter(setting->Scene, !isThere, [this, setting = *setting] { OpenTutorialDialog(setting, {}); });
    return true;
}

bool TutorialSteps::ExecuteGacha(const TutorialContent& content) {
    const auto setting = TutorialSettings::LoadQuest(content.JsonName);
    if (!setting) return false;
    // Unlike in ExecuteQuest, a scene that is already open is loaded anew.
    Enter(setting->Scene, CurrentScene() == setting->Scene, [this, setting = *setting] {
        ShowFooterInTown();
        OpenTutorialDialog(setting, {});
    });
    return true;
}

bool TutorialSteps::ExecuteChara(const TutorialContent& content) {
    if (HasTrained()) {
        SkipStep();
        return false;
    }
    const auto setting = TutorialSettings::LoadQuest(content.JsonName);
    if (!setting) return false;
    const auto talk = [this, setting = *setting] {
        ShowFooterInTown();
        OpenTutorialDialog(setting, {.delay = setting.Delay});
    };
    if (setting->Scene == "Global") {  // wherever the player is
        talk();
    } else {
        Enter(setting->Scene, CurrentScene() == setting->Scene, talk);
    }
    return true;
}

bool TutorialSteps::ExecuteBlank(const TutorialContent& content) {
    const auto setting = TutorialSettings::LoadQuest(content.JsonName);
    // This type never changes the scene. If the player is elsewhere, the step is left out.
    if (!setting || CurrentScene() != setting->Scene) return false;
    OpenTutorialDialog(*setting, {.noFinger = true, .isBlank = true});
    return true;
}

bool TutorialSteps::ExecuteLast(const TutorialContent& content) {
    const auto setting = TutorialSettings::LoadQuest(content.JsonName);
    if (!setting) return false;
    const auto talk = [this, setting = *setting] { OpenTutorialDialog(setting, {.noFinger = true}); };
    // From the boot or title scene the town is entered first; elsewhere the talk opens over the
    // present scene.
    if (TransitionManager::Instance()->IsInBootOrTitle()) {
        Enter(TransitionManager::BUILDING_SCENE, false, talk);
    } else {
        talk();
    }
    return true;
}

bool TutorialSteps::ExecuteGachaInro(const TutorialContent& content) {
    const auto setting = TutorialSettings::LoadQuest(content.JsonName);
    if (!setting) return false;
    Enter(setting->Scene, false, [this, setting = *setting] { OpenTutorialDialog(setting, {}); });
    return true;
}

// A talk ends in two stages. onEnd calls the setting's method and starts the closing; onClose,
// which follows when the dialog closes, runs the talk's own callback and moves on.
void TutorialSteps::OpenTutorialDialog(const TutorialQuestSetting& setting, Talk talk) {
    // The flag lives in the closure and lets its first call through, so a repeated call doesn't
    // run the method again.
    const auto onEnd = [this, object = setting.CallObject, method = setting.CallFunc,
                        params = setting.CallParams, hasEnded = false]() mutable {
        if (std::exchange(hasEnded, true)) return;
        std::string argument;
        // Joins the values with commas: 3 and 7 give "3,7", no parameters give an empty string.
        for (const ParamArray& param : params) argument += (argument.empty() ? "" : ",") + param.Value();
        // The method is offered to each component of the object. If the object isn't named or
        // isn't found, the talk simply ends.
        if (engine::Object* target = object.empty() ? nullptr : engine::Scenes::Find(object))
            for (engine::Component* component : target->GetAll<engine::Component>())
                component->Call(method, argument);
        // Must follow the calls, because they may set OnDialogWaiting, which DialogEndingWait
        // reads.
        Run(DialogEndingWait());
    };
    const auto onClose = [this, onClose = std::move(talk.onClose)] {
        // Before MoveForward, since the next step may lock the town again.
        if (onClose) onClose();
        MoveForward(false);
    };
    const auto* dialog = DialogManager::Instance()->OpenDialog<DialogTutorial>(
        DialogType::Tutorial,
        [&](DialogTutorial& dialog) {
            const bool isFinger = !talk.noFinger && !setting.CallObject.empty();
            dialog.Set(setting.Chara1, setting.PosY, setting.TargetTransform,
                       {setting.FingerX, setting.FingerY}, setting.Message, isFinger, talk.isBlank, onEnd,
                       talk.delay);
        },
        onClose);
    tutorialDialogId_ = dialog ? dialog->Id : -1;
}

// Closes the talk. A method that it has called may delay that through TutorialManager::OnDialogWaiting.
Routine TutorialSteps::DialogEndingWait() {
    // Remembered before the wait: if another talk has opened meanwhile, the ids differ and the new
    // talk stays open.
    const int32_t id = tutorialDialogId_;
    // Taking the hook out keeps it from delaying a later talk as well.
    if (const auto wait = std::exchange(Tutorial().OnDialogWaiting, {})) {
        // Hidden, not closed, since closing would already move the tutorial on.
        if (auto* dialog =
                dynamic_cast<DialogTutorial*>(DialogManager::Instance()->GetDialog(DialogType::Tutorial)))
            dialog->Hide();
        const engine::Signal done;
        wait([done] { done.Raise(); });
        co_await done;
    }
    if (id == tutorialDialogId_) CloseTutorial();
}

void TutorialSteps::CloseTutorial() {
    // The id is reset before the dialog closes. Closing calls MoveForward, which may open the next
    // talk, and a later reset could lose that talk's id.
    if (tutorialDialogId_ >= 0) DialogManager::Instance()->CloseDialog(std::exchange(tutorialDialogId_, -1));
}

}  // namespace game
