/*
 * Loads the simulator scene, lets the board play itself for some turns, and checks the log panel,
 * the file it saves and its reset. Begin has to run first: it gets past the opening dialogs and
 * finds the controller that the test uses from then on. Autoplay is switched off and the board is
 * idle again before the log opens, so the numbers stand still while screen and file are compared.
 */
#include "engine/assets/Scenes.h"
#include "engine/graphics/Text.h"
#include "engine/system/Files.h"
#include "engine/system/System.h"
#include "framework/shared/InputManager.h"
#include "framework/shared/ParameterManager.h"
#include "game/battle/ZibuPanelController.h"
#include "game/devtools/PuzzleSimulator.h"
#include "tests/support/GameFixture.h"

using namespace game;

namespace {

// A developer measures how the board behaves.
class SimulatorTest : public GameFixture {
protected:
    // The fixture's own SetUp doesn't run. The test starts from the scene that Begin loads.
    void SetUp() override {}
    void Begin() {
        engine::Scenes::Load("PuzzleSimulator");
        // At most 200 rounds of 0.25 seconds. A scene that never gets ready fails at the assertion
        // below instead of looping forever.
        for (int tries = 0; tries < 200 && !Shown("_btnLog"); ++tries) {
            for (const char* button : {"_btnSkip", "_okButton"})
                if (driver.Tap(button)) break;
            driver.Run(0.25);
        }
        ASSERT_TRUE(Shown("_btnLog"));
        battle = engine::Scenes::Find<ZibuPanelController>();
        ASSERT_TRUE(driver.RunUntil([&] { return battle->IsAcceptInput(); }));
    }
    static std::string TextOf(std::string_view name) {
        return engine::Scenes::Find(name)->Get<engine::Text>()->GetText();
    }
    ZibuPanelController* battle = nullptr;
};

TEST_F(SimulatorTest, CountsWhatTheBoardDoesAndKeepsItInAFile) {
    // A failed ASSERT inside Begin only leaves Begin. Without this check the test would go on with
    // a null battle.
    ASSERT_NO_FATAL_FAILURE(Begin());
    battle->SetAutoplay(true);
    // Texts are compared here, not numbers: turns 5 to 9 end the wait, while "10" would sort
    // before "5".
    ASSERT_TRUE(driver.RunUntil([&] { return TextOf("_currTurnTop") >= "回合数: 5"; }, 120));
    battle->SetAutoplay(false);
    ASSERT_TRUE(driver.RunUntil([&] { return battle->IsAcceptInput(); }));
    ASSERT_TRUE(driver.Tap("_btnLog"));
    EXPECT_FALSE(InputManager::Instance()->Enabled());
    driver.Run(0.4);
    driver.KeepPicture("simulator");
    EXPECT_EQ(driver.CutTexts(), std::vector<std::string>());

    ASSERT_TRUE(driver.Tap("_btnSave"));
    const std::string title = TextOf("_testTitle");
    EXPECT_TRUE(title.ends_with("第1次")) << title;
    const auto file = engine::Files::Read(engine::System::DataFolder() / (title + ".log"));
    ASSERT_TRUE(file);
    EXPECT_TRUE(
        file->starts_with(title + "\n" + TextOf("_currTurnText") + "\n" + TextOf("_totalErasedText")));

    driver.Run(0.4);
    ASSERT_TRUE(driver.Tap("_btnReset"));
    EXPECT_EQ(TextOf("_totalErasedText"), "总消除块数: 0");
    EXPECT_EQ(TextOf("_comboText"), "Combo:");
    driver.Run(0.4);
    // The same button closes the panel, which gives the board its input back.
    ASSERT_TRUE(driver.Tap("_btnLog"));
    EXPECT_TRUE(InputManager::Instance()->Enabled());
}

}  // namespace
