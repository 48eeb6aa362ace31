#pragma once

#include <cstdint>
#include <string_view>

namespace game {

// Follows the links of achievements and missions to where they can be done: "Quest/3", "Social/GuildChat",
// "BuildingScene/Arena". If the place isn't open yet, a message says why.
class JumpHelper {
public:
    static void Exec(std::string_view link);
    static void OnSocialChat(int32_t channel);
};

}  // namespace game
