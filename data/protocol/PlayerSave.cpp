/*
 * Saves the device's own data of an account and loads them again at login. Saving collects one
 * SaveLoadData from all components, turns it into JSON, compresses it and gives it to DataStorage;
 * loading goes the same way back. The length of the JSON is stored beside the bytes, because an
 * LZ4 block doesn't contain it. What is thrown while encoding or decoding is logged and becomes
 * false.
 */
#include "data/protocol/Player.h"

#include <lz4.h>

#include <stdexcept>

#include "data/protocol/SaveLoadData.h"
#include "framework/shared/DataStorage.h"

// What only this device knows of the account: JSON, compressed, in the device's settings.
namespace game {
namespace {

constexpr SaveDataType Slots[] = {SaveDataType::Common};  // All stands for these
constexpr int64_t BestCompression = 255;                  // the most that one byte of LZ4 can stand for

const char* NameOf(SaveDataType dataType) { return dataType == SaveDataType::Common ? "Common" : "All"; }

std::string Compress(const std::string& text) {
    // The bound is the size of the worst case, so compressing can't run out of room; the resize
    // then cuts the string to what was used.
    std::string bytes(LZ4_compressBound(static_cast<int>(text.size())), '\0');
    bytes.resize(LZ4_compress_default(text.data(), bytes.data(), static_cast<int>(text.size()),
                                      static_cast<int>(bytes.size())));
    return bytes;
}

std::string Decompress(const std::string& bytes, int32_t size) {
    // Checked before the allocation, so that a damaged size can't ask for gigabytes: 10 bytes may
    // claim at most 2550.
    if (size < 0 || size > BestCompression * static_cast<int64_t>(bytes.size()))
        throw std::runtime_error("the stored size can't be right");
    std::string text(size, '\0');
    if (LZ4_decompress_safe(bytes.data(), text.data(), static_cast<int>(bytes.size()), size) != size)
        throw std::runtime_error("the stored data are damaged");
    return text;
}

}  // namespace

bool Player::SavePlayerData(SaveDataType dataType) {
    if (TestingMode) return true;
    if (dataType != SaveDataType::All) return InternalSavePlayerData(dataType);
    for (const SaveDataType slot : Slots)
        if (!InternalSavePlayerData(slot)) return false;
    return true;
}

bool Player::InternalSavePlayerData(SaveDataType dataType) {
    try {
        SaveLoadData record;
        SaveData(dataType, record);
        const std::string json = record.ToJson();
        return DataStorage::SavePlayerData(VobId, dataType, Compress(json),
                                           static_cast<int32_t>(json.size()));
    } catch (const std::exception& error) {
        AddLog(AppLogType::Error, "Error occured when calling SavePlayerData(), dataType={0}, msg={1}",
               NameOf(dataType), error.what());
        return false;
    }
}

bool Player::LoadPlayerData() {
    // Between two tries of one login somebody else may have signed in.
    const bool isSameAccount = VobId == m_lastLoadedVobId;
    // A second login of the same account keeps the values in memory, which may be newer than the
    // saved ones.
    if (TestingMode || (m_playerDataLoaded && isSameAccount)) return true;
    for (const SaveDataType slot : Slots) {
        // The members may still hold another account's values.
        if (!isSameAccount) LoadData(slot, SaveLoadData::ForNewAccount());
        int32_t size = 0;
        std::optional<std::string> bytes;
        // No save is no error: a new account goes on with the values just set.
        if (!DataStorage::LoadPlayerData(VobId, slot, size, bytes)) continue;
        try {
            // The record is decoded completely before any component sees it, so a damaged save
            // changes none of them.
            LoadData(slot, SaveLoadData::FromJson(Decompress(bytes.value_or(""), size)));
        } catch (const std::exception& error) {
            AddLog(AppLogType::Error, "Error occured when calling LoadPlayerData(), dataType={0}, msg={1}",
                   NameOf(slot), error.what());
            // Deletes the damaged save, which would make every later login fail, too.
            DataStorage::ForgetPlayerData(VobId, slot);
            // m_lastLoadedVobId stays as it was, so the next try loads again, now without the
            // damaged save.
            return false;
        }
    }
    m_lastLoadedVobId = VobId;
    return m_playerDataLoaded = true;
}

void Player::SaveData(SaveDataType dataType, SaveLoadData& data) {
    data.IsFirstTimeLoadData = m_isFirstTimeLoadData;
    for (const auto& component : m_componentList) component->SaveData(dataType, data);
    AddLog(AppLogType::Debug, "save: player data");
}

void Player::LoadData(SaveDataType dataType, const SaveLoadData& data) {
    m_isFirstTimeLoadData = data.IsFirstTimeLoadData;
    for (const auto& component : m_componentList) component->LoadData(dataType, data);
    AddLog(AppLogType::Debug, "Load: player data");
}

}  // namespace game
