/*
 * Decides which mails the present box shows, and which text, icon and attachments go with each. A
 * mail keeps its attachments as JSON text; GetAttachments parses it on first use and stores the
 * list in the record's UserData, while CanBeRead parses the text afresh just to check it. For
 * login bonus mails, title and icon depend on the numbers packed into ExtraValue, which can lead
 * on to the bonus master data.
 */
#include "data/playerdata/MailExtensions.h"

#include <iterator>
#include <limits>
#include <nlohmann/json.hpp>

#include "data/masterdata/LoginBonusMstDataManager.h"
#include "data/playerdata/PlayerDataHooks.h"
#include "data/protocol/schema/GameData.pb.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/StringExtension.h"

namespace game {
namespace {

using nlohmann::json;
using Attachments = std::vector<Msg::PackObjData>;

bool IsInt32(const json& value) {
    using Limits = std::numeric_limits<int32_t>;
    if (!value.is_number_integer()) return false;
    const double number = value.get<double>();  // whole numbers of JSON may exceed 64 bits
    // Both limits are exact as doubles, so 2147483647 passes and 2147483648 doesn't.
    return number >= Limits::min() && number <= Limits::max();
}

// What the bonus brings on a day, counted from 0; none when there is no such bonus or day.
const LoginBonusRewardMst* FindReward(bool isEvent, int32_t bonusId, int32_t day) {
    const auto find = [day](const auto* bonus) -> const LoginBonusRewardMst* {
        // The day comes from the mail, so it may lie outside the list: with 7 rewards, days 0 to 6
        // exist and 7 gives null.
        const bool exists = bonus && day >= 0 && day < std::ssize(bonus->RewardList);
        return exists ? bonus->RewardList[static_cast<size_t>(day)] : nullptr;
    };
    const LoginBonusMstDataManager& bonuses = *LoginBonusMstDataManager::Instance();
    return isEvent ? find(bonuses.GetLoginBonusEventMst(bonusId))
                   : find(bonuses.GetLoginBonusDailyMst(bonusId));
}

}  // namespace

bool MailDataExtensions::IsInBox(const MailDataShadow& mail) {
    // An ExpiredTime of 0 means no end. At the very second of ExpiredTime the mail is already
    // over.
    const bool isOver = mail.ExpiredTime > 0 && DateTimeUtil::GetServerTimestamp() >= mail.ExpiredTime;
    // An empty text passes here but "[]" doesn't, though CanBeRead accepts both.
    return !mail.GetDeleted() && !isOver && mail.Attachment_Str != "[]" && CanBeRead(mail.Attachment_Str);
}

Attachments MailDataExtensions::ParseAttachments(const std::string& text) {
    // With exceptions off, malformed text gives a discarded value, which is no array and so brings
    // the empty result.
    const json list = json::parse(text, nullptr, false);
    if (!list.is_array()) return {};
    Attachments attachments;
    for (const json& entry : list) {
        // One bad entry also drops those read before it: [[1,2,3],[4]] gives nothing. Elements
        // after the third are ignored.
        if (!entry.is_array() || entry.size() < 3) return {};
        if (!IsInt32(entry[0]) || !IsInt32(entry[1]) || !IsInt32(entry[2])) return {};
        Msg::PackObjData& object = attachments.emplace_back();
        object.set_type(static_cast<Msg::PackObjType>(entry[0].get<int32_t>()));
        object.set_id(entry[1]);
        object.set_num(entry[2]);
    }
    return attachments;
}

bool MailDataExtensions::CanBeRead(const std::string& text) {
    // An empty list is also what a failed parse returns, so the texts that may bring nothing are
    // let through first.
    return text.empty() || text == "[]" || !ParseAttachments(text).empty();
}

const Attachments& MailDataExtensions::GetAttachments(MailDataShadow& mail) {
    // The pointer form of any_cast gives null while UserData is empty or holds another type. An
    // empty list is stored too, so unreadable text isn't parsed again. The returned reference
    // lasts until UserData is reset or replaced.
    if (!std::any_cast<Attachments>(&mail.UserData)) mail.UserData = ParseAttachments(mail.Attachment_Str);
    return *std::any_cast<Attachments>(&mail.UserData);
}

std::string MailDataShadowExtensions::Description(const MailDataShadow& mail) {
    if (mail.MailType != Msg::MailType_LoginBonus) return mail.Message_Str;
    const LoginBonusEventMst* event = nullptr;
    if (ExtraType(mail) == Msg::EventLoginBonus)
        event = LoginBonusMstDataManager::Instance()->GetLoginBonusEventMst(ExtraId(mail));
    // An unknown event, or one without a title, gets the daily title as well.
    return Localize(event && !event->TitleId.empty() ? event->TitleId : "title_daily");
}

engine::SpriteRef MailDataShadowExtensions::MailIcon(MailDataShadow& mail) {
    using IconSize = PlayerDataHooks::IconSize;
    const PlayerDataHooks& hooks = PlayerDataHooks::Get();
    const Attachments& attachments = MailDataExtensions::GetAttachments(mail);
    const bool isPack = attachments.size() > 1;
    if (mail.MailType != Msg::MailType_LoginBonus) {
        if (isPack) return hooks.PackIcon();
        return attachments.empty()
                   ? nullptr
                   : hooks.RewardIcon(attachments[0].type(), attachments[0].id(), IconSize::Large);
    }

    // For example, an ExtraValue of 0x020105 holds index 2, type 1 and id 5.
    const int32_t type = ExtraType(mail);
    if (type != Msg::DailyLoginBonus && type != Msg::EventLoginBonus)
        return hooks.RewardIcon(type, ExtraId(mail), IconSize::XLarge);
    const LoginBonusRewardMst* reward =
        FindReward(type == Msg::EventLoginBonus, ExtraId(mail), ExtraIndex(mail));
    if (!reward) return nullptr;
    // Several attachments share the reward's own picture if it has one; otherwise the first item
    // of the day stands for them.
    if (isPack && !reward->IconFile.empty()) return hooks.LoginBonusIcon(reward->IconFile);
    if (reward->ItemList.empty()) return nullptr;
    return hooks.RewardIcon(reward->ItemList[0].ItemType, reward->ItemList[0].ItemId, IconSize::XLarge);
}

}  // namespace game
