/*
 * Replaces the current scene behind a curtain, and loads or unloads further scenes on top of it.
 * ChangeScene takes one request at a time; ChangeProcess then closes the curtain, unloads, loads,
 * runs the caller's actions and raises it again. isRequested_ covers that whole span,
 * isChangeScene_ the part after the delay, and holdsControls_ keeps taps away unless an overlay is
 * shown. Scenes on top go their own way: changingTopScenes_ holds the last wish for each name and
 * one routine works towards it. A forced logout ends all this by leaving isChangeScene_ set.
 */
#include "framework/scene/TransitionManager.h"

#include <algorithm>
#include <optional>

#include "engine/Engine.h"
#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/controls/EventSystem.h"
#include "engine/graphics/Canvas.h"
#include "engine/graphics/Image.h"
#include "engine/motion/Tween.h"
#include "engine/render/TextureDecoding.h"
#include "framework/dialog/DialogManager.h"
#include "framework/scene/GameScenes.h"
#include "framework/scene/OverlayDialogs.h"
#include "framework/scene/SceneController.h"
#include "framework/shared/GameHooks.h"
#include "framework/shared/InputManager.h"
#include "framework/shared/ParameterManager.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/CatchAndLog.h"
#include "framework/util/GameEvent.h"
#include "framework/widget/LocalizeText.h"

