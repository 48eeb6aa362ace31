/*
 * Plays the way of a new player from the list of characters to the page of parties, fills the
 * second party automatically and goes back. Afterwards it checks the player's data for the party,
 * which the way back has to save.
 */
#include <gmock/gmock.h>

#include "data/playerdata/CharaComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "tests/support/GameFixture.h"

using namespace game;

namespace {

class PartiesTest : public GameFixture {
protected:
    void Tap(const char* control) {
        // Tries again until the control can be tapped, as it may appear late or be blocked by an
        // animation. The result of Tap has to be cast, since RunUntil expects a plain bool.
        ASSERT_TRUE(driver.RunUntil([&] { return static_cast<bool>(driver.Tap(control)); })) << control;
        driver.Run(1.2);
    }
};

// From the list of characters to a second party and back, as everybody begins.
TEST_F(PartiesTest, ANewPlayerMakesASecondParty) {
    Go("Chara");
    driver.Run(1);
    Tap("_btnEditDeck");
    driver.KeepPicture("Parties");
    Tap("_btnDeckScrollR");
    ASSERT_TRUE(Sees("Party 2"));
    Tap("_btnAutoEdit");
    Tap("_yesButton");
    driver.Run(1);
    driver.KeepPicture("PartiesSecond");
    driver.PressBack();
    driver.Run(2);
    driver.KeepPicture("PartiesBack");
    const auto deck = PlayerManager::Player()->CharaAttr->GetDeckById(2);
    // Characters 1 and 5 stand at the first and last place, so the party is filled to its end.
    EXPECT_THAT((std::vector{deck->CharaId(1), deck->CharaId(5)}), testing::ElementsAre(1, 5));
    EXPECT_GT(deck->EquipId(1, 1), 0);
}

}  // namespace
