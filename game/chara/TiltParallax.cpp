/*
 * Turns accelerometer readings into small shifts of the registered layers. Each Move takes one
 * reading, derives a goal for each layer from the averaged angles, and brings the layer nearer to
 * it with growing speed. The layers share the angles but keep their own speed, length and scale.
 */
#include "game/chara/TiltParallax.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <numeric>

namespace game {

using engine::Vec2;
using engine::Vec3;

std::function<Vec3()>& TiltParallax::Accelerometer() {
    static std::function<Vec3()> accelerometer = [] { return Vec3{0, -1, 0}; };
    return accelerometer;
}

void TiltParallax::AddLayer(CharaLayer layer, engine::Object& object, float unitsPerPixel) {
    LayerData& data = _layerDataList[layer];
    // Adding a layer again resets its speeds and flags. SpeedMax is then 0, which keeps the layer
    // still until the caller sets it through Layer.
    data = {};
    data.Trans = object;
    data.StartPos = object.place.LocalPosition();
    data.UnitsPerPixel = unitsPerPixel;
}

// The pointer stays valid when other layers are added, since std::map doesn't move its entries.
LayerData* TiltParallax::Layer(CharaLayer layer) {
    const auto found = _layerDataList.find(layer);
    return found == _layerDataList.end() ? nullptr : &found->second;
}

Vec2 TiltParallax::GetCurrentDeviceAngle() {
    constexpr size_t Samples = 5;
    if (_tmpAccelBufList.size() == Samples) _tmpAccelBufList.erase(_tmpAccelBufList.begin());
    const Vec3 g = Accelerometer()();
    const auto angle = [](float part) { return std::asin(std::clamp(part, -1.f, 1.f)); };
    // People hold their phone half upright, so the tilt counts from 45 degrees.
    _tmpAccelBufList.push_back({angle(g.x), angle(g.z) + std::numbers::pi_v<float> / 4});
    // The average is renewed on every fifth call and held in between, so the goals change in
    // steps.
    if (++bufCounter == static_cast<int>(Samples)) {
        bufCounter = 0;
        _tmpRate = std::accumulate(_tmpAccelBufList.begin(), _tmpAccelBufList.end(), Vec2{}) /
                   static_cast<float>(_tmpAccelBufList.size());
    }
    return _tmpRate;
}

void TiltParallax::Move() {
    constexpr float SlowestStart = 0.005f;
    const Vec2 angle = GetCurrentDeviceAngle();
    for (auto& [layer, data] : _layerDataList) {
        if (!data.Trans || data.IsHeld) continue;
        engine::Place& place = data.Trans->place;
        const Vec2 position = place.LocalPosition();
        // A sideways reading of 0.5 g gives an angle of 30 degrees, whose sine is 0.5. With a
        // MoveLength of 50 the goal lies 25 pixels from StartPos.
        const Vec2 offset{_isMoveX ? data.MoveLength * std::sin(angle.x) : 0,
                          _isMoveY ? -data.MoveLength * std::sin(angle.y) : 0};
        const Vec2 goal = data.StartPos + offset * data.UnitsPerPixel;
        const float distance = (goal - position).Length() / data.UnitsPerPixel;
        if (distance > _moveLimitLength) {
            data.IsMove = true;
            data.TargetPos = goal;
            // The farther the goal, the faster the start: 25 pixels away, with a MoveLength of 50,
            // the speed grows by 0.36 * 25 / 50 = 0.18 a frame.
            data.CurrentAccelSpeed =
                std::max(data.AccelSpeed * distance / std::abs(data.MoveLength), SlowestStart);
        }
        if (!data.IsMove) continue;
        data.CurrentSpeed = std::min(data.CurrentSpeed + data.CurrentAccelSpeed, data.SpeedMax);
        const Vec2 way = data.TargetPos - position;
        const float step = data.CurrentSpeed * data.UnitsPerPixel;
        const Vec2 next = way.Length() > 0 ? position + way * (step / way.Length()) : position;
        if ((data.TargetPos - next).Length() < data.CurrentSpeed) {
            data.IsMove = false;
            data.CurrentSpeed = 0;
        }
        place.SetLocalPosition({_isMoveX ? next.x : position.x, _isMoveY ? next.y : position.y});
    }
}

}  // namespace game
