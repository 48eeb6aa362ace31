#pragma once

#include "engine/Figure.h"
#include "engine/Image.h"
#include "engine/Particles.h"
#include "game/gacha/GachaFlowBase.h"

namespace game {

// The guide waits for a tap, and blows the door a kiss.
class GachaFlowStart : public GachaFlowBase {
public:
    void Play(GachaDraw draw, size_t resultIndex, std::function<void()> onFin) override;

private:
    engine::Routine play();

    engine::Field<engine::Figure> OsvekGo{this, "OsvekGo"};
    engine::Field<engine::Particles> SparkGo{this, "SparkGo"};
};

// The door opens. How it shines tells how rare the best is that comes: the motion has a build-up for four and
// one for five stars, which it jumps over when nobody deserves them.
class GachaFlowDoorOpen : public GachaFlowBase {
public:
    void Play(GachaDraw draw, size_t resultIndex, std::function<void()> onFin) override;
    void onAnimationEventOccured(engine::Object& target, const AnimationEventData& animEventData) override;

private:
    engine::Routine play();
    engine::Routine StopParticles(float time);

    engine::Field<engine::Object> ParticleLv3{this, "ParticleLv3"}, ParticleLv4{this, "ParticleLv4"},
        ParticleLv5{this, "ParticleLv5"}, SpeedLine{this, "SpeedLine"};
    engine::Field<engine::Image> Glory{this, "Glory"};  // in which they come
    bool lv4 = false, lv5 = false;
};

// Somebody steps out, or a piece of equipment floats out.
class GachaFlowResultNormal : public GachaFlowBase {
public:
    void Play(GachaDraw draw, size_t resultIndex, std::function<void()> onFin) override;

protected:
    virtual engine::Routine play();
    bool IsEquipment() const { return Result().Type == Msg::PackObjType_Equipment; }
};

// With four stars.
class GachaFlowResultLv4 : public GachaFlowResultNormal {
protected:
    engine::Routine play() override;
};

// With five: close looks flash by before.
class GachaFlowResultLv5 : public GachaFlowResultNormal {
protected:
    engine::Routine play() override;
};

}  // namespace game
