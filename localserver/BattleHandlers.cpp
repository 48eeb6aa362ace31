#include <algorithm>
#include <random>

#include "data/masterdata/DungeonMstDataManager.h"
#include "data/masterdata/ItemMstDataManager.h"
#include "data/masterdata/PlayerMstDataManager.h"
#include "data/masterdata/QuestMstDataManager.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "data/protocol/schema/SocialFunction.pb.h"
#include "localserver/Handlers.h"
#include "localserver/Things.h"

// Quests and dungeons, fights in the arena and against titans: what they cost, and what they bring.
namespace game::localserver {
namespace {

int Any(int min, int max) {
    static thread_local std::mt19937 random(std::random_device{}());
    return std::uniform_int_distribution(min, max)(random);
}

const NormalQuestMst* FindQuest(Msg::QuestType type, int32_t id) {
    if (type == Msg::QuestType_NormalQuest)
        return QuestMstDataManager::Instance()->GetNormalQuestMst(id / 100, id);
    const DungeonAreaMst* area = DungeonMstDataManager::Instance()->GetDungeonAreaMst(id / 100, type);
    if (!area) return nullptr;
    for (const auto& [difficulty, quests] : area->QuestsMap)
        for (const DungeonQuestMst* quest : quests)
            if (quest->Id == id) return quest;
    return nullptr;
}

// --- Staminas grow by themselves -------------------------------------------------------------------------

struct Pool {
    int32_t stored;
    int64_t since;
};

// False when there isn't enough.
bool Spend(Pool& pool, int32_t price, int32_t most, int32_t secondsForPoint, int64_t now) {
    const int64_t period = std::max(secondsForPoint, 1) * int64_t{1000};
    const int64_t gained = std::max<int64_t>((now - pool.since) / period, 0);
    const bool isFull = pool.stored + gained >= most;
    const int32_t current = isFull ? std::max(pool.stored, most) : pool.stored + static_cast<int32_t>(gained);
    if (current < price) return false;
    pool.since = isFull ? now : pool.since + gained * period;
    pool.stored = current - price;
    return true;
}

bool SpendQuestStamina(Msg::PlayerData& player, int32_t price, int64_t now) {
    const PlayerMstDataManager& rules = *PlayerMstDataManager::Instance();
    auto& stamina = *player.mutable_stamina();
    Pool pool{stamina.quest_stamina(), stamina.quest_stamina_last_updated_time()};
    if (!Spend(pool, price, rules.GetLevelMst(player.base_data().level()).MaxStaminaNum,
               rules.SystemConst.QuestStaminaRecoveryTime, now))
        return false;
    stamina.set_quest_stamina(pool.stored);
    stamina.set_quest_stamina_last_updated_time(pool.since);
    return true;
}

// --- What a quest brings ---------------------------------------------------------------------------------

void AddMaterial(Msg::QuestDrop& drop, int32_t id, int32_t num) {
    const MaterialMstData* material = ItemMstDataManager::Instance()->GetMaterialMstById(id);
    if (!material) return;
    Msg::IdNumData& some = *(material->Type == 1   ? drop.add_ingredient_material_list()
                             : material->Type == 2 ? drop.add_ascension_material_list()
                                                   : drop.add_equipment_material_list());
    some.set_id(id);
    some.set_num(num);
}

// Fixed when the battle starts, so that the battle can hide it among its enemies.
Msg::QuestDrop DrawDrop(const NormalQuestMst& quest, Msg::QuestType type, int64_t now) {
    Msg::QuestDrop drop;
    drop.set_quest_type(type);
    drop.set_quest_id(quest.Id);
    drop.set_start_time(now);
    drop.set_exp(quest.Exp);
    drop.set_rice(quest.Stamina * Any(12, 18));
    drop.set_iron(quest.Stamina * Any(8, 12));
    drop.set_recruit(Any(0, 2));
    const auto* dungeon =
        type == Msg::QuestType_NormalQuest ? nullptr : static_cast<const DungeonQuestMst*>(&quest);
    const std::vector<int32_t> materials =
        dungeon ? DungeonMstDataManager::GetQuestDropMaterialList(*dungeon)
                : QuestMstDataManager::Instance()->GetQuestDropMaterialList(quest.Id);
    for (size_t i = 0; i < std::min<size_t>(materials.size(), 2); ++i)
        AddMaterial(drop, materials[i], Any(1, 2));
    if (!dungeon) return drop;
    for (const PackObj& item : dungeon->items) {
        if (item.Type == Msg::PackObjType_Gem) drop.set_gem(drop.gem() + item.Num);
        if (item.Type == Msg::PackObjType_Elixir) drop.set_elixir(drop.elixir() + item.Num);
        if (item.Type == Msg::PackObjType_Material) AddMaterial(drop, item.Id, item.Num);
        if (item.Type != Msg::PackObjType_GeneralItem && item.Type != Msg::PackObjType_BattleItem) continue;
        Msg::IdNumData& some = *(item.Type == Msg::PackObjType_GeneralItem ? drop.add_general_item_list()
                                                                           : drop.add_battle_item_list());
        some.set_id(item.Id);
        some.set_num(item.Num);
    }
    drop.set_event_dungeon_getting_point(dungeon->StageScore);
    return drop;
}

// Up to the storage's room. Tells whether it is full then.
template <class Set>
int32_t Store(int32_t has, int32_t most, int32_t gained, Set set) {
    const int32_t fits = std::clamp(most - has, 0, gained);
    set(has + fits);
    return fits;
}

template <class Answer>
void GiveDrop(Call& call, const Msg::QuestDrop& drop, Answer& answer) {
    Msg::PlayerData& player = call.player;
    auto& stock = *player.mutable_resource();
    answer.set_added_rice(
        Store(stock.rice(), stock.rice_max(), drop.rice(), [&](int n) { stock.set_rice(n); }));
    answer.set_is_rice_full(stock.rice() >= stock.rice_max());
    answer.set_added_iron(
        Store(stock.iron(), stock.iron_max(), drop.iron(), [&](int n) { stock.set_iron(n); }));
    answer.set_is_iron_full(stock.iron() >= stock.iron_max());
    answer.set_added_recruit(
        Store(stock.recruit(), stock.recruit_max(), drop.recruit(), [&](int n) { stock.set_recruit(n); }));
    answer.set_is_recruit_full(stock.recruit() >= stock.recruit_max());
    GiveExperience(player, drop.exp(), call.now);
    answer.set_added_exp(drop.exp());
    answer.set_player_new_level(player.base_data().level());

    const auto give = [&](const auto& from, auto& to, Msg::PackObjType type) {
        for (const Msg::IdNumData& some : from) Give(player, Thing(type, some.id(), some.num()), call.now);
        to.CopyFrom(from);
    };
    give(drop.ingredient_material_list(), *answer.mutable_added_ingredient_material_list(),
         Msg::PackObjType_Material);
    give(drop.ascension_material_list(), *answer.mutable_added_ascension_material_list(),
         Msg::PackObjType_Material);
    give(drop.equipment_material_list(), *answer.mutable_added_equipment_material_list(),
         Msg::PackObjType_Material);
    if constexpr (requires { answer.added_gem(); }) {
        Give(player, Thing(Msg::PackObjType_Gem, 0, drop.gem()), call.now);
        answer.set_added_gem(drop.gem());
        answer.set_added_elixir(
            Store(stock.elixir(), stock.elixir_max(), drop.elixir(), [&](int n) { stock.set_elixir(n); }));
        answer.set_is_elixir_full(stock.elixir() >= stock.elixir_max());
        give(drop.general_item_list(), *answer.mutable_added_general_item_list(),
             Msg::PackObjType_GeneralItem);
        give(drop.battle_item_list(), *answer.mutable_added_battle_item_list(), Msg::PackObjType_BattleItem);
    }
}

// --- How far the player has come -------------------------------------------------------------------------

int32_t QuestAfter(const NormalQuestMst& quest) {
    const QuestMstDataManager& quests = *QuestMstDataManager::Instance();
    if (quests.GetNormalQuestMst(quest.AreaId, quest.Id + 1)) return quest.Id + 1;
    const NormalAreaMst* next = quests.GetNormalAreaMst(quest.AreaId + 1);
    return next && !next->QuestList.empty() ? next->QuestList.front()->Id : quest.Id;
}

void Clear(Msg::PlayerData& player, const NormalQuestMst& quest, const bool (&stars)[3], int64_t now) {
    auto& progress = *player.mutable_quest();
    progress.set_last_cleared_quest_id(quest.Id);
    progress.set_last_cleared_quest_time(now);
    progress.set_quest_id_ex(std::max(progress.quest_id_ex(), quest.Id));
    if (progress.current_quest_id() == quest.Id) progress.set_current_quest_id(QuestAfter(quest));

    auto& areas = *player.mutable_quest_achieved_list();
    auto area =
        std::ranges::find_if(areas, [&](const auto& known) { return known.area_id() == quest.AreaId; });
    if (area == areas.end()) {
        areas.Add()->set_area_id(quest.AreaId);
        area = areas.end() - 1;
    }
    auto value = static_cast<uint64_t>(area->value());
    for (int i = 0; i < 3; ++i)
        if (stars[i]) value |= uint64_t{1} << (3 * (quest.Id % 100 - 1) + i);
    area->set_value(static_cast<int64_t>(value));
}

// --- Quests and dungeons ---------------------------------------------------------------------------------

Msg::ResultCode StartQuestBattleEx(Call& call, const Msg::StartQuestBattleExReq& request,
                                   Msg::StartQuestBattleExAns& answer) {
    const NormalQuestMst* quest = FindQuest(request.quest_type(), request.quest_id());
    if (!quest) return Msg::QuestIsNotExist;
    if (request.quest_type() == Msg::QuestType_NormalQuest &&
        quest->Id > call.player.quest().current_quest_id())
        return Msg::QuestIsNotOpened;
    if (!SpendQuestStamina(call.player, quest->Stamina, call.now)) return Msg::StaminaIsNotEnough;
    *answer.mutable_quest_drop() = DrawDrop(*quest, request.quest_type(), call.now);
    call.player.mutable_internal_quest_data()->set_challenging_quest_drop(
        answer.quest_drop().SerializeAsString());
    return Msg::Success;
}

// What was drawn at the start; none when that battle hasn't begun, or has ended already.
std::optional<Msg::QuestDrop> TakeDrop(Msg::PlayerData& player, Msg::QuestType type, int32_t questId) {
    Msg::QuestDrop drop;
    const bool isRead = drop.ParseFromString(player.internal_quest_data().challenging_quest_drop());
    if (!isRead || drop.quest_id() != questId || drop.quest_type() != type) return {};
    player.mutable_internal_quest_data()->clear_challenging_quest_drop();
    return drop;
}

Msg::ResultCode EndQuestBattleEx(Call& call, const Msg::EndQuestBattleExReq& request,
                                 Msg::EndQuestBattleExAns& answer) {
    const NormalQuestMst* quest = FindQuest(request.quest_type(), request.quest_id());
    if (!quest) return Msg::QuestIsNotExist;
    const auto drop = TakeDrop(call.player, request.quest_type(), request.quest_id());
    if (!drop) return Msg::InvalidRequest;
    for (const Msg::IdNumData& used : request.used_battle_item_record())
        Take(call.player, Thing(Msg::PackObjType_BattleItem, used.id() % Msg::BattleItem, used.num()));
    if (!request.is_won()) return Msg::Success;
    GiveDrop(call, *drop, answer);
    answer.set_added_event_dungeon_point(drop->event_dungeon_getting_point());
    if (request.quest_type() == Msg::QuestType_NormalQuest)
        Clear(call.player, *quest,
              {request.condition1_achieved(), request.condition2_achieved(), request.condition3_achieved()},
              call.now);
    return Msg::Success;
}

Msg::ResultCode ContinueQuestBattleEx(Call& call, const Msg::ContinueQuestBattleExReq&,
                                      Msg::ContinueQuestBattleExAns&) {
    const int32_t price = PlayerMstDataManager::Instance()->SystemConst.ContinueGem;
    return Take(call.player, Thing(Msg::PackObjType_Gem, 0, price)) ? Msg::Success : Msg::GemIsNotEnough;
}

// Finishes a quest that the player knows by heart, for tickets.
Msg::ResultCode QuickFinishQuestBattle(Call& call, const Msg::QuickFinishQuestBattleReq& request,
                                       Msg::QuickFinishQuestBattleAns& answer) {
    constexpr int32_t SkipTicket = 4, Most = 100;
    const NormalQuestMst* quest = FindQuest(Msg::QuestType_NormalQuest, request.quest_id());
    if (!quest) return Msg::QuestIsNotExist;
    if (request.count() < 1 || request.count() > Most) return Msg::InvalidRequest;
    if (quest->Id > call.player.quest().quest_id_ex()) return Msg::QuestIsNotOpened;
    if (!Take(call.player, Thing(Msg::PackObjType_GeneralItem, SkipTicket, request.count())))
        return Msg::ItemIsNotEnough;
    if (!SpendQuestStamina(call.player, quest->Stamina * request.count(), call.now))
        return Msg::StaminaIsNotEnough;
    Msg::QuestDrop all = DrawDrop(*quest, Msg::QuestType_NormalQuest, call.now);
    for (int32_t i = 1; i < request.count(); ++i) {
        const Msg::QuestDrop more = DrawDrop(*quest, Msg::QuestType_NormalQuest, call.now);
        all.set_exp(all.exp() + more.exp());
        all.set_rice(all.rice() + more.rice());
        all.set_iron(all.iron() + more.iron());
        all.set_recruit(all.recruit() + more.recruit());
        all.mutable_ingredient_material_list()->MergeFrom(more.ingredient_material_list());
        all.mutable_ascension_material_list()->MergeFrom(more.ascension_material_list());
        all.mutable_equipment_material_list()->MergeFrom(more.equipment_material_list());
    }
    GiveDrop(call, all, answer);
    return Msg::Success;
}

// --- The arena and the titan -----------------------------------------------------------------------------

Msg::ResultCode EndPvpBattle(Call& call, const Msg::EndPvpBattleReq& request, Msg::EndPvpBattleAns& answer) {
    constexpr int32_t Trophies = 25, Elixir = 5;
    auto& social = *call.player.mutable_social_properties();
    const int32_t change = request.is_won() ? Trophies : -std::min(social.trophy(), Trophies / 2);
    social.set_trophy(social.trophy() + change);
    answer.set_trophy_change(change);
    if (!request.is_won()) {
        answer.set_pvp_lose_count(1);
        return Msg::Success;
    }
    Give(call.player, Thing(Msg::PackObjType_Elixir, 0, Elixir), call.now);
    answer.set_elixir_change(Elixir);
    answer.set_pvp_got_trophy(Trophies);
    return Msg::Success;
}

Msg::ResultCode EndGuildBossBattle(Call& call, const Msg::EndGuildBossBattleReq& request,
                                   Msg::EndGuildBossBattleAns& answer) {
    auto& titan = *call.player.mutable_guild_boss_info();
    const bool isFirst = titan.damage() == 0;
    const TitanQuestData* data = QuestMstDataManager::Instance()->GetTitanData(request.boss_id());
    if (!data) return Msg::InvalidRequest;
    titan.set_damage(std::min(titan.damage() + std::max(request.damage(), 0), data->MaxHp));
    const bool isKilled = titan.damage() >= data->MaxHp;
    if (isKilled && titan.kill_time() == 0) titan.set_kill_time(call.now);
    answer.set_drop_type(isKilled ? Msg::LastAttack : isFirst ? Msg::FirstAttack : Msg::Attack);

    auto& stock = *call.player.mutable_resource();
    const int32_t rice = Any(80, 120), iron = Any(40, 60), gems = isKilled ? 10 : 0;
    answer.set_added_rice(Store(stock.rice(), stock.rice_max(), rice, [&](int n) { stock.set_rice(n); }));
    answer.set_overflowed_rice(rice - answer.added_rice());
    answer.set_added_iron(Store(stock.iron(), stock.iron_max(), iron, [&](int n) { stock.set_iron(n); }));
    answer.set_overflowed_iron(iron - answer.added_iron());
    Give(call.player, Thing(Msg::PackObjType_Gem, 0, gems), call.now);
    answer.set_added_gem(gems);
    return Msg::Success;
}

}  // namespace

void AddBattleHandlers(Handlers& handlers) {
    handlers.Add(StartQuestBattleEx);
    handlers.Add(EndQuestBattleEx);
    handlers.Add(ContinueQuestBattleEx);
    handlers.Add(QuickFinishQuestBattle);
    handlers.Add(EndPvpBattle);
    handlers.Add(EndGuildBossBattle);
}

}  // namespace game::localserver
