#pragma once

#include <cstdint>

#include "data/playerdata/Records.h"

namespace Msg {
class ChatData;
class GuildMemberInfo;
class PvpPlayerData;
}  // namespace Msg

// The pictures by which players and guilds are known. The server sends each in one number.
namespace game {

// What a picture is made of. An id below 1 leaves its part out.
struct AvatarIconData {
    enum class AvatarType { Player = 1, ENEMY = 2, TITAN = 3, Guild = 4 };
    enum class Element { Icon = 1, Border = 2, Pin = 3 };

    AvatarType Type = AvatarType::Player;
    int32_t IconId = 10001;  // the character, monster or titan; a guild's symbol
    int32_t BorderId = 1;    // a guild's pattern
    int32_t PinId = 1;

    constexpr AvatarIconData() = default;
    // A player's: the icon in bits 0 to 30, the border in 32 to 47, the pin in 48 to 63.
    constexpr explicit AvatarIconData(int64_t packed)
        : IconId(static_cast<int32_t>(packed & 0x7fff'ffff)),
          BorderId(static_cast<int32_t>(packed >> 32 & 0xffff)),
          PinId(static_cast<int32_t>(packed >> 48 & 0xffff)) {}

    constexpr void SetData(int32_t iconId, int32_t borderId, int32_t pinId, AvatarType type) {
        Type = type;
        IconId = iconId;
        BorderId = borderId;
        PinId = pinId;
    }
    // Resets it to the default picture of its type.
    constexpr void Reset() {
        if (Type == AvatarType::Player) {
            SetData(10001, 1, 1, Type);
        } else {
            SetData(1, 101, 0, Type);
        }
    }
};

// A guild's: the symbol in bits 0 to 14, the pattern in 16 to 30.
struct GuildEmblem {
    int32_t Symbol, Pattern;

    constexpr explicit GuildEmblem(int32_t packed)
        : Symbol(packed & 0x7fff), Pattern(packed >> 16 & 0x7fff) {}
    constexpr AvatarIconData Icon() const {
        AvatarIconData icon;
        icon.SetData(Symbol, Pattern, 0, AvatarIconData::AvatarType::Guild);
        return icon;
    }
};

// Reads the picture of the player whom a message or a record tells of.
template <class Record>
struct IconExtensions {
    static int32_t Avatar(const Record& record) { return Unpack(record).IconId; }
    static int32_t Background(const Record& record) { return Unpack(record).BorderId; }
    static int32_t Pin(const Record& record) { return Unpack(record).PinId; }

private:
    static AvatarIconData Unpack(const Record& record) {
        if constexpr (requires { record.PosterIconData; }) {
            return AvatarIconData(record.PosterIconData);
        } else if constexpr (requires { record.TargetIconData; }) {
            return AvatarIconData(record.TargetIconData);
        } else if constexpr (requires { record.target_icon_data(); }) {
            return AvatarIconData(record.target_icon_data());
        } else {
            return AvatarIconData(record.icon_data());
        }
    }
};
using ChatDataExtensions = IconExtensions<Msg::ChatData>;
using SocialPlayerDataExtensions = IconExtensions<Msg::SocialPlayerData>;
using GuildMemberInfoExtensions = IconExtensions<Msg::GuildMemberInfo>;
using GuildPostExtensions = IconExtensions<GuildPostShadow>;
using PvpLogShadowExtension = IconExtensions<PvpLogShadow>;
using PvpLogDataExtensions = IconExtensions<Msg::PvpLog>;
using PvpPlayerDataExtensions = IconExtensions<Msg::PvpPlayerData>;

}  // namespace game
