/*
 * Switches one image between two masks and starts the matching clip on the Animator beside it;
 * Awake loads both masks and keeps the image's first colour, which Play restores after the red of
 * a hit.
 */
#include "game/battlescreen/ZibuEffectPlayerPanel.h"

#include "engine/render/Sprite.h"

namespace game {

void ZibuEffectPlayerPanel::Awake() {
    damageMask_ = engine::LoadSprite(_damageMaskSprite.Get());
    appearMask_ = engine::LoadSprite(_appearMaskSprite.Get());
    _spriteImage = Get<engine::Image>();
    if (!_spriteImage) return;
    _spriteImage->SetSprite(appearMask_);
    _cacheSpriteColor = _spriteImage->GetColor();
}

void ZibuEffectPlayerPanel::Play(const std::string& clipName) {
    // Play reads what Awake stores, so the component has to be awake first.
    WakeNow();
    const bool isDamage = clipName == "Damage";
    if (_spriteImage) {
        _spriteImage->SetSprite(isDamage ? damageMask_ : appearMask_);
        _spriteImage->SetColor(isDamage ? engine::Color{1, 0, 0, 1} : _cacheSpriteColor);
    }
    if (engine::Animator* clips = GetAnimationComponent()) clips->Play(isDamage ? "Damage" : "Default");
}

}  // namespace game
