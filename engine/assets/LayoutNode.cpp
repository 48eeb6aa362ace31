/*
 * Turns the XML of a layout into a tree of LayoutNode. ReadLayout parses the text and hands the
 * root to a Reader, which calls itself for child elements. At a Use element it reads the other
 * file and puts that file's root at the end of a chain of parts; once the chain ends in another
 * element, its parts become one node, with classes first, then attributes, then children. A bad
 * attribute is logged and the rest still read, while a Use that can't be followed gives null.
 */
#include "engine/assets/LayoutNode.h"

#include <algorithm>
#include <pugixml.hpp>

#include "engine/assets/Assets.h"
#include "engine/assets/Layout.h"

namespace engine {
namespace {

// The user pointers lead from the innermost file out to the one given to ReadLayout, whose user is
// null. The text is only viewed, so it must outlive the File.
struct File {
    std::string name;
    std::string_view text;
    const File* user = nullptr;  // the file whose <Use> includes this one

    // Counts the line breaks before the offset: with one of them before it, the line is 2. An
    // offset beyond the end counts as the end.
    int LineAt(ptrdiff_t offset) const {
        return 1 + static_cast<int>(std::count(
                       text.begin(), text.begin() + std::min<ptrdiff_t>(offset, text.size()), '\n'));
    }
};

// "top left", "stretch", "stretch top", or four numbers.
bool ReadAnchor(std::string_view text, Vec2& min, Vec2& max) {
    std::vector<float> numbers;
    if (FromText(text, numbers) && numbers.size() == 4) {
        min = {numbers[0], numbers[1]};
        max = {numbers[2], numbers[3]};
        return true;
    }
    // Anchors run from 0 at the left and bottom to 1 at the right and top; a direction that no
    // word mentions stays in the middle.
    min = max = {0.5f, 0.5f};
    bool stretch = false, horizontal = false, vertical = false;
    for (std::string_view word = NextWord(text); !word.empty(); word = NextWord(text)) {
        if (word == "left" || word == "right") {
            min.x = max.x = word == "left" ? 0 : 1;
            horizontal = true;
        } else if (word == "bottom" || word == "top") {
            min.y = max.y = word == "bottom" ? 0 : 1;
            vertical = true;
        } else if (word == "stretch") {
            stretch = true;
        } else if (word != "center") {
            return false;
        }
    }
    // Done after the loop, so that the words may come in any order. "stretch top" gives min 0,1
    // and max 1,1: the full width along the upper edge.
    if (stretch && !horizontal) min.x = 0, max.x = 1;
    if (stretch && !vertical) min.y = 0, max.y = 1;
    return true;
}

// Attributes that every object has, each for one member of LayoutNode. `read` returns false when the text
// doesn't fit.
struct ObjectAttribute {
    std::string_view name;
    bool (*read)(std::string_view text, LayoutNode& node);
};
// The member is a template argument, so the lambda captures nothing and converts to the plain
// function pointer that the table holds.
template <auto Member>
constexpr bool (*Into)(std::string_view, LayoutNode&) =
    [](std::string_view text, LayoutNode& node) { return FromText(text, node.*Member); };
// Names missing here go to the components in AddToClass, except anchor, margin and component,
// which have code of their own.
constexpr ObjectAttribute OfObject[] = {
    {"name", Into<&LayoutNode::name>},         {"tag", Into<&LayoutNode::tag>},
    {"layer", Into<&LayoutNode::layer>},       {"active", Into<&LayoutNode::active>},
    {"pivot", Into<&LayoutNode::pivot>},       {"pos", Into<&LayoutNode::position>},
    {"size", Into<&LayoutNode::sizeDelta>},    {"scale", Into<&LayoutNode::scale>},
    {"rotation", Into<&LayoutNode::rotation>}, {"z", Into<&LayoutNode::z>},
};

// Makes one node from an element, or from a chain of <Use> elements and what the last of them uses. Each adds
// its attributes and children to those of the next one.
class Reader {
public:
    std::shared_ptr<LayoutNode> Read(const File& file, const pugi::xml_node& element) {
        return Read(std::vector<Part>{{&file, element}});
    }

private:
    // The element is a handle into a pugi document. That document and the file must live until the
    // node is finished; ReadUsed keeps both on its stack during the call.
    struct Part {
        const File* file;
        pugi::xml_node element;
        std::string Where() const {
            return Format("{0}:{1}", file->name, file->LineAt(element.offset_debug()));
        }
    };
    struct Attribute {
        std::string name, text;
        size_t part;  // index of the Part that it comes from
    };