namespace game {

using engine::Routine;
using engine::Scenes;

namespace {

bool IsKnown(std::string_view name) { return std::ranges::find(GameScenes, name) != GameScenes.end(); }

constexpr int TipCount = 5;

// If an action throws, the curtain still has to rise.
void RunSafely(const TransitionManager::Action& action) {
    if (action) CatchAndLog("during a scene change", action);
}

// Keeps the curtain closed until the new scene's pictures are unpacked, but for two seconds at most.
Routine WhenPicturesAreThere() {
    const double latest = engine::Clock::Time() + 2;
    co_await engine::Until(
        [latest] { return engine::TextureDecoding::IsAllDecoded() || engine::Clock::Time() > latest; });
}

}  // namespace

void TransitionManager::Init() {
    const auto atlas = engine::Assets::Load<engine::SpriteAtlas>("AtlasUI/common");
    if (atlas && _tipsTitleImage) _tipsTitleImage->SetSprite(atlas->Find("common_bg_midashiM"));
}

void TransitionManager::OnLowMemory() { engine::Assets::UnloadUnused(); }

Routine TransitionManager::WhenFree() {
    // A missing manager counts as free, or the caller would wait for ever.
    co_await engine::Until([] { return !Instance() || !Instance()->IsBusy(); });
}

// --- The change ------------------------------------------------------------------------------------------

void TransitionManager::ChangeScene(std::string_view sceneName, Action onCurrentSceneUnload,
                                    Action onNextSceneLoaded, float fadeTime, bool isReload,
                                    float delayTime) {
    if (isRequested_ || isChangeScene_ || !IsKnown(sceneName)) return;
    if (sceneName == currentSceneName_ && !isReload) return;
    // Set before the routine starts, so a second call is refused even during the delay.
    isRequested_ = holdsControls_ = true;
    RefreshControls();
    change_ = StartRoutine(ChangeProcess(std::string(sceneName), std::move(onCurrentSceneUnload),
                                         std::move(onNextSceneLoaded), fadeTime, delayTime));
}

Routine TransitionManager::ChangeProcess(std::string sceneName, Action onUnload, Action onLoaded,
                                         float fadeTime, float delayTime) {
    GameEvent::Trigger(GameEventType::SceneChangedRequest);
    co_await engine::Seconds(delayTime);
    // Until here a forced logout can still cancel the change; from here on it waits for the end.
    isChangeScene_ = true;
    _tansitionLayer->GetObject().SetActive(true);
    _tansitionLayer->SetAlpha(0);
    co_await Fade(1, fadeTime);
    if (sceneName == ZIBU_SCENE) co_await ShowTip();
    // The optional lets the guard go in the middle of the routine, before the curtain rises, and
    // not at its end.
    std::optional<engine::TextureDecoding::Hidden> hidden(std::in_place);

    if (auto* dialogs = DialogManager::Instance()) dialogs->CloseAllDialog();
    if (auto* input = InputManager::Instance()) input->ResetInput();
    if (!currentSceneName_.empty()) {
        co_await Scenes::Unload(currentSceneName_);
        GameHooks::Get().UnloadNonPlayingClips();
        RunSafely(onUnload);
    }
    // A new start also closes the scenes on top.
    if (sceneName == BOOT_SCENE || sceneName == TITLE_SCENE)
        for (const char* top : {SHOP_SCENE, STORY_SCENE}) UnloadScene(top);
    if (sceneName == ZIBU_SCENE || sceneName == GACHA_SCENE) {
        co_await GameHooks::Get().UpdateMasterData();
    } else {
        co_await engine::Seconds(0.5f);
    }

    // Both names change together: going from BUILDING_SCENE to GACHA_SCENE leaves BUILDING_SCENE
    // as the previous one. LoadScene relies on the current name already being the new one.
    prevSceneName_ = std::exchange(currentSceneName_, sceneName);
    RunSafely([this] { GameHooks::Get().PlaySceneMusic(currentSceneName_, prevSceneName_); });
    GameEvent::Trigger(GameEventType::SceneChangedStart);
    co_await LoadScene(sceneName);
    // LoadScene works on its own copy of the name, so sceneName still holds the request. If
    // GACHA_SCENE failed and the player gave up, currentSceneName_ is BOOT_SCENE and onLoaded is
    // skipped.
    const bool isThere = currentSceneName_ == sceneName;  // else the player chose to go back to "Boot"
    if (isThere && sceneName == BUILDING_SCENE && prevSceneName_ != TITLE_SCENE &&
        prevSceneName_ != BUILDING_SCENE && GameHooks::Get().IsTutorialFinished())
        RunSafely([] { GameHooks::Get().RunStartPopups(false); });
    if (isThere) RunSafely(onLoaded);
    co_await WhenPicturesAreThere();
    hidden.reset();

    _tipGo->SetActive(false);
    co_await Fade(0, fadeTime);
    _tansitionLayer->GetObject().SetActive(false);
    GameEvent::Trigger(GameEventType::SceneChangedEnd);
    // Cleared last: an onLoaded action that calls ChangeScene itself is still refused.
    isRequested_ = isChangeScene_ = holdsControls_ = false;
    RefreshControls();
}

// When a scene can't be loaded, the player chooses whether to try again or to go back to "Boot".
Routine TransitionManager::LoadScene(std::string sceneName) {
    while (!co_await Scenes::Load(sceneName)) {
        engine::Log::Error("Scene \"{0}\" can't be loaded", sceneName);
        const bool isBoot = sceneName == BOOT_SCENE;
        co_await OverlayDialogConfirm::Ask(
            MessageStyle::YesNo, Localize("Scene_load_failed"), {}, {},
            [this, isBoot] {
                if (isBoot) return engine::Engine::Quit();
                currentSceneName_ = BOOT_SCENE;
            },
            {}, Localize(isBoot ? "Common_btn_quit" : "Scene_load_restart"), Localize("Common_btn_retry"));
        co_await engine::NextFrame();
        // On a retry currentSceneName_ is unchanged and the same scene is tried again; after the
        // other answer it is BOOT_SCENE, which then gets loaded in its place.
        sceneName = currentSceneName_;
    }
    Scenes::SetActive(sceneName);
}

Routine TransitionManager::Fade(float alpha, float seconds) {
    engine::CanvasGroup& curtain = *_tansitionLayer;
    co_await engine::Tweens::To(
        curtain, [&curtain] { return curtain.Alpha(); }, [&curtain](float value) { curtain.SetAlpha(value); },
        alpha, seconds);
}

Routine TransitionManager::ShowTip() {
    // One number picks all three parts: 3 gives Tips_ingame_title3, Tips_ingame_disc3 and
    // tip_ingame_3, so raising TipCount needs all of them.
    const int tip = engine::Random::Range(1, TipCount + 1);
    _tipsTitle->SetTextId(engine::Format("Tips_ingame_title{0}", tip));
    _tipsMsg->SetTextId(engine::Format("Tips_ingame_disc{0}", tip));
    _tipsImage->SetSprite(
        engine::Assets::Load<engine::Sprite>(engine::Format("Asset/Tips/tip_ingame_{0}", tip)));
    _tipGo->SetActive(true);
    co_await engine::Seconds(2);
}

// --- Scenes on top ---------------------------------------------------------------------------------------

void TransitionManager::LoadSceneAdditive(std::string_view sceneName) {
    if (!IsKnown(sceneName)) return;
    const std::string name(sceneName);
    // A loaded scene that is on its way out also needs a new wish; a scene that is loaded and at
    // rest is told that it was opened again.
    if (!Scenes::IsLoaded(name) || changingTopScenes_.contains(name)) return LoadOrUnload(name, true);
    for (SceneController* scene : Scenes::FindAll<SceneController>())
        if (scene->GetObject().SceneName() == name) scene->OnOpenedAgain();
}

void TransitionManager::UnloadScene(std::string_view sceneName) {
    if (Scenes::IsLoaded(sceneName)) LoadOrUnload(std::string(sceneName), false);
}

void TransitionManager::LoadOrUnload(const std::string& sceneName, bool shallBeLoaded) {
    // Read before the next line, which creates the entry. If a routine is already at work, it
    // picks up the new wish.
    const bool isChanging = changingTopScenes_.contains(sceneName);
    changingTopScenes_[sceneName] = shallBeLoaded;
    if (!isChanging) StartRoutine(LoadOrUnloadProcess(sceneName));
}

Routine TransitionManager::LoadOrUnloadProcess(std::string sceneName) {
    // The wish may change while a step is awaited. If a load is asked for during an unload, the
    // scene is gone but wanted when the unload ends, and the loop loads it again.
    while (Scenes::IsLoaded(sceneName) != changingTopScenes_[sceneName]) {
        if (!changingTopScenes_[sceneName]) {
            const engine::Signal unloading = Scenes::Unload(sceneName);
            engine::Assets::UnloadUnused();
            co_await unloading;
        } else if (!co_await Scenes::Load(sceneName)) {
            engine::Log::Error("Scene \"{0}\" can't be loaded", sceneName);
            // Trying again at once could loop without end; the scene stays unloaded until it is
            // asked for again.
            break;
        }
    }
    changingTopScenes_.erase(sceneName);
}

bool TransitionManager::IsShopOrStoryLoaded() const {
    return Scenes::IsLoaded(SHOP_SCENE) || Scenes::IsLoaded(STORY_SCENE);
}

// --- The defaults of GotoGacha and GotoQuest ------------------------------------------------------------

void GameHooks::ChangeToGacha() {
    if (auto* transition = TransitionManager::Instance())
        transition->ChangeScene(TransitionManager::GACHA_SCENE);
}

void GameHooks::ChangeToQuest(int32_t areaId) {
    QuestSceneParameter& parameter = ParameterManager::Instance()->EnterQuestSceneParameter;
    // Fields left from an earlier visit must not reach the new one, and the area is set before the
    // scene is asked for.
    parameter.Reset();
    parameter.AreaId = areaId;
    if (auto* transition = TransitionManager::Instance())
        transition->ChangeScene(TransitionManager::QUEST_SCENE);
}

// --- Forced logout ---------------------------------------------------------------------------------------

void TransitionManager::GotoForceLogout() { StartRoutine(ForceLogoutProcess()); }

Routine TransitionManager::ForceLogoutProcess() {
    // A change behind the curtain runs to its end first. A second logout request stays here, since
    // the flag is not lowered again.
    co_await engine::Until([this] { return !isChangeScene_; });
    change_.Stop();  // a change that was asked for, but hasn't begun
    // The stopped routine can't reach its own last lines, which would have lowered these.
    isRequested_ = holdsControls_ = false;
    isChangeScene_ = true;  // for good: no other scene comes after this
    for (const std::string_view name : GameScenes)
        if (name != FORCE_LOGOUT) Scenes::Unload(name);
    if (auto* dialogs = DialogManager::Instance()) dialogs->CloseAllDialog();
    if (auto* input = InputManager::Instance()) input->ResetInput();
    engine::Tweens::KillAll();
    RefreshControls();
    Scenes::Load(FORCE_LOGOUT);
}

// --- Controls --------------------------------------------------------------------------------------------

void TransitionManager::OnOverlayShown(bool shown) {
    // A count, as overlays may overlap: with two shown and one hidden, one is left. Each true
    // needs its false.
    overlays_ += shown ? 1 : -1;
    RefreshControls();
}

void TransitionManager::RefreshControls() {
    // During a change the controls are off, but with overlays_ at 1 they are on, so an overlay
    // shown in the meantime can be answered.
    engine::EventSystem::SetEnabled(!holdsControls_ || overlays_ > 0);
}

}  // namespace game
