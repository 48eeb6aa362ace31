/*
 * Sells things for gems and pays out what passes and the growth fund promise. Purchase sends each
 * request to one of three paths: fixed rows of a table, offers in the player's own list, or the
 * avatar parts on show at the moment. Each path checks the request, takes the gems, gives the
 * goods and lists them in the answer. Timed updates keep the offers and the time of the next pass
 * gift current in the player's data, which the handlers then read. UnpackProduct serves purchases
 * for real money from the same tables and offers, but takes no gems.
 */
#include <algorithm>

#include "data/masterdata/ItemMstDataManager.h"
#include "data/masterdata/PlayerMstDataManager.h"
#include "data/masterdata/ShopMstDataManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "localserver/Chance.h"
#include "localserver/Handlers.h"
#include "localserver/Inventory.h"
#include "localserver/Lists.h"
#include "localserver/Sales.h"
#include "localserver/Times.h"

// What the shop sells for gems, and what passes and the growth fund pay.
namespace game::localserver {
namespace {

const ShopMstDataManager& Tables() { return *ShopMstDataManager::Instance(); }

// The count multiplies the amount in the row: a row of 50 bought 3 times gives one object with
// 150.
Msg::PackObjData MakePackObj(const ShopItemData& item, int32_t count = 1) {
    return localserver::MakePackObj(static_cast<Msg::PackObjType>(item.ObjectType), item.ObjectID,
                                    item.ObjectNum * count);
}

// False when Take fails. Callers must then stop before they give anything.
bool PayGems(Call& call, int32_t gems) {
    return Take(call.player, localserver::MakePackObj(Msg::PackObjType_Gem, 0, gems));
}

// --- Offers ----------------------------------------------------------------------------------------------

// What is on offer to each player, for gems or for a product of the store. Times are days from when his
// account began; 0: without an end.
struct Offer {
    // A row uses either gems or pcId, and the other one is 0. UpdateOffers takes a pcId other than
    // 0 as the sign that the store sells the offer.
    int32_t pack, gems, pcId;
    Msg::EventShopPurchaseLimitationType limitation;
    int32_t limitationNum, days;
};
// Packs 11 to 13 are passes, which GivePack recognizes by these ids, so they can't be renumbered
// here alone. Passes 11 and 13 cost gems, while 12 is a product of the store.
constexpr Offer Offers[] = {
    {21, 0, 1021, Msg::NewPlayerPurchaseLimitation, 1, 0}, {22, 60, 0, Msg::PurchaseNumLimitation, 3, 0},
    {23, 80, 0, Msg::NoPurchaseLimitation, 0, 14},         {24, 150, 0, Msg::PurchaseNumLimitation, 1, 30},
    {11, 1600, 0, Msg::NoPurchaseLimitation, 0, 0},        {12, 0, 1012, Msg::NoPurchaseLimitation, 0, 0},
    {13, 3000, 0, Msg::NoPurchaseLimitation, 0, 0},
};

constexpr int32_t AnnouncedPack = 23;  // players are told of it when they come home

// Writes all offers anew each time, since the player's data may come from a version with other ones.
// Purchases are kept in records of their own.
void UpdateOffers(Msg::PlayerData& player, int64_t now) {
    constexpr int32_t FundProduct = 1014;
    const int64_t begin = player.login_data().create_time();
    // Only the list of offers is emptied. The purchase counts are found again by shop id, so an
    // offer that keeps its pack id also keeps its count.
    player.clear_event_shop_list();
    for (const Offer& offer : Offers) {
        Msg::EventShop& shop = *player.add_event_shop_list();
        shop.set_id(offer.pack);
        shop.set_pack_id(offer.pack);
        shop.set_purchase_by(offer.pcId ? Msg::PurchaseByCurrency : Msg::PurchaseByGem);
        shop.set_gem_price(offer.gems);
        shop.set_pc_id(offer.pcId);
        shop.set_start_time(begin);
        // Pack 23 ends 14 days after the account began, whenever this runs. The 0 for an endless
        // offer is what BuyOffer looks for.
        shop.set_end_time(offer.days ? begin + offer.days * Day : 0);
        shop.set_limitation_type(offer.limitation);
        shop.set_limitation_num(offer.limitationNum);
        // Higher pack ids get lower numbers: pack 24 has 76 and pack 11 has 89.
        shop.set_order_num(100 - offer.pack);
        shop.set_enabled(true);
        // Reads the end time that was set above, so it has to come after it. For pack 23 this is
        // true from the end of day 11 until the end of day 14.
        shop.set_highlight(offer.pack == AnnouncedPack && IsAnnounced(player, shop.end_time(), now));
    }
    // Unlike the offers, this record is added only when the list is empty, so its end stays as
    // first written: 60 days after the account began.
    if (player.condition_shop_record_list().empty()) {
        Msg::ConditionShopRecord& fund = *player.add_condition_shop_record_list();
        fund.set_pc_id(FundProduct);
        fund.set_expired_time(begin + 60 * Day);
    }
}

// Offers three parts of avatars (a picture, a border and a pin), which change after a while.
void UpdateAvatarOffers(Msg::PlayerData& player, int64_t now) {
    Msg::IconShopData& shop = *player.mutable_icon_shop_data();
    // Until the time is up the same parts stay on sale, because BuyIcon accepts only what is
    // stored here.
    if (now < shop.expired_time()) return;
    // Picks one row of a table with equal chances and returns its id. An empty table gives 0,
    // which stands for an empty place; without the test, the range for the random number would end
    // at -1.
    const auto any = [](const auto& table) {
        const auto count = static_cast<int32_t>(std::ranges::distance(table));
        return count > 0 ? (table.begin() + RandomFromTo(0, count - 1))->GetTypeId() : 0;
    };
    shop.set_expired_time(now + AvatarOffersLast);
    shop.set_item1(any(Tables().ShopAvatarMstList));
    shop.set_item2(any(Tables().ShopBorderMstList));
    shop.set_item3(any(Tables().ShopPinMstList));
    shop.set_item4(0);
}

// --- Purchases -------------------------------------------------------------------------------------------

int32_t SumOfLevels(const Msg::PlayerData& player, Msg::BuildingType type) {
    int32_t level = 0;
    // Buildings of one type add up: two silos of levels 3 and 4 give 7, and a player with none
    // gets 0.
    for (const Msg::BuildingData& building : player.building_list())
        if (building.type() == type) level += building.level();
    return level;
}

// Some prices depend on the player's state, so this must be called before the goods are given.
// Filling a store is priced by the space left in it and the levels of its buildings, whatever the
// count. Room for heroes and decks is priced by how much extra the player has already. Everything
// else costs the row's price times the count, so 3 at 20 gems cost 60.
int32_t PriceOf(const ShopItemMst& row, int32_t count, const Msg::PlayerData& player) {
    const ItemMstDataManager& items = *ItemMstDataManager::Instance();
    const auto& stores = player.resource();
    const int32_t type = row.Item.ObjectType;
    switch (type) {
        case Msg::PackObjType_HalfRice:
        case Msg::PackObjType_FullRice:
            return ItemMstDataManager::PriceToFill(
                items.PurchaseRiceRequiredGemRateList, stores.rice_max() - stores.rice(),
                SumOfLevels(player, Msg::Silo), type == Msg::PackObjType_HalfRice);
        case Msg::PackObjType_HalfIron:
        case Msg::PackObjType_FullIron:
            return ItemMstDataManager::PriceToFill(
                items.PurchaseIronRequiredGemRateList, stores.iron_max() - stores.iron(),
                SumOfLevels(player, Msg::IronStorage), type == Msg::PackObjType_HalfIron);
        case Msg::PackObjType_CharacterCapacity:
            return ItemMstDataManager::PriceOfCharaCapacity(player.base_data().extra_chara_num(), count);
        case Msg::PackObjType_DeckCapacity:
            return ItemMstDataManager::PriceOfDeckCapacity(player.base_data().extra_deck_num(), count);
        default:
            return row.Price * count;
    }
}

// Types without a limit here pass at once. A purchase that reaches the limit exactly is still
// allowed. The count means steps for heroes, each adding IncreaseCharaNumPerPurchase places, but
// single places for decks.
Msg::ResultCode CheckRoom(const Msg::PlayerData& player, int32_t type, int32_t count) {
    const PlayerSystemConst& rules = GameRules();
    if (type == Msg::PackObjType_CharacterCapacity &&
        player.base_data().extra_chara_num() + count * rules.IncreaseCharaNumPerPurchase >
            rules.MaxExtraCharaNum)
        return Msg::CharaCapacityIsNotEnough;
    if (type == Msg::PackObjType_DeckCapacity &&
        player.base_data().extra_deck_num() + count > rules.MaxExtraDeckNum)
        return Msg::EquipmentCapacityIsNotEnough;
    return Msg::Success;
}

// Buys one row of the resource or battle item table. The checks come first, so that a refused
// request costs nothing.
Msg::ResultCode BuyRow(Call& call, const ShopItemMst* row, int32_t num, Msg::PurchaseAns& answer) {
    constexpr int32_t MostAtOnce = 10'000;  // with more, the price might not fit into its number
    if (!row || num < 0 || num > MostAtOnce) return Msg::InvalidRequest;
    // A request with the number 0 buys one.
    const int32_t count = std::max(num, 1);
    if (const Msg::ResultCode room = CheckRoom(call.player, row->Item.ObjectType, count);
        room != Msg::Success)
        return room;
    if (!PayGems(call, PriceOf(*row, count, call.player))) return Msg::GemIsNotEnough;
    *answer.add_obj_list() = MakePackObj(row->Item, count);
    // Gives the very object that the answer lists, so the client is told what the player was
    // given.
    Give(call.player, answer.obj_list(0), call.now);
    return Msg::Success;
}

// The things in a pack: all of them if it is a fixed one. Otherwise some are drawn, each by its chance.
std::vector<Msg::PackObjData> Unpack(const ShopGiftPackMst& pack, const ShopGiftPackItemMst& content) {
    std::vector<Msg::PackObjData> things;
    // Adds the things of one group. A fixed pack ignores the number of draws and takes the whole
    // group. Otherwise there are that many independent draws, so the same thing can come up more
    // than once, and an empty group yields nothing.
    const auto take = [&](const std::vector<ShopGiftPackItemData>& group, int32_t drawn) {
        if (content.PackType == ShopGiftPackItemMst::Type::FIXED) {
            for (const ShopGiftPackItemData& item : group) things.push_back(MakePackObj(item.ItemData));
            return;
        }
        for (int32_t i = 0; i < drawn && !group.empty(); ++i) {
            // The draw runs from 0 to 99.99, and each item's percentage is taken off until the
            // rest falls below 0. With items of 30 and 70 percent, a draw of 45 leaves 15 after
            // the first and is negative after the second, which wins. A draw of 29.99 picks the
            // first, but 30 leaves exactly 0 and goes on to the second.
            auto chance = static_cast<float>(RandomFromTo(0, 9999)) / 100;
            const auto found = std::ranges::find_if(group, [&chance](const ShopGiftPackItemData& item) {
                return (chance -= item.DropPercentagae) < 0;
            });
            // If the percentages add up to less than 100, a high draw can pass all items. The last
            // one then takes the remaining chance, so each draw gives something.
            things.push_back(MakePackObj((found == group.end() ? group.back() : *found).ItemData));
        }
    };
    take(content.Group1ItemList, pack.Group1DropCount);
    take(content.Group2ItemList, pack.Group2DropCount);
    return things;
}

// Adds a record if there is none, so the result always refers to an entry in the player's data.
// Even the test for a sold-out offer in BuyOffer may therefore create one.
Msg::EventShopRecord& RecordOf(Msg::PlayerData& player, int32_t shopId) {
    return FindOrAdd(*player.mutable_event_shop_record_list(), &Msg::EventShopRecord::id,
                     &Msg::EventShopRecord::set_id, shopId);
}

// None when the pack isn't in the tables.
std::optional<SoldPack> FindPack(int32_t packId) {
    const ShopGiftPackMst* pack = Tables().GetGiftPackMst(packId);
    const ShopGiftPackItemMst* content = Tables().GetGiftPackItemMst(packId);
    // A pack needs its row in both tables: one has the number of draws, the other the groups.
    if (!pack || !content) return {};
    return SoldPack{.id = packId, .objects = Unpack(*pack, *content)};
}

// Finds the pack of an offer, and counts the purchase.
std::optional<SoldPack> SellOffer(Msg::PlayerData& player, const Msg::EventShop& shop, int64_t now) {
    std::optional<SoldPack> pack = FindPack(shop.pack_id());
    if (!pack) return {};
    Msg::EventShopRecord& record = RecordOf(player, shop.id());
    // Counted only after the pack was found, so a product without a pack leaves the record as it
    // was.
    record.set_purchase_count(record.purchase_count() + 1);
    record.set_last_update_time(now);
    return pack;
}

// Offers come from the player's own list, not from the constant table. Those that the store sells
// are refused here, since their gem price is 0 and they would be free.
Msg::ResultCode BuyOffer(Call& call, int32_t id, Msg::PurchaseAns& answer) {
    const Msg::EventShop* shop = FindById(call.player.event_shop_list(), id);
    if (!shop || shop->purchase_by() != Msg::PurchaseByGem) return Msg::InvalidRequest;
    // The second of the end time itself still counts as open, and an end of 0 never closes the
    // offer.
    const bool isOver = shop->end_time() != 0 && call.now > shop->end_time();
    // The number alone decides, not the type of limitation. Pack 22 has a limit of 3, so its
    // fourth purchase is refused; 0 means no limit.
    const bool isSoldOut =
        shop->limitation_num() > 0 && RecordOf(call.player, id).purchase_count() >= shop->limitation_num();
    if (isOver || isSoldOut) return Msg::InvalidRequest;
    if (!PayGems(call, shop->gem_price())) return Msg::GemIsNotEnough;
    const std::optional<SoldPack> pack = SellOffer(call.player, *shop, call.now);
    if (!pack) return Msg::InvalidRequest;
    answer.set_pack_id(pack->id);
    // GivePack returns what it really gave, so the answer is filled from that and not from the
    // pack.
    for (const Msg::PackObjData& thing : GivePack(call.player, *pack, call.now))
        *answer.add_obj_list() = thing;
    return Msg::Success;
}

// Sells one of the avatar parts that UpdateAvatarOffers has put on show.
Msg::ResultCode BuyIcon(Call& call, int32_t id, Msg::PurchaseAns& answer) {
    const auto& shop = call.player.icon_shop_data();
    const auto offered = {shop.item1(), shop.item2(), shop.item3(), shop.item4()};
    // Empty places hold 0, so an id of 0 would be found among the offered ones. It is ruled out
    // before the search.
    const ShopAvatarMstBase* offer = id ? Tables().GetAvatarOffer(id) : nullptr;
    // Being in the tables isn't enough: the part must also be on show now, or a client could buy
    // any part at any time.
    if (!offer || std::ranges::find(offered, id) == offered.end()) return Msg::InvalidRequest;
    if (!PayGems(call, offer->Price)) return Msg::GemIsNotEnough;
    const ShopAvatarId avatar = offer->GetAvatarID();
    // The row's class tells a picture from the other two. Among those, a border id other than 0
    // means a border, and anything else is sold as a pin.
    const auto* picture = dynamic_cast<const ShopAvatarMst*>(offer);
    *answer.add_obj_list() = picture ? localserver::MakePackObj(Msg::PackObjType_Avarar, picture->AvatarId, 1)
                             : avatar.Border
                                 ? localserver::MakePackObj(Msg::PackObjType_Border, avatar.Border, 1)
                                 : localserver::MakePackObj(Msg::PackObjType_Pin, avatar.Pin, 1);
    Give(call.player, answer.obj_list(0), call.now);
    return Msg::Success;
}

// The shop type decides in which table or list the id is looked up, so the same id can mean
// different things in different shops. Only table rows use the requested number; offers and avatar
// parts are sold one at a time.
Msg::ResultCode Purchase(Call& call, const Msg::PurchaseReq& request, Msg::PurchaseAns& answer) {
    switch (request.shop_type()) {
        case Msg::ShopType_ResourcesShop:
            return BuyRow(call, Tables().GetShopResourceMst(request.id()), request.num(), answer);
        case Msg::ShopType_BattleItemsShop:
            return BuyRow(call, Tables().GetBattleItemMst(request.id()), request.num(), answer);
        case Msg::ShopType_EventShop:
            return BuyOffer(call, request.id(), answer);
        case Msg::ShopType_IconShop:
            return BuyIcon(call, request.id(), answer);
        default:
            return Msg::InvalidRequest;  // gems come from the store
    }
}

// --- Passes and the growth fund --------------------------------------------------------------------------

int64_t BeginOfNextDay(int64_t time) { return BeginOf(DayOf(time) + 1); }

// Earlier versions gave a pass's next gift 24 hours after the last one. Also, the time zone may have changed
// since then.
void UpdateNextGift(Msg::PlayerData& player, int64_t now) {
    const Msg::PlayerVipData& vip = player.vip_data();
    // Nothing to correct when no gift was taken yet, or when the next one can be taken already.
    if (vip.vip_take_reward_time() == 0 || vip.vip_next_takable_time() <= now) return;
    // The smaller time wins, so this can only bring the gift forward. A gift taken at 18:00 with
    // the next one due at 18:00 the day after becomes due when that day begins.
    const int64_t next = std::min(vip.vip_next_takable_time(), BeginOfNextDay(vip.vip_take_reward_time()));
    player.mutable_vip_data()->set_vip_next_takable_time(next);
}

// Gives the daily gift of the pass that is running. A day without a visit isn't made up for, since
// each call gives one gift and moves the next one to the following day.
Msg::ResultCode TakeVipReward(Call& call, const Msg::TakeVipRewardReq&, Msg::TakeVipRewardAns& answer) {
    Msg::PlayerVipData& vip = *call.player.mutable_vip_data();
    const ShopVipMst* pass = Tables().GetShopVipMst(vip.vip_type());
    if (!pass || call.now >= vip.vip_end_time() || call.now < vip.vip_next_takable_time())
        return Msg::InvalidRequest;
    // Entries with an object type of 0 or less are passed over.
    for (const ShopItemData& item : pass->ItemList)
        if (item.ObjectType > 0) Give(call.player, MakePackObj(item), call.now);
    vip.set_vip_take_reward_time(call.now);
    // StartPass keeps this time if it is later than the purchase, so buying another pass on the
    // same day doesn't bring a second gift.
    vip.set_vip_next_takable_time(BeginOfNextDay(call.now));
    answer.set_taken_reward_vip_type(vip.vip_type());
    return Msg::Success;
}

// Pays one tier of the growth fund, once each. The fund counts as bought when its purchase time
// isn't 0, which GivePack sets for the fund's pack.
Msg::ResultCode GetFundItemReward(Call& call, const Msg::GetFundItemRewardReq& request,
                                  Msg::GetFundItemRewardAns&) {
    Msg::FundItemPurchseData& fund = *call.player.mutable_fund_item_purchase_data();
    const ShopGrowthFundMst* tier = Tables().ShopGrowthFundMstList.Find(request.reward_id());
    // The tiers taken are bits of one 32-bit number, so an id above 32 would have no bit.
    if (!tier || tier->Id > 32 || fund.fund_item_purchase_time() == 0) return Msg::InvalidRequest;
    // Tier 1 has bit 0 and tier 32 has bit 31. The shift is done unsigned because that last bit is
    // the sign of an int32_t.
    const auto bit = static_cast<int32_t>(1U << (tier->Id - 1));
    const auto& quest = call.player.quest();
    const bool isAtTheEnd = quest.current_quest_id() == quest.last_cleared_quest_id();
    // The hundreds of the quest id are compared with the tier's value, and the hundred that the
    // player is still in doesn't count. At quest 305 he reaches tiers up to 2; if 305 is also the
    // last quest he cleared, there is none after it yet, and tier 3 is reached too.
    const bool isReached = tier->Type == ShopGrowthFundMst::GrowthFundType::NO_CONDITION ||
                           quest.current_quest_id() / 100 - (isAtTheEnd ? 0 : 1) >= tier->Value;
    if (fund.fund_item_taken_flag() & bit || !isReached) return Msg::InvalidRequest;
    fund.set_fund_item_taken_flag(fund.fund_item_taken_flag() | bit);
    Give(call.player, MakePackObj(tier->Item), call.now);
    return Msg::Success;
}

}  // namespace

// Looks for the product in three places in turn: packs of gems, conditional products such as the
// fund, and the player's offers. Only the last one changes the player's data, by counting the
// purchase.
std::optional<SoldPack> UnpackProduct(Msg::PlayerData& player, int32_t pcId, int64_t now) {
    const auto& gems = Tables().ShopGemMstList;
    if (const auto row = std::ranges::find(gems, pcId, &ShopGemsMst::PcId); row != gems.end()) {
        std::optional<SoldPack> pack = FindPack(row->Id);
        const std::optional<SoldPack> first = FindPack(row->PackIdFirstPurchase);
        // Both contents are handed over, because GivePack decides by the player's flags which one
        // he gets. Without a first-purchase pack the list stays empty, and GivePack then gives the
        // normal objects.
        if (pack && first) pack->firstTimeObjects = first->objects;
        return pack;
    }
    if (const ShopConditionMst* other = Tables().GetShopConditionMst(pcId)) return FindPack(other->PackId);
    // A player who has paid gets the goods, even if the offer has just ended.
    const auto& offers = player.event_shop_list();
    const auto shop =
        std::ranges::find(offers, pcId, [](const Msg::EventShop& offer) { return offer.pc_id(); });
    // SellOffer checks neither the end nor the limit, as BuyOffer does for gems, so a paid order
    // goes through and is still counted.
    return shop == offers.end() ? std::nullopt : SellOffer(player, *shop, now);
}

// The updates write the lists and times that the handlers below rely on: BuyOffer reads the
// offers, BuyIcon the parts on show, and TakeVipReward the time of the next gift.
void AddShopHandlers(Handlers& handlers) {
    handlers.AddTimedUpdate(UpdateOffers);
    handlers.AddTimedUpdate(UpdateAvatarOffers);
    handlers.AddTimedUpdate(UpdateNextGift);
    handlers.Add(Purchase);
    handlers.Add(TakeVipReward);
    handlers.Add(GetFundItemReward);
}

}  // namespace game::localserver
