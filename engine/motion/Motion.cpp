/*
 * Turns the text of motion files into states with tracks and events, and works out a track's value
 * at a given time. Parse walks the lines: "state" appends a MotionState, whose constructor reads
 * the rest of that line, and other lines go to the Read of the last state. One TextLines serves
 * all readers, so words must be taken in the order in which they stand. The readers rely on Fail
 * not returning: the code after it uses what was just tested.
 */
#include "engine/motion/Motion.h"

#include <algorithm>
#include <cmath>

#include "engine/assets/AssetFile.h"
#include "engine/base/TextLines.h"

namespace engine {
namespace {

using Property = MotionTrack::Property;

struct PropertyName {
    std::string_view name;
    Property property;
    // The most that a key may give, not the exact count: scale takes one or two.
    size_t numbers;  // 0: not written in numbers
};
constexpr PropertyName Properties[] = {
    {"pos", Property::Position, 2},      {"x", Property::X, 1},           {"y", Property::Y, 1},
    {"rotation", Property::Rotation, 1}, {"scale", Property::Scale, 2},   {"alpha", Property::Alpha, 1},
    {"color", Property::Color, 0},       {"sprite", Property::Sprite, 0}, {"active", Property::Active, 0},
};

float ReadTime(std::string_view text, const TextLines& lines) {
    float time = 0;
    // Written as a negated range, so that NaN, which fails both comparisons, is refused as well.
    if (!FromText(text, time) || !(time >= 0 && time < 1e6f))
        lines.Fail("\"" + std::string(text) + "\" is no time");
    return time;
}

void ReadValue(const PropertyName& what, std::string_view text, MotionTrack::Key& key,
               const TextLines& lines) {
    bool fits = true;
    if (what.property == Property::Color) {
        Color color;
        fits = FromText(text, color);
        key.value = {color.r, color.g, color.b, color.a};
    } else if (what.property == Property::Sprite) {
        key.sprite = text;
    } else if (what.property == Property::Active) {
        bool active = false;
        fits = FromText(text, active);
        // Stored as 1 or 0; MotionRun::Show compares it with 0.
        key.value[0] = active;
    } else {
        std::vector<float> numbers;
        fits = FromText(text, numbers) && !numbers.empty() && numbers.size() <= what.numbers &&
               std::all_of(numbers.begin(), numbers.end(), [](float n) { return std::isfinite(n); });
        // A single number fills both places: "2" becomes {2, 2}, so a scale stays even, while
        // "1,2" becomes {1, 2}.
        if (fits) key.value = {numbers.front(), numbers.back()};
    }
    if (!fits) lines.Fail("\"" + std::string(text) + "\" is no " + std::string(what.name));
}

// TIME:VALUE or TIME:VALUE:EASE
MotionTrack::Key ReadKey(const PropertyName& what, std::string_view word, const TextLines& lines) {
    const size_t colon = word.find(':');
    if (colon == word.npos) lines.Fail("\"" + std::string(word) + "\" lacks its value, as in 0.5:1");
    MotionTrack::Key key;
    key.time = ReadTime(word.substr(0, colon), lines);
    std::string_view value = word.substr(colon + 1);
    // "0.25:1:OutBack" has left "1:OutBack" here, which splits into the value 1 and the ease
    // OutBack. A sprite's path therefore can't contain a colon: what follows it would be read as
    // an ease.
    if (const size_t second = value.find(':'); second != value.npos) {
        const std::string_view ease = value.substr(second + 1);
        if (!FromText(ease, key.ease)) lines.Fail("there is no ease \"" + std::string(ease) + "\"");
        value = value.substr(0, second);
    }
    ReadValue(what, value, key, lines);
    return key;
}

}  // namespace

MotionTrack MotionTrack::Read(std::string_view target, std::string_view property, TextLines& lines) {
    const auto* what = std::find_if(std::begin(Properties), std::end(Properties),
                                    [&](const PropertyName& entry) { return entry.name == property; });
    if (what == std::end(Properties))
        lines.Fail("\"" + std::string(property) + "\" is nothing that can move");
    MotionTrack track{std::string(target), what->property, {}};
    for (std::string_view word = lines.Word(); !word.empty(); word = lines.Word()) {
        Key key = ReadKey(*what, word, lines);
        // Equal times are refused too. KeyAt searches by this order, and At divides by the
        // distance between two neighbours, which is thus never zero.
        if (!track.keys.empty() && key.time <= track.keys.back().time)
            lines.Fail("the times of its keys don't ascend");
        track.keys.push_back(std::move(key));
    }
    // KeyAt and At use the first and last key without asking whether there is one.
    if (track.keys.empty()) lines.Fail("it has no keys");
    return track;
}

// Searches for the first key later than `time` and steps back by one. With keys at 0 and 0.25, the
// time 0.25 already gives the second. The result refers into `keys`: At reaches the next key from
// it, and MotionRun::Show its index.
const MotionTrack::Key& MotionTrack::KeyAt(float time) const {
    const auto next = std::upper_bound(keys.begin(), keys.end(), time,
                                       [](float wanted, const Key& key) { return wanted < key.time; });
    return next == keys.begin() ? *next : *std::prev(next);
}

MotionTrack::Value MotionTrack::At(float time) const {
    const Key& from = KeyAt(time);
    // The second test is for times before the first key, which KeyAt answers with that key. Beyond
    // this line there is a next key.
    if (&from == &keys.back() || time <= from.time) return from.value;
    const Key& to = *(&from + 1);
    // With keys 0:0 and 0.5:8, the time 0.25 hands 0.5 to the ease of the second key. The result
    // isn't clamped, so an ease that goes beyond 1 overshoots the value.
    const float part = EaseValue(to.ease, (time - from.time) / (to.time - from.time));
    Value value;
    for (size_t i = 0; i < value.size(); ++i) value[i] = from.value[i] + (to.value[i] - from.value[i]) * part;
    return value;
}

MotionState::MotionState(TextLines& lines) : name(lines.Word()) {
    if (name.empty()) lines.Fail("a name is missing");
    for (std::string_view word = lines.Word(); !word.empty(); word = lines.Word()) {
        if (word == "loop") {
            loop = true;
        } else if (word == "length") {
            // A lower bound only: Read raises it for later keys and events, so "length 2" with a
            // key at 3 lasts 3 seconds.
            length = ReadTime(lines.Word(), lines);
        } else {
            lines.Fail("\"" + std::string(word) + "\" is neither loop nor length");
        }
    }
}

void MotionState::Read(std::string_view first, TextLines& lines) {
    if (first == "event") {
        MotionEvent event{ReadTime(lines.Word(), lines), {}, {}};
        const std::string_view call = lines.RestOfLine();
        if (call.empty()) lines.Fail("the event calls nothing");
        // Only the first colon divides; further ones belong to the argument. Without a colon the
        // whole rest is the method.
        const size_t colon = call.find(':');
        event.method = call.substr(0, colon);
        if (colon != call.npos) event.argument = call.substr(colon + 1);
        length = std::max(length, event.time);
        // Goes in before the first later event, so events of the same time keep their order in the
        // file. MotionRun walks the list with a single index and needs it sorted.
        const auto later = std::find_if(events.begin(), events.end(),
                                        [&](const MotionEvent& other) { return other.time > event.time; });
        events.insert(later, std::move(event));
        return;
    }
    MotionTrack track = MotionTrack::Read(first, lines.Word(), lines);
    length = std::max(length, track.keys.back().time);
    tracks.push_back(std::move(track));
}

// Of several states with the same name the first is found. The pointer leads into `states`, so it
// holds only while the motion lives and that vector isn't changed.
const MotionState* Motion::Find(std::string_view state) const {
    const auto found = std::find_if(states.begin(), states.end(),
                                    [&](const MotionState& entry) { return entry.name == state; });
    return found == states.end() ? nullptr : &*found;
}

std::shared_ptr<Motion> Motion::Parse(std::string_view text) {
    const auto motion = std::make_shared<Motion>();
    TextLines lines(text);
    while (lines.Next()) {
        const std::string_view first = lines.Word();
        if (first == "state") {
            motion->states.emplace_back(lines);
        } else if (motion->states.empty()) {
            lines.Fail("it doesn't begin with a state");
        } else {
            motion->states.back().Read(first, lines);
        }
    }
    return motion;
}

template <>
const AssetType& AssetTypeOf<Motion>() {
    static const AssetType type{"motion", {".motion"}, "motion/", [](const AssetFile& file) {
                                    return Ready(Motion::Parse(file.bytes));
                                }};
    return type;
}

}  // namespace engine
