#pragma once

#include <vector>

#include "engine/controls/ScrollView.h"
#include "engine/graphics/Image.h"
#include "game/avatar/SocialAvatarIcon.h"
#include "game/reward/ShopItemInfoView.h"
#include "game/shop/ShopManager.h"

namespace game {

// Shows the picture and the contents of packs, for all screens that offer them.
struct PackContents {
    // Shows the pack's own picture, or the avatar that the pack contains.
    static void ShowPicture(const ShopGiftPackInfo& pack, engine::Image& banner, SocialAvatarIcon& avatar);
    // Replaces the contents of a list that scrolls sideways by a card for each item.
    static void Fill(engine::ScrollView& list, const std::vector<ShopGiftPackItemData>& items, float scale,
                     ShopItemInfoView::ShowInfo info);
    static bool IsAvatar(const ShopItemData& item);
};

// Arrows on a list that scrolls sideways. Each is shown while the list can scroll in that direction.
class PackArrows : public engine::Component {
public:
    void Awake() override { list_ = GetObject().GetAbove<engine::ScrollView>(); }
    void LateUpdate() override;

private:
    engine::Field<engine::Object> Left{this, "Left"}, Right{this, "Right"};
    engine::Ref<engine::ScrollView> list_;
};

}  // namespace game
