#pragma once

#include <optional>
#include <string>

#include "engine/Engine.h"

namespace game {

// What the program was called with.
struct Arguments {
    engine::EngineOptions engine;
    std::string scene = "Starter";
    std::string server;         // where to play; empty: where the deployment says
    std::string picture;        // a file for a picture of the screen, after which the program ends
    double pictureAfter = 2.0;  // seconds of the game
    std::string log;            // a file for all that the game says, also what it keeps to itself
    std::string tour;           // a folder for pictures of the way to the town, which it goes by itself

    bool help = false;  // only the help was asked for, and has been printed

    // None, after saying why, when they can't be read.
    static std::optional<Arguments> Read(int count, char** words);
};

}  // namespace game
