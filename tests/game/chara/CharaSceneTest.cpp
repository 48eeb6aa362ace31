/*
 * These tests drive the character scene as a player would, through taps, the back key and what is
 * then on the screen. The base fixture opens the scene, and the derived one replaces the player's
 * characters with a prepared set before it raises the event that makes the list show them. Shown()
 * reads the ids back from the list's cells, so that a test can compare the order on the screen
 * with the player's records. Records are changed directly in CharaDataList, so CharaEditted has to
 * be triggered after such a change and the driver run for a while before anything is checked.
 */
#include <gmock/gmock.h>

#include "data/masterdata/CharaDataExtensions.h"
#include "data/masterdata/GachaMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/CharaComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "engine/assets/Scenes.h"
#include "engine/system/System.h"
#include "framework/scene/TransitionManager.h"
#include "game/chara/CharaUtility.h"
#include "game/chara/PageTopCharaList.h"
#include "game/chara/PopupCharaDetail.h"
#include "game/tutorial/TutorialManager.h"
#include "tests/support/GameFixture.h"

using namespace game;
using testing::IsEmpty;

namespace {

class CharaSceneTest : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        Go(TransitionManager::CHARA_SCENE);
        driver.Run(2);
    }
    static CharaComponent& charas() { return *PlayerManager::Player()->CharaAttr; }
    // Walks the rows until CellAt() returns null and keeps the icons whose select button is
    // active, because a row can also hold icons that stand for no character. The ids come in the
    // order of the rows, so front() is the first card of the list.
    static std::vector<int32_t> Shown() {
        std::vector<int32_t> ids;
        const auto* list = engine::Scenes::Find<engine::RecyclingList>();
        for (int row = 0; const engine::ListCell* cell = list->CellAt(row); ++row)
            for (const auto* icon : cell->GetObject().GetAllBelow<chara::ElementIconView>())
                if (icon->BtnSelectIcon()->GetObject().IsActive()) ids.push_back(icon->CharaDataId);
        return ids;
    }
};

// From the list to the popup and back to the town.
TEST_F(CharaSceneTest, AHeroCanBeLockedInTheDetailPopup) {
    EXPECT_EQ(Shown().size(), 5u);
    driver.KeepPicture("CharaList");
    EXPECT_THAT(driver.CutTexts(), IsEmpty());

    ASSERT_TRUE(driver.Tap("_elementIconList0/_root/_btnIconSelect"));
    // The popup exists before it has finished opening, so both its presence and its state are
    // asked. The null check comes first because Find() returns nothing until the popup is there.
    const auto isOpen = [] {
        const auto* popup = engine::Scenes::Find<PopupCharaDetail>();
        return popup && popup->State() == PopupState::Open;
    };
    ASSERT_TRUE(driver.RunUntil(isOpen));
    driver.Run(1);
    driver.KeepPicture("CharaDetail");
    // The first icon was the one tapped, so the first id shown belongs to the character in the
    // popup.
    const int32_t id = Shown().front();
    ASSERT_TRUE(driver.Tap("_btnLock"));
    ASSERT_TRUE(driver.Tap("_btnFavor"));
    driver.Run(0.5);
    // The back key is pressed only after this button, so that it reaches the popup itself.
    ASSERT_TRUE(driver.Tap("_okButton"));
    driver.Run(0.5);
    driver.PressBack();
    ASSERT_TRUE(driver.RunUntil([&] { return !engine::Scenes::Find<PopupCharaDetail>(); }));
    EXPECT_TRUE(CharaDataExtensions::GetIsLock(*charas().GetCharaDataById(id)));
    EXPECT_EQ(charas().FavoriteChara()->Id, id);
    driver.PressBack();
    EXPECT_TRUE(driver.RunUntil([] { return IsAt(TransitionManager::BUILDING_SCENE); }));
}

TEST_F(CharaSceneTest, AfterANewLoginTheCardsShowTheNewRecords) {
    // Taken before Reset(), because the new records below copy their ids and kinds from the old
    // ones.
    const auto all = charas().CharaDataList.AllData();
    charas().CharaDataList.Reset();
    for (const auto& old : all) {
        auto chara = CharaDataShadow::Create();
        chara->Set(chara->Id, old->Id);
        chara->Set(chara->CharaMstId, old->CharaMstId);
        chara->Set(chara->Level, 17);
        charas().CharaDataList.AddData(chara);
    }
    GameEvent::Trigger(GameEventType::CharaEditted);
    driver.Run(0.3);
    EXPECT_TRUE(driver.Shows("17/"));
    // A card that reads "17/20" contains "17/" but not "1/2", whereas one left at "1/20" would
    // contain it.
    EXPECT_FALSE(driver.Shows("1/2")) << "the old level";
}

