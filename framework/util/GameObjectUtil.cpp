/*
 * Creates, finds and arranges objects in the tree of a scene. CreateGameObject and CreatePrefab
 * attach what they make through SetParent, which also resets scale and depth and can hand the
 * parent's layer down. Searches that find nothing return null, which the templates in the header
 * pass on.
 */
#include "framework/util/GameObjectUtil.h"

#include <cxxabi.h>

#include <algorithm>
#include <cstdlib>

#include "engine/assets/Layout.h"
#include "engine/base/Log.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Need.h"

using engine::Object;
using engine::Vec2;

namespace game {
namespace {

// A name's position is its layer number, so UIDialog is 2; moving an entry changes what Layer sets
// for that name.
constexpr std::string_view LayerNames[] = {"Default", "UI", "UIDialog"};

// A plain point has no area, whatever the size of its parent.
bool HasArea(const engine::Place& place) {
    return place.SizeDelta() != Vec2{} || place.AnchorMin() != place.AnchorMax();
}

}  // namespace

void ShowBadge(Object& badge, int32_t number) {
    constexpr int32_t Most = 99;
    badge.SetActive(number > 0);
    // The text is set for a hidden badge too, so the child "Text" is needed whatever the number.
    // 120 is shown as 99.
    engine::Need<engine::Text>(badge, "Text").SetText(std::to_string(std::min(number, Most)));
}

Object* GameObjectExtension::FindChild(Object& object, std::string_view name) {
    if (object.Name() == name) return &object;
    // One branch is searched to its end before the next begins, so a match deep in the first child
    // wins over a later direct child.
    for (int i = 0; i < object.ChildCount(); ++i)
        if (Object* found = FindChild(object.Child(i), name)) return found;
    return nullptr;
}

int GameObjectExtension::GetActiveChildrenNum(const Object& object) {
    int count = 0;
    for (int i = 0; i < object.ChildCount(); ++i) count += object.Child(i).IsActiveSelf();
    return count;
}

void GameObjectExtension::SetLayerRecursively(Object& object, int layer) { object.SetLayer(layer, true); }

Object& GameObjectUtil::CreateGameObject(std::string name, Object* parent) {
    Object& object = Object::Make(std::move(name));
    if (parent) SetParent(*parent, object, true);
    return object;
}

void GameObjectUtil::SetParent(Object& parent, Object& child, bool adjustLayer) {
    child.SetParent(&parent, Object::Keep::Local);
    // Overwrites the scale and depth that the child had, so a caller who wants others must set
    // them after this call.
    child.place.SetScale(1);
    child.place.SetZ(0);
    if (!HasArea(child.place)) child.place.SetLocalPosition({});
    if (adjustLayer) child.SetLayer(parent.Layer(), true);
}

Object* GameObjectUtil::GetChild(const Object& parent, std::string_view name) {
    // The object's own FindChild looks at direct children, unlike the deep search in
    // GameObjectExtension.
    Object* child = parent.FindChild(name);
    if (!child) engine::Log::Warning("Fail To seach child gameObject:{0}", name);
    return child;
}

Object* GameObjectUtil::CreatePrefab(std::string_view path, Object* parent) {
    Object* made = engine::Instantiate(path);
    if (!made) return nullptr;
    // "ui/home/Badge" gives the name Badge. Without a slash, rfind returns npos, and npos + 1
    // wraps to 0, so the whole path is the name.
    made->SetName(std::string(path.substr(path.rfind('/') + 1)));
    if (parent) SetParent(*parent, *made, true);
    return made;
}

void GameObjectUtil::DeleteChildren(Object* object) {
    if (object) object->DestroyChildren();
}

void GameObjectUtil::Layer(Object& object, int layer) { object.SetLayer(layer, true); }
void GameObjectUtil::LayerRecursively(Object& object, int layer) { object.SetLayer(layer, true); }
void GameObjectUtil::Layer(Object& object, std::string_view layerName) {
    for (int layer = 0; layer < static_cast<int>(std::size(LayerNames)); ++layer)
        if (LayerNames[layer] == layerName) return object.SetLayer(layer, true);
    // Reached only when no name matched; the object then keeps its layer.
    engine::Log::Warning("There is no layer {0}.", layerName);
}

void GameObjectUtil::Tag(Object& object, std::string_view tag) { SetTagRecursively(object, tag); }
void GameObjectUtil::SetTagRecursively(Object& object, std::string_view tag) {
    object.SetTag(std::string(tag));
    for (int i = 0; i < object.ChildCount(); ++i) SetTagRecursively(object.Child(i), tag);
}

std::string GameObjectUtil::TypeName(const std::type_info& type) {
    // The result is null when the name can't be demangled, and the raw name serves instead.
    // Otherwise it is a malloc'ed buffer that the caller owns, so it is copied first and then
    // freed; free accepts null.
    char* readable = abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr);
    std::string name = readable ? readable : type.name();
    std::free(readable);
    // Cuts off the namespaces: game::HomePage becomes HomePage, and a name without a colon stays
    // whole.
    return name.substr(name.rfind(':') + 1);
}

}  // namespace game
