#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/objects/Object.h"

// Helpers for objects of the scenes, beyond what engine::Object does itself.
namespace game {

// How many things wait behind a button, in the badge's "Text": 99 at most, and no badge for none.
void ShowBadge(engine::Object& badge, int32_t number);

struct GameObjectExtension {
    // The first of that name, active or not: the object itself, then those below it, depth first.
    static engine::Object* FindChild(engine::Object& object, std::string_view name);
    template <class T>
    static std::vector<T*> FindChild(engine::Object& object) {
        return object.GetAllBelow<T>();
    }
    template <class T>
    static T* FindChild(engine::Object& object, std::string_view name) {
        engine::Object* found = FindChild(object, name);
        return found ? found->Get<T>() : nullptr;
    }
    static int GetActiveChildrenNum(const engine::Object& object);  // of the direct children
    static void SetLayerRecursively(engine::Object& object, int layer);
};

class GameObjectUtil {
public:
    static engine::Object& CreateGameObject(std::string name, engine::Object* parent = nullptr);
    // Puts the child below the parent, at its natural size. What has an area keeps its distances to the
    // anchors; a plain point goes to the parent's origin.
    static void SetParent(engine::Object& parent, engine::Object& child, bool adjustLayer);
    // A direct child; a missing one is reported.
    static engine::Object* GetChild(const engine::Object& parent, std::string_view name);
    template <class T>
    static T* GetChild(const engine::Object& parent, std::string_view name) {
        engine::Object* child = GetChild(parent, name);
        return child ? child->Get<T>() : nullptr;
    }

    // Makes a layout's tree, named after the last part of its path. None when there is no such layout.
    static engine::Object* CreatePrefab(std::string_view path, engine::Object* parent = nullptr);
    template <class T>
    static T* CreatePrefab(std::string_view path, engine::Object* parent = nullptr) {
        engine::Object* made = CreatePrefab(path, parent);
        return made ? made->Get<T>() : nullptr;
    }
    // The same for an object that is only copied: it is inactive.
    template <class T>
    static T* CreateTemplate(std::string_view path, engine::Object* parent) {
        T* made = CreatePrefab<T>(path, parent);
        if (made) made->GetObject().SetActive(false);
        return made;
    }
    // An object with one component, named after its class.
    template <class T>
    static T& CreateScriptObj(engine::Object* parent = nullptr) {
        return CreateGameObject(TypeName(typeid(T)), parent).template Add<T>();
    }

    static void DeleteChildren(engine::Object* object);

    // Sets the layer of the object and of all below it. The layers with names are Default, UI and UIDialog.
    static void Layer(engine::Object& object, int layer);
    static void Layer(engine::Object& object, std::string_view layerName);
    static void LayerRecursively(engine::Object& object, int layer);
    static void Tag(engine::Object& object, std::string_view tag);
    static void SetTagRecursively(engine::Object& object, std::string_view tag);

private:
    static std::string TypeName(const std::type_info& type);
};

}  // namespace game
