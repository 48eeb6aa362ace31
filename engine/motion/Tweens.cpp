/*
 * Builds the ready-made tweens: a function here wraps a getter and a setter, or a path, a punch or
 * a shake, in a Track and hands it to Tweens::Start, directly or through To. Nothing changes at
 * that moment: TweenState calls ReadStart once, when the delay is over, and then Apply with the
 * eased part of the way. Loops and sequences may apply any part again, 0 included, so a track
 * works from the start it remembered, not from the present value. Tracks and lambdas hold plain
 * references to what they change. That holds because TweenState checks its target before it goes
 * on, so the target must not outlive what is referred to.
 */
#include "engine/motion/Tween.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Random.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Canvas.h"
#include "engine/graphics/Image.h"
#include "engine/motion/TweenTrack.h"
#include "engine/objects/Object.h"
#include "engine/sound/AudioSource.h"

// What can be tweened.
namespace engine {
namespace {

// Runs from the value that the getter gives at the start to a fixed goal. T needs a default value
// and a Lerp.
template <class T>
class ValueTrack : public detail::Track {
public:
    ValueTrack(std::function<T()> get, std::function<void(T)> set, T to)
        : get_(std::move(get)), set_(std::move(set)), to_(to) {}
    void ReadStart() override { from_ = get_(); }
    // At the end the goal itself is set, since Lerp could miss it by a rounding error.
    void Apply(float part) override { set_(part == 1 ? to_ : Lerp(from_, to_, part)); }

private:
    std::function<T()> get_;
    std::function<void(T)> set_;
    T from_{}, to_;
};

// Counts in whole numbers and calls the setter only when the rounded number differs from the last
// one, so a text isn't rebuilt on frames that would show the same.
class NumberTrack : public detail::Track {
public:
    NumberTrack(int from, int to, std::function<void(int)> set)
        : from_(from), to_(to), set_(std::move(set)) {}
    // Unlike the other tracks, this one sets its value here already. Otherwise the first number
    // would go unreported, because Apply skips a number equal to `last_`. TweenState calls OnStart
    // after this.
    void ReadStart() override { set_(last_ = from_); }
    void Apply(float part) override {
        // The difference is taken as a double, since that of two distant ints may not fit an int.
        // From 0 to 10, a part of 0.26 gives 2.6, which is rounded to 3.
        const int value = static_cast<int>(std::lround(from_ + (double(to_) - from_) * part));
        if (value != last_) set_(last_ = value);
    }

private:
    int from_, to_, last_ = 0;
    std::function<void(int)> set_;
};

// A value that `owner` has a getter and a setter for. Its tweens live no longer than it does.
template <auto Get, auto Set, class Owner, class T>
Tween Change(Entity& target, Owner& owner, T to, float seconds) {
    // `owner` is captured by reference and may be a mere part of `target`, as a Place is of its
    // Object. The tween watches `target` alone.
    return Tweens::To(
        target, [&o = owner] { return (o.*Get)(); }, [&o = owner](T value) { (o.*Set)(value); }, to, seconds);
}

// --- Paths -----------------------------------------------------------------------------------------------

class PathTrack : public detail::Track {
public:
    PathTrack(Place& place, std::vector<Vec2> points, bool curved)
        : place_(place), points_(std::move(points)), curved_(curved) {}

    // Puts the object's present position in front of the given points, then measures the way. With
    // at least one point given, there are two or more from here on, which At and Apply rely on.
    void ReadStart() override {
        points_.insert(points_.begin(), place_.WorldPosition());
        // So many steps between two points are measured for an even speed.
        steps_ = curved_ ? 10 : 1;
        reached_.assign(1, 0);
        Vec2 last = points_[0];
        // Three points on a curve make 2 * 10 steps and so 21 entries in `reached_`, the first of
        // them 0. The lengths are those of straight lines between the steps, so the speed on a
        // curve is even only approximately.
        for (size_t i = 1; i <= (points_.size() - 1) * steps_; ++i) {
            const Vec2 next = At(static_cast<float>(i) / steps_);
            reached_.push_back(reached_.back() + (next - last).Length());
            last = next;
        }
    }

