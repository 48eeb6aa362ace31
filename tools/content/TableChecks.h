#pragma once

#include <map>
#include <string>

#include "tools/content/Csv.h"
#include "tools/content/MasterFiles.h"
#include "tools/content/Texts.h"

namespace content {

// A Mistake for the first row of the master tables that names something that isn't there (a row of another
// table, a text), or that breaks a rule between tables: levels without gaps, an ascension for each attribute,
// a reward for each achievement.
void CheckTables(const std::map<std::string, Csv>& tables, const Texts& texts);

// Has the game read the files, and throws a Mistake for the first column that it doesn't ask for: the values
// under a misspelt name would all be 0.
void CheckColumns(const std::map<std::string, Csv>& tables, const MasterFiles& files);

}  // namespace content
