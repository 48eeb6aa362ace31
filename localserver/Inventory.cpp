/*
 * Adds things to the player's record and takes them away, hands out ids for heroes and equipment,
 * and reads and rates the decks that refer to these ids. Give doesn't ask whether there is room;
 * that is checked apart, with HasRoom or RoomForCharas, or StoreWhatFits is used instead. Give and
 * GiveExperience call each other, since a new level brings gifts. Decks hold ids of 16 bits,
 * packed by PackSlot and read by IdIn, which is why NextId and RenumberForDecks keep ids within
 * HighestId while one is free.
 */
#include "localserver/Inventory.h"

#include <algorithm>
#include <array>

#include "data/masterdata/CharaDataExtensions.h"
#include "data/masterdata/CharaLevelUpMstDataManager.h"
#include "data/masterdata/CharaMstDataManager.h"
#include "data/masterdata/EquipMstDataManager.h"
#include "data/masterdata/PlayerMstDataManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "engine/base/Log.h"
#include "localserver/Lists.h"

namespace game::localserver {
namespace {

constexpr int32_t HighestId = 0xffff;  // that fits into a deck's slot

// The id for a new hero or piece of equipment. After HighestId, ids that have become free are used again.
template <class List>
int32_t NextId(const List& list) {
    // Gaps are left alone at first: ids 1, 2 and 5 lead to 6. Once HighestId or more is in use,
    // the lowest gap is taken, so 1, 2, 4 and 65535 lead to 3. The search starts at 1, as 0 means
    // none in a deck. If no id is free, the result lies above HighestId.
    int32_t last = 0;
    for (const auto& entry : list) last = std::max(last, entry.id());
    if (last < HighestId) return last + 1;
    std::vector<bool> isUsed(HighestId + 1);
    for (const auto& entry : list)
        if (entry.id() <= HighestId) isUsed[entry.id()] = true;
    const auto free = std::find(isUsed.begin() + 1, isUsed.end(), false);
    return free == isUsed.end() ? last + 1 : static_cast<int32_t>(free - isUsed.begin());
}

// Three kinds of items share one list, so each kind's ids are shifted by a base of its own. Give
// and Take must use the same base, or a thing that was given couldn't be found again. The default
// is reached by battle items only.
int32_t ItemBase(Msg::PackObjType type) {
    switch (type) {
        case Msg::PackObjType_Material:
            return Msg::Material;
        case Msg::PackObjType_GeneralItem:
            return Msg::GeneralItem;
        default:
            return Msg::BattleItem;
    }
}

void GiveItem(Msg::PlayerData& player, int32_t id, int32_t num) {
    Msg::ItemData& item =
        FindOrAdd(*player.mutable_item_data_list(), &Msg::ItemData::id, &Msg::ItemData::set_id, id);
    item.set_num(item.num() + num);
}

void GiveCharacters(Msg::PlayerData& player, int32_t mstId, int32_t num) {
    for (; num > 0; --num) {
        // Asked anew in each round, so that the hero just added is counted and no id is given
        // twice.
        const int32_t id = NextId(player.chara_data_list());
        Msg::CharaData& chara = *player.add_chara_data_list();
        chara.set_id(id);
        chara.set_chara_mst_id(mstId);
        chara.set_level(1);
        chara.set_skill_level(1);
    }
}

void GiveEquipment(Msg::PlayerData& player, int32_t mstId, int32_t num) {
    for (; num > 0; --num) {
        const int32_t id = NextId(player.equip_data_list());
        Msg::EquipData& equip = *player.add_equip_data_list();
        equip.set_id(id);
        equip.set_equip_mst_id(mstId);
        equip.set_level(1);
    }
}

// The id at one of the four places of a slot: 0 is the character's, 1 to 3 are those of its equipment. Each
// has 16 bits; an id of 0 stands for none.
int32_t IdIn(int64_t slot, int place) { return static_cast<int32_t>(slot >> 16 * place & 0xffff); }

std::array<int64_t, 5> SlotsOf(const Msg::Deck& deck) {
    return {deck.slot1(), deck.slot2(), deck.slot3(), deck.slot4(), deck.slot5()};
}

// An id of 0 would match the empty places, so this is meant for real ids only.
bool IsInDeck(const Msg::PlayerData& player, int32_t id, std::initializer_list<int> places) {
    for (const Msg::Deck& deck : player.deck_list())
        for (const int64_t slot : SlotsOf(deck))
            for (const int place : places)
                if (IdIn(slot, place) == id) return true;
    return false;
}

// A slot counts for nothing if its hero is missing from the record or from the tables, even when
// it holds equipment.
int32_t PowerOfSlot(const Msg::PlayerData& player, int64_t slot) {
    const Msg::CharaData* chara = FindById(player.chara_data_list(), IdIn(slot, 0));
    const CharaMstData* mst =
        chara ? CharaMstDataManager::Instance()->GetMstById(chara->chara_mst_id()) : nullptr;
    if (!mst) return 0;
    float atk = 0, def = 0, hp = 0;  // in per cent more
    for (const int place : {1, 2, 3}) {
        const Msg::EquipData* equip = FindById(player.equip_data_list(), IdIn(slot, place));
        const EquipMstData* row =
            equip ? EquipMstDataManager::Instance()->GetEquipMst(equip->equip_mst_id()) : nullptr;
        if (!row) continue;
        // The rates of the pieces are added up and applied once: 10 and 5 per cent make 15, so an
        // attack of 200 becomes 230.
        atk += row->AtkRate(equip->level());
        def += row->DefRate(equip->level());
        hp += row->HpRate(equip->level());
    }
    const auto raised = [](int32_t value, float rate) {
        return (rate / 100 + 1) * static_cast<float>(value);
    };
    const int32_t level = chara->level(), grade = chara->grade_up_count();
    // The values are read by level and grade apart, but CalcPower gets one level, in which
    // GetGradeLevel's number for the grade is included.
    return CalcPower(level + CharaLevelUpMstDataManager::Instance()->GetGradeLevel(mst->Rarity, grade),
                     raised(mst->GetAtk(level, grade), atk), raised(mst->GetDef(level, grade), def),
                     raised(mst->GetHp(level, grade), hp));
}

// The set is stored as bytes, with a bit for each id from 1 on.
void AddToSet(std::string& set, int32_t id) {
    // Id 10 has index 9, which is bit 1 of byte 1. The string grows with zero bytes as far as
    // needed, and adding an id twice changes nothing. Ids must be 1 or more, since the index is
    // unsigned.
    const auto index = static_cast<size_t>(id - 1);
    if (set.size() <= index / 8) set.resize(index / 8 + 1);
    set[index / 8] = static_cast<char>(set[index / 8] | 1 << index % 8);
}

// What the town's stores hold. A refill brings half of the room that is left, or all of it.
struct Resource {
    using Stores = Msg::PlayerResourceData;
    Msg::PackObjType type, halfRefill, refill;
    int32_t (Stores::*num)() const;
    int32_t (Stores::*max)() const;
    void (Stores::*set)(int32_t);

