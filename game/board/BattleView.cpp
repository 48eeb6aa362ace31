/*
 * Sets the battle camera's size and height for the window's shape, then refits the canvases.
 */
#include "game/board/BattleView.h"

#include <algorithm>

#include "engine/graphics/Camera.h"
#include "engine/graphics/Canvas.h"
#include "engine/objects/Object.h"
#include "framework/shared/Constants.h"

namespace game {

void BattleView::Fit(engine::Camera& camera) {
    constexpr float Half = 50;  // half of the view's height, on the reference screen
    constexpr float Reference = Constants::REF_SIZE.x / Constants::REF_SIZE.y;
    // At half the reference aspect, size is 100 and the camera rises by 50, keeping the lower edge
    // at -50.
    const float size = Half * std::max(Reference / camera.Aspect(), 1.f);
    camera.SetSize(size);
    camera.GetObject().place.SetWorldPosition({0, size - Half});
    engine::Canvas::FitAll();
}

}  // namespace game
