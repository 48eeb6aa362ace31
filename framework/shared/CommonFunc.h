#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace engine {
class Camera;
class Object;
class Place;
struct Vec2;
}  // namespace engine

namespace game {

// Small functions that several parts share.
class CommonFunc {
public:
    static int32_t RandomInt(int32_t min, int32_t max);  // min up to, not including, max
    static float RandomFloat(float min, float max);      // both ends included

    // Whether others may read what the player has typed (CheckNGWord.h). Its length counts in bytes.
    enum class TextInputState : int32_t { Ok = 0, InvalidLength = 1, NgWord = 2 };
    static TextInputState CheckInputTextState(std::string_view text, bool isName, int32_t minLength,
                                              int32_t maxLength);
    // The same for messages, which may hold white space.
    static TextInputState CheckInputMessageTextState(std::string_view text, bool isName, int32_t minLength,
                                                     int32_t maxLength);

    // 99999 as it is, 123456 as "123K".
    static std::string GetResourceNumFormat(int32_t num);
    // "25:01:01": hours without a limit, minutes, seconds. Never below zero.
    static std::string RemainTimeFormat(int64_t seconds);
    // "12:34": whole seconds and hundredths.
    static std::string SecondToString(float seconds);
    // "02:05": minutes and seconds.
    static std::string SecondToMinute(float seconds);
    // "1h02m05s", "00m59s", and nothing when no time is left.
    static std::string FormatStaminaTimeStr(int32_t seconds);
    // "9/10", coloured once it is full.
    static std::string FormatStamina(int32_t current, int32_t max);
    // "12.50MB".
    static std::string FormatSize(float bytes);

    // Which of the 15 backgrounds belongs to an area: from 1 on, and over again.
    static int32_t GetAreaId(int32_t areaId);

    // The place in a camera's world where an object of a canvas is seen.
    static engine::Vec2 ConvertUiPosToWorldPos(const engine::Object& object, const engine::Camera& camera);
    // Keeps the anchors out of notches and rounded corners. For places that stretch over the whole screen.
    static void ApplySafeArea(engine::Place& place);
};

}  // namespace game
