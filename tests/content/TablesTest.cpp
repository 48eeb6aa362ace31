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
        const Csv repeated = content::Repeated(Csv::Parse(text, Sources() / "a.csv"));
        std::string rows;
        for (const Csv::Record& record : repeated.Records()) {
            for (const std::string& cell : record.cells) rows += cell + " ";
            rows.back() = '\n';
        }
        return rows;
    }
    std::string Mistake(const std::string& row) const {
        return MistakeOf([&] { Rows("n_id,repeat,s_name\n" + row); });
    }
};

TEST_F(RepeatTest, ARowStandsForManyRows) {
    EXPECT_EQ(Rows("repeat,n_id,f_rate,s_name\n"
                   "a=1..2 n=a..3 x=10*a,{x+n},{n/4},area_{a}_{n % 2 == 0 ? 5 : 7/2}\n"
                   ",9,{1/8},plain\n"
                   "n=1..0,{n},0,none\n"),
              "11 0.25 area_1_4\n12 0.5 area_1_5\n13 0.75 area_1_4\n"
              "22 0.5 area_2_5\n23 0.75 area_2_4\n9 0.125 plain\n");
}

TEST_F(RepeatTest, ARowFillsWhatTheOnesBelowLeaveEmpty) {
    EXPECT_EQ(Rows("repeat,n_id,n_hp\nr=1,{r},7\n* h=r*10,,{h}\nr=2,{r},\nr=3,{h},5\n"), "1 7\n2 20\n30 5\n");
}

TEST_F(RepeatTest, AMistakeNamesItsRow) {
    EXPECT_EQ(Mistake("{m},n=1..2,x\n").substr(0, 9), "a.csv:2: ");
    EXPECT_EQ(Mistake("1,n=1..2,{n\n"), "a.csv:2: a formula has no end");
    EXPECT_EQ(Mistake("1,n,x\n"), "a.csv:2: n names no value");
    EXPECT_EQ(Mistake("{1/0},,x\n"), "a.csv:2: 1/0 is no number");
}

class TableChecksTest : public ContentTest {
protected:
    TableChecksTest() {
        Write("texts/languages.csv", "id,name,locale,story,column\n0,English,en,en,english\n");
        Write("texts/a.csv", "id,english\nsword,Sword\n");
    }
    // What the checks say of these tables, each a name and its lines.
    std::string Mistake(const std::map<std::string, std::string>& tables) const {
        std::map<std::string, Csv> sources;
        for (const auto& [name, text] : tables)
            sources.emplace(name, Csv::Parse(text, Sources() / (name + ".csv")));
        return MistakeOf([&] { content::CheckTables(sources, content::Texts(Sources() / "texts")); });
    }
};

TEST_F(TableChecksTest, RowsNameWhatIsThere) {
    const std::string materials = "n_id,s_name_id,n_drop_area_condition\n7,sword,0\n";
    const std::string skills = "n_ID,n_skill_type1,n_skill_id1,n_skill_type2,n_skill_id2\n";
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
}

TEST_F(TableChecksTest, TheGameAsksForEveryColumn) {
    const auto mistake = [this](const std::string& gem) {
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
                files.Add("master_data", content::ReadTable(source));
            }
            content::CheckColumns(sources, files);
        });
    };
    EXPECT_EQ(mistake("n_gem"), "no mistake");
    EXPECT_EQ(mistake("n_gme"), "user_level.csv: the game doesn't ask for the column n_gme");
}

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

    std::map<std::string, std::string> rarity{
        {"chara_rarity", "n_id,n_first_max_level,n_max_level,n_first_grade,n_max_grade\n1,2,3,1,2\n"},
        {"level_up_setting", curve + "1001,5\n1002,0\n1101,5\n1102,5\n1103,0\n"},
        {"rank_up_setting", "n_attribute,n_level_id,n_item_id_01\n1,1002,\n2,1002,\n3,1002,\n5,1002,\n"}};
    EXPECT_EQ(Mistake(rarity),
              "chara_rarity.csv:2: rank_up_setting has no ascension of attribute 4 from level 1002");
    rarity["rank_up_setting"] += "4,1002,\n";
    EXPECT_EQ(Mistake(rarity), "no mistake");
}

}  // namespace
