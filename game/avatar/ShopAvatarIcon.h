#pragma once

#include "engine/graphics/Text.h"
#include "game/avatar/SocialAvatarIcon.h"

namespace game {

// An avatar as the shop shows it: its picture may also be a monster or a titan, and a border or a pin can
// stand alone.
class ShopAvatarIconBase : public SocialAvatarIcon {
protected:
    void Build() override;
    virtual void HideAvatarIcon() { SetIsVisiblePicture(false); }

private:
    void SetIsVisiblePicture(bool isVisible);  // together with its frame, two objects above it
    void LoadPicture();
};

// The player's own, with level and experience where the layout says _showLv.
class ShopAvatarIcon : public ShopAvatarIconBase {
protected:
    void Build() override;
    virtual void initializeLevelUI();

private:
    engine::Field<engine::Text> _level{this, "_level"};
    engine::Field<engine::Image> _expGauge{this, "_expGauge"};
    engine::Setting<bool> _showLv{this, "_showLv"};
};

}  // namespace game
