#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Signal.h"
#include "engine/objects/Object.h"

namespace engine {

// The scenes: trees that are loaded beside one another and unloaded by name. Their files lie in the layouts'
// folder scenes/. A plain <Object> around everything stands for the scene itself; what is in it has no
// parent.
class Scenes {
public:
    // Makes the scene's tree and wakes it within the call. The signal is raised when everything in it has
    // started, and cut when there is no such scene.
    static Signal Load(std::string_view name);
    // The signal is raised once every OnDestroy has run.
    static Signal Unload(std::string_view name);

    static bool Exists(std::string_view name);    // known, loaded or not
    static bool IsLoaded(std::string_view name);  // from the load call until its unloading has ended
    static std::vector<std::string> Loaded();     // in the order of loading

    // Where objects without a parent go. The first scene loaded, until another one is chosen.
    static std::string Active();
    static bool SetActive(std::string_view name);

    // --- Searches through all scenes; they find active objects only ---
    template <class T>
    static T* Find() {
        for (Object* root : Roots())
            if (T* found = root->GetBelow<T>(false)) return found;
        return nullptr;
    }
    template <class T>
    static std::vector<T*> FindAll() {
        std::vector<T*> found;
        for (Object* root : Roots()) root->GetAllBelow(found, false);
        return found;
    }
    static Object* Find(std::string_view path);

    static std::vector<Object*> Roots();  // of every scene, the survivors' last
};

}  // namespace engine
