#include "framework/util/Singleton.h"

#include <vector>

#include "framework/util/ThreadSingleton.h"

namespace game {
namespace {

// The singletons that were made, each as the function that destroys it.
class Instances {
public:
    ~Instances() { Destroy(); }
    void Add(std::function<void()> destroy) { destroyers_.push_back(std::move(destroy)); }
    void Destroy() {
        // The newest first, since it may use the older ones while it ends.
        while (!destroyers_.empty()) {
            const auto destroy = std::move(destroyers_.back());
            destroyers_.pop_back();
            destroy();
        }
    }

private:
    std::vector<std::function<void()>> destroyers_;
};

// Not destroyed when the process ends: objects that are destroyed even later may still use the singletons.
Instances& ProcessInstances() {
    static Instances* instances = new Instances;
    return *instances;
}

thread_local Instances threadInstances;

}  // namespace

void detail::RegisterSingleton(std::function<void()> destroy) { ProcessInstances().Add(std::move(destroy)); }
void detail::RegisterThreadSingleton(std::function<void()> destroy) {
    threadInstances.Add(std::move(destroy));
}

void DestroySingletons() {
    ProcessInstances().Destroy();
    threadInstances.Destroy();
}

}  // namespace game
