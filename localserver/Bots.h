#pragma once

#include <cstdint>
#include <vector>

#include "data/protocol/schema/CharaData.pb.h"
#include "data/protocol/schema/PlayerData.pb.h"

// The simulated players: guests, opponents and members of guilds. They are made from the game's tables, and
// are always the same.
namespace game::localserver {

struct Bot {
    Msg::SocialPlayerData social;
    Msg::PvpDeckData deck;  // the party that defends the bot in the arena
};

// About forty, from beginners to the strong. Their ids lie far above those of players who sign in.
const std::vector<Bot>& Bots();
const Bot* FindBot(int64_t vobId);

// The player as the others see him.
Msg::SocialPlayerData Describe(const Msg::PlayerData& player, int64_t vobId, int64_t now);

}  // namespace game::localserver
