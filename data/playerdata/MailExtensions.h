#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/playerdata/Records.h"
#include "engine/assets/Assets.h"

namespace Msg {
class PackObjData;
}

namespace game {

struct MailDataExtensions {
    static bool IsTaken(const MailDataShadow& mail) { return mail.TakenTime > 0; }
    // Whether the present box shows it: it can be read, and hasn't run out.
    static bool IsInBox(const MailDataShadow& mail);
    // [[type, id, num], …], all of it or nothing.
    static std::vector<Msg::PackObjData> ParseAttachments(const std::string& text);
    // Whether the text has that form. It may also be empty: a letter may bring nothing.
    static bool CanBeRead(const std::string& text);
    // What comes with the mail; nothing when it can't be read. It is read once for each record.
    static const std::vector<Msg::PackObjData>& GetAttachments(MailDataShadow& mail);
};

// What a mail is about. If it brings a login bonus, ExtraType and ExtraId tell which one, and ExtraIndex the
// day.
struct MailDataShadowExtensions {
    static int32_t ExtraIndex(const MailDataShadow& mail) { return mail.ExtraValue >> 16 & 0xff; }
    static int32_t ExtraType(const MailDataShadow& mail) { return mail.ExtraValue >> 8 & 0xff; }
    static int32_t ExtraId(const MailDataShadow& mail) { return mail.ExtraValue & 0xff; }

    static std::string Description(const MailDataShadow& mail);
    // None when the mail brings nothing that has an icon.
    static engine::SpriteRef MailIcon(MailDataShadow& mail);
};

}  // namespace game
