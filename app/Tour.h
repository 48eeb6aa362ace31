#pragma once

#include <filesystem>
#include <set>
#include <string>

namespace game {

// Goes the way to the town by itself, for whoever has no display: presses what a player would press, and keeps
// a picture of each thing that there is to see.
class Tour {
public:
    explicit Tour(std::filesystem::path folder) : folder_(std::move(folder)) {}

    // After every frame. False once it has been in the town.
    bool GoesOn();

private:
    std::filesystem::path folder_;
    std::string view_;  // what is being looked at
    double since_ = 0;
    std::set<std::string> kept_;
};

}  // namespace game
