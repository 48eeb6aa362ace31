/*
 * Turns parsed layout nodes into live object trees, and keeps layouts that were read from
 * resources. Making a tree goes in fixed steps: Make builds objects and components, Hang attaches
 * them to their parent, Bind fills in fields and connects listeners, and only then is the tree
 * activated. Bind needs the earlier steps because it searches upwards, beyond the layout's own
 * root. Every object made here keeps its node, from which Bind reads and Clone can build another
 * copy.
 */
#include "engine/assets/Layout.h"

#include <algorithm>
#include <map>

#include "engine/assets/Assets.h"
#include "engine/assets/LayoutNode.h"
#include "engine/assets/Resources.h"
#include "engine/objects/Tree.h"

namespace engine {
namespace {

std::map<std::string, std::shared_ptr<const Layout>, std::less<>>& Cache() {
    static std::map<std::string, std::shared_ptr<const Layout>, std::less<>> cache;
    return cache;
}

}  // namespace

// Makes objects from nodes. Fields are bound when the whole tree is there, before the first Awake.
class LayoutMaker {
public:
    // Builds the object and, by recursion, everything below it, without parent, bindings or Awake.
    // Components stand in the same order as the node's classes, which Bind relies on when it finds
    // them by index.
    static std::unique_ptr<Object> Make(const std::shared_ptr<const LayoutNode>& node, int layer) {
        auto object = std::unique_ptr<Object>(new Object);
        object->name_ = node->name;
        object->tag_ = node->tag;
        // A negative layer means that the node names none. Under a parent on layer 5, a node with
        // -1 gets 5, while one with 0 gets 0.
        object->layer_ = node->layer >= 0 ? node->layer : layer;
        object->active_ = node->active;
        object->source_ = node;
        Place& place = object->place;
        place.anchorMin_ = node->anchorMin;
        place.anchorMax_ = node->anchorMax;
        place.pivot_ = node->pivot;
        place.position_ = node->position;
        place.sizeDelta_ = node->sizeDelta;
        place.scale_ = node->scale;
        place.rotation_ = node->rotation;
        place.z_ = node->z;
        object->components_.reserve(node->classes.size());
        for (const ClassInfo* info : node->classes) {
            auto component = info->make();
            component->object_ = object.get();
            object->ofGame_ = object->ofGame_ || !info->ofEngine;
            object->components_.push_back(std::move(component));
        }
        object->children_.reserve(node->children.size());
        for (const auto& child : node->children) {
            auto made = Make(child, object->layer_);
            made->parent_ = object.get();
            object->children_.push_back(std::move(made));
        }
        return object;
    }

    // The name and active state given here replace the node's. The object is hung first, so that
    // Listen can reach the parents outside the layout, and activated last, when its fields are
    // set.
    static Object* Put(const std::shared_ptr<const LayoutNode>& node, Object* parent, std::string_view name,
                       bool active) {
        Object& target = parent ? *parent : *Tree::ActiveScene().root;
        auto made = Make(node, target.layer_);
        made->name_ = name;
        made->active_ = active;
        Object& object = Hang(std::move(made), target);
        Bind(object);
        object.UpdateActiveInTree();
        return &object;
    }

    // Adds the object to its parent without calling Awake.
    static Object& Hang(std::unique_ptr<Object> object, Object& parent) {
        Object& hung = *object;
        hung.parent_ = &parent;
        parent.children_.push_back(std::move(object));
        return hung;
    }

