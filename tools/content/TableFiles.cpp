/*
 * Compares rows of the master tables with files on disk: story chapters, area maps and the web
 * pages with a draw's odds. Each check skips a table that is absent from the given map, walks the
 * rows in order and throws a Mistake with the table's file and row at the first failure, so one
 * run reports one problem. The checks share no state and can run in any order.
 */
#include <fmt/format.h>
#include <pugixml.hpp>

#include <set>

#include "framework/shared/Constants.h"
#include "tools/content/Mistake.h"
#include "tools/content/Sources.h"
#include "tools/content/TableChecks.h"

// What the tables name in the other folders of the content.
namespace content {
namespace {

// Columns that name a chapter of the story by its number, and how the chapters' names begin.
constexpr struct {
    // The chapter member is the prefix put before the seven-digit number, so one number can name
    // different files: 12 gives Story0000012 or Daily0000012.
    const char *table, *column, *chapter;
} StoryLinks[] = {
    {"normal_area", "n_area_story", "Story"},
    {"normal_area_quest", "n_story_id", "Story"},
    {"normal_area_quest", "n_story_before_id", "Story"},
    {"normal_area_quest", "n_boss_story_in", "Story"},
    {"normal_area_quest", "n_boss_story_out", "Story"},
    {"daily_dungeon_stage", "n_story_opening", "Daily"},
    {"daily_dungeon_stage", "n_story_battle_start", "Daily"},
    {"daily_dungeon_stage", "n_story_ending", "Daily"},
    {"event_dungeon_quest", "n_story_opening", "Event"},
    {"event_dungeon_quest", "n_story_battle_start", "Event"},
    {"event_dungeon_quest", "n_story_ending", "Event"},
};

// The numbers of the quests that have a place on an area's map.
std::set<int> PlacesOn(const std::filesystem::path& map) {
    // The XPath query takes the attribute from elements at any depth, so the layout's nesting
    // doesn't matter, and the set folds repeated numbers into one.
    pugi::xml_document document;
    document.load_string(ReadSource(map).c_str());
    std::set<int> numbers;
    for (const auto& place : document.select_nodes("//@_questNo")) numbers.insert(place.attribute().as_int());
    return numbers;
}

}  // namespace

void CheckStories(const std::map<std::string, Csv>& tables, const std::filesystem::path& stories) {
    for (const auto& link : StoryLinks) {
        const auto table = tables.find(link.table);
        if (table == tables.end()) continue;
        // Looked up once per link, since the position holds for all rows of the table.
        const size_t column = table->second.Column(link.column);
        for (const Csv::Record& row : table->second.Records()) {
            const int number = Number(row.cells[column]);
            const std::string chapter = fmt::format("{}{:07}", link.chapter, number);
            // Zero or less means that the row names no chapter.
            if (number > 0 && !std::filesystem::exists(stories / (chapter + ".story")))
                throw Mistake(table->second.File(), row.row,
                              std::string(link.column) + ": there is no story " + chapter);
        }
    }
}

void CheckMaps(const std::map<std::string, Csv>& tables, const std::filesystem::path& layouts) {
    constexpr int Areas = game::Constants::LAST_NORMAL;  // the Hard mode has the same maps
    const auto quests = tables.find("normal_area_quest");
    if (quests == tables.end()) return;
    std::map<std::string, std::set<int>> maps;
    for (const Csv::Record& row : quests->second.Records()) {
        // The id packs both parts: 305 is place 5 in area 3.
        const int id = Number(row.cells[quests->second.Column("n_id")]), area = id / 100, number = id % 100;
        // Must come before the range test below, which would silently skip this area.
        if (area == 2 * Areas + 1)
            throw Mistake(
                quests->second.File(), row.row,
                fmt::format("players would go on to area {}, which has no place on the world's map", area));
        if (area < 1 || area > 2 * Areas) continue;
        // Areas past the normal ones wrap round to the first map: if Areas were 10, area 12 would
        // give (12 - 1) % 10 + 1 = 2.
        const std::string map = fmt::format("Quest/MapArea/AreaMap{}.xml", (area - 1) % Areas + 1);
        const auto [places, isNew] = maps.try_emplace(map);
        // Only the first quest of a map reads its file; later ones use the stored set.
        if (isNew) places->second = PlacesOn(layouts / map);
        if (!places->second.contains(number))
            throw Mistake(quests->second.File(), row.row,
                          fmt::format("quest {} has no place on its map; layouts/{} needs a QuestInfo with "
                                      "_questNo=\"{}\"",
                                      id, map, number));
    }
}

void CheckPages(const std::map<std::string, Csv>& tables, const Texts& texts,
                const std::filesystem::path& pages) {
    const auto draws = tables.find("gacha_config");
    if (draws == tables.end()) return;
    for (const Csv::Record& row : draws->second.Records()) {
        const std::string& link = row.cells[draws->second.Column("s_info_link")];
        if (link.empty() || link.starts_with("https://")) continue;
        if (!link.starts_with('/'))
            throw Mistake(draws->second.File(), row.row, "s_info_link begins with / or https://");
        for (const Language& language : texts.Languages()) {
            // The link keeps its leading slash here for the message: /odds with the language's
            // story value en gives /odds_en.html.
            const std::string page = fmt::format("{}_{}.html", link, language.story);
            // Without substr(1) the page would be an absolute path, and the / operator would then
            // drop the pages folder.
            if (!std::filesystem::exists(pages / page.substr(1)))
                throw Mistake(draws->second.File(), row.row,
                              fmt::format("there is no page pages{} with the odds for players in {}", page,
                                          language.name));
        }
    }
}

}  // namespace content
