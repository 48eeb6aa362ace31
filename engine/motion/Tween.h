#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/base/Math.h"
#include "engine/base/Ref.h"
#include "engine/base/Signal.h"
#include "engine/motion/Ease.h"

// Values that run from where they are to where they should be:
//
//     Tweens::Fade(*group, 0, 0.3f).BindTo(*this).OnComplete([this] { Close(); });
//     co_await Tweens::Move(*list, {0, 100}, 0.4f).SetEase(Ease::OutCirc);
//
// A tween reads its start value when it starts, which is on the next frame. It goes on while its object is
// hidden, and ends silently with it. Killing one never completes it. Of two that change the same value, the
// later one writes last; to replace one, kill it first. If a tween's callbacks use anything besides the
// object that it moves, such as `this`, it needs BindTo(*this), too.
namespace engine {

class AudioSource;
class Camera;
class CanvasGroup;
class Graphic;
class Image;
class Object;
class ScrollView;

enum class LoopType { Restart, BackAndForth };

namespace detail {
class Track;
struct TweenState;
}  // namespace detail

// A handle to a running tween or sequence. All of it may be used after the end, without effect.
class Tween {
public:
    Tween() = default;

    Tween& SetEase(Ease ease);  // OutQuad when none is named
    Tween& SetDelay(float seconds);
    Tween& SetLoops(int count, LoopType type = LoopType::Restart);  // -1: without end
    Tween& OnStart(std::function<void()> action);                   // after the delay
    Tween& OnUpdate(std::function<void()> action);                  // after each step
    Tween& OnStepComplete(std::function<void()> action);            // after each loop
    Tween& OnComplete(std::function<void()> action);                // in the frame of the last value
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

// Tweens one after another and beside one another. What is left of a frame when one ends goes to the next, so
// a long sequence keeps its length. An empty one completes on the next frame. A part whose object is gone
// ends silently, and the rest goes on, callbacks included. What the callbacks use must live as long: name an
// owner, and the whole sequence ends with it.
//
//     Sequence steps(*this);
//     steps.Append(Tweens::Move(*card, {0, 0}, 0.3f)).AppendCallback([this] { ShowNext(); });
class Sequence : public Tween {
public:
    Sequence();
    explicit Sequence(Entity& owner) : Sequence() { BindTo(owner); }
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
    // From a given value.
    static Tween Run(Entity& target, float from, float to, float seconds, std::function<void(float)> set);
    static Tween Run(Entity& target, Color from, Color to, float seconds, std::function<void(Color)> set);
    // A number that is counted up or down; `set` is called for each new one.
    static Tween Number(Entity& target, int from, int to, float seconds, std::function<void(int)> set);

    // --- The place of an object ---
    static Tween Move(Object& object, Vec2 position, float seconds);  // the position, relative to its anchors
    static Tween MoveX(Object& object, float x, float seconds);
    static Tween MoveY(Object& object, float y, float seconds);
    static Tween MoveLocal(Object& object, Vec2 position, float seconds);
    static Tween MoveWorld(Object& object, Vec2 position, float seconds);
    static Tween Rotate(Object& object, float degrees, float seconds);
    static Tween Scale(Object& object, Vec2 scale, float seconds);
    static Tween Scale(Object& object, float scale, float seconds) {
        return Scale(object, Vec2{scale, scale}, seconds);
    }
    static Tween Resize(Object& object, Vec2 size, float seconds);

    // Through points of the world, one after another, at an even speed.
    enum class Path { Straight, Curved };
    static Tween MoveAlong(Object& object, std::vector<Vec2> points, float seconds, Path path = Path::Curved);

    // Out of its place and back again, in ever smaller swings; it ends exactly where it began. With one swing
    // it goes out and back once. `rebound` is how far it goes to the other side, from 0 to 1.
    static Tween PunchPosition(Object& object, Vec2 by, float seconds, int swings = 10, float rebound = 1);
    static Tween PunchRotation(Object& object, float degrees, float seconds, int swings = 10,
                               float rebound = 1);
    static Tween PunchScale(Object& object, Vec2 by, float seconds, int swings = 10, float rebound = 1);
    // To and fro, up to `strength` along each axis; it ends exactly where it began.
    struct Jolts {
        float perSecond = 10;
        float loose = 0.5f;  // 0: always the whole way, in a straight line; 1: anywhere within the strength
        bool fadeOut = true;
    };
    static Tween Shake(Object& object, Vec2 strength, float seconds, Jolts jolts);
    static Tween Shake(Object& object, Vec2 strength, float seconds) {
        return Shake(object, strength, seconds, Jolts());
    }

    // --- What is seen and heard ---
    static Tween Fade(Graphic& graphic, float alpha, float seconds);
    static Tween Fade(CanvasGroup& group, float alpha, float seconds);
    static Tween Fade(AudioSource& source, float volume, float seconds);
    static Tween Colorize(Graphic& graphic, Color color, float seconds);
    static Tween ColorizeMaterial(Graphic& graphic, Color color, float seconds);
    static Tween Fill(Image& image, float part, float seconds);
    static Tween Scroll(ScrollView& view, Vec2 position, float seconds);  // from 0 to 1, as it counts
    static Tween Zoom(Camera& camera, float halfHeight, float seconds);

    static void KillOf(const Entity& target);
    static void KillAll();
    static int Count();

private:
    friend class Engine;
    friend class Sequence;
    static Tween Start(std::unique_ptr<detail::Track> track, Entity* target, float seconds);
    static void Step();
    static void Clear();
};

}  // namespace engine
