#pragma once

#include <array>
#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// 128 bits that tell contents apart.
struct Hash {
    std::array<uint8_t, 16> bytes{};

    static Hash Of(std::string_view content);  // the first half of its SHA-256
    static std::optional<Hash> FromText(std::string_view text);
    std::string ToText() const;  // 32 hexadecimal digits

    auto operator<=>(const Hash&) const = default;
};

}  // namespace engine
