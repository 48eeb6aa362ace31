/*
 * Drives the page for editing parties by taps and checks the working copy of the decks, what
 * reaches the server and which events follow. SetUp gives the account characters, equipment and
 * items, enters the Chara scene and starts to collect DeckEditted events. A test calls Open,
 * changes a party by taps or directly through decks(), and calls Close, which waits until the page
 * is gone. Saves, Stored and edited then tell what was saved, so such checks belong behind Close.
 */
#include "game/chara/deck/PageEditDeck.h"

#include <random>

#include <gmock/gmock.h>

#include "data/masterdata/DungeonMstDataManager.h"
#include "data/protocol/WebApiRequest.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "data/protocol/schema/Login.pb.h"
#include "data/protocol/schema/MsgType.pb.h"
#include "framework/widget/CustomButton.h"
#include "game/chara/deck/EditEquip.h"
#include "game/chara/deck/ParamDeckUtility.h"
#include "localserver/Inventory.h"
#include "tests/game/chara/DeckTest.h"

using namespace game;
using namespace game::chara;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class PageEditDeckTest : public DeckTest {
protected:
    void SetUp() override {
        DeckTest::SetUp();
        Login([](Msg::PlayerData& player) {
            // Ids follow the order of the player's lists. The account begins with characters 1 to
            // 5, so these ten become 6 to 15. Their levels differ: 10006 % 17 is 10, which gives
            // level 11, and 10013 % 17 is 0, which gives level 1.
            for (int32_t mstId = 10006; mstId <= 10015; ++mstId) AddChara(player, mstId, mstId % 17 + 1);
            // These become the pieces 1 to 8, so piece 5 is the one made from 3001. The tests rely
            // on these numbers; a new entry belongs at the end.
            for (int32_t mstId : {1001, 1002, 2001, 2002, 3001, 3002, 1001, 1002}) AddEquip(player, mstId, 3);
            for (int32_t mstId = 1; mstId <= 6; ++mstId) AddItem(player, mstId, 12);
        });
        transition()->ChangeScene("Chara");
        // The change of scene takes a while, and the next line needs the PageController of the new
        // scene.
        ASSERT_TRUE(driver.RunUntil([&] { return IsAt("Chara"); }));
        auto& pages = *engine::Scenes::Find<PageController>();
        pages.SetBgData(pages.GetObject(), "Chara/PageBg");
        GameEvent::OnEvent(*transition(), [this](GameEventType type, int64_t param, const GameEventObject&) {
            if (type == GameEventType::DeckEditted) edited.push_back(param);
        });
    }
    // SetData comes before the driver lets time pass, so that the page runs with its mode and
    // place from the start. A failed ASSERT_TRUE leaves this helper, but not the test that called
    // it.
    void Open(int32_t deckId = 1, EditMode mode = EditMode::None, int32_t slotNo = 0,
              PageEditDeck::MovePointParams params = {}) {
        page = PageEditDeck::Open(deckId, nullptr, false);
        ASSERT_TRUE(page);
        page->SetData(mode, slotNo, params);
        driver.Run(1);
    }
    // PageBack merely starts the way out. The page disappears while the driver runs, and one that
    // stays open makes the test fail here.
    void Close() {
        page->PageBack();
        EXPECT_TRUE(driver.RunUntil([&] { return !page; }));
    }
    // The wait lets animations end, so that the next step meets a page at rest. A test that wants
    // to act during an animation calls driver.Tap itself and runs for a shorter time.
    void Tap(const std::string& control) {
        ASSERT_TRUE(driver.Tap(control));
        driver.Run(0.8);
    }
    // For controls whose names occur many times, like the icons of a list. It taps the screen at
    // the centre of the control. Whether the tap hit anything isn't checked, which
    // TapsAreIgnoredWhileAListCloses relies on.
    void Tap(const engine::Component& control, double wait = 0.8) {
        const engine::Object& object = control.GetObject();
        driver.Tap(engine::Canvas::RootOf(object)->WorldToScreen(object.place.ToWorld() *
                                                                 object.place.LocalRect().Center()));
        driver.Run(wait);
    }
    // Taps the first icon of a list for which `isIt` returns true.
    template <class Icon, class IsIt>
    void Pick(IsIt isIt) {
        // Returns right after the tap, because the tap may change the list that is being walked
        // through. Without a match the test is marked as failed but goes on.
        for (const Icon* icon : engine::Scenes::FindAll<Icon>())
            if (isIt(*icon)) return Tap(*icon);
        ADD_FAILURE() << "nothing like that is in view";
    }
    CharaDeckLineView& Line(int32_t deckId, int32_t slotNo) {
        return *engine::Scenes::Find<DeckController>()->GetDeckLine(deckId, slotNo);
    }
    void PickChara(int32_t id) {
        Pick<CharaSelectIconView>([id](const auto& icon) { return icon.CharaDataId == id; });
    }
    void PickEquip(int32_t id) {
        Pick<EquipElementIconView>([id](const auto& icon) { return icon.EquipDataId == id; });
    }
    void PickItem(int32_t mstId) {
        // Battle items go by their master id plus an offset: item 2 is Msg::BattleItem + 2, both
        // in the list and in the deck.
        Pick<ItemIconView>([mstId](const auto& icon) { return icon.ItemDataId == Msg::BattleItem + mstId; });
    }
    // Reads the client's working copy in the order of the places, with 0 for an empty one.
    std::vector<int32_t> InWork(int32_t deckId) {
        std::vector<int32_t> ids;
        for (const auto& slot : decks().GetDeck(deckId).SlotList) ids.push_back(slot.CharaId);
        return ids;
    }

    // Turns false once the page is destroyed. Close waits for that, and the test with random taps
    // then opens a new page.
    engine::Ref<PageEditDeck> page;
    std::vector<int64_t> edited;
};

