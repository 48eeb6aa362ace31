/*
 * Plays sound events through the engine and keeps count of what is playing. Names are turned into
 * ids by FindEvent; PostEvent then picks an emitter, which is the type's channel or the target's
 * own, raises the count in playingDict and posts. The engine's callback leads to OnEnded, which
 * lowers the count again. Init must run before anything uses a channel, since it fills channels_,
 * and names from the downloaded table are found once that table has arrived.
 */
#include "game/sound/SonqSoundManager.h"

#include <algorithm>
#include <array>

#include "data/masterdata/CharaMstDataManager.h"
#include "engine/base/Bytes.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "framework/shared/GameHooks.h"
#include "framework/shared/ParameterManager.h"
#include "framework/shared/StringExtension.h"
#include "game/assets/AssetManager.h"
#include "game/sound/EventDuration.h"
#include "game/sound/SceneMusic.h"

namespace game {

using engine::Log;
using engine::Sound;
using engine::SoundId;

// Holds an object's emitter, and removes it when the object is destroyed.
class SoundEmitter : public engine::Component {
public:
    // 0 means that no emitter has been added yet; RegisterGameObject relies on it.
    Sound::Emitter id = 0;

    void OnDestroy() override {
        Sound::RemoveEmitter(id);
        // With the counts gone, an end that is reported later for this emitter finds no entry, and
        // OnEnded ignores it.
        if (auto* manager = SonqSoundManager::Instance()) manager->playingDict.erase(id);
    }
};

namespace {

// A factor on the volume from the options, not a volume itself: 0.8 becomes 0.24.
constexpr float LoweredMusic = 0.3f;

struct HitSe {
    ZibuAttribute attribute;
    const char* stem;
    int32_t count;  // their names end in "01" up to this number
};
constexpr HitSe HitSes[] = {
    {ZibuAttribute::Fire, "Play_efx_red_hit", 4},    {ZibuAttribute::Water, "Play_efx_blue_hit", 5},
    {ZibuAttribute::Wood, "Play_efx_green_hit", 4},  {ZibuAttribute::Light, "Play_efx_yellow_hit", 5},
    {ZibuAttribute::Dark, "Play_efx_purple_hit", 6}, {ZibuAttribute::NoAttribute, "Play_efx_purple_hit", 6},
};

// In the order of CharaVoiceType. PlayCharaVoice uses the position as the enum's value and the
// other way round, so both must change together.
constexpr std::string_view VoiceTypes[] = {"APP", "DAM", "DEC", "SKL", "VIC", "GET"};

// ReadSoundData takes a name from this list as the start of a new section, whatever stands before
// it.
constexpr std::string_view Sections[] = {"SoundBankType",    "SoundEventType",    "SoundAuxBusType",
                                         "SoundSwitchType",  "SoundStateType",    "SoundRtpcType",
                                         "SoundTriggerType", "SoundAcousticsType"};

// Full volume without parameters, and 0 while sound is switched off, whatever the music volume
// says.
float OptionVolume() {
    const auto* parameters = ParameterManager::Instance();
    if (!parameters) return 1;
    return parameters->GameOptions.EnableSound ? parameters->GameOptions.BgmVolume : 0;
}

}  // namespace

void SonqSoundManager::Init() {
    // The order must follow the values of SoundType, because ChannelOf uses the type as an index:
    // BGM is 0, SE 1 and VOICE 2.
    for (const char* name : {"BGM", "SE", "VOICE"})
        channels_.push_back(RegisterGameObject(engine::Object::Make(name, &GetObject())));
    if (!Sound::AddFolder(getBasePath())) Log::Info("No sound banks have been downloaded yet");
    LoadBank("Init");
    // The table comes later than Init returns. Until then, and also when it can't be loaded, names
    // are looked up among the built-in ones alone.
    if (auto* assets = AssetManager::Instance())
        assets->AsyncLoadSoundData([this](const auto& table) {
            if (table) extraSoundDataDict = ReadSoundData(table->bytes);
        });

    auto& hooks = GameHooks::Get();
    // The hooks ask for the instance at each call instead of keeping a pointer, so a call without
    // a manager does nothing, or answers false here.
    hooks.IsSoundReady = [] { return Instance() && Instance()->IsInit(); };
    hooks.PostSe = [](SoundId event) {
        if (Instance()) Instance()->PostEvent(event, SoundType::SE);
    };
    hooks.PostVoice = [](std::string_view event) {
        if (Instance()) Instance()->PostEvent(event, SoundType::VOICE);
    };
    hooks.PlayWithoutFocus = [](bool plays) {
        if (Instance()) Instance()->IsPlayWhenFocusLost = plays;
    };
    hooks.PauseSound = [](bool isPause) {
        if (Instance()) Instance()->OnApplicationPause(isPause);
    };
    hooks.PlaySceneMusic = PlaySceneMusic;
}

// --- Names -----------------------------------------------------------------------------------------------

SonqSoundManager::SoundNames SonqSoundManager::ReadSoundData(std::string_view bytes) {
    // The table is a row of names, each after its length. A section's name stands alone; an
    // entry's name is followed by an id of four bytes, and belongs to the section that was opened
    // last.
    SoundNames names;
    std::string section;
    engine::ByteReader reader(bytes);
    while (reader.Left() > 0) {
        size_t length = 0;
        uint8_t part = 0x80;
        // The length comes in groups of 7 bits, lowest first, and a set top bit says that another
        // byte follows. The bytes 0x85 0x01 give 5 + (1 << 7) = 133. The limit on the shift ends
        // the loop after five bytes even in a damaged table.
        for (int shift = 0; part & 0x80 && shift < 32; shift += 7) {
            part = reader.Read<uint8_t>();
            length |= static_cast<size_t>(part & 0x7f) << shift;
        }
        const std::string name(reader.Take(length));
        const bool isSection =
            std::find(std::begin(Sections), std::end(Sections), name) != std::end(Sections);
        // A name before the first section is read without an id and then dropped, as there is
        // nowhere to put it.
        const SoundId id = isSection || section.empty() ? 0 : reader.Read<uint32_t>();
        // Checked before anything is stored, so a name or id that was cut off doesn't get into the
        // result.
        if (!reader.IsWhole()) {
            Log::Error("The table of sound names is damaged: it ends within \"{0}\"", name);
            break;
        }
        if (isSection) {
            section = name;
        } else if (!section.empty()) {
            // Of two entries with the same name in a section, the first one stays.
            names[section].emplace(name, id);
        }
    }
    return names;
}

// The result points into extraSoundDataDict, so it must not be kept beyond a change of that table.
// Null means that the section or the name is missing.
const SoundId* SonqSoundManager::FindExtra(std::string_view section, std::string_view name) const {
    const auto names = extraSoundDataDict.find(section);
    if (names == extraSoundDataDict.end()) return nullptr;
    const auto found = names->second.find(name);
    return found == names->second.end() ? nullptr : &found->second;
}

std::optional<SoundId> SonqSoundManager::FindEvent(std::string_view name) const {
    // An id can be computed from any text, so it doesn't show that the event exists. A known
    // duration does; names without one are looked for in the downloaded table.
    if (const SoundId id = engine::SoundIdOf(name); EventDuration::Of(id)) return id;
    const SoundId* extra = FindExtra("SoundEventType", name);
    return extra ? std::optional(*extra) : std::nullopt;
}

// --- Banks -----------------------------------------------------------------------------------------------

bool SonqSoundManager::TryToLoadBank(std::string_view name) {
    const auto& builtIn = SoundBankType::All;
    if (std::find(std::begin(builtIn), std::end(builtIn), name) == std::end(builtIn) &&
        !FindExtra("SoundBankType", name))
        return false;
    LoadBank(name);
    return true;
}

namespace {

// The events of a character's special voice, by CharaVoiceType. Where one is empty, the character uses the
// usual event.
std::array<std::string_view, 6> SpecialVoices(int32_t charaId) {
    // The views don't own their text, so a caller that keeps an event has to copy it, as
    // PlayCharaVoice does.
    const auto* voices = CharaMstDataManager::Instance()->GetCharaSpecialVoice(charaId);
    if (!voices) return {};
    return {voices->App, voices->Dam, voices->Dec, voices->Skl, voices->Vic, voices->Get};
}

// "Play_10001_APP" lies in "Vo_10001". Empty for an event that isn't named so.
std::string getSoundBankName(std::string_view event) {
    const auto parts = StringExtension::Split(event, '_');
    // A name of fewer than three parts, such as "Play_APP", has no bank to read from it.
    return parts.size() < 3 ? "" : engine::Format("Vo_{0}", parts[1]);
}

}  // namespace

void SonqSoundManager::LoadBank(int32_t charaId, std::vector<std::string>& loadedBanks) {
    std::vector<std::string> banks;
    if (CharaMstDataManager::Instance()->GetCharaSpecialVoice(charaId)) {
        for (const std::string_view event : SpecialVoices(charaId)) banks.push_back(getSoundBankName(event));
    } else {
        banks.push_back(engine::Format("Vo_{0}", charaId));
    }
    for (const std::string& bank : banks) {
        // Several special voices often name the same bank. It enters the list with the first one,
        // and the rest are skipped. A bank that TryToLoadBank refuses isn't listed, so a later
        // call tries it again, when the table may be there.
        const bool isLoaded = std::find(loadedBanks.begin(), loadedBanks.end(), bank) != loadedBanks.end();
        if (!isLoaded && TryToLoadBank(bank)) loadedBanks.push_back(bank);
    }
}

// --- Events ----------------------------------------------------------------------------------------------

Sound::Emitter SonqSoundManager::RegisterGameObject(engine::Object& object) {
    auto& emitter = object.GetOrAdd<SoundEmitter>();
    // Registering an object again gives the same emitter, which lets EmitterOf call this for each
    // sound.
    if (emitter.id == 0) emitter.id = Sound::AddEmitter(object.Name());
    return emitter.id;
}

void SonqSoundManager::UnRegisterGameObject(engine::Object& object) {
    if (auto* emitter = object.Get<SoundEmitter>()) object.Remove(*emitter);
}

Sound::Emitter SonqSoundManager::EmitterOf(SoundType type, engine::Object* target) {
    return target ? RegisterGameObject(*target) : ChannelOf(type);
}

void SonqSoundManager::PostEvent(SoundId event, SoundType type, bool stopOthers, engine::Object* target) {
    const Sound::Emitter emitter = EmitterOf(type, target);
    // Must come before StopAll, which would end the very music that is to go on. An entry with
    // count 0 also counts as posted, so what matters here is the entry and not whether the music
    // is heard.
    if (type == SoundType::BGM && playingDict[emitter].contains(event)) return;
    if (stopOthers) StopAll();
    // Counted after StopAll, which empties playingDict, and before the post, so that the callback
    // finds the entry.
    ++playingDict[emitter][event];
    // The callback holds plain ids and asks for the manager when it runs, because the manager may
    // be gone by then.
    Sound::Post(event, emitter, [event, emitter] {
        if (Instance()) Instance()->OnEnded(event, emitter);
    });
}

void SonqSoundManager::OnEnded(SoundId event, Sound::Emitter emitter) {
    const auto playing = playingDict.find(emitter);
    // Nothing is left to count when the channel was stopped or the object destroyed in the
    // meantime.
    if (playing == playingDict.end()) return;
    const auto count = playing->second.find(event);
    if (count != playing->second.end() && count->second > 0) --count->second;
}

void SonqSoundManager::PostEvent(std::string_view event, SoundType type, bool stopOthers,
                                 engine::Object* target) {
    if (const auto id = FindEvent(event)) PostEvent(*id, type, stopOthers, target);
}

void SonqSoundManager::StopAll() {
    Sound::StopAll();
    // The entries are removed rather than set to 0, since an entry with 0 would still keep its
    // music from being posted again.
    playingDict.clear();
}

void SonqSoundManager::Stop(SoundType type) {
    const Sound::Emitter channel = ChannelOf(type);
    playingDict.erase(channel);
    Sound::StopEmitter(channel);
}

void SonqSoundManager::Stop(std::string_view event) {
    if (const auto id = FindEvent(event)) Stop(*id);
}

// Looks at the type's channel alone: a sound posted at a target isn't found here. Entries of ended
// events remain with 0, so the counts have to be looked at.
bool SonqSoundManager::IsPlaying(SoundType type) const {
    const auto playing = playingDict.find(ChannelOf(type));
    return playing != playingDict.end() && std::any_of(playing->second.begin(), playing->second.end(),
                                                       [](const auto& event) { return event.second > 0; });
}

bool SonqSoundManager::IsPlaying(SoundId event, SoundType type) const {
    const auto playing = playingDict.find(ChannelOf(type));
    if (playing == playingDict.end()) return false;
    const auto count = playing->second.find(event);
    return count != playing->second.end() && count->second > 0;
}

// --- Sounds by character and attribute -------------------------------------------------------------------

void SonqSoundManager::PlayCharaVoice(int32_t charaId, CharaVoiceType type, bool lowerBgm) {
    const auto kind = static_cast<size_t>(type);
    std::string event(SpecialVoices(charaId)[kind]);
    // Character 10001 with SKL and no special voice gives "Play_10001_SKL".
    if (event.empty()) event = engine::Format("Play_{0}_{1}", charaId, VoiceTypes[kind]);
    PostEvent(event, SoundType::VOICE);
    if (lowerBgm) LowerBGM(event);
}

void SonqSoundManager::PlayCharaVoice(int32_t charaId, std::string_view type, bool lowerBgm) {
    const auto found = std::find(std::begin(VoiceTypes), std::end(VoiceTypes), type);
    // An unknown type is logged and plays nothing.
    if (found == std::end(VoiceTypes)) return Log::Info("Error {0}", type);
    PlayCharaVoice(charaId, static_cast<CharaVoiceType>(found - std::begin(VoiceTypes)), lowerBgm);
}

void SonqSoundManager::PlayPieceSEWhenErase(PieceSpecial special) {
    const auto event = [special] {
        switch (special) {
            case PieceSpecial::Bomb:
                return SoundEventType::Play_block_piece_b;
            case PieceSpecial::XBomb:
                return SoundEventType::Play_block_piece_c;
            case PieceSpecial::Blast:
                return SoundEventType::Play_block_piece_a;
            case PieceSpecial::HyperBomb:
                return SoundEventType::Play_block_piece_super_b;
            case PieceSpecial::HyperBlast:
                return SoundEventType::Play_block_piece_super_a;
            // Kinds without a case of their own share the combo sound.
            default:
                return SoundEventType::Play_block_piece_combo_rnd;
        }
    };
    PostEvent(event(), SoundType::SE);
}

void SonqSoundManager::PlayHitSe(ZibuAttribute attribute) {
    const auto found = std::find_if(std::begin(HitSes), std::end(HitSes),
                                    [=](const HitSe& hit) { return hit.attribute == attribute; });
    if (found == std::end(HitSes)) return;
    const SoundId event = engine::SoundIdOf(
        engine::Format("{0}{1:00}", found->stem, engine::Random::Range(1, found->count + 1)));
    // The name was put together while running, so it is checked against the known events first.
    if (EventDuration::Of(event)) PostEvent(event, SoundType::SE);
}

// --- Volumes and moods -----------------------------------------------------------------------------------

void SonqSoundManager::SetVolume(SoundType type, float volume, bool isMute) {
    const float heard = isMute ? 0 : volume;
    // Remembered with the mute already applied, so that the end of a lowering doesn't make muted
    // music heard again.
    if (type == SoundType::BGM) musicVolume_ = heard;
    Sound::SetVolume(ChannelOf(type), heard);
}

void SonqSoundManager::LowerBGM(SoundId event) {
    const auto seconds = EventDuration::Of(event);
    // Without a known duration there is no telling when to raise the music, so it stays as it is.
    if (!seconds) return;
    // An older routine would raise the music in the middle of the new event. If a voice of 3
    // seconds is followed after 2 seconds by another of 3, the music comes back at 5 and not at 3.
    lowerBGMCoroutine.Stop();
    lowerBGMCoroutine = StartRoutine(lowerBGM(*seconds));
}

void SonqSoundManager::LowerBGM(std::string_view event) {
    if (const auto id = FindEvent(event)) LowerBGM(*id);
}

engine::Routine SonqSoundManager::lowerBGM(float seconds) {
    Sound::SetVolume(ChannelOf(SoundType::BGM), OptionVolume() * LoweredMusic);
    co_await engine::Seconds(seconds);
    // Read after the wait, so a volume set in the meantime holds. The options serve as long as
    // SetVolume hasn't been called for the music.
    Sound::SetVolume(ChannelOf(SoundType::BGM), musicVolume_.value_or(OptionVolume()));
}

void SonqSoundManager::SetSwitch(SoundId group, SoundId value, SoundType type, engine::Object* target) {
    Sound::SetSwitch(group, value, EmitterOf(type, target));
}

void SonqSoundManager::SetRtpcValue(SoundId parameter, float value, SoundType type, engine::Object* target) {
    Sound::SetParameter(parameter, value, EmitterOf(type, target));
}

void SonqSoundManager::PostTrigger(SoundId trigger, SoundType type, engine::Object* target) {
    // Posted without a callback and without an entry in playingDict.
    Sound::Post(trigger, EmitterOf(type, target));
}

void SonqSoundManager::SetAuxSendValues(SoundId auxBus, float value) {
    // Goes to the manager's own object, which gets its emitter on the first call; the three
    // channels belong to other objects.
    Sound::SetParameter(auxBus, value, RegisterGameObject(GetObject()));
}

// --- Pause and focus -------------------------------------------------------------------------------------

void SonqSoundManager::OnApplicationPause(bool isPause) {
    // Pause and focus may be reported before the engine's sound is ready.
    if (!IsInit()) return;
    isPause ? Sound::Suspend() : Sound::Resume();
}

void SonqSoundManager::OnApplicationFocus(bool isFocus) {
    // Losing the focus suspends the sound unless IsPlayWhenFocusLost is set; in that case, and
    // when the focus returns, this resumes it.
    OnApplicationPause(!isFocus && !IsPlayWhenFocusLost);
}

}  // namespace game
