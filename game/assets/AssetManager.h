#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <variant>
#include <vector>

#include "engine/assets/Assets.h"
#include "engine/assets/BundleCache.h"
#include "engine/assets/Layout.h"
#include "engine/motion/Film.h"
#include "engine/sound/AudioClip.h"
#include "framework/util/Singleton.h"

namespace Msg {
enum ItemType : int;
}

namespace game {

// Loads pictures, layouts, clips and data by path. An asset whose path begins with "Asset/" comes from the
// downloaded bundles, if one of them has it. All other assets come with the game.
//
//     _icon->SetSprite(AssetManager::Instance()->LoadCharacterIcon(charaId));
//     AssetManager::Instance()->AsyncLoadCharacterIcon(charaId, Guard([this](SpriteRef icon) { … }));
//     _icon.Load(&AssetManager::AsyncLoadCharacterIcon, charaId);  // for an AsyncImage of a layout
//
// For a missing asset a loader gives its default picture, or none. Functions that return the asset may hold
// up the frame while a bundle is opened; those with a callback load one after another in the background.
class AssetManager : public SingletonBehaviour<AssetManager> {
public:
    template <class T>
    using Asset = std::shared_ptr<const T>;
    template <class T>
    using OnLoaded = std::function<void(Asset<T>)>;
    using SpriteRef = engine::SpriteRef;
    using OnSprite = OnLoaded<engine::Sprite>;
    using TemplateRef = Asset<engine::Layout>;  // what objects are made from
    using OnTemplate = OnLoaded<engine::Layout>;
    using Started = engine::RoutineRef;

    template <class T>
    Asset<T> Load(std::string_view path) {
        return engine::Assets::Load<T>(path);
    }
    // Loads `otherwise` when there is nothing at `path`.
    template <class T>
    engine::Routine Load(std::string path, OnLoaded<T> onComplete, std::string otherwise = {});
    template <class T>
    Started AsyncLoad(std::string path, OnLoaded<T> onComplete, std::string otherwise = {}) {
        return StartRoutine(Load<T>(std::move(path), std::move(onComplete), std::move(otherwise)));
    }

    // --- Characters, monsters and titans by their ids. For an unknown id they load a substitute. ---
    TemplateRef LoadCharaBustUp(int32_t charaMstId);
    Started AsyncLoadCharaBustUp(int32_t charaMstId, OnTemplate onComplete);
    TemplateRef LoadGachaChara(int32_t charaMstId);
    TemplateRef LoadCharaPvpOsvek(int32_t charaMstId);
    Started AsyncLoadPvpCharaOsvek(int32_t charaMstId, OnTemplate onComplete);
    TemplateRef LoadMonsterOsvek(int32_t monsterId);
    TemplateRef LoadTitanOsvek(int32_t titanId);
    TemplateRef LoadTitanPreview(int32_t titanId);
    Started AsyncLoadEventLoginBonus(int32_t eventId, OnTemplate onComplete);  // none for an unknown id
    // The character's figure alone, without what its detail popup adds.
    engine::Object* LoadAndInstantiateNormal(int32_t charaMstId, engine::Object* parent);

    SpriteRef LoadCharacterIcon(int32_t charaMstId);  // below 0: the icon for nobody
    Started AsyncLoadCharacterIcon(int32_t charaMstId, OnSprite onComplete);
    SpriteRef LoadCharacterFullImage(int32_t charaMstId);
    Started AsyncLoadCharaFullImage(int32_t charaMstId, OnSprite onComplete);  // none for an unknown id
    SpriteRef LoadMonsterIcon(int32_t monsterId);
    Started AsyncLoadMonsterIcon(int32_t monsterId, OnSprite onComplete);
    SpriteRef LoadTitanIcon(int32_t titanId);
    Started AsyncLoadTitanIcon(int32_t titanId, OnSprite onComplete);

    // --- Items by id or by the name of their picture ---
    SpriteRef LoadItemIcon(int32_t itemId, Msg::ItemType type);
    // Never calls back for a type that isn't one of the three.
    Started AsyncLoadItemIcon(int32_t itemId, Msg::ItemType type, OnSprite onComplete);
    SpriteRef LoadBattleItemIcon(int32_t itemId);
    SpriteRef LoadBattleItemIcon(std::string_view iconName);
    Started AsyncLoadBattleItemIcon(int32_t itemId, OnSprite onComplete);
    Started AsyncLoadBattleItemIcon(std::string_view iconName, OnSprite onComplete);
    SpriteRef LoadMaterialtemIcon(int32_t itemId);
    SpriteRef LoadMaterialtemIcon(std::string_view iconName);
    Started AsyncLoadMaterialItemIcon(int32_t itemId, OnSprite onComplete);
    Started AsyncLoadMaterialItemIcon(std::string_view iconName, OnSprite onComplete);
    SpriteRef LoadGeneralItemIcon(int32_t itemId);
    SpriteRef LoadGeneralItemIcon(std::string_view iconName);
    Started AsyncLoadGeneralItemIcon(int32_t itemId, OnSprite onComplete);
    Started AsyncLoadGeneralItemIcon(std::string_view iconName, OnSprite onComplete);

    SpriteRef LoadEquipIcon(int32_t equipMstId);
    Started AsyncLoadEquipIcon(int32_t equipMstId, OnSprite onComplete);

