/*
 * Keeps the settings in a map in memory, which Load fills and Save writes out if something
 * changed. Save writes a second file on the calling thread and has a worker flush it and rename it
 * over the old one. The map and its flag have no lock and belong to one thread; what the workers
 * share is the lock and the counter in Newest.
 */
#include "engine/system/Settings.h"

#include <atomic>
#include <mutex>

#include "engine/base/Log.h"
#include "engine/system/Files.h"
#include "engine/system/SettingsFile.h"
#include "engine/system/System.h"
#include "engine/system/Workers.h"

namespace engine {
namespace {

SettingsFile::Values values;
bool changed = false;

std::filesystem::path File() { return System::DataFolder() / "settings.json"; }

// Settings are first written to a second file, without waiting for the disk. That is safe when the game is
// killed, but perhaps not in a power cut. Waiting takes too long for a frame, so a worker does that, and then
// replaces the old file with the second one.
struct Newest {
    // Both paths are worked out when the object is made. The worker gets a copy of it, and so
    // doesn't depend on the engine's options when it runs later.
    std::filesystem::path file = System::DataFolder() / "settings.json.new", old = File();

    bool Write(std::string_view bytes) const {
        // Keeps a worker from renaming the file while it is being written.
        const std::lock_guard lock(mutex);
        if (!Files::WriteWithoutFlush(file, bytes)) return false;
        ++changes;
        return true;
    }
    void ReplaceOld() const {
        // Must be read before the flush. If it is 1 here and a Save during the flush makes it 2,
        // the flush may not cover the newer bytes, and the rename is left to that Save's worker.
        const unsigned flushed = changes;
        if (!Files::Flush(file)) return;  // the next start reads the second file
        const std::lock_guard lock(mutex);
        if (flushed != changes) return;  // a newer file has a worker of its own
        std::error_code error;
        std::filesystem::rename(file, old, error);
        if (error) Log::Error("Can't write {0}: {1}", old.string(), error.message());
        // Two workers can flush the same file when the first one starts late. The one that comes
        // second then finds another count, and doesn't try to rename a file that is gone.
        ++changes;
    }

private:
    static inline std::mutex mutex;
    static inline std::atomic<unsigned> changes = 0;
};

// None both when there is nothing to read and when the contents are damaged, so Load goes on to
// the next file in either case.
std::optional<SettingsFile::Values> ReadValues(const std::filesystem::path& file) {
    const auto bytes = Files::Read(file);
    return bytes ? SettingsFile::Read(*bytes) : std::nullopt;
}

template <class T>
T Get(std::string_view key, T otherwise) {
    const auto found = values.find(key);
    // get_if gives null for another type, and nothing is converted: a 3 stored with SetInt isn't
    // found by GetFloat.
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
    // Has to look at the map before it is cleared. Deleting nothing causes no write.
    changed = changed || !values.empty();
    values.clear();
}

bool Settings::Save() {
    if (!changed) return true;
    const Newest newest;
    // On failure `changed` stays set, so the next Save tries again.
    if (!newest.Write(SettingsFile::Write(values))) return false;
    changed = false;
    Workers::Run([newest] { newest.ReplaceOld(); });
    return true;
}

void Settings::Load() {
    values.clear();
    changed = false;
    const auto file = File();
    // The second file comes first, since it is the newer one if it still exists. If a power cut
    // left it incomplete, it doesn't parse, and the old file is read instead.
    for (const auto& one : {Newest().file, file}) {
        if (auto read = ReadValues(one)) {
            values = std::move(*read);
            return;
        }
    }
    // Without a file this is simply a first start, and nothing is reported.
    if (!std::filesystem::is_regular_file(file)) return;
    auto aside = file;
    aside += ".damaged";
    std::error_code error;
    std::filesystem::rename(file, aside, error);
    Log::Error("The settings in {0} are damaged. The game starts without them; the file is kept as {1}.",
               file.string(), aside.filename().string());
}

}  // namespace engine
