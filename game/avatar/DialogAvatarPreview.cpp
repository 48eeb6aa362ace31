/*
 * Fills the preview popup with an avatar and places it beside the tapped button. Both Set
 * overloads end in setPosition, which compares the world bounds of button, list and popup. It then
 * moves only the popup's root.
 */
#include "game/avatar/DialogAvatarPreview.h"

#include <algorithm>

namespace game {
namespace {

// An object's upright bounding rectangle, in world units.
engine::Rect BoundsOf(const engine::Object& object) {
    engine::Vec2 corners[4];
    object.place.WorldCorners(corners);
    // Starting from a real corner matters: starting from zero would stretch the rectangle to the
    // origin. Going through all four corners also covers a rotated object.
    engine::Vec2 min = corners[0], max = corners[0];
    for (const engine::Vec2 corner : corners) {
        min = {std::min(min.x, corner.x), std::min(min.y, corner.y)};
        max = {std::max(max.x, corner.x), std::max(max.y, corner.y)};
    }
    return {min.x, min.y, max.x - min.x, max.y - min.y};
}

}  // namespace

void DialogAvatarPreview::Set(int32_t iconId, int32_t borderId, int32_t pinId,
                              AvatarIconData::AvatarType type, const engine::Object& target,
                              const engine::Object& area) {
    AvatarIconData avatar;
    avatar.SetData(iconId, borderId, pinId, type);
    Set(avatar, target, area);
}

void DialogAvatarPreview::Set(const AvatarIconData& avatar, const engine::Object& target,
                              const engine::Object& area) {
    shopAvatarIcon->SetData(avatar);
    setPosition(target, area);
}

void DialogAvatarPreview::setPosition(const engine::Object& target, const engine::Object& area) {
    constexpr float Distance = 0.7f;  // from the button's middle to the popup's edge, in button heights
    const engine::Rect button = BoundsOf(target), list = BoundsOf(area), popup = BoundsOf(*root);
    const engine::Vec2 middle = button.Center(), size = popup.Size();
    const bool isBelow = middle.y > list.Center().y;  // the popup goes to the side with more room
    const engine::Vec2 edge{0.5f, isBelow ? 1.0f : 0.0f};
    root->place.SetAnchors(edge, edge);
    // With the pivot on the edge that faces the button, the position set below is that of this
    // edge, not of the popup's middle.
    root->place.SetPivot(edge);
    // For a button 100 units high with its middle at y 500, the popup's near edge is wanted at 430
    // below it or 570 above it.
    const float away = Distance * button.Size().y;
    // Sideways the popup is kept within the list: in a list from 0 to 600, a popup 200 wide for a
    // button at 560 is centred at 500. If the popup is wider than the list, the left limit wins.
    root->place.SetWorldPosition(
        {std::max(std::min(middle.x, list.Right() - size.x / 2), list.x + size.x / 2),
         isBelow ? std::max(middle.y - away, list.y + size.y / 2)
                 : std::min(middle.y + away, list.Top() - size.y / 2)});
}

}  // namespace game
