/*
 * Checks that a version is enough if it isn't below the required one, compared part by part:
 * 1.10.0 is above 1.9.0, though as text it would be below. An empty requirement is met by 1.4.0.
 */
#include "boot/ServerConfig.h"

#include <gtest/gtest.h>

using game::ServerConfig;

TEST(ServerConfigTest, VersionsAreComparedAsNumbers) {
    const struct {
        const char *running, *required;
        bool isOk;
    } cases[] = {{"1.2.3", "1.2.3", true},  {"1.2.2", "1.2.3", false},  {"2.0.0", "1.9.9", true},
                 {"1.10.0", "1.9.0", true}, {"1.9.0", "1.10.0", false}, {"1.2", "1.2.3", false},
                 {"1.2.5", "1.2", true},    {"1.4.0", "", true}};
    for (const auto& test : cases)
        EXPECT_EQ(ServerConfig::IsVersionOk(test.running, test.required), test.isOk)
            << test.running << " for " << test.required;
}
