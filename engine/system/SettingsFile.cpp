/*
 * Converts settings to JSON text and back. The types survive because whole numbers, real numbers
 * and strings are written differently. Reading is all or nothing: one value that doesn't fit
 * rejects the whole text.
 */
#include "engine/system/SettingsFile.h"

#include <cmath>
#include <limits>
#include <nlohmann/json.hpp>

namespace engine {

using Json = nlohmann::json;

std::optional<SettingsFile::Values> SettingsFile::Read(std::string_view bytes) {
    // With false as the last argument, a syntax error throws nothing but gives a discarded value.
    // That is no object, so the next line catches it as well.
    const Json json = Json::parse(bytes, nullptr, false);
    if (!json.is_object()) return {};
    Values values;
    for (const auto& [key, value] : json.items()) {
        if (value.is_string()) {
            values[key] = value.get<std::string>();
        } else if (value.is_number_float()) {
            const auto number = value.get<float>();
            // A number beyond the range of a float, such as 1e300, ends up infinite here.
            if (!std::isfinite(number)) return {};
            values[key] = number;
        } else if (value.is_number_integer()) {
            const auto number = value.get<double>();  // a double also holds numbers too large for an int
            if (number < std::numeric_limits<int>::min() || number > std::numeric_limits<int>::max())
                return {};
            values[key] = static_cast<int>(number);
        } else {
            return {};
        }
    }
    return values;
}

std::string SettingsFile::Write(const Values& values) {
    Json json = Json::object();
    for (const auto& [key, value] : values) {
        const float* real = std::get_if<float>(&value);
        if (real && !std::isfinite(*real)) continue;  // JSON can't hold it
        // Assigns the plain int, float or string, so that 3 and 3.0 stay apart in the text.
        std::visit([&, &key = key](const auto& plain) { json[key] = plain; }, value);
    }
    // Bytes that aren't valid UTF-8 become replacement characters; by default dump would throw.
    return json.dump(4, ' ', false, Json::error_handler_t::replace) + '\n';
}

}  // namespace engine
