#pragma once

#include <cstdint>
#include <vector>

#include "data/protocol/schema/CharaData.pb.h"
#include "data/protocol/schema/PlayerData.pb.h"

// The people beside the player: guests and opponents. There are always the same ones, made from the game's
// tables.
namespace game::localserver {

struct Person {
    Msg::SocialPlayerData social;
    Msg::PvpDeckData deck;  // that defends them in the arena
};

// About forty, from beginners to the strong. Their ids lie far above those of players who sign in.
const std::vector<Person>& People();
const Person* FindPerson(int64_t vobId);

// As others see the player himself.
Msg::SocialPlayerData Describe(const Msg::PlayerData& player, int64_t vobId, int64_t now);

}  // namespace game::localserver
