#pragma once

#include <memory>

namespace engine {

struct AudioClip;

// One clip sounding on the device. Without a device, or when too many sound already, it is silent.
class Voice {
public:
    Voice(std::shared_ptr<const AudioClip> clip, bool loop, float volume);
    ~Voice();  // falls silent at once
    Voice(const Voice&) = delete;
    Voice& operator=(const Voice&) = delete;

    void SetVolume(float volume);  // 0 … 1
    bool IsSounding() const;

    // Lets the voice go: it ends by itself, or, if `fade`, quickly but without the click of a sudden end.
    static void Release(std::unique_ptr<Voice> voice, bool fade);

private:
    friend class Sound;
    static bool OpenDevice();
    static void CloseDevice();
    static bool HasDevice();
    static void PauseAll(bool pause);
    static void DropEnded();

    struct Chunk;
    std::shared_ptr<const AudioClip> clip_;
    std::unique_ptr<Chunk> chunk_;
    int channel_ = -1;
};

}  // namespace engine
