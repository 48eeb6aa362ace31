#pragma once

#include <cstdint>

namespace game {

// Which copy of the player's data is kept on the device.
enum class SaveDataType : int32_t {
    Common = 0,
    All = 1,
};

}  // namespace game
