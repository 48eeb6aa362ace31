#pragma once

#include <cstdint>
#include <deque>
#include <filesystem>
#include <map>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/base/Bytes.h"

// The game's tables as they come from the master-data files: named tables of typed columns, with single named
// values beside them. Values are never converted: a value read as another type counts as missing, except in
// MasterTable::GetValue, which throws.
namespace game {

enum class MasterType : uint8_t { None = 0, Int32 = 1, Int64 = 2, Float = 3, String = 4 };

// One value, or none. Its text lies in the table that it comes from.
class MasterValue {
public:
    MasterValue() = default;
    MasterValue(int32_t value) : int32_(value), type_(MasterType::Int32) {}
    MasterValue(int64_t value) : int64_(value), type_(MasterType::Int64) {}
    MasterValue(float value) : float_(value), type_(MasterType::Float) {}
    MasterValue(std::string_view value)
        : text_(value.data()), length_(static_cast<uint32_t>(value.size())), type_(MasterType::String) {}

    MasterType Type() const { return type_; }
    explicit operator bool() const { return type_ != MasterType::None; }

    template <class T>
    static constexpr MasterType TypeOf() {
        if constexpr (std::is_same_v<T, int32_t>) return MasterType::Int32;
        if constexpr (std::is_same_v<T, int64_t>) return MasterType::Int64;
        if constexpr (std::is_same_v<T, float>) return MasterType::Float;
        return MasterType::String;
    }
    // Empty unless the value has exactly this type. Texts are std::string or std::string_view.
    template <class T>
    std::optional<T> As() const {
        if (type_ != TypeOf<T>()) return {};
        if constexpr (std::is_same_v<T, int32_t>) return int32_;
        if constexpr (std::is_same_v<T, int64_t>) return int64_;
        if constexpr (std::is_same_v<T, float>) return float_;
        if constexpr (TypeOf<T>() == MasterType::String) return T(std::string_view(text_, length_));
    }

private:
    union {
        int32_t int32_;
        int64_t int64_ = 0;
        float float_;
        const char* text_;
    };
    uint32_t length_ = 0;
    MasterType type_ = MasterType::None;
};

struct MasterColumn {
    std::string Name;
    MasterType DataType = MasterType::None;
    int32_t Index = 0;
    mutable bool IsRead = false;  // was looked up by its name
};

// The columns of a table in order. The first one holds the records' ids.
class MasterColumnList {
public:
    // Refused: an empty name, one that is there already, and a first column that is neither int32 nor string.
    bool AddColumn(std::string columnName, MasterType columnType);
    const MasterColumn* IDColumn() const { return GetColumn(0); }
    const std::vector<MasterColumn>& AllColumns() const { return columns_; }
    int32_t ColumnCount() const { return static_cast<int32_t>(columns_.size()); }
    const MasterColumn* GetColumn(std::string_view columnName) const;
    const MasterColumn* GetColumn(int32_t index) const {
        return index >= 0 && index < ColumnCount() ? &columns_[index] : nullptr;
    }

private:
    std::vector<MasterColumn> columns_;
};

class MasterTable;

// A row of a table: one value for each column.
class MasterRecord {
public:
    MasterType IDType() const { return GetData(0).Type(); }
    int32_t IntID() const { return GetData(0).As<int32_t>().value_or(0); }
    std::optional<std::string_view> StringID() const { return GetData(0).As<std::string_view>(); }

    MasterValue GetData(int32_t index) const;
    MasterValue GetData(std::string_view columnName) const;
    // False for a column that doesn't exist and for a value of another type than the column's.
    bool SetData(std::string_view columnName, MasterValue data);

    // `otherwise` when the column is missing or holds another type than T.
    template <class T>
    T GetValue(std::string_view columnName, T otherwise) const {
        return GetData(columnName).As<T>().value_or(std::move(otherwise));
    }
    int32_t GetIntValue(std::string_view column, int32_t otherwise = 0) const {
        return GetValue(column, otherwise);
    }
    int64_t GetInt64Value(std::string_view column, int64_t otherwise = 0) const {
        return GetValue(column, otherwise);
    }
    float GetFloatValue(std::string_view column, float otherwise = 0) const {
        return GetValue(column, otherwise);
    }
    std::string GetStringValue(std::string_view column, std::string otherwise = {}) const {
        return GetValue(column, std::move(otherwise));
    }

    const MasterColumnList& RefColumnList() const;

private:
    friend class MasterTable;
    MasterRecord(MasterTable* table, MasterValue* values) : table_(table), values_(values) {}
    MasterTable* table_;
    MasterValue* values_;
};

class MasterTable {
public:
    MasterTable() = default;
    explicit MasterTable(std::string name) : name_(std::move(name)) {}
    MasterTable(const MasterTable&) = delete;
    MasterTable& operator=(const MasterTable&) = delete;

    const std::string& Name() const { return name_; }
    MasterColumnList& ColumnList() { return columns_; }
    const MasterColumnList& ColumnList() const { return columns_; }
    MasterType IDType() const {
        return columns_.IDColumn() ? columns_.IDColumn()->DataType : MasterType::None;
    }

