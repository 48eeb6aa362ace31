/*
 * Answers small questions about mirrored records that need the protocol's enum values or the
 * clock. The functions keep no state and work on the record they are given. The boss functions
 * build on each other: RemainTimeText asks IsEventEnd, which in turn asks RemainTime.
 */
#include "data/playerdata/RecordExtensions.h"

#include "data/protocol/schema/GameEnum.pb.h"
#include "framework/shared/CommonFunc.h"
#include "framework/shared/DateTimeUtil.h"

namespace game {

// An unknown type gives 0, which a caller can't tell from an empty store.
int32_t PlayerResourceDataShadowEx::Current(const PlayerResourceDataShadow& resource, int32_t type) {
    switch (type) {
        case Msg::Rice:
            return resource.Rice;
        case Msg::Iron:
            return resource.Iron;
        case Msg::Recruit:
            return resource.Recruit;
        case Msg::Elixir:
            return resource.Elixir;
        default:
            return 0;
    }
}

// Has to cover the same types as Current, or a resource would show an amount with a limit of 0.
int32_t PlayerResourceDataShadowEx::Max(const PlayerResourceDataShadow& resource, int32_t type) {
    switch (type) {
        case Msg::Rice:
            return resource.RiceMax;
        case Msg::Iron:
            return resource.IronMax;
        case Msg::Recruit:
            return resource.RecruitMax;
        case Msg::Elixir:
            return resource.ElixirMax;
        default:
            return 0;
    }
}

Msg::ItemType ItemDataExtensions::GetItemType(const ItemDataShadow& item) {
    // The ranges are tested from the highest base down. Testing GeneralItem first would claim the
    // battle items too. Whatever lies below both, even 0, comes out as Material.
    if (item.Id >= Msg::BattleItem) return Msg::BattleItem;
    return item.Id >= Msg::GeneralItem ? Msg::GeneralItem : Msg::Material;
}
// Undoes ConvertToItemId, as long as the id added there doesn't reach the base of the next type.
int32_t ItemDataExtensions::GetMstId(const ItemDataShadow& item) {
    return item.Id - GetItemBaseID(GetItemType(item));
}

bool DailyMissionRecordShadowExtensions::NotFinished(const DailyMissionRecordShadow& record) {
    return record.State == Msg::DailyMissionState_NotFinished;
}
// Tests for exactly this state, so it is no longer true once the points are taken.
bool DailyMissionRecordShadowExtensions::Finished(const DailyMissionRecordShadow& record) {
    return record.State == Msg::DailyMissionState_Finished;
}
bool DailyMissionRecordShadowExtensions::Taken(const DailyMissionRecordShadow& record) {
    return record.State == Msg::DailyMissionState_PointTaken;
}

// A kill ends the time at once, even if EndTime is still ahead.
int64_t PlayerGuildBossInfoShadowExtensions::RemainTime(const PlayerGuildBossInfoShadow& boss) {
    return boss.KillTime > 0 ? 0 : DateTimeUtil::GetLeftTimeSpan(boss.EndTime).milliseconds;
}
bool PlayerGuildBossInfoShadowExtensions::IsEventEnd(const PlayerGuildBossInfoShadow* boss) {
    // The null test must come first, as the other two read the record.
    return !boss || boss->BossId < 1 || RemainTime(*boss) < 1;
}
std::string PlayerGuildBossInfoShadowExtensions::RemainTimeText(const PlayerGuildBossInfoShadow* boss) {
    // IsEventEnd also shields RemainTime from a null pointer. The division drops part seconds:
    // 59,999 ms become 59, and the last 999 ms already show as 0 though the event still runs.
    return CommonFunc::RemainTimeFormat(IsEventEnd(boss) ? 0 : RemainTime(*boss) / 1000);
}

}  // namespace game