// Characters of every kind, with those that can't grow further among them.
class ManyCharasTest : public CharaSceneTest {
protected:
    void SetUp() override {
        CharaSceneTest::SetUp();
        charas().CharaDataList.Reset();
        for (int32_t i = 0; i < 23; ++i) {
            auto chara = CharaDataShadow::Create();
            chara->Set(chara->Id, 100 + i);
            // Of rarity 3 there are 20 levels at first, and 50 after three grade-ups.
            chara->Set(chara->CharaMstId, i == 22 ? 0 : 10001 + i);
            // The levels run from 1 to 20: i = 3 gives 1 + 21 % 20 = 2, and i = 17 gives 1 + 119 %
            // 20 = 20. Together with the fixed i = 1, ids 101 and 117 therefore stand at the first
            // limit of 20 levels.
            chara->Set(chara->Level, i == 1 ? 20 : 1 + i * 7 % 20);
            chara->Set(chara->SkillLevel, 1);
            chara->Set(chara->Flags, i % 3 == 0);
            charas().CharaDataList.AddData(chara);
        }
        // With its three grade-ups, id 100 is the one that can't ascend any more, which the
        // ascension mode below relies on.
        const auto full = charas().GetCharaDataById(100);
        full->Set(full->GradeUpCount, 3);
        GameEvent::Trigger(GameEventType::CharaEditted);
        driver.Run(0.3);
    }
    void Look(const std::string& name) {
        driver.KeepPicture(name);
        EXPECT_THAT(driver.CutTexts(), IsEmpty()) << name;
    }
    static int32_t LevelOf(int32_t id) { return charas().GetCharaDataById(id)->Level; }
};

TEST_F(ManyCharasTest, HeroesThatCanGrowComeFirst) {
    EXPECT_EQ(Shown().size(), 22u);  // the master data lack one character's kind
    Look("CharaList-many");
    engine::System::SetResolution(1280, 720, false);
    driver.Run(0.3);
    Look("CharaList-wide");
    engine::System::SetResolution(640, 1136, false);
    driver.Run(0.3);
    ASSERT_TRUE(driver.Tap("_btnOpen"));
    driver.Run(0.3);
    Look("CharaList-menu");
    driver.Tap({100, 400});  // beside the menu, which closes it
    driver.Run(0.3);

    auto* menu = engine::Scenes::Find<SortMenu>();
    menu->ChangeIndex(static_cast<int>(CharaSortType::Level));
    auto* page = engine::Scenes::Find<PageTopCharaList>();
    for (const CharaIconMode mode : {CharaIconMode::LevelUp, CharaIconMode::AscensionUp}) {
        ASSERT_TRUE(driver.Tap(mode == CharaIconMode::LevelUp ? "_btnLevelUp" : "_btnAscensionUp"));
        driver.Run(1);
        EXPECT_EQ(page->Mode, mode);
        Look("CharaList-mode" + std::to_string(static_cast<int>(mode)));
        const std::vector<int32_t> shown = Shown();
        ASSERT_EQ(shown.size(), 22u);
        // The condition differs by mode: levelling up asks the game's own rule, while for
        // ascension only id 100 is out.
        const auto isFirst = [&](int32_t id) {
            return mode == CharaIconMode::LevelUp ? CharaUtility::IsEnableExecLevelup(id) : id != 100;
        };
        // Every character that can grow must stand before the first that can't. The check of
        // `others` makes sure that there is one that can't, since otherwise the partition would
        // prove nothing.
        EXPECT_TRUE(std::ranges::is_partitioned(shown, isFirst));
        const auto others = std::ranges::find_if_not(shown, isFirst);
        EXPECT_NE(others, shown.end());
        // Only the front part is compared, from the highest level down. Equal neighbours pass, as
        // in 19, 18, 18.
        EXPECT_TRUE(std::ranges::is_sorted(shown.begin(), others, std::greater(), LevelOf));
        ASSERT_TRUE(driver.Tap("_btnBack"));
        driver.Run(1);
        EXPECT_EQ(page->Mode, CharaIconMode::Base);
    }
}

TEST_F(ManyCharasTest, TheTutorialsTraineeComesFirst) {
    GachaMstDataManager::Instance()->TutorialTrainCard = 10014;
    TutorialManager::Instance()->IsFinished = false;
    auto* page = engine::Scenes::Find<PageTopCharaList>();
    page->Mode = CharaIconMode::Invalid;
    // The page already started in SetUp(), before the tutorial was switched on, so it is started
    // again by hand.
    page->OnStart();
    driver.Run(0.3);
    EXPECT_EQ(charas().GetCharaDataById(Shown().front())->CharaMstId, 10014);
    page->TutorialOpenDetail();
    EXPECT_TRUE(Sees("An inventor"));
}

}  // namespace
