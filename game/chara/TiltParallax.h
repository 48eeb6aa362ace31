#pragma once

#include <functional>
#include <map>
#include <vector>

#include "engine/objects/Object.h"

namespace game {

enum class CharaLayer : int32_t { Bg = 0, Chara = 1 };

// Something that moves when the device is tilted.
struct LayerData {
    engine::Ref<engine::Object> Trans;
    engine::Vec2 StartPos;   // where it lies while the device is upright
    engine::Vec2 TargetPos;  // where it is going
    bool IsMove = false;
    bool IsHeld = false;  // the player moves it himself
    float CurrentSpeed = 0, CurrentAccelSpeed = 0;
    float AccelSpeed = 0.36f, SpeedMax = 0;  // pixels a frame
    float MoveLength = 50;                   // its farthest way from its place, in pixels
    float UnitsPerPixel = 1;                 // how many units of StartPos make a pixel
};

// Moves a character and its background by different lengths when the player tilts the device.
class TiltParallax {
public:
    // The function that reads the device's accelerometer, in g. By default the device counts as upright and
    // at rest.
    static std::function<engine::Vec3()>& Accelerometer();

    bool _isMoveX = true, _isMoveY = false;
    float _moveLimitLength = 0;  // in pixels; the layers ignore shorter moves

    void AddLayer(CharaLayer layer, engine::Object& object, float unitsPerPixel = 1);
    LayerData* Layer(CharaLayer layer);
    void Move();  // once per frame

private:
    // How far the device is tilted sideways and backwards, in radians; the average of five frames.
    engine::Vec2 GetCurrentDeviceAngle();

    std::map<CharaLayer, LayerData> _layerDataList;
    std::vector<engine::Vec2> _tmpAccelBufList;
    int bufCounter = 0;
    engine::Vec2 _tmpRate;
};

}  // namespace game
