/*
 * Plays animations on a figure made of picture parts, blends them and draws the result. Play and
 * Queue fill tracks, each with a current animation, one that fades out and a list of waiting ones.
 * Animate moves the tracks on, reports finished passes and calls Pose, which applies the tracks
 * from the lowest up and places the parts; Build, Bounds and Corners read what Pose left.
 * Listeners may change tracks or destroy the figure in the middle of this, so Move and
 * ReportPasses stop as soon as that shows.
 */
#include "engine/motion/Figure.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/objects/Object.h"
#include "engine/render/Texture.h"

namespace engine {
namespace {

constexpr double Instant = 1e-5;  // seconds; smaller differences come from rounding

}  // namespace

// --- What plays ------------------------------------------------------------------------------------------

const std::string& Figure::Playing::Name() const {
    // A pause has no animation to take a name from, and the returned reference needs a string that
    // outlives the call.
    static const std::string Pause;
    return animation_ ? animation_->name : Pause;
}

float Figure::Playing::Length() const { return animation_ ? animation_->length : pause_; }

void Figure::Playing::SetTime(float seconds) {
    time_ = std::max(seconds, 0.f);
    // Passes before the new time count as reported: in a loop of 2 seconds, SetTime(5) sets 2, and
    // the next report comes at 6. Without a loop the count is 0, so a jump past the end is still
    // reported once.
    passes_ = PassesUntil(time_) * loop_;
}

// How many times the end has been reached by then: 0 or 1 without a loop. The tolerance keeps a
// rounding error from delaying a pass by a frame. A loop without length has no passes, which
// avoids a division by zero and endless reports.
int Figure::Playing::PassesUntil(double time) const {
    const double length = Length();
    if (!loop_) return time >= length - Instant;
    return length > Instant ? static_cast<int>((time + Instant) / length) : 0;
}

Figure::Figure() { SetRaycastTarget(false); }

void Figure::LoadFigure(std::string_view path) { SetFigure(Assets::Load<FigureData>(path)); }

void Figure::SetFigure(std::shared_ptr<const FigureData> figure) {
    // Must come before the new figure is set, since Pose would otherwise apply the old animations,
    // with their part numbers, to the new figure's parts.
    Clear();
    figure_ = std::move(figure);
    points_.clear();
    if (figure_) {
        for (const FigureData::Part& point : figure_->points) {
            // A child that already has the point's name is used again, so setting a figure twice
            // doesn't double its objects.
            Object* object = GetObject().FindChild(point.name);
            points_.emplace_back(object ? *object : Object::Make(point.name, &GetObject()));
        }
    }
    FindSprites();
}

void Figure::LoadParts(std::string_view atlas) { SetParts(Assets::Load<SpriteAtlas>(atlas)); }

void Figure::SetParts(std::shared_ptr<const SpriteAtlas> atlas) {
    atlas_ = std::move(atlas);
    FindSprites();
}

void Figure::FindSprites() {
    // One entry for each part, null where there is no picture, so that a part's number is also its
    // index here.
    sprites_.clear();
    if (figure_)
        for (const FigureData::Part& part : figure_->parts)
            sprites_.push_back(atlas_ ? atlas_->Find(part.picture) : nullptr);
    Pose();
}

float Figure::Length(std::string_view animation) const {
    const auto* found = figure_ ? figure_->Find(animation) : nullptr;
    return found ? found->length : 0;
}

std::unique_ptr<Figure::Playing> Figure::Make(std::string_view animation, bool loop) const {
    if (!figure_) return nullptr;
    const auto* found = figure_->Find(animation);
    if (!found) {
        LogOnce(Log::Level::Warning,
                Format("The figure of {0} has no animation \"{1}\"", GetObject().Name(), animation));
        return nullptr;
    }
    auto playing = std::make_unique<Playing>();
    // Shares ownership of the data, because animation_ is a plain pointer into it and may outlast
    // the figure's own reference.
    playing->figure_ = figure_;
    playing->animation_ = found;
    playing->loop_ = loop;
    return playing;
}

// Creates the tracks up to this one. They are held by pointer, so a Track& in use by Move stays
// valid when a listener plays something on a new track and the vector grows.
Figure::Track& Figure::TrackAt(int track) {
    while (static_cast<int>(tracks_.size()) <= track) tracks_.push_back(std::make_unique<Track>());
    return *tracks_[track];
}

Ref<Figure::Playing> Figure::Play(std::string_view animation, bool loop, int track) {
    auto playing = Make(animation, loop);
    if (!playing || track < 0) return nullptr;
    Track& at = TrackAt(track);
    at.waiting.clear();
    Begin(at, std::move(playing), figure_->mix);
    // Animate gives the track no time in this frame, so the animation shows its beginning first.
    at.begunIn = Clock::Frame();
    Pose();
    return at.now.get();
}

Ref<Figure::Playing> Figure::Queue(std::string_view animation, bool loop, float delay, int track) {
    auto playing = Make(animation, loop);
    if (!playing || track < 0) return nullptr;
    return Queue(std::move(playing), delay, figure_->mix, track);
}

void Figure::QueuePause(float mix, float delay, int track) {
    auto playing = std::make_unique<Playing>();
    // A pause is a Playing without an animation that lasts as long as the mix: by its end,
    // whatever played before has faded out.
    playing->pause_ = mix;
    if (track >= 0) Queue(std::move(playing), delay, mix, track);
}

Ref<Figure::Playing> Figure::Queue(std::unique_ptr<Playing> playing, float delay, float mix, int track) {
    Track& at = TrackAt(track);
    at.waiting.push_back({std::move(playing), delay, mix, {}});
    // Later entries get their start when they move to the front, since it depends on what plays by
    // then.
    if (at.waiting.size() == 1) SetStart(at);
    return at.waiting.back().playing.get();
}

// Sets when the first waiting animation begins, in the time of the one that plays before it.
void Figure::SetStart(Track& track) {
    if (track.waiting.empty()) return;
    Waiting& next = track.waiting.front();
    if (!track.now) {
        // With nothing playing, the wait is measured in idle time, which starts here: a delay of
        // 0.5 ends after half a second.
        track.idle = 0;
        next.start = next.delay;
        return;
    }
    const Playing& now = *track.now;
    // A loop is left at the end of its present pass: with length 2 and time 5, two passes are
    // done, so the next begins at 6 plus the delay. A negative delay starts it before that end.
    next.start = next.delay + now.Length() * (now.loop_ ? now.PassesUntil(now.time_) + 1 : 1);
}

Ref<Figure::Playing> Figure::Current(int track) const {
    return track >= 0 && track < static_cast<int>(tracks_.size()) ? tracks_[track]->now.get() : nullptr;
}

void Figure::Clear(int track) {
    if (track < 0 || track >= static_cast<int>(tracks_.size())) return;
    Track& at = *tracks_[track];
    at.waiting.clear();
    End(at.before);
    End(at.now);
    Pose();
}

void Figure::Clear() {
    for (size_t i = 0; i < tracks_.size(); ++i) Clear(static_cast<int>(i));
}

// Makes an animation the current one. A track blends two at most, so one that is still fading out
// is dropped at once, and the present one takes its place if there is a mix.
void Figure::Begin(Track& track, std::unique_ptr<Playing> playing, float mix) {
    End(track.before);
    if (mix > 0) {
        track.before = std::move(track.now);
    } else {
        End(track.now);
    }
    track.now = std::move(playing);
    track.mix = mix;
    track.mixed = 0;
}

// Keeps the animation alive until the next Animate. ReportPasses may be in the middle of raising
// its events when a listener replaces it.
void Figure::End(std::unique_ptr<Playing>& playing) {
    if (playing) ended_.push_back(std::move(playing));
}

void Figure::Start() {
    if (!firstAnimation_.empty() && !Current()) Play(firstAnimation_, true);
}

void Figure::Animate() {
    ended_.clear();
    const Ref<Figure> self(this);
    // By index, with the size read anew each time, because a listener may add tracks during the
    // loop.
    for (size_t i = 0; i < tracks_.size(); ++i) {
        Track& track = *tracks_[i];
        Move(track, track.begunIn == Clock::Frame() ? 0 : Clock::Delta() * speed_);
        if (!self) return;
    }
    if (!tracks_.empty()) Pose();
}

// A listener may play something else when an animation ends. Time runs for that from the next frame on.
void Figure::Move(Track& track, double seconds) {
    if (track.before) {
        track.mixed += static_cast<float>(seconds);
        // The animation runs at its own speed as well, while the mix above follows the figure's
        // time alone.
        track.before->time_ += seconds * track.before->speed_;
        if (!ReportPasses(track, *track.before)) return;
        if (track.mixed >= track.mix - Instant) End(track.before);
    } else if (track.now) {
        // Counts even with nothing fading out, since an upper track also fades in over the tracks
        // below it.
        track.mixed += static_cast<float>(seconds);
    }
    if (track.now) {
        track.now->time_ += seconds * track.now->speed_;
        if (!ReportPasses(track, *track.now)) return;
    } else {
        track.idle += static_cast<float>(seconds);
    }
    while (!track.waiting.empty()) {
        // How far the start has been passed. With a start of 2 and a time of 2.03, the next
        // animation begins 0.03 seconds in, so no time is lost between them. The start is set by
        // then: SetStart runs whenever an entry becomes the first.
        const double late = (track.now ? track.now->time_ : track.idle) - *track.waiting.front().start;
        if (late < -Instant) break;
        Waiting next = std::move(track.waiting.front());
        track.waiting.erase(track.waiting.begin());
        Begin(track, std::move(next.playing), next.mix);
        track.now->time_ = late * track.now->speed_;
        // After Begin, which sets the mix back to 0.
        track.mixed = static_cast<float>(late);
        SetStart(track);
        if (!ReportPasses(track, *track.now)) return;
    }
    // A pause raises no event. When it is over it is removed, and Current gives nothing for the
    // track.
    const bool pauseIsOver = track.now && !track.now->animation_ && track.now->PassesUntil(track.now->time_);
    if (pauseIsOver) {
        End(track.before);
        End(track.now);
    }
}

// Raises the events for each pass completed since the last report, several in one frame if need
// be. False means that the figure is gone or the track plays something else; the caller must then
// leave the track alone, and after destruction the figure too.
bool Figure::ReportPasses(const Track& track, Playing& playing) {
    if (!playing.animation_) return true;
    const Ref<Figure> self(this);
    const Playing* const now = track.now.get();
    while (playing.passes_ < playing.PassesUntil(playing.time_)) {
        // Counted before the events, so that a listener that leads back here doesn't get the same
        // pass again.
        ++playing.passes_;
        playing.completed(playing);
        if (!self) return false;
        completed(playing);
        if (!self || track.now.get() != now) return false;
    }
    return true;
}

// --- The pose --------------------------------------------------------------------------------------------

void Figure::Pose() {
    Changed();
    if (!figure_) return;
    // Entry 0 is the figure as a whole and part i is at i + 1, so a parent or part of -1 means the
    // figure itself. Everything starts from the rest pose, which is why parts that nothing moves
    // return to it.
    poses_.assign(figure_->parts.size() + 1, {});
    for (size_t i = 0; i < tracks_.size(); ++i) {
        const Track& track = *tracks_[i];
        // The lowest track has nothing below it to fade in from.
        const bool mixes = track.mixed < track.mix && (track.before || i > 0);
        // With 0.05 of a mix of 0.2 seconds gone, the new animation weighs 0.25 and the old one
        // 0.75. The old one goes first, because Apply blends towards its values from what is
        // already there.
        const float weight = mixes ? track.mixed / track.mix : 1;
        if (track.before) Apply(*track.before, 1 - weight, track.now.get());
        if (track.now) Apply(*track.now, weight, nullptr);
    }
    places_.resize(poses_.size());
    const auto place = [](const PartPose& pose, Vec2 joint, float rotation) {
        return Affine::Make(joint + pose.offset, rotation + pose.rotation, pose.scale);
    };
    places_[0] = place(poses_[0], {}, 0);
    // The order has to name parents before their children, whose places are built on theirs.
    for (const int i : figure_->order) {
        const FigureData::Part& part = figure_->parts[i];
        places_[i + 1] = places_[part.parent + 1] * place(poses_[i + 1], part.joint, part.rotation);
    }
    for (size_t i = 0; i < points_.size(); ++i) {
        const FigureData::Part& point = figure_->points[i];
        const Vec2 at = places_[point.parent + 1] * point.joint / SpriteRenderer::PixelsPerUnit;
        if (points_[i] && points_[i]->place.LocalPosition() != at) points_[i]->place.SetLocalPosition(at);
    }
}

// What `over` moves as well isn't faded out: `over` is mixed in on top of it.
void Figure::Apply(const Playing& playing, float weight, const Playing* over) {
    if (!playing.animation_) return;
    const FigureData::Animation& animation = *playing.animation_;
    const float length = animation.length;
    float time = playing.Time();
    // Time within the present pass: 5 in a loop of 2 becomes 1. PassesUntil counts a pass slightly
    // early, which could give a tiny negative time, hence the limit.
    if (playing.loop_ && length > 0) time = std::max(time - length * playing.PassesUntil(time), 0.f);
    for (size_t i = 0; i < animation.tracks.size(); ++i) {
        const MotionTrack& track = animation.tracks[i];
        const int part = animation.parts[i];
        // Say the old animation holds 10, the new one 20 and the rest pose is 0. Halfway, full
        // weight for the old one gives 10 and then 15; with half weight it would be 5 and then
        // 12.5, a dip towards the rest pose.
        const float w = over && over->Moves(part, track.property) ? 1 : weight;
        PartPose& pose = poses_[part + 1];
        const MotionTrack::Value value = track.At(time);
        switch (track.property) {
            using Property = MotionTrack::Property;
            case Property::Position:
                pose.offset = Lerp(pose.offset, {value[0], value[1]}, w);
                break;
            case Property::X:
                pose.offset.x = Lerp(pose.offset.x, value[0], w);
                break;
            case Property::Y:
                pose.offset.y = Lerp(pose.offset.y, value[0], w);
                break;
            case Property::Rotation:
                pose.rotation = Lerp(pose.rotation, value[0], w);
                break;
            case Property::Scale:
                pose.scale = Lerp(pose.scale, {value[0], value[1]}, w);
                break;
            case Property::Alpha:
                pose.color.a = Lerp(pose.color.a, value[0], w);
                break;
            case Property::Color:
                pose.color = Lerp(pose.color, {value[0], value[1], value[2], pose.color.a}, w);
                break;
            case Property::Sprite:
                // Pictures can't be blended, so they change when the weight passes one half. The
                // same goes for Active below.
                if (w > 0.5f) pose.sprite = &track.KeyAt(time).sprite;
                break;
            case Property::Active:
                if (w > 0.5f) pose.shown = track.KeyAt(time).value[0] != 0;
                break;
        }
    }
}

bool Figure::Playing::Moves(int part, MotionTrack::Property property) const {
    if (!animation_) return false;
    for (size_t i = 0; i < animation_->tracks.size(); ++i)
        if (animation_->parts[i] == part && animation_->tracks[i].property == property) return true;
    return false;
}

void Figure::SetFill(Color color, float phase) { SetMaterial({Material::Look::Silhouette, color, phase}); }

// The corners of a part, in the object's units: lower left, upper left, upper right, lower right.
void Figure::Corners(size_t part, const Sprite& sprite, Vec2 (&corners)[4]) const {
    // The pivot is a part of the size: (0.5, 0.5) in a picture of 100 by 40 puts the lower left
    // corner at (-50, -20).
    const Vec2 min = -sprite.pivot * sprite.size, max = min + sprite.size;
    const Vec2 own[4] = {min, {min.x, max.y}, max, {max.x, min.y}};
    for (int i = 0; i < 4; ++i) corners[i] = places_[part + 1] * own[i] / SpriteRenderer::PixelsPerUnit;
}

const Sprite* Figure::SpriteOf(size_t part) const {
    const PartPose& pose = poses_[part + 1];
    // Hiding entry 0 hides the whole figure.
    if (!pose.shown || !poses_[0].shown) return nullptr;
    if (pose.sprite && atlas_)
        for (const SpriteRef& sprite : atlas_->sprites)
            if (sprite->name == *pose.sprite) return sprite.get();
    // Also reached when the atlas lacks the animation's picture: the part then keeps its own.
    return sprites_[part].get();
}

Rect Figure::Bounds() const {
    // Inside out, so that the first corner replaces both. If no part is shown they stay that way,
    // and the result is an empty rectangle.
    Vec2 min{1e9f, 1e9f}, max{-1e9f, -1e9f};
    for (size_t i = 0; i < sprites_.size(); ++i) {
        const Sprite* sprite = SpriteOf(i);
        if (!sprite) continue;
        Vec2 corners[4];
        Corners(i, *sprite, corners);
        for (const Vec2 corner : corners) {
            min = {std::min(min.x, corner.x), std::min(min.y, corner.y)};
            max = {std::max(max.x, corner.x), std::max(max.y, corner.y)};
        }
    }
    return min.x > max.x ? Rect{} : Rect{min.x, min.y, max.x - min.x, max.y - min.y};
}

// Tests the rectangle around the visible parts, so gaps between them count as covered.
bool Figure::Covers(Vec2 world) const { return Bounds().Contains(GetObject().place.WorldToLocal(world)); }

void Figure::Build(Mesh& mesh) {
    // By part number, not in the parent-first order that Pose uses.
    for (size_t i = 0; i < sprites_.size(); ++i) {
        const Sprite* sprite = SpriteOf(i);
        const Color color = GetColor() * poses_[0].color * poses_[i + 1].color;
        if (!sprite || color.a <= 0) continue;
        Vec2 corners[4];
        Corners(i, *sprite, corners);
        const Vec2 texture = sprite->texture->Size();
        const Rect& part = sprite->part;
        const float left = part.x / texture.x, right = part.Right() / texture.x;
        // Texture coordinates run downwards, so the part's smaller y is its upper edge and Top()
        // its lower one.
        const float top = part.y / texture.y, bottom = part.Top() / texture.y;
        mesh.Add(sprite->texture, {{corners[0], color, {left, bottom}},
                                   {corners[1], color, {left, top}},
                                   {corners[2], color, {right, top}},
                                   {corners[3], color, {right, bottom}}});
    }
}

}  // namespace engine
