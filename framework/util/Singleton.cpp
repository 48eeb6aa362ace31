#include "framework/util/Singleton.h"

#include <vector>

#include "framework/util/ThreadSingleton.h"

namespace game {
namespace {

class Made {
public:
    ~Made() { Destroy(); }
    void Add(std::function<void()> destroy) { made_.push_back(std::move(destroy)); }
    void Destroy() {
        // The newest first, since it may use the older ones while it ends.
        while (!made_.empty()) {
            const auto destroy = std::move(made_.back());
            made_.pop_back();
            destroy();
        }
    }

private:
    std::vector<std::function<void()>> made_;
};

// Not destroyed when the process ends: objects that are destroyed even later may still use the singletons.
Made& OfTheProcess() {
    static Made* made = new Made;
    return *made;
}

thread_local Made ofThisThread;

}  // namespace

void detail::RegisterSingleton(std::function<void()> destroy) { OfTheProcess().Add(std::move(destroy)); }
void detail::RegisterThreadSingleton(std::function<void()> destroy) { ofThisThread.Add(std::move(destroy)); }

void DestroySingletons() {
    OfTheProcess().Destroy();
    ofThisThread.Destroy();
}

}  // namespace game
