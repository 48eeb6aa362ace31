#pragma once

#include <functional>

#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"

namespace game {

// Large words over the enemies. The callback is called once: when the clip calls OnAnimationComplete, or at
// its end.
class BannerAnimation : public engine::Component {
public:
    void Set(std::function<void()> onComplete) { _onComplete = std::move(onComplete); }
    void OnAnimationComplete();

    void Awake() override;

private:
    std::function<void()> _onComplete;
};
class ZibuFightLogoAnimation : public BannerAnimation {};
class ZibuWaveLogoAnimation : public BannerAnimation {};

class WaveBanners : public engine::Component {
public:
    // A wave below 0 shows the word for the beginning of the fight.
    void ShowWaveInfo(int32_t wave, std::function<void()> onComplete, bool bossWave);

private:
    engine::Field<ZibuFightLogoAnimation> _waveFight{this, "_waveFight"};
    engine::Field<ZibuWaveLogoAnimation> _waveBanner{this, "_waveBanner"};
};

}  // namespace game
