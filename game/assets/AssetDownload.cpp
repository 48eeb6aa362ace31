/*
 * Brings the asset bundles of one group onto the device and fills _assetToBundle, which leads from
 * an asset's path without extension to the bundle that holds it. DownloadAssetBundles drives the
 * run: it fetches the version list, adds up the sizes, has a large download confirmed, then takes
 * the bundles in turn. The steps pass results on through members, and _cachedAssetBundles must be
 * loaded before the sizes are counted, since it decides which bundles are left out. A failing step
 * puts a text into _downloadError and ends.
 */
#include "game/assets/AssetManager.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>
#include <nlohmann/json.hpp>

#include "data/masterdata/MstDataManager.h"
#include "engine/base/Log.h"
#include "engine/system/Http.h"
#include "engine/system/System.h"
#include "framework/FileUploadUtil.h"
#include "framework/ServerConfig.h"
#include "framework/shared/DataStorage.h"
#include "framework/widget/DebugMessage.h"
#include "game/sound/SonqSoundManager.h"

namespace game {

using engine::BundleCache;
using engine::Http;
using engine::Log;
using engine::Routine;

namespace {

// The value is 64 bits wide before the shift, because 4 << 30 doesn't fit a 32-bit int.
constexpr int64_t CacheBytes = int64_t{4} << 30;
// 150 days, which is 12,960,000 seconds.
constexpr int64_t CacheSeconds = 150 * 24 * 60 * 60;

// None when the text isn't a list of bundles. Entries without a valid hash are left out.
std::optional<std::vector<AssetManager::AssetBundleItem>> ReadList(std::string_view text) {
    constexpr std::string_view ByteOrderMark = "\xEF\xBB\xBF";
    if (text.size() > 2 && text.starts_with(ByteOrderMark)) text.remove_prefix(ByteOrderMark.size());
    const auto list = nlohmann::json::parse(text, nullptr, /*allow_exceptions=*/false);
    // Text that can't be parsed gives a discarded value, which isn't an object either. An object
    // without an "Items" array counts as a valid but empty list.
    if (!list.is_object()) return {};
    std::vector<AssetManager::AssetBundleItem> items;
    const auto listed = list.find("Items");
    if (listed == list.end() || !listed->is_array()) return items;
    for (const auto& item : *listed) {
        // A missing key, a value that isn't a string and an entry that isn't an object read as
        // empty text, so one odd entry doesn't end the loop.
        const auto text = [&](const char* key) {
            const auto value = item.is_object() ? item.find(key) : item.end();
            return value != item.end() && value->is_string() ? value->template get<std::string>() : "";
        };
        const auto hash = engine::Hash::FromText(text("Hash"));
        if (hash) {
            items.push_back({text("Path"), *hash});
        } else {
            Log::Error("The list of bundles gives no hash for \"{0}\"", text("Path"));
        }
    }
    return items;
}

// The size that the server names, or 0.
int64_t LengthOf(const engine::HttpRequest& request) {
    const std::string text = request.Header("Content-Length");
    int64_t length = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), length);
    // The number must fill the whole header: "120" gives 120, while "120 B", a missing header or a
    // negative number gives 0.
    return error == std::errc() && end == text.data() + text.size() ? std::max<int64_t>(length, 0) : 0;
}

// 1.5 megabytes become 1,572,864 bytes.
int64_t BytesOf(float megabytes) { return static_cast<int64_t>(std::nearbyint(megabytes * 1024 * 1024)); }

}  // namespace

// Empty when no resource server is set, which DownloadAssetBundles takes as nothing to download.
// macOS shares the iOS folder, and other platforms use the Android one.
std::string AssetManager::GetAssetBundleAddress() {
    if (ServerConfig::ResourcesUrl.empty()) return {};
    const auto platform = engine::System::CurrentPlatform();
    const bool isApple = platform == engine::Platform::IOS || platform == engine::Platform::MacOS;
    return ServerConfig::ResourcesUrl + (isApple ? "/AssetBundles/iOS/" : "/AssetBundles/Android/");
}

std::vector<AssetManager::AssetBundleItem> AssetManager::GetAssetBundleAvailable(
    std::string_view group) const {
    std::vector<AssetBundleItem> items;
    // The slash keeps a group "ui" from also taking in "ui2/panel".
    for (const AssetBundleItem& item : _assetBundleList)
        if (item.Path.starts_with(std::string(group) + "/")) items.push_back(item);
    return items;
}

