/*
 * Loads the languages first and then the texts of the other CSV files, checking each text in each
 * language as it goes. The constructor does all the work: languages_ is filled in its initialiser
 * list, because the loop needs it to know which columns to read. ids_ gathers the ids of all
 * files, both to find doubles and to answer Has later.
 */
#include "tools/content/Texts.h"

#include <algorithm>

#include "engine/base/FromText.h"
#include "tools/content/Csv.h"
#include "tools/content/Mistake.h"
#include "tools/content/Repeat.h"
#include "tools/content/Sources.h"

namespace content {
namespace {

// The numbers of the values that a text takes: of "{1}, {0:00}", 0 and 1.
std::set<std::string> ValuesOf(std::string_view text) {
    // A set, so a translation may change the order of its values or repeat one: "{1} of {0:00}"
    // and "{0}, {1}, {1}" both give 0 and 1.
    std::set<std::string> values;
    for (size_t open; (open = text.find('{')) != text.npos;) {
        // Dropping the text up to the brace is what moves the loop on to the next one.
        text.remove_prefix(open + 1);
        values.emplace(text.substr(0, text.find_first_of(":}")));
    }
    return values;
}

std::vector<Language> ReadLanguages(const std::filesystem::path& file) {
    constexpr std::string_view Needed[] = {"id", "name", "locale", "story", "column"};
    const Csv csv = Csv::Read(file);
    std::vector<Language> languages;
    for (const auto& [row, cells] : csv.Records()) {
        Language language{0, cells[csv.Column("name")], cells[csv.Column("locale")],
                          cells[csv.Column("story")], cells[csv.Column("column")]};
        for (size_t i = 0; i < cells.size(); ++i)
            if (!std::ranges::count(Needed, csv.Header()[i])) language.others[csv.Header()[i]] = cells[i];
        if (!engine::FromText(cells[csv.Column("id")], language.id))
            throw Mistake(file, row, "the id is no number");
        // Comparing with the earlier languages is enough, since each later one is compared with
        // this one in turn.
        for (const Language& other : languages)
            if (language.id == other.id || language.column == other.column)
                throw Mistake(
                    file, row,
                    "the id or the column is that of " + other.name + "; each language needs its own");
        languages.push_back(std::move(language));
    }
    return languages;
}

}  // namespace

Texts::Texts(const std::filesystem::path& folder) : languages_(ReadLanguages(folder / "languages.csv")) {
    for (const auto& file : FindSources(folder, ".csv")) {
        if (file.filename() == "languages.csv") continue;
        const Csv csv = ExpandRepeats(Csv::Read(file));
        TextTable table{file.lexically_relative(folder).replace_extension().string(), {}};
        for (const auto& [row, cells] : csv.Records()) {
            const auto fail = [&, row = row](const std::string& what) { throw Mistake(file, row, what); };
            TextTable::Text text{cells[csv.Column("id")], {}};
            if (text.id.empty()) fail("the id is missing");
            // ids_ outlives the loop over the files, so an id may not come back in another file
            // either.
            if (!ids_.insert(text.id).second) fail("there is another text " + text.id);
            for (const Language& language : languages_) {
                const std::string& cell = cells[csv.Column(language.column)];
                if (cell.empty()) fail(text.id + " has no text in " + language.column);
                // The first language is the measure for the rest; its own cell has nothing to
                // compare with yet.
                if (!text.texts.empty() && ValuesOf(cell) != ValuesOf(text.texts[0]))
                    fail(text.id + " takes other values in " + language.column + " than in " +
                         languages_[0].column);
                text.texts.push_back(cell);
            }
            table.texts.push_back(std::move(text));
        }
        tables_.push_back(std::move(table));
    }
}

}  // namespace content
