/*
 * Shows how far fever is charged as a bar, a percent text, a label and a pulsing frame.
 * UpdateFeverPercentage feeds these until the value reaches 1; then _feverActive locks out further
 * updates, and ResetFeverUi has to clear it before the gauge can fill again.
 */
#include "game/battlescreen/FeverGauge.h"

#include "engine/base/Format.h"
#include "engine/render/Sprite.h"
#include "framework/shared/ParameterManager.h"
#include "game/battlescreen/ZibuEffectController.h"

namespace game {

void FeverGauge::UpdateFeverPercentage(float perct, Action onComplete) {
    // The callback still runs here, at once, so a caller waiting for the fill goes on.
    if (_feverActive || ParameterManager::Instance()->EnterPuzzleParameter.IsPvp()) return onComplete();
    ShowLabel(perct > 0);
    _feverActive = perct >= 1;
    auto* effects = Get<ZibuEffectController>();
    if (_feverActive) {
        effects->BeginFeverHintEffect(_feverButtonSymbol->place.WorldPosition());
    } else {
        effects->StopFeverHitEffect();
    }
    perct = std::min(perct, 1.f);
    // The cast cuts decimals: 0.456 shows 45%, and 1.2, capped above, shows 100%.
    _feverPercent->SetText(engine::Format("{0}%", static_cast<int>(perct * 100)));
    fill_.Complete();
    fill_ = engine::Tweens::Fill(*_feverBar, perct, FILL_TIME).OnComplete(std::move(onComplete));
    ShowFull(_feverActive);
}

void FeverGauge::ResetFeverUi() {
    _feverActive = false;
    // Ends a running fill first, or it would go on writing the bar after the zero below.
    fill_.Complete();
    _feverPercent->SetText("0%");
    _feverBar->SetFill(0);
    ShowLabel(false);
    ShowFull(false);
    Get<ZibuEffectController>()->StopFeverHitEffect();
}

void FeverGauge::ShowLabel(bool isOn) {
    _feverText->SetSprite(engine::LoadSprite(isOn ? "AtlasUI/battle/fever_on" : "AtlasUI/battle/fever_off"));
}

// The frame pulses as long as the gauge is full.
void FeverGauge::ShowFull(bool isFull) {
    // The pulse changes this image's alpha, so a pause in mid-fade must not leave it pale.
    _feverFrame->SetColor(engine::Color::White());
    _feverFrame->GetObject().SetActive(isFull);
    if (isFull && !_feverIdle.IsActive())
        _feverIdle = engine::Tweens::Fade(*_feverFrame, 0.2f, 0.5f)
                         .SetEase(engine::Ease::Linear)
                         .SetLoops(-1, engine::LoopType::BackAndForth);
    isFull ? _feverIdle.Play() : _feverIdle.Pause();
}

void FeverGauge::PlayFeverStartEffect() {
    auto* effects = Get<ZibuEffectController>();
    effects->BeginFeverTapEffect(_feverButtonSymbol->place.WorldPosition());
    effects->BeginFeverFrameEffect(_panelCenter->place.WorldPosition());
}

}  // namespace game
