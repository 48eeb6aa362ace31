#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/objects/Object.h"

// Layout files: scenes, dialogs, pages, cells and widgets as XML. An element is an object, its tag its first
// component (<Object> for none), `component="…"` adds the game's own, made known by Classes::Add (Classes.h).
// <Use layout="common/Stars"/> puts another file's tree in its place, and adds its attributes and children.
// If a component's class derives from that of another one on the same object, it replaces that one.
//
//     <Panel name="CharaIcon" component="CharaIcon" size="120 150" _fadeTime="0.3">
//       <Image name="_portrait" anchor="stretch" margin="6"/>
//       <Text name="_level" anchor="bottom" size="100 24" font="20"/>
//       <Image name="_close" component="Button" anchor="top right" size="48 48" onClick="OnClose"/>
//     </Panel>
//
// Attributes of every object:
//   name, tag, layer (a number), active="false"
//   anchor    center (as without it), left, right, top, bottom, stretch, and pairs: "top left", "stretch top"
//             (as wide as the parent, at its top); or four numbers: min x, min y, max x, max y
//   pivot     two numbers; without it, it goes with the anchor
//   pos       the position, relative to the anchor
//   size      width and height; along a stretched direction, the difference to the parent's
//   margin    along stretched directions: one number, two (left and right, top and bottom), or four (left,
//             bottom, right, top)
//   rotation  degrees; scale: one number or two; z
namespace engine {

class Layout {
public:
    // From content's layouts, by path without extension; paths that begin with "Asset/" may be downloaded
    // ones. <Use> and Instantiate find the same. Read once; none when it is missing or doesn't parse, which
    // is reported with file and line.
    static std::shared_ptr<const Layout> Load(std::string_view path);
    // `name` stands for the file in reports.
    static std::shared_ptr<const Layout> Parse(std::string_view xml, std::string name);
    static bool Exists(std::string_view path);
    static void DropCache();

    // Makes the tree as the last child of `parent` (without one: in the active scene) and wakes it. What is
    // wrong with the file is reported with file, line and name, and left out.
    Object* Instantiate(Object* parent = nullptr) const;
    // The same, left inactive, for callers that set it up first.
    Object* InstantiateInactive(Object* parent = nullptr) const;

    // A fresh copy of what a live object was made from, awake if the object itself is active, named
    // "Name(Clone)" unless a name is given.
    static Object* Clone(Object& original, Object* parent = nullptr, std::string_view name = {});

    const std::string& Name() const { return name_; }

private:
    friend class Scenes;
    void MakeScene(Object& root) const;

    std::string name_;
    std::shared_ptr<const LayoutNode> root_;
};

// Load and Instantiate in one.
Object* Instantiate(std::string_view layout, Object* parent = nullptr);

}  // namespace engine
