#pragma once

#include <vector>

#include "engine/controls/RecyclingList.h"
#include "framework/widget/LocalizeText.h"
#include "game/town/dialogs/BuildingDialog.h"
#include "game/town/dialogs/OptionView.h"
#include "game/town/dialogs/TownDialog.h"

namespace game {

struct BuildingDataShadow;

// The work of a camp, a forge or a factory: all its tasks, of which one can run at a time. The player's
// record of the place says which one runs, and every change is a request to the server.
class DialogBuildingOption : public TownDialog, public engine::Rows<OptionView> {
public:
    std::vector<OptionData> OptionList;

    // `craftAction` is called when the dialog closes, `skipAction` when a task was finished with gems.
    void Set(int32_t placeId, Msg::BuildingType type, PlaceAction craftAction, PlaceAction skipAction,
             TownAction onCollectAction);
    int32_t TaskId() const;                      // 0: none
    void OnCraftActionTutorial(int32_t taskId);  // the tutorial calls this and OnSkipTutorial by name
    void OnSkipTutorial();

    bool Close() override;
    int GetNumberOfCells(engine::RecyclingList&) override { return static_cast<int>(OptionList.size()); }

private:
    std::shared_ptr<BuildingDataShadow> Record() const;
    OptionData* GetOptionData(int32_t id);
    OptionView* RunningRow() const;  // none while the row is scrolled out of view

    void InitScrollData();
    void ScrollToTask();
    void Restore();
    void SetStatus(OptionData& option) const;
    void RefreshList();  // shows which task runs
    void SetDone();      // shows the task as finished
    void RefreshView();
    void RefreshInventory();
    void SetTimer();
    void SetTime();

    void OnCraftAction(int32_t taskId);
    void OnAction(int32_t taskId, int32_t taskValue);
    engine::Routine SendTask(int32_t taskId, int32_t taskValue);
    void OnReCraftAction();
    void OnDoneAction();
    void OnCollectAfter(int32_t id);
    void OnSkipAction();
    void SkipExecution();
    engine::Routine SendSkip();
    int32_t GetSkipCost() const;

    engine::Field<engine::Object> _inventoryObject{this, "_inventoryObject"};
    engine::Field<LocalizeText> _titleText{this, "_titleText"};
    engine::Field<engine::RecyclingList> _scroller{this, "_scroller"};

    int32_t _placeId = 0;
    Msg::BuildingType _type = Msg::UnknownBuildingType;
    PlaceAction _craftAction, _skipAction;
    TownAction _onCollectAction;
    engine::Ref<InventoryResource> _inventoryResource;
    engine::Ref<OptionView> _baseCellView;
    engine::Timer _timer;
    TimeSpan _tutorialLeftTime;  // zero: none
    int32_t _tutorialSkipCost = 0;
};

}  // namespace game
