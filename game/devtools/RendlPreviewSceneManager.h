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

// A preview for the writers of the story: plays any chapter in any language, at any speed and with any
// player's name.
//
//     hexhaven --scene RendlPreview
class RendlPreviewSceneManager : public engine::Component {
public:
    void OnStartScenario();
    void OnChangeLanguage();  // switches to the next language, also during a chapter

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
    engine::Ref<RendlEngineStarter> _starter;  // of the running story
    std::vector<std::string> _storyResourceList, _storyAreaList;
    std::string _currentSelectChapter, _editScenarioPlayerName;
    bool _enableEnterId = true;
};

}  // namespace game
