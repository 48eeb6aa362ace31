/*
 * Shows one rank of an academy research, either with time and price while it is still to be done,
 * or as finished. Both setters keep the research type and rank, which the button later passes to
 * the action. The price lines record whether a resource is short, and the handler bound in Init
 * then opens the shortage dialog instead of running the action.
 */
#include "game/town/dialogs/DialogBuildingExecute.h"

#include <utility>

#include "data/masterdata/BuildingMstDataManager.h"
#include "engine/base/Format.h"
#include "framework/dialog/DialogManager.h"
#include "framework/shared/CommonFunc.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/StringExtension.h"
#include "game/sound/PostSound.h"
#include "game/town/BuildingItem.h"
#include "game/town/BuildingUtility.h"
#include "game/town/dialogs/DialogBuildingInsufficient.h"

using engine::Format;

namespace game {
namespace {

constexpr engine::Color Unaffordable = engine::Color::Bytes(230, 159, 89);
constexpr engine::Vec2 ResearchedWindow{608, 336}, ImprovementWindow{608, 262};

}  // namespace

void DialogBuildingExecute::Init() {
    TownDialog::Init();
    // The fields are read at the tap, so this can be bound before either setter has run. In a
    // shortage it returns early, without running the action or calling Close.
    BindTap(*_executeButton, [this] {
        if (_isNotEnoughItem) return ShowInsufficient();
        if (_action) _action(_researchType, _rank);
        Close();
    });
}

void DialogBuildingExecute::ShowInsufficient() {
    DialogManager::Instance()->OpenDialog<DialogBuildingInsufficient>(
        DialogType::BuildingInsuffcient, [](auto& dialog) { dialog.Set(BuildingShortage::Resourse, -1); },
        OnCloseAction);
}

void DialogBuildingExecute::OnClickButton() {
    PostSe(UiSound::Play_ui_select_a);
    if (_action) _action(_researchType, _rank);
    Close();
}

// --- A rank to be researched -----------------------------------------------------------------------------

void DialogBuildingExecute::Set(Msg::AcademyResearchType researchType, int32_t level, int32_t rank,
                                ExecuteAction action, bool isEnable) {
    _researchType = researchType;
    _rank = rank;
    _action = std::move(action);
    // Type, rank and action are already kept at this point; without a master row the texts and the
    // price stay untouched.
    const AcademySettingMst* step = BuildingRules().GetAcademySettingMst(researchType, rank);
    if (!step) return;
    // A level below the rank decides the warning first: level 3 for rank 5 gives Academy_text_30
    // whatever isEnable says. Level 5 for rank 5 gives Academy_text_21 if isEnable is false. Both
    // turn the button off.
    if (level >= rank && isEnable) {
        _titleText->SetTextId("Academy_text_18");
    } else {
        _warningText->SetTextId(level < rank ? "Academy_text_30" : "Academy_text_21");
        _titleText->SetTextId("Academy_text_29");
        _executeButton->SetIsInteractable(false);
    }
    _descriptionText->SetTextId(step->Description);
    const int32_t seconds = BuildingRules().GetAcademyResearchRequiredTime(researchType, rank);
    _waiteTimeText->SetText(Localize("Academy_text_10", DateTimeUtil::SecondToLocalizeTime(seconds)));
    _requirementText->SetTextId("Academy_text_26");
    SetPrice(*step);
}

void DialogBuildingExecute::SetPrice(const AcademySettingMst& step) {
    _executeText->SetTextId("Academy_text_01");
    SetPriceLine(*_resource1Image, *_resource1NumText, step.Resource1, step.Resource1Num);
    // A first resource is always shown, while a second kind below 1 means that the rank costs only
    // one.
    _resource2->SetActive(step.Resource2 >= 1);
    if (step.Resource2 >= 1)
        SetPriceLine(*_resource2Image, *_resource2NumText, step.Resource2, step.Resource2Num);
}

void DialogBuildingExecute::SetPriceLine(engine::Image& image, engine::Text& numText, int32_t resource,
                                         int32_t num) {
    image.SetSprite(BuildingUtility::GetResourceIcon(resource, true));
    numText.SetText(Format("x {0}", CommonFunc::GetResourceNumFormat(num)));
    // The flag is only raised here, never lowered, so one short resource is enough. If the first
    // is covered and the second isn't, only the second number changes colour, but the tap still
    // leads to the shortage dialog.
    if (BuildingItem::IsHave(resource, num)) return;
    _isNotEnoughItem = true;
    numText.SetColor(Unaffordable);
}

// --- A finished rank -------------------------------------------------------------------------------------

void DialogBuildingExecute::SetAlreadyResearchedl(Msg::AcademyResearchType researchType, int32_t rank,
                                                  ExecuteAction action) {
    _researchType = researchType;
    _rank = rank;
    _titleText->SetTextId("Academy_text_27");
    _waiteTimePanel->SetActive(false);
    _requirementPanel->SetActive(false);
    const AcademySettingMst* step = BuildingRules().GetAcademySettingMst(researchType, rank);
    if (!step) return;
    _warningText->SetTextId("Academy_text_20");
    _descriptionText->SetTextId(step->Description);
    // This type gets a window 74 units lower and no button, and returns before the action is
    // stored. Other types keep the button, with a new label, and their action.
    if (researchType == Msg::BuildingResearch) {
        _windowContainer->place.SetSize(ImprovementWindow);
        _executeButton->GetObject().SetActive(false);
        return;
    }
    _windowContainer->place.SetSize(ResearchedWindow);
    _executeText->SetTextId("Academy_text_28");
    _action = std::move(action);
}

}  // namespace game
