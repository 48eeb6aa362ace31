#pragma once

#include <string>

namespace Msg {
class DailyDungeon;
class EventDungeon;
class EventGacha;
class EventShop;
}  // namespace Msg

// The server's schedule: what is open now, and for how long. An event is open from its start time until just
// before its end time.
namespace game {

struct DailyDungeonInfoExtensions {
    static bool IsActived(const Msg::DailyDungeon& dungeon);
    static std::string LeftTimeText(const Msg::DailyDungeon& dungeon);
};

struct EventDungeonInfoExtensions {
    // Some areas need a newer application.
    static bool IsActived(const Msg::EventDungeon& dungeon);
    static std::string LeftTimeText(const Msg::EventDungeon& dungeon);
};

struct EventGachaExtensions {
    static bool IsActived(const Msg::EventGacha& gacha);
};

struct EventShopExtensions {
    static bool IsActived(const Msg::EventShop& shop);
};

}  // namespace game
