/*
 * Turns an object type into a pair of amounts, before and after a purchase, and judges from it
 * whether buying makes sense. FillingOf and FillStamina each recognise their own types and return
 * nothing for others, so CanBuy and GetValue can try them in turn. Goods that are simply counted
 * go through CountOf. Nothing is changed here: the functions only read the player's data and the
 * rules.
 */
#include "game/shop/ShopManager.h"

#include <algorithm>
#include <optional>

#include "data/masterdata/CharaMstDataManager.h"
#include "data/masterdata/PlayerMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/CharaComponent.h"
#include "data/playerdata/ItemComponent.h"
#include "data/playerdata/RecordExtensions.h"
#include "data/protocol/CurrentPlayer.h"
#include "data/protocol/Player.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/ResultCode.pb.h"
#include "game/reward/PackObjHelper.h"

// Whether the player can buy something now, and how much of it he would have afterwards.
namespace game {
namespace {

// How a purchase fills one of the town's stores: by a fixed amount, half of what is missing, or all of it.
struct Filling {
    enum Kind { Some, Half, Full } kind;
    // A type from PackObjType_Rice to PackObjType_Elixir, also for the half and full variants.
    int32_t resource;
};

std::optional<Filling> FillingOf(int32_t type) {
    // Relies on the order of the enum: the plain resources must stay consecutive, and the half and
    // full types must follow the same order of resources in pairs.
    if (type >= Msg::PackObjType_Rice && type <= Msg::PackObjType_Elixir) return Filling{Filling::Some, type};
    if (type < Msg::PackObjType_HalfRice || type > Msg::PackObjType_FullElixir) return {};
    const int32_t place = type - Msg::PackObjType_HalfRice;  // half, full, half, full …
    // Two types share a resource, so place / 2 finds it and the remainder tells half from full.
    // Place 3 gives Full and Rice + 1, place 4 gives Half and Rice + 2.
    return Filling{place % 2 ? Filling::Full : Filling::Half, Msg::PackObjType_Rice + place / 2};
}

ShopManager::Amount Fill(const Filling& filling, int32_t number) {
    const auto& stores = CurrentPlayer().BaseAttr->Resource;
    const int32_t stored = PlayerResourceDataShadowEx::Current(stores, filling.resource);
    const int32_t most = PlayerResourceDataShadowEx::Max(stores, filling.resource);
    // `number` counts only for Some. With 400 of 1000 stored, Half adds 300 and Full 600. If just
    // 1 is missing, half of it would round down to 0, hence the minimum of 1.
    const int32_t more = filling.kind == Filling::Some   ? number
                         : filling.kind == Filling::Half ? std::max((most - stored) / 2, 1)
                                                         : most - stored;
    // What doesn't fit is cut off: 900 of 1000 plus a fixed 300 gives 1000.
    return {stored, filling.kind == Filling::Full ? most : std::min(stored + more, most)};
}

std::optional<ShopManager::Amount> FillStamina(int32_t type) {
    const BaseAttrComponent& base = *CurrentPlayer().BaseAttr;
    const PlayerMstDataManager& rules = *PlayerMstDataManager::Instance();
    if (type == Msg::PackObjType_FullQuestStamina) {
        const auto* level = rules.LevelMstList.Find(base.BaseData.Level);
        // The maximum depends on the player's level. A level without a row yields 0, which CanBuy
        // takes for full stamina.
        return ShopManager::Amount{base.GetStamina().CurrentStamina, level ? level->MaxStaminaNum : 0};
    }
    if (type == Msg::PackObjType_FullGuildBossStamina)
        return ShopManager::Amount{base.GetGigantStamina().CurrentStamina,
                                   rules.SystemConst.GigantStaminaMax};
    if (type == Msg::PackObjType_FullPvpStamina)
        return ShopManager::Amount{base.GetDuelStamina().CurrentStamina, rules.SystemConst.DuelStaminaMax};
    return {};
}

int32_t CountOf(int32_t type, int32_t id) {
    const Player& me = CurrentPlayer();
    switch (type) {
        case Msg::PackObjType_Character:
            // Deleted characters can still be in the list, so they have to be left out of the
            // count; the same goes for equipment below.
            return static_cast<int32_t>(std::ranges::count_if(
                me.CharaAttr->CharaDataList.AllData(),
                [id](const auto& c) { return !c->GetDeleted() && c->CharaMstId == id; }));
        case Msg::PackObjType_Equipment:
            return static_cast<int32_t>(std::ranges::count_if(
                me.CharaAttr->EquipDataList.AllData(),
                [id](const auto& e) { return !e->GetDeleted() && e->EquipMstId == id; }));
        case Msg::PackObjType_Material:
            return me.ItemAttr->GetItemNum(Msg::Material, id);
        case Msg::PackObjType_GeneralItem:
            return me.ItemAttr->GetItemNum(Msg::GeneralItem, id);
        case Msg::PackObjType_BattleItem:
            return me.ItemAttr->GetItemNum(Msg::BattleItem, id);
        case Msg::PackObjType_PaidGem:
            // There is one balance of gems, so the id plays no part.
            return me.BaseAttr->Gem();
        default:
            return 0;
    }
}

}  // namespace

Msg::ResultCode ShopManager::CanBuy(int32_t objectType, int32_t neededGems) {
    const BaseAttrComponent& base = *CurrentPlayer().BaseAttr;
    const PlayerSystemConst& rules = GameRules();
    // Comes first, so a lack of gems is reported even when the store is full too.
    if (base.Gem() < neededGems) return Msg::GemIsNotEnough;
    if (const auto filling = FillingOf(objectType)) {
        // Asks for a full store whatever the type is, because only free room matters. A fixed
        // amount may thus be bought as soon as 1 unit fits, and Fill cuts off the rest.
        const Amount amount = Fill({Filling::Full, filling->resource}, 0);
        if (amount.Before >= amount.After) return Msg::ResourceIsFull;
    }
    // For types that aren't stamina the optional is empty and the check is passed over. Stamina
    // above the maximum counts as full as well.
    if (const auto stamina = FillStamina(objectType); stamina && stamina->Before >= stamina->After)
        return Msg::StaminaIsFull;
    // The whole step must fit: with a step of 5 and a maximum of 100, 95 extra places still allow
    // a purchase, 96 don't.
    if (objectType == Msg::PackObjType_CharacterCapacity &&
        base.BaseData.ExtraCharaNum + rules.IncreaseCharaNumPerPurchase > rules.MaxExtraCharaNum)
        return Msg::CharaCapacityIsNotEnough;
    if (objectType == Msg::PackObjType_DeckCapacity && base.BaseData.ExtraDeckNum + 1 > rules.MaxExtraDeckNum)
        return Msg::EquipmentCapacityIsNotEnough;
    return Msg::Success;
}

ShopManager::Amount ShopManager::GetValue(int32_t objectType, int32_t objectId, int32_t number) {
    // Half and full fillings, and stamina below, ignore `number`; their result is that of a single
    // purchase.
    if (const auto filling = FillingOf(objectType)) return Fill(*filling, number);
    if (const auto stamina = FillStamina(objectType)) return *stamina;
    const BaseAttrComponent& base = *CurrentPlayer().BaseAttr;
    if (objectType == Msg::PackObjType_CharacterCapacity) {
        // Here `number` counts purchases, not places: 3 purchases with a step of 5 add 15.
        const int32_t more = number * GameRules().IncreaseCharaNumPerPurchase;
        return {base.MaxCharaNum(), base.MaxCharaNum() + more};
    }
    if (objectType == Msg::PackObjType_DeckCapacity)
        return {base.BaseData.ExtraDeckNum, base.BaseData.ExtraDeckNum + number};
    // Also relies on the order of the enum. A type inside the range that CountOf doesn't know
    // starts from 0; one outside it gives 0 before and after.
    const bool isCounted = objectType >= Msg::PackObjType_Character && objectType <= Msg::PackObjType_PaidGem;
    if (!isCounted) return {};
    const int32_t before = CountOf(objectType, objectId);
    return {before, before + number};
}

int32_t ShopManager::GetObjectRarity(int32_t objectType, int32_t objectId) {
    switch (objectType) {
        case Msg::PackObjType_Avarar:
            // The id is passed on as that of a character, so the avatar has the character's
            // rarity.
            return PackObjHelper::Rarity(Msg::PackObjType_Character, objectId);
        case Msg::PackObjType_EnemyAvarar: {
            const auto* monster = CharaMstDataManager::Instance()->GetMonsterMstById(objectId);
            // 0 stands for a monster that isn't in the table.
            return monster ? monster->Rarity : 0;
        }
        case Msg::PackObjType_TitanAvarar:
            return 1;
        default:
            return PackObjHelper::Rarity(objectType, objectId);
    }
}

}  // namespace game