TEST_F(PageEditDeckTest, APartyThatWasFilledByHandIsSaved) {
    Open(2);
    driver.KeepPicture("DeckEmpty");
    EXPECT_THAT(driver.CutTexts(), IsEmpty());
    Tap(*Line(2, 4).BtnCharaIcon());
    driver.KeepPicture("DeckPickChara");
    EXPECT_THAT(driver.CutTexts(), IsEmpty());
    PickChara(6);
    // Place 4 was tapped, so 6 stands there. From then on the selection moves to the next empty
    // place and wraps around: 1 goes to place 5, 2 to place 1 and 7 to place 2, while 3 stays
    // empty.
    EXPECT_THAT(InWork(2), ElementsAre(0, 0, 0, 6, 0));
    PickChara(1);  // the next empty place is selected
    PickChara(2);
    PickChara(7);
    EXPECT_THAT(InWork(2), ElementsAre(2, 7, 0, 6, 1));
    driver.KeepPicture("DeckPicked");
    Tap("_btnBack");
    driver.KeepPicture("DeckFilled");
    Close();
    EXPECT_EQ(Saves(), 1);
    EXPECT_THAT(edited, ElementsAre(2));
    // A new login replaces the client's data, so the comparison shows what the server has kept.
    Login();
    EXPECT_THAT(Stored(2), ElementsAre(2, 7, 0, 6, 1));
}

TEST_F(PageEditDeckTest, UnusedCellsOfTheListStayEmpty) {
    Login([](Msg::PlayerData& player) { AddChara(player, 10001, 1); });  // alone in the last row
    Open(2);
    Tap(*Line(2, 4).BtnCharaIcon());
    driver.Drag({320, 100}, {320, 600});
    driver.Run(1);
    PickChara(8);
    driver.KeepPicture("DeckPickEmpty");
    int empty = 0;
    for (const auto* icon : engine::Scenes::FindAll<CharaSelectIconView>()) {
        // An unused cell is known by its inactive _root. The arrows are checked on their own.
        if (icon->GetObject().Find("_root")->IsActive()) continue;
        ++empty;
        for (const char* arrow : {"_iconParamUp", "_iconParamDown"})
            EXPECT_FALSE(icon->GetObject().Find(arrow)->IsActive()) << arrow;
    }
    // Sixteen characters in rows of five fill three rows and one cell, which leaves four cells
    // unused.
    EXPECT_EQ(empty, 4);
}

