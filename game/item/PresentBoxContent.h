#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "data/playerdata/MailExtensions.h"
#include "data/protocol/schema/GameData.pb.h"
#include "engine/assets/Assets.h"

namespace game::item {

// A mail of the present box, with what it brings.
struct PresentBoxContent {
    std::shared_ptr<MailDataShadow> Mail;  // nullptr: the blank row at the end of a list
    bool IsHistory = false;

    const std::vector<Msg::PackObjData>& PackObjDatas() const;
    bool IsPack() const { return PackObjDatas().size() > 1; }
    int32_t Count(int32_t type) const;  // how much the mail brings of a PackObjType
    bool AnyOverflow() const;           // whether the player's stores are too small for it

    // The rewards that the server gave the player when an event ended. The mail only tells him about them.
    std::vector<Msg::PackObjData> EventRewards() const;

    engine::SpriteRef Icon() const;  // none when the mail brings nothing that has an icon
    // "Rice", or a text that says that the mail brings several things. With EventRewards, the event's name.
    std::string Name() const;
    std::string NumText() const;  // "×500"; empty when the mail brings several things
    std::string Description() const;
    // When the mail was taken, or until when the player can take it.
    std::string DateText() const;
};

}  // namespace game::item
