/*
 * Counts what requests bring towards the player's achievements, and pays the rewards of their
 * tiers. UpdateAchievements, a follow-up to requests, first adds the request's results to the
 * player's profiles, then compares a counter for each achievement with the tiers in the master
 * data. Two numbers in the player's record link it to TakeAchievementReward: current_step is the
 * highest tier earned, reached_step the highest one paid. A reward can be taken while the first is
 * above the second.
 */
#include <algorithm>
#include <bit>

#include "data/masterdata/AchievementExMstDataManager.h"
#include "data/masterdata/QuestMstDataManager.h"
#include "data/playerdata/AchievementRecords.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "localserver/Handlers.h"
#include "localserver/Inventory.h"
#include "localserver/Lists.h"
#include "localserver/Town.h"

// What the player has achieved in all his time.
namespace game::localserver {
namespace {

using google::protobuf::Message;

// --- The player's records --------------------------------------------------------------------------------

void UpdateStatistics(Call& call, const Message& request, const Message& answer) {
    auto& resources = *call.player.mutable_resource_profile();
    auto& quests = *call.player.mutable_quest_profile();
    // The message's runtime type selects at most one branch; a message of another type changes no
    // counter.
    if (const auto* collected = dynamic_cast<const Msg::CollectResourceAns*>(&answer)) {
        const int32_t type = collected->resource_type(), num = collected->collected_num();
        if (type == Msg::Rice) resources.set_total_collected_rice(resources.total_collected_rice() + num);
        if (type == Msg::Iron) resources.set_total_collected_iron(resources.total_collected_iron() + num);
        if (type == Msg::Elixir)
            resources.set_total_collected_elixir(resources.total_collected_elixir() + num);
    } else if (const auto* made = dynamic_cast<const Msg::TakeBuildingTaskResultAns*>(&answer)) {
        // One answer type covers items, equipment and characters. The parts that an answer doesn't
        // hold read as 0 or as empty lists, so adding all three is right for each of them.
        resources.set_crafted_battle_item_num(resources.crafted_battle_item_num() +
                                              made->making_battle_item_result().num());
        resources.set_crafted_equipment_num(resources.crafted_equipment_num() +
                                            made->making_equip_result_list_size());
        resources.set_trained_chara_num(resources.trained_chara_num() +
                                        made->making_chara_result_list_size());
    } else if (const auto* grown = dynamic_cast<const Msg::LevelUpCharaAns*>(&answer)) {
        // A record, not a sum: reaching level 12 after another character has reached 15 leaves it
        // at 15.
        quests.set_max_chara_level_up_level(std::max(quests.max_chara_level_up_level(), grown->level()));
    } else if (dynamic_cast<const Msg::GradeUpCharaReq*>(&request)) {
        quests.set_total_grade_up_count(quests.total_grade_up_count() + 1);
    }
}

// Each star is one bit of the area's value, so the set bits are counted: a value of 5 (binary 101)
// means two stars. An area without an entry has none.
int32_t Stars(const Msg::PlayerData& player, int32_t areaId) {
    const auto* area = FindArea(player.quest_achieved_list(), areaId);
    return area ? std::popcount(static_cast<uint64_t>(area->value())) : 0;
}

// The player's records in the client's form: AchievementRecords, which counts them, is shared with the
// client.
struct Records {
    explicit Records(const Msg::PlayerData& player) : playerLevel(player.base_data().level()) {
        academy.CopyFrom(player.academy());
        resources.CopyFrom(player.resource_profile());
        quests.CopyFrom(player.quest_profile());
        pvp.CopyFrom(player.pvp_profile());
        guild.CopyFrom(player.guild_profile());
    }
    std::optional<int64_t> Count(Msg::AchievementType type) const {
        return AchievementRecords{playerLevel, academy, resources, quests, pvp, guild}.Count(type);
    }

