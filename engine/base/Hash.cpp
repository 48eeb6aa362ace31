/*
 * Makes short fingerprints of contents with SHA-256 and turns them into hexadecimal text and back.
 * ToText writes lower case, while FromText takes either case, so a text may change its case on the
 * way through both.
 */
#include "engine/base/Hash.h"

#include <openssl/sha.h>

#include <algorithm>

namespace engine {

Hash Hash::Of(std::string_view content) {
    uint8_t digest[SHA256_DIGEST_LENGTH];
    SHA256(reinterpret_cast<const uint8_t*>(content.data()), content.size(), digest);
    Hash hash;
    std::copy_n(digest, hash.bytes.size(), hash.bytes.begin());
    return hash;
}

std::optional<Hash> Hash::FromText(std::string_view text) {
    Hash hash;
    // Exactly two digits for each byte, so the index below can't leave the array.
    if (text.size() != 2 * hash.bytes.size()) return {};
    for (size_t i = 0; i < text.size(); ++i) {
        const char c = text[i];
        const int digit = c >= '0' && c <= '9'   ? c - '0'
                          : c >= 'a' && c <= 'f' ? c - 'a' + 10
                          : c >= 'A' && c <= 'F' ? c - 'A' + 10
                                                 : -1;
        if (digit < 0) return {};
        // The first digit of a pair moves up when the second comes: a7 makes 0x0a, then 0xa7.
        hash.bytes[i / 2] = static_cast<uint8_t>(hash.bytes[i / 2] << 4 | digit);
    }
    return hash;
}

std::string Hash::ToText() const {
    std::string text;
    for (const uint8_t byte : bytes) {
        text += "0123456789abcdef"[byte >> 4];
        text += "0123456789abcdef"[byte & 15];
    }
    return text;
}

}  // namespace engine
