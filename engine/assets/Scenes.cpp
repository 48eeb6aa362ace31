/*
 * Loads, unloads and searches the scenes that Tree holds; the only state kept here is the name of
 * the chosen active scene. Load and Unload return signals, because starting and destroying may end
 * after the call. Searches walk the roots of all scenes and skip whatever lies below an inactive
 * object.
 */
#include "engine/assets/Scenes.h"

#include <algorithm>

#include "engine/assets/Layout.h"
#include "engine/base/Log.h"
#include "engine/objects/Tree.h"

namespace engine {
namespace {

std::string active;

// The newest one of that name: a scene may be loaded anew while the old one is still going.
Scene* Search(std::string_view name) {
    auto& scenes = Tree::AllScenes();
    for (auto scene = scenes.rbegin(); scene != scenes.rend(); ++scene)
        if ((*scene)->name == name) return scene->get();
    return nullptr;
}

// The first that `pick` gives for an active object, depth first.
template <class Pick>
Object* SearchActive(Object& object, const Pick& pick) {
    if (!object.IsActive()) return nullptr;
    if (Object* found = pick(object)) return found;
    for (int i = 0; i < object.ChildCount(); ++i)
        if (Object* found = SearchActive(object.Child(i), pick)) return found;
    return nullptr;
}
template <class Pick>
Object* SearchActive(const std::vector<Object*>& roots, const Pick& pick) {
    for (Object* root : roots)
        if (Object* found = SearchActive(*root, pick)) return found;
    return nullptr;
}

}  // namespace

Scene& Tree::ActiveScene() {
    // The choice is kept by name, so it may match no scene or one that is unloading. Then the
    // first scene that isn't unloading serves, and if there is none, a new one without a name.
    if (Scene* scene = Search(active); scene && !scene->unloading) return *scene;
    for (const auto& scene : AllScenes())
        if (!scene->unloading) return *scene;
    return MakeScene("");
}

Signal Scenes::Load(std::string_view name) {
    const auto layout = Layout::Load("scenes/" + std::string(name));
    // Checked before the tree is made, so a failed load leaves no empty scene behind.
    if (!layout) {
        Log::Error("Scene \"{0}\" can't be loaded", name);
        Signal failed;
        failed.Cut();
        return failed;
    }
    Scene& scene = Tree::MakeScene(std::string(name));
    // Copied before the objects are made, so that `scene` needn't be touched after their code has
    // run.
    const Signal started = scene.started;
    // The file's own element stands for the scene; its children are the scene's objects.
    layout->MakeScene(*scene.root);
    return started;
}

Signal Scenes::Unload(std::string_view name) {
    Scene* scene = Search(name);
    // With nothing to unload, the signal is raised already and a waiting caller goes on at once.
    if (!scene) return Signal::Raised();
    const Signal gone = scene->gone;
    if (scene->unloading) return gone;
    // Set before the objects are destroyed: code that runs meanwhile gets another active scene,
    // and a second Unload just returns the same signal.
    scene->unloading = true;
    scene->started.Cut();
    scene->root->DestroyChildren();
    return gone;
}

bool Scenes::Exists(std::string_view name) { return Layout::Exists("scenes/" + std::string(name)); }
bool Scenes::IsLoaded(std::string_view name) { return Search(name) != nullptr; }

std::vector<std::string> Scenes::Loaded() {
    std::vector<std::string> names;
    for (const auto& scene : Tree::AllScenes())
        if (!scene->name.empty()) names.push_back(scene->name);
    return names;
}

std::string Scenes::Active() { return Tree::ActiveScene().name; }

bool Scenes::SetActive(std::string_view name) {
    if (!Search(name)) return false;
    active = name;
    return true;
}

Object* Scenes::Find(std::string_view path) {
    const std::string_view first = path.substr(0, path.find('/'));
    return SearchActive(Roots(), [&](Object& object) -> Object* {
        if (object.Name() != first) return nullptr;
        Object* found = first == path ? &object : object.Find(path);
        // The object found may lie below an inactive one, so it is checked as well. Null lets the
        // search go on to the next object with the first name.
        return found && found->IsActive() ? found : nullptr;
    });
}

std::vector<Object*> Scenes::Roots() {
    std::vector<Object*> roots;
    const auto add = [&](const Scene& scene) {
        for (const auto& object : scene.root->children_) roots.push_back(object.get());
    };
    for (const auto& scene : Tree::AllScenes()) add(*scene);
    add(Tree::Survivors());
    return roots;
}

}  // namespace engine
