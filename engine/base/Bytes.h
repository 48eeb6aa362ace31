#pragma once

#include <bit>
#include <cstdint>
#include <cstring>
#include <string>
#include <string_view>
#include <type_traits>

static_assert(std::endian::native == std::endian::little, "files hold their numbers in this order");

namespace engine {

// Reads a file's numbers and texts one after the other. After an attempt to read beyond the end, everything
// is zero or empty. So it is enough to check IsWhole once, after the last read.
class ByteReader {
public:
    explicit ByteReader(std::string_view bytes) : left_(bytes) {}

    template <class T>
    requires std::is_trivially_copyable_v<T> T Read() {
        T value{};
        const std::string_view bytes = Take(sizeof(T));
        if (!bytes.empty()) std::memcpy(&value, bytes.data(), sizeof(T));
        return value;
    }
    std::string_view Take(size_t count) {
        if (count > left_.size()) {
            whole_ = false;
            left_ = {};
            return {};
        }
        const std::string_view taken = left_.substr(0, count);
        left_.remove_prefix(count);
        return taken;
    }

    size_t Left() const { return left_.size(); }
    bool IsWhole() const { return whole_; }

private:
    std::string_view left_;
    bool whole_ = true;
};

class ByteWriter {
public:
    template <class T>
    requires std::is_trivially_copyable_v<T>
    void Write(const T& value) { bytes.append(reinterpret_cast<const char*>(&value), sizeof(T)); }
    std::string bytes;
};

}  // namespace engine
