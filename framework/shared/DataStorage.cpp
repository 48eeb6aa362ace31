/*
 * Stores structured values as text in the device's settings. SaveValues encodes each value to
 * bytes, writes these as Base64 and then saves all of them with one Settings::Save; LoadValue goes
 * the same way back. The public functions for the player's data, the asset cache and the developer
 * menu sit on these two, mostly through the Save and Load templates, and add their keys and the
 * form of their data. A save and its load have to agree on both the key and the stored type, or
 * the load finds nothing.
 */
#include "framework/shared/DataStorage.h"

#include <stdexcept>

#include "engine/base/Base64.h"
#include "engine/base/FromText.h"
#include "engine/base/Log.h"
#include "engine/system/Settings.h"

using engine::Log;
using engine::Settings;

namespace game {
namespace {

// Lists already on devices lie under this text, so with another one they would no longer be found.
constexpr const char* BundleKey = "Cached AssetBundles";

// Remembers the old value of a text setting, to restore it when the new one can't be written.
class OldSetting {
public:
    // Has to be built before the new value is set, because it reads what the settings hold at that
    // moment.
    explicit OldSetting(std::string key) : key_(std::move(key)) {
        if (Settings::Has(key_)) value_ = Settings::GetString(key_);
    }
    void Restore() const {
        if (value_) {
            Settings::SetString(key_, *value_);
        } else {
            // The key didn't exist before. Writing an empty text instead would make Settings::Has
            // report it from then on.
            Settings::Delete(key_);
        }
    }

private:
    std::string key_;
    std::optional<std::string> value_;
};

// For example "PlayerData.Common.42" for account data of kind Common and vobId 42. Each type other
// than Common shares the name "All".
std::string PlayerKey(std::string_view kind, SaveDataType dataType, int64_t vobId) {
    return engine::Format("{0}.{1}.{2}", kind, dataType == SaveDataType::Common ? "Common" : "All", vobId);
}
std::string SizeKey(SaveDataType dataType, int64_t vobId) {
    return PlayerKey("PlayerDataSize", dataType, vobId);
}
std::string DataKey(SaveDataType dataType, int64_t vobId) { return PlayerKey("PlayerData", dataType, vobId); }

// The stored form of an engine::BundleVersion: its name becomes Path and its hash becomes text.
// SaveCachedBundle and LoadCachedBundle convert between the two.
struct AssetBundleItem {
    std::string Path, Hash;  // the hash in 32 hexadecimal digits

