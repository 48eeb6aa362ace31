/*
 * Makes the motion components known to the layout by name, tying attributes to setters, listeners
 * to events and, for the Animator, a method to its function. Events in a motion file name their
 * methods as text, so "Play" is part of what such files may rely on.
 */
#include "engine/graphics/GraphicClass.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Body.h"
#include "engine/motion/Figure.h"
#include "engine/motion/Film.h"
#include "engine/motion/Particles.h"
#include "engine/motion/Timeline.h"
#include "engine/objects/Classes.h"

namespace engine {

void AddMotionClasses() {
    Classes::Add<Animator>("Animator")
        .Attribute("motion", &Animator::LoadMotion)
        .Attribute("play", &Animator::SetFirstState)
        .Attribute("speed", &Animator::SetSpeed)
        .Listen("onFinished", &Animator::finished)
        .Method("Play", &Animator::PlayFromStart);
    Classes::Add<Timeline>("Timeline")
        .Attribute("motion", &Timeline::LoadMotion)
        .Attribute("plays", &Timeline::SetPlaysByItself)
        .Attribute("speed", &Timeline::SetSpeed)
        .Listen("onStopped", &Timeline::stopped);
    // SetEmitter overwrites `loop_` just as it does the duration, so "loop" too has an effect only
    // when it is applied after "emitter".
    AddGraphic<Particles>("Particles")
        .Attribute("emitter", &Particles::LoadEmitter)
        .Attribute("duration", &Particles::SetDuration)  // set after the emitter: replaces its duration
        .Attribute("loop", &Particles::SetLooping)
        .Attribute("plays", &Particles::SetPlaysByItself)
        .Listen("onFinished", &Particles::finished);
    AddGraphic<Figure>("Figure")
        .Attribute("figure", &Figure::LoadFigure)
        .Attribute("parts", &Figure::LoadParts)
        .Attribute("animation", &Figure::SetFirstAnimation)
        .Attribute("speed", &Figure::SetSpeed);
    AddGraphic<FilmPlayer>("FilmPlayer").Attribute("film", &FilmPlayer::LoadFilm);
    Classes::Add<Body>("Body")
        .Attribute("mass", &Body::SetMass)
        .Attribute("drag", &Body::SetDrag)
        .Attribute("radius", &Body::SetRadius);
}

}  // namespace engine