TEST_F(PageEditDeckTest, EverythingFitsInEveryLanguage) {
    const auto look = [&](const std::string& name, int language) {
        driver.KeepPicture(name + "-" + std::to_string(language));
        EXPECT_THAT(driver.CutTexts(), IsEmpty()) << name << " in language " << language;
    };
    for (int language = 0; language < Languages; ++language) {
        // The language is chosen before the page opens, so that the page is built with it.
        Speak(language);
        Open();
        look("Deck", language);
        Tap(*Line(1, 1).BtnCharaIcon());
        Tap("_btnOpen");
        look("DeckSort", language);
        driver.PressBack();
        Tap("_btnBack");
        Tap("_itemSetBtnViewList1/_btnIcon");
        PickItem(3);
        look("DeckItem", language);
        Tap("_btnBack");
        Tap(*Line(1, 5).EquipIconList()[2]->GetObject().Find("_btnLock")->Get<engine::Button>());
        look("DeckLock", language);
        driver.PressBack();
        // Gives the dialog time to close before the page is left.
        driver.Run(0.5);
        Close();
    }
}

TEST_F(PageEditDeckTest, NothingIsSentWhenNothingHasChanged) {
    Open();
    Close();
    EXPECT_EQ(Saves(), 0);
    EXPECT_THAT(edited, IsEmpty());
}

TEST_F(PageEditDeckTest, MembersOfAPartySwapPlacesWithTheirEquipment) {
    Open();
    decks().SetEquipInDeck(1, 1, 1, 1);
    Tap(*Line(1, 1).BtnCharaIcon());
    Tap("_btnChange");
    // The test doesn't fix with whom character 1 changes places, so it asks where that character
    // stands now. Piece 1 must have moved along, and place 1 has none, as the other member wore
    // none.
    const int32_t slotNo = ParamDeckUtility::GetCharaSetSlot(1, 1);
    EXPECT_GT(slotNo, 1);
    EXPECT_EQ(decks().GetDeck(1).GetSlot(slotNo).GetEquipId(1), 1);
    EXPECT_EQ(decks().GetDeck(1).GetSlot(1).GetEquipId(1), 0);
}

// The server refuses all changes if a party has something twice.
TEST_F(PageEditDeckTest, ItemsAndEquipmentCantBePutIntoAPartyTwice) {
    Open();
    Tap("_itemSetBtnViewList0/_btnIcon");
    driver.KeepPicture("DeckItems");
    EXPECT_THAT(driver.CutTexts(), IsEmpty());
    PickItem(2);
    // The first pick moves the selection to the next place, so this one would put the same item
    // there if it weren't ignored.
    PickItem(2);
    EXPECT_THAT(decks().GetDeck(1).ItemIds, ElementsAre(Msg::BattleItem + 2, 0, 0, 0));
    PickItem(1);
    EXPECT_THAT(decks().GetDeck(1).ItemIds, ElementsAre(Msg::BattleItem + 2, Msg::BattleItem + 1, 0, 0));
    Tap("_btnBack");

    // EquipIconList counts from 0, while decks, slots and equipment places count from 1 in the
    // other calls.
    Tap(*Line(1, 1).EquipIconList()[0]->BtnIcon());
    driver.KeepPicture("DeckEquipment");
    EXPECT_THAT(driver.CutTexts(), IsEmpty());
    PickEquip(1);
    PickEquip(1);
    EXPECT_THAT(decks().GetDeck(1).GetSlot(1).EquipIds, ElementsAre(1, 0, 0));
    Tap("_btnBack");
    Close();
    // A refused save would have opened a dialog and left the changes pending, so both checks
    // together show that the server took the party.
    EXPECT_FALSE(dialogs()->IsOpenDialog());
    EXPECT_FALSE(decks().IsChanged());
}

