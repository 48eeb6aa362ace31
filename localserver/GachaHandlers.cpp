/*
 * Serves the requests for draws and keeps the player's offers and free draws up to date. PlayGacha
 * finds the offer in the player's list, then its entry in the tables, counts the draw against the
 * gacha's limit, takes the price and only then draws the prizes and gives them. Gachas of the type
 * RedrawType go through DrawAnew instead: their result waits as text in the player's
 * redraw_gacha_data until a later request takes it, and while it waits no other gacha can be
 * drawn. The tutorial's heroes are handed out without chance or price.
 */
#include <algorithm>

#include "data/masterdata/CharaMstDataManager.h"
#include "data/masterdata/EquipMstDataManager.h"
#include "data/masterdata/GachaMstDataManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "framework/shared/StringExtension.h"
#include "localserver/Chance.h"
#include "localserver/Handlers.h"
#include "localserver/Inventory.h"
#include "localserver/Lists.h"
#include "localserver/Sales.h"
#include "localserver/Times.h"

// The draws: what is offered, what they cost, and what they bring.
namespace game::localserver {
namespace {

// UpdateOffers leaves this id out, so it gets no entry in the list in which PlayGacha looks up
// offers. GetTutorialGacha reads it from the tables directly.
constexpr int32_t TutorialGacha = 99993;
constexpr int32_t EquipmentType = 2;  // of a gacha that brings equipment

using Prizes = std::vector<std::pair<Msg::PackObjType, int32_t>>;  // with ids of the tables

// Offers all gachas of the tables but the tutorial's at all times, the last ones first. When a festival ends,
// the next one begins.
void UpdateOffers(Msg::PlayerData& player, int64_t now) {
    // The id of the one gacha whose period is renewed here. The times of the others aren't
    // touched.
    constexpr int32_t Festival = 2;
    for (const GachaMstData& gacha : GachaMstDataManager::Instance()->GachaMstList) {
        if (gacha.Id == TutorialGacha) continue;
        auto& offers = *player.mutable_event_gacha_list();
        // An offer that is already in the list is kept, so running this again adds nothing twice.
        auto event = std::ranges::find(offers, gacha.Id, &Msg::EventGacha::master_id);
        if (event == offers.end()) {
            Msg::EventGacha& added = *offers.Add();
            added.set_id(gacha.Id);
            added.set_master_id(gacha.Id);
            added.set_enabled(true);
            added.set_order_num(gacha.Id);
            // Add may have moved the list's storage, so the iterator is taken anew. The new offer
            // is the last one.
            event = offers.end() - 1;
        }
        if (gacha.Id != Festival) continue;
        // A newly added offer has the end time 0, so its first festival begins at once.
        if (now >= event->end_time()) {
            // Rounds down to a multiple of FestivalLasts, so that periods follow each other
            // without gaps, whenever the player shows up. If a festival lasted 10 and now were 37,
            // it would run from 30 to 40. After a long absence this leads straight to the current
            // period.
            event->set_start_time(now / FestivalLasts * FestivalLasts);
            event->set_end_time(event->start_time() + FestivalLasts);
            event->set_last_update_time(now);
        }
        event->set_highlight(IsAnnounced(player, event->end_time(), now));
    }
}

// --- What is drawn ---------------------------------------------------------------------------------------

int32_t DrawRarity() {
    // The conditions are tried from the top: 1 to 5 brings rarity 5, 6 to 20 rarity 4, 21 to 60
    // rarity 3 and the rest rarity 2. With all numbers equally likely these are 5, 15, 40 and 40
    // percent.
    const int32_t drawn = RandomFromTo(1, 100);
    return drawn <= 5 ? 5 : drawn <= 20 ? 4 : drawn <= 60 ? 3 : 2;
}

// Heroes on the gacha's banner are drawn at least as often as all others of their rarity together.
int32_t DrawChara(const GachaMstData& gacha, int32_t rarity) {
    const auto& charas = CharaMstDataManager::Instance()->CharaMstList;
    // The rarity is settled before the banner is looked at, so a banner doesn't change the chances
    // of the rarities. If no hero on it has this rarity, the id isn't above 0 and the draw below
    // decides alone.
    const int32_t named = RandomId(charas, [&](const CharaMstData& chara) {
        return chara.Rarity == rarity && std::ranges::count(gacha.PopCharaId, chara.Id) > 0;
    });
    // The draw below doesn't leave out the heroes on the banner, so they get a share of the other
    // half as well.
    if (named > 0 && Happens(50)) return named;
    return RandomId(charas,
                    [&](const CharaMstData& chara) { return chara.Rarity == rarity && !chara.IsTrainer(); });
}

// Each of the ten prizes gets its own rarity, independently of the others. Nothing is guaranteed,
// and the same id can come up more than once.
Prizes DrawAll(const GachaMstData& gacha, bool isTen) {
    Prizes prizes;
    for (int i = 0; i < (isTen ? 10 : 1); ++i) {
        const int32_t rarity = DrawRarity();
        if (gacha.Type == EquipmentType) {
            const int32_t id = RandomId(EquipMstDataManager::Instance()->EquipMstList,
                                        [&](const EquipMstData& equip) { return equip.Rarity == rarity; });
            // The type has to go along with the id, since GiveAll and Write can't tell from the
            // number alone which table it belongs to.
            prizes.emplace_back(Msg::PackObjType_Equipment, id);
        } else {
            prizes.emplace_back(Msg::PackObjType_Character, DrawChara(gacha, rarity));
        }
    }
    return prizes;
}

// Gives the prizes to the player. The answer names them by the ids of his new records, not by those of the
// tables.
void GiveAll(Call& call, const Prizes& prizes, Msg::PlayGachaAns& answer) {
    for (const auto& [type, id] : prizes) {
        // The id of the new record is read from the end of the player's list, so it has to be read
        // right after each Give, before the next prize adds another record.
        Give(call.player, MakePackObj(type, id, 1), call.now);
        auto& drawn = *answer.add_new_obj_list();
        drawn.set_type(type);
        drawn.set_id(type == Msg::PackObjType_Equipment ? call.player.equip_data_list().rbegin()->id()
                                                        : call.player.chara_data_list().rbegin()->id());
    }
}

// --- What it costs ---------------------------------------------------------------------------------------

// When the free draws last came back: once a day at FreeGachaResetTime, which is hhmm in the time zone UTC-5.
int64_t LastFreeDrawReset(int64_t now) {
    // For example, 400 gives 4 * 60 + 0 + 300 = 540 minutes, which is 09:00 UTC. At 08:00 UTC, now
    // less the offset falls on 23:00 of the day before. This is rounded down to midnight, and
    // adding the offset again gives 09:00 of yesterday.
    const int32_t hhmm = GachaMstDataManager::Instance()->FreeGachaResetTime;
    const int64_t offset = (hhmm / 100 * 60 + hhmm % 100 + 5 * 60) * Minute;
    return (now - offset) / Day * Day + offset;
}

// One free draw from reset to reset. The record holds the reset before the draw: the client offers the next
// draw a day after the reset on the record's date, which would be too late for a draw earlier on that date.
Msg::ResultCode TakeFreeDraw(Call& call, const GachaMstData& gacha, int32_t eventId) {
    // A number below 1 means that this gacha has no free draws.
    if (gacha.FreeGachaNum < 1) return Msg::InvalidRequest;
    // The records go by the id of the offer, not by that of the table. A new one has the time 0,
    // which lies before the current reset, so the first free draw is granted.
    Msg::DailyFreeGachaRecord& record = FindOrAdd(*call.player.mutable_daily_free_gacha_record_list(),
                                                  &Msg::DailyFreeGachaRecord::event_gacha_id,
                                                  &Msg::DailyFreeGachaRecord::set_event_gacha_id, eventId);
    const int64_t reset = LastFreeDrawReset(call.now);
    if (record.last_update_time() >= reset) return Msg::DailyFreeGachaIsAlreadyPlayed;
    record.set_last_update_time(reset);
    return Msg::Success;
}

// Earlier versions stored the time of the draw itself.
void UpdateFreeDraws(Msg::PlayerData& player, int64_t) {
    // This can run any number of times: a time that is a reset already, less the offset, is a
    // whole number of days and so is mapped to itself.
    for (Msg::DailyFreeGachaRecord& record : *player.mutable_daily_free_gacha_record_list())
        record.set_last_update_time(LastFreeDrawReset(record.last_update_time()));
}

// Takes the price in the way the client has chosen. A price below 1 in the tables means that the
// gacha can't be paid for in this way, so it is refused rather than given for nothing. Ways that
// aren't listed are refused too, as are ten free draws at once.
Msg::ResultCode Pay(Call& call, const GachaMstData& gacha, const Msg::PlayGachaReq& request) {
    const bool isTen = request.is_10x_loot();
    switch (request.play_gacha_by()) {
        case Msg::ByDailyFreeGacha:
            return isTen ? Msg::InvalidRequest : TakeFreeDraw(call, gacha, request.event_gacha_id());
        case Msg::ByGem: {
            // Ten draws have a price of their own in the tables, which needn't be ten times that
            // of one.
            const int32_t gems = isTen ? gacha.GemNum2 : gacha.GemNum1;
            if (gems < 1) return Msg::InvalidRequest;
            return Take(call.player, MakePackObj(Msg::PackObjType_Gem, 0, gems)) ? Msg::Success
                                                                                 : Msg::GemIsNotEnough;
        }
        case Msg::ByToken: {
            const int32_t tokens = isTen ? gacha.GachaCoinNum2 : gacha.GachaCoinNum;
            if (tokens < 1) return Msg::InvalidRequest;
            return Take(call.player, MakePackObj(Msg::PackObjType_GeneralItem, gacha.GachaCoinId, tokens))
                       ? Msg::Success
                       : Msg::ItemIsNotEnough;
        }
        case Msg::ByFriendPoint: {
            auto& social = *call.player.mutable_social_properties();
            // Friend points have only one price in the tables, so ten draws cost ten times as
            // much: 200 becomes 2000. They are kept in the social properties and are compared and
            // subtracted here, without Take.
            const int32_t points = gacha.FriendPoint * (isTen ? 10 : 1);
            if (points < 1) return Msg::InvalidRequest;
            if (social.friend_point() < points) return Msg::ResourcesIsNotEnough;
            social.set_friend_point(social.friend_point() - points);
            return Msg::Success;
        }
        default:
            return Msg::InvalidRequest;
    }
}

Msg::ResultCode CountPurchase(Call& call, const GachaMstData& gacha) {
    // A negative limit stands for none, and then no record is kept. A limit of 0 refuses even the
    // first draw, since a new record's count of 0 reaches it already.
    if (gacha.MaxPurchaseNum < 0) return Msg::Success;
    Msg::EventGachaRecord& record =
        FindOrAdd(*call.player.mutable_event_gacha_record_list(), &Msg::EventGachaRecord::master_id,
                  &Msg::EventGachaRecord::set_master_id, gacha.Id);
    if (record.purchase_count() >= gacha.MaxPurchaseNum) return Msg::YouCanNotPlayTheGachaAnymore;
    // Ten draws at once count as one purchase.
    record.set_purchase_count(record.purchase_count() + 1);
    record.set_last_update_time(call.now);
    return Msg::Success;
}

// --- Results that can be drawn anew ----------------------------------------------------------------------

std::string Write(const Prizes& prizes) {
    // Two prizes become, for example, "1,203;1,77": type and id with a comma between them, and a
    // semicolon before each prize but the first. Read has to understand the same form, and results
    // in this form are stored with the player, so both have to change together.
    std::string text;
    for (const auto& [type, id] : prizes)
        text += (text.empty() ? "" : ";") + std::to_string(type) + "," + std::to_string(id);
    return text;
}

Prizes Read(const std::string& text) {
    Prizes prizes;
    for (const std::string_view entry : StringExtension::Split(text, ';')) {
        const auto parts = StringExtension::Split(entry, ',');
        // Anything that isn't a pair is skipped, such as an empty entry.
        if (parts.size() == 2)
            prizes.emplace_back(static_cast<Msg::PackObjType>(StringExtension::ToInt(parts[0], 0)),
                                StringExtension::ToInt(parts[1], 0));
    }
    return prizes;
}

// Only the first draw costs something. The player owns nothing of a result until he takes it.
Msg::ResultCode DrawAnew(Call& call, const GachaMstData& gacha, const Msg::PlayGachaReq& request,
                         Msg::PlayGachaAns& answer) {
    auto& pending = *call.player.mutable_redraw_gacha_data();
    // The id 0 means that no result is waiting. If one is, PlayGacha has already made sure that it
    // is of this gacha and that the client wants to draw.
    if (pending.redraw_gacha_id() == 0) {
        if (const auto result = CountPurchase(call, gacha); result != Msg::Success) return result;
        if (const auto result = Pay(call, gacha, request); result != Msg::Success) return result;
        pending.set_redraw_gacha_id(gacha.Id);
        pending.set_redraw_event_id(request.event_gacha_id());
        pending.set_redraw_start_time(call.now);
        pending.set_redraw_count(0);
    } else if (pending.redraw_count() >= gacha.RedrawNum) {
        // The last result stays stored and can still be taken.
        return Msg::YouCanNotRedrawGachaAnymore;
    } else {
        // The first draw isn't counted here. With a RedrawNum of 3 the player sees up to four
        // results.
        pending.set_redraw_count(pending.redraw_count() + 1);
    }
    const Prizes prizes = DrawAll(gacha, request.is_10x_loot());
    // Replaces the result before it, which is lost from then on.
    pending.set_redraw_result(Write(prizes));
    for (const auto& [type, id] : prizes) {
        auto& drawn = *answer.add_new_obj_list();
        drawn.set_type(type);
        // These are ids of the tables, unlike those from GiveAll, since there are no records of
        // these prizes yet.
        drawn.set_id(id);
    }
    return Msg::Success;
}

// --- The requests ----------------------------------------------------------------------------------------

Msg::ResultCode PlayGacha(Call& call, const Msg::PlayGachaReq& request, Msg::PlayGachaAns& answer) {
    auto& pending = *call.player.mutable_redraw_gacha_data();
    const bool isPending = pending.redraw_gacha_id() != 0;
    // Taking a result needs neither the offer nor the tables' entry, so it still works when the
    // offer is gone.
    if (request.redraw_option() == Msg::RedrawGachaOption_TakeResult) {
        if (!isPending || pending.redraw_event_id() != request.event_gacha_id()) return Msg::InvalidRequest;
        GiveAll(call, Read(pending.redraw_result()), answer);
        // Also resets the gacha's id to 0. Otherwise the same result could be taken again, and no
        // other gacha could be drawn.
        pending.Clear();
        return Msg::Success;
    }
    // The request names the offer, and the offer names the gacha of the tables. If either is
    // missing, the event counts as over.
    const Msg::EventGacha* event = FindById(call.player.event_gacha_list(), request.event_gacha_id());
    const GachaMstData* gacha =
        event ? GachaMstDataManager::Instance()->GetGachaMst(event->master_id()) : nullptr;
    if (!gacha) return Msg::EventIsEnd;
    // While a result waits, the only draw that gets through is another one from the same gacha.
    if (isPending &&
        (pending.redraw_gacha_id() != gacha->Id || request.redraw_option() != Msg::RedrawGachaOption_Draw))
        return Msg::YouMustFinishTheRedrawGachaFirst;
    if (gacha->Type == GachaMstData::RedrawType) return DrawAnew(call, *gacha, request, answer);
    // The limit comes before the price, so that a player who has reached it doesn't pay.
    if (const auto result = CountPurchase(call, *gacha); result != Msg::Success) return result;
    if (const auto result = Pay(call, *gacha, request); result != Msg::Success) return result;
    GiveAll(call, DrawAll(*gacha, request.is_10x_loot()), answer);
    return Msg::Success;
}

Msg::ResultCode GetTutorialGacha(Call& call, const Msg::GetTutorialGachaReq& request,
                                 Msg::GetTutorialGachaAns& answer) {
    const GachaMstData* gacha = GachaMstDataManager::Instance()->GetGachaMst(TutorialGacha);
    if (!gacha) return Msg::FatalErrorGachaDataIsMissing;
    // The player gets every hero on this gacha's banner, and the tutorial moves on in the same
    // request.
    for (const int32_t hero : gacha->PopCharaId) {
        Give(call.player, MakePackObj(Msg::PackObjType_Character, hero, 1), call.now);
        answer.add_result_chara_id_list(call.player.chara_data_list().rbegin()->id());
    }
    call.player.mutable_quest()->set_tutorial_id(request.next_tutorial_id());
    return Msg::Success;
}

}  // namespace

void AddGachaHandlers(Handlers& handlers) {
    // The two updates change different lists of the player, so neither depends on the other having
    // run.
    handlers.AddTimedUpdate(UpdateOffers);
    handlers.AddTimedUpdate(UpdateFreeDraws);
    handlers.Add(PlayGacha);
    handlers.Add(GetTutorialGacha);
}

}  // namespace game::localserver
