/*
 * Reads and writes master data as a short header and one LZ4 block, which holds the tables with
 * their columns, attributes and records. LoadDataFromDataArray checks the header, unpacks the
 * block into a shared buffer and lets each table parse itself from one common reader; Save writes
 * the same fields in the same order, so the two must change together. Text is held as views,
 * either into that buffer, which each loaded table keeps alive through file_, or into copies made
 * by Keep. The reader is asked through IsWhole whether the data sufficed before results are relied
 * on.
 */
#include "data/masterdata/MasterData.h"

#include <lz4.h>
#include <lz4hc.h>
#include <unicode/unistr.h>

#include <algorithm>
#include <limits>

#include "engine/system/Files.h"

namespace game {

using engine::ByteReader;
using engine::ByteWriter;

namespace {

constexpr size_t MostInFile = std::numeric_limits<uint16_t>::max();  // the largest size or count

// Compressed data can't grow by more than this, so a larger claim is no real file.
constexpr int64_t MostGrowth = 255;

// An unknown code becomes None, which AddColumn and ReadValue both refuse, so the file fails to
// load. The comparison needs String to stay the highest of the types.
MasterType ReadType(ByteReader& reader) {
    const auto code = reader.Read<uint8_t>();
    return code <= static_cast<uint8_t>(MasterType::String) ? static_cast<MasterType>(code)
                                                            : MasterType::None;
}

bool WriteText(ByteWriter& writer, std::string_view text) {
    // Checked before anything is written, since a longer size would be cut to 16 bits and the
    // reader would lose its place.
    if (text.size() > MostInFile) return false;
    writer.Write(static_cast<uint16_t>(text.size()));
    writer.bytes += text;
    return true;
}

bool WriteCount(ByteWriter& writer, size_t count) {
    if (count > MostInFile) return false;
    writer.Write(static_cast<uint16_t>(count));
    return true;
}

// Writes the bare value without its type, which the reader must know from the column or from the
// byte before an attribute's value. An empty value can't be written and makes the save fail.
bool WriteValue(ByteWriter& writer, const MasterValue& value) {
    switch (value.Type()) {
        case MasterType::Int32:
            writer.Write(*value.As<int32_t>());
            return true;
        case MasterType::Int64:
            writer.Write(*value.As<int64_t>());
            return true;
        case MasterType::Float:
            writer.Write(*value.As<float>());
            return true;
        case MasterType::String:
            return WriteText(writer, *value.As<std::string_view>());
        case MasterType::None:
            break;
    }
    return false;
}

bool IsAscii(std::string_view text) {
    return std::none_of(text.begin(), text.end(), [](char c) { return c & 0x80; });
}

// With the replacement character in place of what isn't UTF-8.
std::string Repaired(std::string_view text) {
    std::string repaired;
    // Text that is valid UTF-8 comes back from UTF-16 byte for byte the same, which ReadText uses
    // to tell whether anything was repaired.
    icu::UnicodeString::fromUTF8(icu::StringPiece(text.data(), static_cast<int32_t>(text.size())))
        .toUTF8String(repaired);
    return repaired;
}

}  // namespace

// --- Columns ---------------------------------------------------------------------------------------------

bool MasterColumnList::AddColumn(std::string columnName, MasterType columnType) {
    if (columnName.empty() || GetColumn(columnName) || columnType == MasterType::None) return false;
    // The first column holds the record's id, and records can be looked up only by an Int32 or a
    // String.
    if (columns_.empty() && columnType != MasterType::Int32 && columnType != MasterType::String) return false;
    // The count before the insertion is the new column's index, which is also the position of its
    // value in each record.
    columns_.push_back({std::move(columnName), columnType, ColumnCount()});
    return true;
}

const MasterColumn* MasterColumnList::GetColumn(std::string_view columnName) const {
    // Searches them all, since tables have a few dozen columns at most.
    for (const MasterColumn& column : columns_) {
        if (column.Name != columnName) continue;
        // Marks the column as asked for, even though the method is const. Access by index leaves
        // no mark.
        column.IsRead = true;
        return &column;
    }
    return nullptr;
}

// --- Records ---------------------------------------------------------------------------------------------

const MasterColumnList& MasterRecord::RefColumnList() const { return table_->ColumnList(); }

MasterValue MasterRecord::GetData(int32_t index) const {
    // An index out of range gives an empty value, as an unknown name does below.
    return index >= 0 && index < RefColumnList().ColumnCount() ? values_[index] : MasterValue();
}

MasterValue MasterRecord::GetData(std::string_view columnName) const {
    const MasterColumn* column = RefColumnList().GetColumn(columnName);
    return column ? values_[column->Index] : MasterValue();
}

// Set the id before AddRecord, which files the record under the id it has at that moment.
bool MasterRecord::SetData(std::string_view columnName, MasterValue data) {
    const MasterColumn* column = RefColumnList().GetColumn(columnName);
    if (!column) return false;
    // An empty value is stored as empty text, since SaveData can't write None. In columns of other
    // types it is refused by the next check.
    if (!data && column->DataType == MasterType::String) data = std::string_view();
    // Nothing is converted: an Int32 isn't accepted in an Int64 column.
    if (data.Type() != column->DataType) return false;
    // The caller's text may be gone later, so the table keeps its own copy.
    if (data.Type() == MasterType::String) data = table_->Keep(*data.As<std::string_view>());
    values_[column->Index] = data;
    return true;
}

// --- Tables ----------------------------------------------------------------------------------------------

std::string_view MasterTable::Keep(std::string_view text) { return texts_.emplace_back(text); }

bool MasterTable::AddAttribute(std::string attributeName, MasterValue data) {
    const auto isNamed = [&](const auto& known) { return known.first == attributeName; };
    // Compares the names itself, because GetAttributeData would mark the attribute as read.
    if (attributeName.empty() || !data || std::ranges::any_of(attributes_, isNamed)) return false;
    if (data.Type() == MasterType::String) data = Keep(*data.As<std::string_view>());
    attributes_.emplace_back(std::move(attributeName), data);
    // Runs parallel to attributes_: the same index belongs to the same attribute, so both must
    // grow together.
    attributeReads_.push_back(false);
    return true;
}

MasterValue MasterTable::GetAttributeData(std::string_view attributeName) const {
    for (size_t i = 0; i < attributes_.size(); ++i) {
        if (attributes_[i].first != attributeName) continue;
        attributeReads_[i] = true;
        return attributes_[i].second;
    }
    return {};
}

const MasterRecord* MasterTable::GetRecord(int32_t id) const {
    const auto found = byIntId_.find(id);
    return found == byIntId_.end() ? nullptr : found->second;
}

const MasterRecord* MasterTable::GetRecord(std::string_view id) const {
    const auto found = byStringId_.find(id);
    return found == byStringId_.end() ? nullptr : found->second;
}

// The new record isn't in the table until AddRecord takes it. It only points to cells that the
// table owns, so its copies share their values and none may outlive the table.
MasterRecord MasterTable::CreateRecord() {
    return MasterRecord(this, cells_.emplace_back(columns_.ColumnCount()).data());
}

bool MasterTable::AddRecord(const MasterRecord& record) {
    const MasterValue id = record.GetData(0);
    // Also turns away a record whose id was never set, and one whose cells belong to another
    // table.
    if (id.Type() != IDType() || record.table_ != this) return false;
    if (const auto text = id.As<std::string_view>()) {
        if (text->empty() || byStringId_.contains(*text)) return false;
        // The maps hold pointers to the stored records, so records_ must not move its elements as
        // it grows.
        byStringId_.emplace(*text, &records_.emplace_back(record));
        return true;
    }
    const auto number = id.As<int32_t>();
    if (!number || byIntId_.contains(*number)) return false;
    byIntId_.emplace(*number, &records_.emplace_back(record));
    return true;
}

// --- Tables in files -------------------------------------------------------------------------------------

std::string_view MasterTable::ReadText(ByteReader& reader) {
    const std::string_view text = reader.Take(reader.Read<uint16_t>());
    // Pure ASCII is valid UTF-8, so the costlier conversion is skipped for it.
    if (IsAscii(text)) return text;
    std::string repaired = Repaired(text);
    // Intact text stays a view into the file's buffer. Repaired text is local to this function and
    // must be kept by the table.
    return repaired == text ? text : Keep(repaired);
}

bool MasterTable::ReadValue(ByteReader& reader, MasterType type, MasterValue& value) {
    switch (type) {
        case MasterType::Int32:
            value = reader.Read<int32_t>();
            break;
        case MasterType::Int64:
            value = reader.Read<int64_t>();
            break;
        case MasterType::Float:
            value = reader.Read<float>();
            break;
        case MasterType::String:
            value = ReadText(reader);
            break;
        case MasterType::None:
            return false;
    }
    // When the data ran out, the value just read means nothing, and this result tells the caller
    // so.
    return reader.IsWhole();
}

// Takes the name, columns, attributes and records in the order that SaveData writes them. A false
// result leaves the table partly filled.
bool MasterTable::LoadData(ByteReader& reader) {
    name_ = ReadText(reader);

    for (int left = reader.Read<uint16_t>(); left > 0; --left) {
        std::string column(ReadText(reader));
        const MasterType type = ReadType(reader);
        if (!reader.IsWhole() || !columns_.AddColumn(std::move(column), type)) return false;
    }
    for (int left = reader.Read<uint16_t>(); left > 0; --left) {
        std::string attribute(ReadText(reader));
        MasterValue value;
        // The type's byte is read while the arguments are evaluated, thus before the value that
        // follows it.
        if (!ReadValue(reader, ReadType(reader), value) || !AddAttribute(std::move(attribute), value))
            return false;
    }

    const size_t count = reader.Read<uint16_t>(), columns = columns_.AllColumns().size();
    if (!reader.IsWhole()) return false;
    // A table without records may also lack columns; with records it may not.
    if (count == 0) return true;
    // Each value takes two bytes at least, so a count that promises more than is there allocates nothing.
    if (columns == 0 || reader.Left() / 2 < count * columns) return false;
    // All rows share one block: with 3 columns, row 2 starts at cell 6. The records point into it,
    // so it must never be resized.
    MasterValue* values = cells_.emplace_back(count * columns).data();
    if (IDType() == MasterType::Int32) {
        byIntId_.reserve(count);
    } else {
        byStringId_.reserve(count);
    }
    for (size_t row = 0; row < count; ++row, values += columns) {
        for (size_t i = 0; i < columns; ++i)
            if (!ReadValue(reader, columns_.AllColumns()[i].DataType, values[i])) return false;
        // An empty text id or one that occurs twice makes the whole table fail.
        if (!AddRecord(MasterRecord(this, values))) return false;
    }
    return true;
}

bool MasterTable::SaveData(ByteWriter& writer) const {
    // A table without a name is refused here because AddTable would refuse it on loading.
    if (name_.empty() || !WriteText(writer, name_) || !WriteCount(writer, columns_.AllColumns().size()))
        return false;
    for (const MasterColumn& column : columns_.AllColumns()) {
        if (!WriteText(writer, column.Name)) return false;
        writer.Write(column.DataType);
    }
    if (!WriteCount(writer, attributes_.size())) return false;
    for (const auto& [name, value] : attributes_) {
        if (!WriteText(writer, name)) return false;
        // Each attribute carries its own type, whereas the records' values rely on the types of
        // their columns.
        writer.Write(value.Type());
        if (!WriteValue(writer, value)) return false;
    }
    if (!WriteCount(writer, records_.size())) return false;
    for (const MasterRecord& record : records_)
        for (int32_t i = 0; i < columns_.ColumnCount(); ++i)
            if (!WriteValue(writer, record.GetData(i))) return false;
    return true;
}

// --- Files -----------------------------------------------------------------------------------------------

MasterTable* MasterData::GetTable(std::string_view tableName) const {
    const auto found = byName_.find(tableName);
    return found == byName_.end() ? nullptr : found->second;
}

bool MasterData::AddTable(std::unique_ptr<MasterTable> table) {
    if (!table || table->Name().empty() || GetTable(table->Name())) return false;
    // Done before the move below, which empties `table`. The table itself stays at its address, so
    // the plain pointer remains good.
    byName_.emplace(table->Name(), table.get());
    tables_.push_back(std::move(table));
    return true;
}

void MasterData::Reset() {
    // The index goes first, since it points to tables that the next line destroys.
    byName_.clear();
    tables_.clear();
}

bool MasterData::LoadDataFromFile(const std::filesystem::path& filePath) {
    const auto bytes = engine::Files::Read(filePath);
    return bytes && LoadDataFromDataArray(*bytes);
}

// Adds to the tables already present, and a name that exists makes it fail. After a failure, the
// tables read before it remain.
bool MasterData::LoadDataFromDataArray(std::string_view bytes) {
    ByteReader header(bytes);
    // If the code doesn't match, the version isn't read and the length is taken from the wrong
    // place; that does no harm, because isOurs is then false and the data is refused. Higher
    // versions are accepted, lower ones aren't.
    const bool isOurs = header.Read<int32_t>() == ValidationCode && header.Read<int32_t>() >= Version;
    const auto length = header.Read<int32_t>();
    header.Take(HeaderNoneUsedSize);
    if (!header.IsWhole() || !isOurs || length <= 0) return false;
    const std::string_view packed = bytes.substr(HeaderSize);
    // Tested before the buffer is allocated: 100 packed bytes can claim 25500 at most. The product
    // is in 64 bits so that it can't overflow.
    if (length > static_cast<int64_t>(packed.size()) * MostGrowth) return false;

    // Every table from this data shares the buffer, which is freed with the last of them. A table
    // can therefore move to another MasterData and keep its text.
    const auto body = std::make_shared<std::string>();
    body->resize(static_cast<size_t>(length));
    // LZ4 gives a negative number for broken data, and a block that unpacks to fewer bytes than
    // the header claims is refused as well.
    if (LZ4_decompress_safe(packed.data(), body->data(), static_cast<int>(packed.size()), length) != length)
        return false;
    ByteReader reader(*body);
    for (int left = reader.Read<uint16_t>(); left > 0; --left) {
        auto table = std::make_unique<MasterTable>();
        table->file_ = body;
        if (!table->LoadData(reader) || !AddTable(std::move(table))) return false;
    }
    return reader.IsWhole();
}

bool MasterData::ReplaceDataFromFile(const std::filesystem::path& filePath) {
    // Loaded apart, because loading directly would fail at the first name that is already present.
    MasterData loaded;
    const bool isWhole = loaded.LoadDataFromFile(filePath);
    // Done even when the loading failed: tables read before the failure still take effect, and the
    // result tells whether all were read.
    Replace(std::move(loaded));
    return isWhole;
}

// Replaces tables as a whole and doesn't merge their records. Pointers to a replaced table or its
// records are invalid afterwards; tables that `others` lacks are untouched.
void MasterData::Replace(MasterData others) {
    for (auto& table : others.tables_) {
        const auto present = byName_.find(table->Name());
        if (present == byName_.end()) {
            AddTable(std::move(table));
            continue;
        }
        // The new table takes over the old one's position, so Save keeps its order.
        const auto place = std::find_if(tables_.begin(), tables_.end(),
                                        [&](const auto& other) { return other.get() == present->second; });
        // Taken before the move on the next line, which leaves `table` empty.
        present->second = table.get();
        *place = std::move(table);
    }
}

std::string MasterData::Save() const {
    ByteWriter body;
    if (!WriteCount(body, tables_.size())) throw std::length_error("too many tables for one file");
    for (const auto& table : tables_)
        if (!table->SaveData(body))
            throw std::length_error(table->Name() + " is too large for a master-data file");
    const int size = static_cast<int>(body.bytes.size());
    // Room for the worst case, since data that doesn't compress grows slightly. The string is then
    // cut to the size really used.
    std::string packed(static_cast<size_t>(LZ4_compressBound(size)), '\0');
    packed.resize(static_cast<size_t>(LZ4_compress_HC(
        body.bytes.data(), packed.data(), size, static_cast<int>(packed.size()), LZ4HC_CLEVEL_DEFAULT)));
    ByteWriter file;
    file.Write(ValidationCode);
    file.Write(Version);
    // The size before packing, which the loader needs in order to allocate its buffer.
    file.Write(static_cast<int32_t>(size));
    file.bytes.append(HeaderNoneUsedSize, '\0');
    return std::move(file.bytes) + packed;
}

}  // namespace game