// The parameters are taken by value because the routine pauses: its own copies stay valid after
// the caller's variables are gone.
Routine AssetManager::DownloadAssetBundles(SizePopup onSizePopup, std::function<void(float)> onUpdateProgress,
                                           std::string group, bool skipMasterSize) {
    // Calling an empty std::function throws, so a function that does nothing stands in and later
    // calls need no check.
    if (!onUpdateProgress) onUpdateProgress = [](float) {};
    _downloadError.clear();
    engine::AssetBundle::UnloadAll();
    Log::Info("Get asset bundle path {0}", GetAssetBundleAddress());
    if (GetAssetBundleAddress().empty()) {
        Log::Info("Get asset bundle path is empty. Download asset end");
        onUpdateProgress(1);
        co_return;
    }
    BundleCache::SetLimits(CacheBytes, CacheSeconds);
    _cachedAssetBundles = DataStorage::LoadCachedBundle().value_or(DataStorage::CachedBundles());
    Log::Info("Cached asset bundle loaded");

    co_await DownloadAssetVersionFile();
    if (IsError()) co_return;
    const std::vector<AssetBundleItem> items = GetAssetBundleAvailable(group);
    if (items.empty()) {
        Log::Info("Download asset version file is empty. Download asset end");
        onUpdateProgress(1);
        co_return;
    }

    Log::Info("Download asset, sound, master size");
    co_await DownloadAssetSize(items, skipMasterSize);
    if (IsError()) co_return;
    Log::Info("Download asset, sound, master size end: {0}", _totalDownloadSize);
    // Without a popup function, or at AskAboveBytes and below, the download starts unasked.
    if (_totalDownloadSize > AskAboveBytes && onSizePopup) {
        const engine::Signal confirmed;
        // The routine waits below until the popup calls this function. A popup that closes without
        // calling it leaves the routine waiting.
        onSizePopup(_totalDownloadSize, [confirmed] { confirmed.Raise(); });
        co_await confirmed;
    }
    co_await DownloadBundles(items, onUpdateProgress);
    // Also reached after DownloadBundles has stopped on an error, so a progress of 1 says that the
    // run is over, not that it succeeded.
    onUpdateProgress(1);
}

Routine AssetManager::DownloadAssetVersionFile() {
    const std::string address = GetAssetBundleAddress() + std::string(AssetVersionFileName);
    Log::Info("Download asset version file: {0}", address);
    const engine::HttpRequest request = Http::Get(address, FileUploadUtil::ListStallTime);
    co_await request;
    if (request.IsFailed()) {
        // A missing list is no error. _assetBundleList stays as it was, and if it has nothing for
        // the group, the caller ends with progress 1.
        if (FileUploadUtil::IsMissing(request)) {
            Log::Info("Download asset version file not found");
            co_return;
        }
        Log::Info("Download asset version file error: {0}", request.Error());
        _downloadError = FileUploadUtil::FormatNetworkError(request.Error());
        co_return;
    }
    // The old list is replaced only once the new one has been read, so a damaged file leaves it
    // untouched.
    if (auto list = ReadList(request.Body())) {
        _assetBundleList = std::move(*list);
        Log::Info("Download asset version file done");
    } else {
        const std::string error = std::string(AssetVersionFileName) + " is damaged";
        Log::Error("Download asset version file error: {0}", error);
        _downloadError = FileUploadUtil::FormatNetworkError(error);
    }
}

