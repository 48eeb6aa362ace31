#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "engine/assets/Assets.h"
#include "engine/base/Random.h"
#include "engine/graphics/Graphic.h"
#include "engine/motion/Emitter.h"

namespace engine {

// Sparks, smoke, leaves. It begins by itself whenever it is shown, unless the layout says plays="false"; its
// colour tints all of them. Hidden, it loses its particles, and is over. It is sized for the world, where 100
// pixels make a unit; on a canvas it wants scale="100". An effect of several parts, with a length of its own
// and an end to wait for, is an EffectSetting (framework/widget/).
//
//     <Particles emitter="burst/Fire" color="#f60d28"/>
class Particles : public Graphic {
public:
    Particles();

    // By path. What is missing or damaged is reported, and emits nothing.
    void LoadEmitter(std::string_view path);
    void SetEmitter(std::shared_ptr<const Emitter> emitter);

    // From the beginning, together with all particles on objects below this one.
    void Play();
    enum class StopMode { Finish, Clear };  // what becomes of the live ones
    void Stop(StopMode rest = StopMode::Finish);
    // This one alone.
    void PlayAlone();
    void StopAlone(StopMode rest = StopMode::Finish);

    // When it has stopped emitting and the last particle is gone, once for each time that it was played.
    Event<> finished;

    bool IsPlaying() const { return playing_; }  // until `finished`
    int Count() const { return static_cast<int>(particles_.size()); }

    // How long it emits, in seconds.
    float Duration() const { return duration_; }
    void SetDuration(float seconds) { duration_ = seconds; }
    bool IsLooping() const { return loop_; }
    void SetLooping(bool loop) { loop_ = loop; }

    void SetPlaysByItself(bool plays) { playsByItself_ = plays; }
    void OnEnable() override;
    void OnDisable() override;
    void Animate() override;

protected:
    void Build(Mesh& mesh) override;

private:
    struct Particle {
        Vec2 position, velocity;  // pixels
        float age, life, size, angle, turn;
        int picture;
    };
    void Move(float seconds);
    void EmitFor(float seconds);
    void Emit(int count, float ago);
    void Keep(const Affine& was);

    std::shared_ptr<const Emitter> emitter_;
    std::vector<SpriteRef> pictures_;
    std::vector<Particle> particles_;
    EffectRandom random_;
    Affine place_;  // of the last frame
    float duration_ = 0, time_ = 0, due_ = 0;
    size_t nextBurst_ = 0;
    uint64_t playedIn_ = 0;  // frame
    bool loop_ = false, emitting_ = false, playing_ = false, playsByItself_ = true;
};

}  // namespace engine
