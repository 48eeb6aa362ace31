/*
 * Runs three separate fever displays: a cut-in, a piece counter and a film. The cut-in starts in
 * Set and ends in Complete, which the Animator's finished event or a caller triggers. The counter
 * goes from BeginCollect through CollectPiece to BeginAttack, which counts down from the sum
 * reached.
 */
#include "game/board/ZibuFeverEffects.h"

#include "framework/shared/Constants.h"
#include "game/sound/PostSound.h"

using engine::Ease;
using engine::FilmPlayer;
using engine::LoopType;
using engine::Tweens;

namespace game {

// --- The cut-in ---

void ZibuFeverCutinEffect::Awake() {
    Get<engine::Animator>()->finished.Add(*this, [this](const std::string&) { Complete(); });
}

void ZibuFeverCutinEffect::Set(const std::array<engine::SpriteRef, 5>& characters, engine::Vec2 spriteScale,
                               std::function<void()> onComplete) {
    _topBanner->SetColor(Constants::FeverColors);
    _bottomBanner->SetColor(Constants::FeverColors);
    _skillCutinRect->place.SetScale(spriteScale);
    for (int i = 0; i < _character.Count(); ++i) _character[i]->SetSprite(characters[i]);
    _onComplete = std::move(onComplete);
    GetObject().SetActive(true);

    // The shake loops without end, so the one from an earlier Set is killed before a new one is
    // built.
    _mojiShake.Kill();
    _mojiShake = engine::Sequence(*this);
    for (const auto& letter : _letter)
        _mojiShake.Insert(0, Tweens::Shake(*letter, {0.1f, 0.1f}, 0.3f, {.perSecond = 10, .loose = 0.1f}));
    _mojiShake.SetLoops(-1, LoopType::BackAndForth);
    Get<engine::Animator>()->Play("FeverCutinAnimation");
    PostSe("Play_fever_time_full_release");
}

void ZibuFeverCutinEffect::Complete() {
    _mojiShake.Kill();
    GetObject().SetActive(false);
    // The callback is taken out before it is called, so a second Complete calls nothing, and the
    // callback may itself call Set.
    if (const auto onComplete = std::exchange(_onComplete, nullptr)) onComplete();
}

// --- The counter ---

void ZibuFeverPieceCollect::BeginCollect() {
    _collectedText->GetObject().SetActive(true);
    _attackObject->SetActive(false);
    Collected = 0;
    CollectPiece(0);
}

void ZibuFeverPieceCollect::CollectPiece(int32_t pieces) {
    Collected += pieces;
    _collectedText->SetText(std::to_string(Collected));
    // Both texts get the sum, so the attack text already has it when BeginAttack switches over.
    _attackText->SetText(std::to_string(Collected));
}

void ZibuFeverPieceCollect::BeginAttack(float seconds) {
    _attackObject->SetActive(true);
    _collectedText->GetObject().SetActive(false);
    _popTween =
        Tweens::Scale(*_attackObject, 1.1f, 0.05f).SetEase(Ease::Linear).SetLoops(-1, LoopType::BackAndForth);

    // The number falls to 0 within `seconds`, the popping ends, and a fade of one second follows.
    // Collected keeps its value.
    engine::Sequence steps(*this);
    steps.Append(Tweens::Number(*_attackText, Collected, 0, seconds,
                                [this](int left) { _attackText->SetText(std::to_string(left)); }));
    steps.AppendCallback([this] { _popTween.Kill(); });
    steps.Append(Tweens::Fade(*_attackGroup, 0, 1));
    steps.AppendCallback([this] {
        // The fade ends at 0, and the next attack would stay invisible without this.
        _attackGroup->SetAlpha(1);
        _attackObject->SetActive(false);
    });
}

void ZibuFeverPieceCollect::CloseAll() {
    _collectedText->GetObject().SetActive(false);
    _popTween = {};
}

// --- The film ---

void ZibuFeverVideo::Play(std::function<void()> onComplete) {
    if (Get<FilmPlayer>()->IsPlaying()) return;
    StartRoutine([this, onComplete = std::move(onComplete)]() -> engine::Routine {
        FilmPlayer& player = *Get<FilmPlayer>();
        player.Play();
        co_await engine::Until([&player] { return player.IsPrepared(); });
        // The length is read only once the film is prepared.
        co_await engine::Seconds(player.Length());
        player.Pause();
        if (onComplete) onComplete();
    });
}

}  // namespace game
