#pragma once

#include <concepts>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Ref.h"
#include "engine/objects/Component.h"
#include "engine/objects/Place.h"

namespace engine {

struct LayoutNode;
class Scene;

// A thing in the tree of a scene: a name, a place, its components and its children.
class Object final : public Entity {
public:
    // Makes an empty object as the last child of `parent`, or in the active scene when there is none.
    static Object& Make(std::string name, Object* parent = nullptr);
    ~Object() override;

    const std::string& Name() const { return name_; }
    void SetName(std::string name) { name_ = std::move(name); }
    const std::string& Tag() const { return tag_; }
    void SetTag(std::string tag) { tag_ = std::move(tag); }
    // Each camera shows only the layers that are set for it (Camera::SetLayers).
    int Layer() const { return layer_; }
    void SetLayer(int layer, bool withChildren = false);

    // --- Activity ---
    bool IsActiveSelf() const { return active_; }
    bool IsActive() const { return activeInTree_; }  // itself and all above it
    void SetActive(bool active);

    // --- Tree ---
    Object* Parent() const;  // none for a scene's own objects
    // A new parent keeps either the place in the world, or position, size and anchors as they are.
    enum class Keep { World, Local };
    void SetParent(Object* parent, Keep keep = Keep::World);
    int ChildCount() const { return static_cast<int>(children_.size()); }
    Object& Child(int index) const { return *children_[index]; }
    int SiblingIndex() const;
    void SetSiblingIndex(int index);  // past the end: last
    void SetFirst() { SetSiblingIndex(0); }
    void SetLast() { SetSiblingIndex(1 << 30); }
    bool IsBelow(const Object& other) const;  // also true for itself
    const std::string& SceneName() const;

    // Takes it out of the tree, of searches and of the picture at once, and ends all its work silently. The
    // memory is freed at the end of the frame, so an object can destroy itself.
    void Destroy();
    void DestroyChildren();
    bool IsDestroyed() const { return destroyed_; }
    // Goes on living when its scene is unloaded. For objects without a parent.
    void SurviveScenes();

    // --- Components ---
    template <class T>
    T* Get() const {
        for (const auto& component : components_)
            if (auto* found = dynamic_cast<T*>(component.get())) return found;
        return nullptr;
    }
    template <class T>
    std::vector<T*> GetAll() const {
        std::vector<T*> found;
        for (const auto& component : components_)
            if (auto* match = dynamic_cast<T*>(component.get())) found.push_back(match);
        return found;
    }
    template <class T, class... Args>
    T& Add(Args&&... args) {
        auto component = std::make_unique<T>(std::forward<Args>(args)...);
        T& added = *component;
        Attach(std::move(component));
        return added;
    }
    template <class T>
    T& GetOrAdd() {
        T* found = Get<T>();
        return found ? *found : Add<T>();
    }
    void Remove(Component& component);
    const std::vector<std::unique_ptr<Component>>& Components() const { return components_; }

    // Components of this object first, then of those below it, depth first; by default inactive ones, too.
    template <class T>
    T* GetBelow(bool withInactive = true) const {
        if (!withInactive && !IsActive()) return nullptr;
        if (T* found = Get<T>()) return found;
        for (const auto& child : children_)
            if (T* found = child->template GetBelow<T>(withInactive)) return found;
        return nullptr;
    }
    template <class T>
    void GetAllBelow(std::vector<T*>& found, bool withInactive = true) const {
        if (!withInactive && !IsActive()) return;
        for (T* match : GetAll<T>()) found.push_back(match);
        for (const auto& child : children_) child->GetAllBelow(found, withInactive);
    }
    template <class T>
    std::vector<T*> GetAllBelow(bool withInactive = true) const {
        std::vector<T*> found;
        GetAllBelow(found, withInactive);
        return found;
    }
    // The component of this object, or else of the nearest object above that has one.
    template <class T>
    T* GetAbove() const {
        for (const Object* object = this; object; object = object->Parent())
            if (T* found = object->Get<T>()) return found;
        return nullptr;
    }

    // By name or path ("Group/Bar"), active or not, depth first, this object itself first.
    Object* Find(std::string_view path);
    // A direct child by name.
    Object* FindChild(std::string_view name) const;

    // Calls a method by name on the first component that has one.
    bool Call(std::string_view method, std::string_view argument = {});

    Place place;

private:
    friend class Component;
    friend class Place;
    friend class Tree;
    friend class Layout;
    friend class LayoutMaker;
    friend class Scenes;
    friend class FieldBase;

    Object() { place.object_ = this; }
    void Attach(std::unique_ptr<Component> component);
    std::unique_ptr<Object> Detach();
    void Insert(std::unique_ptr<Object> child, int index = 1 << 30);
    // Updates activeInTree_ down the tree, then calls Awake, OnEnable or OnDisable.
    void UpdateActiveInTree();

    std::string name_, tag_;
    int layer_ = 0;
    bool active_ = true, activeInTree_ = false, destroyed_ = false;
    bool ofGame_ = false;       // carries a component of the game
    Object* parent_ = nullptr;  // for a scene's own objects, the scene's root
    Scene* scene_ = nullptr;    // of a scene's root
    std::vector<std::unique_ptr<Object>> children_;
    std::vector<std::unique_ptr<Component>> components_;
    std::shared_ptr<const LayoutNode> source_;  // what it was made from
};

template <class T>
T* Component::Get() const {
    return object_->Get<T>();
}

}  // namespace engine