    // Finds the step in which the wanted length lies, and goes into it by what is left. With
    // straight stretches to 30 and then to 100, a part of 0.5 wants 50: `next` is 2, `inside` is
    // 20 / 70, and At(1.286) lies 50 along the way. Eases that go beyond the ends are held at
    // them.
    void Apply(float part) override {
        const float wanted = Clamp01(part) * reached_.back();
        // Leaving out the first and the last entry keeps `next` between 1 and the last index, so
        // `next - 1` is valid even when the wanted length is 0.
        const size_t next =
            std::lower_bound(reached_.begin() + 1, reached_.end() - 1, wanted) - reached_.begin();
        const float step = reached_[next] - reached_[next - 1];
        // Points that coincide give a step without length, which must not be divided by.
        const float inside = step > 0 ? (wanted - reached_[next - 1]) / step : 1;
        place_.SetWorldPosition(part == 1 ? points_.back() : At((next - 1 + inside) / steps_));
    }

private:
    // The whole part of `t` is the index of the last point that was passed.
    Vec2 At(float t) const {
        const int last = static_cast<int>(points_.size()) - 1;
        // At the very end `t` equals `last`. The clamp then keeps the last stretch, with a
        // remainder of 1, instead of reading past the points.
        const int i = std::clamp(static_cast<int>(t), 0, last - 1);
        const Vec2 b = points_[i], c = points_[i + 1];
        t -= i;
        if (!curved_) return Lerp(b, c, t);
        // Beyond its ends, the curve is taken to go on straight.
        const Vec2 a = i > 0 ? points_[i - 1] : b * 2 - c;
        const Vec2 d = i + 1 < last ? points_[i + 2] : c * 2 - b;
        // A Catmull-Rom curve from b to c: it gives b at 0 and c at 1, and the neighbours a and d
        // only shape the way between. With just two points in all, the terms in t² and t³ cancel
        // out, and the way is straight.
        return (b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) +
                (b * 3 - a - c * 3 + d) * (t * t * t)) /
               2;
    }

    Place& place_;
    std::vector<Vec2> points_;
    std::vector<float> reached_;  // the path's length up to each step
    int steps_ = 1;
    bool curved_;
};

// --- Punches and shakes ----------------------------------------------------------------------------------

template <class T>
class PunchTrack : public detail::Track {
public:
    PunchTrack(std::function<T()> get, std::function<void(T)> set, T by, int swings, float rebound)
        : get_(std::move(get)),
          set_(std::move(set)),
          by_(by),
          swings_(std::max(swings, 1)),
          rebound_(rebound) {}
    void ReadStart() override { from_ = get_(); }
    // Each swing is half a sine wave, to alternate sides, and shrinks with the time left. With two
    // swings and a rebound of 0.5, a part of 0.25 gives 0.75 of `by`, and a part of 0.75 gives
    // -0.25 * 0.5 = -0.125. A single swing doesn't shrink, so it reaches all of `by` halfway.
    void Apply(float part) override {
        // Sets the remembered value itself, as the sine of a multiple of Pi isn't exactly 0 in
        // floats.
        if (part >= 1) return set_(from_);
        const float swing = std::sin(part * swings_ * Pi) * (swings_ > 1 ? 1 - part : 1);
        set_(from_ + by_ * (swing < 0 ? swing * rebound_ : swing));
    }

private:
    std::function<T()> get_;
    std::function<void(T)> set_;
    T from_{}, by_;
    int swings_;
    float rebound_;
};

// Moves in straight lines between offsets drawn at random when the tween is made, so that its
// loops, and the way back, repeat the same shake.
class ShakeTrack : public detail::Track {
public:
    ShakeTrack(Place& place, Vec2 strength, float seconds, Tweens::Jolts jolts) : place_(place) {
        static EffectRandom random;
        // Half a second at 10 jolts makes 5 stretches. At least 2 are needed for one offset to lie
        // between the still ends; the upper limit bounds the memory.
        const int count = std::clamp(static_cast<int>(seconds * jolts.perSecond), 2, 1000);
        // The lower end of the random range: 1 for a looseness of 0, 0 for 0.5 and -1 for 1.
        const float least = 1 - 2 * jolts.loose;
        offsets_.resize(count + 1);  // the first and the last stay in place
        for (int i = 1; i < count; ++i) {
            // The sides alternate, and the fade shrinks towards the end: of 5 stretches, the first
            // offset is scaled by 0.8 and the fourth by -0.2.
            const float side = i % 2 ? 1.f : -1.f;
            const float fade = jolts.fadeOut ? 1 - static_cast<float>(i) / count : 1;
            offsets_[i] = strength * Vec2{random.Range(least, 1), random.Range(least, 1)} * (side * fade);
        }
    }
    void ReadStart() override { from_ = place_.Position(); }
    void Apply(float part) override {
        if (part >= 1) return place_.SetPosition(from_);
        // With 6 offsets, a part of 0.5 gives 2.5, halfway between offsets 2 and 3. The part is
        // below 1 here, so `i + 1` is still a valid index.
        const float at = std::max(part, 0.f) * (offsets_.size() - 1);
        const size_t i = static_cast<size_t>(at);
        place_.SetPosition(from_ + Lerp(offsets_[i], offsets_[i + 1], at - i));
    }

private:
    Place& place_;
    Vec2 from_;
    std::vector<Vec2> offsets_;
};

}  // namespace

