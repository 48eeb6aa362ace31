#include "data/masterdata/MasterData.h"

#include <lz4.h>

#include <cstdlib>
#include <stdexcept>

#include "engine/base/Bytes.h"

using namespace game;

// A file with this body. Random data would hardly ever be a compressed one.
static std::string Pack(std::string_view body) {
    std::string packed(static_cast<size_t>(LZ4_compressBound(static_cast<int>(body.size()))), '\0');
    packed.resize(static_cast<size_t>(LZ4_compress_default(
        body.data(), packed.data(), static_cast<int>(body.size()), static_cast<int>(packed.size()))));
    engine::ByteWriter file;
    file.Write(MasterData::ValidationCode);
    file.Write(MasterData::Version);
    file.Write(static_cast<int32_t>(body.size()));
    file.bytes.append(MasterData::HeaderNoneUsedSize, '\0');
    return file.bytes + packed;
}

// The first byte tells whether the rest is a whole file or the body of one. Whatever could be read, damaged
// or not, can be written again, and comes back the same.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    if (size == 0) return 0;
    const std::string_view bytes(reinterpret_cast<const char*>(data) + 1, size - 1);
    MasterData read;
    read.LoadDataFromDataArray(data[0] == 'f' ? std::string(bytes) : Pack(bytes));
    std::string written;
    try {
        written = read.Save();
    } catch (const std::length_error&) {
        return 0;  // repaired texts may have grown too long for a file
    }
    MasterData again;
    if (!again.LoadDataFromDataArray(written) || again.Save() != written) std::abort();
    return 0;
}
