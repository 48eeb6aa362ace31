#pragma once

#include "game/avatar/ShopAvatarIcon.h"

namespace game {

// A part of an avatar that is for sale. A pin that is sold alone is shown as large as a whole avatar.
class OfferedAvatar : public ShopAvatarIconBase {
public:
    void Awake() override;

protected:
    void Build() override;

private:
    engine::Vec2 corner_;  // where pins are
};

}  // namespace game
