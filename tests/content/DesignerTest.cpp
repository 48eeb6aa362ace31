/*
 * Spoils a copy of the game's content in one place at a time and compares the tool's message word
 * for word, with file and line. The first test goes through a table of mistakes and puts each file
 * right again before the next. The second adds a quest step by step, where each message names what
 * the next step supplies, until the tool is content. Both rely on Mistake, which runs the whole
 * tool on the copy and turns its expected stop at the missing art into "no mistake".
 */
#include <fmt/format.h>

#include "tests/content/ContentTest.h"
#include "tests/support/TestFiles.h"
#include "tools/content/Content.h"

namespace {

// A copy of the game's own content, and what a designer reads when he has made a mistake in it.
class DesignerTest : public ContentTest {
protected:
    // Copies only the parts that are needed. The folder layouts/Quest is made beforehand, because
    // a recursive copy doesn't create the parents of its target.
    DesignerTest() {
        std::filesystem::create_directories(Sources() / "layouts/Quest");
        for (const char* part :
             {"bundles.csv", "data", "layouts/Quest/MapArea", "pages", "stories", "tables", "texts"})
            std::filesystem::copy(TestFiles() / "../content" / part, Sources() / part,
                                  std::filesystem::copy_options::recursive);
    }

    // Throws if the file can't be read, which fails the test at once.
    std::string Read(const std::string& file) const { return engine::Files::Read(Sources() / file).value(); }
    // Changes the first place where the text occurs. If it is nowhere, the assertion says so.
    // Otherwise a case whose text has since changed in the content would leave the file as it was.
    void Replace(const std::string& file, const std::string& text, const std::string& by) const {
        std::string source = Read(file);
        const size_t place = source.find(text);
        ASSERT_NE(place, source.npos) << file << " has no " << text;
        Write(file, source.replace(place, text.size(), by));
    }
    void Append(const std::string& file, const std::string& text) const { Write(file, Read(file) + text); }

