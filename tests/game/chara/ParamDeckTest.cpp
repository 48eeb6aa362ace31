/*
 * Checks the logic behind the parties without opening their page: the automatic choice of
 * characters and equipment, and the saving of changed decks. Each test logs in with the player
 * data it needs and calls decks().Reset() to take them into the working copy. Changes made there
 * reach the server through UpdateDeckProcess, a coroutine that needs the driver to run.
 */
#include "game/chara/deck/ParamDeckUtility.h"

#include <gmock/gmock.h>

#include "data/protocol/WebApiResponseErrorHandler.h"
#include "data/protocol/schema/MsgType.pb.h"
#include "framework/util/CoroutineBehaviour.h"
#include "game/chara/CharaUtility.h"
#include "tests/game/chara/DeckTest.h"

using namespace game;
using namespace game::chara;
using testing::ElementsAre;

namespace {

class ParamDeckTest : public DeckTest {
protected:
    // The process waits for the server's answer, so the driver has to run until the coroutine has
    // ended.
    void Save() {
        const auto saving = CoroutineBehaviour::StartProcess(ParamDeckUtility::UpdateDeckProcess());
        EXPECT_TRUE(driver.RunUntil([&] { return !saving.IsRunning(); }));
    }
    static ParamDeckUtility::CharaList All() { return player().CharaAttr->CharaDataList.AllData(); }
};

// 10001 to 10005 are of the attributes 1 to 5, and so are 10006 to 10010.
TEST_F(ParamDeckTest, TheBestPartyHasAllAttributesAndThenTheStrongest) {
    Login([](Msg::PlayerData& player) {
        // Without the characters of a new account the ids begin with 1 again, in the order of the
        // lines below.
        player.clear_chara_data_list();
        AddChara(player, 10001, 5);   // 1: fire
        AddChara(player, 10006, 20);  // 2: fire, stronger
        AddChara(player, 10011, 19);  // 3: fire, nearly as strong
        AddChara(player, 10002, 1);   // 4: water
        AddChara(player, 10005, 2);   // 5: dark
    });
    decks().Reset();
    // First comes the strongest of each attribute: 2 for fire, 4 for water and 5 for dark. The
    // places left go to the others by strength, 3 with level 19 before 1 with level 5.
    EXPECT_THAT(ParamDeckUtility::GetAutoEdittedCharaList(All()), ElementsAre(2, 4, 5, 3, 1));
    EXPECT_THAT(ParamDeckUtility::GetAutoEdittedCharaList({All()[0]}), ElementsAre(1, 0, 0, 0, 0));
}

TEST_F(ParamDeckTest, EquipmentIsChosenOnceAndOnlyForOpenPlaces) {
    Login([](Msg::PlayerData& player) {
        AddEquip(player, 1001, 1);
        AddEquip(player, 1001, 9);
        AddEquip(player, 1001, 5);
        AddEquip(player, 1002, 9);  // of another attribute
    });
    decks().Reset();
    // Pieces 1 to 3 fit the character and have the levels 1, 9 and 5. Two places are open, so 2
    // and 3 are chosen, and 4 is left out despite its level.
    EXPECT_THAT(ParamDeckUtility::GetAutoEdittedEquipList(1, 1), ElementsAre(2, 3));
    decks().SetEquipInDeck(1, 1, 1, 2);
    // Piece 2 is now worn in this party and no longer offered, so 1 moves up behind 3.
    EXPECT_THAT(ParamDeckUtility::GetAutoEdittedEquipList(1, 1), ElementsAre(3, 1));
    EXPECT_THAT(ParamDeckUtility::GetAutoEdittedEquipList(2, 1), ElementsAre(2, 3)) << "another party";
    EXPECT_GT(ParamDeckUtility::CalcCharaParamByDeckSlotId(1, 1, true, {}).Power,
              ParamDeckUtility::CalcCharaParamByDeckSlotId(1, 1, false, {}).Power);
}

TEST_F(ParamDeckTest, OnlyChangedDecksAreSaved) {
    Login([](Msg::PlayerData& player) { AddItem(player, 3, 5); });
    EXPECT_FALSE(decks().IsChanged()) << "nothing was taken yet";
    decks().Reset();
    Save();
    EXPECT_EQ(Saves(), 0);

    decks().SetCharaInDeck(2, 3, 4);
    decks().SetItemInDeck(2, 1, Msg::BattleItem + 3);
    decks().DeckIdForDuelDefence = 2;
    EXPECT_TRUE(decks().IsChangedInDeck(2));
    EXPECT_FALSE(decks().IsChangedInDeck(1));
    Save();
    // The character, the item and the deck for the defence went out in one save.
    EXPECT_EQ(Saves(), 1);
    EXPECT_FALSE(decks().IsChanged());
    Login();
    EXPECT_THAT(Stored(1), ElementsAre(1, 2, 3, 4, 5));
    EXPECT_THAT(Stored(2), ElementsAre(0, 0, 4, 0, 0));
    EXPECT_EQ(player().CharaAttr->GetDeckById(2)->GetItemDataId(1), Msg::BattleItem + 3);
    EXPECT_EQ(player().BaseAttr->Battle.DefenseDeckId, 2);
}

TEST_F(ParamDeckTest, ARefusedSaveWaitsUntilTheErrorIsClosed) {
    Login();
    decks().Reset();
    decks().SetCharaInDeck(2, 1, 4);
    // The server will answer the save with an error.
    server.InjectFault(Msg::SetDeckReqType, localserver::Fault::Answer(Msg::DeckCanNotBeEmpty));
    const auto saving = CoroutineBehaviour::StartProcess(ParamDeckUtility::UpdateDeckProcess());
    ASSERT_TRUE(driver.RunUntil([&] { return dialogs()->GetDialog(DialogType::OkYesNo) != nullptr; }));
    driver.Run(1);
    // The process goes on as long as the dialog is open, so whoever waits for it doesn't continue
    // behind the message.
    EXPECT_TRUE(saving.IsRunning());
    ASSERT_TRUE(driver.Tap("_okButton"));
    driver.Run(1);
    EXPECT_FALSE(saving.IsRunning());
    EXPECT_THAT(Stored(2), ElementsAre(0, 0, 0, 0, 0));

    // For this error ShowError ends at once and opens no second message.
    EXPECT_FALSE(
        CoroutineBehaviour::StartProcess(WebApiResponseErrorHandler::ShowError(Msg::ClientIsDisconnected))
            .IsRunning())
        << "the request layer has told the player already";
}

}  // namespace
