#include "engine/sound/AudioClip.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>

#include "engine/assets/AssetFile.h"
#include "engine/base/Bytes.h"
#include "engine/sound/Sound.h"

namespace engine {

// SDL allocates what a chunk of the file claims to hold, which may be gigabytes in a damaged file.
static bool HasDeclaredSizes(std::string_view wav) {
    constexpr size_t HeadSize = 12;  // "RIFF", the size, "WAVE"
    ByteReader reader(wav);
    reader.Take(HeadSize);
    while (reader.Left() >= 8) {
        reader.Take(4);
        const auto size = reader.Read<uint32_t>();
        reader.Take(size);
        if (size % 2 == 1 && reader.Left() > 0) reader.Take(1);
    }
    return reader.IsWhole();
}

std::shared_ptr<const AudioClip> AudioClip::Read(std::string_view wav) {
    if (!HasDeclaredSizes(wav)) return nullptr;
    SDL_AudioSpec spec{};
    Uint8* bytes = nullptr;
    Uint32 size = 0;
    SDL_RWops* file = SDL_RWFromConstMem(wav.data(), static_cast<int>(wav.size()));
    if (!file || !SDL_LoadWAV_RW(file, 1, &spec, &bytes, &size)) return nullptr;
    const std::unique_ptr<Uint8, decltype(&SDL_FreeWAV)> owner(bytes, SDL_FreeWAV);

    const auto clip = std::make_shared<AudioClip>();
    const int frame = SDL_AUDIO_BITSIZE(spec.format) / 8 * spec.channels;
    if (frame == 0 || spec.freq <= 0) return nullptr;
    clip->length = static_cast<float>(static_cast<double>(size / static_cast<Uint32>(frame)) / spec.freq);
    if (!Sound::HasDevice()) return clip;

    // Converts with a stream, since SDL_ConvertAudio needs one buffer large enough for every step. The
    // stream's filter holds back the last samples until more follow. So the clip's beginning is put in once
    // more behind its end, as in a loop, and cut off again.
    const std::unique_ptr<SDL_AudioStream, decltype(&SDL_FreeAudioStream)> stream(
        SDL_NewAudioStream(spec.format, spec.channels, spec.freq, AUDIO_S16SYS, Channels, Rate),
        SDL_FreeAudioStream);
    if (!stream || SDL_AudioStreamPut(stream.get(), bytes, static_cast<int>(size)) != 0) return nullptr;
    const int ahead = std::min(static_cast<int>(size), spec.freq / 10 * frame);
    if (SDL_AudioStreamPut(stream.get(), bytes, ahead) != 0) return nullptr;
    constexpr int OutFrame = 2 * Channels;
    const auto wanted = static_cast<int>(std::lround(clip->length * Rate)) * OutFrame;
    clip->samples.resize(static_cast<size_t>(std::min(wanted, SDL_AudioStreamAvailable(stream.get()))));
    const int got =
        SDL_AudioStreamGet(stream.get(), clip->samples.data(), static_cast<int>(clip->samples.size()));
    clip->samples.resize(static_cast<size_t>(got > 0 ? got : 0));
    return clip;
}

template <>
const AssetType& AssetTypeOf<AudioClip>() {
    static const AssetType type{"sound", {".wav"}, "", [](const AssetFile& file) -> AssetType::Make {
                                    const auto clip = AudioClip::Read(file.bytes);
                                    return clip ? Ready(clip) : AssetType::Make();
                                }};
    return type;
}

}  // namespace engine
