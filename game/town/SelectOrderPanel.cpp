/*
 * Fills the menu once, from the state the selected grid has at that moment, and turns taps into
 * calls on the grid, on the manager or on the callbacks set by the opener. BaseGrid has to be set
 * before Start, which reads it without a check. Start first shows what the building's type allows;
 * ArrangeButtons then hides or relabels buttons by level and running work, so it has to come
 * second. The tap handler for the upgrade reads the clock again, so it acts on the state at the
 * tap, not on the label.
 */
#include "game/town/SelectOrderPanel.h"

#include "data/masterdata/BuildingMstDataManager.h"
#include "engine/base/Format.h"
#include "engine/objects/Need.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/widget/ButtonExtension.h"
#include "game/sound/PostSound.h"
#include "game/town/BuildingKind.h"

using engine::Format;

namespace game {
namespace {

void Hide(engine::Button& button) { button.GetObject().SetActive(false); }

}  // namespace

void SelectOrderPanel::Awake() {
    BindTap(*equipButton, [this] { OnClickEquip(); });
    BindTap(*moreButton, [this] { OnClickMore(); });
    // This button and the next play their sound in their handlers, so the tap itself stays silent.
    BindTap(*collectButton, UiSound::None, [this] { OnClickCollect(); });
    BindTap(*updateButton, UiSound::None, [this] { OnClickUpgrade(); });
}

void SelectOrderPanel::Start() {
    Hide(*equipButton);
    BaseGrid->Select(true);
    const TypeMst* row = BuildingRules().GetTypeMst(BaseGrid->Type());
    _namePanel->SetActive(row != nullptr);
    if (row) {
        _nameText->SetTextId(row->Name);
        _levelText->SetText(Format("LV{0}", BaseGrid->Level()));
    }
    ShowTypeAction();
    ArrangeButtons();
    PostSe(SoundEventType::Play_ui_building_end);
}

void SelectOrderPanel::OnDestroy() {
    // The grid can be gone before the menu, so the selection made in Start is undone only if the
    // reference still holds.
    if (BaseGrid) BaseGrid->Select(false);
}

void SelectOrderPanel::ShowTypeAction() {
    const Msg::BuildingType type = BaseGrid->Type();
    const BuildingKind& kind = BuildingKind::Of(type);
    // Any end time other than zero counts, even one that has passed: until it is cleared, the
    // academy offers neither its action nor the upgrade.
    const bool isResearching = type == Msg::Academy && BaseGrid->TaskEndTime() != 0;
    if (kind.action != BuildingKind::Action::None && !isResearching) {
        engine::Need(GetObject(), kind.actionSign).SetActive(true);
        _collectLabel->SetTextId(kind.actionText);
    } else {
        Hide(*collectButton);
    }
    if (isResearching) Hide(*updateButton);
    // Start has hidden this button for all types; only the forge gets it back.
    if (type == Msg::Forge) equipButton->GetObject().SetActive(true);
}

void SelectOrderPanel::ArrangeButtons() {
    const BuildingGrid& grid = *BaseGrid;
    const int64_t now = DateTimeUtil::GetNowTimestamp();
    if (grid.Level() == 0) Hide(*moreButton);
    // At level 5 this looks for the row of level 6; without one there is nothing to upgrade to.
    if (!BuildingRules().GetUpgradeMst(grid.Type(), grid.Level() + 1)) Hide(*updateButton);
    // A running upgrade goes before a running task, in the same order as in OnClickUpgrade, so
    // that the price shown belongs to the work that is skipped. At the very second of the end time
    // the work counts as done.
    if (now < grid.UpgradeEndTime()) {
        Hide(*collectButton);
        ShowSkip(grid.GetSkipCost());
    } else if (now < grid.TaskEndTime()) {
        ShowSkip(grid.GetSkipTrainingCost());
    } else if (grid.TaskId() >= 1) {
        Hide(*updateButton);  // what was made has to be taken first
    }
}

// Turns the update button into the skip button; a cost of 12 reads "x12". Nothing turns it back,
// since a tap on it closes the panel.
void SelectOrderPanel::ShowSkip(int32_t cost) {
    _updateImage->LoadSprite("AtlasUI/common/icon_gem");
    _updateLabel->SetTextId("ConstructionUIFlow_text_20");
    _skipCostText->GetObject().SetActive(true);
    _skipCostText->SetText(Format("x{0}", cost));
}

// --- The buttons -----------------------------------------------------------------------------------------

void SelectOrderPanel::OnClickEquip() { BuildingManager::Instance()->ShowEquip(); }

void SelectOrderPanel::OnClickCollect() {
    PostSe(SoundEventType::Play_ui_select_a);
    BuildingGrid& grid = *BaseGrid;
    // The action captures the grid and not this panel, which may be destroyed before the action is
    // run.
    if (CollectAction) CollectAction(grid.PlaceId, grid.Level(), grid.Guard([&grid] { grid.OnCollect(); }));
    // The panel stays open for resources, since there may be more to collect soon.
    if (BuildingKind::Of(grid.Type()).action != BuildingKind::Action::Collect) Close();
}

void SelectOrderPanel::OnClickUpgrade() {
    PostSe(SoundEventType::Play_ui_select_a);
    BuildingGrid& grid = *BaseGrid;
    const int64_t now = DateTimeUtil::GetNowTimestamp();
    if (now < grid.UpgradeEndTime())
        grid.OnSkipProgress();
    else if (now < grid.TaskEndTime())
        grid.OnSkipTask();
    else if (UpgradeAction)
        UpgradeAction(grid.PlaceId, grid.Type());
    Close();
}

void SelectOrderPanel::OnClickMore() {
    if (MoreAction) MoreAction(BaseGrid->PlaceId, BaseGrid->Type(), BaseGrid->Level());
    Close();
}

// Goes straight to the manager instead of through CollectAction, and so needs a town that exists.
void SelectOrderPanel::OnClickTrainTutorial() {
    PostSe(SoundEventType::Play_ui_select_a);
    BuildingGrid& grid = *BaseGrid;
    BuildingManager::Instance()->ShowSelectTrainTutorial(grid.PlaceId, grid.Level(),
                                                         grid.Guard([&grid] { grid.OnCollect(); }));
    Close();
}

}  // namespace game
