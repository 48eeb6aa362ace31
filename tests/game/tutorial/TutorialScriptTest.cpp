/*
 * Feeds small JSON scripts to the tutorial's manager and checks what it answers about the board,
 * falling pieces, allowed links, battles and spoken commands. No scene or server is needed. Load
 * replaces the script in a singleton that all calls share, and the fixture destroys it after each
 * test.
 */
#include <gtest/gtest.h>

#include "game/tutorial/TutorialManager.h"

using namespace game;

namespace {

using Path = std::vector<int32_t>;

class TutorialScriptTest : public testing::Test {
protected:
    // A finished tutorial allows everything, so the script's rules can be seen only while it is
    // unfinished. The reference below is already bound when this body runs.
    TutorialScriptTest() { tutorial.IsFinished = false; }
    // Without this, the pieces used up and the script would be carried over into the next test.
    ~TutorialScriptTest() override { DestroySingletons(); }
    void Load(std::string_view json) { tutorial.SetSetting(TutorialPuzzleSetting::Parse(json)); }

    TutorialManager& tutorial = *TutorialManager::Instance();
};

TEST_F(TutorialScriptTest, ItsBoardIsWrittenFromTheTopDown) {
    // Five rows of seven. The first code, 2, belongs to column 0 in the top row, 4, and the last,
    // -3, to column 6 in the bottom row, 0.
    Load(R"({"Layout": [2,1,1,1,1,1,1, 1,1,1,1,1,1,1, 1,1,1,1,1,1,1, 1,1,1,1,1,1,1, 1,1,1,1,1,1,-3]})");
    EXPECT_EQ(tutorial.GetTutorialPiece(0, 4), (TutorialPieceDrop{ZibuAttribute::Water}));
    EXPECT_EQ(tutorial.GetTutorialPiece(6, 0), (TutorialPieceDrop{ZibuAttribute::None, PieceSpecial::XBomb}));
    for (const int32_t code : {0, -1, -9})
        EXPECT_EQ(TutorialManager::ConverIntToDropPiece(code).Special, PieceSpecial::Blast);
}

TEST_F(TutorialScriptTest, ScriptedPiecesFallInOrderUntilTheyRunOut) {
    Load(
        R"({"Turns": [{"DropSet": [{"Column": 3, "Drop": [1, -2]}]}, {"DropSet": [{"Column": 3, "Drop": [5]}]}]})");
    // Turns count from 1 here, and each call takes one piece away: first code 1, then -2, then
    // nothing.
    EXPECT_EQ(tutorial.GetDropPiece(1, 3)->Attribute, ZibuAttribute::Fire);
    EXPECT_EQ(tutorial.GetDropPiece(1, 3)->Special, PieceSpecial::Bomb);
    EXPECT_FALSE(tutorial.GetDropPiece(1, 3));
    EXPECT_FALSE(tutorial.GetDropPiece(1, 4));
    EXPECT_EQ(tutorial.GetDropPiece(2, 3)->Attribute, ZibuAttribute::Dark) << "each turn has its own";
    EXPECT_FALSE(tutorial.GetDropPiece(3, 3));
}

TEST_F(TutorialScriptTest, OnlyTheScriptedPathCounts) {
    // A cell's number is row times 7 plus column. Column 3 in row 1 is 10 and column 4 is 11,
    // while column 4 in row 2 is 18 and outside the path.
    Load(R"({"Turns": [{"LinkTarget": [10, 11, 12]}, {}, {"LinkTarget": [10]}]})");
    EXPECT_TRUE(tutorial.IsMatchLink(1, Path{10, 11, 12}));
    EXPECT_FALSE(tutorial.IsMatchLink(1, Path{12, 11, 10}));
    EXPECT_FALSE(tutorial.IsMatchLink(1, Path{10, 11}));
    EXPECT_FALSE(tutorial.IsMatchLink(1, Int2{3, 1})) << "a tap isn't a path of three";
    EXPECT_TRUE(tutorial.IsMatchLink(3, Int2{3, 1}));
    EXPECT_TRUE(tutorial.IsInLink(1, Int2{4, 1}));
    EXPECT_FALSE(tutorial.IsInLink(1, Int2{4, 2}));
    // Turn 2 has no target and turn 4 doesn't exist. Both leave the player free.
    for (const int32_t open : {2, 4}) {
        EXPECT_TRUE(tutorial.IsMatchLink(open, Path{1, 2}));
        EXPECT_TRUE(tutorial.IsInLink(open, Int2{0, 0}));
    }
}

TEST_F(TutorialScriptTest, SomeBattlesAreLikeAnyOther) {
    // Whether a battle is scripted depends on its quest, as the area is 98 in all four cases.
    const struct {
        int32_t quest;
        bool tellsServer, isFree, isLastBoss;
    } cases[] = {{101, true, true, false},
                 {102, true, true, false},
                 {9803, false, true, true},
                 {9801, false, false, false}};
    for (const auto& test : cases) {
        Load(R"({"AreaId": 98, "QuestId": )" + std::to_string(test.quest) + "}");
        EXPECT_EQ(tutorial.IsUseApi(), test.tellsServer) << test.quest;
        EXPECT_EQ(tutorial.IsFreeQuest(), test.isFree) << test.quest;
        EXPECT_EQ(tutorial.IsAreaZeroLastBoss(3), test.isLastBoss) << test.quest;
        EXPECT_FALSE(tutorial.IsAreaZeroLastBoss(2));
        EXPECT_FALSE(tutorial.IsAllowSkill());
    }
    // Set at the end, because it overrides whatever the loaded script says.
    tutorial.IsFinished = true;
    EXPECT_TRUE(tutorial.IsUseApi() && tutorial.IsFreeQuest() && tutorial.IsShowUI() &&
                tutorial.IsAllowSkill());
    EXPECT_EQ(tutorial.GetTutorialEnemyAp(0), -1);
}

TEST_F(TutorialScriptTest, TheEndOfTheWaveSpeaksWhereATurnIsSilent) {
    Load(R"({"Turns": [{"CommandSet": [{"Timing": "OnMove", "Position": 7}]}],
             "EndWave": {"Timing": "OnClearWave", "Message": [{"Content": "well done", "Act": 3}]}})");
    // Turns count from 0 here, unlike for the falling pieces.
    EXPECT_EQ(tutorial.GetTurnCommand(0, TutorialManager::ON_MOVE)->Position, 7);
    EXPECT_EQ(tutorial.GetTurnCommand(1, TutorialManager::ON_MOVE), nullptr);
    // There is no turn 5, so the command comes from EndWave, whose timing fits.
    EXPECT_EQ(tutorial.GetTurnCommand(5, TutorialManager::ON_CLEAR)->Message.at(0).Act, TalkAction::Fever);
    EXPECT_ANY_THROW(Load("[1, 2"));
}

}  // namespace
