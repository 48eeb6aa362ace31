/*
 * Tests the equipment list, the detail dialog and the line that shows a piece on the deck page.
 * The fixture logs in with 36 pieces, the first of them worn in a named deck. The dialogs are then
 * opened and read through the texts and objects on the screen. Locking goes through the local
 * server, which can be told to refuse, and this shows that the client follows the server's answer.
 */
#include <gmock/gmock.h>

#include "data/protocol/schema/MsgType.pb.h"
#include "engine/assets/Layout.h"
#include "engine/graphics/Canvas.h"
#include "framework/shared/StringExtension.h"
#include "game/chara/deck/EquipLineView.h"
#include "game/chara/equip/DialogBuildingDetail.h"
#include "game/chara/equip/DialogBuildingEquip.h"
#include "localserver/Inventory.h"
#include "tests/game/chara/DeckTest.h"

using namespace game;
using namespace game::building;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class EquipmentTest : public DeckTest {
protected:
    void SetUp() override {
        DeckTest::SetUp();
        Login([](Msg::PlayerData& player) {
            // Nine rounds of four kinds, with ids in the order added: 1 to 4 are at level 1, 5 to
            // 8 at level 2, and after level 5 the levels start again. SetUp() of the base has
            // emptied the list, so the ids do begin at 1.
            for (int i = 0; i < 9; ++i)
                for (int32_t mstId : {3001, 2001, 5001, 1002}) AddEquip(player, mstId, i % 5 + 1);
            auto& deck = *player.mutable_deck_list(0);
            deck.set_slot1(localserver::PackSlot({1, 1}));  // the first character wears the first piece
            deck.set_name("Heroes");
        });
    }
    // Keeps just the texts that start with "(+", in the order of the screen, so a row for a value
    // that the piece lacks would show up as an extra entry.
    std::vector<std::string> Rates() const {
        std::vector<std::string> rates;
        for (const std::string& text : driver.Texts())
            if (text.starts_with("(+")) rates.push_back(text);
        return rates;
    }
};

TEST_F(EquipmentTest, EverythingFitsInEveryLanguage) {
    for (int language = 0; language < Languages; ++language) {
        // The language is set before the dialogs open, and both are closed again at the end of the
        // round, so each language gets dialogs of its own.
        Speak(language);
        Open<DialogBuildingEquip>(DialogType::BuildingEquip, [](auto& dialog) { dialog.Set(); });
        driver.Run(1.5);
        driver.KeepPicture("EquipList-" + std::to_string(language));
        EXPECT_THAT(driver.CutTexts(), IsEmpty()) << language;
        Close();
        Open<DialogBuildingDetail>(DialogType::BuildingDetail, [](auto& dialog) { dialog.Set(3); });
        driver.KeepPicture("EquipDetail-" + std::to_string(language));
        EXPECT_THAT(driver.CutTexts(), IsEmpty()) << language;
        // Switches to the highest level's values, which are longer texts and might not fit where
        // the present ones do.
        ASSERT_TRUE(driver.Tap("_overButton"));
        driver.Run(0.4);
        driver.KeepPicture("EquipDetail-highest-" + std::to_string(language));
        EXPECT_THAT(driver.CutTexts(), IsEmpty()) << language;
        Close();
    }
}

// Only what a piece gives has a row. A rarity with 20 levels shows the values of the last one.
TEST_F(EquipmentTest, TheDetailDialogShowsPresentAndHighestValues) {
    Open<DialogBuildingDetail>(DialogType::BuildingDetail, [](auto& dialog) { dialog.Set(1); });
    EXPECT_TRUE(driver.Shows("Lv.1"));
    EXPECT_THAT(Rates(), ElementsAre("(+14%)", "(+1%)", "(+1%)")) << "no defence and no health";
    ASSERT_TRUE(driver.Tap("_overButton"));
    driver.Run(0.4);
    EXPECT_TRUE(driver.Shows("Lv.20"));
    // Between levels 1 and 20 lie 19 steps: 14 + 19 × 1.75 = 47.25, and 1 + 19 × 0.05 = 1.95.
    EXPECT_THAT(Rates(), ElementsAre("(+47.25%)", "(+1.95%)", "(+1.95%)"));
}

TEST_F(EquipmentTest, TheListShowsALockOnceTheServerHasAcceptedIt) {
    Open<DialogBuildingEquip>(DialogType::BuildingEquip, [](auto& dialog) { dialog.Set(); });
    driver.Run(1.5);
    // Counts the active lock signs by the end of their path, whatever row they are in.
    const auto locks = [&] {
        const auto objects = driver.ActiveObjects();
        return std::ranges::count_if(objects, [](const auto& path) { return path.ends_with("/_lockPanel"); });
    };
    const auto lock = [&] {
        ASSERT_TRUE(driver.Tap("_infoButton"));
        driver.Run(0.5);
        ASSERT_TRUE(driver.Tap("_lockButton"));
        driver.Run(0.5);
    };
    lock();
    EXPECT_EQ(locks(), 1);
    EXPECT_TRUE(driver.Shows("Unlock"));
    driver.PressBack();
    driver.Run(0.5);
    // The piece is locked by now, so the next tap asks to unlock it. The server refuses, and both
    // the sign in the list and the button's text must stay as they were.
    server.InjectFault(Msg::LockEquipmentReqType, localserver::Fault::Answer(Msg::InvalidRequest));
    lock();
    EXPECT_EQ(locks(), 1);
    EXPECT_TRUE(driver.Shows("Unlock")) << "it is still locked";
}

TEST_F(EquipmentTest, GetTeamNameFindsThePartyThatUsesThePiece) {
    EXPECT_EQ(DialogBuildingEquip::GetTeamName(1), "Heroes");
    EXPECT_EQ(DialogBuildingEquip::GetTeamName(2), "");
}

TEST_F(EquipmentTest, ALineShowsHowTheValuesHaveChanged) {
    driver.AddResource("layouts/Line.xml", "<Canvas><Use layout='Chara/PageEdit/EquipLine'/></Canvas>");
    auto& line = *engine::Instantiate("Line")->GetBelow<chara::EquipLineView>();
    line.SetEquipDataId(1);
    const auto equip = player().CharaAttr->GetEquipById(1);
    // The line has taken in level 1 with 14%. Level 3 gives 14 + 2 × 1.75 = 17.5%, so Refresh()
    // must show a change of +3.5%.
    equip->Set(equip->Level, 3);
    line.Refresh();
    driver.Step();
    driver.KeepPicture("EquipLine");
    EXPECT_TRUE(driver.Shows("17.5%"));
    EXPECT_TRUE(driver.Shows("+3.5%"));
    EXPECT_THAT(driver.CutTexts(), IsEmpty());
}

}  // namespace
