/*
 * Checks the tables of the game before they are used, and ends with a Mistake at the first row or
 * column that is wrong. Most rules are data: lists at the top tell which columns name rows of
 * other tables, hold prices or texts, or give things by kind, and Checks::All goes through them.
 * Rules that need several rows or tables at once have methods of their own. The ids of a table are
 * collected once and then shared by all the checks. CheckColumns works the other way round and
 * looks for columns that the game never asks for.
 */
#include "tools/content/TableChecks.h"

#include <fmt/format.h>

#include <algorithm>
#include <set>
#include <vector>

#include "engine/base/FromText.h"
#include "framework/shared/Constants.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/DateTime.h"
#include "tools/content/Mistake.h"

namespace content {
namespace {

// A column whose cells are the ids that can be named. With a null table there is nothing to look
// up, and such a target must not reach Has, which makes a string of the name.
struct Target {
    const char *table, *column;
};

// Cells that name a row of another table. In names of columns, ? stands for a digit.
constexpr struct {
    // A table with .values at the end of its name is looked up under that whole name, like any
    // other. In `columns`, "n_buff_?" stands for every column from n_buff_0 to n_buff_9 that
    // exists, and there must be one at least.
    const char *table, *columns;
    // Where two tables point at each other, as gift_pack_item and gift_pack_list do, an id must
    // stand in both: no pack without contents, and no contents without a pack.
    Target target;
} Links[] = {
    {"character_table", "n_rarity", {"chara_rarity", "n_id"}},
    {"character_table", "n_lv?_active_skill_id", {"character_skill_main", "n_ID"}},
    {"character_table", "n_passive_skill_?", {"character_skill_main", "n_ID"}},
    {"profile_avatar_id", "n_id", {"avatar", "n_chara_id"}},
    {"player_initialization.values", "n_default_border", {"border", "n_id"}},
    {"monster_table", "n_active_skill", {"enemy_skill_main", "n_ID"}},
    {"skill_buff", "n_buff_id", {"buff_library", "n_skill_id"}},
    {"rank_up_setting", "n_level_id", {"level_up_setting", "n_id"}},
    {"rank_up_setting", "n_item_id_0?", {"material", "n_id"}},
    {"equipment_table", "n_rarity", {"equipment_exp_setting", "n_rarity"}},
    {"item_setting", "n_library_id", {"item_library", "n_id"}},
    {"item_library", "n_item_function", {"skill_damage_heal", "n_id"}},
    {"item_library", "n_buff_?", {"buff_library", "n_skill_id"}},
    {"material", "n_drop_area_condition", {"normal_area", "n_id"}},
    {"normal_area", "n_previous_area_id", {"normal_area", "n_id"}},
    {"normal_area", "n_drop_item_id?", {"material", "n_id"}},
    {"normal_area_quest", "n_area_id", {"normal_area", "n_id"}},
    {"normal_area_wave_setting", "n_quest_id", {"normal_area_quest", "n_id"}},
    {"normal_area_wave_setting", "n_enemy_?", {"normal_area_monster_setting", "n_id"}},
    {"normal_area_monster_setting", "n_monster_id", {"monster_table", "n_id"}},
    {"normal_area_monster_setting", "n_attack_id", {"enemy_attack_setting", "n_id"}},
    {"normal_area_monster_setting", "n_new_attack_id", {"enemy_attack_setting", "n_id"}},
    {"normal_area_monster_setting", "n_new_image", {"normal_area_monster_setting", "n_id"}},
    {"normal_area_monster_setting", "n_skill_id", {"enemy_skill_main", "n_ID"}},
    {"normal_area_monster_setting", "n_new_skill_id", {"enemy_skill_main", "n_ID"}},
    {"normal_area_monster_setting", "n_appear_skill", {"enemy_skill_main", "n_ID"}},
    {"normal_area_monster_setting", "n_mode_change_skill", {"enemy_skill_main", "n_ID"}},
    {"titan_quest", "n_attack_id", {"enemy_attack_setting", "n_id"}},
    {"titan_quest", "n_active_skill", {"enemy_skill_main", "n_ID"}},
    {"reward_drop_material", "n_id", {"normal_area_quest", "n_id"}},
    {"daily_dungeon_area", "n_sp_char_id_?", {"character_table", "n_id"}},
    {"special_area_wave_setting", "n_dungeon_id", {"daily_dungeon_stage", "n_id"}},
    {"special_area_wave_setting", "n_enemy_?", {"daily_dungeon_monster_setting", "n_id"}},
    {"daily_dungeon_monster_setting", "n_monster_id", {"monster_table", "n_id"}},
    {"daily_dungeon_monster_setting", "n_attack_id", {"enemy_attack_setting", "n_id"}},
    {"daily_dungeon_monster_setting", "n_skill_id", {"enemy_skill_main", "n_ID"}},
    {"daily_dungeon_reward_drop_material", "n_id", {"daily_dungeon_stage", "n_id"}},
    {"event_dungeon_area", "n_sp_char_id_?", {"character_table", "n_id"}},
    {"event_dungeon_setting", "n_dungeon_id", {"event_dungeon_quest", "n_id"}},
    {"event_dungeon_setting", "n_enemy_?", {"event_dungeon_monster_setting", "n_id"}},
    {"event_dungeon_monster_setting", "n_monster_id", {"monster_table", "n_id"}},
    {"event_dungeon_monster_setting", "n_attack_id", {"enemy_attack_setting", "n_id"}},
    {"event_dungeon_monster_setting", "n_skill_id", {"enemy_skill_main", "n_ID"}},
    {"edungeon_reward_drop_material", "n_id", {"event_dungeon_quest", "n_id"}},
    {"building_upgrade", "n_type", {"building_type", "n_id"}},
    {"building_upgrade", "n_id", {"building_spec", "n_id"}},
    {"building_spec", "n_id", {"building_upgrade", "n_id"}},
    {"building_walker", "s_next_id", {"building_walker", "n_id"}},
    {"building_factory_setting", "n_id", {"item_setting", "n_id"}},
    {"building_factory_setting", "n_material?", {"material", "n_id"}},
    {"building_forge_setting", "n_material?", {"material", "n_id"}},
    {"building_camp_setting", "n_material?", {"material", "n_id"}},
    {"achievement_ex", "n_id", {"achievement_loot", "n_id"}},
    {"achievement_ex", "n_precondiction", {"achievement_ex", "n_id"}},
    {"gacha_config", "n_token_id", {"general", "n_id"}},
    {"gacha_config", "s_popup_character", {"character_table", "n_id"}},
    {"tutorial_drop", "n_chara_id", {"character_table", "n_id"}},
    {"tutorial_drop.values", "n_training_chara", {"character_table", "n_id"}},
    {"D_LoginBonus", "n_item_group_id", {"D_LoginBonus_item", "n_item_group_id"}},
    {"E_LoginBonus", "n_item_group_id", {"E_LoginBonus_item", "n_item_group_id"}},
    {"gift_pack_item", "n_pack_id", {"gift_pack_list", "n_pack_id"}},
    {"gift_pack_list", "n_pack_id", {"gift_pack_item", "n_pack_id"}},
    {"gems_shop_new", "n_pack_id", {"gift_pack_list", "n_pack_id"}},
    {"gems_shop_new", "n_pack_id_first_purchase", {"gift_pack_list", "n_pack_id"}},
    {"condition_shop", "n_pack_id", {"gift_pack_list", "n_pack_id"}},
    {"growth_fund", "n_area", {"normal_area", "n_id"}},
    {"avatar_shop", "n_avatar_id", {"avatar", "n_avatar_id"}},
    {"border_shop", "n_id", {"border", "n_id"}},
    {"border_shop", "n_border_id", {"border", "n_id"}},
    {"pin_emoji_shop", "n_id", {"pin", "n_id"}},
    {"pin_emoji_shop", "n_pin_id", {"pin", "n_id"}},
};

// Kinds of things, by the numbers of another column, and the table of each that has one.
struct Kind {
    // The number as it stands in the table. 0 and -1 needn't be listed, since CheckKinds passes
    // them over.
    int kind;
    // Empty for a kind that is allowed but has no ids to look up. A kind that isn't listed at all
    // is a mistake.
    Target target;
};
using Kinds = std::vector<Kind>;
// What can be given. Resources, gems, experience, refills and room for more have no tables.
const Kinds Things = [] {
    // For these a row must give an id that stands in the table, too. Kinds may share a table, as
    // 31, 40 and 41 do.
    Kinds kinds{{5, {"character_table", "n_id"}}, {6, {"equipment_table", "n_id"}},
                {7, {"material", "n_id"}},        {8, {"general", "n_id"}},
                {9, {"item_setting", "n_id"}},    {31, {"avatar", "n_avatar_id"}},
                {32, {"border", "n_id"}},         {33, {"pin", "n_id"}},
                {40, {"avatar", "n_avatar_id"}},  {41, {"avatar", "n_avatar_id"}}};
    // Without an entry, CheckKinds would refuse each row that gives such a thing. With an empty
    // target, it accepts the kind and doesn't look at the id.
    for (const int kind : {1, 2, 3, 4, 10, 11, 12, 20, 21, 22, 23, 24, 25, 26, 27, 28, 29, 30, 36, 37})
        kinds.push_back({kind, {}});
    return kinds;
}();
// None has a table, so only the number itself is checked. That is why KindLinks can name the same
// column as both kind and id for these.
const Kinds Resources{{1, {}}, {2, {}}, {3, {}}, {4, {}}};
// 3 isn't among them, so a skill with a part of that kind is refused.
const Kinds Parts{
    {1, {"skill_damage_heal", "n_id"}}, {2, {"skill_board", "n_id"}}, {4, {"skill_buff", "n_id"}}};
// The kind picks the table: category 2 with the id 15 needs a row 15 in building_factory_setting.
const Kinds Research{{1, {"building_camp_setting", "n_id"}},
                     {2, {"building_factory_setting", "n_id"}},
                     {3, {"building_forge_setting", "n_id"}},
                     {4, {"building_base_setting", "n_id"}}};
const Kinds Subjects{
    {1, {"character_table", "n_id"}}, {2, {"monster_table", "n_id"}}, {3, {"titan_quest", "n_id"}}};

const struct {
    // Both are patterns, and their columns are paired by position: the first that fits `kinds`
    // belongs to the first that fits `ids`. The header must therefore have both in the same order.
    const char *table, *kinds, *ids;
    const Kinds& targets;
} KindLinks[] = {
    {"user_level", "n_item_type", "n_item_id", Things},
    {"daily_dungeon_stage", "n_item_type_?", "n_item_id_?", Things},
    {"event_dungeon_quest", "n_item_type_?", "n_item_id_?", Things},
    {"event_dungeon_reward", "n_item_type", "n_item_id", Things},
    {"daily_mission_bouns", "n_item_type_?", "n_item_id_?", Things},
    {"7_days_mission", "n_item_type", "n_item_id", Things},
    {"7_days_mission.values", "n_last_reward_type", "n_last_reward_id", Things},
    {"D_LoginBonus_item", "n_item?_type", "n_item?_id", Things},
    {"E_LoginBonus_item", "n_item?_type", "n_item?_id", Things},
    {"gift_pack_item", "n_item_type", "n_item_id", Things},
    {"vip_pass", "n_type_?", "n_id_?", Things},
    {"growth_fund", "n_item_type", "n_item_id", Things},
    {"battle_items_shop", "n_obj_type", "n_obj_id", Things},
    {"resources_shop", "n_obj_type", "n_obj_id", Things},
    {"avatar", "n_type", "n_chara_id", Subjects},
    {"character_skill_main", "n_skill_type?", "n_skill_id?", Parts},
    {"enemy_skill_main", "n_skill_type?", "n_skill_id?", Parts},
    {"building_academy_setting", "n_category", "n_connexion", Research},
    {"building_academy_setting", "n_resource?", "n_resource?", Resources},
    {"building_camp_setting", "n_resource?", "n_resource?", Resources},
    {"building_factory_setting", "n_resource?", "n_resource?", Resources},
    {"building_forge_setting", "n_resource?", "n_resource?", Resources},
    {"building_upgrade", "n_material", "n_material", Resources},
    {"building_upgrade", "n_sp_material", "n_sp_material", Resources},
    {"building_spec", "n_storage_material1", "n_storage_material1", Resources},
};

// The lowest allowed prices: for 0 the goods would be given away. The columns must exist, since the game
// reads a missing one as 0.
constexpr struct {
    // CheckAmounts refuses prices below 0 as well, but only in columns that it finds. An entry
    // here also demands that the column is there, which is what the one with a least value of 0
    // adds.
    const char *table, *column;
    int least;
} Prices[] = {
    {"battle_items_shop", "n_price", 1}, {"avatar_shop", "n_gem", 1},           {"border_shop", "n_gem", 1},
    {"pin_emoji_shop", "n_gem", 1},      {"normal_area_quest", "n_stamina", 0},
};

// Parts of the names of columns, in any table, that tell how much is given or paid.
constexpr std::string_view Amounts[] = {"_num",   "_quantity",   "_amount",  "_item1_value", "_item2_value",
                                        "_total", "_drop_count", "_score",   "_gem",         "_exp",
                                        "_rice",  "_iron",       "_recruit", "_elixir",      "_stamina",
                                        "_point", "_price",      "_cost",    "_effect_param"};
// Columns whose names have such parts, too, but in which a number below 0 means none: a draw that isn't sold
// for gems, and conditions.
constexpr std::string_view NoAmounts[] = {"n_gem?", "n_mode_change_num", "n_star_condition_num?"};

// Quests, and the tables that tell who fights in each of their waves.
constexpr struct {
    // `quests` has the n_id and n_wave of each quest. `quest` is the column of `waves` that holds
    // this n_id.
    const char *quests, *waves, *quest;
} Waves[] = {
    {"normal_area_quest", "normal_area_wave_setting", "n_quest_id"},
    {"daily_dungeon_stage", "special_area_wave_setting", "n_dungeon_id"},
    {"event_dungeon_quest", "event_dungeon_setting", "n_dungeon_id"},
};

// Prizes by name: n_chara_12 is character 12.
const struct {
    // What follows this beginning in a cell is the id to look up in `target`.
    std::string_view name;
    Target target;
} Prizes[] = {{"n_b_", {"item_setting", "n_id"}},
              {"n_g_", {"general", "n_id"}},
              {"n_chara_", {"character_table", "n_id"}},
              {"n_border_", {"border", "n_id"}},
              {"n_pin_", {"pin", "n_id"}}};

// Columns that hold the ids of texts, whatever table they stand in.
constexpr std::string_view TextColumns[] = {"s_name",
                                            "s_name_id",
                                            "s_name_text_id",
                                            "s_name_reading_id",
                                            "s_subname",
                                            "s_desc_id",
                                            "s_description",
                                            "s_description_text_id",
                                            "s_info",
                                            "s_info_after",
                                            "s_area_info",
                                            "s_info_text_id",
                                            "s_get_info_text_id",
                                            "s_skill_name",
                                            "s_skill_info",
                                            "s_buff_name",
                                            "s_text",
                                            "s_error_text",
                                            "s_title",
                                            "s_title_text",
                                            "s_pack_name",
                                            "s_title_text_id",
                                            "s_obj_name",
                                            "s_obj_info",
                                            "s_botton_text"};

// The columns of these tables are named after materials: four letters, and then the material's id.
constexpr const char* DropTables[] = {"reward_drop_material", "daily_dungeon_reward_drop_material",
                                      "edungeon_reward_drop_material"};

// Tables whose columns the game doesn't read by name.
constexpr std::string_view ReadOtherwise[] = {"reward_drop_material", "daily_dungeon_reward_drop_material",
                                              "edungeon_reward_drop_material", "tutorial_drop"};

// Compares the whole name, and both must be equally long, so each ? is exactly one digit: n_buff_?
// fits n_buff_3, but neither n_buff_10 nor n_buff_x.
bool Matches(std::string_view name, std::string_view pattern) {
    return std::equal(name.begin(), name.end(), pattern.begin(), pattern.end(),
                      [](char c, char p) { return p == '?' ? c >= '0' && c <= '9' : c == p; });
}

// Gives the positions in the order of the header, and at least one. Callers thus needn't fear that
// a renamed column silently turns a check off.
std::vector<size_t> ColumnsLike(const Csv& table, std::string_view pattern) {
    std::vector<size_t> columns;
    for (size_t i = 0; i < table.Header().size(); ++i)
        if (Matches(table.Header()[i], pattern)) columns.push_back(i);
    if (columns.empty()) table.Column(pattern);  // throws: there is no such column
    return columns;
}

// Looks at the form alone and only chooses the message of CheckDates: 2026/02/30 is written as a
// date though there is no such day, and 2026/2/3 isn't.
bool IsWrittenAsDate(std::string_view text) {
    return text.size() == 10 && text[4] == '/' && text[7] == '/' &&
           std::ranges::all_of(text, [](char c) { return c == '/' || (c >= '0' && c <= '9'); });
}

// Runs the rules on one set of tables. It keeps references to the tables and texts, which must
// outlive it and stay unchanged while it works, since the ids it has collected aren't read again.
class Checks {
public:
    Checks(const std::map<std::string, Csv>& tables, const Texts& texts) : tables_(tables), texts_(texts) {}

