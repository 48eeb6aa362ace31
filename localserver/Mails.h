#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/protocol/schema/GameData.pb.h"

namespace Msg {
class PlayerData;
}

namespace game::localserver {

// Puts a mail with `things` into the player's present box. He gets them when he takes the mail.
void SendMail(Msg::PlayerData& player, const std::string& message,
              const std::vector<Msg::PackObjData>& things, int64_t now);

// Tells the player which rewards he was given when an event ended. The mail itself brings nothing.
void SendEventMail(Msg::PlayerData& player, int32_t areaId, const std::vector<Msg::PackObjData>& rewards,
                   int64_t now);

}  // namespace game::localserver