    // There are no pictures here, so the tool stops at them when all else is right.
    std::string Mistake() const {
        // Each call has a context of its own, but the folders for results and cache stay the same,
        // so later runs in a test find what earlier ones have left there.
        content::BuildContext context(Sources(), driver.DataFolder() / "made",
                                      content::Cache(driver.DataFolder() / "cache"));
        const std::string mistake = MistakeOf([&] { content::MakeContent(context); });
        return mistake == "art/packages/package.json: there is no such file" ? "no mistake" : mistake;
    }
};

TEST_F(DesignerTest, ReadsWhatIsWrongAndWhere) {
    // The copy has to be right at the start, or the messages below could come from a mistake that
    // was there before.
    ASSERT_EQ(Mistake(), "no mistake");
    const std::string main = "tables/master_data/", shop = "tables/shop_master_data/",
                      bonus = "tables/loginbonus_master_data/", tutorial = "data/Asset/Tutorial/";
    // Each message begins with the line, to which the loop adds the file. The third field replaces
    // the second. For example, 2*n^2+50*n+20 makes level 1 take 2+50+20 = 72, while the total for
    // level 2 is still 62, from 2+40+20. With (g+1)*(n-1) the first level takes 0 where 1 is the
    // least, and {10-5*n} falls below 0 from n=3 on. Leaving out one number of a Layout makes 34
    // for a board of 35 cells.
    const struct {
        std::string file, text, by, mistake;
    } cases[] = {
        {main + "user_level.csv", "n=1..99", "n=99..1",
         ":3: the table has no rows: its ranges are empty; a range runs upwards, as 1..99"},
        {main + "user_level.csv", "{2*n^2+40*n+20}", "{2*n^2+50*n+20}",
         ":3: level 2: n_accumulate_exp is 62, but the levels before it take 72"},
        {main + "level_up_setting.csv", "(g+1)*n", "(g+1)*(n-1)",
         ":3: level 1001: n_required_exp must be 1 at least"},
        {main + "user_level.csv", ",8,{n%3+1},1", ",8,{n%3+1},-1", ":3: n_item_num must be 0 at least"},
        {main + "user_level.csv", ",8,{n%3+1}", ",13,{n%3+1}",
         ":3: n_item_type 13 is no kind that the game knows"},
        {main + "achievement_loot.csv", "{10+5*n}", "{10-5*n}", ":4: n_gem must be 0 at least"},
        {shop + "resources_shop.csv", "15,50,28", "15,-50,28", ":7: n_price must be 0 at least"},
        {shop + "resources_shop.csv", "15,50,28", "15,50,38",
         ":7: n_obj_type 38 is no kind that the game knows"},
        {bonus + "E_LoginBonus.csv", "2026/07/01", "2023/31/10",
         ":4: s_start_date: there is no day 2023/31/10 (year/month/day)"},
        {bonus + "E_LoginBonus.csv", "2026/07/01", "7/1/2026", ":4: s_start_date must be written 2026/01/31"},
        // What a spreadsheet makes of 10001,10002,10003 unless it is told that this is a text.
        {"tables/gacha_master_data/gacha_config.csv", "\"10001,10002,10003\"", "100011000210003",
         ":5: s_popup_character 100011000210003 isn't in character_table"},
        {main + "normal_area_wave_setting.csv", "{10*q+1},{10*q+2},{w==2 ? 10*q+3 : 0}", ",,",
         ":4: a wave needs an enemy"},
        {main + "event_dungeon_quest.csv", "e=11..13", "e=11..14",
         ":4: there is no text event_dungeon_stage_14_1"},
        {tutorial + "FirstLink.json", "[2, 3, 4, 5,", "[3, 4, 5,",
         ":8: Layout has 34 numbers, and the board 35 cells"},
        {tutorial + "FirstLink.json", "4, 1, 1, 1, 5", "4, 1, 2, 1, 5",
         ":11: LinkTarget: it leads over two colours of Layout, 1 and 2; its cells are counted from the "
         "bottom row on, those of Layout from the top row"},
        {tutorial + "FirstLink.json", "[15, 16, 17]", "[15, 17, 16]",
         ":11: LinkTarget: the cells 15 and 17 don't touch"},
        {tutorial + "FirstQuestBattle.json", "[18]", "[18, 19]",
         ":25: LinkTarget: it needs 3 cells, or a single one with a special piece"},
        {tutorial + "FirstLink.json", "[15, 16, 17]", "[15, 16, 35]",
         ":11: LinkTarget: there is no cell 35; they are 0 to 34"},
        {tutorial + "FirstLink.json", "Tutorial_battle_1", "Tutorial_batle_1",
         ":17: there is no text Tutorial_batle_1"},
        {tutorial + "Tutorial.json", "\"LongLink\"", "\"LongLnk\"",
         ":4: there is no file LongLnk.json beside this one"},
    };
    // The text is kept before the change and written back after it, so each case meets just its
    // own mistake.
    for (const auto& [file, text, by, mistake] : cases) {
        const std::string right = Read(file);
        Replace(file, text, by);
        EXPECT_EQ(Mistake(), file + mistake);
        Write(file, right);
    }
    // Now the values have a name that fits no table. This isn't undone, so it has to stay the last
    // step of the test.
    std::filesystem::rename(Sources() / (main + "titan_quest.values.csv"),
                            Sources() / (main + "titan.values.csv"));
    EXPECT_EQ(Mistake(), main +
                             "titan.values.csv: these values belong to no table; there is no titan.csv "
                             "beside them");
}

TEST_F(DesignerTest, IsToldStepByStepWhatANewQuestNeeds) {
    const std::string quests = "tables/master_data/normal_area_quest.csv",
                      map = "layouts/Quest/MapArea/AreaMap1.xml", places = Read(map);
    // Looks for the first number without a place on the map, so the test still holds when the
    // content gains quests. If the map goes up to 15, this is 16 and the new quest is 116.
    int next = 1;
    while (places.find(fmt::format("_questNo=\"{}\"", next)) != places.npos) ++next;
    const int quest = 100 + next;
    // The new row is the last line, and each line ends with a line break, so their count is its
    // line number. It is counted at each call, as the file grows during the test.
    const auto row = [&] { return fmt::format("{}:{}: ", quests, std::ranges::count(Read(quests), '\n')); };

    // One comma makes two cells: an empty one and the quest's number.
    Append(quests, fmt::format(",{}\n", quest));
    EXPECT_EQ(Mistake(), row() + "2 cells, but the header has 23");
    // Three commas around the name and 19 behind it make 22, hence the 23 cells that the header
    // asks for.
    Replace(quests, fmt::format("\n,{}\n", quest),
            fmt::format("\n,{},,new_quest{}\n", quest, std::string(19, ',')));
    EXPECT_EQ(Mistake(), row() + "repeat: 15*r-15+n needs a value for r");
    // The first cell now gives the values for the formula in the message: with r=1, 15*r-15+n is n
    // itself. The number's own cell becomes empty, and later messages show that the quest still
    // gets the same number.
    Replace(quests, fmt::format("\n,{},", quest), fmt::format("\nr=1 n={},,", next));
    EXPECT_EQ(Mistake(), row() + "there is no text new_quest");
    Append("texts/quests.csv", "new_quest,Cove,Cove,Cove,Cove\n");
    EXPECT_EQ(Mistake(),
              row() + fmt::format("quest {} needs 3 rows in normal_area_wave_setting.csv, one for each "
                                  "wave, and has 0",
                                  quest));
    // One line stands for three rows, as w runs from 1 to 3. A zero is put behind the quest's
    // number, so for quest 116 the cell reads {1160+w} and gives 1161 to 1163.
    Append("tables/master_data/normal_area_wave_setting.csv",
           fmt::format("w=1..3,{{{}0+w}},{},,2,1011,1012,,,\n", quest, quest));
    EXPECT_EQ(Mistake(),
              row() + fmt::format("quest {} has no place on its map; layouts/Quest/MapArea/AreaMap1.xml "
                                  "needs a QuestInfo with _questNo=\"{}\"",
                                  quest, next));
    // Only the first closing tag is replaced, so the new place becomes a child of the object that
    // ends there.
    Replace(map, "</Object>",
            fmt::format("<Object component=\"QuestInfo\" _questNo=\"{}\"/></Object>", next));
    EXPECT_EQ(Mistake(), "no mistake");

    // Leaves out one number on purpose: after 116 comes 118. The row has neither waves nor a place
    // on the map, yet the gap is what the tool reports. The name's text exists from the steps
    // before.
    Append(quests, fmt::format("r=1 n={},,,new_quest{}\n", next + 2, std::string(19, ',')));
    EXPECT_EQ(Mistake(), row() + fmt::format("quest {} is never reached, as there is no quest {}", quest + 2,
                                             quest + 1));
}

}  // namespace
