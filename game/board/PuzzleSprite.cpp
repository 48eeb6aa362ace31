/*
 * Shows and animates one piece through separate renderers, each with its own tween, so that glow,
 * hint, preview and blinking don't disturb each other. SetUp hands out the shared pictures once;
 * Set and the switches then change what is visible. Calls that repeat the current state are made
 * cheap: they return early or resume a paused tween. Flash and Mask are the exception to the
 * separation, since both colour MainSprite.
 */
#include "game/board/PuzzleSprite.h"

using engine::Color;
using engine::Ease;
using engine::LoopType;
using engine::Tweens;

namespace game {

void PuzzleSprite::SetUp(const PieceSprites& sprites) {
    _activeFlash->SetSprite(sprites.Active);
    _previewMask->SetSprite(sprites.PreviewMask);
    _hint->SetSprite(sprites.Hint);
    for (const auto& corner : _corner) corner->SetSprite(sprites.ShineSpot);
}

void PuzzleSprite::Set(engine::SpriteRef sprite, engine::SpriteRef idle) {
    MainSprite->SetSprite(std::move(sprite));
    Idle(std::move(idle));
}

void PuzzleSprite::Idle(engine::SpriteRef sprite) {
    _idle->GetObject().SetActive(sprite != nullptr);
    // The tween is only paused, so that the next special piece on this sprite can resume it
    // instead of building a new one.
    if (!sprite) return _idleAnimate.Pause();
    _idle->SetSprite(std::move(sprite));
    if (_idleAnimate.IsActive()) return _idleAnimate.Play();
    _idle->SetColor(Color::White());
    _idleAnimate =
        Tweens::Fade(*_idle, 0.2f, IDLE_TIME).SetEase(Ease::Linear).SetLoops(-1, LoopType::BackAndForth);
}

void PuzzleSprite::SetPreview(engine::SpriteRef sprite, bool enabled) {
    engine::Object& preview = _preview->GetObject();
    // Showing the same picture again must not restart the fade, or the preview would flicker while
    // the path is redrawn.
    if (enabled && preview.IsActiveSelf() && _preview->GetSprite() == sprite) return;
    preview.SetActive(enabled);
    _preview->SetSprite(enabled ? std::move(sprite) : nullptr);
    if (!enabled) return;

    // Start values of the entrance: transparent, covered by the mask and at 0.9 of its size.
    // Within PREVIEW_TIME it grows to full size while the mask fades out.
    _preview->SetColor(Color::Clear());
    _previewMask->SetColor(Color::White());
    preview.place.SetScale(0.9f);
    for (engine::Tween tween :
         {Tweens::Scale(preview, 1, PREVIEW_TIME), Tweens::Fade(*_preview, 1, PREVIEW_TIME),
          Tweens::Fade(*_previewMask, 0, PREVIEW_TIME)})
        tween.SetEase(Ease::Linear);
}

void PuzzleSprite::Flash(bool isEnable) {
    // Switching off a piece that isn't blinking changes nothing, so a colour set by Mask stays.
    if (isEnable == _pieceFlash.IsActive()) return;
    if (isEnable) {
        _pieceFlash = Tweens::Colorize(*MainSprite, MASK_COLOR, 0.5f)
                          .SetEase(Ease::OutSine)
                          .SetLoops(-1, LoopType::BackAndForth);
    } else {
        // Killing the tween leaves the colour wherever the blink had got to, hence the reset to
        // white.
        _pieceFlash.Kill();
        MainSprite->SetColor(Color::White());
    }
}

void PuzzleSprite::Active(bool isEnable) {
    engine::Object& flash = _activeFlash->GetObject();
    if (flash.IsActiveSelf() == isEnable) return;
    flash.SetActive(isEnable);
    // Ends the endless loop of the last activation before the renderer is reused; a second fade on
    // it would compete with the new one.
    _activeAnimate.Kill();
    if (!isEnable) return;
    _activeFlash->SetColor(Color::White());
    _activeAnimate =
        Tweens::Fade(*_activeFlash, 0.3f, 0.2f).SetEase(Ease::OutSine).SetLoops(-1, LoopType::BackAndForth);
}

void PuzzleSprite::Hint(bool isShow) {
    _hint->GetObject().SetActive(isShow);
    if (!isShow) return _hintAnimate.Pause();
    if (_hintAnimate.IsActive()) return _hintAnimate.Play();
    _hintAnimate =
        Tweens::Fade(*_hint, 0.5f, HINT_TIME).SetEase(Ease::Linear).SetLoops(-1, LoopType::BackAndForth);
}

engine::Vec2 PuzzleSprite::CornerPosition(int32_t direction) const {
    return _corner[direction]->GetObject().place.WorldPosition();
}

}  // namespace game
