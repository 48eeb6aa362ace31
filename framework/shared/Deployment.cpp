/*
 * Reads the deployment's settings into one flat table when the instance is built; Get and Set then
 * work on that table and leave the file alone.
 */
#include "framework/shared/Deployment.h"

#include <nlohmann/json.hpp>

#include "engine/assets/Resources.h"
#include "engine/base/Log.h"

namespace game {

Deployment::Deployment() {
    constexpr const char* File = "deployment.json";
    const auto text = engine::Resources::Read(File);
    // With false as the last argument bad JSON gives a discarded value instead of an exception. A
    // missing file is parsed as empty text and so ends in the same error below.
    const auto groups = nlohmann::json::parse(text.value_or(""), nullptr, false);
    if (!groups.is_object()) {
        engine::Log::Error("The deployment's settings can't be read from {0}.", File);
        return;
    }
    for (const auto& [group, settings] : groups.items())
        for (const auto& [name, value] : settings.items())
            if (value.is_string()) values_[group + "." + name] = value.get<std::string>();
}

std::string Deployment::Get(std::string_view key) {
    const auto& values = Instance()->values_;
    if (const auto found = values.find(key); found != values.end()) return found->second;
    engine::LogOnce(engine::Log::Level::Warning, engine::Format("deployment.json lacks {0}.", key));
    return {};
}

void Deployment::Set(std::string_view key, std::string value) {
    Instance()->values_[std::string(key)] = std::move(value);
}

}  // namespace game
