/*
 * Tests the dialog in which pieces of equipment are fed to another one to raise its level. Own
 * writes the pieces into the player's data and goes through the forge's list to the dialog; the
 * tests then select pieces by tapping or through Marge, and read the preview, the cost and the
 * outcome. The preview changes with the selection, while pieces and elixir change after the server
 * has agreed. Several tests rely on the ids that Own hands out, counting from 1 in the order of
 * its list.
 */
#include <gmock/gmock.h>

#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/CharaComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/MsgType.pb.h"
#include "engine/assets/Scenes.h"
#include "engine/graphics/Text.h"
#include "framework/dialog/DialogManager.h"
#include "framework/shared/ParameterManager.h"
#include "game/town/BuildingManager.h"
#include "game/town/dialogs/DialogBuildingLevelUp.h"
#include "localserver/LocalServer.h"
#include "tests/support/GameFixture.h"

using namespace game;
using testing::IsEmpty;

namespace {

// The dialog, opened from the forge's list, in which a piece of equipment levels up with others.
class EquipmentGrowth : public GameFixture {
protected:
    // All have the attribute fire but the bow. Lists show the highest id first.
    static constexpr int32_t Dagger = 1001, Bow = 1002, Swords = 3001;

    // The options live in a singleton that outlasts the test, so a language left behind would
    // change the texts in the next one.
    void TearDown() override { ParameterManager::Instance()->GameOptions.LanguageIndex = 0; }

