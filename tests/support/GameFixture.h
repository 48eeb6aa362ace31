#pragma once

#include <functional>
#include <string_view>

#include <gtest/gtest.h>

#include "app/Servers.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "data/protocol/schema/PlayerData.pb.h"
#include "data/protocol/schema/SocialFunction.pb.h"
#include "framework/shared/DataStorage.h"
#include "tests/support/Driver.h"

// The whole game as `./play` starts it, with servers of its own and a new player who has just arrived in the
// town.
class GameFixture : public testing::Test {
protected:
    GameFixture();
    ~GameFixture() override;

    void SetUp() override;
    // Ends the game and starts it again, and waits until the player is in the town.
    void Restart();
    // Ends the game and starts it again, without loading a scene.
    void Relaunch();
    // Changes the scene, and waits until the change is over.
    void Go(std::string_view scene);
    static bool IsAt(std::string_view scene);
    static bool Shown(std::string_view object);
    bool Sees(std::string_view text) {
        return driver.RunUntil([&] { return driver.Shows(text); });
    }
    // Waits until the control can be tapped, taps it, and gives the game a second.
    void Tap(std::string_view control);
    // Changes what the player has; the client gets it with the next sync.
    void Change(const std::function<void(Msg::PlayerData&)>& change);

    Driver driver;
    game::Servers servers{"", driver.WallClock()};

private:
    void Install();
};
