/*
 * Taps through the quest dialogs as a player would, and checks what they show, what they ask of
 * the server and what they hand back to their caller. A test logs in first, often with a callback
 * that edits the player's data, then opens a dialog or calls the function that may open one, and
 * lets time run so that animations can finish. After that it finds objects by name to read or tap
 * them. The skip tests go on to compare the last request at the local server with the tickets that
 * the player has left.
 */
#include <chrono>

#include "data/masterdata/PlayerMstDataManager.h"
#include "data/masterdata/QuestMstDataManager.h"
#include "data/playerdata/ItemComponent.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "data/protocol/schema/MsgType.pb.h"
#include "game/chara/deck/DialogProfileInfo.h"
#include "game/chara/deck/ParamDeckUtility.h"
#include "game/quest/CharaStorageCheck.h"
#include "game/quest/DialogPlayerLevelup.h"
#include "game/quest/DialogSkipQuest.h"
#include "localserver/Inventory.h"
#include "tests/game/chara/DeckTest.h"

using namespace game;

namespace {

// The ticket's number in the player's data is the kind GeneralItem plus the id 4, which is why its
// count is read below with GetItemNum(GeneralItem, 4).
constexpr int32_t Quest = 101, Ticket = Msg::GeneralItem + 4;

class SkipQuestTest : public DeckTest {
protected:
    // Stamina for three times, and five tickets.
    void SetUp() override {
        DeckTest::SetUp();
        const int32_t price = QuestMstDataManager::Instance()->GetNormalQuestMst(1, Quest)->Stamina;
        Login([price](Msg::PlayerData& player) {
            player.mutable_quest()->set_quest_id_ex(105);
            // One more than three runs cost. The five tickets would pay for five runs, so stamina
            // sets the limit, and a price taken from the quest table keeps that true when the
            // table changes.
            player.mutable_stamina()->set_quest_stamina(3 * price + 1);
            player.mutable_stamina()->set_quest_stamina_last_updated_time(Now());
            auto& tickets = *player.add_item_data_list();
            tickets.set_id(Ticket);
            tickets.set_num(5);
        });
        Open<DialogSkipQuest>(DialogType::QuestSkip, [this](auto& dialog) {
            // The answer is worked out when the dialog asks, not when it is set up, so a test can
            // change hasRoom between two presses of the same open dialog.
            dialog.Set(5, Quest, 1, 10001,
                       [this](const std::function<void(int32_t)>& answer) { answer(hasRoom ? 1 : 0); });
        });
    }
    static int64_t Now() {  // as the server has it
        using namespace std::chrono;
        return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
    }
    std::string Chosen() const { return engine::Scenes::Find("_numTicket")->Get<engine::Text>()->GetText(); }
    // A failed ASSERT leaves only this helper; the test that called it goes on with the failure
    // recorded. The run after a tap gives the dialog time to react before the next one.
    void Press(const char* button, int times) {
        for (int i = 0; i < times; ++i) {
            ASSERT_TRUE(driver.Tap(button));
            driver.Run(0.35);
        }
    }