    // Gives the player these pieces, and opens the dialog for the first one.
    void Own(const std::vector<int32_t>& equipMstIds, int32_t elixir = 500, int32_t level = 1,
             int32_t exp = 0) {
        Change([&](Msg::PlayerData& data) {
            data.mutable_resource()->set_elixir(elixir);
            data.mutable_resource()->set_elixir_max(1000);
            data.clear_equip_data_list();
            for (const int32_t mstId : equipMstIds) {
                auto& equip = *data.add_equip_data_list();
                // The size already includes the new piece, so ids start at 1, and the piece to be
                // raised, the first in the list, has id 1.
                equip.set_id(data.equip_data_list_size());
                equip.set_equip_mst_id(mstId);
                equip.set_level(1);
            }
            // Level and experience apply to the first piece alone; the others stay at level 1. The
            // list must therefore not be empty.
            data.mutable_equip_data_list(0)->set_level(level);
            data.mutable_equip_data_list(0)->set_exp(exp);
        });
        BuildingManager::Instance()->ShowEquip();
        driver.Run(1.5);
        Tap("Icon1/_root/_levelUpButton");
    }
    static DialogBuildingLevelUp& Dialog() {
        // The dialog must be open: the pointer is dereferenced without a check, so call this after
        // Own and before the dialog is closed.
        return static_cast<DialogBuildingLevelUp&>(
            *DialogManager::Instance()->GetDialog(DialogType::BuildingLevelUp));
    }
    // Taps a piece in the first row of those that can be fed.
    void TapPiece(int place, const std::string& button = "_root/_levelUpButton") {
        // The full path is needed because the forge's list has icons of the same names.
        Tap("BuildingLevelUp/Root/Panel/Inset/_scroller/Viewport/Content/EquipIconListView(Clone)/Icon" +
            std::to_string(place) + "/" + button);
    }
    static std::string TextOf(std::string_view object) {
        return Dialog().GetObject().Find(object)->Get<engine::Text>()->GetText();
    }
    static int64_t Pieces() {
        // A piece that is gone can remain in the client's list with a deleted mark, so the size of
        // the list would count too many.
        return std::ranges::count_if(PlayerManager::Player()->CharaAttr->EquipDataList.AllData(),
                                     [](const auto& equip) { return !equip->GetDeleted(); });
    }
    static int32_t Elixir() { return PlayerManager::Player()->BaseAttr->Resource.Elixir; }
};

TEST_F(EquipmentGrowth, ASelectionShowsItsGainAndCostAtOnce) {
    Own({Swords, Swords, Dagger, Dagger, Dagger, Bow});
    driver.KeepPicture("equip-growth");
    EXPECT_THAT(driver.CutTexts(), IsEmpty());
    TapPiece(2);
    TapPiece(3);
    driver.KeepPicture("equip-growth-selected");
    EXPECT_THAT(driver.CutTexts(), IsEmpty());
    EXPECT_EQ(TextOf("_currentLevelText"), "Lv.2");
    // Two daggers bring 60 each. The first level takes 120, so the piece arrives at level 2 with 0
    // of the next 240, at a cost of 20 elixir for each dagger.
    EXPECT_EQ(TextOf("_totalGainText"), "(+120)");
    EXPECT_EQ(TextOf("_expText"), "0/240");
    EXPECT_EQ(TextOf("_paramText0"), "(+15.75%)");
    EXPECT_EQ(TextOf("_paramText1"), "(+1.05%)");
    EXPECT_EQ(TextOf("_costText"), "40");

    // A second tap takes the piece out again. The 60 that remain do not fill the 120 of the first
    // level, so the preview falls back to level 1.
    TapPiece(3);
    EXPECT_EQ(TextOf("_currentLevelText"), "Lv.1");
    EXPECT_EQ(TextOf("_paramText0"), "(+14%)");
    TapPiece(3);

    Tap("BuildingLevelUp/Root/Panel/_levelUpButton");  // no rare piece among them, so nothing is asked
    EXPECT_EQ(TextOf("_levelText"), "Lv.2");
    // Two of six pieces were used up, and 500 - 40 leaves 460 elixir.
    EXPECT_EQ(Pieces(), 4);
    EXPECT_EQ(Elixir(), 460);
    // Marge selects a piece by its id without going through an icon. The gain has to start over at
    // 60 and not continue from the 120 already spent.
    Dialog().Marge(5);
    EXPECT_EQ(TextOf("_totalGainText"), "(+60)") << "counted from the new level on";
}

TEST_F(EquipmentGrowth, FeedingARarePieceHasToBeConfirmed) {
    Own({Swords, Swords});
    TapPiece(1);
    Tap("BuildingLevelUp/Root/Panel/_levelUpButton");
    EXPECT_TRUE(driver.Shows("has 3 stars"));
    // Nothing may be used up before the question is answered.
    EXPECT_EQ(Pieces(), 2);
    Tap("_yesButton");
    EXPECT_EQ(Pieces(), 1);
    // Level 3 takes 120 + 240 = 360 experience, so a single rare piece is worth at least that
    // much, against 60 for a dagger.
    EXPECT_EQ(TextOf("_levelText"), "Lv.3");
}

TEST_F(EquipmentGrowth, ARefusalKeepsTheSelection) {
    // A dagger costs 20 elixir to feed, so 10 is too little and the notice comes up.
    Own({Swords, Dagger}, 10);
    TapPiece(1);
    Tap("BuildingLevelUp/Root/Panel/_levelUpButton");
    EXPECT_TRUE(DialogManager::Instance()->GetDialog(DialogType::BuildingInsuffcient)) << "short of elixir";
    driver.PressBack();
    driver.Run(1);
    // With enough elixir the client lets the request go out, and this time the server turns it
    // down. The selection must survive both kinds of refusal.
    Change([](Msg::PlayerData& data) { data.mutable_resource()->set_elixir(500); });
    servers.Game()->InjectFault(Msg::LevelUpEquipmentReqType,
                                localserver::Fault::Answer(Msg::ResourcesIsNotEnough));
    Tap("BuildingLevelUp/Root/Panel/_levelUpButton");
    driver.PressBack();
    driver.Run(1);
    EXPECT_EQ(TextOf("_selectText"), "Selected: 1/10");
    EXPECT_EQ(Pieces(), 2);
}

// The server would refuse locked pieces.
TEST_F(EquipmentGrowth, LockedPiecesAreDeselected) {
    Own({Swords, Dagger, Dagger});
    TapPiece(1);
    TapPiece(1, "_infoButton");
    Tap("_lockButton");
    driver.PressBack();
    driver.Run(1);
    EXPECT_EQ(TextOf("_selectText"), "Selected: 0/10");
    EXPECT_EQ(TextOf("_totalGainText"), "");
    // Tapping the locked piece must not select it again.
    TapPiece(1);
    EXPECT_EQ(TextOf("_selectText"), "Selected: 0/10");
}

TEST_F(EquipmentGrowth, DeletedPiecesAreDeselected) {
    const auto lose = [this](int32_t id) {
        Change([id](Msg::PlayerData& data) {
            auto& equips = *data.mutable_equip_data_list();
            // The id must be among the player's pieces, since erasing needs a valid position and
            // find returns the end when there is none.
            equips.erase(std::ranges::find(equips, id, &Msg::EquipData::id));
        });
        driver.Run(1);
    };
    Own({Swords, Dagger, Dagger, Dagger});
    for (const int place : {1, 2}) TapPiece(place);
    EXPECT_EQ(TextOf("_selectText"), "Selected: 2/10");
    // Piece 2 is one of the two selected, so the count drops to one. Feeding the other, piece 3,
    // leaves pieces 1 and 4.
    lose(2);
    EXPECT_EQ(TextOf("_selectText"), "Selected: 1/10");
    driver.KeepPicture("equipment-gone");
    Tap("BuildingLevelUp/Root/Panel/_levelUpButton");
    EXPECT_EQ(Pieces(), 2);
    // Piece 1 is the one being raised. Without it the dialog has no subject and must close, while
    // the forge's list beneath stays open.
    lose(1);
    EXPECT_FALSE(DialogManager::Instance()->GetDialog(DialogType::BuildingLevelUp));
    EXPECT_TRUE(DialogManager::Instance()->GetDialog(DialogType::BuildingEquip));
    Tap("BuildingEquip/Root/Panel/Inset/_scroller/Viewport/Content/EquipIconListView(Clone)/Icon1/"
        "_infoButton");
    EXPECT_TRUE(DialogManager::Instance()->GetDialog(DialogType::BuildingDetail));
    // Piece 4 is the last one left and the one whose details are shown, so they must close too.
    lose(4);
    EXPECT_FALSE(DialogManager::Instance()->GetDialog(DialogType::BuildingDetail));
}

TEST_F(EquipmentGrowth, AtMostTenPiecesAreFedAndNoneBeyondTheHighestLevel) {
    const auto choose = [&](int32_t target, int32_t level, int32_t exp) {
        std::vector<int32_t> pieces(12, Dagger);
        pieces[0] = target;
        Own(pieces, 500, level, exp);
        int32_t chosen = 0;
        // Offers all eleven daggers, ids 2 to 12. Marge returns whether it accepted the piece, and
        // the sum counts those accepted.
        for (int32_t id = 2; id <= 12; ++id) chosen += Dialog().Marge(id);
        return chosen;
    };
    EXPECT_EQ(choose(Swords, 1, 0), 10);
    // Own starts from the town, so the level-up dialog and the forge's list have to be closed
    // before it is called again.
    for (int dialogs = 0; dialogs < 2; ++dialogs) {
        driver.PressBack();
        driver.Run(1);
    }
    // Level 9 takes 1800 experience, and 1440 + 6 * 60 reaches it exactly. The seventh dagger must
    // be refused although ten would be allowed.
    EXPECT_EQ(choose(Dagger, 9, 1440), 6) << "of 60 each, with 360 to go";
    EXPECT_EQ(TextOf("_currentLevelText"), "Lv.10");
    driver.Run(0.2);
    driver.KeepPicture("equip-growth-highest");
    EXPECT_TRUE(driver.Shows("Highest level"));
    // Piece 2 is already selected, so this call removes it, which must work even at the highest
    // level.
    EXPECT_TRUE(Dialog().Marge(2)) << "one can still be taken back";
}

TEST_F(EquipmentGrowth, AllTextsFitInEveryLanguage) {
    Own({Swords, Swords});
    for (const int32_t language : {3, 2, 1, 0}) {
        // A level-up dialog is open at the start of each round, from Own or from the round before.
        // It is closed first, so that it opens anew in the next language.
        driver.PressBack();
        driver.Run(1);
        ParameterManager::Instance()->GameOptions.LanguageIndex = language;
        Tap("Icon1/_root/_levelUpButton");
        TapPiece(1);
        driver.KeepPicture("equip-growth-" + std::to_string(language));
        EXPECT_THAT(driver.CutTexts(), IsEmpty()) << language;
        Tap("BuildingLevelUp/Root/Panel/_levelUpButton");
        driver.KeepPicture("equip-growth-rare-" + std::to_string(language));
        EXPECT_THAT(driver.CutTexts(), IsEmpty()) << language;
        // Answers the question about the rare piece with the back key, so nothing is fed and both
        // pieces are there for the next language.
        driver.PressBack();
        driver.Run(1);
    }
}

}  // namespace
