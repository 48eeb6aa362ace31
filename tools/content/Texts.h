#pragma once

#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <vector>

namespace content {

// The texts of one file in texts/: an id and its text in every language, a column each. One row of the file
// can stand for many texts that differ in numbers (Repeat.h).
struct TextTable {
    struct Text {
        std::string id;
        std::vector<std::string> texts;  // in the order of the languages
    };
    std::string name;  // the file's path in texts/, without extension: "Tips_ingame", "ui/common"
    std::vector<Text> texts;
};

struct Language {
    int id;
    std::string name, locale, story, column;
    std::map<std::string, std::string> others = {};  // by column: what only the game reads
};

class Texts {
public:
    // A Mistake when an id is there twice, a text is missing, or one language's text takes other {0} than the
    // others.
    explicit Texts(const std::filesystem::path& folder);

    const std::vector<Language>& Languages() const { return languages_; }
    const std::vector<TextTable>& Tables() const { return tables_; }
    bool Has(const std::string& id) const { return ids_.contains(id); }

private:
    std::vector<Language> languages_;
    std::vector<TextTable> tables_;
    std::set<std::string> ids_;
};

}  // namespace content
