#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/playerdata/Icons.h"
#include "engine/base/Math.h"

namespace Msg {
class EndGuildBossBattleAns;
class EndPvpBattleAns;
class GetGuildBossRewardAns;
class GetPvpTargetAns;
class GuildInfo;
class PackObjData;
class PvpDeckData;
}  // namespace Msg

// What screens read out of the server's answers about the arena, guilds and their titans.
namespace game {

class CharaComponent;

// --- The arena ---

// The trophies of each battle of the current winning streak, the first battle first.
struct GetPvppTargetAnsExtensions {
    static int32_t PvpWonCount(const Msg::GetPvpTargetAns& answer);
    static std::vector<int32_t> PvpWonTrophys(const Msg::GetPvpTargetAns& answer);
};
struct EndPvpBattleExtension {
    static int32_t PvpWonCount(const Msg::EndPvpBattleAns& answer);
    static std::vector<int32_t> PvpWonTrophys(const Msg::EndPvpBattleAns& answer);
};

struct PvpCharaDataExtensions {
    // Of a whole team; empty places count nothing.
    static int32_t TotalPower(const Msg::PvpDeckData& team);
};

// --- Guilds ---

struct GuildInfoExtensions {
    static int32_t Symbol(const Msg::GuildInfo& guild);
    static int32_t Pattern(const Msg::GuildInfo& guild);
    // What a ranking of that GuildRankType compares.
    static int32_t GetRankPoint(const Msg::GuildInfo& guild, int32_t rankType);
};

// --- The guild's titan ---

// What one attack brought.
struct EndGuildBossBattleAnsExtensions {
    // All rewards, including the rice and iron that didn't fit into the stores.
    static std::vector<Msg::PackObjData> GetRewards(const Msg::EndGuildBossBattleAns& answer);
    // The rice and iron that didn't fit: always two entries, which may be 0.
    static std::vector<Msg::PackObjData> GetOverflows(const Msg::EndGuildBossBattleAns& answer);
};

// A line of the titan's damage ranking.
struct TitanDamageList {
    int64_t VobId = 0;
    std::string Name;
    game::AvatarIconData AvatarIconData;
    int32_t Damage = 0;
    int32_t Rank = 0;
};

// What the whole event brought.
struct GetGuildBossRewardAnsExtensions {
    static std::vector<Msg::PackObjData> GetRewards(const Msg::GetGuildBossRewardAns& answer,
                                                    const CharaComponent& characters);
    static engine::Color GetStateColor(const Msg::GetGuildBossRewardAns& answer);  // killed, or got away
    // Everybody who has damaged the titan, the most damage first.
    static std::vector<TitanDamageList> GetDamageList(const Msg::GetGuildBossRewardAns& answer);
};

}  // namespace game
