#pragma once

#include <nlohmann/json.hpp>
#include <string_view>
#include <vector>

#include "engine/assets/Assets.h"
#include "engine/base/Log.h"

namespace game {

// One of the lists in a JSON file of the game's content. Without the file or the list it is empty; a file
// that can't be read is logged.
template <class T>
std::vector<T> ReadJsonList(std::string_view path, const char* list) {
    const auto file = engine::Assets::Load<engine::TextAsset>(path);
    if (!file) return {};
    try {
        return nlohmann::json::parse(file->bytes).value(list, std::vector<T>());
    } catch (const nlohmann::json::exception& error) {
        engine::Log::Error("{0} can't be read: {1}", path, error.what());
        return {};
    }
}

}  // namespace game
