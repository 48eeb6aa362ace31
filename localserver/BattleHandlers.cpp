/*
 * Handles the requests that start, continue, end or skip a quest, and the request that ends a
 * fight against the guild's titan. A quest's reward is drawn when it starts and kept, serialized,
 * in the player's data. Continuing and ending both check the request against that stored drop, and
 * ending removes it, so that one start pays out once at most. A won battle then passes the drop to
 * GiveDrop and moves the player's progress on. Skipping has no battle: it draws and pays at once.
 * The titan's handler stores nothing between requests except the titan's own state.
 */
#include <algorithm>
#include <optional>

#include "data/masterdata/DungeonMstDataManager.h"
#include "data/masterdata/ItemMstDataManager.h"
#include "data/masterdata/PlayerMstDataManager.h"
#include "data/masterdata/QuestMstDataManager.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "data/protocol/schema/SocialFunction.pb.h"
#include "localserver/Battles.h"
#include "localserver/Chance.h"
#include "localserver/Handlers.h"
#include "localserver/Lists.h"
#include "localserver/Stamina.h"
#include "localserver/Times.h"
#include "localserver/Titan.h"

// Quests and dungeons, and fights against titans: what they cost, and what they bring.
namespace game::localserver {
namespace {

// The ids of an event's quests have one more digit, for the difficulty.
const NormalQuestMst* FindQuest(Msg::QuestType type, int32_t id) {
    if (type == Msg::QuestType_NormalQuest)
        return QuestMstDataManager::Instance()->GetNormalQuestMst(id / 100, id);
    // For a daily dungeon, 1203 belongs to area 12. For an event, the same area's id would be
    // 12034, so that two more digits than the area's stage number needs to be cut: 12034 / 1000 =
    // 12.
    const int32_t areaId = type == Msg::QuestType_EventDungeon ? id / 1000 : id / 100;
    const DungeonAreaMst* area = DungeonMstDataManager::Instance()->GetDungeonAreaMst(areaId, type);
    if (!area) return nullptr;
    // The difficulty isn't derived from the id. The quests of all difficulties are searched
    // instead, and an id that is in none of them gives nullptr.
    for (const auto& [difficulty, quests] : area->QuestsMap)
        for (const DungeonQuestMst* quest : quests)
            if (quest->Id == id) return quest;
    return nullptr;
}

// The list's entry for an area. It is added if there is none yet.
template <class Entry>
Entry& AreaOf(google::protobuf::RepeatedPtrField<Entry>& list, int32_t areaId) {
    return FindOrAdd(list, &Entry::area_id, &Entry::set_area_id, areaId);
}

// A battle in a dungeon can still be ended this long after the dungeon has closed.
constexpr int64_t TimeToFinish = 30 * Minute;

// Tells whether the dungeon is open to the player now. The start belongs to the time and the end
// doesn't; `longer` moves only the end. A dungeon that isn't in the player's list counts as
// closed, and quests that are neither daily nor event dungeons are open at any time.
bool IsOpen(const Call& call, const NormalQuestMst& quest, Msg::QuestType type, int64_t longer = 0) {
    const auto isNow = [&](const auto* dungeon) {
        return dungeon && dungeon->start_time() <= call.now && call.now < dungeon->end_time() + longer;
    };
    if (type == Msg::QuestType_DailyDungeon)
        return isNow(FindArea(call.player.daily_dungeon_list(), quest.AreaId));
    if (type == Msg::QuestType_EventDungeon)
        return isNow(FindArea(call.player.event_dungeon_list(), quest.AreaId));
    return true;
}

// --- What a quest brings ---------------------------------------------------------------------------------

void AddMaterial(Msg::QuestDrop& drop, int32_t id, int32_t num) {
    const MaterialMstData* material = ItemMstDataManager::Instance()->GetMaterialMstById(id);
    // An id without a row in the tables brings nothing, and the rest of the drop stays as it is.
    if (!material) return;
    auto& list = *(material->Type == 1   ? drop.mutable_ingredient_material_list()
                   : material->Type == 2 ? drop.mutable_ascension_material_list()
                                         : drop.mutable_equipment_material_list());
    // A material that is drawn twice stays one entry with the sum as its number. A new entry
    // starts with the number 0, so the same addition serves both cases.
    const auto known = std::ranges::find(list, id, &Msg::IdNumData::id);
    Msg::IdNumData& some = known == list.end() ? *list.Add() : *known;
    some.set_id(id);
    some.set_num(some.num() + num);
}

// The drop is drawn when the battle starts, so that the battle can hide it among its enemies. Its value grows
// with the quest's experience, as the player's expenses do.
Msg::QuestDrop DrawDrop(const NormalQuestMst& quest, Msg::QuestType type, int64_t now) {
    Msg::QuestDrop drop;
    drop.set_quest_type(type);
    drop.set_quest_id(quest.Id);
    // GoOnInDungeon compares this time with the dungeon's start, to see whether the dungeon has
    // begun anew during the battle.
    drop.set_start_time(now);
    drop.set_exp(quest.Exp);
    // With an experience of 250, the rice is drawn from 1250 to 1750 and the iron from 1000 to
    // 1500. The recruits get 250 / 100 = 2 on top of their random part; below 100 experience they
    // get nothing on top.
    drop.set_rice(RandomFromTo(5 * quest.Exp, 7 * quest.Exp));
    drop.set_iron(RandomFromTo(4 * quest.Exp, 6 * quest.Exp));
    drop.set_recruit(RandomFromTo(1, 3) + quest.Exp / 100);
    // The cast relies on the type and the quest belonging together: FindQuest takes quests of the
    // other types from a dungeon's area, where they are DungeonQuestMst. A type that doesn't match
    // the quest would make the cast invalid.
    const auto* dungeon =
        type == Msg::QuestType_NormalQuest ? nullptr : static_cast<const DungeonQuestMst*>(&quest);
    const std::vector<int32_t> materials =
        dungeon ? DungeonMstDataManager::GetQuestDropMaterialList(*dungeon)
                : QuestMstDataManager::Instance()->GetQuestDropMaterialList(quest.Id);
    // At most the first two materials of the list are used, and fewer if it is shorter.
    for (size_t i = 0; i < std::min<size_t>(materials.size(), 2); ++i)
        AddMaterial(drop, materials[i], RandomFromTo(1, 2));
    if (!dungeon) return drop;
    const auto add = [](const PackObj& item, auto& list) {
        Msg::IdNumData& some = *list.Add();
        some.set_id(item.Id);
        some.set_num(item.Num);
    };
    // These items are fixed by the table, not drawn. Gems and elixir are summed, so several
    // entries of them add up, and materials join those drawn above. The other three kinds are
    // listed entry by entry, even if an id occurs twice. An item of a further type is passed over.
    for (const PackObj& item : dungeon->items) {
        if (item.Type == Msg::PackObjType_Gem) drop.set_gem(drop.gem() + item.Num);
        if (item.Type == Msg::PackObjType_Elixir) drop.set_elixir(drop.elixir() + item.Num);
        if (item.Type == Msg::PackObjType_Material) AddMaterial(drop, item.Id, item.Num);
        if (item.Type == Msg::PackObjType_Character) add(item, *drop.mutable_chara_list());
        if (item.Type == Msg::PackObjType_GeneralItem) add(item, *drop.mutable_general_item_list());
        if (item.Type == Msg::PackObjType_BattleItem) add(item, *drop.mutable_battle_item_list());
    }
    return drop;
}

// Pays a drop out to the player and writes into the answer what he got. Rice, iron, recruits and
// elixir go through StoreWhatFits, so the answer can show less than was drawn.
template <class Answer>
void GiveDrop(Call& call, const Msg::QuestDrop& drop, Answer& answer) {
    Msg::PlayerData& player = call.player;
    // This is a reference, not a copy: the flags below must see the stock as it is after each
    // amount has been stored.
    const auto& stock = player.resource();
    answer.set_added_rice(StoreWhatFits(call.player, Msg::PackObjType_Rice, drop.rice()));
    answer.set_is_rice_full(stock.rice() >= stock.rice_max());
    answer.set_added_iron(StoreWhatFits(call.player, Msg::PackObjType_Iron, drop.iron()));
    answer.set_is_iron_full(stock.iron() >= stock.iron_max());
    answer.set_added_recruit(StoreWhatFits(call.player, Msg::PackObjType_Recruit, drop.recruit()));
    answer.set_is_recruit_full(stock.recruit() >= stock.recruit_max());
    auto& records = *player.mutable_resource_profile();
    // Counts the recruits that were stored, not those that were drawn.
    records.set_total_collected_recruit(records.total_collected_recruit() + answer.added_recruit());
    // The boost is a percentage and is rounded down: 55 experience with a boost of 10 gives 55 +
    // 550 / 100 = 60.
    const int32_t exp = drop.exp() + drop.exp() * BoostOf(player, Msg::BoostItemType_Xp, call.now) / 100;
    GiveExperience(player, exp, call.now);
    answer.set_added_exp(exp);
    // Must be read after GiveExperience, which may have raised the level.
    answer.set_player_new_level(player.base_data().level());

    const auto give = [&](const auto& from, auto& to, Msg::PackObjType type) {
        for (const Msg::IdNumData& some : from)
            Give(player, MakePackObj(type, some.id(), some.num()), call.now);
        to.CopyFrom(from);
    };
    give(drop.ingredient_material_list(), *answer.mutable_added_ingredient_material_list(),
         Msg::PackObjType_Material);
    give(drop.ascension_material_list(), *answer.mutable_added_ascension_material_list(),
         Msg::PackObjType_Material);
    give(drop.equipment_material_list(), *answer.mutable_added_equipment_material_list(),
         Msg::PackObjType_Material);
    // Answers of different types come here. Those without a field for gems skip this block at
    // compile time, and the drop's gems, elixir, items and characters are then not given either.
    if constexpr (requires { answer.added_gem(); }) {
        Give(player, MakePackObj(Msg::PackObjType_Gem, 0, drop.gem()), call.now);
        answer.set_added_gem(drop.gem());
        answer.set_added_elixir(StoreWhatFits(call.player, Msg::PackObjType_Elixir, drop.elixir()));
        answer.set_is_elixir_full(stock.elixir() >= stock.elixir_max());
        give(drop.general_item_list(), *answer.mutable_added_general_item_list(),
             Msg::PackObjType_GeneralItem);
        give(drop.battle_item_list(), *answer.mutable_added_battle_item_list(), Msg::PackObjType_BattleItem);
        // Characters are given one at a time, because the answer needs the id of each. The id is
        // read from the end of the player's list right after the character was given, so this
        // depends on Give appending it there.
        for (const Msg::IdNumData& some : drop.chara_list())
            for (int32_t i = 0; i < some.num(); ++i) {
                Give(player, MakePackObj(Msg::PackObjType_Character, some.id(), 1), call.now);
                answer.add_added_chara_id_list(player.chara_data_list().rbegin()->id());
            }
    }
}

// --- How far the player has come -------------------------------------------------------------------------

int32_t QuestAfter(const NormalQuestMst& quest) {
    const QuestMstDataManager& quests = *QuestMstDataManager::Instance();
    // The next quest is the one with the next id in the same area, or else the first of the next
    // area. After 310 comes 311 if it exists, otherwise the first quest of area 4. If there is
    // neither, the quest itself is returned, and the player stays at it.
    if (quests.GetNormalQuestMst(quest.AreaId, quest.Id + 1)) return quest.Id + 1;
    const NormalAreaMst* next = quests.GetNormalAreaMst(quest.AreaId + 1);
    return next && !next->QuestList.empty() ? next->QuestList.front()->Id : quest.Id;
}

// Records a won normal quest. The stars are those reached in this battle; stars from earlier ones
// are kept.
void MarkQuestCleared(Msg::PlayerData& player, const NormalQuestMst& quest, const bool (&stars)[3],
                      int64_t now) {
    auto& progress = *player.mutable_quest();
    progress.set_last_cleared_quest_id(quest.Id);
    progress.set_last_cleared_quest_time(now);
    // The last cleared quest can be an old one that was played again, but this id only grows.
    // QuickFinishQuestBattle uses it to tell which quests may be skipped.
    progress.set_quest_id_ex(std::max(progress.quest_id_ex(), quest.Id));
    // Only a win at the foremost quest opens the next one. Playing an earlier quest again leaves
    // the player where he is.
    if (progress.current_quest_id() == quest.Id) progress.set_current_quest_id(QuestAfter(quest));

    auto& area = AreaOf(*player.mutable_quest_achieved_list(), quest.AreaId);
    auto value = static_cast<uint64_t>(area.value());
    // Each quest has three bits in its area's value. Quest 305 is the fifth of its area, so its
    // stars are bits 12, 13 and 14. A quest's number within the area must lie between 1 and 21,
    // because 64 bits hold three stars for no more than 21 quests.
    for (int i = 0; i < 3; ++i)
        if (stars[i]) value |= uint64_t{1} << (3 * (quest.Id % 100 - 1) + i);
    area.set_value(static_cast<int64_t>(value));
}

// If the dungeon has begun anew since the battle's start, no stage is marked as cleared: the new ones are
// still to be played.
void GoOnInDungeon(Msg::PlayerData& player, const DungeonQuestMst& quest, const Msg::QuestDrop& drop) {
    const int32_t area = quest.AreaId;
    if (quest.QuestType == Msg::QuestType_DailyDungeon) {
        // The pointer is used without a check because EndQuestBattleEx has called IsOpen before,
        // which fails if the player has no entry for this area.
        const Msg::DailyDungeon& dungeon = *FindArea(player.daily_dungeon_list(), area);
        if (drop.start_time() < dungeon.start_time()) return;
        auto& record = AreaOf(*player.mutable_daily_dungeon_record_list(), area);
        // Playing an earlier stage again doesn't lower the record.
        record.set_quest_id(std::max(record.quest_id(), quest.Id));
        record.set_date_key(dungeon.date_key());
        return;
    }
    const Msg::EventDungeon& dungeon = *FindArea(player.event_dungeon_list(), area);
    if (drop.start_time() >= dungeon.start_time()) {
        // Every difficulty of an event has its own record. Area 12 with difficulty 2 has the key
        // 122, which is unique as long as a difficulty has one digit.
        const int32_t key = area * 10 + static_cast<int32_t>(quest.Difficulty);
        Msg::EventDungeonRecord& record = FindOrAdd(*player.mutable_event_dungeon_record_list(),
                                                    &Msg::EventDungeonRecord::area_difficulty_key,
                                                    &Msg::EventDungeonRecord::set_area_difficulty_key, key);
        record.set_event_key(dungeon.event_key());
        record.set_quest_id(std::max(record.quest_id(), quest.Id));
    }
    // The points go to the whole area, whatever the difficulty, and they count even if the dungeon
    // has begun anew and no stage was marked above.
    auto& total = AreaOf(*player.mutable_event_dungeon_area_record_list(), area);
    total.set_event_key(dungeon.event_key());
    total.set_point(total.point() + drop.event_dungeon_getting_point());
}

// --- Quests and dungeons ---------------------------------------------------------------------------------

Msg::ResultCode StartQuestBattleEx(Call& call, const Msg::StartQuestBattleExReq& request,
                                   Msg::StartQuestBattleExAns& answer) {
    const NormalQuestMst* quest = FindQuest(request.quest_type(), request.quest_id());
    if (!quest) return Msg::QuestIsNotExist;
    // Quests up to and including the current one can be played. Dungeons have no such order here;
    // they only have to be open.
    if (request.quest_type() == Msg::QuestType_NormalQuest &&
        quest->Id > call.player.quest().current_quest_id())
        return Msg::QuestIsNotOpened;
    if (!IsOpen(call, *quest, request.quest_type())) return Msg::ThisDungeonIsNotOpenedOrClosed;
    // Stamina is spent after all the other checks, so that a refused request costs nothing.
    if (!SpendQuestStamina(call.player, quest->Stamina, call.now)) return Msg::StaminaIsNotEnough;
    *answer.mutable_quest_drop() = DrawDrop(*quest, request.quest_type(), call.now);
    // The score depends on the characters in the chosen deck. It is worked out now and kept with
    // the drop, so changing the deck during the battle doesn't alter it.
    if (request.quest_type() != Msg::QuestType_NormalQuest) {
        std::vector<int32_t> party;
        for (const Msg::CharaData* chara : CharasIn(call.player, request.deck_id()))
            party.push_back(chara->chara_mst_id());
        answer.mutable_quest_drop()->set_event_dungeon_getting_point(
            static_cast<const DungeonQuestMst&>(*quest).ScoreOf(party));
    }
    // Must come after the points are set, or they would be missing when the battle ends. There is
    // room for one battle: starting another one replaces the drop of the one before.
    call.player.mutable_internal_quest_data()->set_challenging_quest_drop(
        answer.quest_drop().SerializeAsString());
    return Msg::Success;
}

// What was drawn at the start; none when the player isn't in that battle.
std::optional<Msg::QuestDrop> ChallengedDrop(const Msg::PlayerData& player, Msg::QuestType type,
                                             int32_t questId) {
    Msg::QuestDrop drop;
    const bool isRead = drop.ParseFromString(player.internal_quest_data().challenging_quest_drop());
    // A cleared field can still be parsed, but into an empty message, so success in parsing isn't
    // enough. The id and the type must match those of the request as well.
    if (!isRead || drop.quest_id() != questId || drop.quest_type() != type) return {};
    return drop;
}

// Ends a battle, won or lost. The reward comes from the stored drop, not from the request, which
// only says how the battle went.
Msg::ResultCode EndQuestBattleEx(Call& call, const Msg::EndQuestBattleExReq& request,
                                 Msg::EndQuestBattleExAns& answer) {
    Msg::PlayerData& player = call.player;
    const NormalQuestMst* quest = FindQuest(request.quest_type(), request.quest_id());
    if (!quest) return Msg::QuestIsNotExist;
    const auto drop = ChallengedDrop(player, request.quest_type(), request.quest_id());
    if (!drop) return Msg::YouAreNotInQuestBattle;
    // A battle that ends too late is refused before the drop is cleared, and nothing is counted
    // for it.
    if (!IsOpen(call, *quest, request.quest_type(), TimeToFinish)) return Msg::ThisDungeonIsNotOpenedOrClosed;
    // Cleared before anything is given, and for lost battles too, so that the same request sent
    // again finds no battle. `drop` is a parsed copy and stays usable.
    player.mutable_internal_quest_data()->clear_challenging_quest_drop();
    RecordBattle(player, request);
    auto& records = *player.mutable_quest_profile();
    // Enemies killed in a lost battle count too. All that follows the next line is for winners
    // only.
    records.set_total_killed_enemy_num(records.total_killed_enemy_num() + request.killed_enemy_num());
    if (!request.is_won()) return Msg::Success;

    records.set_total_quest_win(records.total_quest_win() + 1);
    GiveDrop(call, *drop, answer);
    answer.set_added_event_dungeon_point(drop->event_dungeon_getting_point());
    if (request.quest_type() == Msg::QuestType_NormalQuest) {
        MarkQuestCleared(
            player, *quest,
            {request.condition1_achieved(), request.condition2_achieved(), request.condition3_achieved()},
            call.now);
    } else {
        GoOnInDungeon(player, static_cast<const DungeonQuestMst&>(*quest), *drop);
    }
    return Msg::Success;
}

// Lets the player go on in a battle for gems. The stored drop isn't touched, so the reward stays
// the same and he can continue more than once, paying each time.
Msg::ResultCode ContinueQuestBattleEx(Call& call, const Msg::ContinueQuestBattleExReq& request,
                                      Msg::ContinueQuestBattleExAns&) {
    if (!ChallengedDrop(call.player, request.quest_type(), request.quest_id()))
        return Msg::YouAreNotInQuestBattle;
    const int32_t price = GameRules().ContinueGem;
    return Take(call.player, MakePackObj(Msg::PackObjType_Gem, 0, price)) ? Msg::Success
                                                                          : Msg::GemIsNotEnough;
}

// Add puts `more` into `things`. Things with the same id become one entry.
using Things = google::protobuf::RepeatedPtrField<Msg::IdNumData>;
void Add(Things& things, const Things& more) {
    for (const Msg::IdNumData& some : more) {
        // Joining 2 of id 5 with 1 of id 5 and 2 of id 8 gives 3 of id 5 and 2 of id 8.
        const auto same = std::ranges::find(things, some.id(), &Msg::IdNumData::id);
        if (same == things.end()) {
            *things.Add() = some;
        } else {
            same->set_num(same->num() + some.num());
        }
    }
}

// Finishes a quest for tickets, without a battle. The player must have won it before.
Msg::ResultCode QuickFinishQuestBattle(Call& call, const Msg::QuickFinishQuestBattleReq& request,
                                       Msg::QuickFinishQuestBattleAns& answer) {
    constexpr int32_t SkipTicket = 4, Most = 100;
    const NormalQuestMst* quest = FindQuest(Msg::QuestType_NormalQuest, request.quest_id());
    if (!quest) return Msg::QuestIsNotExist;
    // Checked before anything is calculated or taken: a count of zero or less must not reach the
    // price, and the upper limit bounds both the stamina and the number of draws below.
    if (request.count() < 1 || request.count() > Most) return Msg::InvalidRequest;
    if (quest->Id > call.player.quest().quest_id_ex()) return Msg::QuestIsNotOpened;
    if (!Take(call.player, MakePackObj(Msg::PackObjType_GeneralItem, SkipTicket, request.count())))
        return Msg::ItemIsNotEnough;
    if (!SpendQuestStamina(call.player, quest->Stamina * request.count(), call.now))
        return Msg::StaminaIsNotEnough;
    // The first draw is the one the others are added to, which is why the loop starts at 1: a
    // count of 3 means three draws in all.
    Msg::QuestDrop all = DrawDrop(*quest, Msg::QuestType_NormalQuest, call.now);
    for (int32_t i = 1; i < request.count(); ++i) {
        const Msg::QuestDrop more = DrawDrop(*quest, Msg::QuestType_NormalQuest, call.now);
        // Adding up first means that GiveDrop rounds the boost once. Three times 55 experience
        // with a boost of 10 gives 165 + 16 = 181, while three separate drops of 60 would give
        // 180. Only the fields that DrawDrop fills for normal quests have to be added.
        all.set_exp(all.exp() + more.exp());
        all.set_rice(all.rice() + more.rice());
        all.set_iron(all.iron() + more.iron());
        all.set_recruit(all.recruit() + more.recruit());
        Add(*all.mutable_ingredient_material_list(), more.ingredient_material_list());
        Add(*all.mutable_ascension_material_list(), more.ascension_material_list());
        Add(*all.mutable_equipment_material_list(), more.equipment_material_list());
    }
    // Neither stars nor progress change here, since MarkQuestCleared isn't called.
    GiveDrop(call, all, answer);
    return Msg::Success;
}

// --- The guild's titan ---

void CountKilledTitan(Msg::PlayerData& player, const TitanQuestData& titan) {
    auto& records = *player.mutable_guild_profile();
    records.set_guild_boss_total_killed(records.guild_boss_total_killed() + 1);
    // Only a higher level replaces the record. Among titans of the same level, the first one
    // killed stays the top one.
    if (titan.Level > records.guild_boss_killed_max_level()) {
        records.set_guild_boss_killed_max_level(titan.Level);
        records.set_guild_boss_killed_top(titan.Id);
    }
    records.set_private_guild_boss_killed(records.private_guild_boss_killed() + 1);
    records.set_guild_boss_max_killed_in_a_row(
        std::max(records.guild_boss_max_killed_in_a_row(), records.private_guild_boss_killed()));
}

// Adds the player's damage to the titan, notes its death if this was the last blow, and pays for
// the attack. Only the titan that is present now can be hit.
Msg::ResultCode EndGuildBossBattle(Call& call, const Msg::EndGuildBossBattleReq& request,
                                   Msg::EndGuildBossBattleAns& answer) {
    constexpr int32_t BaseReward = 100, DamageForReward = 100, Gems = 10;

    Msg::PlayerData& player = call.player;
    auto& titan = *player.mutable_guild_boss_info();
    const TitanQuestData* row = QuestMstDataManager::Instance()->GetTitanData(request.boss_id());
    if (!row || titan.boss_id() != request.boss_id()) return Msg::QuestIsNotExist;
    RecordBattle(player, request);

    // Both must be read before the damage is added, because they describe the titan as it was
    // before this attack.
    const bool wasKilled = titan.kill_time() > 0, isFirst = titan.damage() == 0;
    // Damage counts only up to what the titan has left. With 1000 in all and 900 already done, a
    // request of 250 counts as 100. The inner max keeps the upper limit from falling below 0,
    // which std::clamp doesn't allow.
    const int32_t damage = std::clamp(request.damage(), 0, std::max(row->MaxHp - titan.damage(), 0));
    titan.set_damage(titan.damage() + damage);
    AddTitanLog(player, call.vobId, player.personal_data().name(), call.now, damage);
    const bool isKilled = titan.damage() >= row->MaxHp;
    // The death is recorded and announced once. Later attacks find wasKilled set.
    if (isKilled && !wasKilled) {
        titan.set_kill_time(call.now);
        TellTitansEnd(player, Msg::GuildBossIsKilled, call.now);
        CountKilledTitan(player, *row);
    }
    // The first case that fits wins, so the order matters. A titan killed by its very first blow
    // gives LastAttack, not FirstAttack, and a blow after the titan's end time gives BossEscaped.
    answer.set_drop_type(wasKilled                     ? Msg::BossKilled
                         : call.now > titan.end_time() ? Msg::BossEscaped
                         : isKilled                    ? Msg::LastAttack
                         : isFirst                     ? Msg::FirstAttack
                                                       : Msg::Attack);
    auto& records = *player.mutable_guild_profile();
    records.set_guild_boss_max_damage(std::max(records.guild_boss_max_damage(), damage));

    // Rice and iron each get this amount. A damage of 250 gives 100 + 250 / 100 = 102, and an
    // attack without damage still gives 100.
    const int32_t reward = BaseReward + damage / DamageForReward;
    answer.set_added_rice(StoreWhatFits(call.player, Msg::PackObjType_Rice, reward));
    // If 60 of 102 fit, 42 are reported as overflowed. Full means here that something was left
    // over; a stock that was filled exactly doesn't count as full, unlike in GiveDrop.
    answer.set_overflowed_rice(reward - answer.added_rice());
    answer.set_is_rice_full(answer.overflowed_rice() > 0);
    answer.set_added_iron(StoreWhatFits(call.player, Msg::PackObjType_Iron, reward));
    answer.set_overflowed_iron(reward - answer.added_iron());
    answer.set_is_iron_full(answer.overflowed_iron() > 0);
    if (answer.drop_type() == Msg::FirstAttack || answer.drop_type() == Msg::LastAttack) {
        Give(player, MakePackObj(Msg::PackObjType_Gem, 0, Gems), call.now);
        answer.set_added_gem(Gems);
    }
    return Msg::Success;
}

}  // namespace

// The handlers above are visible only within this source, so a new one can't be reached until it
// is added here.
void AddBattleHandlers(Handlers& handlers) {
    handlers.Add(StartQuestBattleEx);
    handlers.Add(EndQuestBattleEx);
    handlers.Add(ContinueQuestBattleEx);
    handlers.Add(QuickFinishQuestBattle);
    handlers.Add(EndGuildBossBattle);
}

}  // namespace game::localserver
