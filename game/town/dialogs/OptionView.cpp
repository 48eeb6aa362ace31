/*
 * Shows one task of a building as a row and turns taps on it into callbacks or server requests.
 * Refresh stores the place, type and data, and SetStatus then picks one of the four states, which
 * decide the visible buttons and texts. The fields status and isLock remember the outcome, and the
 * tap handlers consult them. While a task runs, RefreshInfo updates its number, time and price
 * until it is done. Plus and minus go through ChangeTo, which asks the server for a new number.
 */
#include "game/town/dialogs/OptionView.h"

#include <algorithm>

#include "data/masterdata/BuildingMstDataManager.h"
#include "data/playerdata/Records.h"
#include "data/protocol/AskServer.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "framework/dialog/DialogManager.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/GameObjectUtil.h"
#include "framework/widget/ButtonExtension.h"
#include "game/town/BuildingItem.h"
#include "game/town/BuildingManager.h"
#include "game/town/BuildingUtility.h"
#include "game/town/dialogs/DialogBuildingInsufficient.h"
#include "game/town/dialogs/DialogBuildingWarning.h"

namespace game {
OptionView* OptionView::Create(engine::Object* parent) {
    return GameObjectUtil::CreateTemplate<OptionView>("Building/Dialog/OptionView", parent);
}

void OptionView::Awake() {
    BindTap(*_craftButton, [this] { OnClickCraft(); });
    BindTap(*_skipButton, [this] { OnClickSkip(); });
}

// --- What it shows ---------------------------------------------------------------------------------------

void OptionView::Refresh(int32_t place, Msg::BuildingType buildingType, const OptionData& data) {
    // These three have to be stored before SetStatus, which reads them to choose the state and its
    // texts.
    placeId = place;
    type = buildingType;
    optionData = data;
    _title->SetTextId(data.NameId);
    _description->SetTextId(data.DescId);
    SetStatus();

    _image->GetObject().SetActive(!data.IsResearch);
    _lockIcon->SetActive(data.IsResearch);
    _researchButton->SetActive(BuildingManager::Instance()->GetBuildingGridFromType(Msg::Academy) != nullptr);
    _inventoryObject->SetActive(!data.IsResearch && type == Msg::Factory);
    // Research rows show the lock icon instead of an image, and have no stock to count.
    if (data.IsResearch) return;
    _image->SetSprite(data.LoadIcon(type));
    _inventoryText->SetText(std::to_string(data.Inventory));
}

void OptionView::SetStatus() {
    switch (static_cast<OptionStatus>(optionData.Status)) {
        case OptionStatus::None:
            SetNone(optionData.IsWorking);
            break;
        case OptionStatus::Process:
            SetProcess();
            break;
        case OptionStatus::Done:
            SetDone();
            break;
        case OptionStatus::Lock:
            SetLock();
            break;
    }
    // Comes after the state is chosen, as SetNone sets the same image from the busy flag alone and
    // would hide the lock.
    _lockImage->SetActive(optionData.IsLock || optionData.IsWorking);
}

void OptionView::SetNone(bool isBusy) {
    status = OptionStatus::None;
    _processObject->SetActive(false);
    _description->GetObject().SetActive(true);
    _craftButton->GetObject().SetActive(true);
    _craftButton->SetInteractable(!isBusy);
    _skipButton->GetObject().SetActive(false);
    _craftText->SetTextId(TaskKind::Of(type).Start);
    _researchText->GetObject().SetActive(false);
    _lockImage->SetActive(isBusy);
    isLock = isBusy;
}

void OptionView::SetProcess() {
    const auto record = BuildingUtility::GetBuildingData(placeId);
    const TimeSpan left = BuildingMstDataManager::GetBuildingTaskLeftTime(record.get());
    // The task may have ended while the row was out of view.
    if (record && tutorialLeftTime == TimeSpan() && left < TimeSpan::FromSeconds(1)) return SetDone();
    status = OptionStatus::Process;
    _processObject->SetActive(true);
    _description->GetObject().SetActive(false);
    _craftButton->GetObject().SetActive(false);
    _skipButton->GetObject().SetActive(true);
    if (record) {
        SetCount(BuildingRules().CalculateBuildingMakingResult(record.get()).MakingNum);
        if (tutorialLeftTime != TimeSpan())
            ShowTime(tutorialLeftTime, tutorialSkipCost);
        else
            ShowTime(left, BuildingRules().GetSkipBuildingTaskRequiredGem(record.get()));
    }
    _craftText->SetTextId(TaskKind::Of(type).Running);
    _researchText->GetObject().SetActive(false);
    isLock = false;
}

void OptionView::SetDone() {
    status = OptionStatus::Done;
    _processObject->SetActive(false);
    _description->GetObject().SetActive(true);
    _researchText->GetObject().SetActive(false);
    _craftButton->GetObject().SetActive(true);
    _craftButton->SetInteractable(true);
    _skipButton->GetObject().SetActive(false);
    _craftText->SetTextId(TaskKind::Of(type).Take);
    isLock = false;
}

void OptionView::SetLock() {
    // A row that is neither locked nor awaiting research has nothing to explain. It goes back to
    // the idle state and stays blocked if it was blocked before.
    if (!optionData.IsLock && !optionData.IsResearch) return SetNone(isLock);
    status = OptionStatus::Lock;
    _processObject->SetActive(false);
    _description->GetObject().SetActive(true);
    _craftButton->GetObject().SetActive(false);
    _skipButton->GetObject().SetActive(false);
    _researchText->GetObject().SetActive(true);
    isLock = true;
    const TaskKind& kind = TaskKind::Of(type);
    // A missing level is named before missing research, if both apply.
    if (optionData.IsLock)
        _researchText->SetText(Localize(kind.NeedsLevel, optionData.Rank));
    else if (const auto* step = BuildingRules().GetAcademySettingMst(kind.Research, optionData.Rank))
        _researchText->SetText(Localize(kind.NeedsResearch, Localize(step->Name)));
}

void OptionView::SetCount(int32_t value) {
    count = value;
    // The most that can be reached is what is in the making plus what can still be paid for, up to
    // CraftMax. With 3 in the making and means for 4 more it is 7, if CraftMax allows, and
    // ShowRemaining shows 4.
    maxNum = std::min(count + optionData.MostAffordable(), OptionData::CraftMax);
    _countText->SetText(TaskKind::Of(type).Count(count));
    ShowRemaining(count);
}

void OptionView::ShowRemaining(int32_t value) {
    // Uses the maxNum of the last SetCount: after a change from 3 to 4 with a maximum of 7, it
    // shows 3 left.
    _craftNum->SetText(std::to_string(maxNum > 0 ? maxNum - value : 0));
}

void OptionView::ShowTime(TimeSpan remaining, int32_t skipCost) {
    _timeText->SetText(DateTimeUtil::TimeToLocalizeTime(remaining));
    _skipNum->SetText(std::to_string(skipCost));
}

void OptionView::RefreshInfo(TimeSpan remaining, int32_t value, int32_t skipCost) {
    // The last fraction of a second already counts as done, by the same threshold as in
    // SetProcess.
    if (remaining < TimeSpan::FromSeconds(1)) return SetDone();
    SetCount(value);
    ShowTime(remaining, skipCost);
}

void OptionView::SetTutorialTime(TimeSpan remaining, int32_t skipCost) {
    // Only stored here; SetProcess shows the values when it next runs. A time of zero means no
    // tutorial.
    tutorialLeftTime = remaining;
    tutorialSkipCost = skipCost;
}

void OptionView::Skip() {
    if (status == OptionStatus::Process) SetDone();
}

// The row of the finished task can be collected, and the others fall back to locked or idle
// through SetLock.
void OptionView::UpdateDone(int32_t taskId) { taskId == Id() ? SetDone() : SetLock(); }

void OptionView::ClearView() {
    // The order matters: SetNone clears isLock, which SetLock then passes on for ordinary rows.
    // The other way round, SetNone would also open the rows that SetLock had just locked.
    SetNone(false);
    SetLock();
}

// --- Its buttons -----------------------------------------------------------------------------------------

void OptionView::OnClickCraft() {
    if (isLock) return;
    // One button both starts a task and collects its result, so the state decides which callback
    // runs.
    if (status == OptionStatus::Done) {
        count = 0;
        if (PointerUpDone) PointerUpDone();
    } else if (status == OptionStatus::None && PointerUpCraft) {
        PointerUpCraft(Id());
    }
}

void OptionView::OnClickSkip() {
    const auto record = BuildingUtility::GetBuildingData(placeId);
    if (isLock || !record) return;
    // The price is worked out anew at the tap, since the time left may have changed since it was
    // shown.
    if (!BuildingItem::IsHaveGem(BuildingRules().GetSkipBuildingTaskRequiredGem(record.get())))
        BuildingManager::Instance()->ShowNecessaryResource(BuildingShortage::Gem);
    else if (PointerUpSkip)
        PointerUpSkip();
}

void OptionView::OnClickResearch() { BuildingManager::ForceOpenResearch(TaskKind::Of(type).Research); }

// --- Changing the number ---------------------------------------------------------------------------------

void OptionView::OnPointerUpPlus() {
    // The limit is tested first, so at CraftMax the shortage check is not called. Only the cost of
    // one more piece has to be covered.
    if (count + 1 > OptionData::CraftMax || DialogBuildingInsufficient::OpenIfShort(optionData.GetNeeded(1)))
        return;
    ChangeTo(count + 1);
}

void OptionView::OnPointerMinus() {
    if (count < 1) return;
    const int32_t fewer = count - 1;
    // Going from 3 to 2 happens at once if the refund fits, and asks first if it does not. Going
    // from 1 to 0 cancels the task, so it asks in either case.
    if (fewer > 0 && HasRoomForRefund()) return ChangeTo(fewer);
    const TaskKind& kind = TaskKind::Of(type);
    const std::function<void(int32_t)> change = Guard([this](int32_t value) { ChangeTo(value); });
    DialogManager::Instance()->OpenDialog<DialogBuildingWarning>(
        DialogType::BuildingWarning, [&](auto& dialog) {
            dialog.Set(DialogBuildingWarning::Mode::Merging, change, fewer,
                       fewer > 0 ? kind.NoRoomTitle : kind.CancelTitle,
                       fewer > 0 ? kind.NoRoomMessage : kind.CancelMessage);
        });
}

bool OptionView::HasRoomForRefund() const {
    return std::ranges::all_of(optionData.Costs, [](const OptionData::Cost& cost) {
        // Costs that are not resources need no room here, and an empty list of costs passes.
        return !cost.IsResource || BuildingUtility::IsHaveSpace(cost.Id, cost.Num);
    });
}

void OptionView::ChangeTo(int32_t value) {
    // The new number appears at once, but `count` follows only when the server has agreed.
    _countText->SetText(TaskKind::Of(type).Count(value));
    ShowRemaining(value);
    StartRoutine(CountChange(value));
}

engine::Routine OptionView::CountChange(int32_t value) {
    Msg::SetBuildingTaskReq message;
    message.set_place_id(placeId);
    message.set_task_id(Id());
    message.set_task_value(value);
    // Without an answer `count` keeps its old value and PointerUpReCraft is not called.
    if (!co_await AskServer<Msg::SetBuildingTaskAns>(message)) co_return;
    count = value;
    if (PointerUpReCraft) PointerUpReCraft();
}

}  // namespace game
