#pragma once

#include <cstdint>
#include <vector>

#include "playerdata/Records.h"

namespace Msg {
class PackObjData;
}

namespace game {

struct MailDataExtensions {
    static bool IsTaken(const MailDataShadow& mail) { return mail.TakenTime > 0; }
    // What comes with the mail; nothing when it can't be read. It is read once for each record.
    static const std::vector<Msg::PackObjData>& GetAttachments(MailDataShadow& mail);
};

// A login bonus says which reward it brings: of which bonus, and of which day.
struct MailDataShadowExtensions {
    static int32_t ExtraIndex(const MailDataShadow& mail) { return mail.ExtraValue >> 16 & 0xff; }
    static int32_t ExtraType(const MailDataShadow& mail) { return mail.ExtraValue >> 8 & 0xff; }
    static int32_t ExtraId(const MailDataShadow& mail) { return mail.ExtraValue & 0xff; }
};

}  // namespace game
