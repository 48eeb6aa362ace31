#include <algorithm>
#include <span>
#include <vector>

#include "data/masterdata/CharaLevelUpMstDataManager.h"
#include "data/masterdata/PlayerMstDataManager.h"
#include "data/masterdata/PvpLeague.h"
#include "data/protocol/schema/SocialFunction.pb.h"
#include "localserver/Battles.h"
#include "localserver/Bots.h"
#include "localserver/Guilds.h"
#include "localserver/Stamina.h"
#include "localserver/Times.h"

// The arena: the player's opponents, and what fights bring. The bots are ranked by their trophies, and
// opponents are those that rank near the player.
namespace game::localserver {
namespace {

constexpr int32_t WinTrophy = 20, StreakTrophy = 5, LoseTrophy = 12, WinElixir = 10, RewardElixir = 50;
constexpr int32_t Rematches = 2, Revenges = 3;

// --- The streak ------------------------------------------------------------------------------------------

// The wins since the last defeat or reward.
int32_t Streak(const Msg::PlayerData& player) {
    return std::max(player.pvp_profile().private_pvp_win_count(), 0);
}

bool HasEarnedReward(const Msg::PlayerData& player) { return Streak(player) >= GameRules().PvpRewardCount; }

// Also pays what the stores have no room for.
void PayReward(Call& call) {
    Give(call.player, MakePackObj(Msg::PackObjType_Elixir, 0, RewardElixir), call.now);
}

// The trophies for a win after so many others in a row.
int32_t TrophiesOfWin(int32_t winsBefore) { return WinTrophy + StreakTrophy * std::min(winsBefore, 4); }

// The trophies of each win of the streak: a byte for each, the first one lowest.
int64_t PackStreak(const Msg::PlayerData& player) {
    constexpr int32_t Longest = 7;  // that fits into a number
    int64_t packed = 0;
    for (int32_t i = 0; i < std::min(Streak(player), Longest); ++i)
        packed |= int64_t{TrophiesOfWin(i)} << 8 * i;
    return packed;
}

// --- What the log tells ----------------------------------------------------------------------------------

bool IsOwnRaid(const Msg::PvpLog& log) {
    return log.log_type() == Msg::RaidAndWin || log.log_type() == Msg::RaidAndLose;
}

// The wins since the last defeat; a reward doesn't end them. The log may have lost the first of them, so each
// win's entry holds their number until then, in revange_count. In entries of older saves that is 0.
int32_t WinsInARow(const Msg::PlayerData& player) {
    int32_t wins = 0;
    for (const Msg::PvpLog& log : player.pvp_log_list())
        if (IsOwnRaid(log))
            wins = log.log_type() == Msg::RaidAndWin ? std::max(wins + 1, log.revange_count()) : 0;
    return wins;
}

const Msg::PvpLog* LastRaid(const Msg::PlayerData& player) {
    const Msg::PvpLog* last = nullptr;
    for (const Msg::PvpLog& log : player.pvp_log_list())
        if (IsOwnRaid(log)) last = &log;
    return last;
}

// How often in a row the last opponent has beaten the player.
int32_t LossesInARow(const Msg::PlayerData& player) {
    const Msg::PvpLog* last = LastRaid(player);
    int32_t losses = 0;
    for (const Msg::PvpLog& log : player.pvp_log_list())
        if (IsOwnRaid(log))
            losses = log.log_type() == Msg::RaidAndLose && log.target_vobid() == last->target_vobid()
                         ? losses + 1
                         : 0;
    return losses;
}

Msg::PvpLog& AddLog(Msg::PlayerData& player, int64_t now, Msg::PvpLogType type, int64_t otherId,
                    int32_t trophies, int32_t elixir) {
    constexpr int Longest = 200;  // entries; the client shows the last 50
    auto& logs = *player.mutable_pvp_log_list();
    int32_t lastId = 0;
    for (const Msg::PvpLog& log : logs) lastId = std::max(lastId, log.log_id());
    if (logs.size() >= Longest) logs.DeleteSubrange(0, logs.size() - Longest + 1);
    Msg::PvpLog& log = *logs.Add();
    log.set_log_id(lastId + 1);
    log.set_log_time(now);
    log.set_log_type(type);
    log.set_target_vobid(otherId);
    if (const Bot* other = FindBot(otherId)) {
        log.set_target_name(other->social.name());
        log.set_target_icon_data(other->social.icon_data());
    }
    log.set_changed_trophy(trophies);
    log.set_changed_elixir(elixir);
    return log;
}

// --- Opponents -------------------------------------------------------------------------------------------

int32_t RankOf(int32_t trophies) {
    if (trophies < 1) return 0;
    return 1 + static_cast<int32_t>(std::ranges::count_if(
                   Bots(), [&](const Bot& bot) { return bot.social.trophy() > trophies; }));
}

// The bots whose trophies are nearest to the player's, the strongest last.
std::span<const Bot> BotsOfSimilarRank(const Msg::PlayerData& player) {
    const std::vector<Bot>& bots = Bots();
    const size_t near = std::min<size_t>(bots.size(), 8);
    const auto below = static_cast<size_t>(std::ranges::count_if(
        bots, [&](const Bot& bot) { return bot.social.trophy() <= player.social_properties().trophy(); }));
    return std::span(bots).subspan(std::min(below - std::min(below, near / 2), bots.size() - near), near);
}

// The opponent stays the same until the player fights, or pays for another.
const Bot* Opponent(const Msg::PlayerData& player) {
    const auto bots = BotsOfSimilarRank(player);
    const auto turn = static_cast<size_t>(player.battle().last_update_pvp_data_time());
    return bots.empty() ? nullptr : &bots[turn % bots.size()];
}

// last_update_pvp_data_time holds the number of opponents so far, not a time: the client doesn't read it.
void TakeNextOpponent(Msg::PlayerData& player) {
    auto& battle = *player.mutable_battle();
    battle.set_last_update_pvp_data_time(battle.last_update_pvp_data_time() + 1);
}

void Describe(Call& call, const Bot& bot, Msg::PvpPlayerData& opponent) {
    const Msg::SocialPlayerData social = WithGuild(call, bot.social);
    opponent.set_vobid(social.vobid());
    opponent.set_name(social.name());
    opponent.set_icon_data(social.icon_data());
    opponent.set_last_login_time(call.now - social.vobid() % 30 * Hour);
    opponent.set_level(social.level());
    opponent.set_trophy(social.trophy());
    opponent.set_global_pvp_rank(RankOf(social.trophy()));
    opponent.set_guild_id(social.guild_id());
    opponent.set_guild_name(social.guild_name());
    *opponent.mutable_pvp_deck() = bot.deck;
}

Msg::ResultCode GetPvpTarget(Call& call, const Msg::GetPvpTargetReq& request, Msg::GetPvpTargetAns& answer) {
    Msg::PlayerData& player = call.player;
    const Bot* bot = nullptr;
    switch (request.get_pvp_type()) {
        case Msg::RevengeSpecifiedTarget: {
            const auto log =
                std::ranges::find_if(*player.mutable_pvp_log_list(), [&](const Msg::PvpLog& entry) {
                    return entry.log_id() == request.revenge_log_id() &&
                           entry.log_type() == Msg::BeRaidedAndLose;
                });
            if (log == player.mutable_pvp_log_list()->end()) return Msg::CanNotFindPvpTargetForYou;
            if (log->revange_count() >= Revenges) return Msg::YouCanNotRevengeAnymore;
            bot = FindBot(log->target_vobid());
            break;
        }
        case Msg::RechallengeTheSameTarget: {
            const int32_t losses = LossesInARow(player);
            if (losses < 1 || losses > Rematches) return Msg::YouCanNotRevengeAnymore;
            bot = FindBot(LastRaid(player)->target_vobid());
            break;
        }
        case Msg::RollNewPvpTarget: {
            const PlayerSystemConst& rules = GameRules();
            const int32_t price = rules.PvpRiceBase + player.base_data().level() * rules.PvpRicePerLevel;
            if (!Take(player, MakePackObj(Msg::PackObjType_Rice, 0, price))) return Msg::ResourcesIsNotEnough;
            TakeNextOpponent(player);
            [[fallthrough]];
        }
        default:
            bot = Opponent(player);
    }
    if (!bot) return Msg::CanNotFindPvpTargetForYou;
    answer.set_pvp_got_trophy(PackStreak(player));
    answer.set_win_trophy(TrophiesOfWin(Streak(player)));
    answer.set_win_elixir(WinElixir);
    answer.set_lose_trophy(std::min(LoseTrophy, player.social_properties().trophy()));
    Describe(call, *bot, *answer.mutable_pvp_player());
    return Msg::Success;
}

Msg::ResultCode GetMyGlobalPvpRank(Call& call, const Msg::GetMyGlobalPvpRankReq&,
                                   Msg::GetMyGlobalPvpRankAns& answer) {
    answer.set_rank(RankOf(call.player.social_properties().trophy()));
    return Msg::Success;
}

// --- Fights ----------------------------------------------------------------------------------------------

Msg::ResultCode StartPvpBattle(Call& call, const Msg::StartPvpBattleReq& request, Msg::StartPvpBattleAns&) {
    if (!FindBot(request.pvp_target_vobid())) return Msg::CanNotFindPvpTargetForYou;
    if (!CanFight(call.player, request.deck_id())) return Msg::InvalidBattleDeck;
    if (!SpendArenaStamina(call.player, 1, call.now)) return Msg::StaminaIsNotEnough;
    return Msg::Success;
}

// The elixir for a win. A defeat pays the streak's reward if the player has earned it, but not taken: with
// full stores he can't.
int32_t PayElixir(Call& call, bool isWon) {
    if (isWon) return StoreWhatFits(call.player, Msg::PackObjType_Elixir, WinElixir);
    if (!HasEarnedReward(call.player)) return 0;
    PayReward(call);
    return RewardElixir;
}

// Call this once the player has the fight's trophies.
void UpdateRecords(Msg::PlayerData& player, const Msg::EndPvpBattleReq& request) {
    const int32_t trophies = player.social_properties().trophy();
    auto& records = *player.mutable_pvp_profile();
    records.set_private_pvp_win_count(request.is_won() ? records.private_pvp_win_count() + 1 : 0);
    records.set_highest_trophy(std::max(records.highest_trophy(), trophies));
    records.set_pvp_reached_top_league(
        std::max(records.pvp_reached_top_league(), PvpLeagueOf(trophies, RankOf(trophies))));
    if (!request.is_won()) return;
    records.set_pvp_total_win(records.pvp_total_win() + 1);
    records.set_pvp_max_win_in_a_row(std::max(records.pvp_max_win_in_a_row(), WinsInARow(player) + 1));
    if (const Bot* opponent = FindBot(request.pvp_target_vobid()))
        records.set_pvp_max_defeated_team_power(
            std::max(records.pvp_max_defeated_team_power(), opponent->deck.team_power()));
}

void LogFight(Call& call, const Msg::EndPvpBattleReq& request, const Msg::EndPvpBattleAns& answer) {
    // A fight against somebody who has beaten the player is his revenge.
    for (Msg::PvpLog& log : *call.player.mutable_pvp_log_list())
        if (log.log_type() == Msg::BeRaidedAndLose && log.target_vobid() == request.pvp_target_vobid())
            log.set_revange_count(log.revange_count() + 1);
    const int32_t winsInARow = request.is_won() ? WinsInARow(call.player) + 1 : 0;
    AddLog(call.player, call.now, request.is_won() ? Msg::RaidAndWin : Msg::RaidAndLose,
           request.pvp_target_vobid(), answer.trophy_change(), answer.elixir_change())
        .set_revange_count(winsInARow);
}

Msg::ResultCode EndPvpBattle(Call& call, const Msg::EndPvpBattleReq& request, Msg::EndPvpBattleAns& answer) {
    Msg::PlayerData& player = call.player;
    RecordBattle(player, request);
    auto& trophies = *player.mutable_social_properties();
    answer.set_trophy_change(request.is_won() ? TrophiesOfWin(Streak(player))
                                              : -std::min(LoseTrophy, trophies.trophy()));
    trophies.set_trophy(trophies.trophy() + answer.trophy_change());
    answer.set_elixir_change(PayElixir(call, request.is_won()));
    UpdateRecords(player, request);
    LogFight(call, request, answer);
    TakeNextOpponent(player);

    const int32_t losses = LossesInARow(player);
    answer.set_pvp_lose_count(losses <= Rematches ? losses : 0);  // 0: the result offers no other fight
    answer.set_pvp_got_trophy(PackStreak(player));
    return Msg::Success;
}

Msg::ResultCode GetPvpReward(Call& call, const Msg::GetPvpRewardReq&, Msg::GetPvpRewardAns& answer) {
    if (!HasEarnedReward(call.player)) return Msg::InvalidRequest;
    call.player.mutable_pvp_profile()->set_private_pvp_win_count(0);
    PayReward(call);
    answer.set_added_elixir(RewardElixir);
    const auto& stores = call.player.resource();
    answer.set_is_elixir_full(stores.elixir() >= stores.elixir_max());
    return Msg::Success;
}

// --- Attacks on the player -------------------------------------------------------------------------------

// All levels of a character, including those before its ascensions.
int32_t LevelsOf(int32_t masterId, int32_t grade, int32_t level) {
    const CharaLevelUpMstDataManager& growth = *CharaLevelUpMstDataManager::Instance();
    return growth.GetGradeLevel(growth.GetRarity(masterId), grade) + level;
}

// A player who has an arena is attacked now and then, by the strongest of his neighbours on the ladder. The
// team with more levels wins.
void AttackPlayer(Msg::PlayerData& player, int64_t now) {
    constexpr int64_t Rest = 8 * Hour;
    constexpr int32_t Loss = 8;
    if (std::ranges::none_of(player.building_list(), [](const auto& b) { return b.type() == Msg::Arena; }))
        return;
    for (const Msg::PvpLog& log : player.pvp_log_list())
        if (!IsOwnRaid(log) && now - log.log_time() < Rest) return;
    const auto bots = BotsOfSimilarRank(player);
    if (bots.empty()) return;
    const Bot& attacker = bots.back();

    int32_t defence = 0;
    for (const Msg::CharaData* chara : CharasIn(player, player.battle().defense_deck_id()))
        defence += LevelsOf(chara->chara_mst_id(), chara->grade_up_count(), chara->level());
    int32_t attack = 0;
    const Msg::PvpDeckData& team = attacker.deck;
    for (const auto* chara : {&team.chara1(), &team.chara2(), &team.chara3(), &team.chara4(), &team.chara5()})
        attack += LevelsOf(chara->master_id(), chara->grade_up_count(), chara->level());
    const bool isHeld = defence > attack;
    const int32_t lost = isHeld ? 0 : std::min(Loss, player.social_properties().trophy());
    player.mutable_social_properties()->set_trophy(player.social_properties().trophy() - lost);
    AddLog(player, now, isHeld ? Msg::BeRaidedAndWin : Msg::BeRaidedAndLose, attacker.social.vobid(), -lost,
           0);
}

}  // namespace

void AddArenaHandlers(Handlers& handlers) {
    handlers.Add(GetPvpTarget);
    handlers.Add(GetMyGlobalPvpRank);
    handlers.Add(StartPvpBattle);
    handlers.Add(EndPvpBattle);
    handlers.Add(GetPvpReward);
    handlers.AddTimedUpdate(AttackPlayer);
}

}  // namespace game::localserver
