/*
 * Tells the player what stands in the way, in one of two layouts that share the same window. Set
 * shows a message with either an OK button or a yes/no choice that leads to the shop, while
 * SetInsufficient shows the needed resources and materials as a list. A caller uses one of them
 * after Init has bound the buttons. OpenIfShort does the check and the opening in one step for
 * callers that have a list of needs.
 */
#include "game/town/dialogs/DialogBuildingInsufficient.h"

#include <algorithm>
#include <utility>

#include "framework/dialog/DialogManager.h"
#include "framework/scene/OpenShop.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/ParameterManager.h"
#include "framework/shared/StringExtension.h"

namespace game {

void DialogBuildingInsufficient::Init() {
    TownDialog::Init();
    // OK has no action of its own; it just closes the dialog.
    OnClickAndClose(*_okButton, {});
    OnClickAndClose(*_yesButton, [this] {
        // The action is set by ShowYesNo alone, so it is empty in the modes that show just the OK
        // button.
        if (_action) _action();
    });
    BindTap(*_noButton, UiSound::Play_ui_cancel, [this] { Close(); });
}

// --- In words --------------------------------------------------------------------------------------------

void DialogBuildingInsufficient::Set(Mode mode, int32_t level) {
    // Everything optional is hidden first, so each mode turns on just what it needs.
    for (engine::Object* part : {_title.Get(), _button1.Get(), _button2.Get()}) part->SetActive(false);
    // The place for a message without a title. ShowYesNo moves the panel again, so this has to
    // come before the switch.
    _descriptionPanel->place.SetLocalPosition({0, 46});
    switch (mode) {
        case Mode::SkyPort:
            // This is the one mode that uses the level; callers of the others may pass any number.
            _descriptionText->SetText(Localize("BUD_WARNING_INSUFF_ARSENAL", level));
            _button1->SetActive(true);
            break;
        case Mode::Resourse:
            ShowText("BUD_WARNING_INSUFF_RESOURSE");
            _button1->SetActive(true);
            break;
        case Mode::Gem:
            ShowText("SkyPort_text_10");
            ShowYesNo(LoadShopScene);
            break;
        case Mode::CharaMax:
            _titleText->SetTextId("CharaFrameFul_text_08");
            _yesText->SetTextId("CharaFrameFul_text_07");
            _noText->SetTextId("CharaFrameFul_text_10");
            ShowText("CharaFrameFul_text_09");
            ShowYesNo(ShowShopCharaPossession);
            break;
        case Mode::ElixirFull:
            ShowText("Arena_text_30");
            _button1->SetActive(true);
            break;
    }
}

void DialogBuildingInsufficient::ShowText(std::string_view textId) {
    _descriptionText->SetText(Localize(textId));
}

void DialogBuildingInsufficient::ShowYesNo(Action action) {
    _title->SetActive(true);
    _button2->SetActive(true);
    // Down from 46, since the title is now visible too.
    _descriptionPanel->place.SetLocalPosition({0, 3.8f});
    _action = std::move(action);
}

void DialogBuildingInsufficient::LoadShopScene() { TransitionManager::Instance()->LoadShopScene(); }

void DialogBuildingInsufficient::ShowShopCharaPossession() { OpenShop(ShopSceneParamer::Display::Resource); }

// --- As a list -------------------------------------------------------------------------------------------

void DialogBuildingInsufficient::SetInsufficient(const std::vector<NeededData>& neededList) {
    _windowContainer->place.SetSize({608, 420});
    _titleText->SetTextId("BUD_WARNING_INSUFF_RESOURSE");
    _button1->SetActive(true);
    _button2->SetActive(false);
    _descriptionPanel->SetActive(false);
    _resourcePanel->SetActive(true);
    for (const NeededData& needed : neededList) {
        // Things the player has enough of are listed as well; the last argument tells the line
        // whether this one falls short.
        if (needed.IsResource)
            NeededResource::Create("Building/Dialog/NeededResource", needed.ItemId, needed.RequiredNum,
                                   _neededResourceObject.Get(), needed.IsInsufficient());
        else
            NeededMaterial::Create("Building/Dialog/NeededMaterial", needed.ItemId, Msg::Material,
                                   needed.RequiredNum, _neededMaterialObject.Get(), needed.IsInsufficient());
    }
}

bool DialogBuildingInsufficient::OpenIfShort(const std::vector<NeededData>& neededList) {
    // An empty list counts as nothing missing, so the result is false and no dialog opens.
    if (std::ranges::none_of(neededList, &NeededData::IsInsufficient)) return false;
    // The setup captures the list by reference, so it must run before this function returns.
    DialogManager::Instance()->OpenDialog<DialogBuildingInsufficient>(
        DialogType::BuildingInsuffcient, [&](auto& dialog) { dialog.SetInsufficient(neededList); });
    return true;
}

}  // namespace game
