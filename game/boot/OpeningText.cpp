/*
 * Turns JSON text into subtitle scenes and finds the set for a locale. The macros map JSON keys to
 * members of the same name; a missing key keeps the member's default, while a value of the wrong
 * type throws, as malformed text does.
 */
#include "game/boot/OpeningText.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/base/Log.h"

namespace game {

NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(OpeningText::LineData, TextId, StartTime, EndTime)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(OpeningText::SceneData, FadeInType, FadeOutType, LineList)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(OpeningText::CutSceneData, LocaleList, SceneList)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(OpeningText, DataList)

std::optional<OpeningText> OpeningText::Parse(std::string_view json) {
    try {
        return nlohmann::json::parse(json).get<OpeningText>();
    } catch (const nlohmann::json::exception& error) {
        engine::Log::Error("The opening film's words can't be read: {0}", error.what());
        return {};
    }
}

// The first entry that lists the locale wins. The pointer leads into DataList, so it's valid only
// as long as this object lives unchanged.
const OpeningText::CutSceneData* OpeningText::Find(std::string_view locale) const {
    const auto found = std::find_if(DataList.begin(), DataList.end(), [&](const CutSceneData& data) {
        return std::find(data.LocaleList.begin(), data.LocaleList.end(), locale) != data.LocaleList.end();
    });
    return found == DataList.end() ? nullptr : &*found;
}

}  // namespace game
