/*
 * Converts between bytes and Base64 text with OpenSSL's block functions, correcting the lengths
 * that those leave.
 */
#include "engine/base/Base64.h"

#include <openssl/evp.h>

namespace engine {

std::string ToBase64(std::string_view bytes) {
    // Every three bytes begun take four characters: 4 bytes give (4 + 2) / 3 * 4 = 8, plus one for
    // the zero.
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');  // the encoder adds a zero
    EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()),
                    reinterpret_cast<const unsigned char*>(bytes.data()), static_cast<int>(bytes.size()));
    text.pop_back();
    return text;
}

std::optional<std::string> FromBase64(std::string_view text) {
    const size_t padding = text.size() - (text.find_last_not_of('=') + 1);
    if (text.size() % 4 != 0 || padding > 2) return {};
    std::string bytes(text.size() / 4 * 3, '\0');
    const int length =
        EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()),
                        reinterpret_cast<const unsigned char*>(text.data()), static_cast<int>(text.size()));
    if (length < 0) return {};
    // "QQ==" decodes to three bytes, of which two are padding, so one is left.
    bytes.resize(bytes.size() - padding);  // the decoder turns the padding into zeros
    return bytes;
}

}  // namespace engine
