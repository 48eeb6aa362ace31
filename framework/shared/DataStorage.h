#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/assets/BundleCache.h"
#include "framework/shared/SaveDataType.h"
#include "framework/shared/ZibuAttribute.h"
#include "framework/util/StoredValue.h"

namespace game {

// Whole values in the device's settings, by key; StoredValue.h tells what can be stored. Single numbers and
// texts need no such form: they go to engine::Settings directly. Failures end up in the log.
class DataStorage {
public:
    // The value is saved when this returns. If it can't be written, the key keeps its old value.
    template <class T>
    static void Save(std::string_view key, const T& value) {
        SaveValues({{std::string(key), ToStored(value)}});
    }
    // None when there is no such key, or when it holds another type.
    template <class T>
    static std::optional<T> Load(std::string_view key) {
        const std::optional<StoredValue> stored = LoadValue(key);
        T value{};
        if (!stored || !FromStored(*stored, value)) return {};
        return value;
    }
    static void DeleteAll();

    // The compressed copy of the player's data, with its size before compression: both are replaced, or
    // neither.
    static bool SavePlayerData(int64_t vobId, SaveDataType dataType, std::string_view data,
                               int32_t rawDataSize);
    // True when the size is there; the bytes may still be missing.
    static bool LoadPlayerData(int64_t vobId, SaveDataType dataType, int32_t& rawDataSize,
                               std::optional<std::string>& encodedData);
    // The next load finds nothing.
    static void ForgetPlayerData(int64_t vobId, SaveDataType dataType);

    // What lies in the asset cache, by bundle path. None when nothing was ever stored.
    using CachedBundles = std::map<std::string, engine::BundleVersion>;
    static void SaveCachedBundle(const CachedBundles& bundles);
    static std::optional<CachedBundles> LoadCachedBundle();
    static void DeleteCachedBundle();

    // The developer menu's choices.
    static void SaveBeginAttribute(const std::vector<ZibuAttribute>& attributes);
    static std::optional<std::vector<ZibuAttribute>> LoadBeginAttribute();
    static void SaveBeginEnemyAttribute(const std::vector<ZibuAttribute>& attributes);
    static std::optional<std::vector<ZibuAttribute>> LoadBeginEnemyAttribute();
    static void SaveBeginSkill(const std::vector<int32_t>& skills);
    static std::optional<std::vector<int32_t>> LoadBeginSkill();
    static void SaveDropRate(const std::vector<float>& rates);
    static std::optional<std::vector<float>> LoadDropRate();
    static void SaveOtherParams(const std::map<std::string, float>& params);
    static std::optional<std::map<std::string, float>> LoadOtherParams();

private:
    // All of them, or none.
    static bool SaveValues(const std::vector<std::pair<std::string, StoredValue>>& values);
    static std::optional<StoredValue> LoadValue(std::string_view key);
};

}  // namespace game