    // `parts` begins with the outermost <Use>.
    std::shared_ptr<LayoutNode> Read(std::vector<Part> parts) {
        const pugi::xml_node element = parts.back().element;
        if (element.name() == std::string_view("Use")) return ReadUsed(std::move(parts));
        auto node = std::make_shared<LayoutNode>();
        // Set before the first call that may report, since Report prints it. For a used layout it
        // lists the whole chain, such as "layouts/a.xml:4, layouts/b.xml:1".
        for (const Part& part : parts) node->where += (node->where.empty() ? "" : ", ") + part.Where();
        node->name = parts.size() == 1 ? element.name() : LastOf(parts.front().element);
        const std::vector<Attribute> attributes = Merge(parts);
        // Classes must be complete before the attributes, which are matched against them and
        // stored with indices into that list.
        AddClasses(*node, element.name(), attributes);
        ReadAttributes(*node, attributes);
        // Runs from the used layout outwards, so children written inside a Use come after those of
        // the layout. Each child is read with the file that it stands in, which keeps its line
        // numbers right. One that gives null is left out, and its siblings stay.
        for (size_t i = parts.size(); i-- > 0;) {
            for (const auto& child : parts[i].element.children()) {
                if (child.type() != pugi::node_element) continue;
                if (auto made = Read(*parts[i].file, child)) node->children.push_back(std::move(made));
            }
        }
        return node;
    }

    // The attributes of the outermost <Use> win, except that the components of all are added up.
    static std::vector<Attribute> Merge(const std::vector<Part>& parts) {
        std::vector<Attribute> attributes;
        // Goes outwards too, so a name that is already known gets the outer value but keeps its
        // place in the list. If the layout has tag="a" and its Use tag="b", one entry remains,
        // with "b" and part 0.
        for (size_t i = parts.size(); i-- > 0;) {
            for (const auto& attribute : parts[i].element.attributes()) {
                const std::string name = attribute.name();
                // On a Use, layout only says what to read. On the last part it is an attribute
                // like others.
                if (i + 1 < parts.size() && name == "layout") continue;
                const auto known = std::ranges::find(attributes, name, &Attribute::name);
                if (known == attributes.end()) {
                    attributes.push_back({name, attribute.value(), i});
                } else if (name == "component") {
                    known->text += std::string(" ") + attribute.value();
                } else {
                    *known = {name, attribute.value(), i};
                }
            }
        }
        return attributes;
    }
    static const Attribute* Find(const std::vector<Attribute>& attributes, std::string_view name) {
        const auto found = std::ranges::find(attributes, name, &Attribute::name);
        return found == attributes.end() ? nullptr : &*found;
    }

    static void AddClasses(LayoutNode& node, std::string_view element,
                           const std::vector<Attribute>& attributes) {
        if (element != "Object") AddClass(node, element);
        const Attribute* components = Find(attributes, "component");
        std::string_view rest = components ? std::string_view(components->text) : "";
        for (std::string_view word = NextWord(rest); !word.empty(); word = NextWord(rest))
            AddClass(node, word);
    }

    static void ReadAttributes(LayoutNode& node, const std::vector<Attribute>& attributes) {
        const auto check = [&node](const Attribute& attribute, bool fits) {
            if (!fits) node.Report(Format("{0}=\"{1}\" can't be read", attribute.name, attribute.text));
        };
        const Attribute *anchor = Find(attributes, "anchor"), *size = Find(attributes, "size"),
                        *margin = Find(attributes, "margin");
        if (anchor) check(*anchor, ReadAnchor(anchor->text, node.anchorMin, node.anchorMax));
        // Where both anchors agree the pivot goes to the same spot, otherwise to the middle:
        // "stretch top" gives 0.5,1. This comes before the loop so that a pivot attribute can
        // overwrite it.
        const auto follow = [](float min, float max) { return min == max ? min : 0.5f; };
        node.pivot = {follow(node.anchorMin.x, node.anchorMax.x), follow(node.anchorMin.y, node.anchorMax.y)};

        for (const Attribute& attribute : attributes) {
            if (&attribute == anchor || &attribute == margin || attribute.name == "component") continue;
            const auto own = std::ranges::find(OfObject, attribute.name, &ObjectAttribute::name);
            if (own == std::end(OfObject)) {
                AddToClass(node, attribute.name, attribute.text);
            } else {
                check(attribute, own->read(attribute.text, node));
            }
        }
        // The smaller part index is further out. With a size of 100 by 40 in the layout and
        // anchor="stretch top" on its Use, the width becomes 0 and the height stays 40.
        if (anchor && size && anchor->part < size->part) {
            // Where a <Use> stretches what had a fixed size before, that size isn't meant as a difference.
            if (node.anchorMin.x != node.anchorMax.x) node.sizeDelta.x = 0;
            if (node.anchorMin.y != node.anchorMax.y) node.sizeDelta.y = 0;
        }
        // Comes last because it needs the final pivot and position, and replaces the size in
        // stretched directions.
        if (margin) AddMargin(node, margin->text);
    }

    std::shared_ptr<LayoutNode> ReadUsed(std::vector<Part> parts) {
        const std::string layout = parts.back().element.attribute("layout").value();
        const auto report = [&](std::string_view what) {
            Log::Error("{0}: layout \"{1}\" {2}", parts.back().Where(), layout, what);
        };
        const std::string name = LayoutFile(layout);
        // If a uses b and b uses a, the walk from b reaches a and stops; otherwise the calls would
        // never end. Using one layout twice side by side is allowed, as neither use is among the
        // other's users.
        for (const File* file = parts.back().file; file; file = file->user) {
            if (file->name != name) continue;
            report("uses itself");
            return nullptr;
        }
        const auto text = Assets::Read<Layout>(layout);
        pugi::xml_document document;
        if (!text || !document.load_buffer(text->data(), text->size())) {
            report("can't be read");
            return nullptr;
        }
        const File used{name, *text, parts.back().file};
        // The Use stays in the chain, so that its attributes and children are merged with those of
        // the used root.
        parts.push_back({&used, document.document_element()});
        return Read(std::move(parts));
    }