TEST_F(PageEditDeckTest, DeletedMembersAndEquipmentDontPreventSaving) {
    Open();
    for (const int32_t slotNo : {1, 2, 3}) decks().SetCharaInDeck(2, slotNo, 5 + slotNo);
    decks().SetEquipInDeck(2, 2, 1, 1);
    decks().SetEquipInDeck(2, 3, 1, 2);
    // Positions count from 0 and ids from 1, so this deletes character 7 and piece 2, which the
    // working copy of party 2 still uses.
    server.Change(Account, [](Msg::PlayerData& record) {
        record.mutable_chara_data_list()->DeleteSubrange(6, 1);
        record.mutable_equip_data_list()->DeleteSubrange(1, 1);
    });
    // This answer tells the client of the deletion while the page is open.
    const auto sync = WebApiRequest<Msg::SyncPlayerDataAns>::Request(Msg::SyncPlayerDataReq());
    ASSERT_TRUE(driver.RunUntil([&] { return sync->IsDone; }));
    Close();
    EXPECT_FALSE(dialogs()->IsOpenDialog());
    const auto saved = player().CharaAttr->GetDeckById(2);
    // Place 2 has lost its character, but 8 stays at place 3 and doesn't move up.
    EXPECT_THAT((std::vector{saved->CharaId(1), saved->CharaId(2), saved->CharaId(3)}), ElementsAre(6, 0, 8));
    EXPECT_EQ(saved->EquipId(3, 1), 0);
}

TEST_F(PageEditDeckTest, AReplacementKeepsEquipmentOfTheSameAttribute) {
    Open();
    decks().SetEquipInDeck(1, 1, 1, 1);
    Tap(*Line(1, 1).BtnCharaIcon());
    PickChara(6);  // has the attribute fire, like the first character
    EXPECT_EQ(decks().GetDeck(1).GetSlot(1), (ParamDeck::DeckSlot{.CharaId = 6, .EquipIds = {1, 0, 0}}));
    PickChara(7);
    // Character 7 comes from 10007 and has another attribute, so piece 1 must go.
    EXPECT_THAT(decks().GetDeck(1).GetSlot(1).EquipIds, testing::Not(testing::Contains(1)));
}

TEST_F(PageEditDeckTest, AutomaticEquipmentNeedsAFreePiece) {
    // Tells whether the list for the first equipment place offers the automatic choice. The page
    // stays open, so it has to be closed before the next call.
    const auto canChoose = [&] {
        Open();
        Line(1, 1).EquipIconList()[0]->OnLongPressEvent();
        EXPECT_FALSE(dialogs()->IsOpenDialog()) << "of an empty place there is nothing to tell";
        Tap(*Line(1, 1).EquipIconList()[0]->BtnIcon());
        const auto* list = engine::Scenes::Find<EditEquip>();
        const bool can = list->GetObject().Find("_btnAutoEdit")->Get<CustomButton>()->IsInteractable();
        Tap("_btnBack");
        return can;
    };
    EXPECT_TRUE(canChoose());
    Close();
    server.Change(Account, [](Msg::PlayerData& player) {  // all three pieces of fire are worn in this party
        // Character 2 wears the pieces 1 and 5 and character 3 wears piece 7, so none is left for
        // character 1. The client sees this after the next login.
        player.mutable_deck_list(0)->set_slot2(localserver::PackSlot({2, 1, 5}));
        player.mutable_deck_list(0)->set_slot3(localserver::PackSlot({3, 7}));
    });
    Login();
    EXPECT_FALSE(canChoose());
}

// In an event that favours characters they are stronger, and the list can be sorted by that.
TEST_F(PageEditDeckTest, CharactersWithAnEventBonusAreStrongerAndMarked) {
    const DungeonAreaMst* area = DungeonMstDataManager::Instance()->EventDungeonAreaMstList.Find(11);
    const DungeonQuestMst* quest = area->QuestsMap.begin()->second.front();
    Open();
    // An empty list of favoured characters gives the plain power, to which the event's value is
    // compared.
    const int32_t usual = ParamDeckUtility::CalcDeckSumPower(1, {});
    EXPECT_TRUE(driver.Shows(std::to_string(usual)));
    Close();
    Open(1, EditMode::Chara, 4, {.MovePointType = PageEditDeck::MovePoint::Dungion, .Dungeon = quest});
    driver.KeepPicture("DeckEvent");
    const int32_t favoured = ParamDeckUtility::CalcDeckSumPower(1, area->specialCharacters);
    EXPECT_GT(favoured, usual);
    EXPECT_TRUE(driver.Shows(std::to_string(favoured)));
    // The character at place 4 is favoured and the one at place 1 isn't, so a mark shown on all
    // lines would fail here.
    EXPECT_TRUE(Line(1, 4).GetObject().Find("_iconEventBuff")->IsActive());
    EXPECT_FALSE(Line(1, 1).GetObject().Find("_iconEventBuff")->IsActive());
}

