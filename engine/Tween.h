#pragma once

#include <functional>
#include <memory>

#include "engine/Math.h"
#include "engine/Ref.h"
#include "engine/Signal.h"

// Values that run from where they are to where they should be:
//
//     Tweens::Fade(*group, 0, 0.3f).OnComplete([this] { Close(); });
//     co_await Tweens::Move(place, {0, 100}, 0.4f).SetEase(Ease::OutCirc);
//
// A tween reads its start value when it starts, which is on the next frame. It goes on while its object is
// hidden, and ends silently with it. Killing one never completes it.
namespace engine {

class Component;
class Object;

enum class Ease {
    Linear,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,  // OutQuad is what a tween has that names none
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InOutQuart,
    InQuint,
    OutQuint,
    InOutQuint,
    InExpo,
    OutExpo,
    InOutExpo,
    InCirc,
    OutCirc,
    InOutCirc,
    InBack,
    OutBack,
    InOutBack,
    InElastic,
    OutElastic,
    InOutElastic,
    InBounce,
    OutBounce,
    InOutBounce,
};
float EaseValue(Ease ease, float part);

enum class LoopType { Restart, BackAndForth };

namespace detail {
struct TweenState;
}

// A handle to a running tween or sequence. All of it may be used after the end, without effect.
class Tween {
public:
    Tween() = default;

    Tween& SetEase(Ease ease);
    Tween& SetDelay(float seconds);
    Tween& SetLoops(int count, LoopType type = LoopType::Restart);  // -1: without end
    Tween& OnStart(std::function<void()> action);
    Tween& OnUpdate(std::function<void()> action);        // after each step
    Tween& OnStepComplete(std::function<void()> action);  // after each loop
    Tween& OnComplete(std::function<void()> action);      // in the frame of the last value
    // Ends silently with this component or object.
    Tween& BindTo(Entity& owner);

    void Pause();
    void Play();
    void Kill();      // where it is
    void Complete();  // at its last value, with its callbacks

    bool IsActive() const;  // from its creation until it is completed or killed
    bool IsPlaying() const;
    float Duration() const;  // of one loop, without the delay

    // For routines: raised at completion, cut when killed.
    Signal Ended() const;

private:
    friend class Tweens;
    friend class Sequence;
    explicit Tween(std::shared_ptr<detail::TweenState> state) : state_(std::move(state)) {}
    std::shared_ptr<detail::TweenState> state_;
};

// Tweens one after another and beside one another. An empty one completes on the next frame. A part whose object
// is gone ends silently, and the rest goes on; BindTo ends all of it with an owner.
class Sequence : public Tween {
public:
    Sequence();
    Sequence& Append(Tween tween);
    // Beside the tween, sequence or interval that was appended last.
    Sequence& Join(Tween tween);
    Sequence& Insert(float at, Tween tween);
    Sequence& AppendInterval(float seconds);
    Sequence& AppendCallback(std::function<void()> action);
    Sequence& InsertCallback(float at, std::function<void()> action);
};

class Tweens {
public:
    // Any value, by how it is read and written. It ends with `target`, which also names it for KillOf.
    static Tween To(Entity& target, std::function<float()> get, std::function<void(float)> set, float to,
                    float seconds);
    static Tween To(Entity& target, std::function<Vec2()> get, std::function<void(Vec2)> set, Vec2 to,
                    float seconds);
    static Tween To(Entity& target, std::function<Color()> get, std::function<void(Color)> set, Color to,
                    float seconds);

    // The place of an object.
    static Tween Move(Object& object, Vec2 position, float seconds);  // the position, seen from its anchors
    static Tween MoveX(Object& object, float x, float seconds);
    static Tween MoveY(Object& object, float y, float seconds);
    static Tween MoveLocal(Object& object, Vec2 position, float seconds);
    static Tween MoveWorld(Object& object, Vec2 position, float seconds);
    static Tween Rotate(Object& object, float degrees, float seconds);
    static Tween Scale(Object& object, Vec2 scale, float seconds);
    static Tween Resize(Object& object, Vec2 size, float seconds);

    static void KillOf(const Entity& target);
    static void KillAll();
    static int Count();

private:
    friend class Engine;
    static void Step();
    static void Clear();
};

}  // namespace engine
