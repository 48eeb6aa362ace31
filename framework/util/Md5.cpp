/*
 * Hashes the bytes in one call and spells out the digest.
 */
#include "framework/util/Md5.h"

#include <openssl/evp.h>

#include "engine/base/Format.h"

namespace game {

std::string Md5(std::string_view bytes) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned length = 0;
    EVP_Digest(bytes.data(), bytes.size(), digest, &length, EVP_md5(), nullptr);
    std::string text;
    // Two digits for each byte keep leading zeros: 10 becomes 0a.
    for (unsigned i = 0; i < length; ++i) text += engine::Format("{0:x2}", static_cast<int>(digest[i]));
    return text;
}

}  // namespace game
