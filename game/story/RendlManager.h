#pragma once

#include <string>
#include <vector>

#include "engine/objects/Fields.h"
#include "framework/shared/ParameterManager.h"
#include "game/story/RendlEngineStarter.h"

namespace game {

// The scene of a story. It plays the chapter that the story's parameters name, and then leads on: to the next
// scene, or back to what the story was told over.
class RendlManager : public engine::Component {
public:
    void StartScenarioWithTap(std::string chapterName);  // taps anywhere turn the pages
    void StartScenario(std::string chapterName);

    void Awake() override;
    void Start() override;

private:
    engine::Routine CoTalk(std::string chapterName);
    engine::Routine StoryFinish(EnterStoryParameter story);
    // Carries out a chapter's command. True: it isn't done, and has to be called again in the next frame.
    static bool OnDoCommonad(const std::vector<std::string>& command);

    engine::Field<RendlEngine> _engine{this, "_engine"};
    engine::Field<RendlEngineStarter> _starter{this, "_starter"};
    engine::Field<engine::Button> _background{this, "_background"};
    engine::Field<engine::Image> _veil{this, "_veil"};  // over what lies below the story
};

}  // namespace game
