#pragma once

#include <map>
#include <memory>
#include <string>

#include "data/masterdata/MasterData.h"
#include "tools/content/Csv.h"
#include "tools/content/MasterFiles.h"

namespace content {

// The master table of a source file, by the file's name. The first letter of a column's name tells its type:
// n_ for whole numbers, l_ for those that need 64 bits, f_ for others, s_ for texts. The first column holds
// the records' ids. An empty cell is 0.
std::unique_ptr<game::MasterTable> ReadTable(const Csv& source);

// A table's single values, from a file with the columns `name` and `value`.
void ReadValues(const Csv& source, game::MasterTable& table);

// All tables in tables/. Each folder there becomes a master-data file; the values of a table lie beside it:
// tables/master_data/user_level.csv, tables/master_data/user_level.values.csv. Gives them back by name for
// checks, the values as one row of "user_level.values".
std::map<std::string, Csv> AddTables(const std::filesystem::path& folder, MasterFiles& files);

}  // namespace content