    void All() {
        // A listed table that doesn't exist is passed over, here and in the checks below. As the
        // target of a link, though, it has no ids, so each id that should be in it is reported.
        for (const auto& link : Links)
            if (const Csv* table = Find(link.table))
                for (const size_t column : ColumnsLike(*table, link.columns))
                    for (const Csv::Record& row : table->Records())
                        CheckLink(*table, row, column, link.target);
        for (const auto& link : KindLinks)
            if (const Csv* table = Find(link.table)) CheckKinds(*table, link.kinds, link.ids, link.targets);
        for (const auto& price : Prices)
            if (const Csv* table = Find(price.table))
                CheckLeast(*table, table->Column(price.column), price.least);
        // These three go by the names of columns alone, so a new table is checked without being
        // added to a list.
        for (const auto& [name, table] : tables_) {
            CheckTexts(table);
            CheckDates(table);
            CheckAmounts(table);
        }
        for (const char* drops : DropTables)
            if (const Csv* table = Find(drops)) CheckDrops(*table);
        // The number is how many ids a stage takes up. 0 means that there are no stages and the
        // levels simply count up from 1; with 100, the levels 101, 102 and so on form one stage,
        // and 201 begins another.
        if (const Csv* table = Find("user_level")) CheckLevels(*table, 0, "n_necessary_exp");
        if (const Csv* table = Find("level_up_setting")) CheckLevels(*table, 100, "n_required_exp");
        if (const Csv* table = Find("equipment_level_up_setting"))
            CheckLevels(*table, 1000, "n_required_exp");
        if (const Csv* table = Find("chara_rarity")) CheckAscensions(*table);
        if (const Csv* table = Find("normal_area_quest")) CheckQuests(*table);
        for (const auto& fights : Waves)
            if (const Csv* table = Find(fights.quests)) CheckWaves(*table, fights.waves, fights.quest);
        if (const Csv* table = Find("achievement_loot")) CheckPrizes(*table);
        if (const Csv* table = Find("general")) CheckItems(*table);
        if (const Csv* table = Find("item_setting")) CheckBattleItems(*table);
        for (const char* name : {"card_exp_setting", "equipment_exp_setting"})
            if (const Csv* table = Find(name)) CheckRarities(*table);
    }

private:
    // Never returns, so code after a test that fails needs no branch for it: CheckKinds goes on to
    // use the kind that it has just looked for.
    [[noreturn]] static void Fail(const Csv& table, const Csv::Record& row, const std::string& what) {
        throw Mistake(table.File(), row.row, what);
    }

