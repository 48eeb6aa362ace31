#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/controls/Button.h"
#include "engine/graphics/Canvas.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/shared/Chapter.h"
#include "game/story/RendlAssetFile.h"

namespace game {

// Plays a chapter: figures come and go before a picture, and what they say appears letter by letter. A tap
// shows the rest of a text, the next one turns the page.
class RendlEngine : public engine::Component {
public:
    struct Configuration {
        float MessageSpeed = 1;  // 0 … 1
        bool IsAutoPage = false;
        bool IsSkip = false;  // to the chapter's end, without a stop
    };
    Configuration Config;
    // Carries out a chapter's command. It is called in every frame until it returns false; the chapter waits.
    std::function<bool(const std::vector<std::string>& command)> OnCommand;

    // Loads all that the chapter needs.
    engine::Routine Boot(std::shared_ptr<const Chapter> chapter);
    bool IsLoading() const { return isLoading_; }
    // Plays the chapter from that label on. False when there is no such label.
    bool JumpScenario(std::string_view label);
    bool IsEndScenario() const { return isEnd_; }
    void Tap();

    // The language's name in the stories ("en"). Applies from the next text on.
    void SetLanguage(std::string_view rendlLang) { language_ = rendlLang; }
    const std::string& Language() const { return language_; }
    // Sets the value that replaces "{name}" in the texts.
    void SetParameter(const std::string& name, std::string value) { parameters_[name] = std::move(value); }

    void Awake() override;
    void OnDestroy() override;

private:
    engine::Routine Play(size_t line);
    engine::Routine ShowGround(std::string path);
    engine::Routine Enter(Chapter::Place place, int role);
    engine::Routine Leave(Chapter::Place place);
    engine::Routine Speak(size_t line);
    engine::Routine Write(std::string text);
    engine::Routine WaitForNextPage(size_t letters);
    engine::Routine Pause(float seconds);
    void HighlightSpeaker(int role);
    std::string TextOf(const std::string& id) const;
    const RendlAssetFile* FindFile(RendlAssetFile::Type type, std::string_view name) const;

    engine::Field<engine::Image> _ground{this, "_ground"}, _lastGround{this, "_lastGround"};
    engine::Fields<engine::CanvasGroup> _places{this, "_place"};
    engine::Field<engine::CanvasGroup> _window{this, "_window"};
    engine::Field<engine::Button> _windowButton{this, "_windowButton"};
    engine::Field<engine::Object> _nameplate{this, "_nameplate"}, _nextMark{this, "_nextMark"};
    engine::Field<engine::Text> _name{this, "_name"}, _text{this, "_text"};

    std::shared_ptr<const Chapter> chapter_;
    std::vector<std::unique_ptr<RendlAssetFile>> files_;
    std::map<std::string, std::string> parameters_;
    std::string language_;
    engine::RoutineRef play_;
    int roleAt_[3] = {-1, -1, -1};  // by place; -1: nobody
    bool isLoading_ = false, isEnd_ = false, wasTapped_ = false;
};

}  // namespace game
