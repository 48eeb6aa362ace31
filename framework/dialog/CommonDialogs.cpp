/*
 * Fills the common dialogs and handles their taps. The buttons of DialogOkClose leave their action
 * in OnCloseAction and close through the base, so it runs after the fade, while the back key runs
 * the close action before it. DialogHeaderPopup places its balloon by way of screen coordinates,
 * and hands the tap that closes it on to a button in the home bars. The others set texts and
 * visibility, or keep an icon turning.
 */
#include "framework/dialog/CommonDialogs.h"

#include <algorithm>

#include "engine/controls/LayoutGroups.h"
#include "engine/graphics/Image.h"
#include "engine/motion/Tween.h"
#include "framework/dialog/DialogManager.h"
#include "framework/dialog/LongText.h"
#include "framework/dialog/MessageBox.h"
#include "framework/widget/ButtonExtension.h"

namespace game {

using engine::Button;

// --- DialogOkClose ---------------------------------------------------------------------------------------

void DialogOkClose::Init() {
    DialogBehaviour::Init();
    BindDelayedTap(*_okButton, [this] { Finish(_okAction); });
    BindDelayedTap(*_noButton, UiSound::Play_ui_cancel, [this] { Finish(_closeAction); });
    OkText(DefaultLabel("Common_btn_ok", "Ok"));
}

void DialogOkClose::Set(std::string_view titleId, std::string_view contentId, Action onOk, Action onClose,
                        std::string_view okText) {
    _titleGo->SetActive(!titleId.empty());
    _title->SetTextId(titleId);
    _content->SetTextId(contentId);
    OkText(okText.empty() ? DefaultLabel("Common_btn_ok", "Ok") : okText);
    _okAction = std::move(onOk);
    _closeAction = std::move(onClose);
}

void DialogOkClose::Finish(Action action) {
    // Replaces whatever close action the dialog was created with.
    OnCloseAction = std::move(action);
    // Names the base on purpose: this class's own Close() would run _closeAction as well, even
    // after OK.
    DialogBehaviour::Close();
}

bool DialogOkClose::Close() {
    // Works on a copy, so that the function survives if it sets new actions on this dialog while
    // it runs.
    if (const Action action = _closeAction) action();
    return DialogBehaviour::Close();
}

// --- DialogSimple ----------------------------------------------------------------------------------------

void DialogSimple::Set(std::string_view title, std::string_view content) {
    _title->SetText(std::string(title));
    _content->SetText(std::string(content));
}

// --- DialogHeaderPopup -----------------------------------------------------------------------------------

void DialogHeaderPopup::Init() {
    DialogBehaviour::Init();
    if (_okButton) _okButton->SetActive(false);
}

void DialogHeaderPopup::TellAt(const engine::Object& anchor, std::string_view content, bool isLeftAnchor,
                               bool isTextCenter) {
    const engine::Canvas* canvas = engine::Canvas::RootOf(anchor);
    if (!canvas) return;
    const engine::Vec2 onScreen = canvas->WorldToScreen(anchor.place.WorldPosition());
    DialogManager::Instance()->OpenDialog<DialogHeaderPopup>(DialogType::HeaderPop, [&](auto& dialog) {
        const engine::Rect area = dialog.GetObject().place.LocalRect();
        const engine::Vec2 corner{isLeftAnchor ? area.x : area.Right(), area.Top()};
        // The point is turned from the screen into this dialog's coordinates, then counted from
        // the corner that the balloon hangs on.
        dialog.Set(engine::PointerEvent::On(dialog.GetObject(), onScreen) - corner, content, isLeftAnchor,
                   isTextCenter);
        // Keeps the whole balloon on the screen, even when its anchor lies near the border.
        engine::Place& balloon = dialog._rect->place;
        // With an area 1000 wide and a balloon of 300, room.x is 700. From the left, an x of 850
        // becomes 700; from the right, -850 becomes -700. Vertically the range runs from -room.y
        // up to 0, the top edge. The balloon has to fit into the area, since std::clamp needs
        // ordered bounds.
        const engine::Vec2 room = area.Size() - balloon.Size(), position = balloon.Position();
        balloon.SetPosition(
            {isLeftAnchor ? std::clamp(position.x, 0.f, room.x) : std::clamp(position.x, -room.x, 0.f),
             std::clamp(position.y, -room.y, 0.f)});
    });
}

void DialogHeaderPopup::Set(engine::Vec2 position, std::string_view content, bool isLeftAnchor,
                            bool isTextCenter) {
    constexpr float Border = 32;  // above and below the text together
    engine::Place& place = _rect->place;
    _content->SetText(std::string(content));
    engine::RebuildNow(*_rect);
    // Anchors and pivot come before the position, which is counted from them. On the left the
    // layout's own values stay.
    if (!isLeftAnchor) {
        place.SetAnchors({1, 1}, {1, 1});
        place.SetPivot({1, 1});
    }
    if (isTextCenter) _content->SetAlignment({});
    place.SetPosition(position);
    // A text 100 high gives a balloon of 132.
    place.SetHeight(_content->PreferredHeight() + Border);
}

void DialogHeaderPopup::OnPointerClick(const engine::PointerEvent& event) {
    // Looked up before the dialog closes, while the list still matches what the player tapped.
    const std::vector<engine::Object*> under = engine::EventSystem::Under(event.position);
    Close();
    for (engine::Object* object : under) {
        if (object->Name() == "DialogBlocker" || object->IsBelow(GetObject())) continue;
        // The first object that belongs to neither the blocker nor this dialog decides. Its
        // parents are searched for one of the two bars; outside of them the tap does no more than
        // close the balloon.
        for (const engine::Object* above = object->Parent(); above; above = above->Parent()) {
            if (above->Name() != "BarLower" && above->Name() != "BarUpper") continue;
            // The object hit may hold the button or be a picture inside it, so both directions are
            // tried.
            auto* button = object->GetBelow<Button>();
            if (!button) button = object->GetAbove<Button>();
            if (button) button->onClick();
            return;
        }
        // Objects further down are not tried, so a button that something else covers isn't
        // pressed.
        return;
    }
}

// --- DialogLoading ---------------------------------------------------------------------------------------

void DialogLoading::Start() {
    constexpr float Turn = 1.2f;  // seconds
    // Linear, so that the icon doesn't slow down at the end of each turn; -1 repeats without end.
    engine::Tweens::Rotate(*_loadingIcon, -360, Turn).SetEase(engine::Ease::Linear).SetLoops(-1);
}

void DialogLoading::SetIsVisibleBg(bool isVisible) {
    if (_bg) _bg->GetObject().SetActive(isVisible);
}

// --- DialogTextview --------------------------------------------------------------------------------------

void DialogTextview::Init() {
    DialogBehaviour::Init();
    if (_btnClose) BindDelayedTap(*_btnClose, UiSound::Play_ui_cancel, [this] { Close(); });
}

void DialogTextview::SetTitle(std::string_view titleId) {
    if (_title) _title->SetTextId(titleId);
}

void DialogTextview::SetText(std::string_view text) { LongText::Show(text, *_scrollRect, *_textGo); }

}  // namespace game
