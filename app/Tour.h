#pragma once

#include <filesystem>
#include <set>
#include <string>

namespace engine {
class Button;
}

namespace game {

// Goes the way through the town to a first battle by itself, for machines without a display: presses what a
// player would press, and keeps a picture of each thing that there is to see.
class Tour {
public:
    // Switches off the tutorial and the pop-ups that greet the player.
    explicit Tour(std::filesystem::path folder);

    // After every frame. False at its end: when it has seen the battle, or has found no way on for a minute.
    bool GoesOn();
    bool HasSeenAll() const;

private:
    // What the screen shows, and the button that leads on.
    struct Sight {
        std::string view = {};  // empty: nothing to look at yet
        engine::Button* button = nullptr;
        bool isOnRoad = false;  // from the town to the battle
    };
    Sight Look();

    std::filesystem::path folder_;
    std::string view_;  // what is being looked at
    double since_ = 0;
    bool hasArrived_ = false;  // in the town
    size_t step_ = 0;          // of the road from there
    double pressed_ = 0;       // when the tour last pressed a button
    std::set<std::string> kept_;
};

}  // namespace game
