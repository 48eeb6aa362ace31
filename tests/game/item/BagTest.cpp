/*
 * Plays through the bag screen, the stamina dialog and the boost dialog by tapping buttons, and
 * checks both what is shown and what the player owns afterwards. The tests arrange amounts by
 * editing the message that Change hands them and read the results through PlayerManager::Player().
 * The steps of a test build on one another, since a later tap often needs the dialog that an
 * earlier one left open.
 */
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/ItemComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "framework/dialog/DialogManager.h"
#include "game/reward/ItemUtility.h"
#include "game/reward/StaminaRecovery.h"
#include "localserver/LocalServer.h"
#include "tests/support/GameFixture.h"

using namespace game;

namespace {

// The player's bag, and what he uses from it.
class BagTest : public GameFixture {
protected:
    enum Item : int32_t {
        Pie = Msg::GeneralItem + 1,
        Diary = Msg::GeneralItem + 41,
        Potion = Msg::BattleItem + 1
    };

    // Sets the total instead of adding to it, and reuses the entry of an item that is already
    // listed, so that no id appears twice. To give more, pass Num(itemId) plus the extra.
    void Has(int32_t itemId, int32_t num) {
        Change([=](Msg::PlayerData& player) {
            for (auto& item : *player.mutable_item_data_list())
                if (item.id() == itemId) return item.set_num(num);
            auto& item = *player.add_item_data_list();
            item.set_id(itemId);
            item.set_num(num);
        });
    }
    static int32_t Num(int32_t itemId) { return PlayerManager::Player()->ItemAttr->GetItemNum(itemId); }
};

TEST_F(BagTest, MarksWhatIsNewUntilThePlayerHasSeenIt) {
    const int32_t before = ItemUtility::getAllItemDiffCountBadgeNum();
    Has(Potion, Num(Potion) + 2);
    // The badge counts kinds of items and AddNum counts pieces: two more potions raise the first
    // by 1 and set the second to 2.
    EXPECT_EQ(ItemUtility::getAllItemDiffCountBadgeNum(), before + 1);
    EXPECT_EQ(ItemUtility::GetDiffCountBadge(Potion).AddNum, 2);
    Restart();
    EXPECT_EQ(ItemUtility::GetDiffCountBadge(Potion).AddNum, 2);
    Go("Item");
    driver.Run(1);
    driver.KeepPicture("bag-equipment");
    EXPECT_EQ(driver.CutTexts(), std::vector<std::string>());
    EXPECT_TRUE(Shown("Order/Off"));
    Tap("Order");
    EXPECT_TRUE(Shown("Order/On"));
    EXPECT_FALSE(Shown("Order/Off")) << "one arrow at a time";
    for (const char* tab : {"_pageTab0", "_pageTab2", "_pageTab3"}) {
        Tap(tab);
        driver.KeepPicture(std::string("bag") + tab);
        EXPECT_EQ(driver.CutTexts(), std::vector<std::string>());
    }
    Tap("_btnHome");
    ASSERT_TRUE(driver.RunUntil([] { return IsAt("BuildingScene"); }));
    // Zero and not the earlier count: the visit clears the marks that were there before the
    // potions, too.
    EXPECT_EQ(ItemUtility::getAllItemDiffCountBadgeNum(), 0);
}

// The quest stamina that a pie brings back.
TEST_F(BagTest, UsesAnItemForStaminaOnlyWhenThatIsShort) {
    const auto stamina = [] { return PlayerManager::Player()->BaseAttr->GetStamina().CurrentStamina; };
    const int32_t most = stamina(), pies = Num(Pie);
    RecoverStaminaDialog(1);
    ASSERT_TRUE(driver.RunUntil([] { return Shown("_btnUse"); }));
    driver.Run(1);
    driver.KeepPicture("use-stamina");
    Tap("_btnUse");
    EXPECT_TRUE(driver.Shows("as much of it as you can hold"));
    Tap("_okButton");
    EXPECT_EQ(Num(Pie), pies);

    // The dialog is still open after the refusal, so the next tap uses it again. Being 5 short is
    // enough for a pie to be accepted.
    Change([=](Msg::PlayerData& player) { player.mutable_stamina()->set_quest_stamina(most - 5); });
    Tap("_btnUse");
    EXPECT_TRUE(driver.Shows("It did you good!"));
    Tap("_okButton");
    EXPECT_FALSE(DialogManager::Instance()->IsOpenDialog());
    // A pie adds the full amount, even beyond the limit: if that were 40, 35 + 40 would give 75.
    EXPECT_EQ(stamina(), 2 * most - 5);
    EXPECT_EQ(Num(Pie), pies - 1);
}

TEST_F(BagTest, AsksBeforeABoostReplacesAnotherOne) {
    constexpr int32_t Experience = 1;
    // Gives 0 while no such boost runs, so the first use must make it positive.
    const auto end = [] {
        const auto boost = PlayerManager::Player()->BaseAttr->BuffList.GetData(Experience);
        return boost ? boost->EndTime : 0;
    };
    Go("Item");
    Tap("_pageTab3");
    Tap("_typeToggleList1");
    driver.Run(1);
    driver.KeepPicture("boosts");
    EXPECT_EQ(driver.CutTexts(), std::vector<std::string>());
    Tap("Icon1/_root/_btnIcon/_btnUse");
    driver.KeepPicture("use-boost");
    Tap("Panel/_btnUse");
    Tap("_okButton");
    const int64_t first = end();
    EXPECT_GT(first, 0);
    EXPECT_EQ(Num(Diary), 1);

    Tap("Icon1/_root/_btnIcon/_btnUse");
    Tap("Panel/_btnUse");
    EXPECT_TRUE(driver.Shows("Commander's Diary still works for 23:59"));
    driver.KeepPicture("boost-question");
    // Refusing costs nothing and leaves the panel open, which is why its button can be tapped
    // again at once.
    Tap("_noButton");
    EXPECT_EQ(Num(Diary), 1);
    Tap("Panel/_btnUse");
    Tap("_yesButton");
    Tap("_okButton");
    EXPECT_GT(end(), first);
    EXPECT_EQ(Num(Diary), 0);
    EXPECT_FALSE(driver.Shows("Commander's Diary")) << "the last one is used up";
}

}  // namespace