// --- Any value -------------------------------------------------------------------------------------------

Tween Tweens::To(Entity& target, std::function<float()> get, std::function<void(float)> set, float to,
                 float seconds) {
    return Start(std::make_unique<ValueTrack<float>>(std::move(get), std::move(set), to), &target, seconds);
}
Tween Tweens::To(Entity& target, std::function<Vec2()> get, std::function<void(Vec2)> set, Vec2 to,
                 float seconds) {
    return Start(std::make_unique<ValueTrack<Vec2>>(std::move(get), std::move(set), to), &target, seconds);
}
Tween Tweens::To(Entity& target, std::function<Color()> get, std::function<void(Color)> set, Color to,
                 float seconds) {
    return Start(std::make_unique<ValueTrack<Color>>(std::move(get), std::move(set), to), &target, seconds);
}
Tween Tweens::Run(Entity& target, float from, float to, float seconds, std::function<void(float)> set) {
    // The getter returns the given number, so the start doesn't depend on the object. During a
    // delay nothing is set yet.
    return To(
        target, [from] { return from; }, std::move(set), to, seconds);
}
Tween Tweens::Run(Entity& target, Color from, Color to, float seconds, std::function<void(Color)> set) {
    return To(
        target, [from] { return from; }, std::move(set), to, seconds);
}
Tween Tweens::Number(Entity& target, int from, int to, float seconds, std::function<void(int)> set) {
    return Start(std::make_unique<NumberTrack>(from, to, std::move(set)), &target, seconds);
}

// --- Places ----------------------------------------------------------------------------------------------

Tween Tweens::Move(Object& object, Vec2 position, float seconds) {
    return Change<&Place::Position, &Place::SetPosition>(object, object.place, position, seconds);
}
Tween Tweens::MoveX(Object& object, float x, float seconds) {
    // Position() gives both axes, so the getter picks one out, and Change can't be used.
    return To(
        object, [&p = object.place] { return p.Position().x; }, [&p = object.place](float v) { p.SetX(v); },
        x, seconds);
}
Tween Tweens::MoveY(Object& object, float y, float seconds) {
    return To(
        object, [&p = object.place] { return p.Position().y; }, [&p = object.place](float v) { p.SetY(v); },
        y, seconds);
}
Tween Tweens::MoveLocal(Object& object, Vec2 position, float seconds) {
    return Change<&Place::LocalPosition, &Place::SetLocalPosition>(object, object.place, position, seconds);
}
Tween Tweens::MoveWorld(Object& object, Vec2 position, float seconds) {
    return Change<&Place::WorldPosition, &Place::SetWorldPosition>(object, object.place, position, seconds);
}
Tween Tweens::Rotate(Object& object, float degrees, float seconds) {
    // Degrees are mixed as plain numbers, with no search for the shorter way round: from 350 to 10
    // it turns back through 180.
    return Change<&Place::Rotation, &Place::SetRotation>(object, object.place, degrees, seconds);
}
Tween Tweens::Scale(Object& object, Vec2 scale, float seconds) {
    return To(
        object, [&p = object.place] { return p.Scale(); }, [&p = object.place](Vec2 v) { p.SetScale(v); },
        scale, seconds);
}
Tween Tweens::Resize(Object& object, Vec2 size, float seconds) {
    return Change<&Place::Size, &Place::SetSize>(object, object.place, size, seconds);
}

