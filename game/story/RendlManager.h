#pragma once

#include <string>
#include <vector>

#include "engine/objects/Fields.h"
#include "framework/shared/ParameterManager.h"
#include "game/story/RendlEngineStarter.h"

namespace game {

// The scene of a story. Plays the chapter that ParameterManager's StoryParameter names, then changes to the
// next scene, or closes the story when it was opened on top of another scene.
class RendlManager : public engine::Component {
public:
    void StartScenarioWithTap(std::string chapterName);  // taps anywhere turn the pages
    void StartScenario(std::string chapterName);

    void Awake() override;
    void Start() override;

private:
    engine::Routine CoTalk(std::string chapterName);
    engine::Routine StoryFinish(EnterStoryParameter story);
    // Carries out a chapter's command. Returns true when it has to be called again in the next frame.
    static bool OnDoCommonad(const std::vector<std::string>& command);

    engine::Field<RendlEngine> _engine{this, "_engine"};
    engine::Field<RendlEngineStarter> _starter{this, "_starter"};
    engine::Field<engine::Button> _background{this, "_background"};
    engine::Field<engine::Image> _veil{this, "_veil"};  // darkens the scene below the story
};

}  // namespace game