// Leaves the bytes still to be fetched in _totalDownloadSize. With skipMaster, both the sounds and
// the master data are left out of the sum.
Routine AssetManager::DownloadAssetSize(std::vector<AssetBundleItem> assetList, bool skipMaster) {
    Log::Info("Prepare asset list for size");
    int64_t total = 0;
    const auto add = [&](int64_t bytes) {
        // The sum runs in 64 bits and only the published value is capped, so 3 GiB shows as
        // 2,147,483,647 instead of wrapping to a negative number.
        total += bytes;
        _totalDownloadSize =
            static_cast<int32_t>(std::min<int64_t>(total, std::numeric_limits<int32_t>::max()));
    };
    // Clears the size left by an earlier run, even if no request follows.
    add(0);
    // Sends all requests before it waits: far from the server, each answer takes its time.
    std::vector<engine::HttpRequest> requests;
    for (const AssetBundleItem& item : assetList) {
        // A cached bundle with the same hash counts, even if its path has changed since.
        const auto isCached = [&](const auto& cached) { return cached.second.hash == item.Hash; };
        if (std::any_of(_cachedAssetBundles.begin(), _cachedAssetBundles.end(), isCached)) continue;
        Log::Info("Download asset size for: {0}", item.Path);
        requests.push_back(
            Http::Head(GetAssetBundleAddress() + Http::EncodePath(item.Path), FileUploadUtil::ListStallTime));
    }
    for (const engine::HttpRequest& request : requests) {
        co_await request;
        // The first failure ends the count, and the size so far remains in _totalDownloadSize.
        if (request.IsFailed()) {
            _downloadError = FileUploadUtil::FormatNetworkError(request.Error());
            Log::Info("Download asset size error: {0}", request.Error());
            co_return;
        }
        add(LengthOf(request));
        Log::Info("Download asset size: {0}", LengthOf(request));
    }
    Log::Info("Download asset list size end, size: {0}", total);
    if (skipMaster) co_return;

    // Takes a copy of add, but add itself refers to total in this routine, so the function may
    // only be called while the routine is alive.
    const auto addMegabytes = [add](float megabytes) { add(BytesOf(megabytes)); };
    const auto takeError = [this](std::string error) { _downloadError = std::move(error); };
    if (auto* sounds = SonqSoundManager::Instance()) {
        Log::Info("Download sound file size");
        co_await sounds->GetDownloadSize(addMegabytes, takeError);
        if (IsError()) co_return;
        Log::Info("Get sound file size: {0}", total);
    }
    if (auto* master = MstDataManager::Instance()) {
        Log::Info("Download master file size");
        co_await master->GetDownloadSize(addMegabytes, takeError);
        if (IsError()) co_return;
        Log::Info("Get master file size: {0}", total);
    }
}

// Handles the bundles strictly in list order, though those already present were requested
// beforehand. Stops at the first failure and keeps what was finished before it.
Routine AssetManager::DownloadBundles(std::vector<AssetBundleItem> items,
                                      std::function<void(float)> onProgress) {
    onProgress(0);
    const auto ask = [](const engine::BundleVersion& version) {
        return BundleCache::Request(GetAssetBundleAddress() + Http::EncodePath(version.name), version);
    };
    // Bundles that are on this device already are opened side by side.
    std::map<size_t, engine::BundleRequest> present;
    for (size_t i = 0; i < items.size(); ++i)
        if (const engine::BundleVersion version{items[i].Path, items[i].Hash}; BundleCache::Has(version))
            present.emplace(i, ask(version));

    for (size_t done = 0; done < items.size(); ++done) {
        const engine::BundleVersion version{items[done].Path, items[done].Hash};
        Log::Info("Download asset: {0}", version.name);
        // Takes the request out of the map, so the map holds none for bundles already handled.
        // Without an entry, the download starts only now.
        const auto opened = present.extract(done);
        const engine::BundleRequest request = opened ? opened.mapped() : ask(version);
        while (!request.IsDone()) {
            Log::Info("Download: assetbundle({0}%):{1}", request.Progress() * 100, version.name);
            // With 3 of 10 bundles done and the fourth half loaded, this reports 0.35.
            onProgress((static_cast<float>(done) + request.Progress()) / static_cast<float>(items.size()));
            co_await engine::NextFrame();
        }
        if (request.IsFailed()) {
            // A disk error goes first, so that the player isn't told of a network problem when
            // storing the file failed.
            _downloadError = request.DiskError() ? FileUploadUtil::FormatDiskError(request.DiskError())
                                                 : FileUploadUtil::FormatNetworkError(request.Error());
            Log::Info("Download asset error: {0}", request.Error());
            if (auto* debug = DebugMessage::Instance()) debug->Log("Download Failed: " + _downloadError);
            co_return;
        }
        // Older versions go only after the new one has arrived, so a failed download doesn't cost
        // the copy already there.
        BundleCache::DropOtherVersions(version);
        // The names have to be read before the bundle is unloaded below. If two bundles name the
        // same asset, the later one in the list wins.
        for (const std::string& name : request.Bundle()->AssetNames())
            _assetToBundle[StripPathExtension(name)] = version;
        request.Bundle()->Unload();
        BundleCache::MarkUsed(version);
        // Saved after each bundle: if the download breaks off later, the next DownloadAssetSize leaves this
        // bundle out.
        if (const auto known = _cachedAssetBundles.find(version.name);
            known == _cachedAssetBundles.end() || known->second != version) {
            // Reached only for a new or changed entry, so a run over known bundles doesn't write
            // to storage each time.
            _cachedAssetBundles[version.name] = version;
            DataStorage::SaveCachedBundle(_cachedAssetBundles);
        }
        Log::Info("Download asset done: {0}", version.name);
    }
}

}  // namespace game
