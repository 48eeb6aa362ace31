#pragma once

#include <cstdint>
#include <functional>

#include "engine/Component.h"
#include "framework/GameEvent.h"

namespace engine {
class Image;
}

namespace game {

enum class DialogType : int32_t;

// The base of every dialog. Its layout has a child "Root", the content that fades, and mostly a child "Bg",
// the dark picture that covers the screen behind it. One with a button that closes it is a ClosableDialog.
class DialogBehaviour : public engine::Component {
public:
    using Action = std::function<void()>;

    int32_t Id = -1;  // given when the dialog has been set up
    DialogType Type{};
    Action OnCloseAction;  // runs when the close has finished

    // --- Hooks ---
    virtual void Init();  // once, before whoever creates the dialog sets it up
    // Both call `onComplete` exactly once. The content fades in; fading out, it goes at once and Bg fades.
    virtual void FadeIn(Action onComplete);
    virtual void FadeOut(Action onComplete);
    // What the back key and most close buttons call. False from a dialog that stays.
    virtual bool Close();
    virtual void OnGameEvent(GameEventType, int64_t /*param*/, const GameEventObject&) {}

    void Awake() override;

protected:
    engine::Ref<engine::Object> _rootRect;
    engine::Ref<engine::Image> _bg;
};

}  // namespace game