    const Csv* Find(const std::string& name) const {
        const auto found = tables_.find(name);
        return found == tables_.end() ? nullptr : &found->second;
    }

    // The first question about a column reads all its ids; later ones only search the set. Ids are
    // compared as text, so "07" doesn't name the row 7.
    bool Has(const Target& target, std::string_view id) {
        auto [known, isNew] = ids_.try_emplace(std::string(target.table) + "." + target.column);
        // When the table is missing, the set stays empty and is kept so: nothing is found in it.
        if (isNew)
            if (const Csv* table = Find(target.table)) {
                const size_t column = table->Column(target.column);
                for (const Csv::Record& row : table->Records()) known->second.insert(row.cells[column]);
            }
        return known->second.contains(id);
    }

    // Some cells name several, with commas between them. Empty ones, 0 and -1 name nothing.
    void CheckLink(const Csv& table, const Csv::Record& row, size_t column, const Target& target) {
        // "12, 0,15" looks up 12 and 15. Trimming matters because ids are compared as text, and "
        // 15" would not be found.
        for (std::string_view id : game::StringExtension::Split(row.cells[column], ',')) {
            id = engine::Trimmed(id);
            if (!id.empty() && id != "0" && id != "-1" && !Has(target, id))
                Fail(table, row, fmt::format("{} {} isn't in {}", table.Header()[column], id, target.table));
        }
    }

