/*
 * Feeds the same bytes to the four parsers for motions, figures, emitters and films, and lets one
 * object play what the first three accept. The engine, the object and its components are made by
 * the first call and serve the later ones, so each call ends by taking its data out of them again.
 */
#include <cstdint>

#include "engine/Engine.h"
#include "engine/base/Log.h"
#include "engine/base/TextLines.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Figure.h"
#include "engine/motion/Film.h"
#include "engine/motion/Particles.h"
#include "engine/objects/Object.h"

using namespace engine;

// A file of any kind of motion is refused with its line, or it can be played.
namespace {

// Only a TextError counts as a refusal and gives null. Any other exception leaves the function and
// ends the run.
template <class T>
std::shared_ptr<T> Read(std::string_view text) {
    try {
        return T::Parse(text);
    } catch (const TextError&) {
        return nullptr;
    }
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    Log::SetEnabled(false);
    static Engine& engine = *new Engine({.headless = true});  // it outlives the statics that it uses
    static Object& object = Object::Make("Moved");
    static auto& animator = object.Add<Animator>();
    static auto& figure = object.Add<Figure>();
    static auto& particles = object.Add<Particles>();
    const std::string_view text(reinterpret_cast<const char*>(data), size);
    if (const auto motion = Read<Motion>(text); motion && !motion->states.empty()) {
        animator.SetMotion(motion);
        animator.Play(motion->states[0].name);
    }
    if (const auto read = Read<FigureData>(text)) {
        figure.SetFigure(read);
        for (const auto& animation : read->animations) figure.Queue(animation.name, true);
    }
    // An emitter that names pictures is parsed but not played.
    if (const auto emitter = Read<Emitter>(text); emitter && emitter->pictures.empty())
        particles.SetEmitter(emitter);
    Read<Film>(text);
    for (int i = 0; i < 4; ++i) engine.Step(0.3);
    animator.SetMotion(nullptr);
    figure.SetFigure(nullptr);
    particles.SetEmitter(nullptr);
    object.SetActive(true);
    object.DestroyChildren();
    return 0;
}
