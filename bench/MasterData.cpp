/*
 * Generates tables of made-up records, saves them to one compressed file in memory and times
 * reading it back, beside LZ4 alone on the same bytes. LargeFile is built on its first use and
 * shared by both loading benchmarks, so its cost falls outside their loops. The look-ups use a
 * smaller table from the same MakeTable, once as untyped records and once as typed rows, and walk
 * through the ids in the same order so that the two can be compared.
 */
#include <benchmark/benchmark.h>
#include <lz4.h>

#include "data/masterdata/MasterData.h"
#include "data/masterdata/MstRows.h"
#include "engine/base/Bytes.h"

using namespace game;

// Loading a large file, compared with decompressing it alone; and a look-up by id.
namespace {

constexpr int Tables = 4, Rows = 50'000, Columns = 20;

// Builds one number column for the id and 19 others, of which every fourth is text: s_4, s_8, s_12
// and s_16. Ids run from 0 to rows - 1.
std::unique_ptr<MasterTable> MakeTable(const std::string& name, int rows) {
    auto table = std::make_unique<MasterTable>(name);
    table->ColumnList().AddColumn("n_id", MasterType::Int32);
    for (int i = 1; i < Columns; ++i) {
        const bool isText = i % 4 == 0;
        table->ColumnList().AddColumn((isText ? "s_" : "n_") + std::to_string(i),
                                      isText ? MasterType::String : MasterType::Int32);
    }
    for (int row = 0; row < rows; ++row) {
        MasterRecord record = table->CreateRecord();
        for (const MasterColumn& column : table->ColumnList().AllColumns()) {
            // Spreads the values without randomness: row 3 in column 2 gets 3 * 7919 % 2000 =
            // 1757. The id column is handled apart, which also keeps the divisor from being zero.
            // For 50000 rows the product stays below 400 million and fits an int.
            const int32_t value = column.Index == 0 ? row : row * 7919 % (column.Index * 1000);
            if (column.DataType == MasterType::Int32) {
                record.SetData(column.Name, value);
            } else {
                record.SetData(column.Name, std::string_view("Item_name_" + std::to_string(value)));
            }
        }
        table->AddRecord(record);
    }
    return table;
}

const std::string& LargeFile() {
    static const std::string file = [] {
        MasterData data;
        for (int i = 0; i < Tables; ++i) data.AddTable(MakeTable("table" + std::to_string(i), Rows));
        return data.Save();
    }();
    return file;
}

void BareDecompressionOfMasterData(benchmark::State& state) {
    const std::string& file = LargeFile();
    // The decompressed length is stored as an int32 after the first 8 bytes, and the compressed
    // body begins at HeaderSize.
    const auto length = engine::ByteReader(std::string_view(file).substr(8)).Read<int32_t>();
    for (auto _ : state) {
        // A new buffer per iteration, so allocating and zeroing it are part of the baseline.
        std::string body(static_cast<size_t>(length), '\0');
        benchmark::DoNotOptimize(LZ4_decompress_safe(file.data() + MasterData::HeaderSize, body.data(),
                                                     static_cast<int>(file.size()) - MasterData::HeaderSize,
                                                     static_cast<int>(length)));
    }
}
BENCHMARK(BareDecompressionOfMasterData)->Unit(benchmark::kMillisecond);

void LoadMasterData(benchmark::State& state) {
    const std::string& file = LargeFile();
    for (auto _ : state) {
        MasterData data;
        if (!data.LoadDataFromDataArray(file)) state.SkipWithError("the file can't be read");
    }
}
BENCHMARK(LoadMasterData)->Unit(benchmark::kMillisecond);

void FindRecordById(benchmark::State& state) {
    const auto table = MakeTable("items", 5000);
    int32_t id = 0;
    // 1237 and 5000 share no factor, so the walk meets all 5000 ids before it repeats: 1237, 2474,
    // 3711, 4948, 1185 and so on.
    for (auto _ : state) benchmark::DoNotOptimize(table->GetRecord(id = (id + 1237) % 5000));
}
BENCHMARK(FindRecordById);

void FindTypedRowById(benchmark::State& state) {
    // The members fill themselves from the record while a row is constructed, which works because
    // the MstRow base is ready before them. The column name must be one that MakeTable creates.
    struct Row : MstRow {
        int32_t Id = RecordId();
        std::string Name = Text("s_4");
    };
    MstList<Row> rows("items");
    // The table is a temporary that ends with this statement; Id and Name are the row's own
    // copies.
    rows.Set(MstRow::ReadAll<Row>(*MakeTable("items", 5000)));
    int32_t id = 0;
    for (auto _ : state) benchmark::DoNotOptimize(rows.Find(id = (id + 1237) % 5000));
}
BENCHMARK(FindTypedRowById);

}  // namespace
