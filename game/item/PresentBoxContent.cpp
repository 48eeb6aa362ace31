/*
 * Turns one mail into the icon, name, amount and texts by which the present box can show it.
 * Attachments come from PackObjDatas, on which the counts, the overflow test and the pack test are
 * built. Event mails take another path: EventRewards parses their message text, and a result that
 * isn't empty decides the icon, name and description. Icon, Description and DateText read Mail
 * without a check, so a blank row must not reach them.
 */
#include "game/item/PresentBoxContent.h"

#include "data/masterdata/DungeonMstDataManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "framework/shared/CommonFunc.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/StringExtension.h"
#include "game/item/StoreOverflows.h"
#include "game/reward/PackObjHelper.h"

namespace game::item {

const std::vector<Msg::PackObjData>& PresentBoxContent::PackObjDatas() const {
    // The method returns a reference, so the empty list has to outlive the call.
    static const std::vector<Msg::PackObjData> none;
    return Mail ? MailDataExtensions::GetAttachments(*Mail) : none;
}

int32_t PresentBoxContent::Count(int32_t type) const {
    int32_t sum = 0;
    for (const Msg::PackObjData& thing : PackObjDatas())
        if (thing.type() == type) sum += thing.num();
    return sum;
}

bool PresentBoxContent::AnyOverflow() const { return HasStoreOverflow(PackObjDatas()); }

std::vector<Msg::PackObjData> PresentBoxContent::EventRewards() const {
    // An empty result stands for "not an event mail" as well as "no rewards in it"; callers test
    // only for emptiness.
    if (!Mail || Mail->MailType != Msg::MailType_Event) return {};
    return MailDataExtensions::ParseAttachments(Mail->Message_Str);
}

engine::SpriteRef PresentBoxContent::Icon() const {
    return EventRewards().empty() ? MailDataShadowExtensions::MailIcon(*Mail) : PackObjHelper::PackIcon();
}

std::string PresentBoxContent::Name() const {
    if (!EventRewards().empty()) {
        // For an event mail ExtraValue is the key of the event's area; an unknown key gives an
        // empty name.
        const auto* event = DungeonMstDataManager::Instance()->EventDungeonAreaMstList.Find(Mail->ExtraValue);
        return event ? Localize(event->Name) : "";
    }
    if (IsPack()) return Localize("PresentBox_text_35");
    return PackObjDatas().empty() ? "" : PackObjHelper::Name(PackObjDatas().front());
}

std::string PresentBoxContent::NumText() const {
    if (IsPack() || PackObjDatas().empty()) return "";
    return "×" + CommonFunc::GetResourceNumFormat(PackObjDatas().front().num());
}

std::string PresentBoxContent::Description() const {
    std::string rewards;
    for (const Msg::PackObjData& reward : EventRewards()) {
        // The no-break space keeps the dot on the line of the reward before it, as in "Rice ×500 ·
        // Iron ×20".
        if (!rewards.empty()) rewards += "\u00a0· ";
        rewards += engine::Format("{0}\u00a0×{1}", PackObjHelper::Name(reward), reward.num());
    }
    return rewards.empty() ? MailDataShadowExtensions::Description(*Mail)
                           : Localize("Mail_event_rewards", rewards);
}

std::string PresentBoxContent::DateText() const {
    // A history mail with a TakenTime of 0 is treated as not taken and falls back to its expiry;
    // if that is 0 too, a text without a date is returned.
    const bool isTaken = IsHistory && Mail->TakenTime >= 1;
    if (!isTaken && Mail->ExpiredTime < 1) return Localize("PresentBox_text_08");
    const DateTime date =
        DateTimeUtil::ConvertUnixTimeToDateTime(isTaken ? Mail->TakenTime : Mail->ExpiredTime);
    return Localize(isTaken ? "PresentBox_text_28" : "PresentBox_text_27", date.Year(), date.Month(),
                    date.Day(), date.Hour(), date.Minute());
}

}  // namespace game::item
