#pragma once

#include <cstdint>
#include <string>

#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/PlayerData.pb.h"

// The titan that the player's guild fights.
namespace game::localserver {

// What the others of the guild and its titan read of an attack.
void AddTitanLog(Msg::PlayerData& player, int64_t vobId, const std::string& name, int64_t now,
                 int32_t damage);

// Tells the guild's chat how it went, and who has done how much: the titan was killed or has escaped.
void TellTitansEnd(Msg::PlayerData& player, Msg::PostType type, int64_t time);

// The titan stays with the guild that the player leaves. If it was over, his reward goes with him, and the
// next one comes in its time. His record must still name the guild.
void LeaveTitan(Msg::PlayerData& player, int64_t now);

// What the guild has won from its titans since he belongs to it.
int32_t TitanPoints(const Msg::PlayerData& player);

}  // namespace game::localserver
