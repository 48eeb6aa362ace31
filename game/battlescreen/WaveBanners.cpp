/*
 * Shows one of two banners, the fight word or the wave's, plays its clip, then hides it and calls
 * the caller back.
 */
#include "game/battlescreen/WaveBanners.h"

#include <utility>

#include "engine/base/Format.h"

namespace game {

void BannerAnimation::Awake() {
    if (auto* animator = Get<engine::Animator>())
        animator->finished.Add([this](const std::string&) { OnAnimationComplete(); });
}

void BannerAnimation::OnAnimationComplete() {
    // Emptied before the call, so that a clip which both calls OnAnimationComplete and finishes
    // calls back once, and the callback may Set the next one.
    if (const auto onComplete = std::exchange(_onComplete, nullptr)) onComplete();
}

void WaveBanners::ShowWaveInfo(int32_t wave, std::function<void()> onComplete, bool bossWave) {
    const bool isFight = wave < 0;
    _waveFight->GetObject().SetActive(isFight);
    _waveBanner->GetObject().SetActive(!isFight);
    BannerAnimation& banner = isFight ? static_cast<BannerAnimation&>(*_waveFight) : *_waveBanner;
    banner.Set([&banner, onComplete] {
        banner.GetObject().SetActive(false);
        onComplete();
    });
    // Clips count from 1: wave 0 plays Wave1Animation.
    const std::string state = isFight    ? "FightLogoAnimation"
                              : bossWave ? "BossLogoAnimation"
                                         : engine::Format("Wave{0}Animation", wave + 1);
    banner.Get<engine::Animator>()->Play(state);
}

}  // namespace game
