#pragma once

#include "game/avatar/ShopAvatarIcon.h"

namespace game {

// A part of an avatar that is for sale. A pin that comes alone fills the place of the whole.
class OfferedAvatar : public ShopAvatarIconBase {
public:
    void Awake() override;

protected:
    void Build() override;

private:
    engine::Vec2 corner_;  // where pins are
};

}  // namespace game
