/*
 * Works out a stamina's present value from the stored value and its time, at the moment when some
 * is spent. Each public function copies its two fields into a Pool, lets Spend do the sums with
 * its own maximum and recovery time, and writes the Pool back only on success, so a refusal leaves
 * the player's record as it was.
 */
#include "localserver/Stamina.h"

#include <algorithm>

#include "data/masterdata/PlayerMstDataManager.h"
#include "data/protocol/schema/PlayerData.pb.h"

namespace game::localserver {
namespace {

struct Pool {
    int32_t stored;
    int64_t since;
};

bool Spend(Pool& pool, int32_t price, int32_t most, int32_t secondsForPoint, int64_t now) {
    // At least one second, so that the division below can't be by 0.
    const int64_t period = std::max(secondsForPoint, 1) * int64_t{1000};
    const int64_t gained = std::max<int64_t>((now - pool.since) / period, 0);
    const bool isFull = pool.stored + gained >= most;
    // A value that is already above the maximum stays, but doesn't grow.
    const int32_t current = isFull ? std::max(pool.stored, most) : pool.stored + static_cast<int32_t>(gained);
    if (current < price) return false;
    // Keeps the begun part of a period. With 300 seconds for a point and 700 gone, 2 points are
    // gained and 100 seconds still count towards the next. A full pool has nothing begun, so it
    // starts from now.
    pool.since = isFull ? now : pool.since + gained * period;
    pool.stored = current - price;
    return true;
}

}  // namespace

bool SpendQuestStamina(Msg::PlayerData& player, int32_t price, int64_t now) {
    auto& stamina = *player.mutable_stamina();
    Pool pool{stamina.quest_stamina(), stamina.quest_stamina_last_updated_time()};
    const int32_t most =
        PlayerMstDataManager::Instance()->GetLevelMst(player.base_data().level()).MaxStaminaNum;
    if (!Spend(pool, price, most, GameRules().QuestStaminaRecoveryTime, now)) return false;
    stamina.set_quest_stamina(pool.stored);
    stamina.set_quest_stamina_last_updated_time(pool.since);
    return true;
}

bool SpendTitanStamina(Msg::PlayerData& player, int32_t price, int64_t now) {
    auto& stamina = *player.mutable_stamina();
    Pool pool{stamina.guild_boss_stamina(), stamina.guild_boss_stamina_last_updated_time()};
    if (!Spend(pool, price, GameRules().GigantStaminaMax, GameRules().GigantStaminaRecoveryTime, now))
        return false;
    stamina.set_guild_boss_stamina(pool.stored);
    stamina.set_guild_boss_stamina_last_updated_time(pool.since);
    return true;
}

bool SpendArenaStamina(Msg::PlayerData& player, int32_t price, int64_t now) {
    auto& stamina = *player.mutable_stamina();
    Pool pool{stamina.pvp_stamina(), stamina.pvp_stamina_last_updated_time()};
    if (!Spend(pool, price, GameRules().DuelStaminaMax, GameRules().DuelStaminaRecoveryTime, now))
        return false;
    stamina.set_pvp_stamina(pool.stored);
    stamina.set_pvp_stamina_last_updated_time(pool.since);
    return true;
}

}  // namespace game::localserver
