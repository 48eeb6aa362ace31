#include "tests/fuzz/Receiving.h"

// Run it with a folder for what it learns and tests/fuzz/found, which the tests read, too.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    ReceiveAnything({reinterpret_cast<const char*>(data), size});
    return 0;
}
