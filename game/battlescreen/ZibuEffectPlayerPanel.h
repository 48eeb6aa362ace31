#pragma once

#include <string>

#include "engine/graphics/Image.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"

namespace game {

// The overlay on a member's card that lights up when the card appears and when the member is hit. Its clips
// are the states of the Animator beside it.
class ZibuEffectPlayerPanel : public engine::Component {
public:
    // "Damage" in red; anything else is the clip "Default" in the overlay's own colour.
    void Play(const std::string& clipName);
    engine::Animator* GetAnimationComponent() const { return Get<engine::Animator>(); }

    void Awake() override;

private:
    engine::Setting<std::string> _damageMaskSprite{this, "_damageMaskSprite"};
    engine::Setting<std::string> _appearMaskSprite{this, "_appearMaskSprite"};
    engine::SpriteRef damageMask_, appearMask_;
    engine::Image* _spriteImage = nullptr;
    engine::Color _cacheSpriteColor;
};

}  // namespace game
