#include "engine/sound/SoundBank.h"

#include "engine/base/Log.h"
#include "engine/sound/AudioClip.h"
#include "tests/fuzz/MemoryFile.h"

using namespace engine;

// The first byte tells whether the rest is a bank's events or a clip.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    Log::SetEnabled(false);
    if (size == 0) return 0;
    const std::string bytes(reinterpret_cast<const char*>(data) + 1, size - 1);
    if (data[0] == 'w') {
        AudioClip::Read(bytes);
        return 0;
    }
    const MemoryFile file(Bundle::Write({{"events.json", bytes}}));
    if (const auto bank = SoundBank::Open(file.Path()))
        for (const SoundEvent& event : bank->Events()) event.Id();
    return 0;
}