    // Kinds are counted from 1 on; 0 and -1 stand for nothing.
    void CheckKinds(const Csv& table, const char* kinds, const char* ids, const Kinds& targets) {
        // Should one pattern fit more columns than the other, those left over have no partner and
        // aren't checked.
        const std::vector<size_t> kindColumns = ColumnsLike(table, kinds),
                                  idColumns = ColumnsLike(table, ids);
        for (const Csv::Record& row : table.Records())
            for (size_t i = 0; i < std::min(kindColumns.size(), idColumns.size()); ++i) {
                const int number = Number(row.cells[kindColumns[i]]);
                if (number == 0 || number == -1) continue;
                const auto kind = std::ranges::find(targets, number, &Kind::kind);
                // An unknown number is refused rather than ignored, so a new kind must first be
                // added to the list that belongs to this link.
                if (kind == targets.end())
                    Fail(table, row,
                         table.Header()[kindColumns[i]] + " " + std::to_string(number) +
                             " is no kind that the game knows");
                // Kinds without a table end here, before Has could be asked with a null name.
                if (!kind->target.table) continue;
                // CheckLink takes an empty cell, 0 and -1 for nothing and would let them pass, but
                // a kind with a table needs a real id. Kind 7 with the id 0 is therefore reported
                // as missing, and with 12 it needs a material 12.
                if (Number(row.cells[idColumns[i]]) < 1)
                    Fail(table, row, table.Header()[idColumns[i]] + " is missing");
                CheckLink(table, row, idColumns[i], kind->target);
            }
    }

