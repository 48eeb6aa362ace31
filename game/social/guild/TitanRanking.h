#pragma once

#include <vector>

#include "data/playerdata/AnswerExtensions.h"
#include "data/protocol/schema/GameData.pb.h"

namespace game {

// The damage that each member has done to the titan, the most first. Equal damage has equal ranks: 1, 1, 3.
// Those who have left the guild don't count.
std::vector<TitanDamageList> RankTitanDamage(const std::vector<const Msg::GuildBossBattleLog*>& logs,
                                             const std::vector<Msg::GuildMemberInfo>& members);

}  // namespace game
