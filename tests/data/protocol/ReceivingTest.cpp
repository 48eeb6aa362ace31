#include "tests/fuzz/Receiving.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/system/Files.h"
#include "tests/support/Driver.h"
#include "tests/support/TestFiles.h"

namespace {

// Inputs that reach far into the client, or that once brought it down.
TEST(ReceivingTest, SurvivesTheFuzzersFindings) {
    Driver driver;
    game::Player player;
    ASSERT_TRUE(player.Init());
    int count = 0;
    for (const auto& file : std::filesystem::directory_iterator(TestFiles() / "fuzz/found")) {
        ReceiveAnything(player, engine::Files::Read(file.path()).value());
        ++count;
    }
    EXPECT_GT(count, 20);
}

}  // namespace
