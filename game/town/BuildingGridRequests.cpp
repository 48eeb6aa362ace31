/*
 * Carries out orders for one place: a public method checks what it can beforehand and starts a
 * routine, which sends the request, stops on an error and otherwise brings the place into its next
 * state. Skips for gems pass through a question first, so their conditions and cost are worked out
 * again when the answer comes. The routines share the player's record, the progress panel and
 * _currentLevel, and each can change while a request is awaited. For that reason the old level or
 * task is saved before sending.
 */
#include "game/town/BuildingGrid.h"

#include "data/masterdata/BuildingMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/protocol/AskServer.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/WebApiRequest.h"
#include "data/protocol/WebApiResponseErrorHandler.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "framework/dialog/CommonDialogs.h"
#include "framework/dialog/DialogManager.h"
#include "framework/shared/CommonFunc.h"
#include "framework/shared/HomeOverlay.h"
#include "framework/shared/StringExtension.h"
#include "game/sound/PostSound.h"
#include "game/town/BuildingContent.h"
#include "game/town/BuildingItem.h"
#include "game/town/BuildingKind.h"
#include "game/town/BuildingUtility.h"
#include "game/town/ProgressPanel.h"
#include "game/town/Town.h"

// What the player orders at a place. Each order is one request to the server. The work that it starts is kept
// in the player's record, and BuildingGrid.cpp follows it.
namespace game {
namespace {

// Without a BuildingItem instance nothing counts as affordable, so the order is dropped like one
// the player can't pay.
bool CanPay(const UpgradeMst& row) {
    const BuildingItem* items = BuildingItem::Instance();
    return items && items->IsHave(row.Material, row.MaterialNum);
}

auto RequestConstruction(int32_t placeId, Msg::BuildingType type) {
    Msg::CreateBuildingReq message;
    message.set_place_id(placeId);
    message.set_type(type);
    return WebApiRequest<Msg::CreateBuildingAns>::Request(message, {}, true, true);
}

auto RequestUpgrade(int32_t placeId) {
    Msg::UpgradeBuildingReq message;
    message.set_place_id(placeId);
    return WebApiRequest<Msg::UpgradeBuildingAns>::Request(message, {}, true, true);
}

void RunIfSet(const TownAction& action) {
    if (action) action();
}

// The result isn't looked at: a failed report delays the caller by one round trip but doesn't stop
// it from showing the work.
engine::Routine UpdateAchievementTutorial(Msg::AchievementType type) {
    Msg::SetAchievementTutorialReq message;
    message.set_type(type);
    co_await *WebApiRequest<Msg::SetAchievementTutorialAns>::Request(message);
}

}  // namespace

// --- Building and upgrading ------------------------------------------------------------------------------

void BuildingGrid::ConstructContent(Msg::BuildingType type) {
    // A new building goes from level 0 to 1, so the row of level 1 holds its price. A type without
    // such a row ends the order silently.
    const UpgradeMst* row = BuildingRules().GetUpgradeMst(type, 1);
    if (!row) return;
    // Work under way is checked before the price, so a busy town gets its message even if the
    // player is short of resources too. A mere shortage ends the order without a message here.
    if (Town().IsWorking())
        Town().ShowAlreadyProgress(PlaceId, type);
    else if (CanPay(*row))
        StartRoutine(SendConstruct(type));
}

engine::Routine BuildingGrid::SendConstruct(Msg::BuildingType type) {
    const auto request = RequestConstruction(PlaceId, type);
    co_await *request;
    // The server decides again, since the local check may be out of date. Its refusal because of
    // another building leads to the same message as that check.
    if (request->IsError) {
        if (request->Result == Msg::AnotherBuildingIsInUpgrading)
            Town().ShowAlreadyProgress(PlaceId, type);
        else
            WebApiResponseErrorHandler::HandleSimpleError(request->Result);
        co_return;
    }
    SetBuildingData();
    // Only kinds that teach something report a lesson. The report is awaited, so the construction
    // is shown after the second answer.
    if (const auto lesson = BuildingKind::Of(type).teaches; lesson != Msg::AchievementType_Unknown)
        co_await UpdateAchievementTutorial(lesson);
    SetConstructProgress(type);
    Town().updateUpgradeIcon();
}

void BuildingGrid::UpgradeContent() {
    // Comes first because the type and level used for the row are read from the place's data.
    SetBuildingData();
    // The row of the next level holds the price: at level 3 it is the row of 4. No row means that
    // there is nothing to upgrade to.
    const UpgradeMst* row = BuildingRules().GetUpgradeMst(Type(), Level() + 1);
    if (!row) return;
    if (Town().IsWorking())
        Town().ShowAlreadyProgress(PlaceId, Msg::UnknownBuildingType);
    else if (CanPay(*row))
        StartRoutine(SendUpgrade());
}

engine::Routine BuildingGrid::SendUpgrade() {
    // Saved before the wait, because the record may change until the answer is there. The sky port
    // check below needs the level from which the upgrade began.
    _currentLevel = Level();
    const auto request = RequestUpgrade(PlaceId);
    co_await *request;
    if (request->IsError) {
        if (request->Result == Msg::AnotherBuildingIsInUpgrading)
            Town().ShowAlreadyProgress(PlaceId, Msg::UnknownBuildingType);
        else
            WebApiResponseErrorHandler::HandleSimpleError(request->Result);
        co_return;
    }
    // Only the step from level 1 reports this lesson; a sky port going from 2 to 3 skips it.
    if (_currentLevel == 1 && Type() == Msg::SkyPort)
        co_await UpdateAchievementTutorial(Msg::AchievementType_SkyPortLevelUpTo);
    // Production stops only after the server has accepted, so a refused upgrade leaves the timer
    // as it was.
    _disposableProductin.Stop();
    MoveItemToStorage(true);
    SetUpgradeProgress();
    Town().updateUpgradeIcon();
    PostSe(SoundEventType::Play_ui_building_start);
}

// --- Research --------------------------------------------------------------------------------------------

void BuildingGrid::ResearchContent(Msg::AcademyResearchType researchType, int32_t rank, int32_t) {
    StartRoutine(SendResearch(researchType, rank));
}

engine::Routine BuildingGrid::SendResearch(Msg::AcademyResearchType researchType, int32_t rank) {
    const int32_t oldBranch = TaskId(), oldRank = TaskValue();
    // The choice is written before the server has agreed, so the old pair must be saved above this
    // line to be able to return to it.
    Data().Set(Data().TaskId, researchType);
    Data().Set(Data().TaskValue, rank);
    Msg::SetBuildingTaskReq message;
    message.set_place_id(PlaceId);
    message.set_task_id(researchType);
    message.set_task_value(rank);
    if (!co_await AskServer<Msg::SetBuildingTaskAns>(message)) {
        // Something else may have been ordered meanwhile, from another device.
        if (TaskEndTime() <= 0) {
            // With branch 1, rank 2 before and branch 3, rank 1 refused, the record returns to 1
            // and 2. A positive end time means that a task is running, and its values must stay.
            Data().Set(Data().TaskId, oldBranch);
            Data().Set(Data().TaskValue, oldRank);
        }
        co_return;
    }
    RestartResearch();
}

// --- Finishing at once, for gems -------------------------------------------------------------------------

void BuildingGrid::AskSkip(std::function<void(TownAction)> execute, TownAction next, int32_t cost) {
    const Player* player = PlayerManager::Player();
    const std::string gems = CommonFunc::GetResourceNumFormat(player ? player->BaseAttr->Gem() : 0);
    // The first number is what the player owns, 0 without a player; the last is the price, so 30
    // gems read "x 30".
    Town().ShowBuildingWarning(std::move(execute), std::move(next),
                               Localize("ConstructionUIFlow_text_13", gems, ""),
                               engine::Format("x {0}", cost));
}

// The work may end by itself while the player decides.
void BuildingGrid::SkipProgress(TownAction action) {
    // With nothing being built there is no question and no request; the action runs at once, as it
    // would after a skip.
    if (UpgradeEndTime() <= 0) return RunIfSet(action);
    AskSkip(Guard([this](TownAction next) { SkipExecution(std::move(next)); }), std::move(action),
            GetSkipCost());
}

void BuildingGrid::SkipExecution(TownAction action) {
    // If the work ended while the question was open, nothing is sent, and the follow-up action
    // still runs.
    if (UpgradeEndTime() <= 0) return RunIfSet(action);
    const BuildingItem* items = BuildingItem::Instance();
    // The cost is computed anew and may differ from the one in the question.
    if (items && items->IsHaveGem(GetSkipCost()))
        StartRoutine(SendSkipProgress(std::move(action)));
    else
        Town().ShowNecessaryResource(BuildingShortage::Gem);
}

int32_t BuildingGrid::GetSkipCost() const {
    // Negative results become 0, so the price shown and the gem check never work with less than
    // nothing.
    return std::max(
        BuildingRules().GetSkipBuildingUpgradeRequiredGem(BuildingUtility::GetBuildingData(PlaceId).get()),
        0);
}

engine::Routine BuildingGrid::SendSkipProgress(TownAction action) {
    Msg::SkipBuildingUpgradeWaitingReq message;
    message.set_place_id(PlaceId);
    const auto request = WebApiRequest<Msg::SkipBuildingUpgradeWaitingAns>::Request(message, {}, true, true);
    co_await *request;
    // On an error the panel stays and the action is dropped, so callers can't count on it being
    // run.
    if (request->IsError) co_return;
    // The answer has set the new level in the record already. These calls set the same level again.
    if (Level() <= 1) {
        // Level 1 after the skip means that a construction has ended; from 2 upwards it was an
        // upgrade.
        SetBuilding();
    } else {
        UpgradeBuilding();
    }
    ClearProgress();
    PostVoice(SoundEventType::Play_SYS_0043);
    // Runs last, so the action finds the place finished and its panel cleared.
    RunIfSet(action);
}

void BuildingGrid::OnSkipTask() {
    // A task has no follow-up, so an empty action goes in and the lambda ignores what it gets
    // back.
    AskSkip(Guard([this](TownAction) { SkipTrainingExecution(); }), {}, GetSkipTrainingCost());
}

void BuildingGrid::SkipTrainingExecution() {
    // Three outcomes: at cost 30, an owner of 20 gems is told of the shortage and one of 50 sends
    // the request. At cost 0 even an owner of no gems passes the check and is told that there is
    // nothing to skip.
    const int32_t cost = GetSkipTrainingCost();
    const BuildingItem* items = BuildingItem::Instance();
    if (!items || !items->IsHaveGem(cost)) {
        Town().ShowNecessaryResource(BuildingShortage::Gem);
    } else if (cost > 0) {
        StartRoutine(SendSkipTraining());
    } else {
        TellNothingToSkip(Type());
    }
}

void BuildingGrid::TellNothingToSkip(Msg::BuildingType type) {
    const BuildingKind::Words& words = BuildingKind::Of(type).nothingToSkip;
    DialogManager::Instance()->CreateDialog(DialogType::OkClose, [&](DialogBehaviour& dialog) {
        if (auto* box = dynamic_cast<DialogOkClose*>(&dialog)) box->Set(words.title, words.message, {}, {});
    });
}

int32_t BuildingGrid::GetSkipTrainingCost() const {
    // An unbound place costs 0, which SkipTrainingExecution treats as nothing to skip.
    return isBound_ ? BuildingRules().GetSkipBuildingTaskRequiredGem(&Data()) : 0;
}

engine::Routine BuildingGrid::SendSkipTraining() {
    Msg::SkipBuildingTaskWaitingReq message;
    message.set_place_id(PlaceId);
    const auto request = WebApiRequest<Msg::SkipBuildingTaskWaitingAns>::Request(message, {}, true, true);
    co_await *request;
    if (!request->IsError) SkipTrainingComplete();
}

// Changes only what is shown and sends nothing, so it belongs after an accepted skip. The balloon
// offers the results, which are still to be collected.
void BuildingGrid::SkipTrainingComplete() {
    SetBalloon(true);
    ClearProgress();
    HomeOverlay::Get().RefreshHeader();
}

// --- The tutorial, which checks nothing and ends the waiting itself --------------------------------------

void BuildingGrid::ConstructContentTutorial(Msg::BuildingType type) {
    StartRoutine(SendConstructTutorial(type));
}
void BuildingGrid::UpgradeContentTutorial() { StartRoutine(SendUpgradeTutorial()); }

engine::Routine BuildingGrid::SendConstructTutorial(Msg::BuildingType type) {
    const auto request = RequestConstruction(PlaceId, type);
    co_await *request;
    // A refused construction ends without a message, unlike the upgrade below.
    if (request->IsError) co_return;
    ProgressConstructTimeTutorial(type);
    Town().updateUpgradeIcon();
}

engine::Routine BuildingGrid::SendUpgradeTutorial() {
    // ProgressUpgradeTimeTutorial hands this level to the panel, so it must be saved before the
    // request changes anything.
    _currentLevel = Level();
    const auto request = RequestUpgrade(PlaceId);
    co_await *request;
    if (request->IsError) {
        WebApiResponseErrorHandler::HandleSimpleError(request->Result);
        co_return;
    }
    ProgressUpgradeTimeTutorial();
    Town().updateUpgradeIcon();
}

// The panel gets SkipConstructTutorial as its callback, and that ends the construction without a
// further request.
void BuildingGrid::ProgressConstructTimeTutorial(Msg::BuildingType type) {
    if (_buildingContent) _buildingContent->SetUnderConstruction(type);
    if (ProgressPanel* panel = CreateProgressPanel())
        panel->SetConstructProgressTutorial(GetTransformPosition(),
                                            Guard([this] { SkipConstructTutorial(); }));
    PostSe(SoundEventType::Play_ui_building_start);
}

void BuildingGrid::ProgressUpgradeTimeTutorial() {
    if (_buildingContent) _buildingContent->SetUnderConstruction(Type());
    if (ProgressPanel* panel = CreateProgressPanel())
        panel->SetUpgradeProgressTutorial(_currentLevel, GetTransformPosition(),
                                          Guard([this] { SkipUpgradeTutorial(); }));
}

void BuildingGrid::SkipConstructTutorial() {
    // The panel is the sign that a tutorial construction is still open. Once it is gone, a late or
    // repeated call does nothing.
    if (!_progressPanel) return;
    SetBuilding();
    ClearProgress();
}

void BuildingGrid::SkipUpgradeTutorial() {
    // Same guard as for the construction, so the upgrade isn't ended again after its panel has
    // gone.
    if (!_progressPanel) return;
    UpgradeBuilding();
    ClearProgress();
}

// --- For developers --------------------------------------------------------------------------------------

void BuildingGrid::SkipConstructFree() { StartRoutine(SendSkipConstructFree()); }

engine::Routine BuildingGrid::SendSkipConstructFree() {
    engine::Log::Info("Level {0}, {1} s left", Level(), UpgradeRemainingTime());
    // Only a first construction with at least one second left goes on: level 0 with 40 s passes,
    // level 0 with 0 s or level 1 doesn't.
    if (Level() >= 1 || UpgradeRemainingTime() < 1) co_return;
    Msg::SendGMCommandReq message;
    message.set_command(Msg::SetBuildingLevel);
    // The first parameter is the place, the second the level it gets; 1 is what a finished
    // construction has.
    message.set_parameter_1(PlaceId);
    message.set_parameter_2(1);
    if (!co_await AskServer<Msg::SendGMCommandAns>(message)) co_return;
    engine::Log::Info("Skip Clear");
    SetBuilding();
    ClearProgress();
}

}  // namespace game
