/*
 * Draws a rarity as a row of stars and shows which of three tiers is reached, by switching objects
 * on and off.
 */
#include "game/reward/Rarity.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/graphics/Image.h"
#include "framework/util/GameObjectUtil.h"

namespace game {

// Children beyond count are hidden, so 0 hides the whole row, and a count above the number of
// children shows them all.
void Rarity::SetRarity(int32_t count) {
    const engine::SpriteRef star = GetIconRarity(count, _iconSizeType);
    for (int i = 0; i < _rarityRoot->ChildCount(); ++i) {
        engine::Object& child = _rarityRoot->Child(i);
        if (auto* image = child.Get<engine::Image>()) image->SetSprite(star);
        child.SetActive(i < count);
    }
}

// Rarity 4 in Middle gives "img_common_rearityStar4S". Below 4 the digit is left out, so 3 in
// Small gives "img_common_rearityStarSS".
engine::SpriteRef Rarity::GetIconRarity(int32_t rarity, SizeType size) {
    const char* kind = rarity >= 5 ? "5" : rarity == 4 ? "4" : "";
    const char* suffix = size == SizeType::Big ? "L" : size == SizeType::Middle ? "S" : "SS";
    const auto atlas = engine::Assets::Load<engine::SpriteAtlas>("AtlasUI/common");
    return atlas ? atlas->Find(engine::Format("img_common_rearityStar{0}{1}", kind, suffix)) : nullptr;
}

bool FromText(std::string_view text, Rarity::SizeType& size) {
    constexpr std::string_view Names[] = {"small", "middle", "big"};
    const auto found = std::ranges::find(Names, text);
    if (found == std::end(Names)) return false;
    // The enum starts at 1 and Names has its order: "middle" is at index 1 and becomes 2. An
    // unknown text leaves size unchanged.
    size = static_cast<Rarity::SizeType>(found - std::begin(Names) + 1);
    return true;
}

TierIcon* TierIcon::CreateTemplate(engine::Object* parent) {
    return GameObjectUtil::CreatePrefab<TierIcon>("Achievement/TierIcon", parent);
}

void TierIcon::SetStep(int32_t step) {
    _step1Icon->SetActive(step == 1);
    _step2Icon->SetActive(step == 2);
    _step3Icon->SetActive(step == 3);
}

}  // namespace game
