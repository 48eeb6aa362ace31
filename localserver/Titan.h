#pragma once

#include <cstdint>
#include <string>

#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/PlayerData.pb.h"

// The titan that the player's guild fights.
namespace game::localserver {

struct Call;

// Adds an attack to the log of the guild's titan.
void AddTitanLog(Msg::PlayerData& player, int64_t vobId, const std::string& name, int64_t now,
                 int32_t damage);

// Posts in the guild's chat that the titan was killed or has escaped (`type`), and each member's damage.
void TellTitansEnd(Msg::PlayerData& player, Msg::PostType type, int64_t time);

// The titan stays with the guild that the player leaves. If its event was over, he keeps his reward, and the
// next titan comes at its usual time. Call this while his record still names the guild.
void LeaveTitan(Call& call);

// The points that the guild has won from titans since the player joined it.
int32_t TitanPoints(const Msg::PlayerData& player);

}  // namespace game::localserver
