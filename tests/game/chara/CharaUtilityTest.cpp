/*
 * Checks the calculations and rules behind the character screens: power, decks, equipment slots,
 * who can grow, status flags, sorting and the texts that show a change. The tests mostly call
 * static functions of CharaUtility, which look up the player's records by id. Each test therefore
 * first puts characters, decks or equipment into the player's data. Own() numbers the characters
 * from 1 in the order given, and the expected ids below depend on that order.
 */
#include "game/chara/CharaUtility.h"

#include <gmock/gmock.h>

#include "data/masterdata/DungeonMstDataManager.h"
#include "data/masterdata/PlayerMstDataManager.h"
#include "engine/graphics/Text.h"
#include "localserver/Inventory.h"
#include "tests/game/chara/CharaTest.h"

using namespace game;
using game::localserver::PackSlot;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

using CharaUtilityTest = CharaTest;

TEST_F(CharaUtilityTest, PowerGrowsWithLevelAndValues) {
    // The root of 100 × 1000 is 316.2, which becomes 316, and a defence of 50 at level 10 adds
    // about a tenth.
    EXPECT_EQ(CharaUtility::CalcPower(10, 100, 50, 1000), 348);
    EXPECT_EQ(CharaUtility::CalcPower(10, 100, 0, 1000), 316);  // the root of attack × health
    // Attack and health are multiplied, so without attack the defence and health give nothing.
    EXPECT_EQ(CharaUtility::CalcPower(1, 0, 50, 1000), 0);

    Own({{10001, 10}});
    const auto chara = charas().GetCharaDataById(1);
    // The record has level 10, so this overload must agree with the plain one above, and a bonus
    // of 0 must change nothing.
    EXPECT_EQ(CharaUtility::CalcPower(*chara, 100, 50, 1000, 0), 348);
    EXPECT_EQ(CharaUtility::CalcPower(*chara, 100, 50, 1000, 1500), 406);
    // The levels before its grade-ups count, too: the defence matters less.
    chara->Set(chara->GradeUpCount, 1);
    EXPECT_LT(CharaUtility::CalcPower(*chara, 100, 50, 1000, 0), 348);
    // An id that the player doesn't have gives 0.
    EXPECT_EQ(CharaUtility::CalcCharaPower(99), 0);
}

TEST_F(CharaUtilityTest, ADeckIsAsStrongAsItsCharactersWithTheirEquipment) {
    Own({{10001, 5}, {10002, 7}});
    const auto sword = EquipDataShadow::Create();
    sword->Set(sword->Id, 1);
    sword->Set(sword->EquipMstId, 5001);
    sword->Set(sword->Level, 3);
    charas().EquipDataList.AddData(sword);
    const auto deck = charas().GetDeckById(1);
    // Deck 1 can be had although the list was emptied in SetUp(). With nobody in it, its power is
    // 0 and it can't be used for battle.
    EXPECT_EQ(CharaUtility::CalcDeckSumPower(1), 0);
    EXPECT_FALSE(CharaUtility::IsEnableUseDeckForBattle(1));

    // A packed slot starts with the character's id, and ids of equipment follow it: {2, 77} is
    // character 2 with piece 77.
    deck->Set(deck->Slot1, PackSlot({1}));
    deck->Set(deck->Slot4, PackSlot({2, 77}));  // equipment that is gone adds nothing
    deck->Set(deck->Slot5, PackSlot({99}));     // nor does a character
    const int32_t first = CharaUtility::CalcCharaPower(1), second = CharaUtility::CalcCharaPower(2);
    // The sum must be exact: piece 77 and character 99 don't exist, so slots 4 and 5 add only what
    // character 2 is worth alone.
    EXPECT_EQ(CharaUtility::CalcDeckSumPower(1), first + second);
    EXPECT_TRUE(CharaUtility::IsEnableUseDeckForBattle(1));

    deck->Set(deck->Slot1, PackSlot({1, 1}));
    EXPECT_GT(CharaUtility::CalcDeckSlotPower(1, 1), first);
    // Character 2 is of kind 10002, so its Buff of 5000 must have the same effect as 5000 passed
    // directly. Slot 4 can be compared with the bare character because piece 77 counts for
    // nothing.
    const std::vector<SpecialCharacter> special{{.Id = 10002, .Rate = 20, .Buff = 5000}};
    EXPECT_EQ(CharaUtility::CalcDeckSlotPower(1, 4, &special), CharaUtility::CalcCharaPower(2, 5000));
}

TEST_F(CharaUtilityTest, EquipmentSlotsOpenWithThePlayersLevel) {
    auto& base = player().BaseAttr->BaseData;
    const PlayerSystemConst& rules = GameRules();
    // The level is exactly the one required, which shows that the limit itself is enough.
    base.Set(base.Level, rules.EquipSlot2OpenLevel);
    std::vector<bool> open;
    // Slots 0 and 4 are asked as well, to cover the numbers around 1 to 3.
    for (int32_t slot = 0; slot <= 4; ++slot) open.push_back(CharaUtility::IsOpenEquipSlot(slot));
    EXPECT_THAT(open, ElementsAre(false, true, true, false, false));
}

