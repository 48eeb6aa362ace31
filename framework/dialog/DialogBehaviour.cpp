/*
 * Gives dialogs their default set-up, fades and close. Awake runs Init and then listens for game
 * events; the manager calls FadeIn and later FadeOut, and goes on in their onComplete. Close
 * itself destroys nothing: it hands Id to the manager, which starts the fade.
 */
#include "framework/dialog/DialogBehaviour.h"

#include "engine/graphics/Canvas.h"
#include "engine/graphics/Image.h"
#include "engine/motion/Tween.h"
#include "framework/dialog/DialogManager.h"

namespace game {

using engine::Tweens;

void DialogBehaviour::Awake() {
    Init();
    GameEvent::OnEvent(*this, [this](GameEventType type, int64_t param, const GameEventObject& object) {
        OnGameEvent(type, param, object);
    });
}

// An override has to call this first. Otherwise _rootRect and _bg stay empty, and both fades end
// at once.
void DialogBehaviour::Init() {
    _rootRect = GetObject().FindChild("Root");
    if (const engine::Object* bg = GetObject().FindChild("Bg")) _bg = bg->Get<engine::Image>();
    if (_bg) _bg->SetColor(engine::Color::Black().WithAlpha(0.7f));
}

void DialogBehaviour::FadeIn(Action onComplete) {
    if (!_rootRect) return onComplete();
    // Only for the time of the fade, so that it costs nothing afterwards.
    engine::CanvasGroup& group = _rootRect->Add<engine::CanvasGroup>();
    group.SetAlpha(0);
    Tweens::To(
        group, [&group] { return group.Alpha(); }, [&group](float alpha) { group.SetAlpha(alpha); }, 1.f,
        DialogManager::FADE_TIME)
        .OnComplete([&group, onComplete = std::move(onComplete)] {
            // The group goes first; once onComplete has been called, nothing here touches the
            // dialog.
            group.GetObject().Remove(group);
            onComplete();
        });
}

void DialogBehaviour::FadeOut(Action onComplete) {
    if (_rootRect) _rootRect->SetActive(false);
    // Without a Bg, onComplete runs inside this call, so a caller must be ready for the dialog to
    // be gone on return.
    if (!_bg) return onComplete();
    engine::Image& bg = *_bg;
    Tweens::To(
        bg, [&bg] { return bg.GetColor().a; },
        [&bg](float alpha) { bg.SetColor(bg.GetColor().WithAlpha(alpha)); }, 0.f, DialogManager::FADE_TIME)
        .OnComplete(std::move(onComplete));
}

bool DialogBehaviour::Close() {
    if (auto* manager = DialogManager::Instance()) manager->CloseDialog(Id);
    return true;
}

}  // namespace game
