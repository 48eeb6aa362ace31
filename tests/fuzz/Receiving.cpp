#include "tests/fuzz/Receiving.h"

#include "engine/base/Log.h"

// Run it with a folder for its new inputs, and with tests/fuzz/found, which the tests read, too.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    static game::Player& player = *[] {
        engine::Log::SetEnabled(false);
        auto* made = new game::Player;
        made->Init();
        return made;
    }();
    ReceiveAnything(player, {reinterpret_cast<const char*>(data), size});
    return 0;
}