    static constexpr const char* StoredAs = "AssetBundleItem";
    // Self is a template parameter so that one list of fields serves a const item as well as one
    // that is to be filled.
    template <class Self, class Field>
    static void StoredFields(Self& self, Field field) {
        field("Path", self.Path);
        field("Hash", self.Hash);
    }
};

}  // namespace

// --- Values ----------------------------------------------------------------------------------------------

bool DataStorage::SaveValues(const std::vector<std::pair<std::string, StoredValue>>& values) {
    std::vector<OldSetting> old;
    for (const auto& [key, value] : values) {
        old.emplace_back(key);
        Settings::SetString(key, engine::ToBase64(EncodeStored(value)));
    }
    if (Settings::Save()) return true;
    // The new values are already set at this point. All keys go back together, so a player's size
    // and data still belong to each other after a failed write.
    for (const OldSetting& setting : old) setting.Restore();
    Log::Error("Save data failed: the settings can't be written.");
    return false;
}

std::optional<StoredValue> DataStorage::LoadValue(std::string_view key) {
    // A key that was never written is an ordinary case, so it leaves no log line.
    if (!Settings::Has(key)) return {};
    try {
        const auto bytes = engine::FromBase64(Settings::GetString(key));
        // Thrown only to reach the catch below, so that bad Base64, empty data and a failed
        // decoding all end the same way: a log line and no value.
        if (!bytes) throw std::runtime_error("not Base64");
        if (bytes->empty()) throw std::runtime_error("No data found!");
        return DecodeStored(*bytes);
    } catch (const std::exception& error) {
        Log::Error("Load data failed: {0}", error.what());
        return {};
    }
}

void DataStorage::DeleteAll() {
    // Clears all settings, including those that other code wrote to engine::Settings directly.
    Settings::DeleteAll();
    Settings::Save();
}

// --- The player's data -----------------------------------------------------------------------------------

bool DataStorage::SavePlayerData(int64_t vobId, SaveDataType dataType, std::string_view data,
                                 int32_t rawDataSize) {
    if (vobId < 0 || data.empty()) {
        Log::Warning(
            "Error occured while calling DataStorage.SetPlayerSaveData() because of invalid parameters.");
        return false;
    }
    // The size is stored as decimal text because LoadPlayerData asks for a std::string; a number
    // would count as another type and not be found. The data goes in as Bytes, since compressed
    // data needn't be valid text.
    return SaveValues({{SizeKey(dataType, vobId), std::to_string(rawDataSize)},
                       {DataKey(dataType, vobId), Bytes(data.begin(), data.end())}});
}

bool DataStorage::LoadPlayerData(int64_t vobId, SaveDataType dataType, int32_t& rawDataSize,
                                 std::optional<std::string>& encodedData) {
    // Both results are cleared first, so a caller never sees values from an earlier load after a
    // failure.
    rawDataSize = 0;
    encodedData.reset();
    if (vobId < 0) return false;
    const auto size = Load<std::string>(SizeKey(dataType, vobId));
    if (!size || !engine::FromText(*size, rawDataSize)) return false;
    if (const auto bytes = Load<Bytes>(DataKey(dataType, vobId)))
        encodedData.emplace(bytes->begin(), bytes->end());
    return true;
}

void DataStorage::ForgetPlayerData(int64_t vobId, SaveDataType dataType) {
    // Removing the size is enough: LoadPlayerData reads it first and gives up without it. The
    // bytes stay until the next SavePlayerData replaces them.
    Settings::Delete(SizeKey(dataType, vobId));
    Settings::Save();
}

// --- The asset cache -------------------------------------------------------------------------------------

void DataStorage::SaveCachedBundle(const CachedBundles& bundles) {
    std::map<std::string, AssetBundleItem> items;
    for (const auto& [key, bundle] : bundles) items[key] = {bundle.name, bundle.hash.ToText()};
    Save(BundleKey, items);
}

std::optional<DataStorage::CachedBundles> DataStorage::LoadCachedBundle() {
    const std::optional<StoredValue> stored = LoadValue(BundleKey);
    if (!stored) return {};
    CachedBundles bundles;
    try {
        std::map<std::string, AssetBundleItem> items;
        if (!FromStored(*stored, items)) throw std::runtime_error("it is no list of bundles");
        for (const auto& [key, item] : items) {
            const auto hash = engine::Hash::FromText(item.Hash);
            if (!hash) throw std::runtime_error("a bundle's hash can't be read");
            bundles[key] = {item.Path, *hash};
        }
    } catch (const std::exception& error) {
        // What was read before the bad entry is still returned. With the keys a, b and c and an
        // unreadable hash at b, the result holds only a.
        Log::Error("Load data failed: {0}", error.what());
    }
    return bundles;
}

void DataStorage::DeleteCachedBundle() { Settings::Delete(BundleKey); }

// --- The developer menu's choices ------------------------------------------------------------------------

void DataStorage::SaveBeginAttribute(const std::vector<ZibuAttribute>& attributes) {
    Save("DebugMenu.BeginChara", attributes);
}
std::optional<std::vector<ZibuAttribute>> DataStorage::LoadBeginAttribute() {
    return Load<std::vector<ZibuAttribute>>("DebugMenu.BeginChara");
}
void DataStorage::SaveBeginEnemyAttribute(const std::vector<ZibuAttribute>& attributes) {
    Save("DebugMenu.BeginEnemy", attributes);
}
std::optional<std::vector<ZibuAttribute>> DataStorage::LoadBeginEnemyAttribute() {
    return Load<std::vector<ZibuAttribute>>("DebugMenu.BeginEnemy");
}
void DataStorage::SaveBeginSkill(const std::vector<int32_t>& skills) { Save("DebugMenu.BeginSkill", skills); }
std::optional<std::vector<int32_t>> DataStorage::LoadBeginSkill() {
    return Load<std::vector<int32_t>>("DebugMenu.BeginSkill");
}
void DataStorage::SaveDropRate(const std::vector<float>& rates) { Save("DebugMenu.DropRate", rates); }
std::optional<std::vector<float>> DataStorage::LoadDropRate() {
    return Load<std::vector<float>>("DebugMenu.DropRate");
}
void DataStorage::SaveOtherParams(const std::map<std::string, float>& params) {
    // The key says DamageParams although the methods say OtherParams; LoadOtherParams uses the
    // same text.
    Save("DebugMenu.DamageParams", params);
}
std::optional<std::map<std::string, float>> DataStorage::LoadOtherParams() {
    return Load<std::map<std::string, float>>("DebugMenu.DamageParams");
}

}  // namespace game
