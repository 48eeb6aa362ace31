#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/AssetFile.h"
#include "engine/base/Math.h"
#include "engine/base/Signal.h"

// What is loaded by path: from the resources that come with the game, and from bundles that were downloaded.
// A path has no extension; the same path may name a sprite and a layout, and the type decides. How a type is
// read is defined in its own source file (AssetFile.h).
namespace engine {

class Texture;
class AssetCache;

// A picture, or a part of one. It stays valid as long as something refers to it.
struct Sprite {
    std::string name;
    std::shared_ptr<Texture> texture;
    Rect part;  // in the texture's pixels, from the upper left
    Vec2 size;  // as it is shown at its native size
    Vec2 pivot{0.5f, 0.5f};
    float left = 0, bottom = 0, right = 0, top = 0;  // borders of a nine-slice

    // Where a piece of the sprite lies in the texture, 0 … 1. The piece is given in the sprite's own pixels.
    // Both count from the upper left.
    Rect PartOfTexture(const Rect& piece) const;
};
using SpriteRef = std::shared_ptr<const Sprite>;

// Each of its sprites keeps the whole atlas in memory, so that it is read once for all of them.
struct SpriteAtlas : std::enable_shared_from_this<SpriteAtlas> {
    std::vector<SpriteRef> sprites;
    SpriteRef Find(std::string_view name) const;
};

// Texts, tables and other data: .txt, .json or .bytes.
struct TextAsset {
    std::string bytes;
};

struct AssetLoadingState {
    Signal ended;
    std::shared_ptr<const void> asset;
};

// An asset that is being read; wait for it, then take it.
template <class T>
class AssetLoading {
public:
    explicit AssetLoading(std::shared_ptr<AssetLoadingState> state) : state_(std::move(state)) {}

    Signal Ended() const { return state_->ended; }
    std::shared_ptr<const T> Get() const { return std::static_pointer_cast<const T>(state_->asset); }

private:
    std::shared_ptr<AssetLoadingState> state_;
};

class AssetBundle;

class Assets {
public:
    // None when there is no such asset, with one log line. Types: Sprite, SpriteAtlas, Texture,
    // TextAsset, Layout, Motion, FigureData, Emitter, AudioClip, Film. What was loaded is kept until
    // UnloadUnused.
    template <class T>
    static std::shared_ptr<const T> Load(std::string_view path) {
        return std::static_pointer_cast<const T>(Load(AssetTypeOf<T>(), path));
    }
    // The same without holding up the frame.
    template <class T>
    static AssetLoading<T> LoadAsync(std::string_view path) {
        return AssetLoading<T>(LoadAsync(AssetTypeOf<T>(), path));
    }
    template <class T>
    static bool Has(std::string_view path) {
        return Has(AssetTypeOf<T>(), path);
    }
    // The bytes of the asset's file, not decoded. None when there is no such file.
    template <class T>
    static std::optional<std::string> Read(std::string_view path) {
        return Read(AssetTypeOf<T>(), path);
    }

    // Finds the bundle that has an asset, and opens it if need be. Called with the result of
    // AssetBundle::StemOf, before the loaded bundles are searched.
    using BundleFinder = std::function<std::shared_ptr<AssetBundle>(const std::string& stem)>;
    // LoadAsync calls `openFinder` instead, which only gives bundles that are open already.
    static void SetBundleFinder(BundleFinder finder, BundleFinder openFinder = {});

    // Frees the assets that nothing refers to any more, of one type or of all.
    static void UnloadUnused() { UnloadUnused(nullptr); }
    template <class T>
    static void UnloadUnused() {
        UnloadUnused(&AssetTypeOf<T>());
    }

private:
    friend class Engine;
    static std::shared_ptr<const void> Load(const AssetType& type, std::string_view path);
    static std::shared_ptr<AssetLoadingState> LoadAsync(const AssetType& type, std::string_view path);
    static bool Has(const AssetType& type, std::string_view path);
    static std::optional<std::string> Read(const AssetType& type, std::string_view path);
    static void UnloadUnused(const AssetType* type);
    enum class Wait { No, ForBundle };
    // The bundle that has the asset; of several that are loaded, the newest.
    static std::shared_ptr<AssetBundle> FindBundle(const AssetType& type, const std::string& stem,
                                                   Wait wait = Wait::ForBundle);
    static void Clear();
};

// A bundle of assets that was opened. Assets looks for a path in the loaded bundles, the newest first, and
// then in the game's own resources.
class AssetBundle {
public:
    // None, with a log line, when the file is missing or damaged.
    static std::shared_ptr<AssetBundle> Open(const std::filesystem::path& file, std::string name);
    static std::shared_ptr<AssetBundle> Open(std::shared_ptr<const Bundle> archive, std::string name);

    // How bundles name their assets: "Asset/Shop/Gem1" is "assets/assetbundleresources/shop/gem1" and an
    // extension. Empty for paths that don't begin with "Asset/", which never lie in bundles.
    static std::string StemOf(std::string_view path);

    const std::string& Name() const { return name_; }
    const std::vector<std::string>& AssetNames() const;
    // By the asset's name in this bundle. An extension in the name is ignored: the type decides.
    template <class T>
    std::shared_ptr<const T> Load(std::string_view assetName) {
        return std::static_pointer_cast<const T>(Load(AssetTypeOf<T>(), assetName));
    }
    template <class T>
    AssetLoading<T> LoadAsync(std::string_view assetName) {
        return AssetLoading<T>(LoadAsync(AssetTypeOf<T>(), assetName));
    }

    // Nothing can be loaded from it afterwards. Assets that were loaded before stay valid.
    void Unload();
    bool IsLoaded() const { return archive_ != nullptr; }
    static void UnloadAll();

private:
    friend class Assets;
    bool Has(const AssetType& type, std::string_view assetName) const;
    std::shared_ptr<const void> Load(const AssetType& type, std::string_view assetName);
    std::shared_ptr<AssetLoadingState> LoadAsync(const AssetType& type, std::string_view assetName);

    std::string name_;
    std::shared_ptr<const Bundle> archive_;
    std::shared_ptr<AssetCache> made_;
};

}  // namespace engine
