#pragma once

#include <map>
#include <string>

#include "tools/content/Csv.h"
#include "tools/content/MasterFiles.h"
#include "tools/content/Texts.h"

namespace content {

// A Mistake for the first row of the master tables that names something that isn't there (a row of another
// table, a text), or that breaks a rule between tables: levels without gaps, an ascension for each attribute,
// a reward for each achievement, a price for what is sold.
void CheckTables(const std::map<std::string, Csv>& tables, const Texts& texts);

// A Mistake for the first row that tells a chapter of the story that isn't in the folder.
void CheckStories(const std::map<std::string, Csv>& tables, const std::filesystem::path& stories);

// Has the game read the files, and throws a Mistake for the first column or single value that it doesn't ask
// for: what stands under a misspelt name would be 0.
void CheckColumns(const std::map<std::string, Csv>& tables, const MasterFiles& files);

}  // namespace content
