/*
 * Simulates the particles of an emitter and builds their quads. PlayAlone resets the clock of the
 * emission; from then on Animate moves the live particles and afterwards emits new ones, until
 * neither emission nor particles are left and `finished` is raised. New particles arrive already
 * aged to the present, which is why they come after the move. Positions and speeds are in pixels
 * relative to the object, and Build converts them to units.
 */
#include "engine/motion/Particles.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Clock.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/objects/Object.h"
#include "engine/render/Sprite.h"
#include "engine/render/Texture.h"

namespace engine {
namespace {

constexpr float Shortest = 0.001f;  // seconds; shorter emitters don't loop

Vec2 Direction(float degrees) {
    const float radians = degrees * DegreesToRadians;
    return {std::cos(radians), std::sin(radians)};
}

}  // namespace

Particles::Particles() {
    SetRaycastTarget(false);
    static uint32_t made = 0;
    // Gives each instance a different seed, so that effects that start together don't look the
    // same. The factor is odd, so the product, cut to 32 bits, doesn't repeat before the counter
    // itself does.
    random_ = EffectRandom(++made * 2654435761u);
}

void Particles::LoadEmitter(std::string_view path) { SetEmitter(Assets::Load<Emitter>(path)); }

void Particles::SetEmitter(std::shared_ptr<const Emitter> emitter) {
    // The old particles must go: their picture indexes belong to the old list.
    StopAlone(StopMode::Clear);
    emitter_ = std::move(emitter);
    pictures_.clear();
    // A playing one without an emitter isn't over yet: the next Animate ends it and raises
    // `finished`.
    if (!emitter_) return;
    for (const std::string& picture : emitter_->pictures) pictures_.push_back(LoadSprite(picture));
    // Emit picks from this list and Build walks it, so it needs an entry even without pictures.
    if (pictures_.empty()) pictures_.push_back(nullptr);  // plain squares
    duration_ = emitter_->duration;
    loop_ = emitter_->loop;
    if (emitter_->material.look != Material::Look::Normal) SetMaterial(emitter_->material);
    if (IsRunning() && playsByItself_) PlayAlone();
}

void Particles::PlayAlone() {
    emitting_ = playing_ = true;
    // Lets Animate take 0 seconds in this same frame, whose delta lies before the beginning.
    playedIn_ = Clock::Frame();
    time_ = due_ = 0;
    nextBurst_ = 0;
    // Otherwise the first Animate would take the way from an older place for a movement, and Keep
    // would shift particles by it.
    place_ = GetObject().place.ToWorld();
}

void Particles::StopAlone(StopMode rest) {
    emitting_ = false;
    // Live particles stay with Finish. In either case `playing_` remains set, so that Animate can
    // still report the end.
    if (rest == StopMode::Finish || particles_.empty()) return;
    particles_.clear();
    Changed();
}

void Particles::Play() {
    for (Particles* particles : GetObject().GetAllBelow<Particles>()) particles->PlayAlone();
}

void Particles::Stop(StopMode rest) {
    for (Particles* particles : GetObject().GetAllBelow<Particles>()) particles->StopAlone(rest);
}

void Particles::OnEnable() {
    if (playsByItself_) PlayAlone();
}

void Particles::OnDisable() {
    StopAlone(StopMode::Clear);
    // Nothing is reported when the object is being destroyed.
    for (const Object* object = &GetObject(); object; object = object->Parent())
        if (object->IsDestroyed()) return;
    // Cleared before the call, so that a listener that plays it again isn't overruled.
    if (std::exchange(playing_, false)) finished();
}

void Particles::Animate() {
    if (!playing_) return;
    if (emitter_) {
        const Affine was = std::exchange(place_, GetObject().place.ToWorld());
        // Keep compares the old place with `place_`, which must hold the new one by now.
        if (emitter_->stays && !(was == place_)) Keep(was);
        const float seconds = playedIn_ == Clock::Frame() ? 0 : Clock::Delta();
        Move(seconds);
        if (emitting_) EmitFor(seconds);
        if (!particles_.empty()) Changed();
    } else {
        emitting_ = false;
    }
    if (emitting_ || !particles_.empty()) return;
    // The listener may play this again or destroy it, so the state is settled first and nothing
    // follows the call.
    playing_ = false;
    Changed();
    finished();
}

void Particles::Move(float seconds) {
    const Emitter& emitter = *emitter_;
    // Held at 0, since a drag of 4 over 0.5 seconds would give -1 and turn the particles round.
    const float kept = std::max(1 - emitter.drag * seconds, 0.f);
    const Vec2 pull = emitter.pull * seconds;
    size_t left = 0;
    for (const Particle& particle : particles_) {
        // The expired are left out while the others close up towards the front, in their order.
        // `left` never overtakes the particle being read, so none is overwritten unread.
        if (particle.age + seconds >= particle.life) continue;
        Particle& moved = particles_[left++] = particle;
        moved.age += seconds;
        moved.velocity = moved.velocity * kept + pull;
        moved.position += moved.velocity * seconds;
        moved.angle += moved.turn * seconds;
    }
    particles_.resize(left);
}

void Particles::EmitFor(float seconds) {
    const Emitter& emitter = *emitter_;
    // With a duration of 1, a loop at 0.9 and a step of 0.3, `until` is 1.2: the first round
    // covers 0.9 to 1, the second 0 to 0.2.
    float until = time_ + seconds;
    for (;;) {
        const float end = std::min(until, duration_);
        due_ += emitter.rate * (end - time_);
        // The fraction is carried over between frames. A rate of 10 over 0.25 seconds makes 2.5
        // due: one particle 0.15 seconds old, one 0.05, and 0.5 is left. The limit just below 1
        // forgives rounding. At rate 0 nothing falls due, so nothing is divided by it.
        for (; due_ >= 0.999f; due_ -= 1) Emit(1, (due_ - 1) / emitter.rate + until - end);
        // Expects the bursts in order of time, as it waits at the first one still ahead. One at 0
        // goes off even in a step of 0 seconds.
        for (; nextBurst_ < emitter.bursts.size() && emitter.bursts[nextBurst_].time <= end; ++nextBurst_)
            Emit(emitter.bursts[nextBurst_].count, until - emitter.bursts[nextBurst_].time);
        time_ = end;
        if (until < duration_) return;
        // A duration of 0 would never use up `until`, and the loop wouldn't end.
        if (!loop_ || duration_ < Shortest) break;
        until -= duration_;
        time_ = 0;
        nextBurst_ = 0;
    }
    emitting_ = false;
}

// Makes particles as they would be if they had begun `ago` seconds before now. So a stream is even however
// long the frames are.
void Particles::Emit(int count, float ago) {
    const Emitter& emitter = *emitter_;
    const auto pick = [&](Emitter::Range range) { return random_.Range(range.min, range.max); };
    // What exceeds the limit is dropped, not made up for later.
    for (; count > 0 && particles_.size() < Emitter::Most; --count) {
        Particle particle{};
        Vec2 outward = Direction(random_.Range(0, 360));
        switch (emitter.shape) {
            case Emitter::Shape::Point:
                break;
            case Emitter::Shape::Circle:
                // The root spreads them evenly over the area: a quarter of them falls within half
                // the radius, which is a quarter of the disc.
                particle.position = outward * (emitter.area.x * std::sqrt(random_.Value()));
                break;
            case Emitter::Shape::Ring:
                particle.position = outward * emitter.area.x;
                break;
            case Emitter::Shape::Box:
                particle.position = emitter.area * Vec2{random_.Value() - 0.5f, random_.Value() - 0.5f};
                // Right in the middle there is no way outward, so the random direction stays.
                if (const float way = particle.position.Length(); way > 0) outward = particle.position / way;
                break;
        }
        const float turned = random_.Range(-emitter.spread, emitter.spread);
        const Vec2 direction = emitter.outward ? outward : Direction(emitter.direction + turned);
        particle.velocity = direction * pick(emitter.speed);
        particle.position += particle.velocity * ago;
        particle.age = ago;
        particle.life = pick(emitter.life);
        particle.size = pick(emitter.size);
        particle.angle = pick(emitter.angle);
        particle.turn = pick(emitter.turn);
        particle.picture = static_cast<int>(random_.Value() * pictures_.size());
        // In a long frame a short life may be over already. Like the test in Move, this keeps the
        // age below the life, on which Build relies.
        if (particle.age < particle.life) particles_.push_back(particle);
    }
}

// Leaves the particles in the world where they were, after the emitter has moved.
void Particles::Keep(const Affine& was) {
    constexpr float Unit = SpriteRenderer::PixelsPerUnit;
    // Leads from the old local space through the world into the new one. If the emitter moves one
    // unit to the right, a particle at x 30 comes to -70, at 100 pixels a unit.
    const Affine change = place_.Inverse() * was;
    for (Particle& particle : particles_) {
        particle.position = change * (particle.position / Unit) * Unit;
        const Vec2 v = particle.velocity;
        // Only the turning and scaling part applies; the shift would wrongly add speed.
        particle.velocity = {change.a * v.x + change.c * v.y, change.b * v.x + change.d * v.y};
    }
}

void Particles::Build(Mesh& mesh) {
    if (!emitter_) return;
    constexpr float Unit = 1 / SpriteRenderer::PixelsPerUnit;
    const Emitter& emitter = *emitter_;
    // Quads of one picture stay together, so that they are drawn in one go.
    for (size_t picture = 0; picture < pictures_.size(); ++picture) {
        const Sprite* sprite = pictures_[picture].get();
        Vec2 uvMin, uvMax{1, 1}, shape{1, 1};
        std::shared_ptr<const Texture> texture;
        if (sprite) {
            texture = sprite->texture;
            const Vec2 size = texture->Size();
            uvMin = {sprite->part.x / size.x, sprite->part.y / size.y};
            uvMax = {sprite->part.Right() / size.x, sprite->part.Top() / size.y};
            // The particle's size is its width, and the height follows the sprite: 50 by 100 gives
            // 2.
            shape.y = sprite->size.y / sprite->size.x;
        }
        for (const Particle& particle : particles_) {
            if (particle.picture != static_cast<int>(picture)) continue;
            const int step = static_cast<int>(particle.age / particle.life * Emitter::Steps);
            const Color32 color = GetColor() * emitter.colors[step];
            const float half = particle.size * emitter.scales[step] * Unit / 2;
            if (color.a == 0 || half <= 0) continue;
            Vec2 right{half, 0};
            if (emitter.ahead) {
                const float speed = particle.velocity.Length();
                if (speed > 0) right = particle.velocity * (half / speed);
            } else if (particle.angle != 0) {
                right = Direction(particle.angle) * half;
            }
            // `right` is half the width as a vector, and `up` is the same turned by 90 degrees and
            // stretched: (3, 4) gives (-4, 3) for a square.
            const Vec2 up{-right.y * shape.y, right.x * shape.y}, middle = particle.position * Unit;
            mesh.Add(texture, {{middle - right - up, color, {uvMin.x, uvMax.y}},
                               {middle - right + up, color, uvMin},
                               {middle + right + up, color, {uvMax.x, uvMin.y}},
                               {middle + right - up, color, uvMax}});
        }
    }
}

}  // namespace engine
