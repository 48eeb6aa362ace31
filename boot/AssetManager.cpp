/*
 * Loads asset bundles by version, keeps the loaded ones by name, and tells which bundle an asset
 * is in. Both ways of loading, a blocking call and a coroutine, share _loadedAssetBundle and reuse
 * an entry for as long as it is loaded. Unload can empty that map, while Reset clears the lists
 * and the asset lookup.
 */
#include "boot/AssetManager.h"

#include <filesystem>

#include "boot/ServerConfig.h"
#include "engine/Http.h"
#include "framework/DebugMessage.h"
#include "framework/Neighbours.h"

namespace game {

using engine::AssetBundle;
using engine::BundleCache;

void AssetManager::Init() {
    auto& neighbours = Neighbours::Get();
    neighbours.ResourcesUrl = [] { return ServerConfig::ResourcesUrl; };
    neighbours.UnloadAssets = [] {
        // Asks for the instance at the time of the call, since there may be none.
        if (Instance()) Instance()->Unload(true);
    };
}

const AssetManager::AssetInfo* AssetManager::Find(std::string_view path) const {
    const std::string key = AssetBundle::StemOf(path);
    // A path without a stem counts as not found. The pointer leads into the map, so it must not be
    // used after Reset.
    const auto found = key.empty() ? _assetToBundle.end() : _assetToBundle.find(key);
    return found == _assetToBundle.end() ? nullptr : &found->second;
}

std::string AssetManager::StripPathExtension(std::string_view assetName) {
    return std::filesystem::path(assetName).replace_extension().generic_string();
}

namespace {

std::string AddressOf(const engine::BundleVersion& version) {
    return AssetManager::GetAssetBundleAddress() + engine::Http::EncodePath(version.name);
}

void ReportMissing() {
    if (auto* debug = DebugMessage::Instance()) debug->Log("Load Asset Bundle failed!");
}

}  // namespace

std::shared_ptr<AssetBundle> AssetManager::LoadAssetBundleInCache(const engine::BundleVersion& version) {
    // This makes an entry even when the load fails. It then stays null, and the next call tries
    // again.
    auto& bundle = _loadedAssetBundle[version.name];
    if (!bundle || !bundle->IsLoaded()) bundle = BundleCache::RequestAndWait(AddressOf(version), version);
    if (!bundle) ReportMissing();
    return bundle;
}

engine::Routine AssetManager::LoadAssetBundleInCache(std::shared_ptr<CachedArgument> args) {
    const auto known = _loadedAssetBundle.find(args->Cached.name);
    if (known != _loadedAssetBundle.end() && known->second && known->second->IsLoaded()) {
        args->Bundle = known->second;
        co_return;
    }
    const engine::BundleRequest request = BundleCache::Request(AddressOf(args->Cached), args->Cached);
    co_await request;
    args->Bundle = request.Bundle();
    if (args->Bundle) {
        // Looks the name up afresh, since the map may have changed during the wait.
        _loadedAssetBundle[args->Cached.name] = args->Bundle;
    } else {
        ReportMissing();
    }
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
    // The map is already empty when the first bundle unloads.
    for (const auto& [name, bundle] : std::exchange(_loadedAssetBundle, {}))
        if (bundle) bundle->Unload();
}

}  // namespace game