    void CheckTexts(const Csv& table) const {
        for (size_t i = 0; i < table.Header().size(); ++i) {
            // The names must be the same to the letter. A column of texts under a new name is
            // checked only once it stands in TextColumns.
            if (std::find(std::begin(TextColumns), std::end(TextColumns), table.Header()[i]) ==
                std::end(TextColumns))
                continue;
            // An empty cell means that there is no text, which is allowed.
            for (const Csv::Record& row : table.Records())
                if (!row.cells[i].empty() && !texts_.Has(row.cells[i]))
                    Fail(table, row, "there is no text " + row.cells[i]);
        }
    }

    static void CheckLeast(const Csv& table, size_t column, int least) {
        for (const Csv::Record& row : table.Records())
            if (Number(row.cells[column]) < least)
                Fail(table, row, table.Header()[column] + " must be " + std::to_string(least) + " at least");
    }

    static void CheckAmounts(const Csv& table) {
        for (size_t i = 0; i < table.Header().size(); ++i) {
            const std::string_view column = table.Header()[i];
            // A part counts wherever it stands in the name, so n_number is checked because of its
            // "_num". Exceptions must fit the whole name: "n_gem?" frees n_gem1, but not n_gem.
            if (std::ranges::any_of(Amounts, [&](auto part) { return column.find(part) != column.npos; }) &&
                std::ranges::none_of(NoAmounts, [&](auto name) { return Matches(column, name); }))
                CheckLeast(table, i, 0);
        }
    }