    // Applies the setters, connects the listeners, reads attributes into fields, and lets the
    // remaining fields bind themselves; then the children follow. The object must have been made
    // from a node, since source_ is used unchecked.
    static void Bind(Object& object) {
        const LayoutNode& node = *object.source_;
        for (const auto& [component, set] : node.setters) set(*object.components_[component]);
        for (const auto& listener : node.listeners) Listen(object, node, listener);

        std::vector<FieldBase*> read;
        // An attribute goes to every field of its name, in whichever component, and counts as
        // fitting only if all of them accept it.
        for (const auto& attribute : node.ofFields) {
            bool known = false, fits = true;
            for (size_t i = 0; i < node.classes.size(); ++i) {
                for (FieldBase* field = FieldBase::First(*object.components_[i]); field;
                     field = field->Next()) {
                    if (attribute.name != field->Name()) continue;
                    known = true;
                    // Read stands first so that it also runs when an earlier field has refused the
                    // text.
                    fits = field->Read(object, attribute.text) && fits;
                    // Noted even when the text didn't fit, so the field isn't bound below or
                    // reported a second time as lacking.
                    read.push_back(field);
                }
            }
            if ((known && fits) || attribute.reported) continue;
            // The mark is on the node, which all copies share, so a layout made a hundred times
            // reports a bad attribute once.
            attribute.reported = true;
            node.Report(Format(known ? "{0} {1}=\"{2}\" fits nothing" : "{0} has no attribute {1}",
                               object.Name(), attribute.name, attribute.text));
        }
        for (size_t i = 0; i < node.classes.size(); ++i) {
            for (FieldBase* field = FieldBase::First(*object.components_[i]); field; field = field->Next()) {
                if (std::find(read.begin(), read.end(), field) != read.end()) continue;
                if (!field->Bind(object) && field->IsRequired())
                    node.Report(Format("{0} lacks {1}", node.classes[i]->name, field->Name()));
            }
        }
        // A component may have added children of its own.
        for (const auto& child : object.children_)
            if (child->source_) Bind(*child);
    }

private:
    // Looks for the method on the object itself, then on each parent in turn, and takes the first
    // component that has it. In a panel whose component has OnClose, a button with
    // onClick="OnClose" finds nothing on itself and connects to the panel, unless something
    // between them has a method of that name.
    static void Listen(Object& object, const LayoutNode& node, const LayoutNode::Listener& listener) {
        for (Object* above = &object; above; above = above->parent_) {
            for (const auto& component : above->components_) {
                const ClassInfo* info = Classes::Of(*component);
                const auto* method = info ? info->FindMethod(listener.method) : nullptr;
                if (!method) continue;
                listener.event->listen(
                    *object.components_[listener.component],
                    [target = Ref<Component>(component.get()), method, argument = listener.argument] {
                        // The target may be gone by the time the event comes; then nothing is
                        // called.
                        if (target) method->call(*target, argument);
                    });
                return;
            }
        }
        node.Report(Format("{0}=\"{1}\": nothing above has a method of that name", listener.event->name,
                           listener.method));
    }
};

std::shared_ptr<const Layout> Layout::Load(std::string_view path) {
    // These paths are left to Assets and don't enter the cache here.
    if (!AssetBundle::StemOf(path).empty()) return Assets::Load<Layout>(path);
    if (const auto known = Cache().find(path); known != Cache().end()) return known->second;
    const auto text = Resources::Read(LayoutFile(path));
    if (!text) {
        LogOnce(Log::Level::Error, Format("Layout \"{0}\" is missing", path));
        return nullptr;
    }
    auto layout = Parse(*text, LayoutFile(path));
    // A layout that didn't parse is stored as null, so later calls return null without parsing it
    // again. A missing file isn't stored: it is looked for each time, but logged once.
    Cache().emplace(path, layout);
    return layout;
}

std::shared_ptr<const Layout> Layout::Parse(std::string_view xml, std::string name) {
    auto root = ReadLayout(xml, name);
    if (!root) return nullptr;
    const auto layout = std::make_shared<Layout>();
    layout->name_ = std::move(name);
    layout->root_ = std::move(root);
    return layout;
}

bool Layout::Exists(std::string_view path) { return Assets::Has<Layout>(path); }
// Layouts that callers still hold stay valid, and so do the nodes of live objects, as both are
// shared.
void Layout::DropCache() { Cache().clear(); }

Object* Layout::Instantiate(Object* parent) const {
    return LayoutMaker::Put(root_, parent, root_->name, root_->active);
}
Object* Layout::InstantiateInactive(Object* parent) const {
    return LayoutMaker::Put(root_, parent, root_->name, false);
}

void Layout::MakeScene(Object& root) const {
    const auto hang = [&](const auto& node) {
        LayoutMaker::Hang(LayoutMaker::Make(node, root.Layer()), root);
    };
    // A root without components is only a wrapper, so its children go directly under the scene's
    // root and its own name and place aren't used. A root with components becomes an object
    // itself.
    if (root_->classes.empty()) {
        for (const auto& child : root_->children) hang(child);
    } else {
        hang(root_);
    }
    // Bound only when everything hangs in the scene. Each child of root must come from a node, as
    // Bind requires.
    for (int i = 0; i < root.ChildCount(); ++i) LayoutMaker::Bind(root.Child(i));
    // All at once, so that every component of the scene is awake before any is enabled.
    Tree::Activate(root);
}

Object* Layout::Clone(Object& original, Object* parent, std::string_view name) {
    if (!original.source_) {
        Log::Error("{0} can't be copied: it wasn't made from a layout", original.Name());
        return nullptr;
    }
    const std::string copyName = name.empty() ? original.Name() + "(Clone)" : std::string(name);
    // The copy comes from the node, so changes made to the original since then, such as moved or
    // added children, aren't in it; only its active state is carried over, and its name when none
    // is given. Without a parent it goes to the active scene's root, not beside the original.
    return LayoutMaker::Put(original.source_, parent, copyName, original.IsActiveSelf());
}

Object* Instantiate(std::string_view layout, Object* parent) {
    const auto loaded = Layout::Load(layout);
    return loaded ? loaded->Instantiate(parent) : nullptr;
}

}  // namespace engine
