/*
 * Packs a stereo sound as a WAV file in IMA ADPCM, with one channel or two. ToWav first has the
 * samples packed, because the sizes in the header depend on the result, then writes the header and
 * appends the data. Each channel has its own Packer, whose state runs on from block to block.
 */
#include <algorithm>
#include <array>
#include <cmath>

#include "engine/base/Bytes.h"
#include "tools/content/Synth.h"

namespace content {
namespace {

// IMA ADPCM keeps of each sample only how it differs from the last, in 4 bits, on a scale that adapts.
constexpr std::array<int, 89> Steps{
    7,    8,     9,     10,    11,    12,    13,    14,    16,    17,    19,    21,    23,    25,   28,
    31,   34,    37,    41,    45,    50,    55,    60,    66,    73,    80,    88,    97,    107,  118,
    130,  143,   157,   173,   190,   209,   230,   253,   279,   307,   337,   371,   408,   449,  494,
    544,  598,   658,   724,   796,   876,   963,   1060,  1166,  1282,  1411,  1552,  1707,  1878, 2066,
    2272, 2499,  2749,  3024,  3327,  3660,  4026,  4428,  4871,  5358,  5894,  6484,  7132,  7845, 8630,
    9493, 10442, 11487, 12635, 13899, 15289, 16818, 18500, 20350, 22385, 24623, 27086, 29794, 32767};

// Left and right samples alternate, so a frame is two of them.
size_t FramesOf(const Sound& sound) { return sound.samples.size() / 2; }

// Follows what a decoder will hear: last_ is the sample as rebuilt from the codes, not the true
// one, so rounding errors don't add up.
class Packer {
public:
    int Last() const { return last_; }
    int Index() const { return index_; }
    void Begin(int sample) { last_ = sample; }

    uint8_t Pack(int sample) {
        const int step = Steps[static_cast<size_t>(index_)];
        int difference = sample - last_;
        // Bit 3 is the sign, the lower three are the size. With step 7 and a difference of 10, bit
        // 4 takes 7 and bit 2 takes the other 3: the code is 6 and change 10. The index then rises
        // by 6, to a step of 13.
        uint8_t code = difference < 0 ? 8 : 0;
        difference = std::abs(difference);
        int change = step >> 3;
        for (int bit = 4, part = step; bit > 0; bit >>= 1, part >>= 1) {
            if (difference < part) continue;
            code |= static_cast<uint8_t>(bit);
            difference -= part;
            change += part;
        }
        last_ = std::clamp(last_ + (code & 8 ? -change : change), -32768, 32767);
        constexpr std::array<int, 8> Scale{-1, -1, -1, -1, 2, 4, 6, 8};
        index_ = std::clamp(index_ + Scale[code & 7], 0, 88);
        return code;
    }

private:
    int last_ = 0, index_ = 0;
};

// The samples in blocks, each of which begins with the state of its packers.
std::string Pack(const Sound& sound, int channels) {
    const size_t frames = FramesOf(sound), blocks = (frames + WavBlock - 1) / WavBlock;
    const auto sample = [&](size_t frame, int channel) {
        // Silence fills up the last block.
        if (frame >= frames) return 0;
        const float left = sound.samples[2 * frame], right = sound.samples[2 * frame + 1];
        const float value = channels == 1 ? 0.5f * (left + right) : channel == 0 ? left : right;
        return static_cast<int>(std::lround(std::clamp(value, -1.f, 1.f) * 32767));
    };

    engine::ByteWriter data;
    std::array<Packer, 2> packers;
    for (size_t block = 0; block < blocks; ++block) {
        const size_t first = block * WavBlock;
        for (int channel = 0; channel < channels; ++channel) {
            Packer& packer = packers[static_cast<size_t>(channel)];
            // The first sample of a block is stored whole, so packing starts at the second. Only
            // last_ is set anew; the index carries over and is written beside it.
            packer.Begin(sample(first, channel));
            data.Write(static_cast<int16_t>(packer.Last()));
            data.Write(static_cast<int16_t>(packer.Index()));
        }
        // Eight samples of one channel, then eight of the next, two in a byte.
        for (size_t group = first + 1; group < first + WavBlock; group += 8)
            for (int channel = 0; channel < channels; ++channel)
                for (size_t i = group; i < group + 8; i += 2) {
                    Packer& packer = packers[static_cast<size_t>(channel)];
                    // The earlier sample must be packed first, as each call changes the state for
                    // the next; it goes into the low half of the byte.
                    const uint8_t low = packer.Pack(sample(i, channel));
                    data.Write(static_cast<uint8_t>(low | packer.Pack(sample(i + 1, channel)) << 4));
                }
    }
    return std::move(data.bytes);
}

}  // namespace

std::string ToWav(const Sound& sound, int channels) {
    const std::string data = Pack(sound, channels);
    constexpr int BlockHead = 4, HeadSize = 20 + 8 + 12 + 8;
    // With a WavBlock of 505, two channels take 2 * (4 + 252) = 512 bytes. This agrees with Pack
    // only while WavBlock - 1 is a multiple of 8, since it writes whole groups of eight.
    const int blockSize = channels * (BlockHead + (WavBlock - 1) / 2);
    engine::ByteWriter wav;
    wav.bytes = "RIFF";
    // Counts what follows this field: "WAVE", the heads of the chunks with the contents of fmt and
    // fact, and the data.
    wav.Write(static_cast<uint32_t>(4 + HeadSize + data.size()));
    wav.bytes += "WAVEfmt ";
    wav.Write(uint32_t{20});
    // The WAV format number of IMA ADPCM.
    wav.Write(uint16_t{0x11});
    wav.Write(static_cast<uint16_t>(channels));
    wav.Write(static_cast<uint32_t>(Sound::Rate));
    wav.Write(static_cast<uint32_t>(Sound::Rate * blockSize / WavBlock));
    wav.Write(static_cast<uint16_t>(blockSize));
    wav.Write(uint16_t{4});
    // Two more bytes of format follow, the samples in a block.
    wav.Write(uint16_t{2});
    wav.Write(static_cast<uint16_t>(WavBlock));
    wav.bytes += "fact";
    wav.Write(uint32_t{4});
    // The true length, by which a player can tell the silence at the end from the sound.
    wav.Write(static_cast<uint32_t>(FramesOf(sound)));
    wav.bytes += "data";
    wav.Write(static_cast<uint32_t>(data.size()));
    return std::move(wav.bytes) + data;
}

}  // namespace content
