#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Math.h"
#include "engine/Signal.h"

// What is loaded by path: from the resources that come with the game, and from bundles that were downloaded.
// A path has no extension; the same path may name a sprite and a layout, and the type decides.
namespace engine {

class Texture;

// A picture, or a part of one. It stays valid while anybody holds it.
struct Sprite {
    std::string name;
    std::shared_ptr<Texture> texture;
    Rect part;  // in the texture's pixels, from the upper left
    Vec2 size;  // as it is shown at its native size
    Vec2 pivot{0.5f, 0.5f};
    float left = 0, bottom = 0, right = 0, top = 0;  // borders of a nine-slice
};
using SpriteRef = std::shared_ptr<const Sprite>;

struct SpriteAtlas {
    std::vector<SpriteRef> sprites;
    SpriteRef Find(std::string_view name) const;
};

struct TextAsset {
    std::string bytes;
};

// A piece of sound that is played as it is.
struct AudioClip;

// A bundle that was opened: an archive with an index of asset names.
class AssetBundle;

class Assets {
public:
    // None when there is no such asset, with one log line. Types: Sprite, SpriteAtlas, TextAsset, Layout,
    // AudioClip, Film.
    template <class T>
    static std::shared_ptr<const T> Load(std::string_view path);
    template <class T>
    static bool Has(std::string_view path);

    // The same without holding up the frame: wait for it, then read it.
    template <class T>
    struct Loading {
        Signal ended;
        std::shared_ptr<std::shared_ptr<const T>> result;

        Signal Ended() const { return ended; }
        const std::shared_ptr<const T>& Get() const { return *result; }
    };
    template <class T>
    static Loading<T> LoadAsync(std::string_view path);

    // Drops what nobody holds any more.
    static void UnloadUnused();
};

}  // namespace engine
