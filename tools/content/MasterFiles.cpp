#include "tools/content/MasterFiles.h"

#include <lz4hc.h>

#include <algorithm>
#include <stdexcept>

#include "engine/Bytes.h"
#include "tools/content/VersionFile.h"

namespace content {
namespace {

constexpr int32_t Mark = 0x75E930CA, Version = 1000;
constexpr size_t Reserved = 20;

// Counts and lengths have 16 bits.
void WriteCount(engine::ByteWriter& writer, size_t count) {
    if (count > UINT16_MAX)
        throw std::invalid_argument(std::to_string(count) + " is more than a table can hold");
    writer.Write(static_cast<uint16_t>(count));
}

void WriteText(engine::ByteWriter& writer, const std::string& text) {
    WriteCount(writer, text.size());
    writer.bytes += text;
}

void WriteType(engine::ByteWriter& writer, const Table::Value& value) {
    writer.Write(static_cast<uint8_t>(value.index() + 1));
}

void WriteValue(engine::ByteWriter& writer, const Table::Value& value) {
    if (const auto* text = std::get_if<std::string>(&value)) {
        WriteText(writer, *text);
    } else {
        std::visit(
            [&](const auto& number) {
                if constexpr (std::is_arithmetic_v<std::decay_t<decltype(number)>>) writer.Write(number);
            },
            value);
    }
}

void WriteTable(engine::ByteWriter& writer, const Table& table) {
    WriteText(writer, table.name);
    WriteCount(writer, table.columns.size());
    for (const Table::Column& column : table.columns) {
        WriteText(writer, column.name);
        WriteType(writer, column.type);
    }
    WriteCount(writer, table.attributes.size());
    for (const auto& [name, value] : table.attributes) {
        WriteText(writer, name);
        WriteType(writer, value);
        WriteValue(writer, value);
    }
    WriteCount(writer, table.records.size());
    for (const auto& record : table.records)
        for (const Table::Value& value : record) WriteValue(writer, value);
}

Table ToTable(const std::string& name, const TextTable& texts, const std::vector<Language>& languages) {
    Table table{name, {{"s_text_id", std::string()}}};
    for (const Language& language : languages)
        table.columns.push_back({"s_" + language.column, std::string()});
    for (const TextTable::Text& text : texts.texts) {
        auto& record = table.records.emplace_back();
        record.emplace_back(text.id);
        record.insert(record.end(), text.texts.begin(), text.texts.end());
    }
    return table;
}

Table ToTable(const std::vector<Language>& languages) {
    Table table{"language",
                {{"s_id", std::string()},
                 {"s_name", std::string()},
                 {"s_locale", std::string()},
                 {"s_rendl_lang", std::string()},
                 {"s_column", std::string()}}};
    for (const Language& language : languages)
        table.records.push_back({std::to_string(language.id), language.name, language.locale, language.story,
                                 "s_" + language.column});
    return table;
}

}  // namespace

std::string ToMasterFile(const std::vector<Table>& tables) {
    engine::ByteWriter body;
    WriteCount(body, tables.size());
    for (const Table& table : tables) WriteTable(body, table);

    const int size = static_cast<int>(body.bytes.size());
    std::string packed(static_cast<size_t>(LZ4_compressBound(size)), '\0');
    packed.resize(static_cast<size_t>(LZ4_compress_HC(
        body.bytes.data(), packed.data(), size, static_cast<int>(packed.size()), LZ4HC_CLEVEL_DEFAULT)));
    engine::ByteWriter file;
    file.Write(Mark);
    file.Write(Version);
    file.Write(static_cast<int32_t>(size));
    file.bytes.append(Reserved, '\0');
    return std::move(file.bytes) + packed;
}

void MasterFiles::Write(OutputFolder& server) const {
    VersionFile versions;
    for (const auto& [name, tables] : files_) {
        const std::string file = name + ".bytes", bytes = ToMasterFile(tables);
        server.Write("Production/MasterData/" + file, bytes);
        versions.Add(file, bytes);
    }
    server.Write("Production/MasterData/MasterDataVersion.txt", versions.Text());
}

void AddTexts(const Texts& texts, Workshop& workshop, MasterFiles& files) {
    for (const TextTable& table : texts.Tables()) {
        if (table.name == "default") {
            workshop.resources.Write("master_text_default_data.bytes",
                                     ToMasterFile({ToTable(texts.Languages()),
                                                   ToTable("default_text", table, texts.Languages())}));
        } else {
            std::string name = "text_" + table.name;
            std::replace(name.begin(), name.end(), '/', '_');
            files.Add(table.name.starts_with("ui/") ? "master_new_text_ui_data" : "master_text_data",
                      ToTable(name, table, texts.Languages()));
        }
    }
}

}  // namespace content
