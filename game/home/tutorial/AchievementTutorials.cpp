/*
 * Shows a lesson in the town for an achievement. LaunchAchivementTutorial checks that the lesson
 * is due and possible, then Teach reports it to the server, goes to the town, focuses the lesson's
 * place and opens the talk. isLaunching_ spans all of that, so a second launch is refused until
 * Teach ends or StopAll clears the flag.
 */
#include "game/home/tutorial/TutorialSteps.h"

#include "data/masterdata/AchievementExMstDataManager.h"
#include "data/masterdata/BuildingMstDataManager.h"
#include "data/playerdata/Records.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/WebApiRequest.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "engine/base/Log.h"
#include "framework/dialog/DialogManager.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/InputManager.h"
#include "game/town/BuildingManager.h"
#include "game/town/BuildingUtility.h"
#include "game/tutorial/DialogTutorial.h"

namespace game {

using engine::Routine;

// Whether the lesson's place is open and, for a lesson about building there, still empty.
static bool IsReadyFor(const TutorialAchievement& lesson) {
    const GridMst* place = BuildingRules().GetGridMst(lesson.TargetPlace);
    // With a negative building number or a place without master data there is nothing to check.
    if (lesson.TargetBuilding < 0 || !place) return true;
    const auto building = BuildingUtility::GetBuildingData(place->PlaceId);
    const bool isEmpty = !building || building->Type == Msg::UnknownBuildingType;
    // UnknownBuildingType as the target demands an empty place; a lesson that names a building
    // type also accepts an occupied one.
    return place->LockId <= BuildingUtility::SkyPortLevel() &&
           (isEmpty || lesson.TargetBuilding != Msg::UnknownBuildingType);
}

bool TutorialSteps::LaunchAchivementTutorial(Msg::AchievementType type, int32_t achievementId) {
    if (isLaunching_) return false;
    engine::Log::Info("On LaunchAchivementTutorial");
    const auto result =
        AchievementExMstDataManager::Instance()->GetAchievementResult(*PlayerManager::Player(), type);
    if (result.TargetAchievementInfo->Step != 1 || result.IsTutorialDone) return false;
    auto lesson = TutorialSettings::LoadAchievement(achievementId);
    if (!lesson || lesson->Scene != TransitionManager::BUILDING_SCENE || !IsReadyFor(*lesson)) return false;
    isLaunching_ = true;
    Run(Teach(type, std::move(*lesson)));
    return true;
}

// Tells the server before it shows the lesson, so that it is never shown twice.
Routine TutorialSteps::Teach(Msg::AchievementType type, TutorialAchievement lesson) {
    Msg::SetAchievementTutorialReq message;
    message.set_type(type);
    const auto request = WebApiRequest<Msg::SetAchievementTutorialAns>::Request(message);
    co_await *request;
    if (request->IsError) {
        // Without this a failed request would block later lessons.
        isLaunching_ = false;
        co_return;
    }
    // The first wait lets a transition already under way finish, the second one the change started
    // here, so that the town is looked up in the new scene.
    co_await TransitionManager::WhenFree();
    TransitionManager::Instance()->ChangeScene(lesson.Scene);
    co_await TransitionManager::WhenFree();

    BuildingManager* town = BuildingManager::Instance();
    if (lesson.TargetBuilding >= 0 && town && town->GetBuildingGrid(lesson.TargetPlace)) {
        const InputLock lock(InputLock::What::Both);
        // Shared, because the callback may still be called after StopAll has ended this routine.
        const auto isThere = std::make_shared<bool>(false);
        town->FocusConstructTutorial(lesson.TargetPlace,
                                     static_cast<Msg::BuildingType>(lesson.TargetBuilding),
                                     [isThere] { *isThere = true; });
        // Also ends when the town is gone, since the callback might then never come and the input
        // would stay locked.
        co_await engine::Until([isThere] { return *isThere || !BuildingManager::Instance(); });
    }
    OpenAchievementTutorial(lesson);
    isLaunching_ = false;
}

void TutorialSteps::OpenAchievementTutorial(const TutorialAchievement& lesson) {
    // The id is known only after OpenDialog returns, so the close callback reads it through this
    // shared value when it runs.
    const auto id = std::make_shared<int32_t>(-1);
    const auto* dialog = DialogManager::Instance()->OpenDialog<DialogTutorial>(
        DialogType::Tutorial, [&](DialogTutorial& dialog) {
            const auto close = [id] { DialogManager::Instance()->CloseDialog(*id); };
            dialog.Set(0, lesson.PosY, lesson.TargetTransform, {}, lesson.Message, false, false, close);
        });
    if (dialog) *id = dialog->Id;
}

}  // namespace game
