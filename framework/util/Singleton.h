#pragma once

#include <functional>

#include "engine/assets/Scenes.h"
#include "engine/objects/Component.h"

namespace game {

// A service that is a component of a loaded scene, mostly of the global one. `Instance` finds it and never
// makes it: none while no scene has one.
template <class T>
class SingletonBehaviour : public engine::Component {
public:
    static T* Instance() {
        if (T* known = instance_.Get()) return known;
        T* found = engine::Scenes::Find<T>();
        instance_ = found;
        if (found) found->WakeNow();  // it is set up, however early it is needed
        return found;
    }

    // Called once, when the component is created. Subclasses set themselves up here.
    virtual void Init() {}

    void Awake() override { Init(); }
    void OnDestroy() override { instance_ = nullptr; }

private:
    static inline engine::Ref<T> instance_;
};

namespace detail {
void RegisterSingleton(std::function<void()> destroy);
}

// Ends every Singleton, so that the next use makes a new one. Only for a start from scratch, as tests need
// it.
void DestroySingletons();

// A service that needs no engine calls. It is made on first use and stays until the process ends.
template <class T>
class Singleton {
public:
    static T* Instance() {
        if (!instance_) {
            instance_ = new T;
            detail::RegisterSingleton([] { delete std::exchange(instance_, nullptr); });
        }
        return instance_;
    }

protected:
    Singleton() = default;
    ~Singleton() = default;

private:
    static inline T* instance_ = nullptr;
};

}  // namespace game
