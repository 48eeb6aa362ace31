/*
 * Reads the text description of a particle emitter into an Emitter. Parse takes the first word of
 * each line, looks up its reader in Words and lets that consume the rest; a mistake ends the
 * reading through Fail. Values are checked against their limits as they are read, and curves over
 * a particle's life are sampled into tables of even steps.
 */
#include "engine/motion/Emitter.h"

#include <algorithm>
#include <map>

#include "engine/assets/AssetFile.h"
#include "engine/base/Format.h"
#include "engine/base/TextLines.h"
#include "engine/motion/Motion.h"

namespace engine {
namespace {

constexpr float Far = 100000, Long = 600;  // pixels, seconds

float Number(TextLines& lines, float min, float max) {
    const float number = lines.Take<float>();
    // Written as a negation so that NaN, for which both comparisons are false, is refused too.
    if (!(number >= min && number <= max))
        lines.Fail(Format("{0} isn't between {1} and {2}", number, min, max));
    return number;
}

// One number, or two.
Emitter::Range Range(TextLines& lines, float min, float max) {
    const float first = Number(lines, min, max);
    const float second = lines.IsAtEnd() ? first : Number(lines, min, max);
    // The order in the text doesn't matter: "300 100" gives the same range as "100 300".
    return {std::min(first, second), std::max(first, second)};
}

// Fills a table from a curve over life. There are Steps + 1 samples, both ends included, so index
// 32 of 64 holds the value at half the life.
template <class Set>
void OverLife(std::string_view property, TextLines& lines, Set set) {
    const MotionTrack track = MotionTrack::Read("", property, lines);
    for (int i = 0; i <= Emitter::Steps; ++i) set(i, track.At(static_cast<float>(i) / Emitter::Steps));
}

void ReadShape(Emitter& emitter, TextLines& lines) {
    const std::string shape = lines.Take<std::string>();
    if (shape == "circle") {
        emitter.shape = Emitter::Shape::Circle;
    } else if (shape == "ring") {
        emitter.shape = Emitter::Shape::Ring;
    } else if (shape == "box") {
        emitter.shape = Emitter::Shape::Box;
    } else {
        lines.Fail("\"" + shape + "\" is no shape");
    }
    // One number serves both directions, as in "circle 20". A box then reads its height over the
    // second: "box 100 40" ends as 100 by 40.
    emitter.area.x = emitter.area.y = Number(lines, 0, Far);
    if (emitter.shape == Emitter::Shape::Box) emitter.area.y = Number(lines, 0, Far);
}

void ReadDuration(Emitter& emitter, TextLines& lines) {
    emitter.duration = Number(lines, 0, Long);
    if (lines.IsAtEnd()) return;
    if (lines.Word() != "loop") lines.Fail("after its seconds a duration may only say \"loop\"");
    emitter.loop = true;
}

void ReadBurst(Emitter& emitter, TextLines& lines) {
    const float time = Number(lines, 0, Long);
    // The count is read as a fraction and cut off, so 24.9 becomes 24.
    const Emitter::Burst burst{time, static_cast<int>(Number(lines, 0, Emitter::Most))};
    // Inserting before the first later burst keeps the list sorted by time, whatever the order of
    // the lines. Bursts at the same time stay in the order of the text.
    const auto later = std::find_if(emitter.bursts.begin(), emitter.bursts.end(),
                                    [&](const Emitter::Burst& other) { return other.time > time; });
    emitter.bursts.insert(later, burst);
}

using Reader = void (*)(Emitter&, TextLines&);
// The reader for each word that can begin a line. Repeated "picture" and "burst" lines add up,
// while a number given again replaces the earlier one. A reader may leave words unread; Parse then
// reports them.
const std::map<std::string_view, Reader> Words{
    {"picture",
     [](Emitter& e, TextLines& lines) {
         while (!lines.IsAtEnd()) e.pictures.emplace_back(lines.Word());
     }},
    {"duration", ReadDuration},
    {"burst", ReadBurst},
    {"rate", [](Emitter& e, TextLines& lines) { e.rate = Number(lines, 0, 10000); }},
    {"life", [](Emitter& e, TextLines& lines) { e.life = Range(lines, 0.001f, Long); }},
    {"from", ReadShape},
    {"direction",
     [](Emitter& e, TextLines& lines) {
         // Naming a direction is what turns off flying away from the middle.
         e.outward = false;
         e.direction = Number(lines, -360, 360);
         e.spread = Number(lines, 0, 180);
     }},
    {"speed", [](Emitter& e, TextLines& lines) { e.speed = Range(lines, -Far, Far); }},
    {"pull",
     [](Emitter& e, TextLines& lines) {
         e.pull.x = Number(lines, -Far, Far);
         e.pull.y = Number(lines, -Far, Far);
     }},
    {"drag", [](Emitter& e, TextLines& lines) { e.drag = Number(lines, 0, 1000); }},
    {"size", [](Emitter& e, TextLines& lines) { e.size = Range(lines, 0, Far); }},
    {"angle", [](Emitter& e, TextLines& lines) { e.angle = Range(lines, -Far, Far); }},
    {"turn", [](Emitter& e, TextLines& lines) { e.turn = Range(lines, -Far, Far); }},
    {"ahead", [](Emitter& e, TextLines&) { e.ahead = true; }},
    {"stays", [](Emitter& e, TextLines&) { e.stays = true; }},
    {"look", [](Emitter& e, TextLines& lines) { e.material = lines.Take<Material>(); }},
    {"scale",
     [](Emitter& e, TextLines& lines) {
         OverLife("scale", lines, [&](int i, const auto& value) { e.scales[i] = value[0]; });
     }},
    {"alpha",
     [](Emitter& e, TextLines& lines) {
         OverLife("alpha", lines, [&](int i, const auto& value) { e.colors[i].a = value[0]; });
     }},
    {"color",
     [](Emitter& e, TextLines& lines) {
         OverLife("color", lines, [&](int i, const auto& value) {
             // Alpha has its own line but shares this table, so it is carried over. That way
             // "alpha" and "color" may come in either order.
             e.colors[i] = {value[0], value[1], value[2], e.colors[i].a};
         });
     }},
};

}  // namespace

Emitter::Emitter() {
    // The array has no initial values of its own. Without a "scale" line, the factor stays 1 for
    // the whole life.
    scales.fill(1);
    colors.fill(Color::White());
}

std::shared_ptr<Emitter> Emitter::Parse(std::string_view text) {
    const auto emitter = std::make_shared<Emitter>();
    TextLines lines(text);
    while (lines.Next()) {
        const std::string_view word = lines.Word();
        const auto reader = Words.find(word);
        // Fail has to leave by its exception here, because the next line uses the iterator.
        if (reader == Words.end()) lines.Fail("\"" + std::string(word) + "\" has no meaning here");
        reader->second(*emitter, lines);
        if (!lines.IsAtEnd()) lines.Fail("there are words left over at its end");
    }
    return emitter;
}

template <>
const AssetType& AssetTypeOf<Emitter>() {
    static const AssetType type{"emitter", {".particles"}, "motion/", [](const AssetFile& file) {
                                    return Ready(Emitter::Parse(file.bytes));
                                }};
    return type;
}

}  // namespace engine
