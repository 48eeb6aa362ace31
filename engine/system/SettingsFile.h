#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <variant>

namespace engine {

// How settings lie on the disk: one JSON object, the type of a value told by how it is written (3, 3.0, "3").
struct SettingsFile {
    using Value = std::variant<int, float, std::string>;
    using Values = std::map<std::string, Value, std::less<>>;

    static std::optional<Values> Read(std::string_view bytes);  // none when it is damaged
    static std::string Write(const Values& values);
};

}  // namespace engine
