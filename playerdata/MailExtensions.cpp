/*
 * Reads a mail's attachments from its JSON text when they are first asked for and keeps them in
 * the mail's UserData. Text that is malformed in any entry gives an empty list.
 */
#include "playerdata/MailExtensions.h"

#include <limits>
#include <nlohmann/json.hpp>

#include "protocol/schema/GameData.pb.h"

namespace game {
namespace {

using nlohmann::json;
using Attachments = std::vector<Msg::PackObjData>;

bool IsInt32(const json& value) {
    using Limits = std::numeric_limits<int32_t>;
    if (!value.is_number_integer()) return false;
    // A double holds every 32-bit number exactly, so the comparison is exact at the limits:
    // 3000000000 is refused.
    const double number = value.get<double>();  // whole numbers of JSON may exceed 64 bits
    return number >= Limits::min() && number <= Limits::max();
}

// [[type, id, num], …], all of it or nothing.
Attachments ParseAttachments(const std::string& text) {
    // With exceptions off, broken text gives a discarded value, which is no array.
    const json list = json::parse(text, nullptr, false);
    if (!list.is_array()) return {};
    Attachments attachments;
    for (const json& entry : list) {
        if (!entry.is_array() || entry.size() < 3) return {};
        if (!IsInt32(entry[0]) || !IsInt32(entry[1]) || !IsInt32(entry[2])) return {};
        Msg::PackObjData& object = attachments.emplace_back();
        object.set_type(static_cast<Msg::PackObjType>(entry[0].get<int32_t>()));
        object.set_id(entry[1]);
        object.set_num(entry[2]);
    }
    return attachments;
}

}  // namespace

const Attachments& MailDataExtensions::GetAttachments(MailDataShadow& mail) {
    // An empty result is kept too, so bad text is parsed only once. The reference returned points
    // into the mail.
    if (!std::any_cast<Attachments>(&mail.UserData)) mail.UserData = ParseAttachments(mail.Attachment_Str);
    return *std::any_cast<Attachments>(&mail.UserData);
}

}  // namespace game