// Rarity 3: 20 levels at first, 50 after three grade-ups.
TEST_F(CharaUtilityTest, ReportsWhoCanGrowAndEachStatus) {
    // Character 1 is one level below the limit of 20 and 2 has reached it. Characters 3 and 4 are
    // both at level 50 with three grade-ups, but 3 can still grow since its skill level is 8, not
    // 9. The last one has the flag that counts as a lock.
    Own({{10001, 19}, {10001, 20}, {10001, 50, 3, 8}, {10001, 50, 3, 9}, {10001, 1, 0, 1, 1}});
    const auto deck = charas().GetDeckById(2);
    deck->Set(deck->Slot3, PackSlot({5}));
    auto& battle = player().BaseAttr->Battle;
    battle.Set(battle.FavoriteCharaId, 5);

    std::vector<bool> canGrow;
    for (int32_t id = 1; id <= 4; ++id) canGrow.push_back(CharaUtility::IsEnableExecLevelup(id));
    EXPECT_THAT(canGrow, ElementsAre(true, false, true, false));

    using Status = CharaStatus;
    EXPECT_EQ(CharaUtility::GetCharaStatus(2), Status::MaxLevel);
    // Level 50 alone isn't MaxLevel: character 3 lacks it while its skill can still rise.
    EXPECT_EQ(CharaUtility::GetCharaStatus(3), Status::MaxAscension);
    EXPECT_EQ(CharaUtility::GetCharaStatus(4), Status::MaxAscension | Status::MaxLevel);
    EXPECT_EQ(CharaUtility::GetCharaStatus(5), Status::Lock | Status::Favor | Status::SetInDeck);
    // Character 5 stands in deck 2 only, so SetInDeck is gone when 1 is passed as the second
    // argument.
    EXPECT_EQ(CharaUtility::GetCharaStatus(5, 1), Status::Lock | Status::Favor);
    EXPECT_STREQ(CharaUtility::GetCharaStatusTextId(Status::Lock | Status::Favor), "CharacterScreen_text_33");
    EXPECT_STREQ(CharaUtility::GetCharaStatusTextId(Status::None), "");
}

TEST_F(CharaUtilityTest, CharactersWithEqualKeysAreSortedByMasterId) {
    // Characters 1, 2 and 4 share level 3, and their master ids 10005, 10001 and 10002 put them in
    // the order 2, 4, 1. The cases by level keep that order in both directions: descending gives
    // 3, 2, 4, 1 and ascending 2, 4, 1, 3, so isDesc doesn't turn the ties round.
    Own({{10005, 3}, {10001, 3}, {10003, 9}, {10002, 3}});
    // By bonus, 10001 with a rate of 50 comes before 10003 with 5, and the two without a bonus
    // follow by master id.
    const std::vector<SpecialCharacter> special{{.Id = 10003, .Rate = 5}, {.Id = 10001, .Rate = 50}};
    const struct {
        CharaSortType type;
        bool isDesc;
        const std::vector<SpecialCharacter>* special;
        std::vector<int32_t> order;
    } cases[] = {
        {CharaSortType::Level, true, nullptr, {3, 2, 4, 1}},
        {CharaSortType::Level, false, nullptr, {2, 4, 1, 3}},
        {CharaSortType::Id, true, nullptr, {4, 3, 2, 1}},
        {CharaSortType::Attribute, false, nullptr, {2, 4, 3, 1}},
        {CharaSortType::Bonus, true, &special, {2, 3, 4, 1}},
        {CharaSortType::Bonus, true, nullptr, {1, 2, 3, 4}},
        {CharaSortType::Power, true, &special, {3, 2, 4, 1}},  // the others sort as -1
    };
    for (const auto& [type, isDesc, bonuses, order] : cases) {
        std::vector<int32_t> ids;
        for (const auto& chara :
             CharaUtility::SortCharaList(charas().CharaDataList.AllData(), type, isDesc, bonuses))
            ids.push_back(chara->Id);
        EXPECT_EQ(ids, order) << static_cast<int>(type) << isDesc;
    }
}

TEST_F(CharaUtilityTest, ShowsValuesWithTheirChanges) {
    engine::Object& object = engine::Object::Make("Texts");
    ParamTexts texts[4];
    for (ParamTexts& pair : texts) pair = {&object.Add<engine::Text>(), &object.Add<engine::Text>()};
    const auto shown = [&](bool isChange) {
        std::vector<std::string> all;
        for (const ParamTexts& pair : texts) all.push_back((isChange ? pair.change : pair.value)->GetText());
        return all;
    };
    // The first set holds the new values and the second the old ones, so a defence of 40 after 43
    // reads "(-3)". An unchanged value still shows "(+0)", and the power's change has no brackets.
    CharaUtility::UpdateDiffParamsHud({.Atk = 105, .Def = 40, .Hp = 900, .Power = 305},
                                      {.Atk = 100, .Def = 43, .Hp = 900, .Power = 300}, texts[0], texts[1],
                                      texts[2], texts[3]);
    EXPECT_THAT(shown(false), ElementsAre("105", "40", "900", "305"));
    EXPECT_THAT(shown(true), ElementsAre("(+5)", "(-3)", "(+0)", "+5"));

    // The same texts are written again, so the unchanged defence must also clear the "(-3)" left
    // from above. The difference of 0.3f and 0.4f isn't exactly -0.1, but has to read so.
    CharaUtility::UpdateEquipDiffParamsHud({.Atk = 12.5f, .Def = 3, .Hp = 0.3f, .Avoidance = 2},
                                           {.Atk = 12, .Def = 3, .Hp = 0.4f, .Avoidance = 1.5f}, texts[0],
                                           texts[1], texts[2], texts[3]);
    EXPECT_THAT(shown(false), ElementsAre("12.5%", "3%", "0.3%", "2%"));
    EXPECT_THAT(shown(true), ElementsAre("+0.5%", "", "-0.1%", "+0.5%"));
}

}  // namespace
