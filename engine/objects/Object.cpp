/*
 * Keeps the tree of objects, in which each object owns its children and components and points back
 * to its parent. Moving an object means Detach from one list of children and Insert into another.
 * Whether an object is active follows from its own switch and its parent; UpdateActiveInTree
 * compares that with the present state and leaves the change to Tree. What is destroyed or removed
 * is first marked as forgotten and then handed to Tree, which deletes it at the end of the frame.
 */
#include "engine/objects/Object.h"

#include <algorithm>
#include <cmath>

#include "engine/objects/Classes.h"
#include "engine/objects/LayoutSize.h"
#include "engine/objects/Tree.h"

namespace engine {

Object& Object::Make(std::string name, Object* parent) {
    auto object = std::unique_ptr<Object>(new Object);
    Object& made = *object;
    made.name_ = std::move(name);
    // The layer is taken from the parent only here, at the making. Without a parent the object
    // goes below the root of the active scene and keeps its default layer.
    if (parent) made.layer_ = parent->layer_;
    (parent ? *parent : *Tree::ActiveScene().root).Insert(std::move(object));
    return made;
}

Object::~Object() {
    // Destroyed before the object's other members, since a component's destructor may still use its object.
    children_.clear();
    components_.clear();
}

void Object::SetLayer(int layer, bool withChildren) {
    layer_ = layer;
    if (withChildren)
        for (const auto& child : children_) child->SetLayer(layer, true);
}

void Object::SetActive(bool active) {
    if (active == active_) return;
    active_ = active;
    LayoutChanged();
    UpdateActiveInTree();
}

void Object::UpdateActiveInTree() {
    // Without a parent an object is never active by this rule.
    const bool active = active_ && !destroyed_ && parent_ && parent_->activeInTree_;
    if (active == activeInTree_) return;
    if (active) {
        Tree::Activate(*this);
    } else {
        Tree::Deactivate(*this);
    }
}

// The root of a scene isn't given out: an object directly below it seems to have no parent.
Object* Object::Parent() const { return parent_ && !parent_->scene_ ? parent_ : nullptr; }

void Object::Insert(std::unique_ptr<Object> child, int index) {
    Object& inserted = *child;
    // A negative index puts the child first, one past the end puts it last.
    const auto at = children_.begin() + std::clamp(index, 0, ChildCount());
    inserted.parent_ = this;
    inserted.place.Changed();
    children_.insert(at, std::move(child));
    LayoutChanged();
    // Comes last, so that whatever runs on activation finds the child already in its place.
    inserted.UpdateActiveInTree();
}

// Needs a parent. The active state is left as it was, for Insert to compare with the new parent: a
// move between two active parents thus calls neither Tree::Deactivate nor Tree::Activate.
std::unique_ptr<Object> Object::Detach() {
    auto& siblings = parent_->children_;
    const auto at =
        std::find_if(siblings.begin(), siblings.end(), [&](const auto& o) { return o.get() == this; });
    // Ownership is taken out of the list first, since erasing the entry would otherwise delete
    // this object.
    auto self = std::move(*at);
    siblings.erase(at);
    parent_ = nullptr;
    place.Changed();
    LayoutChanged();
    return self;
}

void Object::SetParent(Object* parent, Keep keep) {
    Object& target = parent ? *parent : *Tree::ActiveScene().root;
    // IsBelow is also true for the object itself, so this rules out every move that would close a
    // circle.
    if (destroyed_ || parent_ == &target || target.IsBelow(*this)) return;
    // Read before Detach, while the old parent still counts.
    const Affine world = place.ToWorld();
    auto self = Detach();
    self->parent_ = &target;
    if (keep == Keep::World) {
        // Splits the matrix relative to the new parent into turn, scale and position. With a=0,
        // b=2, c=-3, d=0 the turn is 90 degrees, the width 2 and the height (0*0 - 2*-3) / 2 = 3.
        // Taking the height from the determinant keeps its sign, so a mirrored object stays
        // mirrored.
        const Affine local = target.place.ToWorld().Inverse() * world;
        const float degrees = std::atan2(local.b, local.a) * RadiansToDegrees;
        const float width = std::hypot(local.a, local.b);
        const float height =
            width == 0 ? std::hypot(local.c, local.d) : (local.a * local.d - local.b * local.c) / width;
        place.SetRotation(degrees);
        place.SetScale({width, height});
        place.SetLocalPosition({local.tx, local.ty});
    }
    target.Insert(std::move(self));
}

int Object::SiblingIndex() const {
    const auto& siblings = parent_->children_;
    const auto at =
        std::find_if(siblings.begin(), siblings.end(), [&](const auto& o) { return o.get() == this; });
    return static_cast<int>(at - siblings.begin());
}

void Object::SetSiblingIndex(int index) {
    if (destroyed_ || !parent_) return;
    auto& siblings = parent_->children_;
    const auto from = siblings.begin() + SiblingIndex();
    const auto to = siblings.begin() + std::clamp(index, 0, parent_->ChildCount() - 1);
    if (from == to) return;
    LayoutChanged();
    // Only the objects between the two places shift by one. In A B C D, moving A to index 2 gives
    // B C A D, and moving D to index 1 gives A D B C.
    if (from < to) {
        std::rotate(from, from + 1, to + 1);
    } else {
        std::rotate(to, from, from + 1);
    }
}

bool Object::IsBelow(const Object& other) const {
    for (const Object* object = this; object; object = object->parent_)
        if (object == &other) return true;
    return false;
}

const std::string& Object::SceneName() const {
    const Object* root = this;
    while (root->parent_) root = root->parent_;
    // Static because a reference is returned, which must outlive the call.
    static const std::string none;
    return root->scene_ ? root->scene_->name : none;
}

void Object::Destroy() {
    if (destroyed_ || !parent_) return;
    // Set first, so that UpdateActiveInTree sees the object as inactive and a second Destroy
    // during the deactivation returns at once. The deactivation comes before the forgetting, while
    // the components are still whole.
    destroyed_ = true;
    UpdateActiveInTree();
    const auto forget = [](auto& self, Object& object) -> void {
        object.destroyed_ = true;
        for (const auto& component : object.components_) {
            component->StopRoutines();
            component->Forget();
        }
        object.Forget();
        for (const auto& child : object.children_) self(self, *child);
    };
    forget(forget, *this);
    Tree::DeleteAtFrameEnd(Detach());
}

void Object::DestroyChildren() {
    while (!children_.empty()) children_.back()->Destroy();
}

void Object::SurviveScenes() {
    Scene& survivors = Tree::Survivors();
    if (destroyed_ || parent_ == survivors.root.get()) return;
    // The place is carried over as it is, without the conversion that SetParent makes for
    // Keep::World.
    survivors.root->Insert(Detach());
}

void Object::Attach(std::unique_ptr<Component> component) {
    Component& added = *component;
    added.object_ = this;
    components_.push_back(std::move(component));
    const ClassInfo* info = Classes::Of(added);
    // A single component that is unregistered or not the engine's makes this an object of the
    // game, whose inside FindField searches last.
    ofGame_ = ofGame_ || !info || !info->ofEngine;
    // Bound before WakeNow, so that Awake can use the fields. A failed Bind is passed over here; a
    // required field throws when it is used.
    for (FieldBase* field = FieldBase::First(added); field; field = field->Next()) field->Bind(*this);
    if (activeInTree_) {
        added.WakeNow();
        // Awake may have removed the component or destroyed the object. The reference still holds
        // then, because deletion waits for the end of the frame.
        if (!added.IsForgotten()) Tree::RefreshRunning(added);
    }
}

void Object::Remove(Component& component) {
    const auto at = std::find_if(components_.begin(), components_.end(),
                                 [&](const auto& c) { return c.get() == &component; });
    if (at == components_.end()) return;
    component.enabled_ = false;
    Tree::RefreshRunning(component);
    component.StopRoutines();
    component.Forget();
    // OnDisable may have changed the list.
    const auto now = std::find_if(components_.begin(), components_.end(),
                                  [&](const auto& c) { return c.get() == &component; });
    auto removed = std::move(*now);
    components_.erase(now);
    Tree::DeleteAtFrameEnd(std::move(removed));
}

Object* Object::FindChild(std::string_view name) const {
    for (const auto& child : children_)
        if (child->name_ == name) return child.get();
    return nullptr;
}

// The first part of the path may match this object or one at any depth below it, but each further
// part must be a direct child of the one before.
Object* Object::Find(std::string_view path) {
    const size_t slash = path.find('/');
    const std::string_view first = path.substr(0, slash);
    if (name_ == first) {
        if (slash == std::string_view::npos) return this;
        Object* object = this;
        for (std::string_view rest = path.substr(slash + 1); object;) {
            const size_t next = rest.find('/');
            object = object->FindChild(rest.substr(0, next));
            if (next == std::string_view::npos) break;
            rest = rest.substr(next + 1);
        }
        // When the rest of the path doesn't fit here, the search goes on below, where another
        // object may have the same first name.
        if (object) return object;
    }
    for (const auto& child : children_)
        if (Object* found = child->Find(path)) return found;
    return nullptr;
}

bool Object::Call(std::string_view method, std::string_view argument) {
    // The first component that knows the method gets the call, and those after it aren't asked.
    for (size_t i = 0; i < components_.size(); ++i)
        if (components_[i]->Call(method, argument)) return true;
    return false;
}

}  // namespace engine
