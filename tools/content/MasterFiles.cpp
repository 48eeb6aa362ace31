/*
 * Turns texts and languages into master tables and writes the tables by file. AddTexts puts the
 * default texts and the languages into `builtIn`, which goes to the resources, and sorts the
 * others into downloadable files. Write saves those with a version file, while ReadByGame loads
 * the same saved form, built-in tables included, through the game's own manager.
 */
#include "tools/content/MasterFiles.h"

#include <algorithm>

#include "data/masterdata/MstDataManager.h"
#include "tools/content/VersionFile.h"

namespace content {
namespace {

using game::MasterTable;

std::unique_ptr<MasterTable> MakeTextTable(std::string name, const std::vector<std::string>& columns) {
    auto table = std::make_unique<MasterTable>(std::move(name));
    for (const std::string& column : columns) table->ColumnList().AddColumn(column, game::MasterType::String);
    return table;
}

// Cells belong to columns by position, so there must be no more cells than columns, in the same
// order.
void AddRow(MasterTable& table, const std::vector<std::string>& cells) {
    game::MasterRecord record = table.CreateRecord();
    for (size_t i = 0; i < cells.size(); ++i)
        record.SetData(table.ColumnList().AllColumns()[i].Name, std::string_view(cells[i]));
    table.AddRecord(record);
}

std::unique_ptr<MasterTable> ToTable(const std::string& name, const TextTable& texts,
                                     const std::vector<Language>& languages) {
    std::vector<std::string> columns{"s_text_id"};
    for (const Language& language : languages) columns.push_back("s_" + language.column);
    auto table = MakeTextTable(name, columns);
    for (const TextTable::Text& text : texts.texts) {
        std::vector<std::string> cells{text.id};
        // The texts of a row must stand in the order of `languages`, from which the columns were
        // made.
        cells.insert(cells.end(), text.texts.begin(), text.texts.end());
        AddRow(*table, cells);
    }
    return table;
}

std::unique_ptr<MasterTable> ToTable(const std::vector<Language>& languages) {
    std::vector<std::string> columns{"s_id", "s_name", "s_locale", "s_rendl_lang", "s_column"};
    // The first language names the further columns, so the others need the same ones in the same
    // order.
    if (!languages.empty())
        for (const auto& [column, cell] : languages.front().others) columns.push_back("s_" + column);
    auto table = MakeTextTable("language", columns);
    for (const Language& language : languages) {
        // The last cell names the language's column in the text tables: "en" gives "s_en" both
        // here and there. Change the prefix in both places.
        std::vector<std::string> cells{std::to_string(language.id), language.name, language.locale,
                                       language.story, "s_" + language.column};
        for (const auto& [column, cell] : language.others) cells.push_back(cell);
        AddRow(*table, cells);
    }
    return table;
}

}  // namespace

void MasterFiles::Write(OutputFolder& server) const {
    VersionFile versions;
    for (const auto& [name, tables] : files_) {
        const std::string file = name + ".bytes", bytes = tables.Save();
        // The version file gets the very bytes that are written, so both come from a single Save.
        server.Write("Production/MasterData/" + file, bytes);
        versions.Add(file, bytes);
    }
    server.Write("Production/MasterData/MasterDataVersion.txt", versions.Text());
}

game::MasterData& MasterFiles::ReadByGame() const {
    // This is the manager's own data and no copy, so a later call resets what an earlier one
    // returned.
    game::MasterData& data = game::MstDataManager::Data();
    data.Reset();
    data.LoadDataFromDataArray(builtIn.Save());
    for (const auto& [name, tables] : files_) data.LoadDataFromDataArray(tables.Save());
    // Setup runs once all files are loaded, built-in tables first.
    game::MstDataManager::Setup();
    return data;
}

void AddTexts(const Texts& texts, BuildContext& context, MasterFiles& files) {
    for (const TextTable& table : texts.Tables()) {
        if (table.name == "default") {
            files.builtIn.AddTable(ToTable(texts.Languages()));
            files.builtIn.AddTable(ToTable("default_text", table, texts.Languages()));
            // Saved after both tables are added, as the file holds what `builtIn` has at this
            // moment.
            context.resources.Write("master_text_default_data.bytes", files.builtIn.Save());
        } else {
            std::string name = "text_" + table.name;
            // "ui/shop" becomes the table "text_ui_shop" in the UI file, "shop" becomes
            // "text_shop" in the other. The choice of file looks at the name that still has its
            // slash.
            std::replace(name.begin(), name.end(), '/', '_');
            files.Add(table.name.starts_with("ui/") ? "master_new_text_ui_data" : "master_text_data",
                      ToTable(name, table, texts.Languages()));
        }
    }
}

}  // namespace content
