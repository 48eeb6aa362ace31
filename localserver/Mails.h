#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/protocol/schema/GameData.pb.h"

namespace Msg {
class PlayerData;
}

namespace game::localserver {

// Into the player's present box, where he takes what it brings.
void SendMail(Msg::PlayerData& player, const std::string& message,
              const std::vector<Msg::PackObjData>& things, int64_t now);

// Tells the player which rewards he was given when an event ended. The mail itself brings nothing.
void SendEventMail(Msg::PlayerData& player, int32_t areaId, const std::vector<Msg::PackObjData>& rewards,
                   int64_t now);

}  // namespace game::localserver
