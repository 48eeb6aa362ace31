/*
 * Plays a film and lays timed subtitles over it. Play picks the subtitles and starts a coroutine
 * that waits for the film to be prepared, offers the skip button and tidies up when playback
 * stops. Update works beside it, frame by frame, handing the current scene to ShowLines, which
 * moves _currentSceneIndex on once that scene is over. Skipping and falling behind both go through
 * End, whose pause also lets the waiting coroutine finish.
 */
#include "game/boot/IntroVideo.h"

#include "data/masterdata/TextMstDataManager.h"
#include "engine/base/Clock.h"
#include "engine/sound/Sound.h"
#include "framework/shared/StringExtension.h"
#include "framework/widget/ButtonExtension.h"
#include "game/assets/AssetManager.h"

namespace game {

void IntroVideo::Awake() {
    _messageRoot->GetOrAdd<engine::CanvasGroup>().SetAlpha(0);
    _messageRoot->SetActive(false);
    BindDelayedTap(*_btnSkip, [this] {
        if (IsPrepared() && IsPlaying()) End();
    });
    _btnSkip->GetObject().SetActive(false);
}

// The subtitles are parsed before the film starts, so a failure leaves nothing running. A language
// without an entry is no failure: scenes_ stays empty and the film plays without words.
bool IntroVideo::Play() {
    if (IsPlaying()) return true;
    const auto asset = AssetManager::Instance()->LoadOpeningJsonText();
    const auto text = asset ? OpeningText::Parse(asset->bytes) : std::nullopt;
    if (!text) return false;

    _currentSceneIndex = 0;
    const auto* words = text->Find(PlayerLanguage().Locale);
    scenes_ = words ? words->SceneList : std::vector<SceneData>();
    StartRoutine(PlayProcess());
    return true;
}

engine::Routine IntroVideo::PlayProcess() {
    _player->Play();
    co_await engine::Until([this] { return IsPrepared(); });
    _btnSkip->GetObject().SetActive(true);
    co_await engine::Until([this] { return !IsPlaying(); });
    End();
}

void IntroVideo::End() {
    _btnSkip->GetObject().SetActive(false);
    _player->Pause();
}

void IntroVideo::Update() {
    if (!IsPlaying() || engine::Sound::IsSuspended()) return;
    // A film that falls behind the clock by more than this ends: the device is too slow for it.
    constexpr double LongestLag = 1;
    // The negative start value marks the first frame, which sets the clock to 0 instead of adding
    // a delta. With the film at 3.0 s, a clock of 4.2 s ends it, while 3.9 s doesn't.
    _currMatchTime = _currMatchTime < 0 ? 0 : _currMatchTime + engine::Clock::Delta();
    if (_currMatchTime > _player->Time() + LongestLag) return End();
    if (_currentSceneIndex < scenes_.size()) ShowLines(scenes_[_currentSceneIndex], _player->Time());
}

// With lines at 2–5 s and 4–7 s, 4.5 s shows both, 6 s shows an empty row above the second, and
// 7.5 s closes the scene.
void IntroVideo::ShowLines(const SceneData& scene, float time) {
    std::string text;
    bool isShown = false, isOver = true;
    for (size_t i = 0; i < scene.LineList.size(); ++i) {
        const auto& line = scene.LineList[i];
        if (time <= line.EndTime) isOver = false;
        if (time < line.StartTime || time > line.EndTime) continue;
        // A line keeps its place in the box when the lines above it have ended.
        text += (i > 0 ? "\n" : "") + Localize(line.TextId);
        isShown = true;
    }
    if (isShown) {
        // FitBox fills the label with all lines to measure it, so it must run before the real text
        // is set.
        if (!_isDispMessage) FitBox(scene);
        ShowBox(true, scene.FadeInType == 1);
        _messageLine->SetText(text);
    }
    if (!isOver) return;
    ShowBox(false, scene.FadeOutType == 1);
    ++_currentSceneIndex;
}

void IntroVideo::FitBox(const SceneData& scene) {
    constexpr float Border = 20;  // above and below the text together
    std::string text;
    for (const auto& line : scene.LineList) text += (text.empty() ? "" : "\n") + Localize(line.TextId);
    _messageLine->SetText(text);
    _messageRoot->place.SetHeight(_messageLine->PreferredHeight() + Border);
}

void IntroVideo::ShowBox(bool isShown, bool isSlow) {
    if (isShown == _isDispMessage) return;
    constexpr float FadeTime = 0.5f;
    _isDispMessage = isShown;
    // An old fade-out left running would switch off the box that is about to be shown.
    _fadeTween.Kill();
    auto& group = *_messageRoot->Get<engine::CanvasGroup>();
    if (isShown) _messageRoot->SetActive(true);
    if (isSlow) {
        _fadeTween = engine::Tweens::Fade(group, isShown ? 1 : 0, FadeTime).SetEase(engine::Ease::OutCubic);
        if (!isShown) _fadeTween.OnComplete([this] { _messageRoot->SetActive(false); });
    } else {
        group.SetAlpha(isShown ? 1 : 0);
        _messageRoot->SetActive(isShown);
    }
}

}  // namespace game
