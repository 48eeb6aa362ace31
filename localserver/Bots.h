#pragma once

#include <cstdint>
#include <vector>

#include "data/protocol/schema/CharaData.pb.h"
#include "data/protocol/schema/PlayerData.pb.h"

// The simulated players: guests and opponents. They are always the same, made from the
// game's tables.
namespace game::localserver {

struct Bot {
    Msg::SocialPlayerData social;
    Msg::PvpDeckData deck;  // that defends them in the arena
};

// About forty, from beginners to the strong. Their ids lie far above those of players who sign in.
const std::vector<Bot>& Bots();
const Bot* FindBot(int64_t vobId);

// As others see the player himself.
Msg::SocialPlayerData Describe(const Msg::PlayerData& player, int64_t vobId, int64_t now);

}  // namespace game::localserver
