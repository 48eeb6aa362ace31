#pragma once

#include <array>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Assets.h"
#include "engine/Graphic.h"
#include "engine/Random.h"

namespace engine {

// What flies out of an emitter, and how: a text file (motion/NAME.particles). Lengths are pixels, of which
// 100 make a unit; where two numbers stand, each particle gets one between them.
//
//     picture   ui/spark                 # or several: each particle shows one of them
//     duration  0.6                      # seconds; "duration 2 loop" begins again
//     burst     0 24                     # at this time, so many
//     rate      40                       # and so many a second
//     life      0.3 0.6                  # seconds
//     from      circle 20                # or "ring 20", "box 100 40" (width, height); without it, a point
//     direction 90 30                    # degrees and how far off; without it, away from the middle
//     speed     100 300                  # pixels a second
//     pull      0 -500                   # pixels a second, more each second
//     drag      2                        # the part of the speed that is lost in a second
//     size      20 40                    # width; the height follows from the picture
//     angle     0 360                    # degrees
//     turn      -90 90                   # degrees a second
//     ahead                              # the picture's right side points where it flies
//     stays                              # in the world, when the emitter moves on
//     look      additive                 # a material (Material.h)
//     scale     0:1 1:0                  # over its life, from 0 to 1, as in motion files (Motion.h)
//     alpha     0:1 0.6:1 1:0
//     color     0:#ffffff 0.4:#ffc040
struct Emitter {
    struct Range {
        float min = 0, max = 0;
    };
    struct Burst {
        float time = 0;
        int count = 0;
    };
    enum class Shape { Point, Circle, Ring, Box };

    std::vector<std::string> pictures;
    std::vector<Burst> bursts;  // by time
    float duration = 1, rate = 0, drag = 0;
    bool loop = false, outward = true, ahead = false, stays = false;
    Range life{1, 1}, speed, size{20, 20}, angle, turn;
    Shape shape = Shape::Point;
    Vec2 area, pull;
    float direction = 0, spread = 180;
    Material material;
    // Over a life, in even steps.
    static constexpr int Steps = 64;
    std::array<float, Steps + 1> scales;
    std::array<Color, Steps + 1> colors;

    Emitter();
    // A TextError tells what is wrong.
    static std::shared_ptr<Emitter> Parse(std::string_view text);
};

// Sparks, smoke, leaves. It begins by itself whenever it is shown, unless the layout says plays="false"; its
// colour tints all of them. Hidden, it loses its particles.
//
//     <Particles emitter="Burst" color="#f60d28"/>
class Particles : public Graphic {
public:
    Particles();

    // By path. What is missing or damaged is reported, and emits nothing.
    void LoadEmitter(std::string_view path);
    void SetEmitter(std::shared_ptr<const Emitter> emitter);

    // From the beginning, together with all particles on objects below this one.
    void Play();
    enum class Rest { Finish, Clear };  // what becomes of the live ones
    void Stop(Rest rest = Rest::Finish);
    // This one alone.
    void PlayAlone();
    void StopAlone(Rest rest = Rest::Finish);

    // When it has stopped emitting and the last particle is gone, once for each time that it was played.
    Event<> finished;

    bool IsEmitting() const { return emitting_; }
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
    LooseRandom random_;
    Affine place_;  // of the last frame
    float duration_ = 0, time_ = 0, due_ = 0;
    size_t nextBurst_ = 0;
    uint64_t playedIn_ = 0;  // frame
    bool loop_ = false, emitting_ = false, playing_ = false, playsByItself_ = true;
};

}  // namespace engine