    bool hasRoom = true;
};

TEST_F(SkipQuestTest, SpendsWhatTicketsAndStaminaAllow) {
    EXPECT_EQ(driver.CutTexts(), std::vector<std::string>());
    Press("_minusButton", 1);
    EXPECT_EQ(Chosen(), "1");
    // From 1, four presses would reach 5, the number of tickets. The choice stops at 3, because
    // the stamina pays for no more.
    Press("_plusButton", 4);
    EXPECT_EQ(Chosen(), "3");
    driver.KeepPicture("quest-skip");

    // The storage check now answers 0. The press must then send nothing and leave the dialog open
    // with its choice, so that the next press still asks for three runs.
    hasRoom = false;
    Press("_okButton", 1);
    EXPECT_FALSE(server.LastRequest<Msg::QuickFinishQuestBattleReq>());
    EXPECT_TRUE(dialogs()->GetDialog(DialogType::QuestSkip)) << "the player may choose anew";

    hasRoom = true;
    Press("_okButton", 1);
    ASSERT_TRUE(driver.RunUntil([] { return dialogs()->GetDialog(DialogType::PuzzleClear); }));
    EXPECT_EQ(server.LastRequest<Msg::QuickFinishQuestBattleReq>()->count(), 3);
    // Five tickets less the three runs leave 2.
    EXPECT_EQ(player().ItemAttr->GetItemNum(Msg::GeneralItem, 4), 2);
    driver.Run(8);
    driver.KeepPicture("quest-skipped");
}

TEST_F(SkipQuestTest, ARefusalShowsAnErrorAndClosesTheDialog) {
    // Set before the press, so that the next skip request gets this error as its answer instead of
    // a result.
    server.InjectFault(Msg::QuickFinishQuestBattleReqType,
                       localserver::Fault::Answer(Msg::YouHaveAlreadSentAFeedBack));
    Press("_okButton", 1);
    ASSERT_TRUE(driver.RunUntil([] { return dialogs()->GetDialog(DialogType::OkYesNo); }));
    driver.Run(0.4);
    EXPECT_TRUE(driver.Shows("You have sent a message already")) << "not the answer's name in the protocol";
    // The skip dialog has an _okButton too, so the whole path is needed to name the one in the
    // message.
    ASSERT_TRUE(driver.Tap("OkYesNo/Root/MessageBox/Buttons/_okButton"));
    // Waits until no dialog is open, which covers the skip dialog as well as the message.
    EXPECT_TRUE(driver.RunUntil([] { return !dialogs()->IsOpenDialog(); }));
}

// --- No room for another hero ------------------------------------------------------------------------------

class CharaStorageTest : public DeckTest {};

TEST_F(CharaStorageTest, TheBackKeyCancelsTheQuest) {
    // Adds each answer to the list, so that a callback that comes twice, or not at all, shows in
    // the comparison.
    const auto ask = [](std::vector<bool>& answers) {
        CheckCharaStorage(ShopSceneParamer::Display::Recommend,
                          [&](bool goesOn) { answers.push_back(goesOn); });
    };
    std::vector<bool> answers;
    Login();
    ask(answers);
    // No time has run since the question, so with room left the answer has to come within the call
    // itself, without a dialog.
    EXPECT_EQ(answers, std::vector{true}) << "there is room";

    // A negative extra brings the storage limit below the number of heroes that the player has.
    Login([](Msg::PlayerData& player) { player.mutable_base_data()->set_extra_chara_num(-1000); });
    answers.clear();
    ask(answers);
    driver.Run(0.4);
    driver.PressBack();
    driver.Run(0.4);
    EXPECT_EQ(answers, std::vector{false});
    EXPECT_FALSE(dialogs()->IsOpenDialog());

    // The list isn't cleared here, so the earlier false stays in front and the answer to this
    // second question comes after it. The dialog's _noButton lets the quest go on, while the back
    // key cancelled it.
    ask(answers);
    driver.Run(0.4);
    ASSERT_TRUE(driver.Tap("_noButton"));
    driver.Run(0.4);
    EXPECT_EQ(answers, (std::vector{false, true}));
}

// --- A new level -----------------------------------------------------------------------------------------

struct LevelDigits {
    int32_t level;
    // Paths of scene objects: at this level `shown` has to be found and `hidden` must not be.
    const char* shown;
    const char* hidden;
};
// GoogleTest finds this by its name and uses it to print the parameter, which would otherwise
// appear as raw bytes.
void PrintTo(const LevelDigits& digits, std::ostream* out) { *out << "level " << digits.level; }
class LevelupTest : public DeckTest, public testing::WithParamInterface<LevelDigits> {};

TEST_P(LevelupTest, ShowsAsManyDigitsAsTheLevelHas) {
    const auto [level, shown, hidden] = GetParam();
    // The level is copied under its own name because C++17 doesn't let a lambda capture a
    // structured binding directly.
    Login([level = level](Msg::PlayerData& player) { player.mutable_base_data()->set_level(level); });
    Open<DialogPlayerLevelup>(DialogType::PlayerLevelup, [](auto&) {});
    driver.Run(1.5);
    EXPECT_EQ(driver.CutTexts(), std::vector<std::string>());
    driver.KeepPicture("levelup-" + std::to_string(level));
    EXPECT_TRUE(engine::Scenes::Find(shown)) << shown;
    EXPECT_FALSE(engine::Scenes::Find(hidden)) << hidden;
    const auto& now = PlayerMstDataManager::Instance()->GetLevelMst(level);
    EXPECT_TRUE(driver.Shows("×" + std::to_string(now.Gem)));
    // The back key must not close this dialog; the check after it fails if it does. Only the tap
    // on the close button ends it.
    driver.PressBack();
    driver.Run(0.5);
    EXPECT_TRUE(dialogs()->IsOpenDialog());
    ASSERT_TRUE(driver.Tap("_btnClose"));
    EXPECT_TRUE(driver.RunUntil([] { return !dialogs()->IsOpenDialog(); }));
}
// 5 has a single digit, while 10 and 99 are the two ends of the two-digit range. For 5 the object
// that must be missing is a digit in its own group; for the others it is the whole group of
// another length.
INSTANTIATE_TEST_SUITE_P(, LevelupTest,
                         testing::Values(LevelDigits{5, "_level1Digit/Digit2", "_level1Digit/Digit1"},
                                         LevelDigits{10, "_level2Digit/Digit1", "_level1Digit"},
                                         LevelDigits{99, "_level2Digit/Digit2", "_level3Digit"}));

// --- A party's power -------------------------------------------------------------------------------------

class PartyPowerTest : public DeckTest {};

TEST_F(PartyPowerTest, CountsItsHeroesWithTheirEquipment) {
    int32_t equipment = 0;
    Login([&](Msg::PlayerData& player) {
        equipment = AddEquip(player, 1001, 5);
        auto& deck = *player.mutable_deck_list(0);
        // The slot holds hero 1 together with the equipment that was just added. The callback has
        // to add it first, as its id goes into the packed value.
        deck.set_slot1(localserver::PackSlot({1, equipment}));
        // Runs through the setters as member pointers and writes 0 to slots 2 to 5, which leaves
        // hero 1 alone in the party.
        for (const auto clear :
             {&Msg::Deck::set_slot2, &Msg::Deck::set_slot3, &Msg::Deck::set_slot4, &Msg::Deck::set_slot5})
            (deck.*clear)(0);
    });
    decks().Reset();
    const auto power = chara::ParamDeckUtility::CalcCharaParamByDeckSlotId(1, 1, true, {});
    // Makes sure that the equipment counts at all. Without this, a dialog and a calculation that
    // both forgot it would still agree with each other below.
    ASSERT_GT(power.Atk, CharaDataExtensions::Atk(*player().CharaAttr->GetCharaDataById(1)));
    Open<chara::DialogProfileInfo>(DialogType::ProfileInfo, [](auto&) {});
    driver.Run(0.5);
    driver.KeepPicture("party-power");
    for (const int32_t value : {power.Atk, power.Def, power.Hp})
        EXPECT_TRUE(driver.Shows(std::to_string(value))) << value;
    EXPECT_EQ(driver.CutTexts(), std::vector<std::string>());
}

}  // namespace
