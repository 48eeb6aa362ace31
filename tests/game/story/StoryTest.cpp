/*
 * Covers stories from the text of a chapter to the screen. The first test gives the parser faulty
 * chapters. Others enter stories through StoryManager or BossStories, turn their pages and check
 * what is recorded as told and where the game goes on. The last two go through the chapters and
 * the tables, so new content is tested without new code here.
 */
#include <algorithm>

#include <gtest/gtest.h>

#include "data/masterdata/DungeonMstDataManager.h"
#include "data/masterdata/QuestMstDataManager.h"
#include "data/playerdata/QuestComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "engine/assets/Scenes.h"
#include "engine/base/Format.h"
#include "engine/base/TextLines.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/Chapter.h"
#include "framework/shared/ParameterManager.h"
#include "game/battle/BossStories.h"
#include "game/story/RendlEngine.h"
#include "game/story/RendlUtility.h"
#include "game/story/StoryManager.h"
#include "tests/support/GameFixture.h"

using namespace game;

namespace {

TEST(ChapterTest, AMistakeNamesItsLine) {
    // Gives the message of a TextError, or "no mistake" if the text can be read. Another kind of
    // exception isn't caught and fails the test.
    const auto mistakeOf = [](std::string_view text) -> std::string {
        try {
            Chapter::Parse(text);
        } catch (const engine::TextError& error) {
            return error.what();
        }
        return "no mistake";
    };
    EXPECT_EQ(mistakeOf("cast asha name\n*Start\nenter left asha\nasha Text_1\nStopBGM\nend"), "no mistake");
    EXPECT_EQ(mistakeOf("*Start\nenter left asha"), "line 2: \"asha\" isn't in the cast");
    EXPECT_EQ(mistakeOf("cast asha name\n*Start\nenter above asha"),
              "line 3: \"above\" is no place: left, middle or right");
    EXPECT_EQ(mistakeOf("*Start\nsay Text_1"), "line 2: \"say\" is neither something to do nor in the cast");
    // What is missing has no line of its own; the message names the last one.
    EXPECT_EQ(mistakeOf("*Begin\nend"), "line 2: the label \"Start\" is missing");
}

class StoryTest : public GameFixture {
protected:
    static constexpr int32_t FirstStory = 100000;

