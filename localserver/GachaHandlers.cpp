#include <algorithm>
#include <random>

#include "data/masterdata/CharaMstDataManager.h"
#include "data/masterdata/EquipMstDataManager.h"
#include "data/masterdata/GachaMstDataManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "framework/StringExtension.h"
#include "localserver/Handlers.h"
#include "localserver/Sales.h"
#include "localserver/Things.h"

// The draws: what is offered, what they cost, and who comes.
namespace game::localserver {
namespace {

constexpr int32_t TutorialGacha = 99993;
constexpr int32_t EquipmentType = 2;  // of a gacha that brings equipment

using Prizes = std::vector<std::pair<Msg::PackObjType, int32_t>>;  // with ids of the tables

int Below(size_t end) {
    static thread_local std::mt19937 random(std::random_device{}());
    return std::uniform_int_distribution(0, static_cast<int>(end) - 1)(random);
}

// All of the tables' gachas, all the time. The last ones stand first. The festival begins anew every two
// weeks.
void Offer(Msg::PlayerData& player, int64_t now) {
    constexpr int32_t Festival = 2;
    constexpr int64_t Lasts = 14 * 24 * 3'600'000LL;
    for (const GachaMstData& gacha : GachaMstDataManager::Instance()->GachaMstList) {
        if (gacha.Id == TutorialGacha) continue;
        auto& offers = *player.mutable_event_gacha_list();
        auto event = std::ranges::find(offers, gacha.Id, &Msg::EventGacha::master_id);
        if (event == offers.end()) {
            Msg::EventGacha& added = *offers.Add();
            added.set_id(gacha.Id);
            added.set_master_id(gacha.Id);
            added.set_enabled(true);
            added.set_order_num(gacha.Id);
            event = offers.end() - 1;
        }
        if (gacha.Id != Festival) continue;
        if (now >= event->end_time()) {
            event->set_start_time(now / Lasts * Lasts);
            event->set_end_time(event->start_time() + Lasts);
            event->set_last_update_time(now);
        }
        event->set_highlight(IsAnnounced(player, event->end_time(), now));
    }
}

// --- Who comes -------------------------------------------------------------------------------------------

int32_t DrawRarity() {
    const int drawn = Below(100);
    return drawn < 5 ? 5 : drawn < 20 ? 4 : drawn < 60 ? 3 : 2;
}

template <class List, class IsSuch>
int32_t OneOf(const List& rows, IsSuch isSuch) {
    std::vector<int32_t> ids;
    for (const auto& row : rows)
        if (isSuch(row)) ids.push_back(row.Id);
    return ids.empty() ? 0 : ids[Below(ids.size())];
}

// Those on the banner come as often as all others of their rarity together.
int32_t DrawChara(const GachaMstData& gacha, int32_t rarity) {
    const auto& charas = CharaMstDataManager::Instance()->CharaMstList;
    const int32_t named = OneOf(charas, [&](const CharaMstData& chara) {
        return chara.Rarity == rarity && std::ranges::count(gacha.PopCharaId, chara.Id) > 0;
    });
    if (named > 0 && Below(2) == 0) return named;
    return OneOf(charas,
                 [&](const CharaMstData& chara) { return chara.Rarity == rarity && !chara.IsTrainer(); });
}

Prizes DrawAll(const GachaMstData& gacha, bool isTen) {
    Prizes prizes;
    for (int i = 0; i < (isTen ? 10 : 1); ++i) {
        const int32_t rarity = DrawRarity();
        if (gacha.Type == EquipmentType) {
            const int32_t id = OneOf(EquipMstDataManager::Instance()->EquipMstList,
                                     [&](const EquipMstData& equip) { return equip.Rarity == rarity; });
            prizes.emplace_back(Msg::PackObjType_Equipment, id);
        } else {
            prizes.emplace_back(Msg::PackObjType_Character, DrawChara(gacha, rarity));
        }
    }
    return prizes;
}

// The answer names the records that they have become.
void GiveAll(Call& call, const Prizes& prizes, Msg::PlayGachaAns& answer) {
    for (const auto& [type, id] : prizes) {
        Give(call.player, Thing(type, id, 1), call.now);
        auto& drawn = *answer.add_new_obj_list();
        drawn.set_type(type);
        drawn.set_id(type == Msg::PackObjType_Equipment ? call.player.equip_data_list().rbegin()->id()
                                                        : call.player.chara_data_list().rbegin()->id());
    }
}

// --- What it costs ---------------------------------------------------------------------------------------

// Once between two of the moments at which it comes back: hhmm, five hours behind Greenwich.
Msg::ResultCode TakeFreeDraw(Call& call, const GachaMstData& gacha, int32_t eventId) {
    constexpr int64_t Minute = 60'000, Day = 24 * 60 * Minute;
    if (gacha.FreeGachaNum < 1) return Msg::InvalidRequest;
    const int32_t reset = GachaMstDataManager::Instance()->FreeGachaResetTime;
    const int64_t offset = (reset / 100 * 60 + reset % 100 + 5 * 60) * Minute;
    auto& records = *call.player.mutable_daily_free_gacha_record_list();
    auto record = std::ranges::find_if(
        records, [eventId](const auto& entry) { return entry.event_gacha_id() == eventId; });
    if (record == records.end()) {
        records.Add()->set_event_gacha_id(eventId);
        record = records.end() - 1;
    } else if ((record->last_update_time() - offset) / Day == (call.now - offset) / Day) {
        return Msg::DailyFreeGachaIsAlreadyPlayed;
    }
    record->set_last_update_time(call.now);
    return Msg::Success;
}

Msg::ResultCode Pay(Call& call, const GachaMstData& gacha, const Msg::PlayGachaReq& request) {
    const bool isTen = request.is_10x_loot();
    switch (request.play_gacha_by()) {
        case Msg::ByDailyFreeGacha:
            return isTen ? Msg::InvalidRequest : TakeFreeDraw(call, gacha, request.event_gacha_id());
        case Msg::ByGem: {
            const int32_t gems = isTen ? gacha.GemNum2 : gacha.GemNum1;
            if (gems < 1) return Msg::InvalidRequest;
            return Take(call.player, Thing(Msg::PackObjType_Gem, 0, gems)) ? Msg::Success
                                                                           : Msg::GemIsNotEnough;
        }
        case Msg::ByToken: {
            const int32_t tokens = isTen ? gacha.GachaCoinNum2 : gacha.GachaCoinNum;
            if (tokens < 1) return Msg::InvalidRequest;
            return Take(call.player, Thing(Msg::PackObjType_GeneralItem, gacha.GachaCoinId, tokens))
                       ? Msg::Success
                       : Msg::ItemIsNotEnough;
        }
        case Msg::ByFriendPoint: {
            auto& social = *call.player.mutable_social_properties();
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
    if (gacha.MaxPurchaseNum < 0) return Msg::Success;
    auto& records = *call.player.mutable_event_gacha_record_list();
    auto record =
        std::ranges::find_if(records, [&](const auto& entry) { return entry.master_id() == gacha.Id; });
    if (record == records.end()) {
        records.Add()->set_master_id(gacha.Id);
        record = records.end() - 1;
    }
    if (record->purchase_count() >= gacha.MaxPurchaseNum) return Msg::YouCanNotPlayTheGachaAnymore;
    record->set_purchase_count(record->purchase_count() + 1);
    record->set_last_update_time(call.now);
    return Msg::Success;
}

// --- Results that can be drawn anew ----------------------------------------------------------------------

std::string Store(const Prizes& prizes) {
    std::string stored;
    for (const auto& [type, id] : prizes)
        stored += (stored.empty() ? "" : ";") + std::to_string(type) + "," + std::to_string(id);
    return stored;
}

Prizes Stored(const std::string& stored) {
    Prizes prizes;
    for (const std::string_view entry : StringExtension::Split(stored, ';')) {
        const auto parts = StringExtension::Split(entry, ',');
        if (parts.size() == 2)
            prizes.emplace_back(static_cast<Msg::PackObjType>(StringExtension::ToInt(parts[0], 0)),
                                StringExtension::ToInt(parts[1], 0));
    }
    return prizes;
}

// The first draw costs, those after it don't. Nothing is the player's until he takes it.
Msg::ResultCode DrawAnew(Call& call, const GachaMstData& gacha, const Msg::PlayGachaReq& request,
                         Msg::PlayGachaAns& answer) {
    auto& pending = *call.player.mutable_redraw_gacha_data();
    if (pending.redraw_gacha_id() == 0) {
        if (const auto result = CountPurchase(call, gacha); result != Msg::Success) return result;
        if (const auto result = Pay(call, gacha, request); result != Msg::Success) return result;
        pending.set_redraw_gacha_id(gacha.Id);
        pending.set_redraw_event_id(request.event_gacha_id());
        pending.set_redraw_start_time(call.now);
        pending.set_redraw_count(0);
    } else if (pending.redraw_count() >= gacha.RedrawNum) {
        return Msg::YouCanNotRedrawGachaAnymore;
    } else {
        pending.set_redraw_count(pending.redraw_count() + 1);
    }
    const Prizes prizes = DrawAll(gacha, request.is_10x_loot());
    pending.set_redraw_result(Store(prizes));
    for (const auto& [type, id] : prizes) {
        auto& drawn = *answer.add_new_obj_list();
        drawn.set_type(type);
        drawn.set_id(id);
    }
    return Msg::Success;
}

// --- The requests ----------------------------------------------------------------------------------------

Msg::ResultCode PlayGacha(Call& call, const Msg::PlayGachaReq& request, Msg::PlayGachaAns& answer) {
    auto& pending = *call.player.mutable_redraw_gacha_data();
    const bool isPending = pending.redraw_gacha_id() != 0;
    if (request.redraw_option() == Msg::RedrawGachaOption_TakeResult) {
        if (!isPending || pending.redraw_event_id() != request.event_gacha_id()) return Msg::InvalidRequest;
        GiveAll(call, Stored(pending.redraw_result()), answer);
        pending.Clear();
        return Msg::Success;
    }
    const auto event = std::ranges::find_if(call.player.event_gacha_list(), [&](const auto& offered) {
        return offered.id() == request.event_gacha_id();
    });
    const GachaMstData* gacha = event != call.player.event_gacha_list().end()
                                    ? GachaMstDataManager::Instance()->GetGachaMst(event->master_id())
                                    : nullptr;
    if (!gacha) return Msg::EventIsEnd;
    if (isPending &&
        (pending.redraw_gacha_id() != gacha->Id || request.redraw_option() != Msg::RedrawGachaOption_Draw))
        return Msg::YouMustFinishTheRedrawGachaFirst;
    if (gacha->Type == GachaMstData::RedrawType) return DrawAnew(call, *gacha, request, answer);
    if (const auto result = CountPurchase(call, *gacha); result != Msg::Success) return result;
    if (const auto result = Pay(call, *gacha, request); result != Msg::Success) return result;
    GiveAll(call, DrawAll(*gacha, request.is_10x_loot()), answer);
    return Msg::Success;
}

Msg::ResultCode GetTutorialGacha(Call& call, const Msg::GetTutorialGachaReq& request,
                                 Msg::GetTutorialGachaAns& answer) {
    const GachaMstData* gacha = GachaMstDataManager::Instance()->GetGachaMst(TutorialGacha);
    if (!gacha) return Msg::FatalErrorGachaDataIsMissing;
    for (const int32_t hero : gacha->PopCharaId) {
        Give(call.player, Thing(Msg::PackObjType_Character, hero, 1), call.now);
        answer.add_result_chara_id_list(call.player.chara_data_list().rbegin()->id());
    }
    call.player.mutable_quest()->set_tutorial_id(request.next_tutorial_id());
    return Msg::Success;
}

}  // namespace

void AddGachaHandlers(Handlers& handlers) {
    handlers.OnTime(Offer);
    handlers.Add(PlayGacha);
    handlers.Add(GetTutorialGacha);
}

}  // namespace game::localserver
