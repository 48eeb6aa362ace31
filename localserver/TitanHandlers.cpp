/*
 * Runs the guild's titan from the clock and from the attack log in the player's record.
 * AdvanceTitan, a timed update, first lets the members make up for the attacks that are due, then
 * replaces the titan when a new period has begun. Damage by member, points and results are all
 * summed up from the log, so they must be saved before it is cleared for the next titan.
 * RecordTitanResult keeps the outcome and marks a reward as waiting, which GetGuildBossReward pays
 * out.
 */
#include <algorithm>
#include <map>

#include "data/masterdata/QuestMstDataManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/SocialFunction.pb.h"
#include "localserver/Guilds.h"
#include "localserver/Inventory.h"
#include "localserver/Stamina.h"
#include "localserver/Times.h"
#include "localserver/Titan.h"

// The guild's titans. They come one after another, and its members attack them while the player is away.
namespace game::localserver {
namespace {

// One point for each full 100 of damage, and 500 for the kill: 12,345 damage with a kill gives 123
// + 500 = 623.
int32_t PointsFor(int64_t damage, bool isKilled) {
    return static_cast<int32_t>(damage / 100) + (isKilled ? 500 : 0);
}

int32_t DamageOf(const Msg::PlayerData& player, int64_t vobId) {
    int64_t sum = 0;
    for (const Msg::GuildBossBattleLog& log : player.internal_guild_boss_log_list())
        if (log.vobid() == vobId) sum += log.damage();
    return static_cast<int32_t>(sum);
}

int32_t PointsOfPresentTitan(const Msg::PlayerData& player) {
    int64_t damage = 0;
    // Sums up before PointsFor rounds down: two attacks of 150 give 3 points together, not 1 each.
    for (const Msg::GuildBossBattleLog& log : player.internal_guild_boss_log_list()) damage += log.damage();
    return PointsFor(damage, player.guild_boss_info().kill_time() > 0);
}

// Writes down how the last titan's event ended, if the player has taken part in it.
void RecordTitanResult(Call& call) {
    Msg::PlayerData& player = call.player;
    auto& titan = *player.mutable_guild_boss_info();
    const TitanQuestData* row = QuestMstDataManager::Instance()->GetTitanData(titan.boss_id());
    int64_t own = 0;
    int32_t most = 0;
    for (const Msg::GuildBossBattleLog& log : player.internal_guild_boss_log_list()) {
        if (FindBot(log.vobid())) continue;  // all other attacks are the player's own
        own += log.damage();
        most = std::max(most, log.damage());
    }
    // Without damage of his own the player gets no new result, and an earlier one, with its reward
    // if still waiting, stays.
    if (!row || own == 0) return;
    auto& result = *player.mutable_internal_guild_boss_result();
    // This also wipes new_boss_point, the guild's points from earlier titans. AdvanceTitan reads
    // them before and sets them afterwards.
    result.Clear();
    result.set_boss_id(titan.boss_id());
    result.set_is_killed(titan.kill_time() > 0);
    result.set_boss_left_hp(std::max(row->MaxHp - titan.damage(), 0));
    result.set_max_damage(most);
    result.set_total_damage(static_cast<int32_t>(own));
    result.set_rank(1);
    // The player's own entry gets no vobid here; GetGuildBossReward recognizes it by the 0 and
    // fills it in.
    auto& self = *result.add_damage_data_list();
    self.set_name(player.personal_data().name());
    self.set_icon_data(player.personal_data().icon_data());
    self.set_damage(static_cast<int32_t>(own));
    for (const Msg::GuildMemberInfo& member : GuildMates(call)) {
        auto& entry = *result.add_damage_data_list();
        entry.set_vobid(member.vobid());
        entry.set_name(member.name());
        entry.set_icon_data(member.icon_data());
        entry.set_damage(DamageOf(player, member.vobid()));
        // The rank is 1 plus the number of members with more damage; equal damage doesn't count.
        // With 500 against 700, 500 and 300 the player is second.
        if (entry.damage() > own) result.set_rank(result.rank() + 1);
    }
    result.set_drop_level(row->DamageLevel);
    result.set_current_battle_point(PointsFor(own, result.is_killed()));
    // A value above 0 means that a reward waits.
    player.mutable_guild_boss_reward()->set_boss_reward_value(titan.boss_id());
}

// The members come every few hours. They leave the last blow to the player.
void LetMembersAttack(Call& call) {
    Msg::PlayerData& player = call.player;
    auto& titan = *player.mutable_guild_boss_info();
    const TitanQuestData* row = QuestMstDataManager::Instance()->GetTitanData(titan.boss_id());
    if (!row) return;
    struct Attack {
        int64_t time;
        const Msg::GuildMemberInfo* member;
        int32_t damage;
    };
    std::vector<Attack> attacks;
    // An attack does from hp / 150 to just under twice that. With 90,000 hp this is 600, plus a
    // multiple of 100 that stays below 600.
    const int32_t hp = row->MaxHp;
    int64_t place = 0;
    // Must outlive `attacks`, which points into it.
    const std::vector<Msg::GuildMemberInfo> members = GuildMates(call);
    for (const Msg::GuildMemberInfo& member : members) {
        ++place;
        // Each member has a rhythm of his own: the first comes every 123 minutes, the second every
        // 146.
        const int64_t pause = (100 + 23 * place) * Minute;
        // A later time than now was written while the device's clock was ahead.
        const int64_t joined = member.join_time() > call.now ? 0 : member.join_time();
        // The pause is taken off here because the loop below adds it again. So the second member
        // first attacks 14 minutes after the titan came or he joined, whichever is later.
        int64_t last = std::max(titan.start_time(), joined) + 7 * place * Minute - pause;
        // Goes on from the member's last logged attack, so that a repeated call doesn't add the
        // same attacks again.
        for (const Msg::GuildBossBattleLog& log : player.internal_guild_boss_log_list())
            if (log.vobid() == member.vobid()) last = std::max(last, log.log_time());
        // The damage looks random, but depends only on who attacks when.
        for (int64_t time = last + pause; time <= std::min(call.now, titan.end_time()); time += pause)
            attacks.push_back(
                {time, &member,
                 static_cast<int32_t>(hp / 150 + hp / 900 * (place * 7 + time / Minute) % (hp / 150))});
    }
    // The attacks were collected member by member, but the log and the titan's damage must grow in
    // order of time.
    std::ranges::sort(attacks, {}, &Attack::time);
    for (const auto& [time, member, damage] : attacks) {
        // Members stop at nine tenths of the hp: at 81,000 of 90,000. The first attack that would
        // pass this ends the round, and later, weaker ones are dropped too. Dividing first keeps
        // the product within int32_t.
        if (titan.damage() + damage > hp / 10 * 9) return;
        titan.set_damage(titan.damage() + damage);
        AddTitanLog(player, member->vobid(), member->name(), time, damage);
    }
}

// Posts once that a titan has escaped. This also ends the player's series of beaten titans.
void TellOfEscape(Msg::PlayerData& player, int64_t now) {
    const Msg::PlayerGuildBossInfo& titan = player.guild_boss_info();
    // The post carries the titan's end as its time, not the time of writing, so one from that time
    // or later is about this titan, and older ones are about its predecessors.
    const bool isTold = std::ranges::any_of(player.guild_post_list(), [&](const Msg::GuildPost& post) {
        return post.post_type() == Msg::GuildBossIsEscaped && post.post_time() >= titan.end_time();
    });
    if (titan.boss_id() < 1 || titan.kill_time() > 0 || titan.end_time() >= now || isTold) return;
    TellTitansEnd(player, Msg::GuildBossIsEscaped, titan.end_time());
    player.mutable_guild_profile()->set_private_guild_boss_killed(0);
}

// The titans come one after another, from the weakest to the strongest, and then again from the first.
void AdvanceTitan(Call& call) {
    Msg::PlayerData& player = call.player;
    // Calling this again and again does no harm: after the first time the log is empty, so no
    // further result is recorded.
    if (player.guild_data().guild_id() < 1) return LeaveTitan(call);
    const QuestMstDataManager& tables = *QuestMstDataManager::Instance();
    const auto count = static_cast<int64_t>(tables.TitanDataList.size());
    const int64_t active = tables.GigantConst.ActiveMinTime * Minute;
    const int64_t period = active + tables.GigantConst.RespawnMinTime * Minute;
    if (count == 0 || active <= 0) return;

    // The old titan's missing attacks must be in the log before its escape is told and its result
    // recorded, since both sum up the log.
    LetMembersAttack(call);
    TellOfEscape(player, call.now);
    // The number follows from the clock alone, so titans that came and went while the player was
    // away are passed over. If a period took 24 hours, number 20,000 would start 20,000 days after
    // 1970-01-01, and with 7 titans in the table it would be the one at index 20,000 % 7 = 1.
    const int64_t number = call.now / period, start = number * period;
    auto& titan = *player.mutable_guild_boss_info();
    // Also true for a titan that was over when the player left his guild, as LeaveTitan keeps its
    // start.
    if (titan.start_time() == start) return;
    // Must be read before RecordTitanResult clears the old total and before the log goes.
    const int32_t points = TitanPoints(player);
    RecordTitanResult(call);
    // Replaces the old total, which `points` already includes. It is set even when no new result
    // was recorded.
    player.mutable_internal_guild_boss_result()->set_new_boss_point(points);
    titan.Clear();
    player.clear_internal_guild_boss_log_list();
    titan.set_boss_id(tables.TitanDataList[static_cast<size_t>(number % count)].Id);
    titan.set_start_time(start);
    titan.set_end_time(start + active);
    AddGuildPost(player, Msg::GuildBossIsActived, start);
    // The new titan may have come hours ago, or may even be gone already, so its attacks and its
    // escape are made up for at once.
    LetMembersAttack(call);
    TellOfEscape(player, call.now);
}

Msg::ResultCode StartGuildBossBattle(Call& call, const Msg::StartGuildBossBattleReq& request,
                                     Msg::StartGuildBossBattleAns&) {
    const auto& titan = call.player.guild_boss_info();
    // The client names the titan it shows, which may have been replaced since.
    if (titan.boss_id() != request.boss_id() || titan.kill_time() > 0 || call.now > titan.end_time())
        return Msg::EventIsEnd;
    if (!CanFight(call.player, request.deck_id())) return Msg::InvalidBattleDeck;
    // Comes last, because it takes the stamina: a battle refused above costs nothing.
    return SpendTitanStamina(call.player, 1, call.now) ? Msg::Success : Msg::StaminaIsNotEnough;
}

Msg::ResultCode GetGuildBossBattleLog(Call& call, const Msg::GetGuildBossBattleLogReq& request,
                                      Msg::GetGuildBossBattleLogAns& answer) {
    // Without newer entries the client gets its own index back and asks from there again. With
    // entries 1 to 6 and index 4, it gets 4, 5 and 6, and 7 as the next index.
    answer.set_next_log_start_index(request.log_start_index());
    for (const Msg::GuildBossBattleLog& log : call.player.internal_guild_boss_log_list()) {
        if (log.log_id() < request.log_start_index()) continue;
        *answer.add_log_list() = log;
        answer.set_next_log_start_index(log.log_id() + 1);
    }
    return Msg::Success;
}

Msg::ResultCode GetGuildBossReward(Call& call, const Msg::GetGuildBossRewardReq&,
                                   Msg::GetGuildBossRewardAns& answer) {
    Msg::PlayerData& player = call.player;
    if (player.guild_boss_reward().boss_reward_value() < 1) return Msg::InvalidRequest;
    const Msg::GuildBossEventResult& result = player.internal_guild_boss_result();
    answer.set_boss_id(result.boss_id());
    answer.set_is_killed(result.is_killed());
    answer.set_boss_left_hp(result.boss_left_hp());
    answer.set_max_damage(result.max_damage());
    answer.set_total_damage(result.total_damage());
    answer.set_rank(result.rank());
    answer.set_drop_level(result.drop_level());
    answer.set_current_battle_point(result.current_battle_point());
    *answer.mutable_damage_data_list() = result.damage_data_list();
    // Changes only the copy in the answer; the stored result keeps the 0.
    for (auto& entry : *answer.mutable_damage_data_list())
        if (entry.vobid() == 0) entry.set_vobid(call.vobId);

    // At drop level 3 this makes 1,500 rice, as much iron, and 90 gems for a killed titan or 30
    // for one that escaped.
    const int32_t rice = 500 * result.drop_level(),
                  gems = (result.is_killed() ? 30 : 10) * result.drop_level();
    answer.set_added_rice(rice);
    answer.set_added_iron(rice);
    answer.set_added_gem(gems);
    Give(player, MakePackObj(Msg::PackObjType_Rice, 0, rice), call.now);
    Give(player, MakePackObj(Msg::PackObjType_Iron, 0, rice), call.now);
    Give(player, MakePackObj(Msg::PackObjType_Gem, 0, gems), call.now);
    // Keeps the reward from being paid twice. The result itself stays, as it also holds the
    // guild's points.
    player.mutable_guild_boss_reward()->set_boss_reward_value(0);
    return Msg::Success;
}

}  // namespace

void AddTitanLog(Msg::PlayerData& player, int64_t vobId, const std::string& name, int64_t now,
                 int32_t damage) {
    auto& logs = *player.mutable_internal_guild_boss_log_list();
    // Ids begin at 1 for each titan and rise by 1 in the order of the log, on which
    // GetGuildBossBattleLog relies for its next index.
    const int32_t last = logs.empty() ? 0 : logs[logs.size() - 1].log_id();
    Msg::GuildBossBattleLog& log = *logs.Add();
    log.set_log_id(last + 1);
    log.set_vobid(vobId);
    log.set_name(name);
    log.set_log_time(now);
    log.set_damage(damage);
}

void TellTitansEnd(Msg::PlayerData& player, Msg::PostType type, int64_t time) {
    // Sums up by id, as one member has many attacks in the log. Call this before the log is
    // cleared, or the post will list nobody.
    std::map<int64_t, Msg::GuildBossBattleResult::DamageData> members;
    for (const Msg::GuildBossBattleLog& log : player.internal_guild_boss_log_list()) {
        auto& member = members[log.vobid()];
        member.set_name(log.name());
        member.set_damage(member.damage() + log.damage());
    }
    Msg::GuildBossBattleResult result;
    for (const auto& [id, member] : members) *result.add_damage_data_list() = member;
    result.set_current_battle_point(PointsOfPresentTitan(player));
    result.set_new_boss_point(TitanPoints(player));
    AddGuildPost(player, type, time).set_s_param(result.SerializeAsString());
}

void LeaveTitan(Call& call) {
    Msg::PlayerData& player = call.player;
    auto& titan = *player.mutable_guild_boss_info();
    const int64_t start = titan.start_time();
    const bool isOver = titan.kill_time() > 0 || titan.end_time() < call.now;
    // Needs the titan, the log and the guild's members, so it comes before all clearing.
    if (isOver) RecordTitanResult(call);
    titan.Clear();
    if (isOver) titan.set_start_time(start);  // it won't come again, and pay again, in the next guild
    player.clear_internal_guild_boss_log_list();
    // These points belong to the guild he leaves; in the next one he starts from 0.
    player.mutable_internal_guild_boss_result()->clear_new_boss_point();
}

int32_t TitanPoints(const Msg::PlayerData& player) {
    // The total saved when the present titan came, plus what its log has brought so far.
    return player.internal_guild_boss_result().new_boss_point() + PointsOfPresentTitan(player);
}

void AddTitanHandlers(Handlers& handlers) {
    handlers.AddTimedUpdate(AdvanceTitan);
    handlers.Add(StartGuildBossBattle);
    handlers.Add(GetGuildBossBattleLog);
    handlers.Add(GetGuildBossReward);
}

}  // namespace game::localserver
