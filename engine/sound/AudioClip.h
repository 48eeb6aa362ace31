#pragma once

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

namespace engine {

// A piece of sound that is played as it is. Its file is a WAV, plain or ADPCM.
struct AudioClip {
    static constexpr int Rate = 44100, Channels = 2;

    float length = 0;              // seconds
    std::vector<uint8_t> samples;  // at Rate, 16 bits, left and right in turn; none without a sound device

    // None when the bytes are no WAV. From any thread.
    static std::shared_ptr<const AudioClip> Read(std::string_view wav);
};

}  // namespace engine