    // --- Other pictures ---
    Started AsyncLoadSprite(std::string path, OnSprite onComplete) {
        return AsyncLoad<engine::Sprite>(std::move(path), std::move(onComplete));
    }
    SpriteRef LoadAvatarPin(int32_t pinId);
    Started AsyncLoadAvatarPin(int32_t pinId, OnSprite onComplete);
    SpriteRef LoadAvatarBorder(int32_t borderId);
    Started AsyncLoadAvatarBorder(int32_t borderId, OnSprite onComplete);
    SpriteRef LoadBuffIcon(std::string_view iconName);
    SpriteRef LoadGachaBanner(std::string_view fileName);
    Started AsyncLoadGachaBanner(std::string_view fileName, OnSprite onComplete);
    Started AsyncLoadGachaTopImage(int32_t gachaMstId, OnSprite onComplete);
    SpriteRef LoadShopIcon(std::string_view name);
    Started LoadShopIcon(std::string_view name, OnSprite onComplete);
    Started AsyncLoadGuildIcon(std::string_view fileName, OnSprite onComplete);
    SpriteRef LoadDecoSprite(int32_t decorationId, int32_t positionId);  // position below 0: the background
    SpriteRef LoadQuestBg(int32_t bgId, bool isDay);
    SpriteRef LoadDungeonBg();
    // "Common:NAME" is a picture of the common atlas, "Prefab:NAME" a template, all else a picture's path.
    using DungeonIcon = std::variant<SpriteRef, TemplateRef>;
    void LoadDungeonIcon(std::string_view path, std::function<void(DungeonIcon)> action);
    // One sprite of the atlas at that path.
    SpriteRef LoadSpriteFromSheet(std::string_view path, std::string_view spriteName);

    // --- Sounds, texts and films ---
    Asset<engine::AudioClip> LoadAudioClip(std::string_view path);  // silence for an unknown path
    Started LoadAudioClip(std::string_view path, OnLoaded<engine::AudioClip> onComplete);
    Asset<engine::TextAsset> LoadOpeningJsonText();
    Started AsyncLoadOpeningMovie(OnLoaded<engine::Film> onComplete);
    Asset<engine::TextAsset> LoadSoundData();
    Started AsyncLoadSoundData(OnLoaded<engine::TextAsset> onComplete);

    // --- The bundles: AssetDownload.cpp ---
    // The group that every start brings up to date.
    static constexpr std::string_view ASSET_DEFAULT = "build";
    static constexpr std::string_view AssetVersionFileName = "assetbundlelist.json";
    // 1 MiB: before a larger download the player is asked.
    static constexpr int32_t AskAboveBytes = 1 << 20;

    struct AssetBundleItem {
        std::string Path;  // "build/chara": its group, and its name there
        engine::Hash Hash;
    };
    using SizePopup = std::function<void(int32_t bytes, std::function<void()> onConfirm)>;

    // Downloads the bundles of a group that this device lacks, and lists the assets in all of them. After a
    // failure (IsError) the next call goes on where this one ended. With skipMasterSize the sizes of sounds
    // and master data don't count. Unloads all bundles first.
    engine::Routine DownloadAssetBundles(SizePopup onSizePopup, std::function<void(float)> onUpdateProgress,
                                         std::string group, bool skipMasterSize);
    int32_t TotalDownloadSize() const { return _totalDownloadSize; }  // in bytes, before the download
    bool IsError() const { return !_downloadError.empty(); }
    const std::string& Error() const { return _downloadError; }  // as the player reads it
    std::vector<AssetBundleItem> GetAssetBundleAvailable(std::string_view group) const;
    static std::string GetAssetBundleAddress();
    static std::string StripPathExtension(std::string_view assetName);

    void Reset();  // forgets all bundles until the next download
    // Frees unused assets; with unloadAll it also closes the open bundles.
    void Unload(bool unloadAll);

    void Init() override;

private:
    // `stem` is what AssetBundle::StemOf gives; none for assets that come with the game.
    const engine::BundleVersion* FindBundle(const std::string& stem) const;
    // Opens a bundle, which stays open until it is unloaded, and blocks the frame meanwhile. None, with a log
    // line, when it can't be opened.
    std::shared_ptr<engine::AssetBundle> LoadAssetBundleInCache(const engine::BundleVersion& version);
    // None when the bundle isn't open.
    std::shared_ptr<engine::AssetBundle> FindOpenBundle(const engine::BundleVersion& version);
    // Opens the bundle that has the asset at `path`, if there is one, without blocking the frame.
    engine::Routine OpenBundleOf(std::string path);

    engine::Routine DownloadAssetVersionFile();
    engine::Routine DownloadAssetSize(std::vector<AssetBundleItem> assetList, bool skipMaster);
    engine::Routine DownloadBundles(std::vector<AssetBundleItem> items,
                                    std::function<void(float)> onProgress);

    std::vector<AssetBundleItem> _assetBundleList;
    int32_t _totalDownloadSize = 0;
    std::string _downloadError;
    std::map<std::string, engine::BundleVersion> _cachedAssetBundles;
    std::unordered_map<std::string, engine::BundleVersion> _assetToBundle;
    std::map<std::string, std::shared_ptr<engine::AssetBundle>> _loadedAssetBundle;
    bool _isAsyncLoading = false;
};

// --- Inside ----------------------------------------------------------------------------------------------

template <class T>
engine::Routine AssetManager::Load(std::string path, OnLoaded<T> onComplete, std::string otherwise) {
    co_await engine::Until([this] { return !std::exchange(_isAsyncLoading, true); });
    // However this load ends, the next one may begin.
    const std::shared_ptr<void> end(nullptr, Guard([this](void*) { _isAsyncLoading = false; }));
    const std::string places[] = {std::move(path), std::move(otherwise)};
    Asset<T> asset;
    for (const std::string& place : places) {
        if (asset || place.empty()) continue;
        co_await OpenBundleOf(place);
        const auto loading = engine::Assets::LoadAsync<T>(place);
        co_await loading;
        asset = loading.Get();
    }
    if (onComplete) onComplete(asset);
}

}  // namespace game
