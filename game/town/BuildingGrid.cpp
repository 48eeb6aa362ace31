/*
 * Runs one place of the town: binds it to its building record, creates the content that shows it,
 * and carries construction, upgrades, tasks, research and production forward on the client. Start
 * rebuilds the state from the record's end times: work still running gets a progress panel, and
 * finished work is completed or offered by a balloon. The panel's OnTimeChanged completes running
 * work, and OnResume catches up on what ended during a pause. Production has no panel but a
 * repeated check that ends when the store is full. Collecting leads through MoveItem and
 * SendCollect, which starts that check again if it has stopped.
 */
#include "game/town/BuildingGrid.h"

#include <algorithm>

#include "data/masterdata/BuildingMstDataManager.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/WebApiRequest.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "engine/assets/Layout.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/HomeOverlay.h"
#include "framework/util/GameEvent.h"
#include "framework/util/GameObjectUtil.h"
#include "game/sound/PostSound.h"
#include "game/sound/SonqSoundManager.h"
#include "game/town/BuildingContent.h"
#include "game/town/BuildingItem.h"
#include "game/town/BuildingKind.h"
#include "game/town/BuildingUtility.h"
#include "game/town/ProgressPanel.h"
#include "game/town/Town.h"

using engine::Vec2;

// What stands on a place, and what goes on there by itself. What the player orders there is in
// BuildingGridRequests.cpp.
namespace game {
namespace {

constexpr float CheckPeriod = 120;       // seconds between two looks at what has been produced
constexpr int32_t ArenaPause = 60 * 60;  // seconds until the arena has something to give again

}  // namespace

// --- What stands here ------------------------------------------------------------------------------------

// Looks the record up each time, since a new login replaces all records.
BuildingDataShadow& BuildingGrid::Data() const {
    // Without a record, reads and writes go to own_, so callers need no null check. Because the
    // record can be replaced, the returned reference shouldn't be kept across a wait.
    record_ = isBound_ ? BuildingUtility::GetBuildingData(PlaceId) : nullptr;
    return record_ ? *record_ : *own_;
}

int32_t BuildingGrid::UpgradeRemainingTime() const {
    return BuildingUtility::GetRemainingTime(UpgradeEndTime());
}
int32_t BuildingGrid::TaskRemainingTime() const { return BuildingUtility::GetRemainingTime(TaskEndTime()); }

// A place without a bound record counts as deleted.
bool BuildingGrid::GetDeleted() const { return !isBound_ || Data().GetDeleted(); }

void BuildingGrid::SetIsLock(bool locked) {
    _isLock = locked;
    // The content may not exist before Start; the picture's own Start then looks at the lock.
    if (_buildingContent) _buildingContent->EnableWasteland(locked);
}

void BuildingGrid::SetMasterData(const GridMst& row) {
    PlaceId = row.PlaceId;
    LockId = row.LockId;
    PosX = row.PosX;
    PosY = row.PosY;
    // A place with LockId 3 is locked while the sky port is at level 2 and opens at level 3.
    SetIsLock(BuildingUtility::SkyPortLevel() < LockId);
    SetBuildingData();
}

// Binds the place to its record once a player exists, and does nothing after that has succeeded.
// PlaceId must be set before. The event is sent even if no record was found.
void BuildingGrid::SetBuildingData() {
    if (isBound_ || !PlayerManager::Player()) return;
    isBound_ = BuildingUtility::GetBuildingData(PlaceId) != nullptr;
    GameEvent::Trigger(GameEventType::BuildingLevelChanged, Type());
}

// --- Life ------------------------------------------------------------------------------------------------

void BuildingGrid::Start() {
    GetObject().place.SetWorldPosition({PosX, PosY});
    // Created under this object, because BuildingContent::Awake takes its grid from the parent.
    engine::Object* content = engine::Instantiate(_contentTemplate.Get(), &GetObject());
    _buildingContent = content ? content->Get<BuildingContent>() : nullptr;
    // The building is shown before the calls below, which may put a scaffold or a balloon on it. A
    // later SetInfo would remove the scaffold again.
    if (_buildingContent) _buildingContent->SetInfo(Level());
    RestartWorking();
    RestartTraining();
    RestartResearch();
    ProduceMaterial();
}

// Builds the place anew from the current records. Unlike SetBuildingData it also releases a place
// whose record is gone. The old panel has to go before Start, since SetTaskProgress would
// otherwise reuse it.
void BuildingGrid::Reset() {
    if (!PlayerManager::Player()) return;
    isBound_ = BuildingUtility::GetBuildingData(PlaceId) != nullptr;
    ClearProgress();
    if (_buildingContent) _buildingContent->Clear();
    Start();
}

// Completes what ended while the game was paused. Work that still has time left keeps its panel.
void BuildingGrid::OnResume() {
    if (Type() == Msg::UnknownBuildingType) return;
    OnResumeWorking();
    OnResumeTraining();
    OnResumeResearch();
    ProduceMaterial();
}

void BuildingGrid::RestartWorking() {
    if (UpgradeEndTime() <= 0) return;
    // UpgradeBuilding writes this level plus one instead of raising the record's level. From 4, a
    // second run with the same value writes 5 again and not 6.
    _currentLevel = Level();
    if (BuildingRules().GetBuildingUpgradeLeftTime(&Data()) > TimeSpan())
        SetUpgradeProgress();
    else
        UpgradeBuilding();
}

void BuildingGrid::RestartTraining() {
    if (Type() == Msg::Academy || TaskEndTime() <= 0) return;
    // Part of a task's results can be ready before its end, so the balloon may show beside the
    // running panel.
    if (GetCollectableNum() > 0) SetBalloon(true);
    // Less than a second left counts as over, the same limit at which the panel's listener ends
    // the task.
    if (BuildingRules().GetBuildingTaskLeftTime(&Data()) < TimeSpan::FromSeconds(1))
        SetBalloon(true);
    else
        SetTaskProgress();
}

// Unlike other tasks, research shows a balloon just at its end, so there is no look at partial
// results.
void BuildingGrid::RestartResearch() {
    if (Type() != Msg::Academy || TaskEndTime() <= 0) return;
    if (BuildingRules().GetBuildingTaskLeftTime(&Data()) > TimeSpan())
        SetResearchProgress();
    else
        SetBalloon(true);
}

void BuildingGrid::OnResumeWorking() {
    if (UpgradeEndTime() <= 0) return;
    _currentLevel = Level();
    if (BuildingRules().GetBuildingUpgradeLeftTime(&Data()) > TimeSpan()) return;
    // The panel goes first, so that its listener can't complete the same upgrade a second time.
    ClearProgress();
    UpgradeBuilding();
}

void BuildingGrid::OnResumeTraining() {
    if (Type() == Msg::Academy || TaskEndTime() <= 0) return;
    if (GetCollectableNum() > 0) SetBalloon(true);
    if (BuildingRules().GetBuildingTaskLeftTime(&Data()) >= TimeSpan::FromSeconds(1)) return;
    ClearProgress();
    SetBalloon(true);
}

void BuildingGrid::OnResumeResearch() {
    if (Type() != Msg::Academy || TaskEndTime() <= 0) return;
    if (BuildingRules().GetBuildingTaskLeftTime(&Data()) > TimeSpan()) return;
    ClearProgress();
    SetBalloon(true);
}

// --- What is under way -----------------------------------------------------------------------------------

const ProgressPanel* BuildingGrid::Progress() const { return _progressPanel.Get(); }

// Replaces the reference without destroying an earlier panel, so that one must have been cleared
// before.
ProgressPanel* BuildingGrid::CreateProgressPanel() {
    auto* panel =
        GameObjectUtil::CreatePrefab<ProgressPanel>(_progressTemplate.Get(), Town().InfoProgress.Get());
    _progressPanel = panel;
    return panel;
}

// Runs finish as soon as less than a second is left, for example at 0.9 s, and then removes the
// panel.
void BuildingGrid::WhenOver(ProgressPanel& panel, TownAction finish) {
    panel.OnTimeChanged.Add(*this, [this, finish = std::move(finish)](TimeSpan left) {
        if (left >= TimeSpan::FromSeconds(1)) return;
        // Must come before ClearProgress, which destroys the listener and with it the finish that
        // it holds.
        finish();
        ClearProgress();
    });
}

// Destroys the panel, and with it the listener that WhenOver has added.
void BuildingGrid::ClearProgress() {
    if (_progressPanel) _progressPanel->GetObject().Destroy();
    _progressPanel = nullptr;
}

void BuildingGrid::SetConstructProgress(Msg::BuildingType type) {
    if (_buildingContent) _buildingContent->SetUnderConstruction(type);
    ProgressPanel* panel = CreateProgressPanel();
    if (!panel) return;
    panel->SetConstructProgress(PlaceId, GetTransformPosition(), Guard([this] { OnSkipProgress(); }));
    WhenOver(*panel, [this] {
        // A new building has to be bound to its record first, which SetBuilding does and
        // UpgradeBuilding doesn't.
        SetBuilding();
        PostSe(SoundEventType::Play_ui_building_end);
    });
    PostSe(SoundEventType::Play_ui_building_start);
}

// Plays no starting sound, as RestartWorking also uses it for an upgrade that began earlier.
void BuildingGrid::SetUpgradeProgress() {
    if (_buildingContent) _buildingContent->SetUnderConstruction(Type());
    ProgressPanel* panel = CreateProgressPanel();
    if (!panel) return;
    panel->SetUpgradeProgress(PlaceId, GetTransformPosition(), Guard([this] { OnSkipProgress(); }));
    WhenOver(*panel, [this] {
        UpgradeBuilding();
        PostSe(SoundEventType::Play_ui_building_end);
    });
}

void BuildingGrid::SetTaskProgress() {
    // A task ordered while another runs just corrects the time on the present panel, which already
    // has its listener.
    if (_progressPanel) {
        _progressPanel->SetForcedTaskLeftTime(PlaceId);
        return;
    }
    ProgressPanel* panel = CreateProgressPanel();
    if (!panel) return;
    panel->SetTaskProgress(PlaceId, GetTransformPosition(), Guard([this] { OnSkipTask(); }));
    // WhenOver wouldn't do here, because the balloon has to follow partial results. With 40 s left
    // and 3 to collect, it shows and the panel stays; at 0.5 s the panel goes.
    panel->OnTimeChanged.Add(*this, [this](TimeSpan left) {
        const bool isOver = left < TimeSpan::FromSeconds(1);
        // A cancelled task leaves nothing to collect.
        SetBalloon(GetCollectableNum() > 0 || (isOver && TaskEndTime() > 0));
        if (isOver) ClearProgress();
    });
}

void BuildingGrid::SetResearchProgress() {
    ProgressPanel* panel = CreateProgressPanel();
    if (!panel) return;
    panel->SetTaskProgress(PlaceId, GetTransformPosition(), Guard([this] { OnSkipTask(); }));
    WhenOver(*panel, [this] { SetBalloon(TaskEndTime() > 0); });
}

// Completes an upgrade. The record is changed first, because the steps after it read it: the
// upgrade signs compare levels, SetInfo hides the level while upgrade time remains, and the
// production check pauses until the end time has passed.
void BuildingGrid::UpgradeBuilding() {
    const int32_t level = _currentLevel + 1;
    Data().Set(Data().UpgradeEndTime, 0);
    Data().Set(Data().Level, level);
    Town().updateUpgradeIcon();  // the sky port's level limits all other buildings
    if (_buildingContent) _buildingContent->SetInfo(level);
    // The new level may have a larger store, so a check that stopped at a full one has to begin
    // again.
    ProduceMaterial();
    SkyPortLevelUp();
    Town().SetBuilderCount();
    Town().CloseSelectOrderPanelOf(*this);
}

void BuildingGrid::SetBuilding() {
    // Binds the new record first; otherwise the end time and level below would be written to own_.
    SetBuildingData();
    Data().Set(Data().UpgradeEndTime, 0);
    Data().Set(Data().Level, 1);
    Town().updateUpgradeIcon();
    if (_buildingContent) _buildingContent->SetInfo(1);
    ProduceMaterial();
    Town().SetBuilderCount();
    Town().CloseSelectOrderPanelOf(*this);
    HomeOverlay::Get().RefreshFooter();
}

void BuildingGrid::SkyPortLevelUp() {
    if (Type() == Msg::SkyPort) Town().SetArsenalLevel(Level());
}

void BuildingGrid::CreateStronghold() {
    // The level is written directly, without a progress panel or a new picture.
    Data().Set(Data().Level, 1);
    Town().updateUpgradeIcon();
}

// --- What is made here -----------------------------------------------------------------------------------

void BuildingGrid::ProduceMaterial() {
    // Looks at once, so a balloon needn't wait for the first 120 seconds. A place that gathers
    // nothing or is already full needs no timer.
    if (CheckCollectedNum()) return;
    // Start, resuming, upgrades and collecting all lead here, so the old timer is stopped to leave
    // a single check running.
    _disposableProductin.Stop();
    _disposableProductin = Every(CheckPeriod, [this] {
        if (CheckCollectedNum()) _disposableProductin.Stop();
    });
}

// Shows a balloon once there is enough to collect. True when no more can gather here.
bool BuildingGrid::CheckCollectedNum() {
    // True here ends the check for buildings that gather nothing.
    if (!BuildingKind::Of(Type()).Gathers()) return true;
    if (!IsCollectable()) {
        SetBalloon(false);
        return false;
    }
    // During an upgrade the balloon is left as it is, and false keeps the check alive for the time
    // after it.
    if (UpgradeEndTime() > DateTimeUtil::GetNowTimestamp()) return false;
    const auto gathered = BuildingRules().GetCollectionInfo(&Data());
    const SpecMst* spec = BuildingRules().GetSpecMst(Type(), Level());
    if (!gathered || !spec) return false;
    // Amounts up to a tenth of the store aren't offered. With a store of 1000, 100 shows no
    // balloon, 101 does, and 1000 marks it as full and ends the check.
    if (gathered->Amount <= spec->StorageTotal1 / 10) {
        SetBalloon(false);
        return false;
    }
    SetBalloon(true);
    const bool isFull = gathered->Amount >= spec->StorageTotal1;
    if (_buildingContent) _buildingContent->FullBallon(isFull);
    return isFull;
}

bool BuildingGrid::IsCollectable() const {
    if (Type() != Msg::Arena) return true;
    // The arena can be collected from again 3600 seconds after the last time; at 3599 it still
    // can't.
    return isBound_ && BuildingUtility::GetElapsedTime(Data().LastCollectionTime) >= ArenaPause;
}

void BuildingGrid::MoveItemToStorage(bool isRemoveBallon) {
    if (!BuildingKind::Of(Type()).Gathers() || !_buildingContent) return;
    // The balloon must exist before its position is read, or the goods would start from the zero
    // vector.
    SetBalloon(true);
    MoveItem(_buildingContent->GetBalloonPos(), isRemoveBallon);
}

// Moves the gathered goods from the balloon to the storage display. The request to the server is
// sent by the callback for the end of the movement, through OnMoveItemEnd. Nothing happens without
// a record, gathered goods or a BuildingItem.
void BuildingGrid::MoveItem(Vec2 balloonPos, bool isRemoveBallon) {
    const auto gathered = isBound_ ? BuildingRules().GetCollectionInfo(&Data()) : std::nullopt;
    BuildingItem* items = BuildingItem::Instance();
    if (!gathered || !items) return;
    const int32_t overflow =
        items->Move(gathered->ResourceType, gathered->Amount, balloonPos,
                    Guard([this](bool removes) { OnMoveItemStart(removes); }),
                    Guard([this](bool isFull) { OnMoveItemEnd(isFull); }), isRemoveBallon);
    if (overflow >= 0) return;
    Town().ShowMessage(Type());
    if (isRemoveBallon) SetBalloon(false);
}

void BuildingGrid::OnMoveItemStart(bool isRemoveBallon) {
    if (isRemoveBallon) SetBalloon(false);
}

void BuildingGrid::OnMoveItemEnd(bool isFull) {
    if (isFull) Town().ShowMessage(Type());
    StartRoutine(SendCollect());
}

engine::Routine BuildingGrid::SendCollect() {
    bool isCollected = true;
    // When an upgrade begins, the server credits everything that was produced.
    if (UpgradeRemainingTime() < 1) {
        Msg::CollectResourceReq message;
        message.set_place_id(PlaceId);
        const auto request = WebApiRequest<Msg::CollectResourceAns>::Request(message, {}, true, true, false);
        co_await *request;
        isCollected = !request->IsError;
        // Set after the server has agreed. It also starts the arena's pause, which therefore
        // doesn't begin when the request fails.
        if (isCollected) Data().Set(Data().LastCollectionTime, DateTimeUtil::GetNowTimestamp());
    }
    if (isCollected) {
        if (_buildingContent) _buildingContent->FullBallon(false);
        Town().CloseSelectOrderPanelOf(*this);
        PostSe(SoundEventType::Collected);
    }
    // Reached after a failed request too. A check that is still running is left alone, and one
    // that ended at a full store begins again.
    if (!_disposableProductin.IsRunning()) ProduceMaterial();
}

void BuildingGrid::CollectionItem() {
    if (_buildingContent) _buildingContent->CollectionItem();
}

void BuildingGrid::OnCollect() {
    SetBalloon(GetCollectableNum() > 0);
    // Research gives a single result, so its task ends here and HasResults turns false. Other
    // tasks keep their end time, as more may become ready.
    if (Type() == Msg::Academy) Data().Set(Data().TaskEndTime, 0);
}

int32_t BuildingGrid::GetCollectableNum() const {
    return isBound_ ? BuildingRules().CalculateBuildingMakingResult(&Data()).CollectableNum : 0;
}

// Tells whether a task has something to give: for the academy once its time is over, for others as
// soon as one result is ready.
bool BuildingGrid::HasResults() const {
    if (TaskEndTime() <= 0) return false;
    return Type() == Msg::Academy ? TaskRemainingTime() < 1 : GetCollectableNum() > 0;
}

void BuildingGrid::CheckResultsLater() {
    StartRoutine([this]() -> engine::Routine {
        co_await engine::Until([] { return !Town().IsDialog(); });
        // Looked at after the wait, so it sees what the dialog has changed. If results remain, the
        // balloon that was removed for the dialog comes back.
        if (HasResults()) SetBalloon(true);
    });
}

// --- How it looks ----------------------------------------------------------------------------------------

void BuildingGrid::SetBalloon(bool value) {
    if (_buildingContent) _buildingContent->SetBalloon(Type(), TaskId(), value);
}

void BuildingGrid::Select(bool value) {
    if (_buildingContent) _buildingContent->Select(value);
}

void BuildingGrid::UpgradeIcon() {
    if (!_buildingContent) return;
    _buildingContent->UpgradeIcon();
    // The badge's level follows the upgrade state, so it is hidden again while an upgrade runs.
    _buildingContent->SetActiveHud(UpgradeRemainingTime() < 1);
}

void BuildingGrid::Flashing(bool value) {
    // A locked place and the lookout take no part in flashing, whether it is switched on or off.
    if (IsLock() || Wasteland == BuildingManager::BuildingWasteland::Lookout) return;
    if (_buildingContent) _buildingContent->Flashing(value);
}

void BuildingGrid::RefreshBuilderCount(int32_t count) {
    if (_progressPanel) _progressPanel->RefreshBuilderCount(count);
}

}  // namespace game
