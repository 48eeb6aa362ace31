#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <variant>
#include <vector>

#include "tools/content/Texts.h"
#include "tools/content/Workshop.h"

namespace content {

// A table as the client reads it. All values of a column have the column's type.
struct Table {
    using Value = std::variant<int32_t, int64_t, float, std::string>;

    struct Column {
        std::string name;
        Value type;  // any value of that type
    };
    std::string name;
    std::vector<Column> columns;  // the first is the record's id
    std::vector<std::pair<std::string, Value>> attributes{};
    std::vector<std::vector<Value>> records{};
};

// The bytes of a master-data file: a head of 32 bytes and the tables as one LZ4 block. Throws
// std::invalid_argument when something is too long for the format.
std::string ToMasterFile(const std::vector<Table>& tables);

// The master-data files that the client downloads, with their version file.
class MasterFiles {
public:
    // `file` without its extension: "master_data".
    void Add(const std::string& file, Table table) { files_[file].push_back(std::move(table)); }
    void Write(OutputFolder& server) const;

private:
    std::map<std::string, std::vector<Table>> files_;
};

// A table for each file of texts. Those of texts/default.csv come with the game, together with the list of
// languages; those in texts/ui have a file of their own.
void AddTexts(const Texts& texts, Workshop& workshop, MasterFiles& files);

}  // namespace content
