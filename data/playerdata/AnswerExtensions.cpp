/*
 * Turns the server's answers about arena, guilds and titans into lists, sums and colors that a
 * screen can show. The functions are static and keep no state; apart from the answer, they use the
 * hooks for a character's power and the player's characters for the trainers among the rewards.
 * The reward functions share two helpers, and the choice between them matters: Add writes an entry
 * even for zero, AddIfAny leaves it out.
 */
#include "data/playerdata/AnswerExtensions.h"

#include <algorithm>

#include "data/playerdata/CharaComponent.h"
#include "data/playerdata/PlayerDataHooks.h"
#include "data/protocol/schema/SocialFunction.pb.h"
#include "framework/util/ColorExtensions.h"

namespace game {
namespace {

using Msg::PackObjData;
using Rewards = std::vector<PackObjData>;

// One byte for each battle, the first in the lowest. A negative number is none.
std::vector<int32_t> UnpackTrophys(int64_t packed) {
    // 7700 is 30 * 256 + 20 and gives 20, then 30. A zero byte below a higher one that isn't zero
    // still makes an entry, while the loop ends as soon as only zeros are left.
    std::vector<int32_t> trophys;
    for (; packed > 0; packed >>= 8) trophys.push_back(packed & 0xff);
    return trophys;
}

// The id stays 0 for rewards that their type alone describes, such as rice or gems.
void Add(Rewards& rewards, Msg::PackObjType type, int32_t num, int32_t id = 0) {
    PackObjData& reward = rewards.emplace_back();
    reward.set_type(type);
    reward.set_id(id);
    reward.set_num(num);
}

void AddIfAny(Rewards& rewards, Msg::PackObjType type, int32_t num) {
    if (num > 0) Add(rewards, type, num);
}

}  // namespace

// --- The arena -------------------------------------------------------------------------------------------

int32_t GetPvppTargetAnsExtensions::PvpWonCount(const Msg::GetPvpTargetAns& answer) {
    // Counted from the unpacked list, so the count and the list can't disagree.
    return static_cast<int32_t>(PvpWonTrophys(answer).size());
}
std::vector<int32_t> GetPvppTargetAnsExtensions::PvpWonTrophys(const Msg::GetPvpTargetAns& answer) {
    return UnpackTrophys(answer.pvp_got_trophy());
}

int32_t EndPvpBattleExtension::PvpWonCount(const Msg::EndPvpBattleAns& answer) {
    return static_cast<int32_t>(PvpWonTrophys(answer).size());
}
std::vector<int32_t> EndPvpBattleExtension::PvpWonTrophys(const Msg::EndPvpBattleAns& answer) {
    return UnpackTrophys(answer.pvp_got_trophy());
}

int32_t PvpCharaDataExtensions::TotalPower(const Msg::PvpDeckData& team) {
    int32_t sum = 0;
    for (const auto* member :
         {&team.chara1(), &team.chara2(), &team.chara3(), &team.chara4(), &team.chara5()}) {
        // Protobuf returns a default message for a member that isn't set, so an empty place shows
        // up with a master_id of 0.
        if (member->master_id() <= 0) continue;
        // A temporary character that carries only what the answer tells about it. Attack, defence
        // and health are passed beside it, as the server sent them.
        CharaDataShadow chara;
        chara.Set(chara.CharaMstId, member->master_id());
        chara.Set(chara.Level, member->level());
        chara.Set(chara.GradeUpCount, member->grade_up_count());
        sum += PlayerDataHooks::Get().CalcPower(chara, member->atk(), member->def(), member->hp());
    }
    return sum;
}

// --- Guilds ----------------------------------------------------------------------------------------------

int32_t GuildInfoExtensions::Symbol(const Msg::GuildInfo& guild) {
    return GuildEmblem(guild.icon_data()).Symbol;
}
int32_t GuildInfoExtensions::Pattern(const Msg::GuildInfo& guild) {
    return GuildEmblem(guild.icon_data()).Pattern;
}

int32_t GuildInfoExtensions::GetRankPoint(const Msg::GuildInfo& guild, int32_t rankType) {
    switch (rankType) {
        case Msg::GuildRankType_ByPower:
            return guild.power();
        case Msg::GuildRankType_ByBossPoint:
            return guild.boss_point();
        // Every other type, including one unknown here, is ranked by trophies.
        default:
            return guild.trophy();
    }
}

// --- The guild's titan -----------------------------------------------------------------------------------

Rewards EndGuildBossBattleAnsExtensions::GetRewards(const Msg::EndGuildBossBattleAns& answer) {
    Rewards rewards;
    // With 80 added and 20 overflowed, the reward shows 100. GetOverflows reports the 20
    // separately, so adding up both lists would count them twice.
    AddIfAny(rewards, Msg::PackObjType_Rice, answer.added_rice() + answer.overflowed_rice());
    AddIfAny(rewards, Msg::PackObjType_Iron, answer.added_iron() + answer.overflowed_iron());
    AddIfAny(rewards, Msg::PackObjType_Gem, answer.added_gem());
    // An answer without an object has a num of 0 here, so no empty reward is appended.
    if (answer.added_obj().num() > 0) rewards.push_back(answer.added_obj());
    return rewards;
}

Rewards EndGuildBossBattleAnsExtensions::GetOverflows(const Msg::EndGuildBossBattleAns& answer) {
    Rewards overflows;
    // Add instead of AddIfAny keeps the positions fixed: rice is entry 0 and iron entry 1, even
    // when nothing overflowed.
    Add(overflows, Msg::PackObjType_Rice, answer.overflowed_rice());
    Add(overflows, Msg::PackObjType_Iron, answer.overflowed_iron());
    return overflows;
}

Rewards GetGuildBossRewardAnsExtensions::GetRewards(const Msg::GetGuildBossRewardAns& answer,
                                                    const CharaComponent& characters) {
    Rewards rewards;
    AddIfAny(rewards, Msg::PackObjType_Rice, answer.added_rice());
    AddIfAny(rewards, Msg::PackObjType_Iron, answer.added_iron());
    AddIfAny(rewards, Msg::PackObjType_Gem, answer.added_gem());
    // Rewards appear in the order of these lists. The pointers avoid copying them. The first entry
    // has to spell out std::pair, since the type of the others is deduced from it.
    for (const auto& [type, list] : {
             std::pair{Msg::PackObjType_Material, &answer.ascension_material_list()},
             {Msg::PackObjType_Material, &answer.equipment_material_list()},
             {Msg::PackObjType_Material, &answer.ingredient_material_list()},
             {Msg::PackObjType_GeneralItem, &answer.flask_list()},
             {Msg::PackObjType_GeneralItem, &answer.token_list()},
             {Msg::PackObjType_BattleItem, &answer.battle_item_list()},
         })
        for (const Msg::IdNumData& item : *list) Add(rewards, type, item.num(), item.id());
    // The trainers are the player's already, so their ids are those of his characters.
    for (const Msg::IdNumData& trainer : answer.trainer_list()) {
        // A trainer who isn't found among the characters still gives a reward, with an id of 0.
        const auto chara = characters.GetCharaDataById(trainer.id());
        Add(rewards, Msg::PackObjType_Character, trainer.num(), chara ? chara->CharaMstId : 0);
    }
    return rewards;
}

engine::Color GetGuildBossRewardAnsExtensions::GetStateColor(const Msg::GetGuildBossRewardAns& answer) {
    return ColorExtensions::ToColorFromHtmlString(answer.is_killed() ? "#ff3c3c" : "#e229fe");
}

// Builds the ranking by insertion, so it is sorted from the highest damage down at every step.
// Damages of 50, 80 and 50 come out as 80, 50, 50, and the two equal ones keep the order of the
// answer.
std::vector<TitanDamageList> GetGuildBossRewardAnsExtensions::GetDamageList(
    const Msg::GetGuildBossRewardAns& answer) {
    std::vector<TitanDamageList> ranking;
    for (const Msg::GuildBossEventDamageData& data : answer.damage_data_list()) {
        if (data.damage() <= 0) continue;
        // After all who have done as much damage.
        const auto place =
            std::ranges::upper_bound(ranking, data.damage(), std::greater(), &TitanDamageList::Damage);
        ranking.insert(place, {data.vobid(), data.name(), AvatarIconData(data.icon_data()), data.damage()});
    }
    // Ranks are given once all places are final, since a later insertion would shift them. Equal
    // damage doesn't share a rank: 80, 50, 50 get 1, 2, 3.
    for (int32_t rank = 0; TitanDamageList & line : ranking) line.Rank = ++rank;
    return ranking;
}

}  // namespace game
