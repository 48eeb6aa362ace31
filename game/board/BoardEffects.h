#pragma once

#include <functional>
#include <string_view>

#include "engine/base/Math.h"
#include "framework/shared/ZibuAttribute.h"

namespace game {

class EffectSetting;

// The effects that the board starts. The battle's effect player implements them, as a component of the same
// object. Places are those of the world. A time scale stretches an effect (0.5: twice as fast); 0 or less
// leaves it as it is.
class BoardEffects {
public:
    virtual ~BoardEffects() = default;

    // An erased piece, and the link from one to the next in a direction (0 … 5, clockwise from straight up).
    virtual void BeginMatchEffect(engine::Vec2 at, ZibuAttribute attribute, float timeScale) = 0;
    virtual void BeginLinkEffect(engine::Vec2 at, ZibuAttribute attribute, int32_t direction,
                                 float timeScale) = 0;
    virtual void BeginFeverClearEffect(engine::Vec2 at, ZibuAttribute attribute, float timeScale) = 0;

    // Special pieces that go off. hiScale and loScale are the lengths of a blast's flares up and down; below
    // 0 there is no flare.
    virtual void BeginBombEffect(engine::Vec2 at, float timeScale) = 0;
    virtual void BeginXBombEffect(engine::Vec2 at, float timeScale) = 0;
    virtual void BeginHyperBombEffect(engine::Vec2 at, float timeScale) = 0;
    virtual void BeginHyperBlastEffect(engine::Vec2 at, float timeScale) = 0;
    virtual void BeginBlastEffect(engine::Vec2 at, ZibuAttribute attribute, int32_t direction, float hiScale,
                                  float loScale, float timeScale) = 0;

    // The trail of a flying piece, which runs until the caller stops it. None for attributes without a trail.
    virtual EffectSetting* BeginTrailEffect(ZibuAttribute attribute, engine::Vec2 at) = 0;
    // Any effect, by its path below "Asset/Vfx/Particle/". None when there is no such effect; `onComplete`
    // is called in any case.
    virtual EffectSetting* BeginEffect(std::string_view name, engine::Vec2 at,
                                       std::function<void()> onComplete = {}, float timeScale = -1) = 0;
    virtual void StopFeverFrameEffect() = 0;
};

}  // namespace game
