#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace game {

// The subtitles of the opening film. They come in scenes, one after another, and the times of a scene's lines
// may overlap.
struct OpeningText {
    struct LineData {
        std::string TextId;
        float StartTime = 0, EndTime = 0;  // seconds of the film
    };
    struct SceneData {
        int32_t FadeInType = 0, FadeOutType = 0;  // 1: slowly, else at once
        std::vector<LineData> LineList;
    };
    struct CutSceneData {
        std::vector<std::string> LocaleList;  // languages that use these subtitles
        std::vector<SceneData> SceneList;
    };
    std::vector<CutSceneData> DataList;

    // Returns an empty optional when the JSON text is invalid.
    static std::optional<OpeningText> Parse(std::string_view json);
    const CutSceneData* Find(std::string_view locale) const;
};

}  // namespace game
