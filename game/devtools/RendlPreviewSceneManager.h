#pragma once

#include <string>
#include <vector>

#include "engine/controls/DropDown.h"
#include "engine/controls/Slider.h"
#include "engine/controls/Toggle.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "game/story/RendlEngineStarter.h"

namespace game {

// For those who write the story: a list of all chapters over the running game, to play any of them in any
// language, at any speed and for any player's name.
//
//     hexhaven --scene RendlPreview
class RendlPreviewSceneManager : public engine::Component {
public:
    void OnStartScenario();
    void OnChangeLanguage();  // to the next one, also in the middle of a chapter

    void Start() override;

private:
    engine::Routine Begin();
    void InitializeStoryResourceList();
    void InitializeLanguageList();
    void CreateDebugMenu();
    void ListChapters(int area);
    void SelectChapter(int index);
    void ScenarioInit();
    void OnScenarioComplete();

    engine::Field<engine::Object> _scenarioDebugCanvas{this, "_scenarioDebugCanvas"};
    engine::Field<engine::DropDown> _selectLanguageDropdown{this, "_selectLanguageDropdown"};
    engine::Field<engine::Slider> _messageSpeedSlider{this, "_messageSpeedSlider"};
    engine::Field<engine::Toggle> _toggleDisplayGrid{this, "_toggleDisplayGrid"};

    engine::Ref<engine::Object> _debugMenu;
    engine::Ref<engine::DropDown> _storyChapterSelectDropdown;
    engine::Ref<RendlEngineStarter> _starter;  // of the story that runs
    std::vector<std::string> _storyResourceList, _storyAreaList;
    std::string _currentSelectChapter, _editScenarioPlayerName;
    bool _enableEnterId = true;
};

}  // namespace game
