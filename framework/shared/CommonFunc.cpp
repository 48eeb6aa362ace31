/*
 * Helpers without state of their own: random numbers, checks of typed text, texts for amounts and
 * times, and conversions for places on the screen. A message is stripped of white space and then
 * takes the same path as other input, where the length is tested before CheckNGWord is asked.
 * Amounts and times are cut down to whole units, not rounded.
 */
#include "framework/shared/CommonFunc.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Format.h"
#include "engine/base/Random.h"
#include "engine/graphics/Canvas.h"
#include "engine/objects/Object.h"
#include "engine/objects/Place.h"
#include "engine/system/System.h"
#include "framework/shared/CheckNGWord.h"
#include "framework/shared/Constants.h"

using engine::Vec2;

namespace game {

int32_t CommonFunc::RandomInt(int32_t min, int32_t max) { return engine::Random::Range(min, max); }
float CommonFunc::RandomFloat(float min, float max) { return engine::Random::Range(min, max); }

CommonFunc::TextInputState CommonFunc::CheckInputTextState(std::string_view text, bool isName,
                                                           int32_t minLength, int32_t maxLength) {
    // Bytes of UTF-8: a Chinese character mostly takes three, so a limit of 12 holds four of them.
    const auto length = static_cast<int32_t>(text.size());
    if (length < minLength || length > maxLength) return TextInputState::InvalidLength;
    return CheckNGWord::Instance()->IsValid(text, isName).IsContainNgWord ? TextInputState::NgWord
                                                                          : TextInputState::Ok;
}

CommonFunc::TextInputState CommonFunc::CheckInputMessageTextState(std::string_view text, bool isName,
                                                                  int32_t minLength, int32_t maxLength) {
    // IsValid would refuse a message for a single space, so the spaces go first. The limits then
    // apply to what is left, and a message of nothing but spaces is Ok whatever minLength says.
    const std::string trimmed = CheckNGWord::TrimSpace(text);
    return trimmed.empty() ? TextInputState::Ok : CheckInputTextState(trimmed, isName, minLength, maxLength);
}

std::string CommonFunc::GetResourceNumFormat(int32_t num) {
    // 123999 gives "123K". Negative numbers are written in full.
    return num < 100'000 ? std::to_string(num) : std::to_string(num / 1000) + "K";
}

std::string CommonFunc::RemainTimeFormat(int64_t seconds) {
    seconds = std::max<int64_t>(0, seconds);
    // 90061 seconds are 25 hours, 1501 % 60 = 1 minute and 1 second: "25:01:01".
    return engine::Format("{0:00}:{1:00}:{2:00}", seconds / 3600, seconds / 60 % 60, seconds % 60);
}

std::string CommonFunc::SecondToString(float seconds) {
    seconds = std::max(seconds, 0.f);
    const float whole = std::floor(seconds);
    // 7.75 gives "07:75". Cutting off keeps the second part below 100.
    return engine::Format("{0:00}:{1:00}", static_cast<int32_t>(whole),
                          static_cast<int32_t>((seconds - whole) * 100));
}

std::string CommonFunc::SecondToMinute(float seconds) {
    const auto whole = static_cast<int32_t>(std::max(seconds, 0.f));
    // Minutes run on past the hour: 3725 seconds give "62:05".
    return engine::Format("{0:00}:{1:00}", whole / 60, whole % 60);
}

std::string CommonFunc::FormatStaminaTimeStr(int32_t seconds) {
    if (seconds < 1) return {};
    const int32_t minutes = seconds / 60 % 60;
    if (seconds < 3600) return engine::Format("{0:D2}m{1:D2}s", minutes, seconds % 60);
    return engine::Format("{0}h{1:D2}m{2:D2}s", seconds / 3600, minutes, seconds % 60);
}

std::string CommonFunc::FormatStamina(int32_t current, int32_t max) {
    // A value above the maximum counts as full too. Only the first number is coloured.
    return engine::Format(current < max ? "{0}/{1}" : "<color=#33F5C1FF>{0}</color>/{1}", current, max);
}

std::string CommonFunc::FormatSize(float bytes) {
    const float kilobytes = bytes / 1024;
    if (kilobytes < 1024) return engine::Format("{0:0.00}KB", kilobytes);
    const float megabytes = kilobytes / 1024;
    if (megabytes < 1024) return engine::Format("{0:0.00}MB", megabytes);
    return engine::Format("{0:0.00}GB", megabytes / 1024);
}

int32_t CommonFunc::GetAreaId(int32_t areaId) {
    constexpr int32_t Count = Constants::LAST_NORMAL;
    // With 15 backgrounds, area 15 leaves 0 and becomes 15, 16 becomes 1 and 30 becomes 15. An id
    // of 0 stays 0.
    return areaId > 0 && areaId % Count == 0 ? Count : areaId % Count;
}

Vec2 CommonFunc::ConvertUiPosToWorldPos(const engine::Object& object, const engine::Camera& camera) {
    const engine::Canvas* canvas = engine::Canvas::RootOf(object);
    const Vec2 position = object.place.WorldPosition();
    // Goes by way of the screen, which both canvas and camera can convert. Without a canvas the
    // position is taken to be in the world already.
    return canvas ? camera.ScreenToWorld(canvas->WorldToScreen(position)) : position;
}

void CommonFunc::ApplySafeArea(engine::Place& place) {
    const Vec2 screen = engine::System::ScreenSize();
    // Guards the divisions below while the screen has no size.
    if (screen.x <= 0 || screen.y <= 0) return;
    const engine::Rect area = engine::System::SafeArea();
    // Anchors are shares of the screen: with a width of 1000 and a safe area from 50 to 950, 0 and
    // 1 become 0.05 and 0.95, while 0.5 stays. Calling again with the same area changes nothing.
    const auto clamp = [&](Vec2 anchor) {
        return Vec2{std::clamp(anchor.x, area.x / screen.x, area.Right() / screen.x),
                    std::clamp(anchor.y, area.y / screen.y, area.Top() / screen.y)};
    };
    place.SetAnchors(clamp(place.AnchorMin()), clamp(place.AnchorMax()));
}

}  // namespace game
