#pragma once

#include <cstdint>
#include <functional>

#include "engine/objects/Component.h"
#include "framework/util/GameEvent.h"

namespace engine {
class Image;
}

namespace game {

enum class DialogType : int32_t;

// The base of every dialog. Its layout has a child "Root", the content that fades, and mostly a child "Bg",
// the dark picture that covers the screen behind it. Dialogs with a close button derive from ClosableDialog.
class DialogBehaviour : public engine::Component {
public:
    using Action = std::function<void()>;

    int32_t Id = -1;  // given when the dialog has been set up
    DialogType Type{};
    Action OnCloseAction;  // runs when the close has finished

    // --- Hooks ---
    virtual void Init();  // once, before CreateDialog's `setUp`
    // Both call `onComplete` exactly once. FadeIn fades the content in. FadeOut hides it at once, and fades
    // Bg.
    virtual void FadeIn(Action onComplete);
    virtual void FadeOut(Action onComplete);
    // The back key and most close buttons call this. Returns false when the dialog stays open.
    virtual bool Close();
    virtual void OnGameEvent(GameEventType, int64_t /*param*/, const GameEventObject&) {}

    void Awake() override;

protected:
    engine::Ref<engine::Object> _rootRect;
    engine::Ref<engine::Image> _bg;
};

}  // namespace game
