/*
 * Takes components through waking, enabling, starting, frame calls and destruction. Activate and
 * Deactivate mark a subtree and hand its components to RefreshRunning, which enters them in the
 * start queue and the frame lists or takes them out of the lists. RunStarts and the frame runs
 * work through these, and CleanUp calls OnDestroy on what DeleteAtFrameEnd has gathered before
 * freeing it. All share the one State behind Get. Since a callback may change the tree at any
 * point, the loops here go by index, by Ref or over lists set aside beforehand.
 */
#include "engine/objects/Tree.h"

#include <algorithm>

#include "engine/base/Log.h"

namespace engine {
namespace {

struct State {
    std::vector<std::unique_ptr<Scene>> scenes;  // in the order of loading
    std::unique_ptr<Scene> survivors;
    std::vector<Ref<Component>> starting;
    // Used as a stack: a nested Activate or Deactivate appends its own range and cuts it off
    // again, leaving the outer range as it was.
    std::vector<Component*> touched;  // of the trees being activated or deactivated, innermost last
    std::vector<std::unique_ptr<Object>> deletedObjects;
    std::vector<std::unique_ptr<Component>> deletedComponents;
    FrameCalls<&Component::Update> updates;
    FrameCalls<&Component::Animate> animations;
    FrameCalls<&Component::LateUpdate> lateUpdates;
};

State& Get() {
    static State state;
    return state;
}

}  // namespace

// --- Frame calls -----------------------------------------------------------------------------------------

template <>
bool& FrameCalls<&Component::Update>::Wanted(Component& component) {
    return component.updates_;
}
template <>
bool& FrameCalls<&Component::Animate>::Wanted(Component& component) {
    return component.animates_;
}
template <>
bool& FrameCalls<&Component::LateUpdate>::Wanted(Component& component) {
    return component.lateUpdates_;
}

// Only Update has extra actions. For the other two calls the null result means that Wanted alone
// decides whether a component stays in the list.
template <>
Event<>* FrameCalls<&Component::Update>::Actions(Component& component) {
    return component.everyFrame_.get();
}
template <>
Event<>* FrameCalls<&Component::Animate>::Actions(Component&) {
    return nullptr;
}
template <>
Event<>* FrameCalls<&Component::LateUpdate>::Actions(Component&) {
    return nullptr;
}

template <void (Component::*Call)()>
void FrameCalls<Call>::Add(Component& component) {
    // Goes to a separate list, so that a component enabled during Run doesn't move the entries
    // being walked. It takes part from the next Run on.
    added_.push_back({component.UpdateOrder(), component.wakeNumber_, &component});
}

template <void (Component::*Call)()>
void FrameCalls<Call>::Remove(Component& component) {
    // Finds the entry by its sort key, so UpdateOrder and wakeNumber_ must still be what they were
    // at Add.
    const Entry key{component.UpdateOrder(), component.wakeNumber_, nullptr};
    // Entries are only emptied, not erased, since Run may be in the middle of the list. They keep
    // their key, so the list stays sorted. Several can share one key when a component was removed
    // and added again before the emptied entry was dropped, hence the loop.
    for (auto at = std::lower_bound(entries_.begin(), entries_.end(), key);
         at != entries_.end() && at->number == key.number; ++at)
        at->component = nullptr;
    std::erase_if(added_, [&](const Entry& entry) { return entry.component == &component; });
}

template <void (Component::*Call)()>
void FrameCalls<Call>::Run() {
    if (!added_.empty()) {
        entries_.insert(entries_.end(), added_.begin(), added_.end());
        std::sort(entries_.begin(), entries_.end());
        added_.clear();
    }
    size_t kept = 0;
    for (size_t i = 0; i < entries_.size(); ++i) {
        Component* component = entries_[i].component;
        if (!component) continue;
        Tree::CallSafely(*component, "a frame's update", [](Component& c) { (c.*Call)(); });
        // The entry is read again by index, because Remove empties it there while the local
        // pointer stays set.
        if (!entries_[i].component) continue;  // its update has disabled or destroyed it
        // A component with actions stays listed even if its own Update isn't wanted.
        if (Event<>* actions = Actions(*component)) {
            Tree::CallSafely(*component, "a frame's action", [&](Component&) { (*actions)(); });
        } else if (!Wanted(*component)) {
            entries_[i].component = nullptr;
        }
    }
    // Moves the remaining entries forward in their order, dropping the emptied ones, so the next
    // Run needs to sort only if something was added.
    for (const Entry& entry : entries_)
        if (entry.component) entries_[kept++] = entry;
    entries_.resize(kept);
}

template <void (Component::*Call)()>
void FrameCalls<Call>::Clear() {
    entries_.clear();
    added_.clear();
}

// --- Scenes ----------------------------------------------------------------------------------------------

std::vector<std::unique_ptr<Scene>>& Tree::AllScenes() { return Get().scenes; }

Scene& Tree::MakeScene(std::string name) {
    auto scene = std::make_unique<Scene>();
    scene->name = std::move(name);
    scene->root.reset(new Object);
    scene->root->name_ = scene->name;
    scene->root->activeInTree_ = true;
    scene->root->scene_ = scene.get();
    // The scene is held by pointer, so the reference stays valid when the list grows.
    return *Get().scenes.emplace_back(std::move(scene));
}

Scene& Tree::Survivors() {
    State& state = Get();
    if (!state.survivors) {
        MakeScene("");
        // Taken out of the list again, so that RunStarts doesn't raise its signal, CleanUp doesn't
        // unload it and AllScenes doesn't show it.
        state.survivors = std::move(state.scenes.back());
        state.scenes.pop_back();
    }
    return *state.survivors;
}

// --- Activity --------------------------------------------------------------------------------------------

void Tree::RefreshRunning(Component& component) {
    const bool running = component.enabled_ && component.awake_ && component.object_->activeInTree_;
    if (running == component.running_) return;
    // Set before any callback: if OnEnable or OnDisable leads back here, the call compares with
    // the new state and doesn't repeat the change.
    component.running_ = running;
    if (!running) {
        Get().updates.Remove(component);
        Get().animations.Remove(component);
        Get().lateUpdates.Remove(component);
        CallSafely(component, "OnDisable", [](Component& c) { c.OnDisable(); });
        return;
    }
    // Queue and lists are filled before OnEnable. If OnEnable disables the component, the nested
    // call can then take it out of the lists, and RunStarts skips it because it isn't running.
    if (!component.started_) Get().starting.push_back(&component);
    if (component.updates_ || component.everyFrame_) Get().updates.Add(component);
    if (component.animates_) Get().animations.Add(component);
    if (component.lateUpdates_) Get().lateUpdates.Add(component);
    CallSafely(component, "OnEnable", [](Component& c) { c.OnEnable(); });
}

void Tree::ListenEveryFrame(Component& component) {
    if (!component.running_) return;
    // Run may have dropped the component for not wanting Update, so it is entered afresh; removing
    // it first prevents a double call. When this happens inside its own Update, the new entry is
    // first used in the next Run.
    Get().updates.Remove(component);
    Get().updates.Add(component);
}

void Tree::Activate(Object& top) {
    auto& touched = Get().touched;
    const size_t begin = touched.size();
    // Puts an object's components before those of its children. A child that is switched off
    // itself is skipped with everything below it.
    const auto mark = [&](auto& self, Object& object) -> void {
        object.activeInTree_ = true;
        for (const auto& component : object.components_) touched.push_back(component.get());
        for (const auto& child : object.children_)
            if (child->active_) self(self, *child);
    };
    mark(mark, top);
    const size_t end = touched.size();
    // Every component is awake before any is enabled. Each step may change the tree; what it destroys stays
    // in memory until the end of the frame.
    for (size_t i = begin; i < end; ++i)
        if (touched[i]->object_->activeInTree_) touched[i]->WakeNow();
    for (size_t i = begin; i < end; ++i)
        if (!touched[i]->IsForgotten()) RefreshRunning(*touched[i]);
    touched.resize(begin);
}

void Tree::Deactivate(Object& top) {
    auto& touched = Get().touched;
    const size_t begin = touched.size();
    // The whole subtree is marked inactive before the first OnDisable runs. Children that were
    // inactive already are skipped, as their components have been through this.
    const auto mark = [&](auto& self, Object& object) -> void {
        object.activeInTree_ = false;
        for (const auto& component : object.components_) touched.push_back(component.get());
        for (const auto& child : object.children_)
            if (child->activeInTree_) self(self, *child);
    };
    mark(mark, top);
    const size_t end = touched.size();
    // Components that another one's OnDisable destroys get their own OnDisable, too.
    for (size_t i = begin; i < end; ++i) {
        // An earlier OnDisable may have activated the object again, in which case its components
        // go on running.
        if (touched[i]->object_->activeInTree_) continue;
        // Done here because RefreshRunning returns early for a component that wasn't running.
        touched[i]->StopRoutines();
        RefreshRunning(*touched[i]);
    }
    touched.resize(begin);
}

// --- The frame -------------------------------------------------------------------------------------------

void Tree::RunStarts() {
    auto& starting = Get().starting;
    // The size is read anew each time: what a Start enables is appended and started in this same
    // pass.
    for (size_t i = 0; i < starting.size(); ++i) {
        Component* component = starting[i].Get();
        // A component that was disabled meanwhile is queued again when it is enabled.
        if (!component || component->started_ || !component->running_) continue;
        // Set before the call, so a Start that throws isn't repeated, and a component queued twice
        // by disabling and enabling starts once.
        component->started_ = true;
        CallSafely(*component, "Start", [](Component& c) { c.Start(); });
    }
    starting.clear();
    // Gathered before the first is raised, so that code run by a signal can change the list of
    // scenes.
    std::vector<Signal> started;
    for (const auto& scene : Get().scenes)
        if (!scene->started.IsEnded()) started.push_back(scene->started);
    for (const Signal& signal : started) signal.Raise();
}

void Tree::RunUpdates() { Get().updates.Run(); }
void Tree::RunAnimations() { Get().animations.Run(); }
void Tree::RunLateUpdates() { Get().lateUpdates.Run(); }

void Tree::DeleteAtFrameEnd(std::unique_ptr<Object> object) {
    Get().deletedObjects.push_back(std::move(object));
}
void Tree::DeleteAtFrameEnd(std::unique_ptr<Component> component) {
    Get().deletedComponents.push_back(std::move(component));
}

void Tree::CleanUp() {
    State& state = Get();
    // OnDestroy may destroy more, which lands in the emptied lists and gets another pass. Each
    // batch is freed only at the end of its pass, so its members can still reach one another in
    // OnDestroy.
    while (!state.deletedObjects.empty() || !state.deletedComponents.empty()) {
        const auto objects = std::move(state.deletedObjects);
        const auto components = std::move(state.deletedComponents);
        state.deletedObjects.clear();
        state.deletedComponents.clear();
        const auto end = [](Component& component) {
            // What never woke gets no OnDestroy.
            if (component.awake_) CallSafely(component, "OnDestroy", [](Component& c) { c.OnDestroy(); });
        };
        const auto endAll = [&](auto& self, Object& object) -> void {
            for (const auto& component : object.components_) end(*component);
            for (const auto& child : object.children_) self(self, *child);
        };
        for (const auto& object : objects) endAll(endAll, *object);
        for (const auto& component : components) end(*component);
    }
    auto& scenes = state.scenes;
    for (size_t i = 0; i < scenes.size();) {
        if (!scenes[i]->unloading) {
            ++i;
            continue;
        }
        // Leaves the list before its signal is raised, so listeners no longer find it there, and
        // is freed after that. The index stays, as the next scene has moved into this place.
        const auto scene = std::move(scenes[i]);
        scenes.erase(scenes.begin() + i);
        scene->gone.Raise();
    }
}

void Tree::ForEachAwake(const std::function<void(Component&)>& call) {
    // Collected first, because a call may change the tree. Components destroyed meanwhile are
    // passed over, new ones aren't called, and disabled ones are included if they are awake.
    std::vector<Ref<Component>> all;
    const auto collect = [&](auto& self, Object& object) -> void {
        for (const auto& component : object.components_)
            if (component->awake_) all.push_back(component.get());
        for (const auto& child : object.children_) self(self, *child);
    };
    for (const auto& scene : Get().scenes) collect(collect, *scene->root);
    if (Get().survivors) collect(collect, *Get().survivors->root);
    for (const auto& component : all)
        if (component) CallSafely(*component, "a notice", call);
}

void Tree::Clear() {
    State& state = Get();
    for (const auto& scene : state.scenes) scene->root->DestroyChildren();
    CleanUp();
    // Objects that survive scenes are destroyed last: OnDestroy of the others may still use them.
    if (state.survivors) state.survivors->root->DestroyChildren();
    CleanUp();
    state.scenes.clear();
    state.survivors.reset();
    // Emptied after the last CleanUp, since an OnDestroy can still enable components and so fill
    // these lists.
    state.starting.clear();
    state.updates.Clear();
    state.animations.Clear();
    state.lateUpdates.Clear();
}

void Tree::Report(const Component& component, const char* what, const char* error) {
    Log::Error("{0}: {1} failed: {2}", component.GetObject().Name(), what, error);
}

}  // namespace engine