// Also during animations, taps and back keys must not bring the page into a state that the player can't
// leave.
TEST_F(PageEditDeckTest, RandomTapsNeverGetStuck) {
    // A fixed seed makes a failure repeatable.
    std::mt19937 random(6);
    Open();
    driver.ForgetLog();
    for (int i = 0; i < 400; ++i) {
        // Taps may have closed the page. It is then opened again with a party from 1 to 5 and a
        // mode from 0 to 2.
        if (!page) Open(static_cast<int32_t>(random() % 5) + 1, static_cast<EditMode>(random() % 3), 2);
        const auto buttons = driver.Buttons();
        if (buttons.empty() || random() % 25 == 0) {
            driver.PressBack();
        } else {
            driver.Tap(buttons[random() % buttons.size()]);
        }
        // Waits between 0 and 0.58 seconds, so that taps can fall into running animations.
        driver.Run(0.02 * static_cast<double>(random() % 30));
    }
    for (int i = 0; i < 40 && page; ++i) {
        driver.PressBack();
        driver.Run(1);
    }
    EXPECT_FALSE(page);
    // Without its first letter the word is found as "Error" and as "error".
    for (const std::string& line : driver.Log()) EXPECT_EQ(line.find("rror"), std::string::npos) << line;
}

TEST_F(PageEditDeckTest, TapsAreIgnoredWhileAListCloses) {
    Open();
    Tap(*Line(1, 1).BtnCharaIcon());
    // Here the wait of the helper would be too long: after 0.15 seconds the list is still closing,
    // and the tap on place 2 must do nothing.
    ASSERT_TRUE(driver.Tap("_btnBack"));
    driver.Run(0.15);
    Tap(*Line(1, 2).BtnCharaIcon());
    Tap("_btnDeckScrollR");
    EXPECT_TRUE(driver.Shows("Party 2"));
}

TEST_F(PageEditDeckTest, AnEmptyPartyIsNeverSavedForTheDefence) {
    Open(1, EditMode::None, 0, {.MovePointType = PageEditDeck::MovePoint::DuelTop});
    Tap("_btnDeckScrollR");
    Close();
    // Party 2 is empty, so the defence stays with party 1, though the event names party 2.
    EXPECT_EQ(player().BaseAttr->Battle.DefenseDeckId, 1);
    EXPECT_THAT(edited, ElementsAre(2));
}

TEST_F(PageEditDeckTest, AutomaticFillingChoosesTheBestParty) {
    constexpr int32_t BestOfFire = 5;
    Open(3);
    // Character 2 wears the piece that the new first member should get. Filling replaces the whole
    // party, so the piece is free again.
    decks().SetCharaInDeck(3, 2, 2);
    decks().SetEquipInDeck(3, 2, 1, BestOfFire);  // must not count as taken
    Tap("_btnAutoEdit");
    ASSERT_TRUE(driver.Tap("_yesButton"));
    driver.Run(2);
    driver.KeepPicture("DeckAuto");
    EXPECT_THAT(InWork(3), testing::Each(testing::Gt(0)));
    EXPECT_EQ(decks().GetDeck(3).GetSlot(1).GetEquipId(1), BestOfFire);
}

TEST_F(PageEditDeckTest, BuyingADeckKeepsUnsavedChanges) {
    Open();
    decks().SetCharaInDeck(2, 1, 3);
    server.Change(Account,
                  [](Msg::PlayerData& player) { player.mutable_base_data()->set_extra_deck_num(1); });
    // This request has nothing to do with decks, but its answer brings the client the changed
    // record.
    const auto request = WebApiRequest<Msg::SetGlobalChatChannelAns>::Request(Msg::SetGlobalChatChannelReq());
    ASSERT_TRUE(driver.RunUntil([&] { return request->IsDone; }));
    driver.Step(2);
    // Five decks and the extra one. The list has grown, while the unsaved character 3 is still in
    // party 2.
    EXPECT_EQ(decks().DeckList.size(), 6u);
    EXPECT_EQ(decks().GetDeck(2).GetSlot(1).CharaId, 3);
}

}  // namespace
