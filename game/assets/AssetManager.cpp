/*
 * Leads asset lookups to the downloaded bundles and keeps opened bundles for reuse. A lookup turns
 * an asset's stem into a BundleVersion through _assetToBundle, then into an open bundle through
 * _loadedAssetBundle, which is keyed by bundle name. A bundle is opened either by blocking in
 * LoadAssetBundleInCache or by awaiting OpenBundleOf. Init hands the finders to engine::Assets and
 * fills the hooks, so it has to run before either is used.
 */
#include "game/assets/AssetManager.h"

#include <filesystem>

#include "engine/system/Http.h"
#include "framework/ServerConfig.h"
#include "framework/shared/GameHooks.h"
#include "framework/widget/DebugMessage.h"

namespace game {

using engine::AssetBundle;
using engine::BundleCache;
using engine::BundleVersion;

void AssetManager::Init() {
    // engine::Assets finds the assets in bundles through these functions, also those that a layout names.
    const auto findWith = [this](std::shared_ptr<AssetBundle> (AssetManager::*open)(const BundleVersion&)) {
        // `self` is tested at each call because the finder is kept after Init returns. Without a
        // manager, or for a stem that no bundle lists, the finder gives none.
        return [open, self = engine::Ref<AssetManager>(this)](const std::string& stem) {
            const auto* version = self ? self->FindBundle(stem) : nullptr;
            return version ? ((*self).*open)(*version) : nullptr;
        };
    };
    // The first finder opens a closed bundle and waits for it; the second gives only a bundle that
    // is open already.
    engine::Assets::SetBundleFinder(findWith(&AssetManager::LoadAssetBundleInCache),
                                    findWith(&AssetManager::FindOpenBundle));
    auto& hooks = GameHooks::Get();
    hooks.ResourcesUrl = [] { return ServerConfig::ResourcesUrl; };
    hooks.UnloadAssets = [] {
        if (Instance()) Instance()->Unload(true);
    };
    hooks.LoadSprite = [](const std::string& path, std::function<void(SpriteRef)> onLoaded) {
        // The callback still runs, with no picture, so the caller isn't left waiting.
        if (!Instance()) return onLoaded(nullptr);
        Instance()->AsyncLoad<engine::Sprite>(path, std::move(onLoaded));
    };
}

const BundleVersion* AssetManager::FindBundle(const std::string& stem) const {
    const auto found = _assetToBundle.find(stem);
    return found == _assetToBundle.end() ? nullptr : &found->second;
}

std::string AssetManager::StripPathExtension(std::string_view assetName) {
    // Only the last extension goes: "icons/a.b.png" becomes "icons/a.b".
    return std::filesystem::path(assetName).replace_extension().generic_string();
}

namespace {

std::string AddressOf(const BundleVersion& version) {
    return AssetManager::GetAssetBundleAddress() + engine::Http::EncodePath(version.name);
}

void ReportMissing() {
    if (auto* debug = DebugMessage::Instance()) debug->Log("Load Asset Bundle failed!");
}

}  // namespace

std::shared_ptr<AssetBundle> AssetManager::LoadAssetBundleInCache(const BundleVersion& version) {
    if (auto open = FindOpenBundle(version)) return open;
    // A failed request leaves a null entry, which FindOpenBundle counts as not open, so the next
    // call tries again.
    auto& bundle = _loadedAssetBundle[version.name];
    bundle = BundleCache::RequestAndWait(AddressOf(version), version);
    if (!bundle) ReportMissing();
    return bundle;
}

std::shared_ptr<AssetBundle> AssetManager::FindOpenBundle(const BundleVersion& version) {
    const auto& bundle = _loadedAssetBundle[version.name];
    return bundle && bundle->IsLoaded() ? bundle : nullptr;
}

engine::Routine AssetManager::OpenBundleOf(std::string path) {
    const auto* found = FindBundle(AssetBundle::StemOf(path));
    if (!found || FindOpenBundle(*found)) co_return;
    // A copy, because Reset may clear the map that `found` points into while the routine waits.
    const BundleVersion version = *found;
    const engine::BundleRequest request = BundleCache::Request(AddressOf(version), version);
    co_await request;
    _loadedAssetBundle[version.name] = request.Bundle();
    if (request.IsFailed()) ReportMissing();
}

void AssetManager::Reset() {
    AssetBundle::UnloadAll();
    _assetBundleList.clear();
    _cachedAssetBundles.clear();
    _assetToBundle.clear();
}

void AssetManager::Unload(bool unloadAll) {
    engine::Assets::UnloadUnused();
    if (!unloadAll) return;
    // The map is emptied before the first bundle is unloaded. Entries can be null, since
    // FindOpenBundle adds one for a name it doesn't know yet.
    for (const auto& [name, bundle] : std::exchange(_loadedAssetBundle, {}))
        if (bundle) bundle->Unload();
}

}  // namespace game
