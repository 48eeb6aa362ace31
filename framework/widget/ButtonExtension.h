#pragma once

#include <functional>
#include <string_view>

#include "engine/controls/Button.h"
#include "engine/controls/Toggle.h"
#include "engine/sound/Sound.h"

namespace game {

// The sounds of the screens' buttons: select_a is the usual one, select_c is for what is switched off, and
// cancel for closing and going back.
struct UiSound {
    static constexpr engine::SoundId None = 0;
    static constexpr engine::SoundId Play_ui_select_a = engine::SoundIdOf("Play_ui_select_a");
    static constexpr engine::SoundId Play_ui_select_b = engine::SoundIdOf("Play_ui_select_b");
    static constexpr engine::SoundId Play_ui_select_c = engine::SoundIdOf("Play_ui_select_c");
    static constexpr engine::SoundId Play_ui_select_d = engine::SoundIdOf("Play_ui_select_d");
    static constexpr engine::SoundId Play_ui_cancel = engine::SoundIdOf("Play_ui_cancel");
    static constexpr engine::SoundId Play_block_piece_a = engine::SoundIdOf("Play_block_piece_a");
};

// Returned by ButtonExtension's functions: ends the binding before the control is destroyed.
class ClickBinding {
public:
    ClickBinding() = default;
    explicit ClickBinding(std::function<void()> end) : end_(std::move(end)) {}
    void End() {
        if (end_) end_();
        end_ = nullptr;
    }

private:
    std::function<void()> end_;
};

// How every screen binds its buttons: a burst of taps is one call, and the sound comes first.
class ButtonExtension {
public:
    static constexpr float WaitTime = 0.3f;    // seconds in which further taps are dropped
    static constexpr float DelayTime = 0.06f;  // seconds until a delayed tap is delivered

    static ClickBinding OnClickExt(engine::Button& button, std::function<void()> onNext,
                                   std::string_view sePath = {}, float waitTime = WaitTime);
    static ClickBinding OnClickExt(engine::Button& button, std::function<void()> onNext,
                                   engine::SoundId sound, float waitTime = WaitTime);
    // Calls `onNext` only `delayTime` seconds after the tap.
    static ClickBinding OnClickExt(engine::Button& button, std::function<void(engine::Button&)> onNext,
                                   engine::SoundId sound, float waitTime = WaitTime,
                                   float delayTime = DelayTime);

    // Calls `onNext` at once, and after every change of the toggle. Only switching it on makes the sound.
    static ClickBinding OnValueChangedExt(engine::Toggle& toggle, std::function<void(engine::Toggle&)> onNext,
                                          engine::SoundId soundType = UiSound::None, float waitTime = 0);
    static void SetIsOnWidthoutEvent(engine::Toggle& toggle, bool isOn);
};

// The same in short, with the usual sound where none is named. BindTap acts at once, BindDelayedTap a moment
// later, when the button's movement has been seen. BindDelayedTap's action may take the button as its
// parameter.
//
//     BindDelayedTap(*_btnJoin, [this] { StartRoutine(Join()); });
//     BindDelayedTap(*_btnClose, UiSound::Play_ui_cancel, [this] { Close(); });
void BindTap(engine::Button& button, engine::SoundId sound, std::function<void()> action);
void BindTap(engine::Button& button, std::function<void()> action);
void BindDelayedTap(engine::Button& button, engine::SoundId sound, std::function<void()> action);
void BindDelayedTap(engine::Button& button, std::function<void()> action);
void BindDelayedTap(engine::Button& button, engine::SoundId sound,
                    std::function<void(engine::Button&)> action);
void BindDelayedTap(engine::Button& button, std::function<void(engine::Button&)> action);

}  // namespace game
