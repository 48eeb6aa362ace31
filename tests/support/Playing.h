#pragma once

#include <string_view>

#include <gtest/gtest.h>

#include "app/Servers.h"
#include "tests/support/Driver.h"

// The whole game as `./play` starts it, with servers of its own and a new player who has just arrived in the
// town.
class Playing : public testing::Test {
protected:
    Playing();
    ~Playing() override;

    void SetUp() override;
    // Changes the scene, and waits until its curtain is up.
    void Go(std::string_view scene);
    static bool IsAt(std::string_view scene);
    bool Sees(std::string_view text) {
        return driver.RunUntil([&] { return driver.Shows(text); });
    }

    Driver driver;
    game::Servers servers{"", driver.WallClock()};
};
