/*
 * Feeds arbitrary bytes to the bundle reader. Repair first makes the hashes match, then the bundle
 * is opened from a MemoryFile and each entry is read by name.
 */
#include "engine/assets/Bundle.h"

#include "engine/base/Bytes.h"
#include "engine/base/Log.h"
#include "tests/fuzz/MemoryFile.h"

using namespace engine;

// Puts the right hashes in. Random data would never have them, and the code behind the check wouldn't be
// tested.
static void Repair(std::string& bundle) {
    constexpr size_t HashAt = 8, IndexAt = 28;
    if (bundle.size() < IndexAt) return;
    const auto put = [&](size_t at, std::string_view content) {
        const Hash hash = Hash::Of(content);
        std::copy(hash.bytes.begin(), hash.bytes.end(), bundle.begin() + static_cast<std::ptrdiff_t>(at));
    };
    const std::string_view all = bundle;
    const std::string_view index = all.substr(IndexAt, ByteReader(all.substr(HashAt + 16)).Read<uint32_t>());
    size_t dataAt = IndexAt + index.size();
    for (ByteReader reader(index); reader.Left() > 0;) {
        reader.Take(reader.Read<uint16_t>());
        const auto stored = reader.Read<uint32_t>();
        reader.Read<uint32_t>();
        const size_t hashAt = dataAt, left = reader.Left();
        reader.Read<Hash>();
        // An entry that is cut off ends the repair. This also keeps dataAt within the bundle, so
        // the subtraction can't wrap around.
        if (!reader.IsWhole() || stored > all.size() - dataAt) break;
        // What was left before the hash was read, counted back from the end of the index, gives
        // the hash's place.
        put(IndexAt + index.size() - left, all.substr(hashAt, stored));
        dataAt += stored;
    }
    // Must come last, because the index contains the hashes just written.
    put(HashAt, index);
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    Log::SetEnabled(false);
    std::string bytes(reinterpret_cast<const char*>(data), size);
    Repair(bytes);
    const MemoryFile file(bytes);
    if (const auto bundle = Bundle::Open(file.Path()))
        for (const std::string& name : bundle->Names()) bundle->Read(name);
    return 0;
}
