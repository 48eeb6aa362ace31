#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace content {

// A table in a text file: a header line, then a record a line. Cells are separated by commas; one in quotes
// may hold commas, line breaks and doubled quotes. Records that are empty or begin with # are skipped. Empty
// cells behind the header's end don't count: spreadsheets make all rows as long as the longest remark.
class Csv {
public:
    struct Record {
        int row;  // in the file, for reports
        std::vector<std::string> cells;
    };

    Csv(std::filesystem::path file, std::vector<std::string> header, std::vector<Record> records)
        : file_(std::move(file)), header_(std::move(header)), records_(std::move(records)) {}

    // Every record has as many cells as the header, or that is a Mistake.
    static Csv Read(const std::filesystem::path& file);
    static Csv Parse(std::string_view text, const std::filesystem::path& file);

    const std::filesystem::path& File() const { return file_; }
    const std::vector<std::string>& Header() const { return header_; }
    const std::vector<Record>& Records() const { return records_; }

    std::optional<size_t> FindColumn(std::string_view name) const;
    // A Mistake when the header hasn't got it.
    size_t Column(std::string_view name) const;

private:
    Csv() = default;

    std::filesystem::path file_;
    std::vector<std::string> header_;
    std::vector<Record> records_;
};

// The whole number in a cell; 0 when there is none.
int Number(const std::string& cell);

}  // namespace content
