#pragma once

#include <filesystem>
#include <set>
#include <string>

namespace engine {
class Button;
}

namespace game {

// Plays the game from its start to the first battle by itself, for machines without a display: presses the
// buttons that a player would press, and saves a picture of each screen on the way.
class Tour {
public:
    // Switches off the tutorial and the pop-ups that greet the player.
    explicit Tour(std::filesystem::path folder);

    // Call this after every frame. False when the tour is over: it has reached the battle, or has found no
    // button to press for a minute.
    bool GoesOn();
    bool HasSeenAll() const;

private:
    // What the screen shows, and the button that leads to the next screen.
    struct Sight {
        std::string view = {};  // empty: nothing to see yet
        engine::Button* button = nullptr;
        bool isOnRoad = false;  // from the town to the battle
    };
    Sight Look();

    std::filesystem::path folder_;
    std::string view_;  // what is being looked at
    double since_ = 0;
    bool hasArrived_ = false;      // in the town
    size_t step_ = 0;              // of the road from there
    double pressed_ = 0;           // when the tour last pressed a button
    std::set<std::string> saved_;  // the views that have a picture
};

}  // namespace game
