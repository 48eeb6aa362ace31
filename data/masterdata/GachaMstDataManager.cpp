/*
 * Reads the gacha tables and decides which of the server's event gachas the present player can use
 * now. IsValid checks the event, its row, its period and the purchases; both list functions pass
 * each event through it first and rely on the row being there. The daily reset time, a plain
 * number in the table, becomes a moment that decides about free draws.
 */
#include "data/masterdata/GachaMstDataManager.h"

#include <algorithm>
#include <tuple>

#include "data/playerdata/ItemComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameData.pb.h"
#include "engine/base/Log.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/StringExtension.h"

namespace game {
namespace {

constexpr const char* TutorialTable = "tutorial_drop";

const ItemComponent* PlayerItems() {
    const Player* player = PlayerManager::Player();
    return player ? player->ItemAttr : nullptr;
}

}  // namespace

GachaMstData::GachaMstData() {
    std::string charas = Text("s_popup_character");
    // Spaces, tabs and line breaks are dropped before splitting, so "101, 102" gives 101 and 102.
    std::erase_if(charas, [](char c) { return c == ' ' || (c >= '\t' && c <= '\r'); });
    if (charas.empty()) return;
    for (const std::string_view chara : StringExtension::Split(charas, ','))
        PopCharaId.push_back(StringExtension::ToInt(chara, 0));
}

GachaMstDataManager::GachaMstDataManager() = default;
GachaMstDataManager::~GachaMstDataManager() = default;

bool GachaMstDataManager::SetupFromMstData() {
    if (!HasMstTables({TutorialTable}) || !ReadMstTables(GachaMstList)) return false;
    // Both numbers belong to a table as a whole, not to one of its rows.
    TutorialTrainCard = FindMstTable(TutorialTable)->GetIntAttributeValue("n_training_chara");
    FreeGachaResetTime = FindMstTable(GachaMstList.Table())->GetIntAttributeValue("n_daily_gacha_reset_time");
    return true;
}

bool GachaMstDataManager::IsValid(const Msg::EventGacha& event) const {
    const GachaMstData* gacha = GetGachaMst(event.master_id());
    if (!event.enabled()) return false;
    if (!gacha) {
        engine::LogOnce(engine::Log::Level::Warning,
                        engine::Format("Master data: there is no gacha {0}", event.master_id()));
        return false;
    }
    const int64_t now = DateTimeUtil::GetNowTimestamp();
    // An end of 0 means no period at all, and the start is then ignored too. Otherwise the start
    // belongs to the period and the end doesn't.
    if (event.end_time() != 0 && (now < event.start_time() || now >= event.end_time())) return false;

    // A negative limit means any number of purchases.
    if (gacha->MaxPurchaseNum < 0) return true;
    const ItemComponent* items = PlayerItems();
    const auto record = items ? items->EventGachaRecordList.GetData(event.master_id()) : nullptr;
    if (!record || record->PurchaseCount < gacha->MaxPurchaseNum) return true;
    // All draws are used up, but the last one can still be repeated.
    return items->RedrawGachaData.RedrawGachaId == event.master_id();
}

std::vector<int32_t> GachaMstDataManager::GetValidEventGachaId() const {
    const ItemComponent* items = PlayerItems();
    if (!items) return {};
    const TimeSpan reset = GetGachaResetTime().TimeOfDay();
    // Sorted: free ones first, then by the server's order, then the higher gacha id, then the lower event id.
    std::vector<std::tuple<bool, int32_t, int32_t, int32_t>> valid;
    for (const auto& [id, event] : items->EventGachaList) {
        if (!IsValid(*event)) continue;
        const GachaMstData& gacha = *GetGachaMst(event->master_id());
        const bool isFree = gacha.FreeGachaNum >= 1 && items->CanPlayFreeGacha(id, reset);
        // The whole tuple is sorted in descending order, so the event id is negated to put the
        // lower one first: 3 and 5 become -3 and -5, and -3 leads.
        valid.emplace_back(isFree, event->order_num(), gacha.Id, -id);
    }
    std::ranges::sort(valid, std::greater());
    std::vector<int32_t> ids;
    for (const auto& [isFree, order, gachaId, minusId] : valid) ids.push_back(-minusId);
    return ids;
}

// Keeps the order of EventGachaList, unlike GetValidEventGachaId.
std::vector<int32_t> GachaMstDataManager::GetValidEventGachaRedrawId() const {
    std::vector<int32_t> ids;
    if (const ItemComponent* items = PlayerItems())
        for (const auto& [id, event] : items->EventGachaList)
            if (IsValid(*event) && GetGachaMst(event->master_id())->RedrawNum >= 2) ids.push_back(id);
    return ids;
}

DateTime GachaMstDataManager::GetGachaResetTime() const {
    // The number is read as hours and minutes: 430 is 4:30. Values outside the clock are clamped,
    // so 2575 becomes 23:59.
    const int hour = std::clamp(FreeGachaResetTime / 100, 0, 23);
    const int minute = std::clamp(FreeGachaResetTime % 100, 0, 59);
    const DateTime now = DateTime::Since1970(DateTimeUtil::GetNowTimestamp());
    const DateTime today = DateTimeUtil::ConvertToESTDateTime(now).Date();
    // The reset is set on today's EST date, then the distance between now and EST is added to
    // leave EST again. At five hours, 4:30 becomes 9:30. The result is today's reset even when it
    // has already passed.
    const DateTime reset = today + TimeSpan::FromHours(hour) + TimeSpan::FromSeconds(minute * 60) +
                           (now - DateTimeUtil::ConvertToESTDateTime(now));
    return DateTimeUtil::ConvertUnixTimeToDateTime(reset.MillisecondsSince1970());
}

}  // namespace game
