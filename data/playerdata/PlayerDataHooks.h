#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <variant>

#include "engine/assets/Assets.h"

namespace Msg {
class MarketPurchaseResultNotify;
class PurchaseAns;
}  // namespace Msg

namespace game {

struct CharaDataShadow;

// Functions of higher parts that the player's data call. Each part sets its own at the start; until then the
// defaults below are used.
struct PlayerDataHooks {
    // --- Icons of rewards, by PackObjType and id ---
    enum class IconSize { Small = 0, Large = 1, XLarge = 2 };
    std::function<engine::SpriteRef(int32_t type, int32_t id, IconSize size)> RewardIcon =
        [](int32_t, int32_t, IconSize) { return engine::SpriteRef(); };
    std::function<engine::SpriteRef()> PackIcon = [] { return engine::SpriteRef(); };
    std::function<engine::SpriteRef(const std::string& file)> LoginBonusIcon = [](const std::string&) {
        return engine::SpriteRef();
    };

    // Shows what a purchase has brought.
    using Bought = std::variant<const Msg::PurchaseAns*, const Msg::MarketPurchaseResultNotify*>;
    std::function<void(Bought answer)> ShowBought = [](Bought) {};

    // --- Characters ---
    // The power of a character with these values.
    std::function<int32_t(const CharaDataShadow& chara, float atk, float def, float hp)> CalcPower =
        [](const CharaDataShadow&, float, float, float) { return 0; };

    // --- The device ---
    std::function<void(int32_t seconds, const std::string& message, const std::string& title)>
        NotificationMessageFromNow = [](int32_t, const std::string&, const std::string&) {};

    static PlayerDataHooks& Get();
};

}  // namespace game
