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
    std::shared_ptr<MailDataShadow> Mail;  // none: the blank end of a list
    bool IsHistory = false;

    const std::vector<Msg::PackObjData>& PackObjDatas() const;
    bool IsPack() const { return PackObjDatas().size() > 1; }
    int32_t Count(int32_t type) const;     // of all that it brings of a PackObjType
    int32_t Overflow(int32_t type) const;  // by how much that would be more than the player's store holds
    bool AnyOverflow() const;

    // The rewards that the server gave the player when an event ended. The mail only tells him about them.
    std::vector<Msg::PackObjData> EventRewards() const;

    engine::SpriteRef Icon() const;  // none when the mail brings nothing that has an icon
    // Of what it brings: "Rice" and "×500", or that it is a pack. With EventRewards, the name of the event.
    std::string Name() const;
    std::string NumText() const;
    std::string Description() const;
    // When it was taken, or until when it can be.
    std::string DateText() const;
};

}  // namespace game::item
