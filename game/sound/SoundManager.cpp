/*
 * Plays clips on three fixed groups of audio sources, for music, effects and voices, which Init
 * creates before anything else may use them. A play call loads its clip through a map of known
 * clips, moves on to the next source of its group and starts it there. The volume of a music
 * source is the product of the chosen volume, the lowering under a voice and the source's own
 * fade; whoever changes one of these calls RefreshMusic.
 */
#include "game/sound/SoundManager.h"

#include <algorithm>
#include <set>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "framework/shared/CommonFunc.h"
#include "framework/shared/GameHooks.h"
#include "framework/shared/ParameterManager.h"
#include "game/assets/AssetManager.h"

namespace game {
namespace {

constexpr float Lowered = 0.3f;

// What each attribute sounds like.
struct Sounds {
    ZibuAttribute attribute;
    std::string_view hit;  // followed by a number, from "01" to hitCount
    int32_t hitCount;
    std::string_view erase, feverErase, voice;
};
// Attributes without a row get null from SoundsOf, and their erase and hit sounds stay silent.
constexpr Sounds _sounds[] = {
    {ZibuAttribute::Water, SoundPath::BlueHit, 5, SoundPath::BlueErase, SoundPath::FeverBlueErase,
     SoundPath::VxBlueChara},
    {ZibuAttribute::Fire, SoundPath::RedHit, 4, SoundPath::RedErase, SoundPath::FeverRedErase,
     SoundPath::VxRedChara},
    {ZibuAttribute::Wood, SoundPath::GreenHit, 4, SoundPath::GreenErase, SoundPath::FeverGreenErase,
     SoundPath::VxGreenChara},
    {ZibuAttribute::Light, SoundPath::YellowHit, 5, SoundPath::YellowErase, SoundPath::FeverYellowErase,
     SoundPath::VxYellowChara},
    {ZibuAttribute::Dark, SoundPath::PurpleHit, 6, SoundPath::PurpleErase, SoundPath::FeverPurpleErase,
     SoundPath::VxPurpleChara},
};

const Sounds* SoundsOf(ZibuAttribute attribute) {
    const auto found = std::find_if(std::begin(_sounds), std::end(_sounds),
                                    [=](const Sounds& sounds) { return sounds.attribute == attribute; });
    return found == std::end(_sounds) ? nullptr : found;
}

std::string HitName(const Sounds& sounds, int32_t number) {
    // Two digits at least: number 3 adds "03" to the stem.
    return engine::Format("{0}{1:00}", sounds.hit, number);
}

// A template because the groups are arrays that may differ in length.
template <class Sources>
void Apply(const Sources& sources, float volume, bool isMute) {
    for (engine::AudioSource* source : sources) {
        source->SetVolume(volume);
        source->SetMuted(isMute);
    }
}

}  // namespace

void SoundManager::Init() {
    const auto add = [this](auto& sources) {
        // The pointers are filled here and used without a check elsewhere, so Init has to come
        // first.
        for (auto& source : sources) source = &GetObject().Add<Source>();
    };
    add(_bgmSource);
    add(_seSource);
    add(_vxSource);
    if (const auto* parameters = ParameterManager::Instance()) {
        const ParameterOption& options = parameters->GameOptions;
        // Muting is kept apart from the volume: with sound switched off, the sources still receive
        // the chosen volume.
        ApplyBgmVolume(options.BgmVolume, !options.EnableSound);
        ApplySeVolume(options.SeVolume, !options.EnableSound);
        ApplyVoiceVolume(options.VoiceVolume, !options.EnableSound);
    }

    auto& hooks = GameHooks::Get();
    hooks.PlaySe = [](std::string_view clip) {
        if (Instance()) Instance()->PlaySe(clip);
    };
    hooks.UnloadNonPlayingClips = [] {
        if (Instance()) Instance()->UnloadNonPlayingClips();
    };
}

// --- Volumes ---------------------------------------------------------------------------------------------

void SoundManager::ApplyBgmVolume(float volume, bool isMute) {
    _bgmVolume = volume;
    lowered_ = 1;  // the player hears the volume that he chooses, not a lowered one
    Apply(_bgmSource, volume, isMute);
    // Apply has just given the sources the full volume. This brings their fades back in, or a
    // source that is fading out would jump up.
    RefreshMusic();
}
void SoundManager::ApplySeVolume(float volume, bool isMute) { Apply(_seSource, volume, isMute); }
void SoundManager::ApplyVoiceVolume(float volume, bool isMute) { Apply(_vxSource, volume, isMute); }

void SoundManager::RefreshMusic() {
    // With a volume of 0.8, lowered to 0.3 and half faded in, a source gets 0.8 * 0.3 * 0.5 =
    // 0.12.
    for (int32_t i = 0; i < MAX_BGM_SOURCE; ++i) _bgmSource[i]->SetVolume(_bgmVolume * lowered_ * faded_[i]);
}

engine::Routine SoundManager::lowerBGM(float seconds) {
    lowered_ = Lowered;
    RefreshMusic();
    co_await engine::Seconds(seconds);
    // Sets the factor back rather than a remembered volume, so a volume chosen during the wait is
    // kept.
    lowered_ = 1;
    RefreshMusic();
}

// --- Music -----------------------------------------------------------------------------------------------

engine::Tween& SoundManager::Fade(int32_t source, float part) {
    // Two fades on one source would write the same value in turns. The new one starts from the
    // present value, so turning a fade round makes no jump.
    fades_[source].Kill();
    fades_[source] = engine::Tweens::Run(*this, faded_[source], part, BGM_FADE, [this, source](float value) {
        faded_[source] = value;
        RefreshMusic();
    });
    // Refers to the slot in fades_, which the next fade of this source fills anew; callers add
    // their OnComplete at once.
    return fades_[source];
}

void SoundManager::PlayBgm(std::string_view name) {
    const Clip clip = LoadBgmClip(name);
    // Leaves before any source is touched, so a missing clip doesn't disturb the music that plays.
    if (!clip) return;
    const int32_t last = _currBgmSource;
    _currBgmSource = (last + 1) % MAX_BGM_SOURCE;
    Source& source = *_bgmSource[_currBgmSource];
    source.SetClip(clip);
    source.SetLooping(true);
    // The source may still have the value of an earlier fade. It has to be silent before Play, or
    // the new piece would begin loud.
    faded_[_currBgmSource] = 0;
    RefreshMusic();
    source.Play();
    // The old piece fades out while the new one fades in, each on its own source, and stops when
    // it can no longer be heard.
    if (_bgmSource[last]->IsPlaying()) Fade(last, 0).OnComplete([this, last] { _bgmSource[last]->Stop(); });
    Fade(_currBgmSource, 1);
}

void SoundManager::FadeOutCurrBgm() {
    Source& source = *_bgmSource[_currBgmSource];
    // The reference is to the source itself, which outlives this call, and not to a local
    // variable.
    if (source.IsPlaying()) Fade(_currBgmSource, 0).OnComplete([&source] { source.Stop(); });
}

void SoundManager::StopBgm() {
    for (Source* source : _bgmSource) source->Stop();
}

// --- Effects and voices ----------------------------------------------------------------------------------

void SoundManager::PlaySe(std::string_view name, float delay) {
    const Clip clip = LoadSeClip(name);
    if (!clip) return;
    // The sources take turns, so effects can overlap. When more are started than there are
    // sources, the one whose turn it is loses its earlier clip.
    _currSeSource = (_currSeSource + 1) % MAX_SE_SOURCE;
    _seSource[_currSeSource]->SetClip(clip);
    _seSource[_currSeSource]->PlayDelayed(std::max(delay, 0.f));
}

void SoundManager::PlayVoice(std::string_view name, bool isSe, bool isLowerBgm) {
    // The flag chooses where the clip is loaded from; it is played on a voice source either way.
    const Clip clip = isSe ? LoadSeClip(name) : LoadVoiceClip(name);
    if (!clip) return;
    _currVxSource = (_currVxSource + 1) % MAX_VX_SOURCE;
    _vxSource[_currVxSource]->SetClip(clip);
    _vxSource[_currVxSource]->Play();
    if (!isLowerBgm) return;
    // The routine of an earlier voice would raise the music while this one is still speaking.
    lowerBGMCoroutine.Stop();
    lowerBGMCoroutine = StartRoutine(lowerBGM(clip->length));
}

void SoundManager::StopVoice() {
    for (Source* source : _vxSource) source->Stop();
}

void SoundManager::PlayEraseSound(ZibuAttribute attribute, bool isFever) {
    const Sounds* sounds = SoundsOf(attribute);
    if (!sounds) return;
    PlaySe(isFever ? sounds->feverErase : sounds->erase);
    // The second call takes the next effect source, so both sounds are heard together.
    if (attribute == ZibuAttribute::Water && !isFever) PlaySe(SoundPath::CommonErase);
}

void SoundManager::PlayHitSe(ZibuAttribute attribute) {
    if (const Sounds* sounds = SoundsOf(attribute))
        PlaySe(HitName(*sounds, CommonFunc::RandomInt(0, sounds->hitCount) + 1));
}

void SoundManager::PlayCutinVoice(ZibuAttribute attribute, bool isAll) {
    // With isAll, the voices start together, each on the next voice source. None of them lowers
    // the music.
    for (const Sounds& sounds : _sounds)
        if (isAll || sounds.attribute == attribute) PlayVoice(sounds.voice, true, false);
}

// --- Clips -----------------------------------------------------------------------------------------------

SoundManager::Clip SoundManager::LoadClip(std::string_view folder, std::string_view name) {
    // The folder is part of the key, so clips of the same name in two folders stay apart.
    const std::string path = std::string(folder) + std::string(name);
    if (const auto known = _soundClips.find(path); known != _soundClips.end()) return known->second;
    auto* assets = AssetManager::Instance();
    const Clip clip = assets ? assets->LoadAudioClip(path) : nullptr;
    if (clip) {
        // Failures aren't remembered: the next request for the clip tries to load it again.
        _soundClips[path] = clip;
    } else {
        engine::Log::Warning("Load audio clip {0} failed!", name);
    }
    return clip;
}

void SoundManager::PreloadPuzzleSe() {
    for (const Sounds& sounds : _sounds) {
        // Counts from 1 to hitCount, the numbers PlayHitSe can choose, so that a hit doesn't have
        // to load its clip in the middle of a puzzle.
        for (int32_t i = 1; i <= sounds.hitCount; ++i) LoadSeClip(HitName(sounds, i));
        for (const std::string_view name : {sounds.erase, sounds.feverErase, sounds.voice}) LoadSeClip(name);
    }
    for (const std::string_view name :
         {SoundPath::CommonErase, SoundPath::FeverExpl01, SoundPath::FeverExpl02, SoundPath::FeverExpl03,
          SoundPath::FeverExpl04, SoundPath::FeverSnipe, SoundPath::FeverEnd, SoundPath::FeverCountDown,
          SoundPath::FeverGo, SoundPath::SkillCutinSe})
        LoadSeClip(name);
}

void SoundManager::UnloadNonPlayingClips() {
    std::set<Clip> playing;
    const auto look = [&](const auto& sources) {
        for (Source* source : sources) {
            if (source->IsPlaying()) {
                playing.insert(source->Clip());
            } else {
                // An idle source would otherwise hold on to its last clip and keep it in use.
                source->SetClip(nullptr);
            }
        }
    };
    look(_bgmSource);
    look(_seSource);
    look(_vxSource);
    // Compares the clips and not their names. A clip dropped here is loaded again when it is next
    // asked for.
    std::erase_if(_soundClips, [&](const auto& entry) { return !playing.contains(entry.second); });
    // Has to come last, when the idle sources and the map have let go of their clips.
    engine::Assets::UnloadUnused<engine::AudioClip>();
}

}  // namespace game
