#pragma once

namespace engine {
class Camera;
}

namespace game {

// How much of a battle's world its camera shows: at least the width of the reference screen, from the board's
// lower edge up. A window that is narrower than the reference screen shows more above the enemies. So nothing
// in that world has to move or grow when the size of the window changes during the battle.
class BattleView {
public:
    // Fits the camera, and all canvases with it. The board and the screen around it both call this, at their
    // start and when the window's size has changed, since a scene may have only one of them.
    static void Fit(engine::Camera& camera);
};

}  // namespace game
