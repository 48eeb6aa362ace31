/*
 * Leads both buttons and the back key through CloseWith, which stores the chosen action and then
 * closes the dialog.
 */
#include "game/battlescreen/DialogPuzzleContinue.h"

#include "framework/widget/ButtonExtension.h"

namespace game {

void DialogPuzzleContinue::Init() {
    DialogBehaviour::Init();
    BindDelayedTap(*_yesButton, [this] { CloseWith(_yesAction); });
    BindDelayedTap(*_noButton, UiSound::Play_ui_cancel, [this] { CloseWith(_noAction); });
}

void DialogPuzzleContinue::Set(const std::string& content, const std::string& content2, Action onYes,
                               Action onNo) {
    // The first text is given by its id, the second as finished text.
    _content->SetTextId(content);
    _content2->SetText(content2);
    _yesAction = std::move(onYes);
    _noAction = std::move(onNo);
}

bool DialogPuzzleContinue::CloseWith(const Action& action) {
    // Must be set before closing starts, or an earlier action could run.
    OnCloseAction = action;
    return DialogBehaviour::Close();
}

}  // namespace game
