#pragma once

#include <map>
#include <memory>
#include <string>

#include "data/masterdata/MasterData.h"
#include "tools/content/BuildContext.h"
#include "tools/content/Texts.h"

namespace content {

// The master-data files that the client downloads, with their version file.
class MasterFiles {
public:
    // `file` without its extension: "master_data". False when it has a table of that name.
    bool Add(const std::string& file, std::unique_ptr<game::MasterTable> table) {
        return files_[file].AddTable(std::move(table));
    }
    void Write(OutputFolder& server) const;
    // The tables as the game's own code reads them from these files.
    game::MasterData& ReadByGame() const;

    game::MasterData builtIn;  // comes with the game

private:
    std::map<std::string, game::MasterData> files_;
};

// A table for each file of texts. Those of texts/default.csv come with the game, together with the list of
// languages; those in texts/ui have a file of their own.
void AddTexts(const Texts& texts, BuildContext& context, MasterFiles& files);

}  // namespace content
