/*
 * Sets a material's look by its name, and leaves the material alone when the name is unknown.
 */
#include "engine/Material.h"

#include <algorithm>
#include <iterator>

namespace engine {

bool FromText(std::string_view text, Material& material) {
    constexpr std::string_view Names[] = {"normal", "grey", "inverted", "additive", "silhouette", "overlay"};
    const auto found = std::find(std::begin(Names), std::end(Names), text);
    if (found == std::end(Names)) return false;
    // The position becomes the enum's value, so Names must keep the order of Look.
    material.look = static_cast<Material::Look>(found - std::begin(Names));
    return true;
}

}  // namespace engine