    // Stores can be fuller than their maximum, because Give doesn't stop there; the room is then 0
    // and not negative.
    int32_t Room(const Stores& stores) const { return std::max((stores.*max)() - (stores.*num)(), 0); }
    // How much the resource itself, or one of its two refills, brings.
    int32_t AmountOf(const Msg::PackObjData& thing, const Stores& stores) const {
        // A half refill rounds down but brings at least 1 while there is room: 7 free places give
        // 3, 1 gives 1 and 0 gives 0. The thing's own number counts only for the resource itself.
        return thing.type() == refill       ? Room(stores)
               : thing.type() == halfRefill ? std::min(Room(stores), std::max(Room(stores) / 2, 1))
                                            : thing.num();
    }
    // Sets no limit in either direction; the callers see to that. Take passes a negative number.
    void Add(Stores& stores, int32_t more) const { (stores.*set)((stores.*num)() + more); }
};
using Stores = Resource::Stores;
// The fields are filled by position, so the half refill has to stand before the full one.
constexpr Resource Resources[] = {
    {Msg::PackObjType_Rice, Msg::PackObjType_HalfRice, Msg::PackObjType_FullRice, &Stores::rice,
     &Stores::rice_max, &Stores::set_rice},
    {Msg::PackObjType_Iron, Msg::PackObjType_HalfIron, Msg::PackObjType_FullIron, &Stores::iron,
     &Stores::iron_max, &Stores::set_iron},
    {Msg::PackObjType_Recruit, Msg::PackObjType_HalfRecruit, Msg::PackObjType_FullRecruit, &Stores::recruit,
     &Stores::recruit_max, &Stores::set_recruit},
    {Msg::PackObjType_Elixir, Msg::PackObjType_HalfElixir, Msg::PackObjType_FullElixir, &Stores::elixir,
     &Stores::elixir_max, &Stores::set_elixir},
};

// Finds the resource by its refills too; AmountOf then tells the three kinds apart.
const Resource* FindResource(Msg::PackObjType type) {
    for (const Resource& resource : Resources)
        if (type == resource.type || type == resource.halfRefill || type == resource.refill) return &resource;
    return nullptr;
}

}  // namespace

Msg::PackObjData MakePackObj(Msg::PackObjType type, int32_t id, int32_t num) {
    Msg::PackObjData thing;
    thing.set_type(type);
    thing.set_id(id);
    thing.set_num(num);
    return thing;
}

void Give(Msg::PlayerData& player, const Msg::PackObjData& thing, int64_t now) {
    auto& base = *player.mutable_base_data();
    auto& stamina = *player.mutable_stamina();
    const int32_t num = thing.num();
    // The resource itself may go over the maximum here, while a refill adds no more than the room.
    if (const Resource* resource = FindResource(thing.type()))
        return resource->Add(*player.mutable_resource(), resource->AmountOf(thing, player.resource()));
    switch (thing.type()) {
        case Msg::PackObjType_Gem:
            return base.set_free_gem(base.free_gem() + num);
        case Msg::PackObjType_PaidGem:
            return base.set_paid_gem(base.paid_gem() + num);
        case Msg::PackObjType_Exp:
            return GiveExperience(player, num, now);
        case Msg::PackObjType_Material:
        case Msg::PackObjType_GeneralItem:
        case Msg::PackObjType_BattleItem:
            return GiveItem(player, ItemBase(thing.type()) + thing.id(), num);
        case Msg::PackObjType_Character:
            return GiveCharacters(player, thing.id(), num);
        case Msg::PackObjType_Equipment:
            return GiveEquipment(player, thing.id(), num);
        case Msg::PackObjType_FullQuestStamina:
            // The update time is set along with the value. std::max keeps stamina that is already
            // above the maximum: 130 of 100 stays 130. The thing's number plays no part, and the
            // same holds for the other two kinds of stamina.
            stamina.set_quest_stamina_last_updated_time(now);
            return stamina.set_quest_stamina(
                std::max(stamina.quest_stamina(),
                         PlayerMstDataManager::Instance()->GetLevelMst(base.level()).MaxStaminaNum));
        case Msg::PackObjType_FullGuildBossStamina:
            stamina.set_guild_boss_stamina_last_updated_time(now);
            return stamina.set_guild_boss_stamina(
                std::max(stamina.guild_boss_stamina(), GameRules().GigantStaminaMax));
        case Msg::PackObjType_FullPvpStamina:
            stamina.set_pvp_stamina_last_updated_time(now);
            return stamina.set_pvp_stamina(std::max(stamina.pvp_stamina(), GameRules().DuelStaminaMax));
        case Msg::PackObjType_Avarar:
        case Msg::PackObjType_EnemyAvarar:
        case Msg::PackObjType_TitanAvarar:
            // All three kinds of avatar go into one set, so they share one range of ids.
            return AddToSet(*player.mutable_own_icons()->mutable_chara_avatar(), thing.id());
        case Msg::PackObjType_Border:
            return AddToSet(*player.mutable_own_icons()->mutable_border_ex(), thing.id());
        case Msg::PackObjType_Pin:
            return AddToSet(*player.mutable_own_icons()->mutable_pin_ex(), thing.id());
        case Msg::PackObjType_CharacterCapacity:
            return base.set_extra_chara_num(base.extra_chara_num() +
                                            num * GameRules().IncreaseCharaNumPerPurchase);
        case Msg::PackObjType_DeckCapacity:
            return base.set_extra_deck_num(base.extra_deck_num() + num);
        default:
            engine::Log::Error("The local server can't give things of the kind {0}",
                               static_cast<int>(thing.type()));
    }
}

// Tries the things out in their order on a copy of the stores, since each one changes the room for
// the next. With room for 100 rice, a half refill and then 60 rice fail, as only 50 places are
// left; 60 rice and then the half refill pass. Items and equipment have no limit here.
bool HasRoom(const Msg::PlayerData& player, const std::vector<Msg::PackObjData>& things) {
    Stores stores = player.resource();
    int32_t heroes = 0;
    for (const Msg::PackObjData& thing : things) {
        if (thing.type() == Msg::PackObjType_Character) heroes += thing.num();
        const Resource* resource = FindResource(thing.type());
        if (!resource) continue;
        const int32_t more = resource->AmountOf(thing, stores);
        if (thing.type() == resource->type && more > resource->Room(stores)) return false;
        resource->Add(stores, more);
    }
    // Without a hero among the things the answer is yes, even if the player already has more
    // heroes than he has room for.
    return heroes == 0 || heroes <= RoomForCharas(player);
}

// Can be negative. A level that isn't in the table counts as room for 0, to which the extra places
// are added.
int32_t RoomForCharas(const Msg::PlayerData& player) {
    const auto* level = PlayerMstDataManager::Instance()->LevelMstList.Find(player.base_data().level());
    return (level ? level->CharaNumMax : 0) + player.base_data().extra_chara_num() -
           player.chara_data_list_size();
}

int32_t StoreWhatFits(Msg::PlayerData& player, Msg::PackObjType type, int32_t num) {
    const Resource* resource = FindResource(type);
    if (!resource) return 0;
    // Room is never negative, so the bounds are in order. With 50 to store and 30 free places, 30
    // go in and 30 is returned, from which the caller knows what is left over.
    const int32_t stored = std::clamp(num, 0, resource->Room(player.resource()));
    resource->Add(*player.mutable_resource(), stored);
    return stored;
}

// The amount is checked before anything is changed, so the record is untouched when the answer is
// false.
bool Take(Msg::PlayerData& player, const Msg::PackObjData& thing) {
    auto& base = *player.mutable_base_data();
    const int32_t num = thing.num();
    // Taking nothing succeeds. A negative number is refused, as it would add things instead.
    if (num <= 0) return num == 0;
    if (const Resource* resource = FindResource(thing.type())) {
        if ((player.resource().*resource->num)() < num) return false;
        resource->Add(*player.mutable_resource(), -num);
        return true;
    }
    switch (thing.type()) {
        case Msg::PackObjType_Gem: {
            if (base.free_gem() + base.paid_gem() < num) return false;
            // Free gems go first: of 30 free and 100 paid gems, a price of 50 takes all 30 and
            // then 20 paid ones, which leaves 80.
            const int32_t free = std::min(num, base.free_gem());
            base.set_free_gem(base.free_gem() - free);
            base.set_paid_gem(base.paid_gem() - (num - free));
            return true;
        }
        case Msg::PackObjType_PaidGem:
            if (base.paid_gem() < num) return false;
            base.set_paid_gem(base.paid_gem() - num);
            return true;
        case Msg::PackObjType_Material:
        case Msg::PackObjType_GeneralItem:
        case Msg::PackObjType_BattleItem: {
            auto& items = *player.mutable_item_data_list();
            Msg::ItemData* item = FindById(items, ItemBase(thing.type()) + thing.id());
            if (!item || item->num() < num) return false;
            item->set_num(item->num() - num);
            // A used-up item loses its entry; GiveItem makes a new one when it is needed.
            if (item->num() == 0) items.erase(std::ranges::find(items, item->id(), &Msg::ItemData::id));
            return true;
        }
        default:
            engine::Log::Error("The local server can't take things of the kind {0}",
                               static_cast<int>(thing.type()));
            return false;
    }
}

int32_t BoostOf(const Msg::PlayerData& player, int32_t type, int64_t now) {
    // Only the first entry of this type is looked at, and at end_time itself the boost is over.
    const auto boost = std::ranges::find(player.buff_list(), type, &Msg::PlayerBuff::type);
    return boost != player.buff_list().end() && now < boost->end_time() ? boost->value() : 0;
}

// Experience is a total that isn't used up by a new level, so it is compared with the sum for the
// next level. If level 5 needs 500 and level 6 needs 700, a player of level 4 who comes to 720
// passes both and gets the gifts of both. At the highest level the total still grows.
void GiveExperience(Msg::PlayerData& player, int32_t exp, int64_t now) {
    const PlayerMstDataManager& levels = *PlayerMstDataManager::Instance();
    auto& base = *player.mutable_base_data();
    base.set_exp(base.exp() + exp);
    while (base.level() < levels.GetPlayerLevelMax() && base.exp() >= levels.CalcSumExp(base.level() + 1)) {
        base.set_level(base.level() + 1);
        const PlayerLevelMstData& reached = levels.GetLevelMst(base.level());
        // The gifts go through Give, which may come back here if a gift is experience. That works
        // because the loop reads level and experience from the record in each round.
        if (reached.Gem > 0) Give(player, MakePackObj(Msg::PackObjType_Gem, 0, reached.Gem), now);
        if (reached.ItemNum > 0)
            Give(
                player,
                MakePackObj(static_cast<Msg::PackObjType>(reached.ItemType), reached.ItemId, reached.ItemNum),
                now);
        // Follows the new level, as Give takes the maximum of quest stamina from the level in the
        // record.
        for (const auto stamina : {Msg::PackObjType_FullQuestStamina, Msg::PackObjType_FullGuildBossStamina,
                                   Msg::PackObjType_FullPvpStamina})
            Give(player, MakePackObj(stamina, 0, 1), now);
    }
}

void RaiseExperienceToLevel(Msg::PlayerData& player) {
    auto& base = *player.mutable_base_data();
    const int64_t least = PlayerMstDataManager::Instance()->CalcSumExp(base.level());
    // Only ever raises the total, so progress beyond the level's start is kept.
    base.set_exp(std::max(base.exp(), least));
}

Msg::CharaData* FindChara(Msg::PlayerData& player, int32_t id) {
    return FindById(*player.mutable_chara_data_list(), id);
}
Msg::EquipData* FindEquip(Msg::PlayerData& player, int32_t id) {
    return FindById(*player.mutable_equip_data_list(), id);
}

void RenumberForDecks(Msg::PlayerData& player) {
    for (Msg::CharaData& chara : *player.mutable_chara_data_list()) {
        if (chara.id() <= HighestId) continue;
        // The big id is still in the list at this point, so NextId looks for a gap: 1, 2 and 70000
        // lead to 3. The new id is written before the next search, which keeps ids unique. The
        // favourite must move along, or it would point to a hero who no longer exists.
        const int32_t id = NextId(player.chara_data_list());
        if (player.battle().favorite_chara_id() == chara.id())
            player.mutable_battle()->set_favorite_chara_id(id);
        chara.set_id(id);
    }
    for (Msg::EquipData& equip : *player.mutable_equip_data_list())
        if (equip.id() > HighestId) equip.set_id(NextId(player.equip_data_list()));
}

int64_t PackSlot(const std::array<int32_t, 4>& ids) {
    int64_t slot = 0;
    // The cast comes before the shift, because 32 bits are too few for places 2 and 3. The mask
    // cuts off what doesn't fit: 65541 would be stored as 5, another hero's id. The first id is
    // the character's, as IdIn expects.
    for (size_t i = 0; i < ids.size(); ++i) slot |= static_cast<int64_t>(ids[i] & 0xffff) << 16 * i;
    return slot;
}

bool IsCharaInDeck(const Msg::PlayerData& player, int32_t id) { return IsInDeck(player, id, {0}); }
bool IsEquipInDeck(const Msg::PlayerData& player, int32_t id) { return IsInDeck(player, id, {1, 2, 3}); }

// Empty slots are left out, so a place in the result isn't a slot's number. The pointers lead into
// the player's record and must not outlive its entries. An unknown deck gives an empty list.
std::vector<const Msg::CharaData*> CharasIn(const Msg::PlayerData& player, int32_t deckId) {
    std::vector<const Msg::CharaData*> charas;
    if (const Msg::Deck* deck = FindById(player.deck_list(), deckId))
        for (const int64_t slot : SlotsOf(*deck))
            if (const Msg::CharaData* chara = FindById(player.chara_data_list(), IdIn(slot, 0)))
                charas.push_back(chara);
    return charas;
}

// An unknown deck has a power of 0, just like an empty one.
int32_t PowerOf(const Msg::PlayerData& player, int32_t deckId) {
    int32_t power = 0;
    if (const Msg::Deck* deck = FindById(player.deck_list(), deckId))
        for (const int64_t slot : SlotsOf(*deck)) power += PowerOfSlot(player, slot);
    return power;
}

// Only the characters count: a deck with nothing but equipment is empty.
bool IsEmpty(const Msg::Deck& deck) {
    return std::ranges::none_of(SlotsOf(deck), [](int64_t slot) { return IdIn(slot, 0) != 0; });
}

// Looks at the ids in the deck only, not at whether the heroes are still in the record.
bool CanFight(const Msg::PlayerData& player, int32_t deckId) {
    const Msg::Deck* deck = FindById(player.deck_list(), deckId);
    return deck && !IsEmpty(*deck);
}

}  // namespace game::localserver
