/*
 * Fills a question with a Yes and a No button, where No just closes the dialog. Each Set binds its
 * own action and arguments to Yes, so the values are fixed when the dialog is filled.
 */
#include "game/town/dialogs/DialogBuildingWarning.h"

#include <utility>

#include "framework/shared/StringExtension.h"

namespace game {

void DialogBuildingWarning::Init() {
    TownDialog::Init();
    BindTap(*_noButton, UiSound::Play_ui_cancel, [this] { Close(); });
}

void DialogBuildingWarning::Set(Mode mode, std::function<void(TownAction)> execute, TownAction next,
                                std::string text, std::string price) {
    OnClickAndClose(*_yesButton, [execute = std::move(execute), next = std::move(next)] {
        // `next` is only handed on here; when it runs is up to `execute`.
        if (execute) execute(next);
    });
    if (mode == Mode::Merging) {
        _descriptionText->SetText(std::move(text));
    } else if (mode == Mode::Skip) {
        // Skip replaces the single description with three panels, for the question, the player's
        // stock and the price.
        _descriptionPanel->SetActive(false);
        for (engine::Object* panel : {_infoPanel.Get(), _inventoryPanel.Get(), _requirePanel.Get()})
            panel->SetActive(true);
        _infoText->SetText(Localize("ConstructionUIFlow_text_12"));
        _inventoryText->SetText(std::move(text));
        _requireText->SetText(std::move(price));
    }
}

void DialogBuildingWarning::Set(Mode, std::function<void(int32_t)> action, int32_t count,
                                std::string_view titleId, std::string_view messageId) {
    _titleText->SetTextId(titleId);
    // The message is one description, whichever mode is passed.
    _descriptionText->SetText(Localize(messageId));
    OnClickAndClose(*_yesButton, [action = std::move(action), count] {
        if (action) action(count);
    });
}

}  // namespace game