    int32_t playerLevel;
    PlayerAcademyDataShadow academy;
    ResourceProfileShadow resources;
    QuestProfileShadow quests;
    PvpProfileShadow pvp;
    GuildProfileShadow guild;
};

// The player's count for an achievement's type. Types that the tables don't use may give 0.
int64_t CounterOf(const Msg::PlayerData& player, const Records& records, Msg::AchievementType type) {
    // The star types must stay consecutive and at the end of the enumeration, because the area is
    // computed from the distance: FirstArea + 2 is area 3. Any type above FirstArea is taken for
    // an area and never reaches the switch.
    constexpr int32_t FirstArea = Msg::AchievementType_GetTotalStarNumOnArea1;
    if (type >= FirstArea) return Stars(player, type - FirstArea + 1);
    if (type >= Msg::AchievementType_SkyPortLevelUpTo && type <= Msg::AchievementType_AcademyLevelUpTo)
        return HighestLevel(player, type);
    const int32_t cleared = player.quest().quest_id_ex();
    switch (type) {
        // A quest's id is its area times 100 plus its number. After quest 305 the area is 3; if
        // the table has a quest 306, area 3 is still unfinished and the count is 2, otherwise it
        // is 3.
        case Msg::AchievementType_ClearedAreaUpTo: {
            const int32_t area = cleared / 100;
            return QuestMstDataManager::Instance()->GetNormalQuestMst(area, cleared + 1) ? area - 1 : area;
        }
        // The comparison gives 1 or 0, which is then compared with a tier's value like any other
        // count.
        case Msg::AchievementType_Season1Finished:
            return cleared >= QuestMstDataManager::Instance()->NormalModeLastQuestId;
        case Msg::AchievementType_TotalCollectedQuestStartNumUpTo: {
            int64_t stars = 0;
            for (const auto& area : player.quest_achieved_list()) stars += Stars(player, area.area_id());
            return stars;
        }
        default:
            return records.Count(type).value_or(0);
    }
}

// --- The tiers -------------------------------------------------------------------------------------------

Msg::AchievementData* Find(Msg::PlayerData& player, Msg::AchievementType type) {
    auto& list = *player.mutable_achievement_list();
    const auto found = std::ranges::find(list, static_cast<int32_t>(type), [](const auto& entry) {
        return static_cast<int32_t>(entry.type());
    });
    return found == list.end() ? nullptr : &*found;
}

// Adds an entry if the type has none, while Find returns null. Use Find for mere questions, or the
// saved list fills with empty entries.
Msg::AchievementData& Of(Msg::PlayerData& player, Msg::AchievementType type) {
    return FindOrAdd(*player.mutable_achievement_list(), &Msg::AchievementData::type,
                     &Msg::AchievementData::set_type, type);
}

void UpdateAchievements(Call& call, const Message& request, const Message& answer) {
    UpdateStatistics(call, request, answer);
    // Must come after UpdateStatistics, so that the counts include what this very request has
    // brought.
    const Records records(call.player);
    for (const auto& [type, tiers] : AchievementExMstDataManager::Instance()->AchievememtInfoListSet()) {
        const int64_t counter = CounterOf(call.player, records, type);
        // The highest step among the tiers that the counter reaches, whatever their order. With
        // values 10, 50 and 100 for steps 1, 2 and 3, a counter of 60 gives step 2. 0 means that
        // no tier is reached.
        int32_t step = 0;
        for (const auto* tier : tiers)
            if (counter >= tier->Value) step = std::max(step, tier->Step);
        const Msg::AchievementData* known = Find(call.player, type);
        // The step is only ever raised. If a counter falls, or a table's values change, the player
        // keeps the tiers he has earned.
        if (step > 0 && (!known || known->current_step() < step))
            Of(call.player, type).set_current_step(step);
    }
}

Msg::ResultCode TakeAchievementReward(Call& call, const Msg::TakeAchievementRewardReq& request,
                                      Msg::TakeAchievementRewardAns&) {
    Msg::AchievementData* achieved = Find(call.player, request.type());
    if (!achieved || achieved->current_step() <= achieved->reached_step()) return Msg::InvalidRequest;
    for (const auto& [type, tiers] : AchievementExMstDataManager::Instance()->AchievememtInfoListSet()) {
        if (type != request.type()) continue;
        // Pays one tier for each request, the first in the table's order above reached_step, so
        // the tiers must be listed by ascending step or some would be skipped. With current_step 3
        // and reached_step 1, two requests pay steps 2 and 3, and a third is refused.
        const auto next = std::ranges::find_if(
            tiers, [&](const auto* tier) { return tier->Step > achieved->reached_step(); });
        if (next == tiers.end()) return Msg::InvalidRequest;
        // Marks the tier as paid; without this the check at the top would let the same reward be
        // taken again.
        achieved->set_reached_step((*next)->Step);
        for (const PackObj& reward : (*next)->RewardList) Give(call.player, reward, call.now);
        return Msg::Success;
    }
    return Msg::InvalidRequest;
}

// The client has shown what this achievement teaches, and won't show it again.
Msg::ResultCode SetAchievementTutorial(Call& call, const Msg::SetAchievementTutorialReq& request,
                                       Msg::SetAchievementTutorialAns&) {
    // Of, not Find: the lesson may be shown before the first tier is earned. A new entry has both
    // steps at 0, so it gives no claim to a reward.
    Of(call.player, request.type()).set_tutorial_done(1);
    return Msg::Success;
}

}  // namespace

void AddAchievementHandlers(Handlers& handlers) {
    handlers.Add(SetAchievementTutorial);
    handlers.Add(TakeAchievementReward);
    // A follow-up rather than a handler of one message, since counters such as stars, cleared
    // quests and building levels change through requests that are handled elsewhere.
    handlers.AddFollowUp(UpdateAchievements);
}

}  // namespace game::localserver