    // Spreadsheets often change the way in which dates are written.
    static void CheckDates(const Csv& table) {
        for (size_t i = 0; i < table.Header().size(); ++i) {
            const std::string& column = table.Header()[i];
            // Only these two endings mark a date, so a column of dates with another name isn't
            // checked.
            if (!column.ends_with("_start_date") && !column.ends_with("_end_date")) continue;
            for (const Csv::Record& row : table.Records()) {
                const std::string& date = row.cells[i];
                // An empty cell stands for no date and is allowed.
                if (date.empty() || game::DateTime::Parse(date, "yyyy/MM/dd")) continue;
                // Tells two errors apart: 2026/02/30 has the right form but is no day, while
                // 31.01.2026 has the wrong form.
                Fail(table, row,
                     column + (IsWrittenAsDate(date) ? ": there is no day " + date + " (year/month/day)"
                                                     : " must be written 2026/01/31"));
            }
        }
    }

    void CheckDrops(const Csv& table) {
        // The first column is left out, as it isn't named after a material.
        for (size_t i = 1; i < table.Header().size(); ++i) {
            const std::string& column = table.Header()[i];
            // For a column "item12" this looks up the material 12. A name needs five letters at
            // least, or there would be no id after the first four. The error is in the header, so
            // it is reported without a row of the records.
            if (column.size() < 5 || !Has({"material", "n_id"}, column.substr(4)))
                throw Mistake(table.File(), 0, "the column " + column + " ends with no material");
        }
    }

    // The ids of a stage are its number times `stage`, plus the level. Each stage begins with level 1, has no
    // gap, and ends with the one row that costs nothing. All levels below take experience; n_accumulate_exp
    // is what those before a level take together.
    static void CheckLevels(const Csv& table, int stage, const char* experience) {
        const size_t id = table.Column("n_id");
        // Not every table has all of these columns. Where one is missing, the rule that needs it
        // is left out.
        const auto cost = table.FindColumn("n_cost"), taken = table.FindColumn(experience),
                   sums = table.FindColumn("n_accumulate_exp");
        // `isOpen` is true while the stage goes on, that is, when the last row cost something.
        // `sum` runs through the whole table and doesn't start again with a new stage.
        bool isOpen = false;
        int last = 0, sum = 0;
        for (const Csv::Record& row : table.Records()) {
            const int number = Number(row.cells[id]);
            // With stages of 100, 120 may follow 119. If 120 costs nothing, its stage is over, and
            // the next row must be the first level of a later one, such as 201; 121 would be
            // refused. Rows must therefore be sorted by id.
            const bool isNext = isOpen      ? number == last + 1
                                : stage > 0 ? number % stage == 1 && number > last
                                            : number == 1;
            if (!isNext)
                Fail(table, row, "level " + row.cells[id] + " doesn't follow " + std::to_string(last));
            // Compared before this row's own experience is added: levels that take 100 and 150
            // need the sums 0 and 100, and the one after them 250.
            if (sums && Number(row.cells[*sums]) != sum)
                Fail(table, row,
                     fmt::format("level {}: n_accumulate_exp is {}, but the levels before it take {}", number,
                                 row.cells[*sums], sum));
            last = number;
            // In a table without costs, no stage ever closes, so all its levels must follow one
            // another.
            isOpen = !cost || Number(row.cells[*cost]) > 0;
            if (!taken) continue;
            sum += Number(row.cells[*taken]);
            // The end of a stage may take nothing, as there is no level above it in the stage. The
            // last row is recognized by its address, because without costs nothing else marks it
            // as the end; the loop must therefore go by reference.
            if (isOpen && &row != &table.Records().back() && Number(row.cells[*taken]) < 1)
                Fail(table, row, fmt::format("level {}: {} must be 1 at least", number, experience));
        }
        // When there are no rows, `isOpen` is still false, so back() isn't asked of an empty list.
        if (cost && isOpen) Fail(table, table.Records().back(), "the highest level must cost nothing");
    }

