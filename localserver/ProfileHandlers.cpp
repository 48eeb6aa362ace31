/*
 * Handles four requests that change the player's personal data: name, icon, agreement and
 * feedback. Each handler works directly on the player in the call and answers with a result code;
 * refusals return before the personal data is written. The agreement, the first name and the free
 * change are bits of one flags number, so each write has to keep the other bits.
 */
#include "data/masterdata/PlayerMstDataManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "data/protocol/schema/Login.pb.h"
#include "localserver/Handlers.h"
#include "localserver/Inventory.h"

// What the player says about himself.
namespace game::localserver {
namespace {

constexpr size_t LongestName = 24;  // bytes

// Checks the name, finds out whether this change is free, takes gems if it isn't, and only then
// writes. Length is counted in bytes, so a name in a script with several bytes per letter reaches
// the limit with fewer letters.
Msg::ResultCode UpdatePlayerName(Call& call, const Msg::UpdatePlayerNameReq& request,
                                 Msg::UpdatePlayerNameAns&) {
    auto& personal = *call.player.mutable_personal_data();
    if (request.name().empty()) return Msg::InvalidPlayerName;
    if (request.name().size() > LongestName) return Msg::PlayerNameIsTooLong;
    // Tested before the price, so that sending the same name again uses up neither the free change
    // nor gems.
    if (request.name() == personal.name()) return Msg::PlayerNameIsNotChanged;
    // The first name is free, and so is one change. IsDataInitialized stands for a change that costs gems.
    const int32_t flags = personal.flags();
    // The first bit that isn't set yet decides: with neither set, this is the first name; with
    // only IsNameSet, the free change; with both, gems are due.
    const int32_t used = !(flags & 1 << Msg::IsNameSet)           ? Msg::IsNameSet
                         : !(flags & 1 << Msg::IsFreeRenamedUsed) ? Msg::IsFreeRenamedUsed
                                                                  : Msg::IsDataInitialized;
    // Take is called for paid changes only, and when it fails the old name and flags stay.
    if (used == Msg::IsDataInitialized &&
        !Take(call.player, MakePackObj(Msg::PackObjType_Gem, 0, GameRules().RenameGem)))
        return Msg::GemIsNotEnough;
    personal.set_name(request.name());
    personal.set_flags(flags | 1 << used);
    return Msg::Success;
}

Msg::ResultCode UpdatePlayerIcon(Call& call, const Msg::UpdatePlayerIconReq& request,
                                 Msg::UpdatePlayerIconAns&) {
    // Border and pin are widened to 64 bits before the shift, since shifting a 32-bit number by 32
    // or more is undefined. Border 2 and pin 3 become 2 << 32 | 3 << 48.
    call.player.mutable_personal_data()->set_icon_data(request.chara() |
                                                       static_cast<int64_t>(request.border()) << 32 |
                                                       static_cast<int64_t>(request.pin()) << 48);
    return Msg::Success;
}

Msg::ResultCode SetAgreementAccepted(Call& call, const Msg::SetAgreementAcceptedReq&,
                                     Msg::SetAgreementAcceptedAns&) {
    auto& personal = *call.player.mutable_personal_data();
    personal.set_flags(personal.flags() | 1 << Msg::IsAgreementAccepted);
    return Msg::Success;
}

Msg::ResultCode SendFeedback(Call& call, const Msg::SendFeedbackReq&, Msg::SendFeedbackAns&) {
    auto& personal = *call.player.mutable_personal_data();
    // The time doubles as the mark that feedback was sent: 0 means never, and any later request is
    // refused.
    if (personal.send_feedback_time() > 0) return Msg::YouHaveAlreadSentAFeedBack;
    personal.set_send_feedback_time(call.now);
    return Msg::Success;
}

}  // namespace

void AddProfileHandlers(Handlers& handlers) {
    handlers.Add(UpdatePlayerName);
    handlers.Add(UpdatePlayerIcon);
    handlers.Add(SetAgreementAccepted);
    handlers.Add(SendFeedback);
}

}  // namespace game::localserver
