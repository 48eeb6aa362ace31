#include "game/assets/AssetManager.h"

#include <filesystem>

#include "engine/Http.h"
#include "framework/DebugMessage.h"
#include "framework/Neighbours.h"
#include "framework/ServerConfig.h"

namespace game {

using engine::AssetBundle;
using engine::BundleCache;

void AssetManager::Init() {
    // Whatever asks for an asset by its path, a layout included, finds it so.
    using Self = engine::Ref<AssetManager>;
    engine::Assets::SetBundleFinder([self = Self(this)](const std::string& stem) {
        const auto* version = self ? self->FindBundle(stem) : nullptr;
        return version ? self->LoadAssetBundleInCache(*version) : nullptr;
    });
    auto& neighbours = Neighbours::Get();
    neighbours.ResourcesUrl = [] { return ServerConfig::ResourcesUrl; };
    neighbours.UnloadAssets = [] {
        if (Instance()) Instance()->Unload(true);
    };
    neighbours.LoadSprite = [](const std::string& path, std::function<void(SpriteRef)> onLoaded) {
        if (!Instance()) return onLoaded(nullptr);
        Instance()->AsyncLoad<engine::Sprite>(path, std::move(onLoaded));
    };
}

const engine::BundleVersion* AssetManager::FindBundle(const std::string& stem) const {
    const auto found = _assetToBundle.find(stem);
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
    auto& bundle = _loadedAssetBundle[version.name];
    if (!bundle || !bundle->IsLoaded()) bundle = BundleCache::RequestAndWait(AddressOf(version), version);
    if (!bundle) ReportMissing();
    return bundle;
}

engine::Routine AssetManager::OpenBundleOf(std::string path) {
    const auto* found = FindBundle(AssetBundle::StemOf(path));
    if (!found) co_return;
    const engine::BundleVersion version = *found;
    if (const auto& open = _loadedAssetBundle[version.name]; open && open->IsLoaded()) co_return;
    const engine::BundleRequest request = BundleCache::Request(AddressOf(version), version);
    co_await request;
    _loadedAssetBundle[version.name] = request.Bundle();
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
    for (const auto& [name, bundle] : std::exchange(_loadedAssetBundle, {}))
        if (bundle) bundle->Unload();
}

}  // namespace game
