/*
 * Enlarges a pin that has neither icon nor border beside it, and otherwise restores the corner
 * recorded in Awake.
 */
#include "game/shop/OfferedAvatar.h"

namespace game {

void OfferedAvatar::Awake() {
    ShopAvatarIconBase::Awake();
    corner_ = Pin().GetObject().place.Position();
}

void OfferedAvatar::Build() {
    constexpr float Large = 2.1f;
    ShopAvatarIconBase::Build();
    const bool isPinAlone = _avatarData.IconId < 1 && _avatarData.BorderId < 1;
    engine::Place& pin = Pin().GetObject().place;
    // A pin of 40 in a cell of 100 gives (84 - 100) * 0.5 = -8, so the position is (-8, 8).
    const engine::Vec2 middle = (pin.Size() * Large - GetObject().place.Size()) * 0.5f;
    pin.SetScale(isPinAlone ? Large : 1);
    pin.SetPosition(isPinAlone ? engine::Vec2{middle.x, -middle.y} : corner_);
}

}  // namespace game
