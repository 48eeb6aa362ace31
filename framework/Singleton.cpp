#include "framework/Singleton.h"

#include <utility>
#include <vector>

namespace game {
namespace {

std::vector<std::function<void()>>& Made() {
    static std::vector<std::function<void()>> made;
    return made;
}

}  // namespace

void detail::RegisterSingleton(std::function<void()> destroy) { Made().push_back(std::move(destroy)); }

void DestroySingletons() {
    // The newest first, since it may use the older ones while it ends.
    while (!Made().empty()) {
        const auto destroy = std::move(Made().back());
        Made().pop_back();
        destroy();
    }
}

}  // namespace game
