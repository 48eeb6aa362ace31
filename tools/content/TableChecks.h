#pragma once

#include <map>
#include <string>

#include "tools/content/Csv.h"
#include "tools/content/MasterFiles.h"
#include "tools/content/Texts.h"

namespace content {

// A Mistake for the first row of the master tables that names something that isn't there (a row of another
// table, a text), or that breaks a rule between tables: levels without gaps, an ascension for each attribute,
// waves for each quest, a reward for each achievement, a price for what is sold.
void CheckTables(const std::map<std::string, Csv>& tables, const Texts& texts);

// Has the game read the files, and throws a Mistake for the first column or single value that it doesn't ask
// for: what stands under a misspelt name would be 0.
void CheckColumns(const std::map<std::string, Csv>& tables, const MasterFiles& files);

// --- What the tables name in other folders: TableFiles.cpp ---

// A Mistake for the first row that tells a chapter of the story that isn't in the folder.
void CheckStories(const std::map<std::string, Csv>& tables, const std::filesystem::path& stories);

// A Mistake for the first quest without a place on the map of its area, layouts/Quest/MapArea/AreaMapN.xml.
void CheckMaps(const std::map<std::string, Csv>& tables, const std::filesystem::path& layouts);

// A Mistake for the first draw whose odds have no page in one of the languages.
void CheckPages(const std::map<std::string, Csv>& tables, const Texts& texts,
                const std::filesystem::path& pages);

}  // namespace content
