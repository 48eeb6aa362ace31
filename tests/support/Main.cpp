/*
 * Runs the tests; `--play` with exactly two values calls PlayAt first.
 */
#include <gtest/gtest.h>

#include <string_view>

#include "tests/game/boot/Road.h"

int main(int argc, char** argv) {
    if (argc == 4 && std::string_view(argv[1]) == "--play") PlayAt(argv[2], argv[3]);
    testing::InitGoogleTest(&argc, argv);
    return RUN_ALL_TESTS();
}
