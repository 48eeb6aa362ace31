/*
 * Plays through level-ups and ascensions on their pages, from the choice of heroes to the
 * presentation and back, with a game server behind them. Own() sets up the player's data and
 * enters the character scene, so it comes before a page is opened. Later calls of Change() alter
 * the data while a page is open, as when the player uses another device. The tests then check that
 * pages, selections and the tutorial cope with heroes that are gone, locked or at their limit, and
 * with requests that the server refuses.
 */
#include <algorithm>

#include "data/masterdata/CharaMstDataManager.h"
#include "data/masterdata/GachaMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/CharaComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/MsgType.pb.h"
#include "framework/dialog/DialogManager.h"
#include "framework/scene/SceneController.h"
#include "framework/shared/InputManager.h"
#include "game/chara/PageTopCharaList.h"
#include "game/chara/SceneChara.h"
#include "game/chara/growth/AscensionPage.h"
#include "game/chara/growth/EnhanceCharacterPlayController.h"
#include "game/chara/growth/LevelUpPage.h"
#include "game/tutorial/TutorialManager.h"
#include "localserver/LocalServer.h"
#include "tests/support/GameFixture.h"

using namespace game;

namespace {

// Level-ups, for which characters are fed to another, and ascensions, which take materials.
class GrowthTest : public GameFixture {
protected:
    // This is also the first entry of the player's list, which Own() changes by its position.
    static constexpr int32_t Hero = 1;

