/*
 * Turns the text of a figure into parts, points and animations whose names have been resolved to
 * indices. Parse first reads the whole text, keeping parents as names beside their line numbers,
 * and links them afterwards, so a line may refer to a part that comes later. ParentsFirst then
 * finds an order in which poses can be worked out, and each track gets the index of its part.
 * Mistakes found after reading still name the line they came from.
 */
#include "engine/motion/FigureData.h"

#include <algorithm>

#include "engine/assets/AssetFile.h"
#include "engine/base/TextLines.h"

namespace engine {
namespace {

// NAME X,Y [on PARENT] [turned DEGREES] [shows PICTURE]
struct Joint {
    FigureData::Part part;
    std::string parent;
    int line;
};

Joint ReadJoint(TextLines& lines) {
    Joint joint{{}, {}, lines.Line()};
    // The picture starts out as the part's own name; "shows" replaces it below.
    joint.part.name = joint.part.picture = lines.Take<std::string>();
    joint.part.joint = lines.Take<Vec2>();
    for (std::string_view word = lines.Word(); !word.empty(); word = lines.Word()) {
        if (word == "on") {
            joint.parent = lines.Take<std::string>();
        } else if (word == "turned") {
            joint.part.rotation = lines.Take<float>();
        } else if (word == "shows") {
            joint.part.picture = lines.Take<std::string>();
        } else {
            lines.Fail("\"" + std::string(word) + "\" has no meaning here");
        }
    }
    return joint;
}

// Names aren't checked for duplicates: the first part of that name is taken.
int FindPart(const std::vector<FigureData::Part>& parts, std::string_view name, int line) {
    for (size_t i = 0; i < parts.size(); ++i)
        if (parts[i].name == name) return static_cast<int>(i);
    throw TextError(line, "there is no part \"" + std::string(name) + "\"");
}

// Gives each part the parent that its line names.
void Hang(std::vector<FigureData::Part>& hanging, const std::vector<Joint>& joints,
          const std::vector<FigureData::Part>& parts) {
    // For the parts themselves `hanging` and `parts` are the same list. That works because this
    // writes parents while FindPart reads names. Without a parent the index stays -1.
    for (size_t i = 0; i < joints.size(); ++i)
        if (!joints[i].parent.empty()) hanging[i].parent = FindPart(parts, joints[i].parent, joints[i].line);
}

// Goes over the parts until all are placed, taking those whose parent is already there. With cape,
// head on torso, torso (0, 1, 2), the first pass places 0 and 2, the second 1: the order is 0, 2,
// 1.
std::vector<int> ParentsFirst(const std::vector<FigureData::Part>& parts, const std::vector<Joint>& joints) {
    std::vector<int> order;
    std::vector<bool> placed(parts.size());
    while (order.size() < parts.size()) {
        const size_t before = order.size();
        for (size_t i = 0; i < parts.size(); ++i) {
            const int parent = parts[i].parent;
            if (placed[i] || (parent >= 0 && !placed[parent])) continue;
            placed[i] = true;
            order.push_back(static_cast<int>(i));
        }
        // A pass that places nothing would repeat for ever: the parts left over hang in a circle,
        // or on one.
        if (order.size() > before) continue;
        const size_t lost = std::find(placed.begin(), placed.end(), false) - placed.begin();
        throw TextError(joints[lost].line, "\"" + parts[lost].name + "\" hangs on itself");
    }
    return order;
}

}  // namespace

// The pointer leads into `animations`, so it holds while that list is unchanged and the figure
// lives.
const FigureData::Animation* FigureData::Find(std::string_view animation) const {
    const auto found = std::find_if(animations.begin(), animations.end(),
                                    [&](const Animation& entry) { return entry.name == animation; });
    return found == animations.end() ? nullptr : &*found;
}

std::shared_ptr<FigureData> FigureData::Parse(std::string_view text) {
    const auto figure = std::make_shared<FigureData>();
    std::vector<Joint> parts, points;
    // By animation, the line of each track. The lookup at the end uses one index for both lists,
    // so each line given to Read has to stand for one track.
    std::vector<std::vector<int>> trackLines;
    TextLines lines(text);
    while (lines.Next()) {
        const std::string_view first = lines.Word();
        if (first == "part") {
            parts.push_back(ReadJoint(lines));
        } else if (first == "point") {
            points.push_back(ReadJoint(lines));
        } else if (first == "mix") {
            figure->mix = lines.Take<float>();
        } else if (first == "animation") {
            figure->animations.emplace_back(lines);
            // Grows along with `animations`, so that back() belongs to the same animation in both.
            trackLines.emplace_back();
        } else if (figure->animations.empty() || first == "event") {
            lines.Fail("\"" + std::string(first) + "\" has no meaning here");
        } else {
            figure->animations.back().Read(first, lines);
            trackLines.back().push_back(lines.Line());
        }
    }
    if (parts.empty()) lines.Fail("it has no parts");

    for (const Joint& joint : parts) figure->parts.push_back(joint.part);
    // Needs all parts in place, as their names are looked up there. Points are linked to parts
    // too, so a point can't hang on another point.
    Hang(figure->parts, parts, figure->parts);
    for (const Joint& joint : points) figure->points.push_back(joint.part);
    Hang(figure->points, points, figure->parts);
    figure->order = ParentsFirst(figure->parts, parts);
    for (size_t i = 0; i < figure->animations.size(); ++i) {
        Animation& animation = figure->animations[i];
        for (size_t j = 0; j < animation.tracks.size(); ++j) {
            const std::string& target = animation.tracks[j].target;
            animation.parts.push_back(target == "." ? -1 : FindPart(figure->parts, target, trackLines[i][j]));
        }
    }
    return figure;
}

template <>
const AssetType& AssetTypeOf<FigureData>() {
    static const AssetType type{"figure", {".figure"}, "motion/", [](const AssetFile& file) {
                                    return Ready(FigureData::Parse(file.bytes));
                                }};
    return type;
}

}  // namespace engine
