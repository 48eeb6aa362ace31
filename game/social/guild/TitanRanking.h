#pragma once

#include <vector>

#include "data/playerdata/AnswerExtensions.h"
#include "data/protocol/schema/GameData.pb.h"

namespace game {

// The ranking of the members by the damage that they have done to the titan. Equal damage has equal ranks: 1,
// 1, 3. Players who have left the guild are left out.
std::vector<TitanDamageList> RankTitanDamage(const std::vector<const Msg::GuildBossBattleLog*>& logs,
                                             const std::vector<Msg::GuildMemberInfo>& members);

}  // namespace game
