/*
 * Looks sprites up by atlas and name and remembers those it found until Clear is called.
 */
#include "game/chara/SpriteCache.h"

namespace game {

engine::SpriteRef SpriteCache::GetSpriteFromAtlas(std::string_view atlasFile, std::string_view spriteName) {
    std::string key = std::string(atlasFile) + "/" + std::string(spriteName);
    if (const auto known = sprites_.find(key); known != sprites_.end()) return known->second;
    const auto atlas = engine::Assets::Load<engine::SpriteAtlas>(atlasFile);
    const engine::SpriteRef sprite = atlas ? atlas->Find(spriteName) : nullptr;
    // Failures aren't remembered, so a later call for the same name loads the atlas and searches
    // again.
    if (sprite) sprites_.emplace(std::move(key), sprite);
    return sprite;
}

}  // namespace game
