#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/sound/Sound.h"
#include "framework/shared/PieceSpecial.h"
#include "framework/shared/ZibuAttribute.h"
#include "framework/util/Singleton.h"
#include "game/sound/SoundIds.h"

namespace game {

enum class SoundType : int32_t { BGM = 0, SE = 1, VOICE = 2 };

// Almost everything that is heard: music, effects and voices, each on a channel of its own. Sounds are events
// of the banks that are loaded:
//
//     SonqSoundManager::Instance()->PostEvent(SoundEventType::Play_Bgm_Pvp, SoundType::BGM, true);
//
// An event that can't be played is silent, and ends within a few frames.
class SonqSoundManager : public SingletonBehaviour<SonqSoundManager> {
public:
    using SoundType = game::SoundType;
    // What a character says: on its appearance, when hurt, beaten, at its skill, after a victory, when won.
    enum class CharaVoiceType : int32_t { APP = 0, DAM = 1, DEC = 2, SKL = 3, VIC = 4, GET = 5 };

    bool IsInit() const { return engine::Sound::IsReady(); }
    // Music goes on while another program is in front, as a page of the web may be.
    bool IsPlayWhenFocusLost = false;

    // --- Banks ---
    void LoadBank(std::string_view name) { engine::Sound::LoadBank(name); }
    // False, and nothing loaded, when the game has no bank of that name.
    bool TryToLoadBank(std::string_view name);
    // Loads the voices of a character. Banks that are in the list already aren't loaded again; the others are
    // added to the list.
    void LoadBank(int32_t charaId, std::vector<std::string>& loadedBanks);
    void UnLoadBank(std::string_view name) { engine::Sound::UnloadBank(name); }
    void UnLoadAllBanks() { engine::Sound::UnloadAllBanks(); }

    // --- Events. They are played on the type's channel, or at `target`, if there is one. ---
    // Music that was posted already isn't started again until it has been stopped. `stopOthers` stops all
    // other sounds.
    void PostEvent(engine::SoundId event, SoundType type, bool stopOthers = false,
                   engine::Object* target = nullptr);
    // Does nothing when there is no event of that name.
    void PostEvent(std::string_view event, SoundType type, bool stopOthers = false,
                   engine::Object* target = nullptr);
    bool IsContainEvent(std::string_view event) const { return FindEvent(event).has_value(); }
    void StopAll();
    void Stop(SoundType type);
    void Stop(engine::SoundId event) { engine::Sound::StopEvent(event); }
    void Stop(std::string_view event);
    bool IsPlaying(SoundType type) const;
    bool IsPlaying(engine::SoundId event, SoundType type) const;

    // --- Sounds by character and attribute ---
    void PlayCharaVoice(int32_t charaId, CharaVoiceType type, bool lowerBgm);
    void PlayCharaVoice(int32_t charaId, std::string_view type, bool lowerBgm);
    void PlayPieceSEWhenErase(PieceSpecial special);
    void PlayEnemyHitSE() { PostEvent(SoundEventType::Play_enemy_hit_rnd, SoundType::SE); }
    void PlayHitSe(ZibuAttribute attribute);  // one of the attribute's, at random

    // --- Volumes and moods ---
    void SetVolume(SoundType type, float volume, bool isMute = false);
    // Turns the music down for as long as the event is heard.
    void LowerBGM(engine::SoundId event);
    void LowerBGM(std::string_view event);
    void SetState(engine::SoundId group, engine::SoundId state) { engine::Sound::SetState(group, state); }
    void SetSwitch(engine::SoundId group, engine::SoundId value, SoundType type,
                   engine::Object* target = nullptr);
    void SetRtpcValue(engine::SoundId parameter, float value, SoundType type,
                      engine::Object* target = nullptr);
    void SetGlobalRtpcValue(engine::SoundId parameter, float value) {
        engine::Sound::SetParameter(parameter, value);
    }
    // Plays a sound that IsPlaying ignores.
    void PostTrigger(engine::SoundId trigger, SoundType type, engine::Object* target = nullptr);
    void SetAuxSendValues(engine::SoundId auxBus, float value);

    // Lets sounds come from an object, until it is unregistered or destroyed. PostEvent registers its target
    // by itself.
    engine::Sound::Emitter RegisterGameObject(engine::Object& object);
    void UnRegisterGameObject(engine::Object& object);

    // --- The downloaded banks: SoundDownload.cpp ---
    // Brings them up to date. When that fails, the player is asked to try again until it succeeds.
    engine::Routine DownloadSoundBank(std::function<void(float)> progress);
    // Calls `size` with the megabytes that DownloadSoundBank would fetch, or `error` with a text.
    engine::Routine GetDownloadSize(std::function<void(float)> size, std::function<void(std::string)> error);
    static std::string getBasePath();  // where they lie on this device

    void Init() override;
    void OnApplicationPause(bool isPause) override;
    void OnApplicationFocus(bool isFocus) override;

    // The names of banks and events with their ids, by section: "SoundBankType", "SoundEventType" and six
    // that aren't used. A damaged table gives what stands before the damage.
    using SoundNames =
        std::map<std::string, std::map<std::string, engine::SoundId, std::less<>>, std::less<>>;
    static SoundNames ReadSoundData(std::string_view bytes);

private:
    void OnEnded(engine::SoundId event, engine::Sound::Emitter emitter);

    friend class SoundEmitter;
    engine::Sound::Emitter ChannelOf(SoundType type) const { return channels_[static_cast<size_t>(type)]; }
    engine::Sound::Emitter EmitterOf(SoundType type, engine::Object* target);
    std::optional<engine::SoundId> FindEvent(std::string_view name) const;
    const engine::SoundId* FindExtra(std::string_view section, std::string_view name) const;
    engine::Routine lowerBGM(float seconds);

    std::vector<engine::Sound::Emitter> channels_;  // by SoundType
    // How many of each event play, by emitter. An event that has ended stays with 0.
    std::unordered_map<engine::Sound::Emitter, std::unordered_map<engine::SoundId, int32_t>> playingDict;
    SoundNames extraSoundDataDict;
    std::optional<float> musicVolume_;  // from SetVolume; LowerBGM doesn't change it
    engine::RoutineRef lowerBGMCoroutine;
};

}  // namespace game
