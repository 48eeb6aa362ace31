#include "tests/content/ContentTest.h"
#include "tools/content/Repeat.h"
#include "tools/content/TableChecks.h"
#include "tools/content/Tables.h"

using content::Csv;

namespace {

class RepeatTest : public ContentTest {
protected:
    // The rows without their header, a line each.
    std::string Rows(const std::string& text) const {
        const Csv repeated = content::ExpandRepeats(Csv::Parse(text, Sources() / "a.csv"));
        std::string rows;
        for (const Csv::Record& record : repeated.Records()) {
            for (const std::string& cell : record.cells) rows += cell + " ";
            // Turns the space after the last cell into the end of the line, so a record needs at
            // least one cell.
            rows.back() = '\n';
        }
        return rows;
    }
    std::string Mistake(const std::string& row) const {
        return MistakeOf([&] { Rows("n_id,repeat,s_name\n" + row); });
    }
};

// Later names in repeat may use earlier ones, and the first name is the outer loop. With a=1, n
// runs from 1 to 3 and x is 10, which gives the ids 11 to 13; with a=2, n starts at 2 and x is 20,
// which gives 22 and 23. The 7/2 comes out as 4 in s_name, while f_rate keeps its fractions. A row
// with an empty repeat stands for itself, and the range 1..0 yields no row.
TEST_F(RepeatTest, ARowStandsForManyRows) {
    EXPECT_EQ(Rows("repeat,n_id,f_rate,s_name\n"
                   "a=1..2 n=a..3 x=10*a,{x+n},{n/4},area_{a}_{n % 2 == 0 ? 5 : 7/2}\n"
                   ",9,{1/8},plain\n"
                   "n=1..0,{n},0,none\n"),
              "11 0.25 area_1_4\n12 0.5 area_1_5\n13 0.75 area_1_4\n"
              "22 0.5 area_2_5\n23 0.75 area_2_4\n9 0.125 plain\n");
}

// The row that starts with * yields no row of its own; it lends its cells and its h to the rows
// below. For r=2 the empty n_hp takes {h}, which is 20 there, and for r=3 the id {h} becomes 30
// because h is worked out anew with each row's r.
TEST_F(RepeatTest, ARowFillsWhatTheOnesBelowLeaveEmpty) {
    EXPECT_EQ(Rows("repeat,n_id,n_hp\nr=1,{r},7\n* h=r*10,,{h}\nr=2,{r},\nr=3,{h},5\n"), "1 7\n2 20\n30 5\n");
}

// Braces around a bare number, with or without a format such as 0:00, are left as they are.
// Anything that has to be calculated is replaced, so {2/1} becomes 2 while {2} stays.
TEST_F(RepeatTest, ValuesThatTheGameFillsInStay) {
    EXPECT_EQ(Rows("repeat,s_text\nn=4..5,{0:00} of {1}: level {n} {2}\n,{0} {2/1}\n"),
              "{0:00} of {1}: level 4 {2}\n{0:00} of {1}: level 5 {2}\n{0} 2\n");
}

TEST_F(RepeatTest, AMistakeNamesItsRow) {
    EXPECT_EQ(Mistake("{m},n=1..2,x\n").substr(0, 9), "a.csv:2: ");
    // A null mistake marks a row that must pass. Those rows sit beside similar ones that fail: !=
    // and == are allowed where a single = isn't, and the comma within max(1,n) is allowed where
    // the one in n=1,2 isn't.
    const std::pair<const char*, const char*> cases[] = {
        {"1,n=1..2,{n\n", "s_name: {n has no end"},
        {"1,n,x\n", "repeat: n names no value"},
        {"{1/0},,x\n", "n_id: 1/0 is no number"},
        {"{n=1 ? 7 : n},n=1..2,x\n", "n_id: n=1 ? 7 : n has a single =; equal is =="},
        {"{n==1 ? 7 : n+n!=2},n=1..2,x\n", nullptr},
        {"1,n=1...2,x\n", "repeat: .2 is no whole number; a range is written 1..7"},
        {"1,n=1.2,x\n", "repeat: 1.2 is no whole number; a range is written 1..7"},
        {"1,\"n=1,2\",x\n", "repeat: 1,2 has a comma outside of brackets"},
        {"\"{max(1,n)}\",n=1..2,x\n", nullptr},
        {"{r+n},n=1..2,x\n", "n_id: r+n needs a value for r"},
    };
    for (const auto& [row, mistake] : cases)
        EXPECT_EQ(Mistake(row), mistake ? std::string("a.csv:2: ") + mistake : "no mistake") << row;
    // A single empty range is no mistake as long as other rows remain; here it leaves the whole
    // table empty.
    EXPECT_EQ(Mistake("{n},n=99..1,x\n"),
              "a.csv:2: the table has no rows: its ranges are empty; a range runs upwards, as 1..99");
}

class TableChecksTest : public ContentTest {
protected:
    // One language and the one text sword are the base for the tests below; a test that needs more
    // overwrites these files.
    TableChecksTest() {
        Write("texts/languages.csv", "id,name,locale,story,column\n0,English,en,en,english\n");
        Write("texts/a.csv", "id,english\nsword,Sword\n");
    }
    // What the checks say of these tables, each a name and its lines.
    std::string Mistake(const std::map<std::string, std::string>& tables) const {
        std::map<std::string, Csv> sources;
        // The name of the table becomes its file name, which is how it turns up at the start of
        // the messages.
        for (const auto& [name, text] : tables)
            sources.emplace(name, Csv::Parse(text, Sources() / (name + ".csv")));
        return MistakeOf([&] { content::CheckTables(sources, content::Texts(Sources() / "texts")); });
    }
};

TEST_F(TableChecksTest, RowsNameWhatIsThere) {
    const std::string materials = "n_id,s_name_id,n_drop_area_condition\n7,sword,0\n";
    const std::string skills = "n_ID,n_skill_type1,n_skill_id1,n_skill_type2,n_skill_id2\n";
    // The number at the end of a column such as n_m_7 is itself the id of a material, so the
    // header is checked as well as the cells.
    EXPECT_EQ(Mistake({{"material", materials}, {"reward_drop_material", "n_id,n_m_7\n0,1\n"}}),
              "no mistake");
    EXPECT_EQ(Mistake({{"material", materials}, {"reward_drop_material", "n_id,n_m_8\n0,1\n"}}),
              "reward_drop_material.csv: the column n_m_8 ends with no material");
    EXPECT_EQ(Mistake({{"border", "n_id,s_name\n1,sward\n"}}), "border.csv:2: there is no text sward");
    EXPECT_EQ(Mistake({{"skill_buff", "n_id,n_buff_id\n1,\n2,-1\n3,9\n"}}),
              "skill_buff.csv:4: n_buff_id 9 isn't in buff_library");
    EXPECT_EQ(
        Mistake({{"skill_board", "n_id\n5\n"}, {"enemy_skill_main", skills + "1,2,5,0,8\n2,2,5,1,5\n"}}),
        "enemy_skill_main.csv:3: n_skill_id2 5 isn't in skill_damage_heal");
    EXPECT_EQ(Mistake({{"enemy_skill_main", skills + "1,2,,,\n"}}),
              "enemy_skill_main.csv:2: n_skill_id1 is missing");
    EXPECT_EQ(Mistake({{"user_level", "n_id,n_item_type,n_item_id\n1,13,1\n"}}),
              "user_level.csv:2: n_item_type 13 is no kind that the game knows");
    // Spreadsheets make 7008 of "7,008" unless they are told that the cell is a text.
    EXPECT_EQ(Mistake({{"buff_library", "n_skill_id\n7\n8\n"},
                       {"skill_buff", "n_id,n_buff_id\n1,\"7,8\"\n2,78\n"}}),
              "skill_buff.csv:3: n_buff_id 78 isn't in buff_library");
}

// The two tables are compared in both directions: a cost without values is reported in
// building_upgrade, and values without a cost in building_spec. Each row is otherwise valid, so
// only the missing partner can fail.
TEST_F(TableChecksTest, ABuildingsLevelNeedsItsCostAndWhatItMakes) {
    const std::string upgrade = "n_id,n_type,n_material,n_sp_material\n", spec = "n_id,n_storage_material1\n";
    const auto mistake = [&](const std::string& costs, const std::string& values) {
        return Mistake({{"building_type", "n_id\n2\n"},
                        {"building_upgrade", upgrade + costs},
                        {"building_spec", spec + values}});
    };
    EXPECT_EQ(mistake("201,2,1,\n", "201,1\n"), "no mistake");
    EXPECT_EQ(mistake("201,2,1,\n202,2,1,\n", "201,1\n"),
              "building_upgrade.csv:3: n_id 202 isn't in building_spec");
    EXPECT_EQ(mistake("201,2,1,\n", "201,1\n202,1\n"),
              "building_spec.csv:3: n_id 202 isn't in building_upgrade");
}

// The table has the meaningless name "a", so the rule must follow from the names of the columns.
TEST_F(TableChecksTest, NoAmountIsBelowZero) {
    for (const char* column : {"n_item_num", "n_gem", "n_price"})
        EXPECT_EQ(Mistake({{"a", std::string("n_id,") + column + "\n1,-5\n"}}),
                  std::string("a.csv:2: ") + column + " must be 0 at least");
}

TEST_F(TableChecksTest, NothingIsSoldForNothing) {
    const std::string border = "n_id\n3\n", shop = "n_id,n_border_id,n_gem\n3,3,";
    const auto mistake = [&](const std::string& table) {
        return Mistake({{"border", border}, {"border_shop", table}});
    };
    EXPECT_EQ(mistake(shop + "50\n"), "no mistake");
    for (const char* price : {"", "0", "-50"})
        EXPECT_EQ(mistake(shop + price + "\n"), "border_shop.csv:2: n_gem must be 1 at least");
    EXPECT_EQ(mistake("n_id,n_border_id\n3,3\n"), "border_shop.csv:1: there is no column \"n_gem\"");
}

// The form is checked as well as the day: 7/1/2026 has the wrong order, while 2023/31/10 is built
// correctly but has the month 31.
TEST_F(TableChecksTest, DatesAreWrittenInOneWay) {
    EXPECT_EQ(Mistake({{"a", "n_id,s_start_date\n1,2026/07/01\n"}}), "no mistake");
    EXPECT_EQ(Mistake({{"a", "n_id,s_start_date\n1,7/1/2026\n"}}),
              "a.csv:2: s_start_date must be written 2026/01/31");
    EXPECT_EQ(Mistake({{"a", "n_id,s_start_date\n1,2023/31/10\n"}}),
              "a.csv:2: s_start_date: there is no day 2023/31/10 (year/month/day)");
}

// The id is padded to seven digits to get the file's name, so 300000 becomes Story0300000. An id
// of 0 means that there is no story. The file may be empty, as only its presence matters.
TEST_F(TableChecksTest, StoriesThatTablesNameAreThere) {
    Write("stories/Story0300000.story", "");
    const auto mistake = [this](const std::string& story) {
        std::map<std::string, Csv> areas;
        areas.emplace("normal_area",
                      Csv::Parse("n_id,n_area_story\n3," + story + "\n", Sources() / "normal_area.csv"));
        return MistakeOf([&] { content::CheckStories(areas, Sources() / "stories"); });
    };
    EXPECT_EQ(mistake("300000"), "no mistake");
    EXPECT_EQ(mistake("0"), "no mistake");
    EXPECT_EQ(mistake("300001"), "normal_area.csv:2: n_area_story: there is no story Story0300001");
}

TEST_F(TableChecksTest, PagesWithTheOddsAreThereInEveryLanguage) {
    const auto mistake = [this](const std::string& link) {
        std::map<std::string, Csv> draws;
        draws.emplace("gacha_config",
                      Csv::Parse("n_id,s_info_link\n1,\n2," + link + "\n", Sources() / "gacha_config.csv"));
        // Texts are read anew on each call, which is how the second language takes effect without
        // a new fixture.
        return MistakeOf(
            [&] { content::CheckPages(draws, content::Texts(Sources() / "texts"), Sources() / "pages"); });
    };
    Write("pages/Gacha/odds_en.html", "");
    EXPECT_EQ(mistake("/Gacha/odds"), "no mistake");
    Write("texts/languages.csv",
          "id,name,locale,story,column\n0,English,en,en,english\n1,Deutsch,de,de,german\n");
    Write("texts/a.csv", "id,english,german\n");
    EXPECT_EQ(
        mistake("/Gacha/odds"),
        "gacha_config.csv:3: there is no page pages/Gacha/odds_de.html with the odds for players in Deutsch");
}

TEST_F(TableChecksTest, ItemsAreOfUse) {
    const std::string general = "n_id,n_type,n_effect_type\n", battle = "n_id,n_type,n_library_id\n",
                      loot = "n_id,s_id_1\n";
    // In a prize the letter picks the table and the number the row: n_g_9 is row 9 of general, and
    // n_b_2 row 2 of item_setting. An empty cell and -1 mean no prize.
    EXPECT_EQ(Mistake({{"general", general + "1,1,3\n2,2,4\n9,3,\n"},
                       {"item_setting", battle + "1,1,\n2,2,\n"},
                       {"achievement_loot", loot + "1,n_g_9\n2,n_b_2\n3,\n4,-1\n"}}),
              "no mistake");
    EXPECT_EQ(Mistake({{"general", general + "1,1,3\n16,1,11\n"}}),
              "general.csv:3: an item that works at once has an n_effect_type from 1 to 3");
    EXPECT_EQ(Mistake({{"item_setting", battle + "4,3,\n"}}),
              "item_setting.csv:2: an item for battle has the n_type 1 or 2");
    // These fail for different reasons: the id isn't in general, the letter q isn't known, and a
    // bare number has no prefix at all.
    for (const std::string prize : {"n_g_5", "n_q_9", "9"})
        EXPECT_EQ(
            Mistake({{"general", general + "9,3,\n"}, {"achievement_loot", loot + "1," + prize + "\n"}}),
            "achievement_loot.csv:2: s_id_1 " + prize + " names nothing that there is");
}

// The tables are built up as master files here, because CheckColumns compares them with their
// sources. The misspelt names n_gme and n_guild_relaese_level must be reported, each with the file
// that it stands in.
TEST_F(TableChecksTest, TheGameAsksForEveryColumnAndValue) {
    const auto mistake = [this](const std::string& gem, const std::string& value) {
        return MistakeOf([&] {
            std::map<std::string, Csv> sources;
            content::MasterFiles files;
            for (const auto& [name, text] :
                 std::map<std::string, std::string>{{"user_level", "n_id," + gem + "\n1,5\n"},
                                                    {"system_const", "n_id\n"},
                                                    {"profile_avatar_id", "n_id\n"},
                                                    {"guild_avatar", "n_id\n"}}) {
                const Csv& source =
                    sources.emplace(name, Csv::Parse(text, Sources() / (name + ".csv"))).first->second;
                auto table = content::ReadTable(source);
                if (name == "system_const") {
                    const Csv values =
                        Csv::Parse("name,value\n" + value + ",5\n", Sources() / "system_const.values.csv");
                    // The values have to be read into the table before it is moved into files
                    // below. Their source is also kept under a name of its own, so that a wrong
                    // name is reported for the .values.csv.
                    content::ReadValues(values, *table);
                    sources.emplace("system_const.values", values);
                }
                files.Add("master_data", std::move(table));
            }
            content::CheckColumns(sources, files);
        });
    };
    const char* limit = "n_guild_release_level";
    EXPECT_EQ(mistake("n_gem", limit), "no mistake");
    EXPECT_EQ(mistake("n_gme", limit), "user_level.csv: the game doesn't ask for the column n_gme");
    EXPECT_EQ(mistake("n_gem", "n_guild_relaese_level"),
              "system_const.values.csv: the game doesn't ask for the name n_guild_relaese_level");
}

// A cost of 0 ends a curve. After 1002,0 a new one may begin at 1101, but 1002 can't follow a 1001
// that costs nothing. The last row of a curve must therefore cost 0.
TEST_F(TableChecksTest, LevelsAndAscensionsHaveNoGaps) {
    const std::string curve = "n_id,n_cost\n";
    EXPECT_EQ(Mistake({{"level_up_setting", curve + "1001,5\n1002,0\n1101,5\n1102,0\n"}}), "no mistake");
    EXPECT_EQ(Mistake({{"level_up_setting", curve + "1001,5\n1003,0\n"}}),
              "level_up_setting.csv:3: level 1003 doesn't follow 1001");
    EXPECT_EQ(Mistake({{"level_up_setting", curve + "1001,0\n1002,0\n"}}),
              "level_up_setting.csv:3: level 1002 doesn't follow 1001");
    EXPECT_EQ(Mistake({{"equipment_level_up_setting", curve + "1001,5\n1002,5\n"}}),
              "equipment_level_up_setting.csv:3: the highest level must cost nothing");
    EXPECT_EQ(Mistake({{"user_level", "n_id,n_item_type,n_item_id\n1,,\n2,,\n4,,\n"}}),
              "user_level.csv:4: level 4 doesn't follow 2");
    // The last level may need no experience, but 1001 still leads to another one and so can't have
    // 0.
    EXPECT_EQ(Mistake({{"level_up_setting", "n_id,n_cost,n_required_exp\n1001,5,0\n1002,0,0\n"}}),
              "level_up_setting.csv:2: level 1001: n_required_exp must be 1 at least");
    // The accumulated value is the sum of what the earlier levels need: 62 + 70 = 132 for level 3,
    // not 142.
    EXPECT_EQ(Mistake({{"user_level",
                        "n_id,n_item_type,n_item_id,n_necessary_exp,n_accumulate_exp\n"
                        "1,,,62,0\n2,,,70,62\n3,,,80,142\n"}}),
              "user_level.csv:4: level 3: n_accumulate_exp is 142, but the levels before it take 132");

    // The curves end at 1002 and 1103, in line with the highest levels 2 and 3. From 1002 an
    // ascension is needed for each attribute from 1 to 5, and 4 is left out at first. Adding it as
    // the last row is enough, so the order of the rows doesn't matter.
    std::map<std::string, std::string> rarity{
        {"chara_rarity", "n_id,n_first_max_level,n_max_level,n_first_grade,n_max_grade\n1,2,3,1,2\n"},
        {"level_up_setting", curve + "1001,5\n1002,0\n1101,5\n1102,5\n1103,0\n"},
        {"rank_up_setting", "n_attribute,n_level_id,n_item_id_01\n1,1002,\n2,1002,\n3,1002,\n5,1002,\n"}};
    EXPECT_EQ(Mistake(rarity),
              "chara_rarity.csv:2: rank_up_setting has no ascension of attribute 4 from level 1002");
    rarity["rank_up_setting"] += "4,1002,\n";
    EXPECT_EQ(Mistake(rarity), "no mistake");
}

class QuestChecksTest : public TableChecksTest {
protected:
    // A smallest set of tables that passes: area 1 has the quest 101 with two waves, and each wave
    // has the enemy 7. Tests append rows to their own copy, as each test gets a new fixture.
    std::map<std::string, std::string> tables_{
        {"normal_area", "n_id,n_previous_area_id,n_drop_item_id1\n1,,\n"},
        {"normal_area_quest", "n_id,n_area_id,n_wave,n_stamina\n101,1,2,5\n"},
        {"normal_area_wave_setting", "n_id,n_quest_id,n_enemy_1\n1,101,7\n2,101,7\n"},
        {"normal_area_monster_setting",
         "n_id,n_monster_id,n_attack_id,n_new_attack_id,n_new_image,n_skill_id,n_new_skill_id,"
         "n_appear_skill,n_mode_change_skill\n7,,,,,,,,\n"}};
};

TEST_F(QuestChecksTest, ANewQuestNeedsItsWavesAndTheQuestBeforeIt) {
    // Makes sure that the base passes, so that later mistakes come from the rows added below.
    ASSERT_EQ(Mistake(tables_), "no mistake");
    // These refer to the strings within tables_, so each change is seen by the next call of
    // Mistake.
    std::string &quests = tables_["normal_area_quest"], &waves = tables_["normal_area_wave_setting"];
    quests += "102,1,1,5\n";
    EXPECT_EQ(Mistake(tables_),
              "normal_area_quest.csv:3: quest 102 needs 1 rows in normal_area_wave_setting.csv, one for each "
              "wave, and has 0");
    waves += "3,102,0\n";
    EXPECT_EQ(Mistake(tables_), "normal_area_wave_setting.csv:4: a wave needs an enemy");
    // Changes the enemy of the row just added from 0, which means none, to 7. The last ",0" in the
    // text is that cell.
    waves.replace(waves.rfind(",0"), 2, ",7");
    EXPECT_EQ(Mistake(tables_), "no mistake");
    // Quest 104 has no waves either, but the gap before it is what gets reported.
    quests += "104,1,1,5\n";
    EXPECT_EQ(Mistake(tables_),
              "normal_area_quest.csv:4: quest 104 is never reached, as there is no quest 103");
}

// The id holds both the area and the place: 102 is quest 2 of area 1, so AreaMap1.xml must have a
// QuestInfo with _questNo="2".
TEST_F(QuestChecksTest, EveryQuestHasAPlaceOnTheMapOfItsArea) {
    const auto mistake = [this](const std::string& quests) {
        std::map<std::string, Csv> tables;
        tables.emplace("normal_area_quest",
                       Csv::Parse("n_id\n" + quests, Sources() / "normal_area_quest.csv"));
        return MistakeOf([&] { content::CheckMaps(tables, Sources() / "layouts"); });
    };
    Write("layouts/Quest/MapArea/AreaMap1.xml",
          R"(<Object><Object component="QuestInfo" _questNo="1"/></Object>)");
    EXPECT_EQ(mistake("101\n"), "no mistake");
    EXPECT_EQ(
        mistake("101\n102\n"),
        "normal_area_quest.csv:3: quest 102 has no place on its map; layouts/Quest/MapArea/AreaMap1.xml "
        "needs a QuestInfo with _questNo=\"2\"");
}

class AddTablesTest : public ContentTest {};

// A .values.csv only adds to the table of the same name beside it. The helper starts with new
// MasterFiles each time, so the second call sees just what is on disk by then.
TEST_F(AddTablesTest, SingleValuesBelongToATable) {
    Write("tables/master_data/titan.values.csv", "name,value\nn_days,7\n");
    const auto mistake = [this] {
        return MistakeOf([&] {
            content::MasterFiles files;
            content::AddTables(Sources() / "tables", files);
        });
    };
    EXPECT_EQ(mistake(),
              "tables/master_data/titan.values.csv: these values belong to no table; there is no titan.csv "
              "beside them");
    Write("tables/master_data/titan.csv", "n_id\n1\n");
    EXPECT_EQ(mistake(), "no mistake");
}

}  // namespace
