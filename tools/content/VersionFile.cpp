#include "tools/content/VersionFile.h"

#include <fmt/format.h>
#include <openssl/evp.h>

#include <array>

namespace content {

void VersionFile::Add(const std::string& name, std::string_view bytes) {
    std::array<unsigned char, EVP_MAX_MD_SIZE> md5{};
    EVP_Digest(bytes.data(), bytes.size(), md5.data(), nullptr, EVP_md5(), nullptr);
    std::string digits;
    for (size_t i = 0; i < 16; ++i) digits += fmt::format("{:02x}", md5[i]);
    const int version = 1 + (md5[0] << 16 | md5[1] << 8 | md5[2]);
    text_ += fmt::format("{},{},{},{:.6f}\n", name, digits, version,
                         static_cast<double>(bytes.size()) / 1024 / 1024);
}

}  // namespace content
