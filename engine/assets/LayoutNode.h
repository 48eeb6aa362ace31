#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Log.h"
#include "engine/base/Math.h"
#include "engine/objects/Classes.h"

// How layout files are read. Only the engine's own sources look in here.
namespace engine {

// One element of a layout file, read as far as that can be done before there is an object.
struct LayoutNode {
    struct Attribute {
        std::string name, text;
        mutable bool reported = false;
    };
    struct Listener {
        int component;
        const ClassInfo::EventEntry* event;
        std::string method, argument;
    };

    std::string where;  // file and line, for reports
    std::string name, tag;
    int layer = -1;  // -1: the parent's
    bool active = true;
    Vec2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f}, pivot{0.5f, 0.5f}, position, sizeDelta, scale{1, 1};
    float rotation = 0, z = 0;

    std::vector<const ClassInfo*> classes;
    std::vector<std::pair<int, ClassInfo::Setter>> setters;  // by component
    std::vector<Listener> listeners;
    std::vector<Attribute> ofFields;  // for the fields and settings of the game's components
    std::vector<std::shared_ptr<const LayoutNode>> children;

    void Report(std::string_view what) const { Log::Error("{0}: {1}", where, what); }
};

// Reads a layout with all that it uses. `name` is the file's: it stands in reports, and names the tree where
// the layout doesn't. None, with a log line, when it can't be read.
std::shared_ptr<const LayoutNode> ReadLayout(std::string_view xml, const std::string& name);

// Where a layout lies among the resources.
std::string LayoutFile(std::string_view layout);

}  // namespace engine