Tween Tweens::MoveAlong(Object& object, std::vector<Vec2> points, float seconds, Path path) {
    // PathTrack needs a point to go to. Without any, the object ends where it was at this call,
    // even if it has moved before the tween begins.
    if (points.empty()) points.push_back(object.place.WorldPosition());
    const bool curved = path == Path::Curved;
    return Start(std::make_unique<PathTrack>(object.place, std::move(points), curved), &object, seconds);
}
// No ease is set for punches, so OutQuad applies unless the caller names another, and the first
// swings are the quickest.
Tween Tweens::PunchPosition(Object& object, Vec2 by, float seconds, int swings, float rebound) {
    auto track = std::make_unique<PunchTrack<Vec2>>([&p = object.place] { return p.Position(); },
                                                    [&p = object.place](Vec2 v) { p.SetPosition(v); }, by,
                                                    swings, rebound);
    return Start(std::move(track), &object, seconds);
}
Tween Tweens::PunchRotation(Object& object, float degrees, float seconds, int swings, float rebound) {
    auto track = std::make_unique<PunchTrack<float>>([&p = object.place] { return p.Rotation(); },
                                                     [&p = object.place](float v) { p.SetRotation(v); },
                                                     degrees, swings, rebound);
    return Start(std::move(track), &object, seconds);
}
Tween Tweens::PunchScale(Object& object, Vec2 by, float seconds, int swings, float rebound) {
    auto track = std::make_unique<PunchTrack<Vec2>>([&p = object.place] { return p.Scale(); },
                                                    [&p = object.place](Vec2 v) { p.SetScale(v); }, by,
                                                    swings, rebound);
    return Start(std::move(track), &object, seconds);
}
Tween Tweens::Shake(Object& object, Vec2 strength, float seconds, Jolts jolts) {
    // `seconds` goes to the track as well, which derives the number of jolts from it. The linear
    // ease spaces them evenly in time; with the default they would slow down towards the end.
    return Start(std::make_unique<ShakeTrack>(object.place, strength, seconds, jolts), &object, seconds)
        .SetEase(Ease::Linear);
}

// --- What is seen and heard ------------------------------------------------------------------------------

Tween Tweens::Fade(Graphic& graphic, float alpha, float seconds) {
    // The target here, as in the functions below, is the component itself. KillOf must be given
    // that component, not the object it belongs to, unless the tween was bound to the object.
    return Change<&Graphic::Alpha, &Graphic::SetAlpha>(graphic, graphic, alpha, seconds);
}
Tween Tweens::Fade(CanvasGroup& group, float alpha, float seconds) {
    return Change<&CanvasGroup::Alpha, &CanvasGroup::SetAlpha>(group, group, alpha, seconds);
}
Tween Tweens::Fade(AudioSource& source, float volume, float seconds) {
    return Change<&AudioSource::Volume, &AudioSource::SetVolume>(source, source, volume, seconds);
}
Tween Tweens::Colorize(Graphic& graphic, Color color, float seconds) {
    return Change<&Graphic::GetColor, &Graphic::SetColor>(graphic, graphic, color, seconds);
}
Tween Tweens::ColorizeMaterial(Graphic& graphic, Color color, float seconds) {
    return To(
        graphic, [&g = graphic] { return g.GetMaterial().color; },
        [&g = graphic](Color value) { g.SetMaterialColor(value); }, color, seconds);
}
Tween Tweens::Fill(Image& image, float part, float seconds) {
    return Change<&Image::Fill, &Image::SetFill>(image, image, part, seconds);
}
Tween Tweens::Zoom(Camera& camera, float halfHeight, float seconds) {
    return Change<&Camera::Size, &Camera::SetSize>(camera, camera, halfHeight, seconds);
}

}  // namespace engine