    // Single named values: limits, switches, prices. In the order in which they were added.
    bool AddAttribute(std::string attributeName, MasterValue data);
    const std::vector<std::pair<std::string, MasterValue>>& AllAttributes() const { return attributes_; }
    // Whether the value was looked up by its name.
    bool IsAttributeRead(size_t index) const { return attributeReads_[index]; }
    MasterValue GetAttributeData(std::string_view attributeName) const;
    template <class T>
    T GetAttributeValue(std::string_view attributeName, T otherwise) const {
        return GetAttributeData(attributeName).template As<T>().value_or(std::move(otherwise));
    }
    int32_t GetIntAttributeValue(std::string_view name, int32_t otherwise = 0) const {
        return GetAttributeValue(name, otherwise);
    }
    int64_t GetInt64AttributeValue(std::string_view name, int64_t otherwise = 0) const {
        return GetAttributeValue(name, otherwise);
    }
    float GetFloatAttributeValue(std::string_view name, float otherwise = 0) const {
        return GetAttributeValue(name, otherwise);
    }
    std::string GetStringAttributeValue(std::string_view name, std::string otherwise = {}) const {
        return GetAttributeValue(name, std::move(otherwise));
    }

    // In the order of the file.
    const std::deque<MasterRecord>& AllRecords() const { return records_; }
    int32_t RecordCount() const { return static_cast<int32_t>(records_.size()); }
    const MasterRecord* GetRecord(int32_t id) const;
    const MasterRecord* GetRecord(std::string_view id) const;
    const MasterRecord* GetRecordByIndex(int32_t index) const {
        return index >= 0 && index < RecordCount() ? &records_[index] : nullptr;
    }
    // An empty record of this table's columns, to be filled and added. Its memory is the table's.
    MasterRecord CreateRecord();
    // Refused: an id that is empty, missing, or there already.
    bool AddRecord(const MasterRecord& record);

    template <class Id>
    MasterValue GetData(Id id, std::string_view columnName) const {
        const MasterRecord* record = GetRecord(id);
        return record ? record->GetData(columnName) : MasterValue();
    }
    // Throws std::invalid_argument when the cell holds another type: callers know the type of the cells that
    // they ask for.
    template <class T, class Id>
    T GetValue(Id id, std::string_view columnName, T otherwise) const {
        const MasterValue value = GetData(id, columnName);
        if (!value) return otherwise;
        const auto typed = value.template As<T>();
        if (!typed)
            throw std::invalid_argument("another type than asked for in " + name_ + "." +
                                        std::string(columnName));
        return *typed;
    }

    // Reads the table from a file. False at the first thing that is wrong; what came before it stays.
    bool LoadData(engine::ByteReader& reader);
    bool SaveData(engine::ByteWriter& writer) const;

private:
    friend class MasterData;
    friend class MasterRecord;

    std::string_view Keep(std::string_view text);  // a copy that lives as long as the table
    std::string_view ReadText(engine::ByteReader& reader);
    bool ReadValue(engine::ByteReader& reader, MasterType type, MasterValue& value);

    std::string name_;
    MasterColumnList columns_;
    std::vector<std::pair<std::string, MasterValue>> attributes_;
    mutable std::deque<bool> attributeReads_;  // for each, as MasterColumn::IsRead
    std::deque<MasterRecord> records_;
    std::unordered_map<int32_t, const MasterRecord*> byIntId_;
    std::unordered_map<std::string_view, const MasterRecord*> byStringId_;

    std::deque<std::vector<MasterValue>> cells_;
    std::deque<std::string> texts_;
    std::shared_ptr<const std::string> file_;  // the loaded file, in which the values' texts lie
};

// All loaded tables. Loading a file adds its tables. At a table whose name is loaded already the loading
// ends, and the old table stays.
class MasterData {
public:
    const std::vector<std::unique_ptr<MasterTable>>& AllTables() const { return tables_; }
    int32_t TableCount() const { return static_cast<int32_t>(tables_.size()); }
    MasterTable* GetTable(std::string_view tableName) const;
    MasterTable* GetTable(int32_t index) const {
        return index >= 0 && index < TableCount() ? tables_[index].get() : nullptr;
    }
    bool AddTable(std::unique_ptr<MasterTable> table);
    void Reset();

    // False when the file is missing or damaged. The tables before the damage stay.
    bool LoadDataFromFile(const std::filesystem::path& filePath);
    bool LoadDataFromDataArray(std::string_view bytes);
    // The same, but its tables take the place of those of the same names.
    bool ReplaceDataFromFile(const std::filesystem::path& filePath);
    void Replace(MasterData others);

    // All tables as one file.
    std::string Save() const;

    static constexpr int32_t ValidationCode = 1978216650;
    static constexpr int32_t Version = 1000;  // the lowest that is read
    static constexpr int32_t HeaderSize = 32;
    static constexpr int32_t HeaderNoneUsedSize = 20;

private:
    std::vector<std::unique_ptr<MasterTable>> tables_;
    std::map<std::string, MasterTable*, std::less<>> byName_;
};

}  // namespace game
