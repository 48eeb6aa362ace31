/*
 * Hands out what mails bring, and writes new mails into the player's data. Both requests, for one
 * mail and for all, go through TakeMail, which decides whether a mail can be taken, gives its
 * contents and stamps it with the time. The senders share AddMail for the id and the dates, and
 * Write for the JSON text that the taking side parses again. A taken mail stays in the list; its
 * taken time is what stops a second taking.
 */
#include <algorithm>
#include <nlohmann/json.hpp>

#include "data/masterdata/TextMstDataManager.h"
#include "data/playerdata/MailExtensions.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "engine/base/Format.h"
#include "localserver/Accounts.h"
#include "localserver/Handlers.h"
#include "localserver/Inventory.h"
#include "localserver/Mails.h"
#include "localserver/Times.h"

// The present box: mails that bring something.
namespace game::localserver {
namespace {

// `mustFit` is false for a single mail: the client itself warns when the stores have no room for that.
Msg::ResultCode TakeMail(Msg::PlayerData& player, Msg::MailData& mail, int64_t now, bool mustFit) {
    if (mail.taken_time() > 0) return Msg::MailIsAlreadyTaken;
    // An expiry time of 0 means that the mail doesn't expire.
    if (mail.expired_time() > 0 && now >= mail.expired_time()) return Msg::MailIsExpired;
    if (!MailDataExtensions::CanBeRead(mail.attachment())) return Msg::InvalidRequest;
    const std::vector<Msg::PackObjData> things = MailDataExtensions::ParseAttachments(mail.attachment());
    // Checked for all things together before the first is given, so a mail is taken whole or not
    // at all.
    if (mustFit && !HasRoom(player, things)) return Msg::ResourceIsFull;
    for (const Msg::PackObjData& thing : things) Give(player, thing, now);
    mail.set_taken_time(now);
    return Msg::Success;
}

Msg::ResultCode TakeMailAttachment(Call& call, const Msg::TakeMailAttachmentReq& request,
                                   Msg::TakeMailAttachmentAns&) {
    auto& mails = *call.player.mutable_mail_list();
    const auto mail = std::ranges::find(mails, request.mail_id(), &Msg::MailData::mail_id);
    // A mail that isn't in the list is reported as expired.
    return mail == mails.end() ? Msg::MailIsExpired : TakeMail(call.player, *mail, call.now, false);
}

Msg::ResultCode TakeAllMailAttachment(Call& call, const Msg::TakeAllMailAttachmentReq& request,
                                      Msg::TakeAllMailAttachmentAns& answer) {
    int32_t taken = 0;
    for (Msg::MailData& mail : *call.player.mutable_mail_list()) {
        // Only mails that were really taken count towards the limit; taken, expired and full ones
        // are passed over. The loop goes on after a full one, since a later mail may bring
        // something that still fits.
        if (taken >= request.max_take_num()) break;
        const Msg::ResultCode result = TakeMail(call.player, mail, call.now, true);
        if (result == Msg::Success) ++taken;
        // Set in the answer, not returned: a refused request would undo what was taken.
        if (result == Msg::ResourceIsFull) answer.set_result(result);
    }
    return Msg::Success;
}

Msg::MailData& AddMail(Msg::PlayerData& player, Msg::MailType type, int64_t now) {
    int32_t last = 0;
    // One above the highest id, not the number of mails, so gaps in the list can't lead to a
    // duplicate: 1, 2, 5 is followed by 6. The first mail gets 1.
    for (const Msg::MailData& mail : player.mail_list()) last = std::max(last, mail.mail_id());
    Msg::MailData& mail = *player.add_mail_list();
    mail.set_mail_id(last + 1);
    mail.set_mail_type(type);
    mail.set_sending_time(now);
    mail.set_expired_time(now + 30 * Day);
    return mail;
}

// As MailDataExtensions::ParseAttachments reads them.
std::string Write(const std::vector<Msg::PackObjData>& things) {
    // One array of type, id and number for each thing: id 2 once becomes [[type,2,1]].
    nlohmann::json list = nlohmann::json::array();
    for (const Msg::PackObjData& thing : things)
        list.push_back({static_cast<int32_t>(thing.type()), thing.id(), thing.num()});
    return list.dump();
}

}  // namespace

void SendMail(Msg::PlayerData& player, const std::string& message,
              const std::vector<Msg::PackObjData>& things, int64_t now) {
    Msg::MailData& mail = AddMail(player, Msg::MailType_Customized, now);
    mail.set_attachment(Write(things));
    mail.set_message(message);
}

void SendEventMail(Msg::PlayerData& player, int32_t areaId, const std::vector<Msg::PackObjData>& rewards,
                   int64_t now) {
    Msg::MailData& mail = AddMail(player, Msg::MailType_Event, now);
    mail.set_extra_value(areaId);
    // The rewards go into the message, not the attachment. TakeMail gives only what the attachment
    // holds, so taking this mail doesn't give them a second time.
    mail.set_message(Write(rewards));
}

void GiveFirstMails(Msg::PlayerData& player, int32_t languageId, int64_t now) {
    // Any mail at all, even a taken one, counts as having been welcomed, so a repeated call adds
    // nothing.
    if (!player.mail_list().empty()) return;
    const auto text = [languageId](std::string_view id) {
        bool isKnown;
        return TextMstDataManager::Instance()->GetLocalizeText(languageId, id, isKnown);
    };
    // The same constants fill the text and the attachment, so the mail promises what it brings.
    // HealingPotion is an item id, the others are amounts.
    constexpr int32_t Gems = 50, Rice = 200, HealingPotion = 1, Potions = 2;
    SendMail(player, engine::Format(text("Mail_welcome"), Gems, Rice, Potions),
             {MakePackObj(Msg::PackObjType_Gem, 0, Gems), MakePackObj(Msg::PackObjType_Rice, 0, Rice),
              MakePackObj(Msg::PackObjType_BattleItem, HealingPotion, Potions)},
             now);
    SendMail(player, text("Mail_guild"), {MakePackObj(Msg::PackObjType_GeneralItem, 2, 1)}, now);
}

void AddMailHandlers(Handlers& handlers) {
    handlers.Add(TakeMailAttachment);
    handlers.Add(TakeAllMailAttachment);
}

}  // namespace game::localserver
