/*
 * Turns a path and a type into an asset, from a bundle that has it or else from the game's own
 * resources. Loading has two halves: ReadFile finds and decodes the file on any thread, and the
 * function it gives back makes the asset, which an AssetCache then keeps. LoadNow runs both at
 * once, while LoadLater sends the first to a worker and reports the end through a signal. The
 * resources share one cache and each opened bundle has its own. Caches, finders and the list of
 * bundles have no locks, so the worker's part must stay clear of them.
 */
#include "engine/assets/Assets.h"

#include <algorithm>
#include <map>

#include "engine/assets/Bundle.h"
#include "engine/assets/Layout.h"
#include "engine/assets/Resources.h"
#include "engine/base/Log.h"
#include "engine/objects/Routine.h"

namespace engine {

// The assets that were made from one bundle, or from the game's own resources.
class AssetCache {
public:
    std::shared_ptr<const void> Find(const AssetType& type, const std::string& stem) const {
        const auto found = made_.find({&type, stem});
        return found == made_.end() ? nullptr : found->second;
    }
    // Two loads may have made the same asset side by side: the first one counts for both.
    std::shared_ptr<const void> Keep(const AssetType& type, const std::string& stem,
                                     std::shared_ptr<const void> asset) {
        // A failure isn't kept, so a later load tries the file again.
        if (!asset) return nullptr;
        // try_emplace leaves an existing entry alone. The later copy is dropped, and both callers
        // hold the same object.
        return made_.try_emplace({&type, stem}, std::move(asset)).first->second;
    }
    // Repeats, since an asset that is dropped may have been the last to use another one.
    void DropUnused(const AssetType* type) {
        // A count of 1 means that only this map holds the asset. If A holds B and B comes first,
        // the first pass drops A, the second drops B, and the third finds nothing and ends the
        // loop. With a type given, unused assets of other types stay.
        while (std::erase_if(made_, [=](const auto& entry) {
                   return entry.second.use_count() == 1 && (!type || entry.first.first == type);
               }) > 0) {
        }
    }
    // The map is empty before the assets are destroyed, so whatever their destructors do, they
    // don't meet a half-cleared map.
    void Clear() { std::exchange(made_, {}); }

private:
    // The address of the type is part of the key, so one stem may stand for a sprite and a layout.
    // This needs AssetTypeOf to return the same object each time.
    std::map<std::pair<const AssetType*, std::string>, std::shared_ptr<const void>> made_;
};

namespace {

// Where an asset's files lie: in a bundle, or without one among the resources.
struct AssetPlace {
    std::shared_ptr<const Bundle> bundle;
    std::string stem;  // the name up to the extension

