/*
 * Plays quest 101 through its possible ends, by winning, losing and fleeing, and checks one
 * skill's effect on the board. Each test begins the quest itself, acts through buttons or by
 * writing to the fighters, and then compares the player's data or the scene with what was there
 * before.
 */
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/QuestComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "engine/base/Format.h"
#include "engine/graphics/SpriteRenderer.h"
#include "game/board/PieceSprites.h"
#include "game/board/ZibuManager.h"
#include "tests/game/battlescreen/WholeQuest.h"

using namespace game;

namespace {

TEST_F(WholeQuest, AWonQuestShowsItsGains) {
    Begin(101);
    // Copied before the fight, since the same player data is read again after the win.
    const int64_t exp = PlayerManager::Player()->BaseAttr->BaseData.Exp;
    ASSERT_TRUE(driver.Tap("_autoButton"));
    // Autoplay needs many turns, hence the long limit; the turn reached is printed if it runs out.
    ASSERT_TRUE(driver.RunUntil([&] { return battle->IsQuestOver(); }, 300)) << "turn " << battle->Turn();
    driver.Run(6);
    driver.KeepPicture("whole-quest-won");
    EXPECT_GT(PlayerManager::Player()->BaseAttr->BaseData.Exp, exp);
    // Winning 101 moves the player on to the next quest.
    EXPECT_EQ(PlayerManager::Player()->QuestAttr->CurrentQuestId(), 102);
    EXPECT_TRUE(driver.CutTexts().empty());
}

TEST_F(WholeQuest, ALostQuestCanBeContinuedForGems) {
    Begin(101);
    // A reference to the live party, so `fall` and the check for revival both see the battle's own
    // units.
    auto& team = battle->Get<ZibuCombatManager>()->Players;
    const auto fall = [&] {
        for (ZibuCombatUnit& member : team) member.CurrHp = 0;
    };
    const int32_t gems = PlayerManager::Player()->BaseAttr->Gem();
    // The party is brought down by hand, without an enemy's hit; tapping auto then sets play going
    // so that the loss comes up.
    fall();
    ASSERT_TRUE(driver.Tap("_autoButton"));
    ASSERT_TRUE(Sees("Revive the whole party"));
    driver.Run(0.5);
    driver.KeepPicture("whole-quest-continue");
    EXPECT_TRUE(driver.CutTexts().empty());
    ASSERT_TRUE(driver.Tap("_yesButton"));
    ASSERT_TRUE(driver.RunUntil([&] { return team[0].IsOk(); }));
    // One revival costs 100 gems.
    EXPECT_EQ(PlayerManager::Player()->BaseAttr->Gem(), gems - 100);

    driver.Run(3);
    // The second fall is answered with no, and the quest number must then stay where it was.
    fall();
    ASSERT_TRUE(Sees("Revive the whole party"));
    driver.Run(0.5);
    ASSERT_TRUE(driver.Tap("_noButton"));
    driver.Run(4);
    driver.KeepPicture("whole-quest-lost");
    EXPECT_EQ(PlayerManager::Player()->QuestAttr->CurrentQuestId(), 101);
}

// The frame of a piece has the colour of its present element.
TEST_F(WholeQuest, PiecesThatASkillHasChangedLookLikeOthers) {
    Begin(101);
    ZibuCombatUnit& first = battle->Get<ZibuCombatManager>()->Players[0];
    first.SkillId = 11401;  // turns pieces into fire
    first.SkillGauge = ZibuCombatUnit::FullGauge;
    const auto& pieces = battle->Get<ZibuManager>()->PieceArray();
    // Counts afresh at each call, because `pieces` refers to the board's own array.
    const auto burning = [&] { return std::ranges::count(pieces, ZibuAttribute::Fire, &PieceHex::Type); };
    const auto before = burning();
    battle->LaunchPlayerSkill(0);
    ASSERT_TRUE(driver.RunUntil([&] { return battle->IsAcceptInput(); }));
    EXPECT_GT(burning(), before);
    // Loaded separately from the battle, so the expected sprites don't come from the frames under
    // test.
    PieceSprites sprites;
    sprites.Load("AtlasUI/puzzle");
    for (const PieceHex* piece : pieces) {
        // Frames are found by two-digit index: piece 7 has "PieceFrame07".
        const engine::Object* frame =
            battle->GetObject().Find(engine::Format("PieceFrame{0:00}", piece->Index()));
        EXPECT_EQ(frame->Get<engine::SpriteRenderer>()->GetSprite(), sprites.GetGridSprite(piece->Type))
            << piece->Index();
    }
}

TEST_F(WholeQuest, FleeingLeavesTheBattle) {
    Begin(101);
    ASSERT_TRUE(driver.Tap("_fleeButton"));
    driver.Run(0.5);
    driver.KeepPicture("whole-quest-flee");
    ASSERT_TRUE(driver.Tap("_yesButton"));
    // Leaving takes a while, so the test waits until the scene is really unloaded.
    ASSERT_TRUE(driver.RunUntil([&] { return !engine::Scenes::IsLoaded(TransitionManager::ZIBU_SCENE); }));
    driver.Run(2);
    driver.KeepPicture("whole-quest-fled");
}

}  // namespace
