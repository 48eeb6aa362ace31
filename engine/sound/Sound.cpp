/*
 * Keeps a list of posted events and moves it along in Step, with its state in the one object named
 * sound. Post looks up the event, chooses a clip by states and switches and fixes the end time.
 * Begin gives the post a Voice as soon as GetSamples has the samples, which workers read from the
 * bank. TakeEnded removes posts by time, not by what the device plays, and calls their listeners,
 * so callbacks come without a device too. Stopping an event only marks its posts as ended, while
 * stopping an emitter removes them at once.
 */
#include "engine/sound/Sound.h"

#include <algorithm>
#include <limits>
#include <map>
#include <unordered_map>
#include <vector>

#include "engine/assets/Resources.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/objects/Routine.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/SoundBank.h"
#include "engine/sound/Voice.h"
#include "engine/system/System.h"

namespace engine {
namespace {

constexpr double Endless = std::numeric_limits<double>::infinity();
// Longer clips take too much memory to keep them unpacked for as long as their bank is loaded.
constexpr float ShortClip = 6;

// A short clip stays in kept. A long one is held weakly once it has begun, so it is freed when
// nothing else holds it, and a later post reads it again.
struct Samples {
    std::shared_ptr<const AudioClip> kept;
    std::weak_ptr<const AudioClip> playing;
    bool reading = false;
};

struct Bank {
    std::shared_ptr<const SoundBank> file;
    int loads = 1;
    std::map<std::string, Samples, std::less<>> clips;
};

struct Emitter {
    std::string name;
    float volume = 1;
    std::map<SoundId, SoundId> switches;
    std::map<SoundId, float> parameters;
};

// An event that was posted and hasn't ended.
struct Post {
    SoundId event = 0;
    Sound::Emitter emitter = 0;
    std::shared_ptr<Bank> bank;  // none: the event or its emitter is unknown
    // This and clip point into the bank's file, so a post holds its bank even after UnloadBank.
    const SoundEvent* sound = nullptr;
    const SoundEvent::Clip* clip = nullptr;
    uint64_t frame = 0;
    double end = 0;
    bool begun = false;  // on the device
    std::unique_ptr<Voice> voice;
    std::function<void()> onEnd;
};

struct State {
    bool ready = false;
    std::vector<std::filesystem::path> folders;
    std::vector<std::pair<std::string, std::shared_ptr<Bank>>> banks;  // oldest first
    std::unordered_map<SoundId, std::pair<std::shared_ptr<Bank>, const SoundEvent*>> events;
    std::unordered_map<Sound::Emitter, Emitter> emitters;
    Sound::Emitter lastEmitter = 0;
    std::map<SoundId, SoundId> states;
    std::map<SoundId, float> parameters;
    std::vector<Post> posts;
    double nextEnd = 0;       // of a post; 0 when it has to be looked up
    double suspendedAt = -1;  // below 0 while running
    double suspended = 0;     // seconds in all
};
State sound;

template <class Map, class Key, class Value>
Value Find(const Map& map, const Key& key, Value otherwise) {
    const auto found = map.find(key);
    return found == map.end() ? otherwise : found->second;
}

const Emitter* FindEmitter(Sound::Emitter id) {
    const auto found = sound.emitters.find(id);
    return found == sound.emitters.end() ? nullptr : &found->second;
}

// --- Clips -----------------------------------------------------------------------------------------------

// The samples if they are loaded. Otherwise none, and a worker loads them.
std::shared_ptr<const AudioClip> GetSamples(const std::shared_ptr<Bank>& bank, const std::string& clip) {
    Samples& samples = bank->clips[clip];
    if (samples.kept) return samples.kept;
    if (auto playing = samples.playing.lock()) return playing;
    // Step asks again each time until the samples are there, so a second read has to be held off.
    if (std::exchange(samples.reading, true)) return nullptr;
    const auto read = std::make_shared<std::shared_ptr<const AudioClip>>();
    RunOnWorker([=, file = bank->file] { *read = file->Read(clip); }).Then([=] {
        // A clip that can't be read is kept as an empty one. Otherwise kept would stay null, and
        // Begin would start a new read in each step.
        bank->clips[clip] = {*read ? *read : std::make_shared<AudioClip>(), {}, false};
    });
    return nullptr;
}

void ReadShortClips(const std::shared_ptr<Bank>& bank) {
    for (const SoundEvent& event : bank->file->Events())
        for (const auto& clip : event.clips)
            if (clip.length <= ShortClip) GetSamples(bank, clip.name);
}

// How many conditions of the clip are met now; -1 if one of them isn't.
int Fit(const SoundEvent::Clip& clip, const Emitter* emitter) {
    for (const auto& [group, value] : clip.when) {
        const SoundId id = SoundIdOf(group);
        const SoundId global = Find(sound.states, id, SoundId(0));
        // An emitter's own switch goes before the global state of the same group, and a group that
        // was never set counts as 0. A clip without conditions gives 0, so it fits at any time but
        // loses to one whose conditions are met.
        if ((emitter ? Find(emitter->switches, id, global) : global) != SoundIdOf(value)) return -1;
    }
    return static_cast<int>(clip.when.size());
}

// Picks one of the clips that meet the most conditions, at random. If no clip fits, it is the first one.
const SoundEvent::Clip* Choose(const SoundEvent& event, const Emitter* emitter) {
    if (event.clips.size() <= 1) return event.clips.empty() ? nullptr : &event.clips.front();
    // The first clip stands in until a fitting one clears the list. With fits of 0, 2, -1 and 2,
    // the first is dropped for the second, the third is skipped, and one of the two with 2 is
    // drawn.
    std::vector<const SoundEvent::Clip*> fitting{&event.clips.front()};
    int best = -1;
    for (const auto& clip : event.clips) {
        const int fit = Fit(clip, emitter);
        if (fit < 0 || fit < best) continue;
        if (fit > best) fitting.clear();
        best = fit;
        fitting.push_back(&clip);
    }
    return fitting[static_cast<size_t>(Random::Range(0, static_cast<int>(fitting.size())))];
}

// --- Posts -----------------------------------------------------------------------------------------------

float VolumeOf(const Post& post) {
    const Emitter* emitter = FindEmitter(post.emitter);
    float volume = post.sound->volume * (emitter ? emitter->volume : 1);
    if (!post.sound->fader.empty()) {
        const SoundId fader = SoundIdOf(post.sound->fader);
        const float global = Find(sound.parameters, fader, 100.f);
        // The emitter's own value goes before the global one, and 100 leaves the volume as it is.
        // With the event at 0.5, the emitter at 0.8 and the fader at 50, the result is 0.5 * 0.8 *
        // 50 / 100 = 0.2.
        volume *= (emitter ? Find(emitter->parameters, fader, global) : global) / 100;
    }
    return volume;
}

void UpdateVolumes() {
    for (const Post& post : sound.posts)
        if (post.voice) post.voice->SetVolume(VolumeOf(post));
}

// Does nothing while the samples are still being read, and Step calls it again. The wait doesn't
// move the post's end.
void Begin(Post& post) {
    if (post.begun || !post.clip || !Sound::HasDevice()) return;
    const auto samples = GetSamples(post.bank, post.clip->name);
    if (!samples) return;
    post.begun = true;
    post.voice = std::make_unique<Voice>(samples, post.sound->loop, VolumeOf(post));
    if (post.clip->length > ShortClip) post.bank->clips[post.clip->name] = {nullptr, samples, false};
}

void Silence(Post& post, bool fade) {
    Voice::Release(std::move(post.voice), fade);
    // Also keeps Begin from starting a stopped post when its samples arrive later.
    post.begun = true;
}

// Listeners are called by TakeEnded, never from here.
void End(Post& post) {
    Silence(post, true);
    // An end of 0 has passed already, and nextEnd makes the next Step look for it. The post stays
    // in the list, so callers may loop over it meanwhile.
    post.end = sound.nextEnd = 0;
}

// Takes away the posts that have ended: one by one, since a listener may stop others.
void TakeEnded() {
    const auto hasEnded = [now = Sound::Time(), frame = Clock::Frame()](const Post& post) {
        // A post waits for a later frame than its own, so its listener never runs in the frame
        // that posted it. This also lets the loop below finish when a listener posts something new
        // that can't be played.
        return post.end <= now && post.frame < frame;
    };
    for (auto ended = std::ranges::find_if(sound.posts, hasEnded); ended != sound.posts.end();
         ended = std::ranges::find_if(sound.posts, hasEnded)) {
        Silence(*ended, false);
        // The listener may post or stop events, which changes the list. So it is moved out and its
        // post erased before the call, and the search starts over afterwards.
        const auto onEnd = std::move(ended->onEnd);
        sound.posts.erase(ended);
        if (onEnd) onEnd();
    }
    sound.nextEnd = Endless;
    for (const Post& post : sound.posts) sound.nextEnd = std::min(sound.nextEnd, post.end);
}

template <class Test>
void DropPosts(const Test& test) {
    // The posts leave the list before they are silenced, and their listeners are destroyed
    // uncalled. nextEnd may now be too early, which only costs TakeEnded one search.
    std::vector<Post> dropped;
    for (auto post = sound.posts.begin(); post != sound.posts.end();) {
        if (test(*post)) {
            dropped.push_back(std::move(*post));
            post = sound.posts.erase(post);
        } else {
            ++post;
        }
    }
    for (Post& post : dropped) Silence(post, true);
}

// Looping events go over to the clip that fits now.
void ChooseAgain() {
    for (Post& post : sound.posts) {
        // A stopped loop has the end 0 and must not come back to life.
        if (!post.clip || !post.sound->loop || post.end != Endless) continue;
        const Emitter* emitter = FindEmitter(post.emitter);
        const auto* clip = Choose(*post.sound, emitter);
        // Of several that fit alike, the playing one goes on.
        if (clip == post.clip || Fit(*clip, emitter) == Fit(*post.clip, emitter)) continue;
        Silence(post, true);
        post.clip = clip;
        post.begun = false;
        Begin(post);
    }
}

// --- Banks -----------------------------------------------------------------------------------------------

std::string BankName(std::string_view name) {
    constexpr std::string_view Extension = ".bnk";
    if (name.ends_with(Extension)) name.remove_suffix(Extension.size());
    return std::string(name);
}

auto FindBank(std::string_view name) {
    return std::find_if(sound.banks.begin(), sound.banks.end(),
                        [name = BankName(name)](const auto& entry) { return entry.first == name; });
}

void AddEvents(const std::shared_ptr<Bank>& bank) {
    // An event that two banks hold belongs to the one added last.
    for (const SoundEvent& event : bank->file->Events()) sound.events[event.Id()] = {bank, &event};
}

void EndPostsOf(const std::shared_ptr<Bank>& bank) {
    for (Post& post : sound.posts)
        if (post.bank == bank) End(post);
}

}  // namespace

bool Sound::IsReady() { return sound.ready; }
bool Sound::OpenDevice() { return Voice::OpenDevice(); }
bool Sound::HasDevice() { return Voice::HasDevice(); }

Sound::Emitter Sound::AddEmitter(std::string name) {
    sound.emitters[++sound.lastEmitter].name = std::move(name);
    return sound.lastEmitter;
}

void Sound::RemoveEmitter(Emitter emitter) {
    StopEmitter(emitter);
    sound.emitters.erase(emitter);
}

bool Sound::AddFolder(std::filesystem::path folder) {
    std::error_code error;
    const bool exists = std::filesystem::is_directory(folder, error);
    // A folder that is known already moves to the end, the place that LoadBank searches first.
    std::erase(sound.folders, folder);
    sound.folders.push_back(std::move(folder));
    return exists;
}

bool Sound::LoadBank(std::string_view name) {
    if (const auto known = FindBank(name); known != sound.banks.end()) {
        ++known->second->loads;
        return true;
    }
    const std::string fileName = BankName(name) + ".bnk";
    std::vector<std::filesystem::path> files;
    std::error_code error;
    for (auto folder = sound.folders.rbegin(); folder != sound.folders.rend(); ++folder)
        if (std::filesystem::exists(*folder / fileName, error)) files.push_back(*folder / fileName);
    const auto resource = Resources::Find("sounds/" + fileName);
    if (resource) files.push_back(*resource);
    // A damaged download is deleted, so that it can be fetched again. Then the bank that came with the game
    // is used.
    for (const auto& path : files) {
        const auto file = SoundBank::Open(path);
        if (!file) {
            // The game's own file is never deleted. Without one, resource is empty and equals no
            // path.
            if (path != resource) std::filesystem::remove(path, error);
            continue;
        }
        const auto bank = std::make_shared<Bank>();
        bank->file = file;
        sound.banks.emplace_back(BankName(name), bank);
        AddEvents(bank);
        if (HasDevice()) ReadShortClips(bank);
        return true;
    }
    if (files.empty()) LogOnce(Log::Level::Warning, Format("There is no sound bank \"{0}\"", name));
    return false;
}

void Sound::UnloadBank(std::string_view name) {
    const auto found = FindBank(name);
    if (found == sound.banks.end() || --found->second->loads > 0) return;
    const auto bank = found->second;
    sound.banks.erase(found);
    EndPostsOf(bank);
    // Built anew from what is left, oldest first, so an event that this bank had taken over goes
    // back to the bank that held it before.
    sound.events.clear();
    for (const auto& [other, left] : sound.banks) AddEvents(left);
}

void Sound::UnloadAllBanks() {
    sound.events.clear();
    for (const auto& [name, bank] : std::exchange(sound.banks, {})) EndPostsOf(bank);
}

void Sound::Post(SoundId event, Emitter emitter, std::function<void()> onEnd) {
    auto& post = sound.posts.emplace_back();
    sound.nextEnd = 0;
    post.event = event;
    post.emitter = emitter;
    post.frame = Clock::Frame();
    post.onEnd = std::move(onEnd);
    const engine::Emitter* target = FindEmitter(emitter);
    const auto found = sound.events.find(event);
    // Returning here leaves the end at 0, so TakeEnded calls the listener in a later frame. A post
    // on emitter 0 plays without a target, but one on a removed emitter doesn't.
    if (found == sound.events.end() || (emitter != 0 && !target)) return;
    std::tie(post.bank, post.sound) = found->second;
    post.clip = Choose(*post.sound, target);
    if (!post.clip) return;
    post.end = post.sound->loop ? Endless : Time() + post.clip->length;
    // The same clip twice in one frame would only be louder, so it is played once.
    post.begun = !post.sound->loop && std::ranges::any_of(sound.posts, [&](const auto& other) {
        return &other != &post && other.clip == post.clip && other.emitter == post.emitter &&
               other.frame == post.frame && other.end > Time();
    });
    Begin(post);
}

void Sound::StopEvent(SoundId event) {
    for (auto& post : sound.posts)
        if (post.event == event) End(post);
}

void Sound::StopEmitter(Emitter emitter) {
    DropPosts([=](const auto& post) { return post.emitter == emitter; });
}

void Sound::StopAll() {
    DropPosts([](const auto&) { return true; });
}

float Sound::Length(SoundId event) {
    const auto found = sound.events.find(event);
    if (found == sound.events.end()) return 0;
    const SoundEvent& known = *found->second.second;
    if (known.loop) return -1;
    // Which clip will play depends on states and switches, so this is the longest: for clips of
    // 1.5 and 2 seconds it is 2.
    float length = 0;
    for (const auto& clip : known.clips) length = std::max(length, clip.length);
    return length;
}

void Sound::SetVolume(Emitter emitter, float volume) {
    if (const auto found = sound.emitters.find(emitter); found != sound.emitters.end()) {
        found->second.volume = volume;
        UpdateVolumes();
    }
}

float Sound::Volume(Emitter emitter) {
    const engine::Emitter* found = FindEmitter(emitter);
    return found ? found->volume : 0;
}

void Sound::SetState(SoundId group, SoundId state) {
    sound.states[group] = state;
    ChooseAgain();
}

void Sound::SetSwitch(SoundId group, SoundId value, Emitter emitter) {
    if (const auto found = sound.emitters.find(emitter); found != sound.emitters.end()) {
        found->second.switches[group] = value;
        ChooseAgain();
    }
}

void Sound::SetParameter(SoundId parameter, float value, Emitter emitter) {
    if (emitter == 0) {
        sound.parameters[parameter] = value;
    } else if (const auto found = sound.emitters.find(emitter); found != sound.emitters.end()) {
        found->second.parameters[parameter] = value;
    }
    UpdateVolumes();
}

void Sound::Suspend() {
    if (IsSuspended()) return;
    sound.suspendedAt = Clock::RealSeconds();
    Voice::PauseAll(true);
}

void Sound::Resume() {
    if (!IsSuspended()) return;
    sound.suspended += Clock::RealSeconds() - sound.suspendedAt;
    sound.suspendedAt = -1;
    Voice::PauseAll(false);
}

bool Sound::IsSuspended() { return sound.suspendedAt >= 0; }

// Suspended at 100 with 5 seconds suspended before, it stays at 95. After Resume at 130, the sum
// is 35, and 130 - 35 goes on from 95.
double Sound::Time() { return (IsSuspended() ? sound.suspendedAt : Clock::RealSeconds()) - sound.suspended; }

void Sound::Start() {
    sound = {};
    if (!System::Options().headless) OpenDevice();
    sound.ready = true;
}

void Sound::Step() {
    if (IsSuspended()) return;
    Voice::DropEnded();
    // Ended posts go first, so that one whose time ran out while its samples were read isn't begun
    // any more.
    if (Time() >= sound.nextEnd) TakeEnded();
    if (HasDevice())
        for (auto& post : sound.posts) Begin(post);
}

void Sound::Stop() {
    // The shared state is empty before the old one is destroyed, so objects captured by a listener
    // find a whole state if they call back then. No listener is called.
    const State last = std::exchange(sound, {});
    Voice::CloseDevice();
}

}  // namespace engine
