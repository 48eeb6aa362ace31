#pragma once

#include <cstdint>
#include <string>

namespace engine {
class Object;
class Place;
}  // namespace engine

namespace game {

// Small functions that several rooms share.
class CommonFunc {
public:
    static int32_t RandomInt(int32_t min, int32_t max);  // min up to, not including, max
    static float RandomFloat(float min, float max);      // both ends included

    // 99999 as it is, 123456 as "123K".
    static std::string GetResourceNumFormat(int32_t num);
    // "25:01:01": hours without a limit, minutes, seconds. Never below zero.
    static std::string RemainTimeFormat(int64_t seconds);
    // "12.50MB".
    static std::string FormatSize(float bytes);

    // Which of the 15 backgrounds belongs to an area: from 1 on, and over again.
    static int32_t GetAreaId(int32_t areaId);

    // Keeps the anchors out of notches and rounded corners. For places that stretch over the whole screen.
    static void ApplySafeArea(engine::Place& place);
};

}  // namespace game