    // Adds a chapter of two pages for the boss stories below, which enter it as number 7. It
    // borrows texts of story 100000, so SeesStory can wait for the same words in both.
    void SetUp() override {
        GameFixture::SetUp();
        driver.AddResource("Asset/Story/Story0000007.story",
                           "*Start\ntell Story0100000_01\ntell Story0100000_04\nend\n");
    }
    static int32_t LastStory() { return PlayerManager::Player()->QuestAttr->QuestData.MainSceniorId; }
    // Null when no story is loaded, which the tests use as the sign that one has ended.
    static RendlEngine* Engine() { return engine::Scenes::Find<RendlEngine>(); }
    bool SeesStory() {
        return driver.RunUntil([this] { return driver.Shows("a light on the Star Citadel"); });
    }
};

TEST_F(StoryTest, AnAreasStoryIsToldPageByPageAndOnlyOnce) {
    ASSERT_TRUE(StoryManager::Instance()->EnterAreaScenario(1));
    // Where the game goes when the story is over, which the test waits for at its end.
    ParameterManager::Instance()->StoryParameter.NextScene = TransitionManager::BUILDING_SCENE;
    ASSERT_TRUE(SeesStory());
    driver.Tap({320, 700});  // the rest of the text
    driver.Run(0.3);
    EXPECT_TRUE(driver.Shows("it went out."));
    driver.KeepPicture("story-narrator");
    driver.Tap({320, 700});  // the next page
    ASSERT_TRUE(Sees("There you are"));
    driver.Run(1);
    EXPECT_TRUE(driver.Shows("Asha"));
    driver.KeepPicture("story-asha");
    // The number of pages isn't fixed here. The loop ends when the engine has gone with its scene,
    // and 20 taps keep a story that doesn't end from holding up the test.
    for (int page = 0; page < 20 && Engine(); ++page) {
        driver.Tap({320, 700});
        driver.Run(0.5);
        driver.KeepPicture("story-page" + std::to_string(page));
    }
    ASSERT_TRUE(driver.RunUntil([] { return IsAt(TransitionManager::BUILDING_SCENE); }));
    EXPECT_EQ(LastStory(), FirstStory);
    // The story is recorded as told by now, so entering the area again starts none.
    EXPECT_FALSE(StoryManager::Instance()->EnterAreaScenario(1));
}

TEST_F(StoryTest, ABossesStoryLiesOverTheSceneAndTakesNoTapsBesideItsWindow) {
    int ends = 0;
    BossStories::Get().EnterBossStory(7, false, [&] { ++ends; });
    ASSERT_TRUE(SeesStory());
    // Without isAuto the first page stays for these ten seconds. Neither the time, nor a tap
    // beside the window, nor the back key may turn it.
    driver.Run(5);
    driver.Tap({320, 700});
    driver.PressBack();
    driver.Run(5);
    EXPECT_TRUE(driver.Shows("a light on the Star Citadel"));
    driver.KeepPicture("story-over-scene");
    ASSERT_TRUE(driver.Tap("_windowButton"));
    ASSERT_TRUE(Sees("everything that lives on it"));
    // The callback belongs to the end of the story and not to the turning of a page. It has to
    // come exactly once, as the battle goes on from there.
    EXPECT_EQ(ends, 0);
    driver.Run(5);
    ASSERT_TRUE(driver.Tap("_windowButton"));
    ASSERT_TRUE(driver.RunUntil([] { return !TransitionManager::Instance()->IsShopOrStoryLoaded(); }));
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(LastStory(), 7);
    EXPECT_TRUE(IsAt(TransitionManager::BUILDING_SCENE));
}

TEST_F(StoryTest, ItTurnsPagesByItselfOrEndsAtOnce) {
    int ends = 0;
    BossStories::Get().EnterBossStory(7, /*isAuto=*/true, [&] { ++ends; });
    ASSERT_TRUE(SeesStory());
    // Nothing is tapped here; both pages have to pass by themselves within 25 seconds.
    ASSERT_TRUE(driver.RunUntil([&] { return ends == 1; }, 25));

    ASSERT_TRUE(StoryManager::Instance()->EnterAreaScenario(1));
    ParameterManager::Instance()->StoryParameter.NextScene = TransitionManager::BUILDING_SCENE;
    ASSERT_TRUE(SeesStory());
    // The text can be seen while the change of scene is still going on, so the test waits for its
    // end before it taps.
    ASSERT_TRUE(driver.RunUntil([] { return !TransitionManager::Instance()->IsBusy(); }));
    ASSERT_TRUE(driver.Tap("_btnSkip"));
    driver.Run(0.2);
    EXPECT_TRUE(driver.RunUntil([] { return IsAt(TransitionManager::BUILDING_SCENE); }, 10));
    // A skipped story counts as told, just like one that was read.
    EXPECT_EQ(LastStory(), FirstStory);
}

TEST_F(StoryTest, AMissingChapterIsSkipped) {
    int ends = 0;
    // Whoever waits for the callback must get it even without a chapter, or the battle would stand
    // still.
    BossStories::Get().EnterBossStory(123456, false, [&] { ++ends; });
    EXPECT_TRUE(driver.RunUntil([&] { return ends == 1; }));
    EXPECT_TRUE(driver.RunUntil([] { return !TransitionManager::Instance()->IsShopOrStoryLoaded(); }));
    EXPECT_EQ(LastStory(), 0) << "nothing was told";
}

// No chapter says more than its window holds, in any language.
TEST_F(StoryTest, EveryPageFitsItsWindow) {
    auto& options = ParameterManager::Instance()->GameOptions;
    for (const std::string& chapter : RendlUtility::GetAllChapterList())
        for (options.LanguageIndex = 0; options.LanguageIndex < 4; ++options.LanguageIndex) {
            EnterStoryParameter& story = ParameterManager::Instance()->StoryParameter;
            // Drops what the chapter before has set, its callback among the rest. That one refers
            // to a hasEnded that no longer exists.
            story.Reset();
            story.IsAdditive = true;
            story.ChapterName = chapter;
            bool hasEnded = false;
            story.OnComplete = [&] { hasEnded = true; };
            TransitionManager::Instance()->LoadStoryScene();
            for (int page = 0; !hasEnded && page < 40; ++page) {
                const auto isWaiting = [] {
                    const auto* mark = engine::Scenes::Find("_nextMark");
                    return mark && mark->IsActive();
                };
                // Either sign will do: the tap on the last page ends the chapter, and then no mark
                // appears again.
                ASSERT_TRUE(driver.RunUntil([&] { return hasEnded || isWaiting(); })) << chapter;
                if (hasEnded) break;
                EXPECT_EQ(driver.CutTexts(), std::vector<std::string>()) << chapter;
                // Keeps one picture of a page instead of four, in changing languages: page 0 in
                // language 0, page 5 in language 1. The name holds no language, so pictures of the
                // same page would otherwise overwrite each other.
                if (options.LanguageIndex == page % 4)
                    driver.KeepPicture(chapter + "-" + std::to_string(page));
                ASSERT_TRUE(driver.Tap("_windowButton"));
                driver.Run(0.1);
            }
            ASSERT_TRUE(hasEnded) << chapter;
            // The scene is unloaded after the callback. It must be gone before the loop loads the
            // next one.
            ASSERT_TRUE(
                driver.RunUntil([] { return !TransitionManager::Instance()->IsShopOrStoryLoaded(); }));
        }
}

// What the tables name must be there.
TEST_F(StoryTest, EveryStoryOfAQuestHasItsChapter) {
    const auto chapters = RendlUtility::GetAllChapterList();
    // Numbers of 0 or less mean that there is no story. Others are filled up to seven digits, so
    // 105002 becomes "Story0105002". Exactly one chapter must have that name, so a double fails as
    // well.
    const auto check = [&](int32_t story, const char* kind = "Story") {
        if (story > 0)
            EXPECT_EQ(std::ranges::count(chapters, engine::Format("{0}{1:0000000}", kind, story)), 1)
                << story;
    };
    const QuestMstDataManager& quests = *QuestMstDataManager::Instance();
    for (int32_t area = 1; area <= 15; ++area) {
        check(quests.GetNormalAreaMst(area)->StoryId);
        for (int32_t number = 1; number <= 15; ++number) {
            // The number of a quest contains its area: the fourth quest of area 3 is 304.
            const NormalQuestMst* quest = quests.GetNormalQuestMst(area, 100 * area + number);
            for (const int32_t story :
                 {quest->StoryBeforeId, quest->BossStoryIn, quest->BossStoryOut, quest->StoryId})
                check(story);
        }
    }
    // Dungeons are grouped by difficulty, and their chapters begin with "Event" instead of
    // "Story".
    for (const int32_t event : {11, 12, 13})
        for (const auto& [difficulty, dungeons] : DungeonMstDataManager::Instance()
                                                      ->GetDungeonAreaMst(event, Msg::QuestType_EventDungeon)
                                                      ->QuestsMap)
            for (const DungeonQuestMst* dungeon : dungeons)
                for (const int32_t story : {dungeon->OpeningId, dungeon->BattleStartId, dungeon->EndingId})
                    check(story, "Event");
}

}  // namespace
