/*
 * Checks how versions are compared and that each of the three panels leads back into a fresh game.
 * The second test counts the ends of scene changes in an event handler. Each panel's button must
 * raise that count before the test goes on to the next.
 */
#include "framework/ServerConfig.h"

#include "tests/framework/GlobalScene.h"

using game::ServerConfig;

TEST(ServerConfigTest, VersionsAreComparedAsNumbers) {
    // As text, 1.10.0 would sort before 1.9.0. A version that stops early is the lower one when
    // the rest is the same, as 1.2 is against 1.2.3.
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

using ServerConfigScenes = GlobalScene;

TEST_F(ServerConfigScenes, EachPanelBeginsTheGameAnew) {
    StartGame();
    int boots = 0;
    auto& owner = engine::Object::Make("Owner");
    owner.SurviveScenes();
    game::GameEvent::OnEvent(owner, [&](game::GameEventType type, int64_t, const auto&) {
        if (type == game::GameEventType::SceneChangedEnd) ++boots;
    });
    auto& component = owner.Add<engine::Component>();
    const auto presses = [&](const char* button) {
        driver.Run(0.5);
        EXPECT_TRUE(driver.Tap(button)) << button;
        // Read after the tap, so only a scene change that ends later, while the frames run,
        // satisfies the wait.
        const int before = boots;
        return driver.RunUntil([&] { return boots > before; });
    };

    component.StartRoutine(ServerConfig::RetryError("The line is dead"));
    driver.Step();
    EXPECT_TRUE(driver.Shows("The line is dead") && driver.Shows("Try again"));
    EXPECT_TRUE(presses("_okButton"));

    component.StartRoutine(ServerConfig::GotoStore());
    driver.Step();
    EXPECT_TRUE(driver.Shows("Go to the store"));
    EXPECT_TRUE(presses("_okButton"));

    ServerConfig::MaintainTime = 1'700'000'000'000;
    component.StartRoutine(ServerConfig::MaintainDialog("We are painting the walls"));
    EXPECT_TRUE(presses("_yesButton"));
    EXPECT_TRUE(driver.HasLogged("https://facebook.example/app/hexhaven"));
}
