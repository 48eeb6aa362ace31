#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace engine {

// The format of .gz files.
std::string Gzip(std::string_view bytes);
// None when the bytes aren't in this format, are cut short, or would grow beyond `most` bytes.
std::optional<std::string> Gunzip(std::string_view bytes, size_t most = size_t{256} << 20);

}  // namespace engine
