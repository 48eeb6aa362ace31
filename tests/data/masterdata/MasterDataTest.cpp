/*
 * Checks the container for master tables and its file format. MakeTable builds a sample table,
 * MakeFile saves several of them as a real file, and Pack wraps a handwritten body in a valid
 * header so that single faults can be tried. Loading adds to the tables already held and reports
 * failure by its return value, so the tests also look at which tables remain afterwards.
 */
#include "data/masterdata/MasterData.h"

#include <gtest/gtest.h>
#include <lz4.h>

using namespace game;

namespace {

// The first column is the key, here a whole number, and rows get the ids from 1 on. The four
// columns cover the value types, and the time needs more than 32 bits.
std::unique_ptr<MasterTable> MakeTable(std::string name, int rows = 2) {
    auto table = std::make_unique<MasterTable>(std::move(name));
    table->ColumnList().AddColumn("n_id", MasterType::Int32);
    table->ColumnList().AddColumn("s_name", MasterType::String);
    table->ColumnList().AddColumn("l_time", MasterType::Int64);
    table->ColumnList().AddColumn("f_rate", MasterType::Float);
    table->AddAttribute("n_limit", 99);
    table->AddAttribute("s_text", std::string_view("ü"));
    for (int i = 1; i <= rows; ++i) {
        MasterRecord record = table->CreateRecord();
        record.SetData("n_id", i);
        record.SetData("s_name", std::string_view("row " + std::to_string(i)));
        record.SetData("l_time", int64_t{1} << 40);
        record.SetData("f_rate", 0.5f);
        EXPECT_TRUE(table->AddRecord(record));
    }
    return table;
}

std::string MakeFile(std::vector<std::string> names) {
    MasterData data;
    for (std::string& name : names) data.AddTable(MakeTable(std::move(name)));
    return data.Save();
}

// A file with this body, whatever it holds.
std::string Pack(std::string_view body, int32_t length = -1, int32_t version = 1000) {
    // LZ4 needs room for the worst case. The buffer is then cut to the size really written, since
    // loading refuses bytes behind the packed data.
    std::string packed(LZ4_compressBound(static_cast<int>(body.size())), '\0');
    packed.resize(LZ4_compress_default(body.data(), packed.data(), static_cast<int>(body.size()),
                                       static_cast<int>(packed.size())));
    engine::ByteWriter file;
    file.Write(MasterData::ValidationCode);
    file.Write(version);
    // A negative length stands for the body's true size; another value lets the header disagree
    // with the body.
    file.Write(length < 0 ? static_cast<int32_t>(body.size()) : length);
    file.bytes.append(MasterData::HeaderNoneUsedSize, 'x');
    return file.bytes + packed;
}

TEST(MasterData, ReadsBackWhatItWrote) {
    MasterData data;
    ASSERT_TRUE(data.LoadDataFromDataArray(MakeFile({"user_level", "skills"})));
    const MasterTable* table = data.GetTable("user_level");
    ASSERT_TRUE(table);
    // Table names are matched with their case.
    EXPECT_EQ(data.GetTable("User_level"), nullptr);
    EXPECT_EQ(table->GetIntAttributeValue("n_limit"), 99);
    EXPECT_EQ(table->GetInt64AttributeValue("n_limit", 7), 7) << "values are never converted";
    EXPECT_EQ(table->GetStringAttributeValue("s_text"), "ü");
    const MasterRecord* row = table->GetRecord(2);
    ASSERT_TRUE(row);
    EXPECT_EQ(row->GetStringValue("s_name"), "row 2");
    EXPECT_EQ(row->GetInt64Value("l_time"), int64_t{1} << 40);
    EXPECT_EQ(row->GetFloatValue("f_rate"), 0.5f);
    // A column of another type gives the default, just like a missing column, so a wrong getter
    // shows no error.
    EXPECT_EQ(row->GetFloatValue("n_id", 3), 3);
    EXPECT_EQ(row->GetIntValue("n_missing", 5), 5);
    // The key is compared with its type: the text "2" doesn't find row 2.
    EXPECT_EQ(table->GetRecord("2"), nullptr);
    EXPECT_EQ(table->GetValue(9, "n_id", 4), 4);
    // On the table itself a wrong type throws, while a missing row, as above, gives the default.
    EXPECT_THROW(table->GetValue(1, "s_name", 4), std::invalid_argument);
}

TEST(MasterData, RefusesDuplicatesAndWrongTypes) {
    auto table = MakeTable("t");
    EXPECT_FALSE(table->ColumnList().AddColumn("n_id", MasterType::Int32));
    // A list's first column is its key and can't be a float, though MakeTable adds one as its
    // fourth.
    EXPECT_FALSE(MasterColumnList().AddColumn("f_first", MasterType::Float));
    EXPECT_FALSE(table->AddAttribute("n_limit", 1));
    MasterRecord again = table->CreateRecord();
    EXPECT_FALSE(again.SetData("n_id", 1.f));
    again.SetData("n_id", 1);
    // Id 1 is already taken by MakeTable's first row.
    EXPECT_FALSE(table->AddRecord(again));

    MasterData data;
    EXPECT_TRUE(data.AddTable(std::move(table)));
    // Loading stops at the name already present and isn't undone: the table read before it stays,
    // the one after it is never reached.
    EXPECT_FALSE(data.LoadDataFromDataArray(MakeFile({"before", "t", "after"})));
    EXPECT_TRUE(data.GetTable("before"));
    EXPECT_FALSE(data.GetTable("after"));
}

TEST(MasterData, RefusesDamagedFiles) {
    const std::string good = MakeFile({"a", "b"});
    const std::string wrongMark = "x" + good.substr(1);
    std::string huge = good;
    // The length follows the mark and the version, four bytes each, so it starts at byte 8.
    huge.replace(8, 4, "\xff\xff\xff\x7f");
    // The last number counts the tables left after the failure. It is 1 where a complete table
    // precedes the fault. The handwritten bodies contain zero bytes, so their strings need an
    // explicit length.
    const struct {
        const char* name;
        std::string bytes;
        int tables;
    } cases[] = {
        {"empty", "", 0},
        {"wrong mark", wrongMark, 0},
        {"header only", good.substr(0, 32), 0},
        {"cut", good.substr(0, good.size() - 3), 0},
        {"one byte more", good + "x", 0},
        {"claims to be huge", huge, 0},
        {"older format", Pack(std::string(2, '\0'), -1, 999), 0},
        {"longer than its header says", Pack(std::string(8, '\0'), 7), 0},
        {"a table that isn't there", Pack(std::string("\2\0\1\0a\0\0\0\0\0\0", 11)), 1},
        {"a record without columns", Pack(std::string("\1\0\1\0a\0\0\0\0\1\0\0\0", 13)), 0},
        {"an unknown type", Pack(std::string("\1\0\1\0a\1\0\1\0c\5\0\0\0\0", 15)), 0},
        {"many records, no data", Pack(std::string("\1\0\1\0a\1\0\1\0c\1\0\0\xff\xff", 15)), 0},
    };
    for (const auto& test : cases) {
        MasterData data;
        EXPECT_FALSE(data.LoadDataFromDataArray(test.bytes)) << test.name;
        EXPECT_EQ(data.TableCount(), test.tables) << test.name;
    }
    MasterData data;
    // Versions above 1000 are accepted, while 999 is refused above. Bytes left in the body after
    // the last table are ignored, unlike bytes left after the packed data.
    EXPECT_TRUE(data.LoadDataFromDataArray(Pack(std::string("\0\0behind the last table", 23), -1, 5000)));
}

}  // namespace