    // Each stage of a rarity ends at the level that the rarity allows, and there every attribute can ascend.
    void CheckAscensions(const Csv& table) {
        // The pairs of an attribute and the level that it can ascend from. If the table is
        // missing, the set is empty, and the first rarity that needs an ascension is reported.
        std::set<std::pair<int, int>> ascensions;
        if (const Csv* rows = Find("rank_up_setting"))
            for (const Csv::Record& row : rows->Records())
                ascensions.emplace(Number(row.cells[rows->Column("n_attribute")]),
                                   Number(row.cells[rows->Column("n_level_id")]));
        // The rows that cost nothing, which CheckLevels has already found to be the ends of the
        // stages.
        std::set<int> tops;
        if (const Csv* rows = Find("level_up_setting"))
            for (const Csv::Record& row : rows->Records())
                if (Number(row.cells[rows->Column("n_cost")]) < 1)
                    tops.insert(Number(row.cells[rows->Column("n_id")]));

        for (const Csv::Record& row : table.Records()) {
            const auto cell = [&](const char* column) { return Number(row.cells[table.Column(column)]); };
            // The grades from the first to the highest are the ascensions, so there is one stage
            // more than that.
            const int first = cell("n_first_max_level"), stages = cell("n_max_grade") - cell("n_first_grade");
            // The levels between the first limit and the last are spread evenly over the
            // ascensions. Without any, the division is avoided.
            const int step = stages > 0 ? (cell("n_max_level") - first) / stages : 0;
            for (int stage = 0; stage <= stages; ++stage) {
                // Rarity 3 with limits from 20 to 60 and four ascensions has steps of 10, so its
                // stages must end at 3020, 3130, 3240, 3350 and 3460.
                const int top = cell("n_id") * 1000 + stage * 100 + first + stage * step;
                if (!tops.contains(top))
                    Fail(table, row, "level_up_setting has no highest level " + std::to_string(top));
                // The last stage needs no ascension, since none follows it.
                for (int attribute = 1; attribute <= 5 && stage < stages; ++attribute)
                    if (!ascensions.contains({attribute, top}))
                        Fail(table, row,
                             "rank_up_setting has no ascension of attribute " + std::to_string(attribute) +
                                 " from level " + std::to_string(top));
            }
        }
    }

    void CheckQuests(const Csv& table) {
        constexpr int MostInArea = 21;  // their stars fill 64 bits
        for (const Csv::Record& row : table.Records()) {
            const int id = Number(row.cells[table.Column("n_id")]);
            // Quest 1205 is the fifth of area 12: 1205 / 100 is 12 and the rest is 5. A rest of 0
            // or above 21 is refused, even if the area is right.
            if (id / 100 != Number(row.cells[table.Column("n_area_id")]) || id % 100 < 1 ||
                id % 100 > MostInArea)
                Fail(table, row, "quest " + std::to_string(id) + " must be its area's number and 01 to 21");
            // The story goes from each quest to the next number, and else to the next area.
            if (id / 100 <= 2 * game::Constants::LAST_NORMAL && id % 100 > 1 &&
                !Has({"normal_area_quest", "n_id"}, std::to_string(id - 1)))
                Fail(table, row,
                     fmt::format("quest {} is never reached, as there is no quest {}", id, id - 1));
        }
    }

    // The client shows n_wave, but a battle has as many waves as there are rows for it.
    void CheckWaves(const Csv& table, const char* waves, const char* quest) {
        // Counts the rows for each quest. Rows that name an unknown quest aren't noticed here, but
        // by the entries for the same columns in Links.
        std::map<int, int> counts;
        if (const Csv* rows = Find(waves)) {
            const size_t quests = rows->Column(quest);
            const std::vector<size_t> enemies = ColumnsLike(*rows, "n_enemy_?");
            for (const Csv::Record& row : rows->Records()) {
                // One enemy in any of the places is enough. Whether it exists is again left to
                // Links.
                if (std::ranges::none_of(enemies, [&](size_t enemy) { return Number(row.cells[enemy]) > 0; }))
                    Fail(*rows, row, "a wave needs an enemy");
                ++counts[Number(row.cells[quests])];
            }
        }
        for (const Csv::Record& row : table.Records()) {
            // An n_wave of 0 or less still asks for one row, since a battle has one wave at least.
            const int id = Number(row.cells[table.Column("n_id")]),
                      wanted = std::max(Number(row.cells[table.Column("n_wave")]), 1);
            // Too many rows are as wrong as too few. A quest without rows gets a count of 0 from
            // the map, so it is reported, too.
            if (counts[id] != wanted)
                Fail(table, row,
                     fmt::format("quest {} needs {} rows in {}.csv, one for each wave, and has {}", id,
                                 wanted, waves, counts[id]));
        }
    }

