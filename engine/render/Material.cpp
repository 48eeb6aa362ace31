/*
 * Reads a look by its name, listed in the order of Material::Look; color and phase stay untouched.
 */
#include "engine/render/Material.h"

#include "engine/base/Names.h"

namespace engine {

bool FromText(std::string_view text, Material& material) {
    return FromNames(text, {"normal", "grey", "inverted", "additive", "silhouette", "overlay"},
                     material.look);
}

}  // namespace engine
