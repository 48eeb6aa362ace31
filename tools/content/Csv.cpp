/*
 * Reads comma-separated text into a header and records. Parse takes one record after another with
 * TakeRecord, skips remarks and empty ones, makes the first that is left the header and holds the
 * others to its width. Each record keeps the row where it starts, since quoted line breaks make
 * rows and records differ in number.
 */
#include "tools/content/Csv.h"

#include <algorithm>

#include "engine/base/FromText.h"
#include "tools/content/Mistake.h"
#include "tools/content/Sources.h"

namespace content {
namespace {

constexpr char Remark = '#';

// Takes one record off the text. `row` moves on by the lines that it took.
std::vector<std::string> TakeRecord(std::string_view& text, int& row, const std::filesystem::path& file) {
    const int start = row;
    // There is at least one cell, so an empty line gives a single empty one.
    std::vector<std::string> cells(1);
    bool quoted = false;
    size_t i = 0;
    for (; i < text.size(); ++i) {
        const char c = text[i];
        if (c == '\n') ++row;
        if (quoted) {
            if (c != '"') {
                cells.back() += c;
            } else if (text.substr(i + 1, 1) == "\"") {
                // Adds one quote and steps over the second: "a""b" in quotes becomes a"b.
                cells.back() += text[i++];
            } else {
                quoted = false;
            }
        } else if (c == '\n') {
            break;
        } else if (c == ',') {
            cells.emplace_back();
        } else if (c == '"') {
            if (!cells.back().empty()) throw Mistake(file, row, "a quote begins in the middle of a cell");
            quoted = true;
        } else if (c != '\r') {
            // Carriage returns outside quotes are dropped, so Windows line ends read like others.
            cells.back() += c;
        }
    }
    if (quoted) throw Mistake(file, start, "a quote has no end");
    // Takes the line break along; at the end of the text there is none to take.
    text.remove_prefix(std::min(i + 1, text.size()));
    return cells;
}

}  // namespace

Csv Csv::Read(const std::filesystem::path& file) { return Parse(ReadSource(file), file); }

Csv Csv::Parse(std::string_view text, const std::filesystem::path& file) {
    Csv csv;
    csv.file_ = file;
    for (int row = 1; !text.empty();) {
        const int start = row;
        if (text[0] == Remark) {  // its quotes don't enclose a cell
            // Without a line break `find` gives npos, and the minimum then removes just the rest:
            // for "#a" that is 1 + 1 characters.
            text.remove_prefix(std::min(text.find('\n'), text.size() - 1) + 1);
            ++row;
            continue;
        }
        std::vector<std::string> cells = TakeRecord(text, row, file);
        // Before the header is read the width is 0, so the header loses its empty cells at the end
        // too: "a,b,," has two columns. A record of nothing but empty cells may lose them all
        // here, which the next check allows for before it looks at the first cell.
        const size_t width = csv.header_.size();
        while (cells.size() > width && cells.back().empty()) cells.pop_back();
        // Spreadsheets put a remark with a comma in quotes, so its # shows up only after the cell
        // is parsed.
        if (std::ranges::all_of(cells, &std::string::empty) || cells[0].starts_with(Remark)) continue;
        if (csv.header_.empty()) {
            // A lone cell with semicolons or tabs points to a file saved with another separator.
            if (cells.size() == 1 && cells[0].find_first_of(";\t") != std::string::npos)
                throw Mistake(file, start, "the cells must be separated by commas");
            csv.header_ = std::move(cells);
        } else if (cells.size() != width) {
            throw Mistake(
                file, start,
                std::to_string(cells.size()) + " cells, but the header has " + std::to_string(width));
        } else {
            csv.records_.push_back({start, std::move(cells)});
        }
    }
    if (csv.header_.empty()) throw Mistake(file, 0, "the header line is missing");
    return csv;
}

// Gives the first one when two columns share a name.
std::optional<size_t> Csv::FindColumn(std::string_view name) const {
    const auto found = std::find(header_.begin(), header_.end(), name);
    if (found == header_.end()) return {};
    return static_cast<size_t>(found - header_.begin());
}

size_t Csv::Column(std::string_view name) const {
    if (const auto column = FindColumn(name)) return *column;
    throw Mistake(file_, 1, "there is no column \"" + std::string(name) + "\"");
}

int Number(const std::string& cell) {
    int number = 0;
    engine::FromText(cell, number);
    return number;
}

}  // namespace content
