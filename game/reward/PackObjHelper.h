#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/assets/Assets.h"
#include "framework/shared/ZibuAttribute.h"

namespace Msg {
class PackObjData;
}

namespace game {

// The picture, name and details of a reward or a cost. Types are PackObjTypes.
class PackObjHelper {
public:
    enum class IconType { Small = 0, Large = 1, XLarge = 2 };

    static engine::SpriteRef Icon(int32_t type, int32_t id, IconType iconType);
    static engine::SpriteRef PackIcon();  // for several things at once
    // In the player's language; empty for what has no name.
    static std::string Name(int32_t type, int32_t id);
    static std::string Name(const Msg::PackObjData& reward);
    static int32_t Rarity(int32_t type, int32_t id);

    // Only characters can be trainers or have an attribute here: for other rewards these return false and
    // None.
    static bool IsTrainer(const Msg::PackObjData& reward);
    static ZibuAttribute GetCharaAttribute(const Msg::PackObjData& reward);

    // Opens the dialog with the details. False, and nothing happens, for kinds without details. With
    // charaLvMax a character is shown as it will be at its highest level.
    static bool ShowInfoDialog(int32_t type, int32_t id, std::function<void()> onClose, bool charaLvMax);
};

}  // namespace game
