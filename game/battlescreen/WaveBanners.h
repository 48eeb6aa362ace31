#pragma once

#include <functional>

#include "engine/Animator.h"
#include "engine/Fields.h"

namespace game {

// Calls out over the enemies. Each tells its end once: at its clip's event, or at the end of a clip without.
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
    // Below 0: the fight itself.
    void ShowWaveInfo(int32_t wave, std::function<void()> onComplete, bool bossWave);

private:
    engine::Field<ZibuFightLogoAnimation> _waveFight{this, "_waveFight"};
    engine::Field<ZibuWaveLogoAnimation> _waveBanner{this, "_waveBanner"};
};

}  // namespace game