    // "Stars" for layout="common/Stars".
    static std::string LastOf(const pugi::xml_node& use) {
        const std::string layout = use.attribute("layout").value();
        return layout.substr(layout.rfind('/') + 1);
    }

    static void AddClass(LayoutNode& node, std::string_view name) {
        const ClassInfo* info = Classes::Find(name);
        if (!info) return node.Report(Format("there is no class \"{0}\"", name));
        // A derived class takes over the slot of its base, so the node doesn't list both.
        for (const ClassInfo*& known : node.classes)
            if (info->DerivesFrom(*known)) return void(known = info);
        node.classes.push_back(info);
    }

    static bool Takes(const ClassInfo& info, std::string_view attribute) {
        return info.FindAttribute(attribute) || info.FindEvent(attribute);
    }

    // "Animator.speed" is for that component alone, and needed where another has such an attribute, too.
    static void AddToClass(LayoutNode& node, const std::string& attributeName, const std::string& text) {
        const size_t point = attributeName.find('.');
        const std::string name = attributeName.substr(point + 1);  // the whole name if there is no point
        const std::string owner = attributeName.substr(0, point == std::string::npos ? 0 : point);
        const auto takes = [&](const ClassInfo* info) { return Takes(*info, name); };
        // The report doesn't stop anything: the first component that takes the name still gets the
        // value.
        if (owner.empty() && std::ranges::count_if(node.classes, takes) > 1)
            node.Report(Format("more than one component has an attribute {0}: name it Component.{0}", name));
        for (int i = 0; i < static_cast<int>(node.classes.size()); ++i) {
            const ClassInfo& info = *node.classes[i];
            if (!owner.empty() && info.name != owner) continue;
            if (const auto* attribute = info.FindAttribute(name)) {
                // The setter is kept with its component's index until there is an object. A text
                // that doesn't fit is offered to no other component.
                if (auto setter = attribute->read(text)) {
                    node.setters.emplace_back(i, std::move(setter));
                } else {
                    node.Report(Format("{0}=\"{1}\" can't be read", name, text));
                }
                return;
            }
            if (const auto* event = info.FindEvent(name)) {
                // Split at the first colon: "Open:a:b" gives the method "Open" and the argument
                // "a:b".
                const size_t colon = text.find(':');
                node.listeners.push_back({i, event, text.substr(0, colon),
                                          colon == std::string::npos ? "" : text.substr(colon + 1)});
                return;
            }
        }
        // Kept under its full name, with any component before the point, and not reported here.
        node.ofFields.push_back({attributeName, text});
    }

    static void AddMargin(LayoutNode& node, const std::string& text) {
        std::vector<float> m;
        if (!FromText(text, m) || (m.size() != 1 && m.size() != 2 && m.size() != 4)) {
            return node.Report(Format("margin=\"{0}\" needs one, two or four numbers", text));
        }
        // The order is left, bottom, right, top. Two numbers are the horizontal and the vertical
        // margin.
        if (m.size() == 1) m = {m[0], m[0], m[0], m[0]};
        if (m.size() == 2) m = {m[0], m[1], m[0], m[1]};
        // Margins count in stretched directions only. With 10 on the left, 30 on the right and a
        // pivot of 0.5, sizeDelta.x becomes -40 and the position moves by 10 - 20 = -10. A given
        // pos is shifted, not replaced.
        if (node.anchorMin.x != node.anchorMax.x) {
            node.sizeDelta.x = -m[0] - m[2];
            node.position.x += m[0] + node.sizeDelta.x * node.pivot.x;
        }
        if (node.anchorMin.y != node.anchorMax.y) {
            node.sizeDelta.y = -m[1] - m[3];
            node.position.y += m[1] + node.sizeDelta.y * node.pivot.y;
        }
    }
};

}  // namespace

std::string LayoutFile(std::string_view layout) { return "layouts/" + std::string(layout) + ".xml"; }

std::shared_ptr<const LayoutNode> ReadLayout(std::string_view xml, const std::string& name) {
    pugi::xml_document document;
    const auto result = document.load_buffer(xml.data(), xml.size());
    const File file{name, xml};
    if (!result) {
        Log::Error("{0}:{1}: {2}", name, file.LineAt(result.offset), result.description());
        return nullptr;
    }
    const pugi::xml_node element = document.document_element();
    auto root = Reader().Read(file, element);
    // "layouts/common/Stars.xml" names the root "Stars". A Use at the root already has its name
    // from its layout attribute or its own name.
    if (root && !element.attribute("name") && element.name() != std::string_view("Use")) {
        const std::string last = name.substr(name.rfind('/') + 1);
        root->name = last.substr(0, last.rfind('.'));
    }
    return root;
}

}  // namespace engine
