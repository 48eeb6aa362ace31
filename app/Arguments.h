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
    std::string log;            // a file for the whole log, also for lines that aren't printed
    std::string tour;           // a folder for pictures; the game then plays its first scenes by itself

    bool help = false;  // only the help was asked for, and has been printed

    // Empty when the arguments can't be read; the reason is printed then.
    static std::optional<Arguments> Read(int count, char** words);
};

}  // namespace game
