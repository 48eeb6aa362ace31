/*
 * Plays clips through SDL_mixer, one mixer channel for each voice that sounds. The set of taken
 * channels decides which one is free, so a channel stays reserved until its voice is destroyed,
 * even when the clip has ended before. Released voices that still sound move to a list that keeps
 * their samples alive, and DropEnded must run from time to time to give their channels back. A
 * voice made before OpenDevice has succeeded stays silent for good.
 */
#include "engine/sound/Voice.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <atomic>
#include <bitset>
#include <cmath>
#include <vector>

#include "engine/base/Log.h"
#include "engine/sound/AudioClip.h"

namespace engine {
namespace {

constexpr int ChannelCount = 64;
constexpr int FadeMilliseconds = 30;

std::atomic<bool> open = false;  // also read by workers
bool paused = false;
std::bitset<ChannelCount> taken;
std::vector<std::unique_ptr<Voice>> released;

int MixerVolume(float volume) {
    // Clamped before scaling: of the mixer's 128 steps, 0.5 gives 64, and 1.7 gives 128 just as 1
    // does.
    return static_cast<int>(std::lround(std::clamp(volume, 0.f, 1.f) * MIX_MAX_VOLUME));
}

}  // namespace

struct Voice::Chunk {
    Mix_Chunk mix{};
};

Voice::Voice(std::shared_ptr<const AudioClip> clip, bool loop, float volume) : clip_(std::move(clip)) {
    // A silent voice keeps channel_ at -1, which the other methods test before they touch the
    // mixer. The test for a full set also guarantees that the search below ends.
    if (!open || !clip_ || clip_->samples.empty() || taken.all()) return;
    for (channel_ = 0; taken[static_cast<size_t>(channel_)];) ++channel_;
    taken.set(static_cast<size_t>(channel_));
    chunk_ = std::make_unique<Chunk>();
    // The mixer only reads.
    chunk_->mix = {0, const_cast<Uint8*>(clip_->samples.data()), static_cast<Uint32>(clip_->samples.size()),
                   MIX_MAX_VOLUME};
    // Set for every voice, since a channel keeps the volume of the voice that had it before.
    Mix_Volume(channel_, MixerVolume(volume));
    Mix_PlayChannel(channel_, &chunk_->mix, loop ? -1 : 0);
    if (paused) Mix_Pause(channel_);
}

Voice::~Voice() {
    if (channel_ < 0) return;
    // The mixer must let go of the samples here, before the members that own them are destroyed.
    if (open) Mix_HaltChannel(channel_);
    taken.reset(static_cast<size_t>(channel_));
}

void Voice::SetVolume(float volume) {
    if (channel_ >= 0) Mix_Volume(channel_, MixerVolume(volume));
}

bool Voice::IsSounding() const { return channel_ >= 0 && open && Mix_Playing(channel_) != 0; }

void Voice::Release(std::unique_ptr<Voice> voice, bool fade) {
    if (!voice || !voice->IsSounding()) return;
    // A fading channel still counts as playing, so DropEnded keeps the voice until the fade is
    // over.
    if (fade) Mix_FadeOutChannel(voice->channel_, FadeMilliseconds);
    released.push_back(std::move(voice));
}

bool Voice::OpenDevice() {
    if (open) return true;
    paused = false;
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0 ||
        Mix_OpenAudio(AudioClip::Rate, AUDIO_S16SYS, AudioClip::Channels, 1024) != 0) {
        Log::Info("There is no sound device ({0}): the game is silent", SDL_GetError());
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        return false;
    }
    Mix_AllocateChannels(ChannelCount);
    open = true;
    return true;
}

void Voice::CloseDevice() {
    // Comes while `open` is still true, so that these voices halt their channels before the mixer
    // closes. Voices held elsewhere find it false later and only clear their bit.
    released.clear();
    if (!open) return;
    open = false;
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

bool Voice::HasDevice() { return open; }

void Voice::PauseAll(bool pause) {
    paused = pause;
    if (open) pause ? Mix_Pause(-1) : Mix_Resume(-1);
}

void Voice::DropEnded() {
    std::erase_if(released, [](const auto& voice) { return !voice->IsSounding(); });
}

}  // namespace engine
