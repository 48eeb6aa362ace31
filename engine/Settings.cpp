/*
 * Keeps typed values by key in memory and stores them as one file in the data folder. Load
 * replaces everything in memory, so it has to come before the first Set. Changes stay in memory
 * until Save, which writes only when the changed flag is set.
 */
#include "engine/Settings.h"

#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/SettingsFile.h"
#include "engine/System.h"

namespace engine {
namespace {

SettingsFile::Values values;
bool changed = false;

std::filesystem::path File() { return System::DataFolder() / "settings.json"; }

// A value of another type counts as missing: GetFloat on a key set with SetInt gives the fallback.
template <class T>
T Get(std::string_view key, T otherwise) {
    const auto found = values.find(key);
    const T* value = found == values.end() ? nullptr : std::get_if<T>(&found->second);
    return value ? *value : std::move(otherwise);
}

void Set(std::string_view key, SettingsFile::Value value) {
    values.insert_or_assign(std::string(key), std::move(value));
    changed = true;
}

}  // namespace

int Settings::GetInt(std::string_view key, int otherwise) { return Get(key, otherwise); }
float Settings::GetFloat(std::string_view key, float otherwise) { return Get(key, otherwise); }
std::string Settings::GetString(std::string_view key, std::string_view otherwise) {
    return Get(key, std::string(otherwise));
}

void Settings::SetInt(std::string_view key, int value) { Set(key, value); }
void Settings::SetFloat(std::string_view key, float value) { Set(key, value); }
void Settings::SetString(std::string_view key, std::string_view value) { Set(key, std::string(value)); }

bool Settings::Has(std::string_view key) { return values.find(key) != values.end(); }

void Settings::Delete(std::string_view key) {
    if (const auto found = values.find(key); found != values.end()) {
        values.erase(found);
        changed = true;
    }
}

void Settings::DeleteAll() {
    changed = changed || !values.empty();
    values.clear();
}

bool Settings::Save() {
    // A failed write leaves the flag set, so the next Save tries again. With nothing to write,
    // Save reports success.
    if (changed) changed = !Files::Write(File(), SettingsFile::Write(values));
    return !changed;
}

void Settings::Load() {
    values.clear();
    changed = false;
    const auto file = File();
    const auto bytes = Files::Read(file);
    // No file, as on a first start, isn't an error: the settings just stay empty.
    if (!bytes) return;
    if (auto read = SettingsFile::Read(*bytes)) {
        values = std::move(*read);
        return;
    }
    // Moved aside, as the next Save writes to the same path and would replace it.
    auto aside = file;
    aside += ".damaged";
    std::error_code error;
    std::filesystem::rename(file, aside, error);
    Log::Error("The settings in {0} are damaged. The game starts without them; the file is kept as {1}.",
               file.string(), aside.filename().string());
}

}  // namespace engine