    // Gives the player `others` weak characters in addition to his first five, and the hero that level.
    void Own(int32_t level, int others) {
        Change([&](Msg::PlayerData& data) {
            data.mutable_resource()->set_rice(20'000);
            auto& hero = *data.mutable_chara_data_list(0);
            hero.set_level(level);
            // The experience has to fit the level, so the sum is taken from the game's own table.
            hero.set_exp(CharaMstDataManager::Instance()->GetCharaLevelupSumExp(3, 0, level));
            // The ids start at 100, apart from those of the first five. The kinds repeat after
            // eight: i = 0 and i = 8 are both 10006.
            for (int i = 0; i < others; ++i) {
                auto& chara = *data.add_chara_data_list();
                chara.set_id(100 + i);
                chara.set_chara_mst_id(10006 + i % 8);
                chara.set_level(1);
                chara.set_skill_level(1);
            }
            data.clear_item_data_list();
            for (const int id : {101, 201}) {  // what an ascension of a hero of fire takes
                auto& item = *data.add_item_data_list();
                item.set_id(id);
                item.set_num(50);
            }
        });
        Go("Chara");
        driver.Run(1);
    }
    // The id must be in the list, as erase() may not be given the end that find() returns for an
    // unknown one.
    void UseUp(int32_t id) {
        Change([id](Msg::PlayerData& data) {
            auto& charas = *data.mutable_chara_data_list();
            charas.erase(std::ranges::find(charas, id, &Msg::CharaData::id));
        });
    }
    // The pointer is empty when the player no longer has the character, which is how a test sees
    // that a hero has been fed.
    static std::shared_ptr<CharaDataShadow> Find(int32_t id) {
        return PlayerManager::Player()->CharaAttr->GetCharaDataById(id);
    }
    void OpenLevelUp() {
        PageLevelUp::PageSelectElement::Open(Hero, true, nullptr, false);
        driver.Run(2);
    }
    // The object must be in the scene and have a text, since neither result is checked.
    static std::string TextOf(std::string_view object) {
        return engine::Scenes::Find(object)->Get<engine::Text>()->GetText();
    }
};

TEST_F(GrowthTest, FeedingHeroesRaisesTheLevelAndPlaysThePresentation) {
    Own(1, 12);
    // Copied as a number, so that it can be compared with what is left after the level-up.
    const int32_t rice = PlayerManager::Player()->BaseAttr->Resource.Rice;
    OpenLevelUp();
    driver.KeepPicture("levelup");
    EXPECT_TRUE(driver.Shows("Choose the heroes"));
    for (const char* icon : {"_iconList0", "_iconList1", "_iconList2"})
        Tap(std::string(icon) + "/_root/_btnIconSelect");
    driver.KeepPicture("levelup-selected");
    EXPECT_EQ(TextOf("_elementCount"), "3");
    // The message is built only when the check fails, so [0] is never read from an empty list.
    EXPECT_TRUE(driver.CutTexts().empty()) << driver.CutTexts()[0];
    Tap("_btnLevelup");
    // The question comes up only for certain heroes, so the tap depends on whether it is there.
    if (driver.Shows("rare or ascended")) Tap("_yesButton");
    driver.Run(1);
    driver.KeepPicture("levelup-cards");
    ASSERT_TRUE(Sees("Tap to go on"));
    driver.KeepPicture("levelup-result");
    EXPECT_TRUE(driver.CutTexts().empty()) << driver.CutTexts()[0];
    EXPECT_GT(Find(Hero)->Level, 1);
    EXPECT_LT(PlayerManager::Player()->BaseAttr->Resource.Rice, rice);
    Tap("_btnTouch");
    driver.Run(1);
    EXPECT_TRUE(Shown("_btnLevelup"));
    // The fed heroes no longer exist, so the page must come back with nothing selected.
    EXPECT_EQ(TextOf("_elementCount"), "0");
    driver.KeepPicture("levelup-after");
}

TEST_F(GrowthTest, AnAscensionBringsTheNextGrade) {
    // A hero without grade-ups can reach level 20, and has to before ascending. The ascension then
    // puts him back to level 1, as checked below.
    const int32_t cap = 20;
    Own(cap, 0);
    PageAscension::PageSelectElement::Open(Hero, true, nullptr, false);
    driver.Run(2);
    driver.KeepPicture("ascension");
    EXPECT_TRUE(driver.CutTexts().empty()) << driver.CutTexts()[0];
    Tap("_btnAscensionUp");
    driver.Run(0.2);
    driver.KeepPicture("ascension-cards");
    driver.PressBack();  // must not close the page behind the presentation, which closes by itself at the end
    ASSERT_TRUE(Sees("Tap to go on"));
    driver.KeepPicture("ascension-result");
    EXPECT_EQ(Find(Hero)->GradeUpCount, 1);
    EXPECT_EQ(Find(Hero)->Level, 1);
    Tap("_btnTouch");
    driver.Run(1.5);
    EXPECT_FALSE(Shown("Materials")) << "the page goes by itself";
    EXPECT_TRUE(engine::Scenes::Find<PageTopCharaList>()) << "alone";
    EXPECT_TRUE(IsAt("Chara"));
}

TEST_F(GrowthTest, ALevelUpWorksWithoutThePresentationsLayout) {
    // With an empty object in place of the layout there is nothing to play, but the level-up must
    // still be carried out. It is replaced before the page opens, so that no test step has used
    // the real one yet.
    driver.AddResource("layouts/Chara/EnhanceCharacterRoot.xml", "<Object/>");
    Own(1, 3);
    OpenLevelUp();
    Tap("_iconList0/_root/_btnIconSelect");
    Tap("_btnLevelup");
    if (driver.Shows("rare or ascended")) Tap("_yesButton");
    driver.Run(1);
    // Experience is checked instead of the level, because a single weak hero needn't be enough for
    // a whole level.
    EXPECT_GT(Find(Hero)->Exp, 0);
    // Input that stayed switched off without a presentation to end it would leave the player
    // stuck, so the back key is tried as well.
    EXPECT_TRUE(InputManager::Instance()->Enabled());
    driver.PressBack();
    driver.Run(1);
    EXPECT_FALSE(Shown("_btnLevelup"));
}

// The last hero may bring more experience than the highest level takes, but no other can be added after him.
TEST_F(GrowthTest, NoHeroCanBeAddedOnceTheHighestLevelIsReached) {
    // At level 19 only one level is left, so a few heroes are enough to fill it.
    Own(19, 12);
    OpenLevelUp();
    int chosen = 0;
    for (int i = 0; i < 10; ++i) {
        // Read before the tap, because the hero who fills the last level still counts. Once the
        // page is full, the next tap must leave the number as it was, so the loop ends without
        // raising `chosen`.
        const bool isFull = driver.Shows("Highest level");
        // Five icons make a row: i = 7 is _iconList2 in ListElement1.
        Tap("ListElement" + std::to_string(i / 5) + "/Row/_iconList" + std::to_string(i % 5) +
            "/_root/_btnIconSelect");
        const int now = std::stoi(TextOf("_elementCount"));
        if (isFull) break;
        EXPECT_EQ(now, ++chosen);
    }
    driver.KeepPicture("levelup-highest");
    EXPECT_EQ(TextOf("_elementCount"), std::to_string(chosen));
}

// The page says why, and a tap on the disabled button opens a dialog that says so again.
TEST_F(GrowthTest, ThePagesSayWhyAHeroCantGrow) {
    // Level 20 is the limit without a grade-up, so no hero could be fed to him.
    Own(20, 3);
    OpenLevelUp();
    EXPECT_TRUE(driver.Shows("must ascend"));
    Tap("LevelUpOff");
    EXPECT_TRUE(DialogManager::Instance()->IsOpenDialog());
    Tap("_okButton");
    driver.PressBack();
    driver.Run(1);
    // Now both the level and the materials are lacking, which shows which of the two reasons the
    // page names first.
    Change([](Msg::PlayerData& data) {
        data.mutable_chara_data_list(0)->set_level(19);
        data.clear_item_data_list();
    });
    PageAscension::PageSelectElement::Open(Hero, true, nullptr, false);
    driver.Run(1.5);
    EXPECT_TRUE(driver.Shows("must reach level 20")) << "before the materials that are missing, too";
}

// The player has used up the page's hero on another device, in the second case while a confirmation was open.
TEST_F(GrowthTest, APageClosesWhenItsHeroIsDeleted) {
    constexpr int32_t Gone = 101;
    Own(1, 3);
    PageAscension::PageSelectElement::Open(Gone, true, nullptr, false);
    driver.Run(1.5);
    UseUp(Gone);
    EXPECT_FALSE(Shown("Materials"));

    Own(1, 3);
    // A grade-up on every hero makes sure that feeding one brings up the question, whichever icon
    // comes first.
    Change([](Msg::PlayerData& data) {
        for (auto& chara : *data.mutable_chara_data_list()) chara.set_grade_up_count(1);
    });
    PageLevelUp::PageSelectElement::Open(Gone, true, nullptr, false);
    driver.Run(2);
    Tap("_iconList0/_root/_btnIconSelect");
    Tap("_btnLevelup");
    ASSERT_TRUE(driver.Shows("rare or ascended"));
    // The page's hero disappears while the question is open. The answer "yes" must then close the
    // page instead of levelling up someone who is gone.
    UseUp(Gone);
    Tap("_yesButton");
    EXPECT_FALSE(Shown("_btnLevelup"));
    EXPECT_TRUE(engine::Scenes::Find<PageTopCharaList>());
}

// The player has used up one of the selected heroes on another device. The others can still be fed.
TEST_F(GrowthTest, DeletedHeroesAreDeselected) {
    Own(1, 3);
    OpenLevelUp();
    for (const char* icon : {"_iconList0", "_iconList1"}) Tap(std::string(icon) + "/_root/_btnIconSelect");
    ASSERT_EQ(TextOf("_elementCount"), "2");
    const auto& first = *engine::Scenes::Find<PageLevelUp::ElementIconView>();
    // The first icon found belongs to one of the two selected heroes, so the count must fall by
    // one. UseUp() takes the id by value, so it stays the same even if the icon is given another
    // hero meanwhile.
    UseUp(first.CharaDataId);
    EXPECT_EQ(TextOf("_elementCount"), "1");
    driver.KeepPicture("levelup-gone");
    Tap("_btnLevelup");
    if (driver.Shows("rare or ascended")) Tap("_yesButton");
    EXPECT_TRUE(Sees("Tap to go on"));
}

TEST_F(GrowthTest, ATrainerCantLevelUp) {
    Own(1, 3);
    // Only the kind is changed, so the message must depend on what the hero is and not on his
    // level.
    Change([](Msg::PlayerData& data) { data.mutable_chara_data_list(0)->set_chara_mst_id(10026); });
    OpenLevelUp();
    EXPECT_TRUE(driver.Shows("Trainers make others stronger"));
    driver.KeepPicture("levelup-trainer");
}

// The hero is selected first, and then locked in the popup that a long press opens.
TEST_F(GrowthTest, LockedHeroesAreDeselected) {
    Own(1, 3);
    OpenLevelUp();
    Tap("_iconList0/_root/_btnIconSelect");
    EXPECT_EQ(TextOf("_elementCount"), "1");
    auto* icon = engine::Scenes::Find("_iconList0")->Get<PageLevelUp::ElementIconView>();
    // Kept in a variable of its own, because the icon may be refreshed while the data change.
    const int32_t id = icon->CharaDataId;
    Change([id](Msg::PlayerData& data) {
        for (auto& chara : *data.mutable_chara_data_list())
            if (chara.id() == id) chara.set_flags(Msg::CharaFlags_IsLock);
    });
    // Stands for closing the popup after a long press: this is the moment when the page looks at
    // the lock again.
    icon->DetailClosed();
    driver.Run(0.5);
    EXPECT_EQ(TextOf("_elementCount"), "0");
}

TEST_F(GrowthTest, TheDetailPopupKeepsTheScrollPosition) {
    // Sixty heroes make twelve rows of five, which leaves enough to scroll through.
    Own(1, 60);
    OpenLevelUp();
    auto* list = engine::Scenes::Find<engine::RecyclingList>();
    list->SetScrollPosition(900);
    driver.Run(0.1);
    // Closing the popup refreshes the page, and the list must not jump back to its top when it
    // does.
    engine::Scenes::Find<PageLevelUp::ElementIconView>()->DetailClosed();
    driver.Run(0.1);
    EXPECT_EQ(list->ScrollPosition(), 900);
}

TEST_F(GrowthTest, ARefusedLevelUpKeepsTheSelection) {
    Own(1, 3);
    OpenLevelUp();
    Tap("_iconList0/_root/_btnIconSelect");
    // The fault is set before the tap, so that the request sent by it gets the refusal. Nothing
    // has been fed then, and the player can try again with the same choice.
    servers.Game()->InjectFault(Msg::LevelUpCharaReqType,
                                localserver::Fault::Answer(Msg::ResourcesIsNotEnough));
    Tap("_btnLevelup");
    if (driver.Shows("rare or ascended")) Tap("_yesButton");
    driver.Run(1);
    ASSERT_TRUE(DialogManager::Instance()->IsOpenDialog());
    Tap("_noButton");
    EXPECT_EQ(TextOf("_elementCount"), "1");
}

// The lesson works with few other heroes, too, and goes on after an error of the server. Otherwise the player
// would never get out of the tutorial.
TEST_F(GrowthTest, TheTutorialGoesOnAfterAServerError) {
    Own(1, 3);
    // The lesson looks for the hero by kind, not by id: 101 was created with i = 1 and so is of
    // kind 10007.
    GachaMstDataManager::Instance()->TutorialTrainCard = Find(101)->CharaMstId;
    TutorialManager& tutorial = *TutorialManager::Instance();
    tutorial.IsFinished = false;
    OpenLevelUp();
    auto* page = engine::Scenes::Find<PageLevelUp::PageSelectElement>();
    page->TutorialSelectCard();
    driver.Run(0.5);
    driver.KeepPicture("levelup-tutorial");
    EXPECT_EQ(TextOf("_elementCount"), "1");

    int calls = 0;
    // Does what a step of the lesson does: starts the level-up and asks to be called when no
    // dialog is in the way. `calls` counts how often that has happened.
    const auto feed = [&] {
        page->TutorialLevelUp();
        tutorial.OnDialogWaiting([&] { ++calls; });
        driver.Run(1);
    };
    servers.Game()->InjectFault(Msg::LevelUpCharaReqType,
                                localserver::Fault::Answer(Msg::ResourcesIsNotEnough));
    feed();
    EXPECT_EQ(calls, 0) << "the player reads the error first";
    Tap("_noButton");
    // Closing the error dialog lets the waiting call through, so the lesson isn't stuck on the
    // failure.
    EXPECT_EQ(calls, 1);
    EXPECT_TRUE(Shown("_btnLevelup")) << "there is nothing to celebrate";

    // The refusal was for one request, so the same selection is now fed successfully, and the
    // second call follows.
    feed();
    EXPECT_EQ(calls, 2);
    EXPECT_FALSE(Find(101)) << "fed";
    auto* scene = dynamic_cast<SceneChara*>(SceneController::GetCurrentController());
    // The controller appears only once the presentation has begun, so its presence is asked before
    // IsEnd.
    EXPECT_TRUE(driver.RunUntil([&] { return scene->AnimaController && scene->AnimaController->IsEnd; }));
    EXPECT_TRUE(driver.Shows("Great success!"));
    // The flag belongs to the shared TutorialManager, so it is set back once the lesson is over.
    tutorial.IsFinished = true;
}

}  // namespace
