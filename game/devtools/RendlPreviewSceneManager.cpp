/*
 * Boots the whole game beneath a preview scene, then shows a menu from which a story chapter is
 * picked and played in the regular story scene. Begin waits for the boot, fills the lists and
 * builds the menu before it shows the canvas, so nothing can be tapped too early. Every way of
 * picking a chapter ends in _currentSelectChapter, which OnStartScenario hands over through the
 * shared StoryParameter. Once the story scene is loaded, ScenarioInit finds its starter and passes
 * the player name and language to its engine. OnScenarioComplete brings the menu back.
 */
#include "game/devtools/RendlPreviewSceneManager.h"

#include <algorithm>

#include "data/masterdata/TextMstDataManager.h"
#include "engine/assets/Layout.h"
#include "engine/assets/Scenes.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/controls/Button.h"
#include "engine/controls/InputField.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/ParameterManager.h"
#include "game/devtools/RunningGame.h"
#include "game/sound/SonqSoundManager.h"
#include "game/story/RendlUtility.h"

namespace game {
namespace {

// The area is simply the start of the chapter's name: "Story0102" belongs to "Story01". A name
// shorter than this becomes an area by itself, because substr stops at the end of the string.
constexpr size_t AreaKeyLength = 7;  // "Story01"

// Returns null when the menu has no object of that name, so callers test the result and leave out
// the binding.
template <class Control>
Control* Find(engine::Object& menu, const char* name) {
    const engine::Object* object = menu.Find(name);
    return object ? object->Get<Control>() : nullptr;
}

}  // namespace

void RendlPreviewSceneManager::Start() {
    // Stays hidden until Begin is done, because the boot takes many frames and the lists are still
    // empty.
    _scenarioDebugCanvas->SetActive(false);
    StartRoutine(Begin());
}

engine::Routine RendlPreviewSceneManager::Begin() {
    co_await BeginTheGame();
    // The lists have to be filled before CreateDebugMenu, which copies _storyAreaList into its
    // dropdown.
    InitializeStoryResourceList();
    InitializeLanguageList();
    _toggleDisplayGrid->onChange.Add(*this, [this](bool isOn) {
        // The grid is looked up at each change, and a toggle without such a child does nothing.
        if (auto* grid = _toggleDisplayGrid->GetObject().FindChild("DebugGrid")) grid->SetActive(isOn);
    });
    SonqSoundManager::Instance()->SetVolume(SoundType::VOICE, 1);
    CreateDebugMenu();
    _scenarioDebugCanvas->SetActive(true);
}

void RendlPreviewSceneManager::InitializeStoryResourceList() {
    _storyResourceList = RendlUtility::GetAllChapterList();
    // Sorting puts the areas found below in order too, and makes the first chapter the default
    // choice.
    std::ranges::sort(_storyResourceList);
    _storyAreaList.clear();
    for (const std::string& chapter : _storyResourceList) {
        std::string area = chapter.substr(0, AreaKeyLength);
        // Adds an area only once: Story0101, Story0102 and Story0201 give Story01 and Story02.
        if (std::ranges::count(_storyAreaList, area) == 0) _storyAreaList.push_back(std::move(area));
    }
    if (!_storyResourceList.empty()) _currentSelectChapter = _storyResourceList.front();
}

void RendlPreviewSceneManager::InitializeLanguageList() {
    std::vector<std::string> names;
    for (const LanguageData& language : TextMstDataManager::Instance()->LanguageList())
        names.push_back(language.Name);
    ParameterOption& options = ParameterManager::Instance()->GameOptions;
    _selectLanguageDropdown->ClearOptions();
    _selectLanguageDropdown->AddOptions(names);
    // The index refers to the options just added, so it is set after them.
    _selectLanguageDropdown->SetValue(options.LanguageIndex);

    const auto showSpeed = [this](float speed) {
        if (auto* value = _messageSpeedSlider->GetObject().FindChild("SpeedValue"))
            value->Get<engine::Text>()->SetText(engine::Format("{0:0.00}", speed));
    };
    // The label is otherwise written only from onChange, so the silent setter is followed by a
    // direct call of showSpeed.
    _messageSpeedSlider->SetValueSilently(options.MessageSpeed);
    showSpeed(options.MessageSpeed);
    _messageSpeedSlider->onChange.Add(*this, [this, showSpeed](float speed) {
        ParameterManager::Instance()->GameOptions.MessageSpeed = speed;
        // The shared option is changed in any case. A story's engine has its own copy of the speed
        // in its Config, so a chapter that is already running needs this second assignment.
        if (_starter) _starter->Engine().Config.MessageSpeed = speed;
        showSpeed(speed);
    });
}

// --- The menu --------------------------------------------------------------------------------------------

void RendlPreviewSceneManager::CreateDebugMenu() {
    _debugMenu = engine::Instantiate("Debug/RendlPreviewDebugMenu", _scenarioDebugCanvas.Get());
    // Without the prefab the chapter dropdown stays empty, and the methods that depend on it are
    // not reached from here.
    if (!_debugMenu) return;
    engine::Object& menu = *_debugMenu;
    // This helper refers to the local menu, so it may be used only inside this method. The actions
    // outlive the method and therefore capture nothing but this.
    const auto onClick = [&](const char* name, std::function<void()> action) {
        if (auto* button = Find<engine::Button>(menu, name)) button->onClick.Add(*this, std::move(action));
    };
    onClick("ScenarioStart", [this] { OnStartScenario(); });
    _storyChapterSelectDropdown = Find<engine::DropDown>(menu, "ScenarioSelect");
    if (auto* chapters = _storyChapterSelectDropdown.Get())
        chapters->onChange.Add(*this, [this](int index) { SelectChapter(index); });
    onClick("PrevScenarioSelect", [this] {
        // The new index is not limited here. SelectChapter ignores one outside the list, so the
        // previous choice then stays.
        if (auto* chapters = _storyChapterSelectDropdown.Get()) chapters->SetValue(chapters->Value() - 1);
    });
    onClick("NextScenarioSelect", [this] {
        if (auto* chapters = _storyChapterSelectDropdown.Get()) chapters->SetValue(chapters->Value() + 1);
    });
    if (auto* areas = Find<engine::DropDown>(menu, "AreaSelect")) {
        areas->ClearOptions();
        areas->AddOptions(_storyAreaList);
        areas->onChange.Add(*this, [this](int area) { ListChapters(area); });
    }
    // Fills the chapter dropdown for the first area. It needs both the dropdown found above and
    // the area list.
    ListChapters(0);
    if (auto* enter = Find<engine::Toggle>(menu, "ToggleEnterID"))
        enter->onChange.Add(*this, [this](bool isOn) { _enableEnterId = isOn; });
    if (auto* id = Find<engine::InputField>(menu, "EnterScenarioID"))
        id->onEndEdit.Add(*this, [this](const std::string& text) {
            // Typing "0102" selects "Story0102". The dropdown keeps showing its own entry, and a
            // later choice there replaces the typed one.
            if (_enableEnterId && !text.empty()) _currentSelectChapter = "Story" + text;
        });
    if (auto* name = Find<engine::InputField>(menu, "ScenarioPlayerNameSetting")) {
        name->SetTextSilently(_editScenarioPlayerName);
        name->onEndEdit.Add(*this, [this](const std::string& text) { _editScenarioPlayerName = text; });
    }
}

void RendlPreviewSceneManager::ListChapters(int area) {
    auto* list = _storyChapterSelectDropdown.Get();
    // With no areas at all, index 0 is already out of range, so the first call from
    // CreateDebugMenu ends here.
    if (!list || area >= static_cast<int>(_storyAreaList.size())) return;
    std::vector<std::string> chapters;
    std::ranges::copy_if(_storyResourceList, std::back_inserter(chapters), [&](const std::string& chapter) {
        return chapter.find(_storyAreaList[area]) != std::string::npos;
    });
    list->ClearOptions();
    list->AddOptions(chapters);
    // Moves the choice to the new area at once. Each area was derived from a chapter in the same
    // list, so there is an entry 0.
    SelectChapter(0);
}

// Expects the dropdown to exist: the calls come from its own onChange or from ListChapters after
// its null check.
void RendlPreviewSceneManager::SelectChapter(int index) {
    const auto& chapters = _storyChapterSelectDropdown->Options();
    if (index >= 0 && index < static_cast<int>(chapters.size())) _currentSelectChapter = chapters[index];
}

// --- A chapter -------------------------------------------------------------------------------------------

void RendlPreviewSceneManager::OnStartScenario() {
    auto* transition = TransitionManager::Instance();
    // Tested before the canvas is hidden, otherwise a tap during a transition would take the menu
    // away without starting a chapter.
    if (transition->IsBusy()) return;
    _scenarioDebugCanvas->SetActive(false);
    EnterStoryParameter& story = ParameterManager::Instance()->StoryParameter;
    // Has to come before the assignments, so that it clears values of an earlier story and not the
    // new ones.
    story.Reset();
    story.ChapterName = _currentSelectChapter;
    story.NextScene = TransitionManager::BOOT_SCENE;
    story.OnComplete = Guard([this] { OnScenarioComplete(); });
    transition->ChangeScene(TransitionManager::STORY_SCENE, {}, Guard([this] { ScenarioInit(); }), 0.3f,
                            false, 0);
}

// Called when the story's scene is loaded, before it loads the chapter.
void RendlPreviewSceneManager::ScenarioInit() {
    // Replaces the starter of the previous run, since the settings have to reach the engine of the
    // scene just loaded.
    _starter = engine::Scenes::Find<RendlEngineStarter>();
    if (!_starter) return;
    // With no name entered, the engine's own value of the parameter is left alone.
    if (!_editScenarioPlayerName.empty())
        _starter->Engine().SetParameter("player_name", _editScenarioPlayerName);
    // The language dropdown has no handler of its own, so a choice made there takes effect here,
    // at the start of the next chapter.
    _starter->Engine().SetLanguage(RendlUtility::GetRendlLanguage(_selectLanguageDropdown->Value()));
}

void RendlPreviewSceneManager::OnScenarioComplete() {
    engine::Log::Info("Scenario Complete. scenario: {0}", _currentSelectChapter);
    _scenarioDebugCanvas->SetActive(true);
}

void RendlPreviewSceneManager::OnChangeLanguage() {
    const auto& languages = TextMstDataManager::Instance()->LanguageList();
    if (!_starter || languages.empty()) return;
    // Goes on from the language the engine uses now, not from the dropdown. With languages A, B
    // and C, B leads to C, and C wraps round to A. A language that is not in the list also leads
    // to A. The end test comes first because now + 1 must not be formed from end().
    const auto now = std::ranges::find(languages, _starter->Engine().Language(), &LanguageData::RendlLang);
    const bool isLast = now == languages.end() || now + 1 == languages.end();
    _starter->Engine().SetLanguage((isLast ? languages.front() : *(now + 1)).RendlLang);
}

}  // namespace game
