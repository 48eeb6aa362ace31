/*
 * Connects callbacks to buttons and toggles, with a throttle, an optional sound and CatchAndLog
 * around the call. The click overloads wrap their callback and hand it to Bind, which registers it
 * and returns a ClickBinding that can remove it. Each binding has a throttle of its own, so two
 * bindings on one button don't block each other. BindTap and BindDelayedTap drop the returned
 * binding, so their callers can't end it.
 */
#include "framework/widget/ButtonExtension.h"

#include <limits>
#include <memory>
#include <string>

#include "engine/base/Clock.h"
#include "framework/shared/GameHooks.h"
#include "framework/util/CatchAndLog.h"

namespace game {

using engine::Button;
using engine::Toggle;

namespace {

// Lets the first call pass, and drops further ones for `window` seconds.
class ThrottleFirst {
public:
    explicit ThrottleFirst(float window) : window_(window) {}
    bool Passes() {
        const double now = engine::Clock::Time();
        // A dropped call doesn't extend the window, so steady tapping still gets through: with 0.3
        // seconds, a call at 10.0 passes, one at 10.2 is dropped and one at 10.4 passes.
        if (now < open_) return false;
        open_ = now + window_;
        return true;
    }

private:
    // Lets the first call pass whatever the clock shows.
    double open_ = -std::numeric_limits<double>::infinity();
    float window_;
};

template <class Deliver>
ClickBinding Bind(Button& button, float waitTime, Deliver deliver) {
    // Held by pointer because Passes changes the throttle, while the lambda's own captures are
    // const. Copies of the lambda then share one window as well.
    const auto throttle = std::make_shared<ThrottleFirst>(waitTime);
    const int id = button.onClick.Add([throttle, deliver = std::move(deliver)] {
        if (throttle->Passes()) CatchAndLog("of a button", deliver);
    });
    // The reference is tested before use, so that ending the binding does nothing once it is
    // empty.
    return ClickBinding([button = engine::Ref<Button>(button), id] {
        if (button) button->onClick.Remove(id);
    });
}

void Play(engine::SoundId sound) {
    if (sound != UiSound::None) GameHooks::Get().PostSe(sound);
}

}  // namespace

ClickBinding ButtonExtension::OnClickExt(Button& button, std::function<void()> onNext,
                                         std::string_view sePath, float waitTime) {
    // The path is copied into a string, since the characters behind the view may be gone by the
    // time of a tap.
    return Bind(button, waitTime, [onNext = std::move(onNext), clip = std::string(sePath)] {
        if (!clip.empty()) GameHooks::Get().PlaySe(clip);
        if (onNext) onNext();
    });
}

ClickBinding ButtonExtension::OnClickExt(Button& button, std::function<void()> onNext, engine::SoundId sound,
                                         float waitTime) {
    return Bind(button, waitTime, [onNext = std::move(onNext), sound] {
        Play(sound);
        if (onNext) onNext();
    });
}

ClickBinding ButtonExtension::OnClickExt(Button& button, std::function<void(Button&)> onNext,
                                         engine::SoundId sound, float waitTime, float delayTime) {
    return Bind(button, waitTime, [&button, onNext = std::move(onNext), sound, delayTime] {
        // The throttle has counted from the tap already; only the sound and the callback wait.
        // They run after Bind's CatchAndLog has returned, so the callback needs one of its own.
        button.After(delayTime, [&button, onNext, sound] {
            Play(sound);
            if (onNext) CatchAndLog("of a button", [&] { onNext(button); });
        });
    });
}

ClickBinding ButtonExtension::OnValueChangedExt(Toggle& toggle, std::function<void(Toggle&)> onNext,
                                                engine::SoundId soundType, float waitTime) {
    const auto throttle = std::make_shared<ThrottleFirst>(waitTime);
    // Uses up the free first pass, so with a positive waitTime the changes right after binding are
    // dropped too. With the default of 0 none are.
    throttle->Passes();
    CatchAndLog("of a button", [&] {
        if (onNext) onNext(toggle);
    });
    const int id = toggle.onChange.Add([&toggle, throttle, onNext = std::move(onNext), soundType](bool isOn) {
        if (!throttle->Passes()) return;
        if (isOn) Play(soundType);
        CatchAndLog("of a button", [&] {
            if (onNext) onNext(toggle);
        });
    });
    return ClickBinding([toggle = engine::Ref<Toggle>(toggle), id] {
        if (toggle) toggle->onChange.Remove(id);
    });
}

void ButtonExtension::SetIsOnWidthoutEvent(Toggle& toggle, bool isOn) { toggle.SetOnSilently(isOn); }

void BindTap(Button& button, engine::SoundId sound, std::function<void()> action) {
    // The action's type, without a parameter, selects the overload that acts without delay.
    ButtonExtension::OnClickExt(button, std::move(action), sound);
}
void BindTap(Button& button, std::function<void()> action) {
    BindTap(button, UiSound::Play_ui_select_a, std::move(action));
}

void BindDelayedTap(Button& button, engine::SoundId sound, std::function<void(Button&)> action) {
    // The button parameter selects the delayed overload, with its default times.
    ButtonExtension::OnClickExt(button, std::move(action), sound);
}
void BindDelayedTap(Button& button, std::function<void(Button&)> action) {
    BindDelayedTap(button, UiSound::Play_ui_select_a, std::move(action));
}
void BindDelayedTap(Button& button, engine::SoundId sound, std::function<void()> action) {
    // Wrapped to take a button that it ignores, so that both forms of action share the delayed
    // path.
    BindDelayedTap(button, sound, [action = std::move(action)](Button&) { action(); });
}
void BindDelayedTap(Button& button, std::function<void()> action) {
    BindDelayedTap(button, UiSound::Play_ui_select_a, std::move(action));
}

}  // namespace game
