#pragma once

#include <vector>

#include "engine/controls/ScrollView.h"
#include "engine/graphics/Image.h"
#include "game/avatar/SocialAvatarIcon.h"
#include "game/reward/ShopItemInfoView.h"
#include "game/shop/ShopManager.h"

namespace game {

// How packs look, wherever they are offered.
struct PackContents {
    // The pack's own picture, or the avatar that it is.
    static void ShowPicture(const ShopGiftPackInfo& pack, engine::Image& banner, SocialAvatarIcon& avatar);
    // A card for each thing in a list that scrolls sideways.
    static void Fill(engine::ScrollView& list, const std::vector<ShopGiftPackItemData>& items, float scale,
                     ShopItemInfoView::ShowInfo info);
    static bool IsAvatar(const ShopItemData& item);
};

// Arrows on a list that scrolls sideways: they show on which sides there is more.
class PackArrows : public engine::Component {
public:
    void Awake() override { list_ = GetObject().GetAbove<engine::ScrollView>(); }
    void LateUpdate() override;

private:
    engine::Field<engine::Object> Left{this, "Left"}, Right{this, "Right"};
    engine::Ref<engine::ScrollView> list_;
};

}  // namespace game
