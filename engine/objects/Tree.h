#pragma once

#include <exception>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Signal.h"
#include "engine/objects/Object.h"

// The machinery behind objects, components and scenes. Only the engine's own sources look in here.
namespace engine {

class Scene {
public:
    std::string name;
    std::unique_ptr<Object> root;
    Signal started, gone;
    bool unloading = false;
};

// The components whose Update, Animate or LateUpdate is called each frame, by order and then by waking. Those
// that don't override it are dropped at the first call, so idle components cost nothing.
template <void (Component::*Call)()>
class FrameCalls {
public:
    void Add(Component& component);
    void Remove(Component& component);
    void Run();
    void Clear();

private:
    struct Entry {
        int order;
        uint64_t number;
        Component* component;
        bool operator<(const Entry& other) const {
            return order != other.order ? order < other.order : number < other.number;
        }
    };
    static bool& Wanted(Component& component);
    static Event<>* Actions(Component& component);  // added by OnEveryFrame, called after Update

    std::vector<Entry> entries_, added_;
};

class Tree {
public:
    static std::vector<std::unique_ptr<Scene>>& AllScenes();
    static Scene& MakeScene(std::string name);
    static Scene& ActiveScene();  // made without a name when none is loaded
    static Scene& Survivors();

    static void RunStarts();  // until nothing is left to start; then scenes count as loaded
    static void RunUpdates();
    static void RunAnimations();
    static void RunLateUpdates();
    static void DeleteAtFrameEnd(std::unique_ptr<Object> object);
    static void DeleteAtFrameEnd(std::unique_ptr<Component> component);
    static void CleanUp();  // calls OnDestroy on what was destroyed in this frame, and frees it
    static void ForEachAwake(const std::function<void(Component&)>& call);
    static void Clear();

    // Calls a component. What it throws is logged, and the frame goes on.
    template <class Function>
    static void CallSafely(Component& component, const char* what, Function function) {
        try {
            function(component);
        } catch (const std::exception& error) {
            Report(component, what, error.what());
        }
    }

    // To be called when activeInTree_, enabled_ or awake_ has changed.
    static void RefreshRunning(Component& component);
    static void Activate(Object& top);
    static void Deactivate(Object& top);
    static void ListenEveryFrame(Component& component);

private:
    static void Report(const Component& component, const char* what, const char* error);
};

}  // namespace engine
