#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "data/playerdata/Records.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "engine/objects/Fields.h"
#include "game/town/BuildingManager.h"

namespace game {

class BuildingContent;
class ProgressPanel;
struct GridMst;

// One place of the town: locked, empty, or with a building. It shows what the player's record of the place
// says, ends constructions and tasks when their time is up, and sends the player's requests to the server.
//
// The record is read afresh at every use. Until there is one, the place keeps its state itself.
class BuildingGrid : public engine::Component {
public:
    int32_t PlaceId = 0;
    int32_t LockId = 0;  // the level of the sky port that opens it
    float PosX = 0, PosY = 0;
    engine::Setting<BuildingManager::BuildingWasteland> Wasteland{
        this, "Wasteland", BuildingManager::BuildingWasteland::Product};

    // --- What stands here. Times are milliseconds since 1970-01-01 UTC, remaining ones seconds. ---
    Msg::BuildingType Type() const { return static_cast<Msg::BuildingType>(Data().Type); }
    int32_t Level() const { return Data().Level; }
    int64_t UpgradeEndTime() const { return Data().UpgradeEndTime; }  // 0: nothing is being built
    int32_t TaskId() const { return Data().TaskId; }                  // of the academy: the branch
    int32_t TaskValue() const { return Data().TaskValue; }  // how many were ordered; of the academy: the rank
    int64_t TaskEndTime() const { return Data().TaskEndTime; }  // 0: no task
    int32_t UpgradeRemainingTime() const;
    int32_t TaskRemainingTime() const;
    int32_t GetTrainID() const { return TaskId(); }
    bool IsLock() const { return _isLock; }
    void SetIsLock(bool locked);
    bool GetDeleted() const;
    engine::Vec2 GetTransformPosition() const { return GetObject().place.WorldPosition(); }

    // --- Life ---
    void SetMasterData(const GridMst& row);
    void SetBuildingData();
    void Reset();  // reads everything anew, after a move
    void OnResume();
    void RestartWorking();
    void RestartTraining();
    void RestartResearch();
    void RestartProducing() { ProduceMaterial(); }

    // --- What is under way ---
    void SetConstructProgress(Msg::BuildingType type);
    void SetUpgradeProgress();
    void SetTaskProgress();
    void SetResearchProgress();
    void UpgradeBuilding();  // ends an upgrade
    void SetBuilding();      // ends a construction
    void ForcedUpgradeContent() { UpgradeBuilding(); }

    // --- What is made here ---
    void ProduceMaterial();
    void MoveItemToStorage(bool isRemoveBallon);
    void MoveItem(engine::Vec2 balloonPos, bool isRemoveBallon);
    void CollectionItem();
    void OnCollect();
    int32_t GetCollectableNum() const;      // finished pieces of the running task
    bool HasResults() const;                // whether pieces or a finished research can be collected
    const ProgressPanel* Progress() const;  // none when nothing is under way
    // Shows the balloon again if the results are still here when the town's dialogs have gone.
    void CheckResultsLater();

    // --- How it looks ---
    void SetBalloon(bool value);
    void Select(bool value);
    void UpgradeIcon();
    void Flashing(bool value);
    void RefreshBuilderCount(int32_t count);
    void CreateWasteland(BuildingManager::BuildingWasteland kind) { Wasteland = kind; }
    void CreateStronghold();

    // --- What the player wants: BuildingGridRequests.cpp ---
    void ConstructContent(Msg::BuildingType type);  // begins a construction
    void UpgradeContent();                          // begins an upgrade
    void ResearchContent(Msg::AcademyResearchType researchType, int32_t rank, int32_t waitTime);
    void SkipProgress(TownAction action);  // asks, and runs the action when the skip has succeeded
    void OnSkipProgress() { SkipProgress({}); }
    void OnSkipTask();
    void SkipTrainingComplete();
    int32_t GetSkipCost() const;          // in gems, of what is being built
    int32_t GetSkipTrainingCost() const;  // of the task
    // Asks whether the player wants to pay; yes calls `execute` with `next`.
    static void AskSkip(std::function<void(TownAction)> execute, TownAction next, int32_t cost);
    static void TellNothingToSkip(Msg::BuildingType type);
    void ConstructContentTutorial(Msg::BuildingType type);
    void UpgradeContentTutorial();
    void SkipConstructTutorial();
    void SkipUpgradeTutorial();
    void SkipConstructFree();  // for developers

    void Start() override;

private:
    BuildingDataShadow& Data() const;

    void OnResumeWorking();
    void OnResumeTraining();
    void OnResumeResearch();
    ProgressPanel* CreateProgressPanel();
    void WhenOver(ProgressPanel& panel, TownAction finish);  // calls `finish` with less than a second left
    void ClearProgress();
    void SkyPortLevelUp();

    bool CheckCollectedNum();
    bool IsCollectable() const;
    void OnMoveItemStart(bool isRemoveBallon);
    void OnMoveItemEnd(bool isFull);
    engine::Routine SendCollect();

    engine::Routine SendConstruct(Msg::BuildingType type);
    engine::Routine SendUpgrade();
    engine::Routine SendResearch(Msg::AcademyResearchType researchType, int32_t rank);
    engine::Routine SendSkipProgress(TownAction action);
    engine::Routine SendSkipTraining();
    engine::Routine SendConstructTutorial(Msg::BuildingType type);
    engine::Routine SendUpgradeTutorial();
    engine::Routine SendSkipConstructFree();
    void SkipExecution(TownAction action);
    void SkipTrainingExecution();
    void ProgressConstructTimeTutorial(Msg::BuildingType type);
    void ProgressUpgradeTimeTutorial();

    engine::Setting<std::string> _progressTemplate{this, "_progressTemplate", "Building/ProgressPanel"};
    engine::Setting<std::string> _contentTemplate{this, "_contentTemplate", "Building/BuildingContent"};
    engine::Ref<ProgressPanel> _progressPanel;
    engine::Timer _disposableProductin;
    engine::Ref<BuildingContent> _buildingContent;

    mutable std::shared_ptr<BuildingDataShadow> record_;                      // as last read
    std::shared_ptr<BuildingDataShadow> own_ = BuildingDataShadow::Create();  // used while record_ is null
    bool isBound_ = false;
    int32_t _currentLevel = 0;  // the level before the present upgrade
    bool _isLock = false;
};

}  // namespace game
