#pragma once

#include <array>
#include <cstdint>
#include <deque>
#include <initializer_list>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "data/masterdata/MasterData.h"

namespace game {

// Whether all these tables are loaded; the first that isn't is logged.
bool HasMstTables(std::initializer_list<const char*> tables);
// The loaded table, or none.
const MasterTable* FindMstTable(const char* table);

// Typed rows of the master data. A kind of rows is a class with one line for each column:
//
//     struct MaterialMstData : MstRow {
//         int32_t Id = RecordId();
//         std::string NameId = Text("s_name_id");
//         int32_t Rarity = Int("n_rarity");
//     };
//
// An MstList reads all rows of a table, each from its record. Made in any other way, a row has the defaults,
// as it has for a column that is missing or of another type.
class MstRow {
public:
    // Makes a Row of each record, one after the other.
    template <class Row>
    static std::vector<Row> ReadAll(const MasterTable& table) {
        std::vector<Row> rows;
        rows.reserve(static_cast<size_t>(table.RecordCount()));
        Reading reading(table);
        for (const MasterRecord& record : table.AllRecords()) {
            reading.Begin(record);
            rows.emplace_back();
        }
        return rows;
    }

protected:
    static int32_t RecordId() { return reading_ ? reading_->record->IntID() : 0; }
    static int32_t Int(const char* column, int32_t otherwise = 0) { return Value(column, otherwise); }
    static int64_t Int64(const char* column, int64_t otherwise = 0) { return Value(column, otherwise); }
    static float Float(const char* column, float otherwise = 0) { return Value(column, otherwise); }
    static std::string Text(const char* column, std::string_view otherwise = {}) {
        return std::string(Value(column, otherwise));
    }
    static bool Flag(const char* column) { return Int(column) == 1; }
    // One of the table's single values.
    static int32_t Attribute(const char* name, int32_t otherwise) {
        return reading_ ? reading_->table.GetIntAttributeValue(name, otherwise) : otherwise;
    }

    // Of columns that are numbered from 1 on, with {0} in place of the number: "n_enemy_{0}".
    static int32_t IntNo(const char* columns, int number) { return Value(columns, 0, number); }
    template <size_t Count>
    static std::array<int32_t, Count> Ints(const char* columns) {
        std::array<int32_t, Count> values{};
        for (size_t i = 0; i < Count; ++i) values[i] = IntNo(columns, static_cast<int>(i) + 1);
        return values;
    }

private:
    // The record that rows are made from at present. All rows of a table ask for the same columns in the same
    // order, so each column is looked up once.
    struct Reading {
        struct Column {
            std::string name;
            int number;
            int32_t index;
        };
        const MasterTable& table;
        const MasterRecord* record = nullptr;
        std::vector<Column> columns;
        size_t next = 0;
        Reading* outer = reading_;

        explicit Reading(const MasterTable& table) : table(table) { reading_ = this; }
        Reading(const Reading&) = delete;
        Reading& operator=(const Reading&) = delete;
        ~Reading() { reading_ = outer; }

        void Begin(const MasterRecord& begun) {
            record = &begun;
            next = 0;
        }
        MasterValue Take(const char* column, int number);
    };

    template <class T>
    static T Value(const char* column, T otherwise, int number = -1) {
        return reading_ ? reading_->Take(column, number).template As<T>().value_or(otherwise) : otherwise;
    }

    static inline thread_local Reading* reading_ = nullptr;
};

// The typed rows of one table, in its order, found by id. Rows are found by another key when their class says
// so: with a `Key()`; the first row with a key counts. Rows are never freed, so pointers to them stay valid
// when the table is read anew.
template <class Row>
class MstList {
public:
    explicit MstList(const char* table) : table_(table) {}

    MstList(const MstList&) = delete;
    MstList& operator=(const MstList&) = delete;

    const char* Table() const { return table_; }
    // Takes the loaded table's rows, and none when there is no such table.
    void Read() { Set(ReadRows()); }
    // `complete` fills in what isn't in the row's own columns, and says whether the row stays.
    template <class Complete>
    void Read(Complete complete) {
        std::vector<Row> rows = ReadRows();
        std::erase_if(rows, [&](Row& row) { return !complete(row); });
        Set(std::move(rows));
    }
    void Set(std::vector<Row> rows) {
        byKey_.clear();
        byKey_.reserve(rows.size());
        read_.push_back(std::move(rows));
        for (const Row& row : read_.back()) byKey_.emplace(KeyOf(row), &row);
    }
    void Clear() { Set({}); }

    const Row* Find(int64_t key) const {
        const auto found = byKey_.find(key);
        return found == byKey_.end() ? nullptr : found->second;
    }
    bool Contains(int64_t key) const { return byKey_.contains(key); }

    auto begin() const { return read_.back().begin(); }
    auto end() const { return read_.back().end(); }
    size_t size() const { return read_.back().size(); }
    bool empty() const { return read_.back().empty(); }
    const Row& operator[](size_t index) const { return read_.back()[index]; }
    const Row& back() const { return read_.back().back(); }

private:
    std::vector<Row> ReadRows() const {
        const MasterTable* table = FindMstTable(table_);
        return table ? MstRow::ReadAll<Row>(*table) : std::vector<Row>();
    }
    static int64_t KeyOf(const Row& row) {
        if constexpr (requires { row.Key(); }) {
            return row.Key();
        } else {
            return row.Id;
        }
    }

    const char* table_;
    std::deque<std::vector<Row>> read_{1};  // the newest last
    std::unordered_map<int64_t, const Row*> byKey_;
};

// Two numbers as one key.
constexpr int64_t MstKey(int32_t first, int32_t second) {
    return static_cast<int64_t>(first) << 32 | static_cast<uint32_t>(second);
}

template <class... Rows>
void ClearMstTables(MstList<Rows>&... lists) {
    (lists.Clear(), ...);
}

// Reads the table of each list; false when one is missing, and all lists keep what they have.
template <class... Rows>
bool ReadMstTables(MstList<Rows>&... lists) {
    if (!HasMstTables({lists.Table()...})) return false;
    (lists.Read(), ...);
    return true;
}

}  // namespace game
