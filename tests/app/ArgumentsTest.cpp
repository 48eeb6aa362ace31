#include "app/Arguments.h"

#include <gtest/gtest.h>

using namespace game;

namespace {

TEST(ArgumentsTest, OnlyScenesThatWorkAloneCanBegin) {
    const auto begins = [](std::string scene) {
        std::string program = "hexhaven", option = "--scene";
        char* words[] = {program.data(), option.data(), scene.data()};
        return Arguments::Read(3, words).has_value();
    };
    EXPECT_TRUE(begins("RendlPreview"));
    EXPECT_FALSE(begins("PuzzleZibu"));
}

}  // namespace
