/*
 * Lists the tasks of a camp, forge or factory and takes one of them from order to collection.
 * OptionList holds the state of each row, while the building's record, looked up by place id, says
 * which task is running. Orders and skips go to the server, and RefreshList or SetDone then brings
 * the rows in line with the record. A timer updates the running row once a second. The tutorial
 * has its own entry points, which use preset times and costs.
 */
#include "game/town/dialogs/DialogBuildingOption.h"

#include <algorithm>
#include <utility>

#include "data/masterdata/BuildingMstDataManager.h"
#include "data/masterdata/ItemMstDataManager.h"
#include "data/playerdata/ItemComponent.h"
#include "data/playerdata/Records.h"
#include "data/protocol/AskServer.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "framework/dialog/DialogManager.h"
#include "game/sound/PostSound.h"
#include "game/town/BuildingGrid.h"
#include "game/town/BuildingItem.h"
#include "game/town/BuildingManager.h"
#include "game/town/BuildingUtility.h"
#include "game/town/dialogs/DialogBuildingForge.h"
#include "game/town/dialogs/DialogBuildingResult.h"

namespace game {
namespace {

using Status = OptionView::OptionStatus;

int32_t OwnedBattleItems(int32_t id) {
    // Without a player the count is 0.
    const Player* player = PlayerManager::Player();
    return player ? player->ItemAttr->GetItemNum(Msg::BattleItem, id) : 0;
}

}  // namespace

void DialogBuildingOption::Set(int32_t placeId, Msg::BuildingType type, PlaceAction craftAction,
                               PlaceAction skipAction, TownAction onCollectAction) {
    _placeId = placeId;
    _type = type;
    _craftAction = std::move(craftAction);
    _skipAction = std::move(skipAction);
    _onCollectAction = std::move(onCollectAction);
    _titleText->SetTextId(TaskKind::Of(type).Title);
    // Needs _type and _placeId, and must fill OptionList before the scroller asks for rows.
    InitScrollData();
    _inventoryResource =
        InventoryResource::Create("Building/Dialog/InventoryResource", _inventoryObject.Get());
    RefreshInventory();
    _baseCellView = OptionView::Create(&GetObject());
    _scroller->onCellCreated.Add(
        *this, [](engine::RecyclingList&, engine::ListCell& cell) { static_cast<OptionView&>(cell).Set(); });
    SetRows(*_baseCellView, [this](OptionView& row, int index) {
        // The row's callbacks are set each time it is filled, before Refresh shows the option at
        // that index.
        row.PointerUpCraft = [this](int32_t taskId) { OnCraftAction(taskId); };
        row.PointerUpReCraft = [this] { OnReCraftAction(); };
        row.PointerUpSkip = [this] { OnSkipAction(); };
        row.PointerUpDone = [this] { OnDoneAction(); };
        row.Refresh(_placeId, _type, OptionList[index]);
    });
    _scroller->SetSource(this);
    // Restore uses the record without checking it, so it may run just when there is one.
    if (Record()) Restore();
    ScrollToTask();
}

// However the dialog closes, the place has to show what was ordered here.
bool DialogBuildingOption::Close() {
    // The action is taken out of the field before it is called, so a second Close doesn't call it
    // again.
    if (const PlaceAction action = std::exchange(_craftAction, {})) action(_placeId);
    return TownDialog::Close();
}

std::shared_ptr<BuildingDataShadow> DialogBuildingOption::Record() const {
    // Looked up on each call instead of being kept, so callers see the present state. It can be
    // null.
    return BuildingUtility::GetBuildingData(_placeId);
}

int32_t DialogBuildingOption::TaskId() const {
    const auto record = Record();
    return record ? record->TaskId : 0;
}

OptionData* DialogBuildingOption::GetOptionData(int32_t id) {
    // The result points into OptionList, so it must not be kept while options are still being
    // added.
    const auto found = std::ranges::find(OptionList, id, &OptionData::Id);
    return found == OptionList.end() ? nullptr : &*found;
}

// --- The tasks -------------------------------------------------------------------------------------------

void DialogBuildingOption::InitScrollData() {
    const auto add = [this](const TaskSettingMst& task) {
        OptionData option{.Id = task.Id,
                          .NameId = task.Name,
                          .DescId = task.Description,
                          .Icon = task.Icon,
                          .Time = BuildingRules().GetBuildingMakingRequiredTime(_type, task.Id)};
        if (_type == Msg::Factory) {
            const auto* item = ItemMstDataManager::Instance()->GetBattleItemMstById(task.Id);
            // A factory task takes its name and text from the battle item it makes. Without such
            // an item the task is left out of the list.
            if (!item) return;
            option.NameId = item->NameId;
            option.DescId = item->DescId;
            option.Inventory = OwnedBattleItems(task.Id);
        }
        option.SetCosts(task);
        // Has to be known before SetStatus, which compares it with both levels.
        option.Rank = BuildingRules().GetAcademyRank(TaskKind::Of(_type).Research, task.Id);
        SetStatus(option);
        OptionList.push_back(std::move(option));
    };
    if (_type == Msg::Camp) std::ranges::for_each(BuildingRules().CampSettingList, add);
    if (_type == Msg::Forge) std::ranges::for_each(BuildingRules().ForgeSettingList, add);
    if (_type == Msg::Factory) std::ranges::for_each(BuildingRules().FactorySettingList, add);
}

// A task's rank is the level that both the building and the research must have.
void DialogBuildingOption::SetStatus(OptionData& option) const {
    const auto record = Record();
    // With a rank of 3, a building at level 3 and research at level 2, IsLock is false and
    // IsResearch true, and the row is locked. A missing record counts as level 0; without a player
    // nothing is locked.
    option.IsLock = PlayerManager::Player() && (record ? record->Level : 0) < option.Rank;
    option.IsResearch = PlayerManager::Player() && TaskKind::Of(_type).ResearchLevel() < option.Rank;
    option.Status = static_cast<int32_t>(option.IsLock || option.IsResearch ? Status::Lock : Status::None);
}

void DialogBuildingOption::ScrollToTask() {
    const int32_t task = TaskId();
    // A first estimate from the task id: ids below 4 start at the top, and id 6 gives 2 * 0.06224
    // + 0.1, about 0.22. The routine below then corrects it by the real row.
    _scroller->ReloadData(task >= 4 ? std::clamp(static_cast<float>(task - 4) * 0.06224f + 0.1f, 0.f, 1.f)
                                    : 0);
    const auto running = std::ranges::find(OptionList, task, &OptionData::Id);
    if (running == OptionList.end()) return;
    StartRoutine([this, row = static_cast<int>(running - OptionList.begin())]() -> engine::Routine {
        // The position of the row can't be asked for until the list contains it.
        co_await engine::Until([this, row] { return _scroller->Count() > row; });
        // Scrolls only as far as it takes to see the whole row.
        const float start = _scroller->PositionOf(row), height = GetCellViewSize(*_scroller, row);
        // The lower bound puts the row's end at the bottom edge, the upper one its start at the
        // top. A row at 500, 100 high in a view of 400, allows 200 to 500: a position of 0 becomes
        // 200, and 300 stays. The row must not be higher than the view, as the bounds would then
        // be swapped.
        _scroller->SetScrollPosition(
            std::clamp(_scroller->ScrollPosition(), start + height - _scroller->VisibleSize(), start));
    });
}

void DialogBuildingOption::Restore() {
    const auto record = Record();
    // With less than a second left the task no longer counts as running, and the rows show it as
    // done if there is something to collect. If neither holds, they stay as InitScrollData made
    // them.
    if (record->TaskId > 0 &&
        BuildingMstDataManager::GetBuildingTaskLeftTime(record.get()) >= TimeSpan::FromSeconds(1)) {
        RefreshList();
        SetTimer();
    } else if (BuildingRules().CalculateBuildingMakingResult(record.get()).CollectableNum > 0) {
        SetDone();
    }
}

void DialogBuildingOption::RefreshList() {
    const int32_t task = TaskId();
    for (OptionData& option : OptionList) {
        if (task != 0 && option.Id == task) {
            option.Status = static_cast<int32_t>(Status::Process);
        } else {
            SetStatus(option);
            // While one task runs, all the others are marked as working; with task id 0 the mark
            // is cleared on each of them.
            option.IsWorking = task != 0;
        }
    }
    RefreshView();
}

void DialogBuildingOption::SetDone() {
    for (OptionData& option : OptionList) {
        if (option.Id == TaskId())
            option.Status = static_cast<int32_t>(Status::Done);
        else
            option.IsWorking = true;
    }
    RefreshView();
}

void DialogBuildingOption::RefreshView() {
    // Just the rows on screen are redrawn. The others read OptionList when they scroll into view.
    for (const auto& cell : _scroller->ActiveCells()) {
        auto* row = cell ? cell->Get<OptionView>() : nullptr;
        const OptionData* data = row ? GetOptionData(row->Id()) : nullptr;
        if (!data) continue;
        // The preset time is handed over before Refresh, and just to the row of the current task.
        if (_tutorialLeftTime != TimeSpan() && data->Id == TaskId())
            row->SetTutorialTime(_tutorialLeftTime, _tutorialSkipCost);
        row->Refresh(_placeId, _type, *data);
    }
}

void DialogBuildingOption::RefreshInventory() {
    const auto& kinds = TaskKind::Of(_type).Resources;
    if (_inventoryResource) _inventoryResource->SetPlayers(kinds[0], kinds[1]);
}

OptionView* DialogBuildingOption::RunningRow() const {
    for (const auto& cell : _scroller->ActiveCells())
        if (auto* row = cell ? cell->Get<OptionView>() : nullptr; row && row->Id() == TaskId()) return row;
    // Null also when the running task's row is scrolled out of view.
    return nullptr;
}

// --- The time --------------------------------------------------------------------------------------------

void DialogBuildingOption::SetTimer() {
    // An earlier timer is stopped first, so that two never run side by side.
    _timer.Stop();
    if (BuildingMstDataManager::GetBuildingTaskLeftTime(Record().get()) <= TimeSpan()) return;
    _timer = Every(1, [this] { SetTime(); });
    // Shows the time at once instead of waiting for the timer.
    SetTime();
}

void DialogBuildingOption::SetTime() {
    const auto record = Record();
    const TimeSpan left = BuildingMstDataManager::GetBuildingTaskLeftTime(record.get());
    // The row is still refreshed after the timer has stopped, so it gets the final time as well.
    if (left <= TimeSpan()) _timer.Stop();
    if (OptionView* row = RunningRow())
        row->RefreshInfo(left, BuildingRules().CalculateBuildingMakingResult(record.get()).MakingNum,
                         GetSkipCost());
}

// --- Beginning, and changing the number ------------------------------------------------------------------

void DialogBuildingOption::OnCraftAction(int32_t taskId) {
    DialogManager::Instance()->OpenDialog<DialogBuildingForge>(
        DialogType::BuildingForge,
        [&](auto& dialog) {
            // The forge dialog is given the option with its present costs; an unknown id leaves it
            // unfilled.
            if (const OptionData* option = GetOptionData(taskId))
                dialog.Set(_type, *option, taskId,
                           Guard([this](int32_t id, int32_t count) { OnAction(id, count); }));
        },
        OnCloseAction);
}

void DialogBuildingOption::OnAction(int32_t taskId, int32_t taskValue) {
    StartRoutine(SendTask(taskId, taskValue));
}

engine::Routine DialogBuildingOption::SendTask(int32_t taskId, int32_t taskValue) {
    Msg::SetBuildingTaskReq message;
    message.set_place_id(_placeId);
    message.set_task_id(taskId);
    message.set_task_value(taskValue);
    // Without an answer the rows and the timer stay as they were.
    if (!co_await AskServer<Msg::SetBuildingTaskAns>(message)) co_return;
    // The rows and the timer read the task from the record, so the record must hold the new order
    // by now.
    RefreshList();
    SetTimer();
    RefreshInventory();
}

void DialogBuildingOption::OnReCraftAction() {
    RefreshList();
    RefreshInventory();
}

// --- Taking what was made --------------------------------------------------------------------------------

void DialogBuildingOption::OnDoneAction() {
    // A camp's result needs room for new characters. Without it the player is told so, and nothing
    // is collected.
    if (_type == Msg::Camp && BuildingUtility::GetRemainingCharaList() < 1) {
        BuildingManager::Instance()->ShowNecessaryResource(BuildingShortage::CharaMax);
        return;
    }
    PostSe(UiSound::Play_ui_select_a);
    const auto record = Record();
    if (!record) return;
    DialogManager::Instance()->OpenDialog<DialogBuildingResult>(
        DialogType::BuildingResult, [&](auto& dialog) {
            dialog.Set(_placeId, _type, record->TaskId, record->TaskValue, _onCollectAction,
                       Guard([this](int32_t id) { OnCollectAfter(id); }));
        });
}

void DialogBuildingOption::OnCollectAfter(int32_t id) {
    const auto record = Record();
    // Something is still left to collect, so the row stays as it is.
    if (record && record->TaskValue > 0) return;
    if (OptionData* item = _type == Msg::Factory ? GetOptionData(id) : nullptr)
        item->Inventory = OwnedBattleItems(id);
    RefreshList();
}

// --- Finishing at once, for gems -------------------------------------------------------------------------

int32_t DialogBuildingOption::GetSkipCost() const {
    return BuildingRules().GetSkipBuildingTaskRequiredGem(Record().get());
}

void DialogBuildingOption::OnSkipAction() {
    PostSe(UiSound::Play_ui_select_a);
    BuildingGrid::AskSkip(Guard([this](TownAction) { SkipExecution(); }), {}, GetSkipCost());
}

void DialogBuildingOption::SkipExecution() {
    // Worked out again, since time may have passed while the question was open and the cost may
    // differ from the one shown.
    const int32_t cost = GetSkipCost();
    if (!BuildingItem::IsHaveGem(cost))
        BuildingManager::Instance()->ShowNecessaryResource(BuildingShortage::Gem);
    else if (cost > 0)
        StartRoutine(SendSkip());
    else
        BuildingGrid::TellNothingToSkip(_type);
}

engine::Routine DialogBuildingOption::SendSkip() {
    Msg::SkipBuildingTaskWaitingReq message;
    message.set_place_id(_placeId);
    if (!co_await AskServer<Msg::SkipBuildingTaskWaitingAns>(message)) co_return;
    if (_skipAction) _skipAction(_placeId);
    // The record still names the task after the skip, so its row changes to done and waits to be
    // collected.
    if (TaskId() != 0) SetDone();
}

// --- For the tutorial ------------------------------------------------------------------------------------

void DialogBuildingOption::OnCraftActionTutorial(int32_t taskId) {
    PostSe(UiSound::Play_ui_select_a);
    OnCraftAction(taskId);
    // The tutorial shows the task's full time and its set skip cost instead of values taken from a
    // running task. RefreshView passes both to the row.
    if (const OptionData* option = GetOptionData(taskId))
        _tutorialLeftTime = TimeSpan::FromSeconds(option->Time);
    const TaskSettingMst* task = Record() ? BuildingRules().FindTask(_type, taskId) : nullptr;
    _tutorialSkipCost = task ? task->SkipCost : 0;
}

void DialogBuildingOption::OnSkipTutorial() {
    if (_skipAction) _skipAction(_placeId);
    // No request is sent here; the row itself carries out the skip. Nothing happens to it if no
    // task is set or the row is out of view.
    if (OptionView* row = TaskId() != 0 ? RunningRow() : nullptr) row->Skip();
}

}  // namespace game
