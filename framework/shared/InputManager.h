#pragma once

#include <cstdint>
#include <utility>
#include <vector>

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/objects/Fields.h"
#include "framework/util/Singleton.h"

namespace game {

enum class TouchPhaseEx : int32_t { None = -1, Began = 0, Moved = 1, Stable = 2, Ended = 3, Canceled = 4 };

// Reads touches and the back key for the game, once per frame, and tells them to TouchEvent and the game's
// events. Both can be switched off, and so can the controls on the screen. Each stays off until every call
// that switched it off was followed by one that switches it on; InputLock does that for you.
class InputManager : public SingletonBehaviour<InputManager> {
public:
    // A finger, from its first update to its last.
    struct TouchInfo {
        int32_t FingerId = 0;
        TouchPhaseEx State = TouchPhaseEx::Canceled;  // in TouchEvent: Began, Moved or Ended
        // In pixels of the screen, from the lower left.
        engine::Vec3 CurrPosition, LastPosition, BeginPosition;
        float MoveDist = 0;   // from where it began
        float MoveDelta = 0;  // from where it was before
    };
    engine::Event<const TouchInfo&> TouchEvent;

    bool IsBackKey() const { return isBackKey_; }  // held, and no finger is down
    bool Enabled() const { return _isEnableInput; }

    // Each "off" needs one "on" after it. Prefer an InputLock wherever the input may be reset in between.
    void EnableNativeInput(bool enabled);  // touches and the back key
    void EnableUiInput(bool enabled);      // the controls on the screen
    void EnableInput(bool enabled);        // both
    // Switches everything on again, however often it was switched off.
    void ResetInput();
    // Grows with every reset.
    static int ResetCount() { return resetCount_; }
    // Blocks or frees the controls without counting.
    void ForceEnableUiInput(bool enabled);

    static bool EnableMultiTouch();
    static void SetEnableMultiTouch(bool enabled);

    // `index` counts the touches of this frame; it isn't a finger id.
    static TouchPhaseEx GetTouchPhase(int32_t index);
    static engine::Vec3 GetTouchPos(int32_t index);

    void Init() override;
    void Update() override;
    int UpdateOrder() const override { return -100; }  // before dialogs, which read the same back key

private:
    void UpdateTouch(int32_t fingerId, engine::Vec2 position, TouchPhaseEx phase);

    engine::Field<engine::Object> _uiTouchBlocker{this, "_uiTouchBlocker"};
    std::vector<TouchInfo> _touchInfoList;
    bool isBackKey_ = false;
    bool _isEnableInput = true;
    int32_t _inputRefCount = 1, _uiRefCount = 1;
    static inline int resetCount_ = 0;
};

// Keeps input off until it is released or destroyed. After ResetInput it has no effect any more.
class InputLock {
public:
    enum class What { Native, Ui, Both };

    InputLock() = default;
    explicit InputLock(What what);
    InputLock(InputLock&& other) noexcept
        : what_(other.what_), resetCount_(other.resetCount_), holds_(std::exchange(other.holds_, false)) {}
    InputLock& operator=(InputLock&& other) noexcept {
        InputLock old(std::move(*this));
        what_ = other.what_;
        resetCount_ = other.resetCount_;
        holds_ = std::exchange(other.holds_, false);
        return *this;
    }
    ~InputLock() { Release(); }

    void Release();
    bool IsHeld() const { return holds_; }

private:
    What what_ = What::Both;
    int resetCount_ = 0;
    bool holds_ = false;
};

}  // namespace game
