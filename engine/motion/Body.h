#pragma once

#include "engine/objects/Component.h"
#include "engine/objects/Fields.h"

namespace engine {

// Gives its object a weight and a velocity. Forces change the velocity, and drag lowers it. The object
// neither falls nor turns. With a radius, it stops at up to four bars: active objects with a rectangle.
//
//     <Camera name="Camera" component="Body" drag="2" radius="0.5" bars="Top Left Right Bottom"/>
class Body : public Component {
public:
    Vec2 Velocity() const { return velocity_; }  // world units a second
    void SetVelocity(Vec2 velocity) { velocity_ = velocity; }
    // The force acts during one frame. Heavier bodies need more.
    void AddForce(Vec2 force) { force_ += force; }

    void SetMass(float mass);
    void SetDrag(float drag) { drag_ = drag; }  // deceleration = drag × velocity

    float Radius() const { return radius_; }
    void SetRadius(float radius) { radius_ = radius; }
    // Whether bars stop it.
    void SetSolid(bool solid) { solid_ = solid; }

    void Animate() override;

private:
    void StopAt(const Object& bar, Vec2& position);

    Fields<Object> bars_{this, "bars"};
    Vec2 velocity_, force_;
    float mass_ = 1, drag_ = 0, radius_ = 0;
    bool solid_ = true;
};

}  // namespace engine