    void CheckPrizes(const Csv& table) {
        for (const size_t column : ColumnsLike(table, "s_id_?"))
            for (const Csv::Record& row : table.Records()) {
                const std::string& cell = row.cells[column];
                if (cell.empty() || cell == "-1") continue;
                // True when the cell begins like this prize and the rest is an id in its table. A
                // known beginning isn't enough: n_pin_99 fails if there is no pin 99.
                const auto names = [&](const auto& prize) {
                    return cell.starts_with(prize.name) && Has(prize.target, cell.substr(prize.name.size()));
                };
                if (!std::ranges::any_of(Prizes, names))
                    Fail(table, row, table.Header()[column] + " " + cell + " names nothing that there is");
            }
    }

    // Items that work at once refill one of three kinds of stamina; the game knows no other effects.
    static void CheckItems(const Csv& table) {
        for (const Csv::Record& row : table.Records()) {
            const int effect = Number(row.cells[table.Column("n_effect_type")]);
            // For items of any other n_type, the effect isn't looked at.
            if (Number(row.cells[table.Column("n_type")]) == 1 && (effect < 1 || effect > 3))
                Fail(table, row, "an item that works at once has an n_effect_type from 1 to 3");
        }
    }

    // The bag has a tab for each of the two kinds.
    static void CheckBattleItems(const Csv& table) {
        for (const Csv::Record& row : table.Records()) {
            const int kind = Number(row.cells[table.Column("n_type")]);
            // Any other number, also 0, would put the item into neither tab.
            if (kind != 1 && kind != 2) Fail(table, row, "an item for battle has the n_type 1 or 2");
        }
    }

    // Rows are looked up by id and by rarity, so both must be the same. Only the trainers' rows, at the end,
    // differ.
    static void CheckRarities(const Csv& table) {
        // The column may be missing; then every row must follow the rule.
        const auto trainer = table.FindColumn("n_trainer");
        for (const Csv::Record& row : table.Records()) {
            if (trainer && Number(row.cells[*trainer]) == 1) continue;
            // Compared as text, so the two cells must be written alike, too.
            if (row.cells[table.Column("n_id")] != row.cells[table.Column("n_rarity")])
                Fail(table, row, "the id must be the rarity");
        }
    }

    const std::map<std::string, Csv>& tables_;
    const Texts& texts_;
    // Filled by Has, with a key such as "material.n_id". std::less<> lets it search with a
    // string_view without making a string each time.
    std::map<std::string, std::set<std::string, std::less<>>> ids_;
};

}  // namespace

// The object lives only for this call, so ids collected from one set of tables can't be mistaken
// for those of another.
void CheckTables(const std::map<std::string, Csv>& tables, const Texts& texts) {
    Checks(tables, texts).All();
}

// Finds names that the sources have but the game never uses, such as misspelled ones. It relies on
// the marks that reading leaves in the game's data, so it can judge only what ReadByGame really
// asks for.
void CheckColumns(const std::map<std::string, Csv>& tables, const MasterFiles& files) {
    const game::MasterData& game = files.ReadByGame();
    for (const auto& [name, source] : tables) {
        const game::MasterTable* table = game.GetTable(name);
        // Sources that the game's data has no table for are passed over.
        if (!table) continue;
        // Single named values come from a source of their own, which is called like the table with
        // .values added, so a mistake is reported for that file.
        for (size_t i = 0; i < table->AllAttributes().size(); ++i)
            if (!table->IsAttributeRead(i))
                throw Mistake(tables.at(name + ".values").File(), 0,
                              "the game doesn't ask for the name " + table->AllAttributes()[i].first);
        // Without rows there is nothing for the game to read columns from, so unread ones prove
        // nothing. The tables in ReadOtherwise would be reported wrongly for the same reason: no
        // column of theirs is asked for by name.
        if (table->RecordCount() == 0 || std::ranges::count(ReadOtherwise, name) > 0) continue;
        // The column with index 0 is exempt, whether it is marked as read or not.
        for (const game::MasterColumn& column : table->ColumnList().AllColumns())
            if (column.Index > 0 && !column.IsRead)
                throw Mistake(source.File(), 0, "the game doesn't ask for the column " + column.Name);
    }
}

}  // namespace content
