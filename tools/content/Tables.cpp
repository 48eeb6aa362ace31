/*
 * Turns the CSV files of a folder into typed master tables. AddTables reads each table's file and
 * expands its repeats, ReadTable builds the table from it, and ReadValues adds the single values
 * of a neighbouring file, if there is one. The finished table moves into MasterFiles, while the
 * rows it came from stay in the returned map. Whatever doesn't fit is thrown as a Mistake with its
 * file and row, so the first one ends the run.
 */
#include "tools/content/Tables.h"

#include "engine/base/FromText.h"
#include "tools/content/Mistake.h"
#include "tools/content/Repeat.h"
#include "tools/content/Sources.h"

namespace content {
namespace {

using game::MasterTable;
using game::MasterType;
using game::MasterValue;

constexpr std::string_view ValuesFile = ".values";

MasterType TypeOf(std::string_view name) {
    if (name.starts_with("n_")) return MasterType::Int32;
    if (name.starts_with("l_")) return MasterType::Int64;
    if (name.starts_with("f_")) return MasterType::Float;
    if (name.starts_with("s_")) return MasterType::String;
    return MasterType::None;
}

template <class Number>
MasterValue ReadNumber(const std::string& cell) {
    Number number{};
    // An empty cell isn't parsed, so the 0 from the line above stands.
    return cell.empty() || engine::FromText(cell, number) ? MasterValue(number) : MasterValue();
}

// None when the cell doesn't fit the type.
MasterValue ReadValue(MasterType type, const std::string& cell) {
    switch (type) {
        case MasterType::Int32:
            return ReadNumber<int32_t>(cell);
        case MasterType::Int64:
            return ReadNumber<int64_t>(cell);
        case MasterType::Float:
            return ReadNumber<float>(cell);
        case MasterType::String:
            return std::string_view(cell);
        case MasterType::None:
            break;
    }
    return {};
}

// Turns rows into columns: the rows n_min,1 and n_max,5 become the header n_min,n_max with the one
// record 1,5. That record belongs to no single row of the file, hence its row 0.
Csv AsRow(const Csv& values) {
    std::vector<std::string> header, cells;
    for (const Csv::Record& record : values.Records()) {
        header.push_back(record.cells[values.Column("name")]);
        cells.push_back(record.cells[values.Column("value")]);
    }
    return Csv(values.File(), std::move(header), {{0, std::move(cells)}});
}

}  // namespace

std::unique_ptr<MasterTable> ReadTable(const Csv& source) {
    auto table = std::make_unique<MasterTable>(source.File().stem().string());
    const std::vector<std::string>& columns = source.Header();
    for (const std::string& column : columns)
        if (!table->ColumnList().AddColumn(column, TypeOf(column)))
            throw Mistake(source.File(), 0,
                          "the column " + column +
                              " is there already, or can't be an id, or begins with none of "
                              "n_ l_ f_ s_");
    for (const auto& [row, cells] : source.Records()) {
        game::MasterRecord record = table->CreateRecord();
        for (size_t i = 0; i < cells.size(); ++i)
            if (!record.SetData(columns[i], ReadValue(TypeOf(columns[i]), cells[i])))
                throw Mistake(source.File(), row, columns[i] + " is no number");
        if (!table->AddRecord(record))
            throw Mistake(source.File(), row, "the id " + cells[0] + " is empty or there already");
    }
    return table;
}

void ReadValues(const Csv& source, MasterTable& table) {
    const size_t name = source.Column("name"), value = source.Column("value");
    // Here the type hangs on each row's name, not on a column: n_max has its value read as an
    // Int32.
    for (const auto& [row, cells] : source.Records())
        if (!table.AddAttribute(cells[name], ReadValue(TypeOf(cells[name]), cells[value])))
            throw Mistake(source.File(), row,
                          cells[name] + " is there already, or its value doesn't fit the name");
}

std::map<std::string, Csv> AddTables(const std::filesystem::path& folder, MasterFiles& files) {
    std::map<std::string, Csv> sources;
    for (const auto& file : FindSources(folder, ".csv")) {
        // The stem of user_level.values.csv is user_level.values, whose own extension is .values;
        // taking the stem twice gives user_level.
        if (file.stem().extension() == ValuesFile) {  // it is read with its table
            const auto table = file.stem().stem().string() + ".csv";
            if (!std::filesystem::exists(file.parent_path() / table))
                throw Mistake(file, 0,
                              "these values belong to no table; there is no " + table + " beside them");
            continue;
        }
        const std::string name = file.stem().string();
        // Names are shared by all folders, so two folders can't both have a user_level. The table
        // is read from the Csv that the map now holds.
        const auto [source, isNew] = sources.emplace(name, ExpandRepeats(Csv::Read(file)));
        if (!isNew) throw Mistake(file, 0, "another master-data file has a table of this name");
        auto table = ReadTable(source->second);
        auto valuesFile = file;
        valuesFile.replace_extension(std::string(ValuesFile) + ".csv");
        if (std::filesystem::exists(valuesFile)) {
            const Csv values = Csv::Read(valuesFile);
            // This has to come before the table is moved into files below.
            ReadValues(values, *table);
            // The key can't clash with a table's, as files with this ending are skipped above.
            sources.emplace(name + std::string(ValuesFile), AsRow(values));
        }
        files.Add(file.parent_path().filename().string(), std::move(table));
    }
    return sources;
}

}  // namespace content
