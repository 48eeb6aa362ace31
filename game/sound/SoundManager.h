#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>

#include "engine/motion/Tween.h"
#include "engine/sound/AudioSource.h"
#include "framework/shared/ZibuAttribute.h"
#include "framework/util/Singleton.h"
#include "game/sound/SoundPath.h"

namespace game {

// Plays plain clips by name; what is missing is silent. The scenes' music is elsewhere: SceneMusic.cpp.
class SoundManager : public SingletonBehaviour<SoundManager> {
public:
    using Clip = std::shared_ptr<const engine::AudioClip>;

    static constexpr std::string_view BGM_PATH = "Asset/Sound/Bgm/", SE_PATH = "Asset/Sound/Se/",
                                      VOICE_PATH = "Asset/Sound/Voice/";
    // So many sound at once; one more takes the place of the oldest.
    static constexpr int32_t MAX_BGM_SOURCE = 2, MAX_SE_SOURCE = 10, MAX_VX_SOURCE = 5;
    static constexpr float BGM_FADE = 0.3f;  // seconds

    void ApplyBgmVolume(float volume, bool isMute);
    void ApplySeVolume(float volume, bool isMute);
    void ApplyVoiceVolume(float volume, bool isMute);

    void PlayBgm(std::string_view name);  // fades over from what plays
    void FadeOutCurrBgm();
    void StopBgm();
    void PlaySe(std::string_view name, float delay = 0);                // seconds
    void PlayVoice(std::string_view name, bool isSe, bool isLowerBgm);  // isSe: it lies among the effects
    void StopVoice();

    // The sounds of the board.
    void PlayEraseSound(ZibuAttribute attribute, bool isFever);
    void PlayHitSe(ZibuAttribute attribute);  // one of the attribute's, at random
    void PlayCutinVoice(ZibuAttribute attribute, bool isAll);

    // Clips are kept once they are loaded. A missing clip is replaced by silence; none when that is missing,
    // too.
    Clip LoadBgmClip(std::string_view name) { return LoadClip(BGM_PATH, name); }
    Clip LoadSeClip(std::string_view name) { return LoadClip(SE_PATH, name); }
    Clip LoadVoiceClip(std::string_view name) { return LoadClip(VOICE_PATH, name); }
    void PreloadPuzzleSe();
    void UnloadNonPlayingClips();

    void Init() override;

private:
    using Source = engine::AudioSource;

    Clip LoadClip(std::string_view folder, std::string_view name);
    // Fades a music source from its present volume, and stops its earlier fade.
    engine::Tween& Fade(int32_t source, float part);
    void RefreshMusic();
    engine::Routine lowerBGM(float seconds);

    std::array<Source*, MAX_BGM_SOURCE> _bgmSource{};
    std::array<Source*, MAX_SE_SOURCE> _seSource{};
    std::array<Source*, MAX_VX_SOURCE> _vxSource{};
    int32_t _currBgmSource = 0, _currSeSource = 0, _currVxSource = 0;  // the one used last

    // The volume of a music source is the product of these three.
    float _bgmVolume = 1;
    float lowered_ = 1;
    std::array<float, MAX_BGM_SOURCE> faded_{1, 1};
    std::array<engine::Tween, MAX_BGM_SOURCE> fades_;

    std::unordered_map<std::string, Clip> _soundClips;
    engine::RoutineRef lowerBGMCoroutine;
};

}  // namespace game
