#pragma once

namespace engine {
class Camera;
}

namespace game {

// How much of a battle's world its camera shows: the width of the reference screen, and the height from the
// board's lower edge up. Windows that are narrower than that show more above the enemies. So nothing in that
// world has to move or grow when the player changes the window, whatever is going on there.
class BattleView {
public:
    // And all canvases with it. The board and the screen around it both ask for it, when they begin and when
    // the window has changed, since each may stand alone.
    static void Fit(engine::Camera& camera);
};

}  // namespace game
