/*
 * Takes a story from the request in ParameterManager to its end. Start reads the request, CoTalk
 * sets up the engine, has the chapter loaded and waits until it is told, and StoryFinish leads on
 * to whatever comes next. Meanwhile the engine passes the chapter's commands to OnDoCommonad,
 * which turns them into calls to the sound manager.
 */
#include "game/story/RendlManager.h"

#include "data/masterdata/TextMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "engine/motion/Tween.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/StringExtension.h"
#include "game/sound/SonqSoundManager.h"
#include "game/story/StoryManager.h"

namespace game {

using engine::Routine;

// Set in Awake, so that the handler is in place before Start begins the story.
void RendlManager::Awake() { _engine->OnCommand = OnDoCommonad; }

void RendlManager::Start() {
    const EnterStoryParameter& story = ParameterManager::Instance()->StoryParameter;
    if (story.IsTap) {
        StartScenarioWithTap(story.ChapterName);
    } else {
        StartScenario(story.ChapterName);
    }
}

void RendlManager::StartScenarioWithTap(std::string chapterName) {
    _background->onClick.Add(*this, [this] { _engine->Tap(); });
    StartScenario(std::move(chapterName));
}

void RendlManager::StartScenario(std::string chapterName) { StartRoutine(CoTalk(std::move(chapterName))); }

Routine RendlManager::CoTalk(std::string chapterName) {
    // A copy, because the shared request is reset in StoryFinish while these values are still
    // needed.
    const EnterStoryParameter story = ParameterManager::Instance()->StoryParameter;
    _engine->SetLanguage(PlayerLanguage().RendlLang);
    const Player* player = PlayerManager::Player();
    const std::string name = player ? player->BaseAttr->PersonalData.Name_Str : "";
    _engine->SetParameter("player_name", name.empty() ? Localize("Story_nameless") : name);
    _engine->Config.IsAutoPage = story.IsAuto;
    if (story.IsAdditive) engine::Tweens::Fade(*_veil, 0.6f, 0.3f);
    co_await _starter->LoadScenarioCustom(chapterName);
    // Without the chapter, the player goes on as if it had ended.
    const bool isTold = _engine->JumpScenario("Start");
    if (isTold) co_await engine::Until([this] { return _engine->IsEndScenario(); });

    auto* stories = StoryManager::Instance();
    // Progress is saved only for a positive chapter id and a name that contains "Story".
    const bool isOfMainStory = story.ChapterId > 0 && chapterName.find("Story") != std::string::npos;
    if (isTold && stories && isOfMainStory) {
        // StoryFinish is handed over as the callback here, so the scene does not change before the
        // save reports back.
        stories->SaveStoryId(story.ChapterId, Guard([this, story] { StartRoutine(StoryFinish(story)); }));
    } else {
        StartRoutine(StoryFinish(story));
    }
}

Routine RendlManager::StoryFinish(EnterStoryParameter story) {
    co_await TransitionManager::WhenFree();
    auto* transition = TransitionManager::Instance();
    ParameterManager::Instance()->StoryParameter.Reset();  // what follows may be a story, too
    // An additive story lies over another scene: it is only unloaded, and NextScene is not used.
    if (story.IsAdditive) {
        transition->UnloadStoryScene();
        if (story.OnComplete) story.OnComplete();
        co_return;
    }
    if (story.OnComplete) story.OnComplete();
    if (!story.NextScene.empty()) transition->ChangeScene(story.NextScene);
}

// The engine repeats a command in each frame while this returns true. Only IsPlayVoice does so, as
// long as a voice plays; the others run once, and an unknown name does nothing.
bool RendlManager::OnDoCommonad(const std::vector<std::string>& command) {
    auto* sounds = SonqSoundManager::Instance();
    // Without a sound manager the answer is false, so the chapter goes on instead of waiting.
    if (command.empty() || !sounds) return false;
    const std::string& name = command[0];
    const std::string operand = command.size() > 1 ? command[1] : "";
    if (name == "PlayBGM") {
        sounds->PostEvent(operand, SoundType::BGM, /*stopOthers=*/true);
    } else if (name == "StopBGM") {
        sounds->Stop(SoundType::BGM);
    } else if (name == "PlaySE") {
        sounds->PostEvent(operand, SoundType::SE);
    } else if (name == "StopSE") {
        // Without an operand all effects stop, otherwise only the event named.
        if (operand.empty()) {
            sounds->Stop(SoundType::SE);
        } else {
            sounds->Stop(operand);
        }
    } else if (name == "StopAllSound") {
        sounds->StopAll();
    } else if (name == "PlayVoice") {
        sounds->Stop(SoundType::VOICE);
        sounds->PostEvent(operand, SoundType::VOICE);
    } else if (name == "StopVoice") {
        sounds->Stop(SoundType::VOICE);
    } else if (name == "LoadBank") {
        sounds->LoadBank(operand);
    }
    return name == "IsPlayVoice" && sounds->IsPlaying(SoundType::VOICE);
}

}  // namespace game
