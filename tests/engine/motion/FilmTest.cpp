/*
 * Takes a film of two pictures through loading, playing, pausing and its end, then tries a damaged
 * one and a missing one. The driver supplies the files and the passing of time.
 */
#include "engine/motion/Film.h"

#include <gtest/gtest.h>

#include "engine/assets/Layout.h"
#include "tests/support/Driver.h"

using namespace engine;

namespace {

TEST(Film, PlaysForItsLengthOrNotAtAll) {
    Driver driver;
    driver.AddResource("Asset/Video/Test.film", "2 ui/white\n1.5 ui/spark 0,0,1 1,1,2\nfade 0.5");
    driver.AddResource("Asset/Video/Damaged.film", "two ui/white");
    FilmPlayer& player =
        *Layout::Parse("<Canvas><FilmPlayer anchor='stretch' film='Asset/Video/Test'/></Canvas>", "Test")
             ->Instantiate()
             ->GetBelow<FilmPlayer>();
    EXPECT_FALSE(player.IsPrepared());
    player.Play();
    EXPECT_TRUE(player.IsPrepared());
    EXPECT_TRUE(player.IsPlaying()) << "no later than it is ready";
    driver.Run(1);
    EXPECT_NEAR(player.Time(), 1, 0.001f);
    player.Pause();
    driver.Run(1);
    EXPECT_NEAR(player.Time(), 1, 0.001f);
    player.Play();
    // The film lasts 2 + 1.5 = 3.5 s and was paused at 1. These 2.4 s bring it to 3.4; the next
    // 0.2 would pass the end, where the time stays at exactly 3.5.
    driver.Run(2.4);
    EXPECT_TRUE(player.IsPlaying());
    driver.Run(0.2);
    EXPECT_FALSE(player.IsPlaying());
    EXPECT_EQ(player.Time(), 3.5f);

    for (const char* path : {"Asset/Video/Damaged", "Asset/Video/Missing"}) {
        driver.ForgetLog();
        player.LoadFilm(path);
        EXPECT_EQ(driver.Log().size(), 1u);
        // Neither film can play, but both count as prepared, so waiting for IsPrepared still comes
        // to an end.
        player.Play();
        EXPECT_TRUE(player.IsPrepared());
        EXPECT_FALSE(player.IsPlaying());
        EXPECT_TRUE(player.HasFailed());
    }
}

}  // namespace
