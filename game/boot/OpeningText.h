#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace game {

// The words to the opening film. They come in scenes, one after another, each with lines that may overlap.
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
        std::vector<std::string> LocaleList;  // the languages that it is for
        std::vector<SceneData> SceneList;
    };
    std::vector<CutSceneData> DataList;

    // None when the JSON text can't be read.
    static std::optional<OpeningText> Parse(std::string_view json);
    const CutSceneData* Find(std::string_view locale) const;
};

}  // namespace game
