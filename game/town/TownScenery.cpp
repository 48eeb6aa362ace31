/*
 * Moves the far layers along with the camera, at a fraction of its position.
 */
#include "game/town/TownScenery.h"

#include "game/town/BuildingCamera.h"

using engine::Vec2;

namespace game {

void BuildingSky::LateUpdate() {
    // With a gap of 3, a camera at x = 6 puts the sky at x = 2.
    if (const auto* camera = BuildingCamera::Instance())
        GetObject().place.SetWorldPosition(camera->Position() / _gap);
}

void BuildingCloud::LateUpdate() {
    if (const auto* camera = BuildingCamera::Instance())
        GetObject().place.SetWorldPosition(camera->Position() / _moveRate + Vec2{_offsetX, _offsetY});
}

}  // namespace game
