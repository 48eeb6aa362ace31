#pragma once

#include <string>
#include <string_view>
#include <unordered_map>

#include "engine/assets/Assets.h"
#include "framework/util/Singleton.h"

namespace game {

// Sprites of the built-in atlases, kept while the screens that show many of them are open.
class SpriteCache : public Singleton<SpriteCache> {
public:
    // None when there is no such atlas, or it has no such sprite.
    engine::SpriteRef GetSpriteFromAtlas(std::string_view atlasFile, std::string_view spriteName);
    void Clear() { sprites_.clear(); }

private:
    std::unordered_map<std::string, engine::SpriteRef> sprites_;
};

}  // namespace game
