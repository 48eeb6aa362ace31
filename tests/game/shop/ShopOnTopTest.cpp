/*
 * Enters the shop from four screens where the player lacks something and checks that leaving it
 * uncovers the same screen again. The town is prepared once, with a running task, no gems, no
 * stamina, no items and a used free rename, so that each way ends at the shop. A table holds the
 * taps for each way and a button of the screen beneath. The loop goes each way twice, leaving by
 * the shop's button and by the back key, and clears the screen before the next round.
 */
#include <gmock/gmock.h>

#include "data/protocol/schema/GameEnum.pb.h"
#include "engine/controls/InputField.h"
#include "framework/dialog/DialogManager.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/ParameterManager.h"
#include "game/battle/BattleResults.h"
#include "game/battle/ClearData.h"
#include "game/shop/SceneShop.h"
#include "game/social/PopupPlayerProfile.h"
#include "tests/game/town/InTown.h"

using namespace game;

namespace {

// The shop opens on top of another screen when the player lacks something there.
class ShopOnTop : public InTown {
protected:
    static DialogManager& dialogs() { return *DialogManager::Instance(); }
    static bool IsInShop() { return engine::Scenes::Find<ShopTopView>() != nullptr; }

    // Compares positions, not names: the button's middle must be among those that the driver
    // lists, so a covered button is out of reach. testing::Value gives a plain bool, which
    // RunUntil can poll and EXPECT_FALSE can use.
    bool CanReach(std::string_view button) const {
        return testing::Value(driver.Buttons(), testing::Contains(driver.MiddleOf(button)));
    }

    // Shows the victory screen without a fight. The parameters and the gains must name the same
    // area and quest, as the replay goes by them. The gains are passed by pointer and live until
    // the wait for the replay button is over.
    void WinABattle() {
        PuzzleParameter& battle = ParameterManager::Instance()->EnterPuzzleParameter;
        battle.Reset();
        battle.AreaId = 1;
        battle.QuestId = 101;
        PuzzleClearData gains;
        gains.AreaId = 1;
        gains.QuestId = 101;
        gains.PrevLevel = gains.CurrLevel = 1;
        BattleResults::Get().ShowClear(&gains);
        ASSERT_TRUE(driver.RunUntil([&] { return CanReach("_buttonReplay"); }));
    }
};

TEST_F(ShopOnTop, ReturnsToTheScreenThatOpenedIt) {
    OwnsBuilding(3, Msg::Factory, [](Msg::BuildingData& factory) {
        // The task ends a day from now, so it is still running when the building is opened and can
        // be skipped for gems.
        factory.set_task_id(1);
        factory.set_task_value(1);
        factory.set_task_end_time(DateTimeUtil::GetNowTimestamp() + DateTimeUtil::MilliSecondOneDay);
    });
    Has([](Msg::PlayerData& record) {
        record.mutable_base_data()->set_free_gem(0);
        record.mutable_stamina()->set_quest_stamina(0);
        // Stamped with the present, so that no past time can count towards recovered stamina.
        record.mutable_stamina()->set_quest_stamina_last_updated_time(DateTimeUtil::GetNowTimestamp());
        for (auto& item : *record.mutable_item_data_list()) item.set_num(0);  // that restores it
        record.mutable_personal_data()->set_name("Ann");
        // The enum values are bit numbers, hence the shifts. With the free rename used up, a new
        // name costs gems.
        record.mutable_personal_data()->set_flags(1 << Msg::IsNameSet | 1 << Msg::IsFreeRenamedUsed);
    });
    // The fold over the comma operator taps from left to right, each tap finished before the next.
    const auto tap = [this](auto... buttons) { (Tap(buttons), ...); };
    const struct {
        const char* name;
        std::function<void()> go;
        const char* back;  // what can be tapped when the shop has gone
    } ways[] = {
        {"Victory",
         [&] {
             WinABattle();
             tap("_buttonReplay", "_yesButton");
         },
         "_buttonNext"},
        {"Task",
         [&] {
             town().GoPlaceOpen(3);
             driver.Run(1);
             tap("OptionView(Clone)/_skipButton", "_button2/_yesButton");
         },
         "BuildingOption/Root/Panel/_closeButton"},
        {"Pictures", [&] { tap("_btnChara", "_btnAvatar", "_btnMore"); }, "_btnDone"},
        {"NameOnCard",
         [&] {
             tap("_btnChara", "_btnName");
             engine::Scenes::Find("PlayerName/Root/Panel/_name")->Get<engine::InputField>()->SetText("Bea");
             tap("_btnChange", "_yesButton", "_yesButton");
         },
         "_footer1/_btnClose"},
    };
    for (const auto& [name, go, back] : ways) {
        for (const bool byKey : {false, true}) {
            SCOPED_TRACE(testing::Message() << name << (byKey ? ", back key" : ", button"));
            go();
            ASSERT_TRUE(driver.RunUntil(IsInShop));
            driver.Run(1);
            driver.KeepPicture(std::string("ShopOver") + name);
            EXPECT_TRUE(CanReach("_btnReturn"));
            EXPECT_FALSE(CanReach(back));
            if (byKey) {
                driver.PressBack();
            } else {
                Tap("_btnReturn");
            }
            driver.Run(1);
            driver.KeepPicture(std::string("AfterShopOver") + name);
            EXPECT_FALSE(IsInShop());
            EXPECT_TRUE(CanReach(back));
            // The profile card is closed separately, if there is one, so that the next round
            // starts from the bare town.
            dialogs().CloseAllDialog();
            if (auto* card = engine::Scenes::Find<PopupPlayerProfile>()) card->Close(false);
            driver.Run(1);
        }
    }
}

}  // namespace
