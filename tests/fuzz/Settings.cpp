#include <cstdint>
#include <cstdlib>

#include "engine/system/SettingsFile.h"

using engine::SettingsFile;

// What can be read is written and read again unchanged.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    const auto values = SettingsFile::Read({reinterpret_cast<const char*>(data), size});
    if (values && SettingsFile::Read(SettingsFile::Write(*values)) != values) std::abort();
    return 0;
}