    bool Has(std::string_view extension) const {
        return bundle ? bundle->Has(stem + std::string(extension))
                      : Resources::Has(stem + std::string(extension));
    }
    std::optional<std::string> Read(std::string_view extension) const {
        return bundle ? bundle->Read(stem + std::string(extension))
                      : Resources::Read(stem + std::string(extension));
    }
    // The order of the type's extensions decides: for a text, .txt wins over .json. The result
    // points into the type and is valid as long as that is.
    const std::string* FindExtension(const AssetType& type) const {
        const auto found = std::find_if(type.extensions.begin(), type.extensions.end(),
                                        [&](const std::string& extension) { return Has(extension); });
        return found == type.extensions.end() ? nullptr : &*found;
    }
};

AssetCache& MadeFromResources() {
    static AssetCache cache;
    return cache;
}

// `any` may open a bundle to answer, `open` only gives those that are open already. Either may be
// empty.
struct Finders {
    Assets::BundleFinder any, open;
};
Finders& GetFinders() {
    static Finders finders;
    return finders;
}

// Weak, so that the list keeps no bundle alive. Entries that have expired are skipped by the
// readers and removed at the next Open.
std::vector<std::weak_ptr<AssetBundle>>& LoadedBundles() {
    static std::vector<std::weak_ptr<AssetBundle>> bundles;
    return bundles;
}

// The path keeps its capitals here, unlike the stems of bundles: the layout "Shop" is looked for
// as "layouts/Shop".
AssetPlace ResourceOf(const AssetType& type, std::string_view path) {
    return {nullptr, type.folder + std::string(path)};
}

// On any thread.
AssetType::Make ReadFile(const AssetType& type, const AssetPlace& place) {
    const std::string* extension = place.FindExtension(type);
    if (!extension) {
        // An empty function stands for each kind of failure. This one is logged once, since the
        // same missing asset may be asked for again and again.
        LogOnce(Log::Level::Warning, Format("There is no {0} \"{1}\"", type.what, place.stem));
        return {};
    }
    auto bytes = place.Read(*extension);
    if (!bytes) return {};
    const AssetFile file(place.bundle, place.stem, *extension, std::move(*bytes));
    AssetType::Make make;
    // A reader may fail by throwing or by returning an empty function. Both end here as a log line
    // and an empty result, so no std::exception from it leaves the worker.
    try {
        make = type.read(file);
    } catch (const std::exception& error) {
        Log::Error("{0}: {1}", file.Name(), error.what());
        return {};
    }
    if (!make) Log::Error("The {0} \"{1}\" is damaged", type.what, file.Name());
    return make;
}

std::shared_ptr<const void> LoadNow(AssetCache& cache, const AssetType& type, const AssetPlace& place) {
    // An asset that is known costs no access to its file.
    if (auto known = cache.Find(type, place.stem)) return known;
    const auto make = ReadFile(type, place);
    return make ? cache.Keep(type, place.stem, make()) : nullptr;
}

// Holds its own references to the cache and, through the place, to the bundle, so a load that has
// begun can finish after AssetBundle::Unload.
std::shared_ptr<AssetLoadingState> LoadLater(std::shared_ptr<AssetCache> cache, const AssetType& type,
                                             AssetPlace place) {
    const auto loading = std::make_shared<AssetLoadingState>();
    loading->asset = cache->Find(type, place.stem);
    if (loading->asset) {
        // The signal is already raised when the caller gets the state, so waiting for it must work
        // after the fact, too.
        loading->ended.Raise();
        return loading;
    }
    // Carries the result from the worker to the continuation. The worker is done writing before
    // Then runs, so it needs no lock. The type is captured by reference and must outlive the load,
    // as the static ones do.
    const auto make = std::make_shared<AssetType::Make>();
    RunOnWorker([make, &type, place] { *make = ReadFile(type, place); }).Then([=, &type] {
        // If another load was quicker, Keep gives back its asset instead of this one.
        if (*make) loading->asset = cache->Keep(type, place.stem, (*make)());
        // Raised after a failure as well, with a null asset, so that nobody waits forever.
        loading->ended.Raise();
    });
    return loading;
}

}  // namespace

// Looks only where the file itself came from, a bundle or the resources, and never in the other.
std::optional<std::string> AssetFile::ReadBeside(std::string_view extension) const {
    return AssetPlace{bundle_, stem_}.Read(extension);
}

std::shared_ptr<AssetBundle> Assets::FindBundle(const AssetType& type, const std::string& stem, Wait wait) {
    // StemOf gives an empty stem for paths that don't lie in bundles.
    if (stem.empty()) return nullptr;
    const BundleFinder& finder = wait == Wait::ForBundle ? GetFinders().any : GetFinders().open;
    // The finder's answer counts only if that bundle has the asset in this type. Otherwise the
    // loaded bundles are searched.
    if (const auto found = finder ? finder(stem) : nullptr; found && found->Has(type, stem)) return found;
    const auto& bundles = LoadedBundles();
    // Backwards, because Open appends: the bundle opened last wins.
    for (auto entry = bundles.rbegin(); entry != bundles.rend(); ++entry) {
        const auto bundle = entry->lock();
        if (bundle && bundle->Has(type, stem)) return bundle;
    }
    return nullptr;
}

std::optional<std::string> Assets::Read(const AssetType& type, std::string_view path) {
    const std::string stem = AssetBundle::StemOf(path);
    const auto bundle = FindBundle(type, stem);
    // A bundle is searched by the stem, the resources by the path as it was given. Nothing here
    // goes through a cache, and a missing file isn't logged.
    const AssetPlace place = bundle ? AssetPlace{bundle->archive_, stem} : ResourceOf(type, path);
    const std::string* extension = place.FindExtension(type);
    return extension ? place.Read(*extension) : std::nullopt;
}

std::shared_ptr<const void> Assets::Load(const AssetType& type, std::string_view path) {
    const std::string stem = AssetBundle::StemOf(path);
    // Once a bundle has the file, its result stands: if the file is damaged, the answer is null
    // and the resources aren't tried.
    if (const auto bundle = FindBundle(type, stem)) return bundle->Load(type, stem);
    return LoadNow(MadeFromResources(), type, ResourceOf(type, path));
}

std::shared_ptr<AssetLoadingState> Assets::LoadAsync(const AssetType& type, std::string_view path) {
    const std::string stem = AssetBundle::StemOf(path);
    // Wait::No keeps this call from opening a bundle. An asset whose bundle isn't open yet is
    // looked for in the resources.
    if (const auto bundle = FindBundle(type, stem, Wait::No)) return bundle->LoadAsync(type, stem);
    // LoadLater wants a shared pointer, but this cache is static. The pointer owns nothing and so
    // never deletes it.
    const std::shared_ptr<AssetCache> cache(std::shared_ptr<void>(), &MadeFromResources());
    return LoadLater(cache, type, ResourceOf(type, path));
}

bool Assets::Has(const AssetType& type, std::string_view path) {
    // May open a bundle, since FindBundle asks the finder that is allowed to unless told
    // otherwise.
    return FindBundle(type, AssetBundle::StemOf(path)) || ResourceOf(type, path).FindExtension(type);
}

void Assets::UnloadUnused(const AssetType* type) {
    MadeFromResources().DropUnused(type);
    // made_ is null in a bundle that was unloaded, hence the check.
    for (const auto& entry : LoadedBundles())
        if (const auto bundle = entry.lock(); bundle && bundle->IsLoaded()) bundle->made_->DropUnused(type);
}

void Assets::SetBundleFinder(BundleFinder finder, BundleFinder openFinder) {
    GetFinders() = {std::move(finder), std::move(openFinder)};
}

// Only the caches let go of their assets. Those still held elsewhere live on.
void Assets::Clear() {
    GetFinders() = {};
    AssetBundle::UnloadAll();
    MadeFromResources().Clear();
}

SpriteRef SpriteAtlas::Find(std::string_view name) const {
    const auto found = std::find_if(sprites.begin(), sprites.end(),
                                    [&](const SpriteRef& sprite) { return sprite->name == name; });
    // Points at the sprite but shares ownership of the atlas. The atlas must itself be held by a
    // shared_ptr, or shared_from_this throws.
    return found == sprites.end() ? nullptr : SpriteRef(shared_from_this(), found->get());
}

// --- AssetBundle -----------------------------------------------------------------------------------------

std::shared_ptr<AssetBundle> AssetBundle::Open(const std::filesystem::path& file, std::string name) {
    return Open(Bundle::Open(file), std::move(name));
}

std::shared_ptr<AssetBundle> AssetBundle::Open(std::shared_ptr<const Bundle> archive, std::string name) {
    // Passes on the failure of Bundle::Open from the overload above.
    if (!archive) return nullptr;
    const auto bundle = std::make_shared<AssetBundle>();
    bundle->name_ = std::move(name);
    bundle->archive_ = std::move(archive);
    // archive_ and made_ are set together here and cleared together in Unload, so checking
    // archive_ is enough before using made_.
    bundle->made_ = std::make_shared<AssetCache>();
    std::erase_if(LoadedBundles(), [](const auto& entry) { return entry.expired(); });
    LoadedBundles().push_back(bundle);
    return bundle;
}

std::string AssetBundle::StemOf(std::string_view path) {
    constexpr std::string_view Mark = "Asset/";
    // The beginning must match exactly, capitals included. Only what follows it is put in lower
    // case, and only A to Z: 'A' is 65 and 'a' is 97, hence the 32.
    if (!path.starts_with(Mark)) return {};
    std::string stem = "assets/assetbundleresources/";
    for (const char c : path.substr(Mark.size()))
        stem += c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c;
    return stem;
}

const std::vector<std::string>& AssetBundle::AssetNames() const {
    // Static, since a reference to it is returned.
    static const std::vector<std::string> None;
    return archive_ ? archive_->Names() : None;
}

// The name without the extension, if it has one.
static std::string Stem(std::string_view assetName) {
    const size_t slash = assetName.rfind('/'), dot = assetName.rfind('.');
    // A dot counts only in the last part of the path: "shop/gem.png" becomes "shop/gem", while
    // "v1.2/gem" stays as it is.
    const bool hasExtension = dot != assetName.npos && (slash == assetName.npos || dot > slash);
    return std::string(hasExtension ? assetName.substr(0, dot) : assetName);
}

bool AssetBundle::Has(const AssetType& type, std::string_view assetName) const {
    return archive_ && AssetPlace{archive_, Stem(assetName)}.FindExtension(type);
}

std::shared_ptr<const void> AssetBundle::Load(const AssetType& type, std::string_view assetName) {
    return archive_ ? LoadNow(*made_, type, {archive_, Stem(assetName)}) : nullptr;
}

std::shared_ptr<AssetLoadingState> AssetBundle::LoadAsync(const AssetType& type, std::string_view assetName) {
    if (archive_) return LoadLater(made_, type, {archive_, Stem(assetName)});
    // After Unload the caller still gets a state, one that has ended without an asset.
    const auto loading = std::make_shared<AssetLoadingState>();
    loading->ended.Raise();
    return loading;
}

void AssetBundle::Unload() {
    archive_ = nullptr;
    made_ = nullptr;
    // Takes the bundle off the list, so that FindBundle no longer comes across it.
    std::erase_if(LoadedBundles(), [&](const auto& entry) { return entry.lock().get() == this; });
}

void AssetBundle::UnloadAll() {
    // The list is emptied first, because Unload erases from it and would otherwise disturb this
    // loop.
    for (const auto& entry : std::exchange(LoadedBundles(), {}))
        if (const auto bundle = entry.lock()) bundle->Unload();
}

// --- The types for texts and layouts ---------------------------------------------------------------------

template <>
const AssetType& AssetTypeOf<TextAsset>() {
    // The bytes are copied, since the file is const and goes away when ReadFile returns.
    static const AssetType type{"text", {".txt", ".json", ".bytes"}, "", [](const AssetFile& file) {
                                    return Ready(std::make_shared<TextAsset>(TextAsset{file.bytes}));
                                }};
    return type;
}

template <>
const AssetType& AssetTypeOf<Layout>() {
    static const AssetType type{"layout", {".xml"}, "layouts/", [](const AssetFile& file) {
                                    // Parsing is left to the second half, on the main thread. The
                                    // function takes a copy of the file because ReadFile's own is
                                    // gone by then.
                                    return [file] { return Layout::Parse(file.bytes, file.Name()); };
                                }};
    return type;
}

}  // namespace engine
