/*
 * Decides whether a scheduled event is open and words the time it has left. Each kind of event has
 * its own flags that can close it early, and all share the same test of the time span. Event
 * dungeons also compare the application's version with the one their area asks for.
 */
#include "data/playerdata/EventExtensions.h"

#include <sstream>
#include <vector>

#include "data/masterdata/DungeonMstDataManager.h"
#include "data/protocol/schema/GameData.pb.h"
#include "engine/system/System.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/StringExtension.h"

namespace game {
namespace {

template <class Event>
bool IsNow(const Event& event) {
    // The clock is read once, so both ends are compared with the same moment. From 100 to 200, an
    // event is open at 100 and 199 but not at 200.
    const int64_t now = DateTimeUtil::GetNowTimestamp();
    return event.start_time() <= now && now < event.end_time();
}

std::string LeftTime(int64_t endTime) {
    // From one day on the minutes are left out, and below it the days.
    const TimeSpan left = DateTimeUtil::GetLeftTimeSpan(endTime);
    return left.Days() < 1 ? Localize("map_text_20", left.Hours(), left.Minutes())
                           : Localize("map_text_25", left.Days(), left.Hours());
}

// The numbers of a version, to be compared one by one, so that 1.4 is lower than 1.4.0. A part that is no
// number counts as 0.
std::vector<int32_t> VersionParts(const std::string& version) {
    std::vector<int32_t> parts;
    std::istringstream text(version);
    for (std::string part; std::getline(text, part, '.');) parts.push_back(StringExtension::ToInt(part, 0));
    return parts;
}

}  // namespace

bool DailyDungeonInfoExtensions::IsActived(const Msg::DailyDungeon& dungeon) {
    return !dungeon.expired() && IsNow(dungeon);
}
std::string DailyDungeonInfoExtensions::LeftTimeText(const Msg::DailyDungeon& dungeon) {
    return LeftTime(dungeon.end_time());
}

bool EventDungeonInfoExtensions::IsActived(const Msg::EventDungeon& dungeon) {
    if (!dungeon.enabled() || !IsNow(dungeon)) return false;
    const DungeonAreaMst* area =
        DungeonMstDataManager::Instance()->EventDungeonAreaMstList.Find(dungeon.area_id());
    // An area that isn't in the master data, or names no version, sets no limit. Vectors compare
    // number by number, so 1.10 passes for 1.9, which a comparison of the texts would refuse.
    return !area || area->FromVersion.empty() ||
           VersionParts(engine::System::AppVersion()) >= VersionParts(area->FromVersion);
}
std::string EventDungeonInfoExtensions::LeftTimeText(const Msg::EventDungeon& dungeon) {
    return LeftTime(dungeon.end_time());
}

bool EventGachaExtensions::IsActived(const Msg::EventGacha& gacha) {
    return !gacha.deleted() && gacha.enabled() && IsNow(gacha);
}
bool EventShopExtensions::IsActived(const Msg::EventShop& shop) {
    return !shop.deleted() && shop.enabled() && IsNow(shop);
}

}  // namespace game
