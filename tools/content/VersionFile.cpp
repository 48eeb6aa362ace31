/*
 * Appends a line to one growing text for each call, in the order of the calls.
 */
#include "tools/content/VersionFile.h"

#include <fmt/format.h>

#include "framework/util/Md5.h"

namespace content {

void VersionFile::Add(const std::string& name, std::string_view bytes) {
    const std::string md5 = game::Md5(bytes);
    // Six hex digits stay below 2^24, so an int holds them: 00000a gives version 11.
    const int version = 1 + std::stoi(md5.substr(0, 6), nullptr, 16);
    text_ +=
        fmt::format("{},{},{},{:.6f}\n", name, md5, version, static_cast<double>(bytes.size()) / 1024 / 1024);
}

}  // namespace content
