#pragma once

#include "engine/graphics/Image.h"
#include "engine/motion/Figure.h"
#include "engine/motion/Particles.h"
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

// The door opens. The colour of the light shows the highest rarity among the results. The motion has a part
// for four stars and one for five. A JUMP event at the beginning of each part skips that part if no result is
// that rare.
class GachaFlowDoorOpen : public GachaFlowBase {
public:
    void Play(GachaDraw draw, size_t resultIndex, std::function<void()> onFin) override;
    void onAnimationEventOccured(engine::Object& target, const AnimationEventData& animEventData) override;

private:
    engine::Routine play();
    engine::Routine StopParticles(float time);

    engine::Field<engine::Object> ParticleLv3{this, "ParticleLv3"}, ParticleLv4{this, "ParticleLv4"},
        ParticleLv5{this, "ParticleLv5"}, SpeedLine{this, "SpeedLine"};
    engine::Field<engine::Image> Glory{this, "Glory"};  // the light behind the door
    bool lv4 = false, lv5 = false;
};

// A hero steps out of the door, or a piece of equipment floats out. For up to three stars.
class GachaFlowResultNormal : public GachaFlowBase {
public:
    void Play(GachaDraw draw, size_t resultIndex, std::function<void()> onFin) override;

protected:
    virtual engine::Routine play();
    bool IsEquipment() const { return Result().Type == Msg::PackObjType_Equipment; }
};

// The stage for results with four stars.
class GachaFlowResultLv4 : public GachaFlowResultNormal {
protected:
    engine::Routine play() override;
};

// The stage for results with five stars, which begins with some close-ups.
class GachaFlowResultLv5 : public GachaFlowResultNormal {
protected:
    engine::Routine play() override;
};

}  // namespace game
