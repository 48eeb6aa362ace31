#pragma once

#include <string>
#include <string_view>

namespace game {

// The MD5 digest in lower-case hexadecimal digits. Servers and lists of files ask for it; it protects
// nothing.
std::string Md5(std::string_view bytes);

}  // namespace game
