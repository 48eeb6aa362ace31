/*
 * Saves values under a name and loads them back, whole, damaged, as another type or with a disk
 * that fails. A type lists its fields once; values are turned into stored objects, encoded to
 * bytes and kept as text in the settings, and loading goes the same way back. The tests hold to
 * one distinction: what was never saved, or has another type, is silently nothing, while damaged
 * data is reported in the log. Player data and the asset index have functions of their own on top
 * of this.
 */
#include "framework/shared/DataStorage.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/system/Settings.h"
#include "framework/shared/ParameterManager.h"
#include "tests/support/Driver.h"

using namespace game;
using engine::Settings;

namespace {

struct Record {
    std::string Name;
    int64_t Id = 0;
    double Share = 0;
    std::map<std::string, int32_t> Counts;
    std::vector<ParameterOption> Options;

    static constexpr const char* StoredAs = "Record";
    // Self can be const or not, so a single list of fields serves both saving and loading.
    template <class Self, class Field>
    static void StoredFields(Self& self, Field field) {
        field("Name", self.Name);
        field("Id", self.Id);
        field("Share", self.Share);
        field("Counts", self.Counts);
        field("Options", self.Options);
    }
};

// The same record as an older version of the game knew it.
struct OldRecord {
    int64_t Id = 0;

    // The same name as in Record, so that what one has saved can be read as the other.
    static constexpr const char* StoredAs = "Record";
    template <class Self, class Field>
    static void StoredFields(Self& self, Field field) {
        field("Id", self.Id);
    }
};

class DataStorageTest : public testing::Test {
protected:
    // From now on nothing reaches the disk: a file stands where the folder should be.
    void BreakTheDisk() {
        std::filesystem::rename(driver.GameData(), driver.DataFolder() / "gone");
        // The stream is a temporary that closes at the end of the statement, so the file exists
        // from here on.
        std::ofstream(driver.GameData()) << "in the way";
    }
    Driver driver;
};

TEST_F(DataStorageTest, BringsWholeValuesBack) {
    // Chosen to be lost easily: quotes and a letter beyond ASCII, a number that needs more than 32
    // bits, a fraction that binary can't hold exactly, and an empty key.
    Record record{"Ä \"quoted\"", -1LL << 40, 0.1, {{"", 1}, {"b", -2}}, {{}, {}}};
    record.Options[1].LanguageIndex = 3;
    DataStorage::Save("r", record);
    const auto read = DataStorage::Load<Record>("r");
    ASSERT_TRUE(read);
    EXPECT_EQ(read->Name, record.Name);
    EXPECT_EQ(read->Id, record.Id);
    EXPECT_EQ(read->Share, record.Share);
    EXPECT_EQ(read->Counts, record.Counts);
    EXPECT_EQ(read->Options[1].LanguageIndex, 3);
    EXPECT_EQ(read->Options[1].BgmVolume, 0.8f);

    const std::vector<ZibuAttribute> attributes{ZibuAttribute::Dark, ZibuAttribute::Fire};
    DataStorage::SaveBeginAttribute(attributes);
    EXPECT_EQ(DataStorage::LoadBeginAttribute(), attributes);
    // An empty list that was saved comes back as an empty list. The skill below was never saved
    // and gives nothing at all.
    DataStorage::SaveDropRate({});
    EXPECT_EQ(DataStorage::LoadDropRate(), std::vector<float>());
    EXPECT_EQ(DataStorage::LoadBeginSkill(), std::nullopt);
    EXPECT_TRUE(driver.Log().empty());
}

TEST_F(DataStorageTest, ARecordMayGainFields) {
    DataStorage::Save("r", OldRecord{5});
    const auto read = DataStorage::Load<Record>("r");
    ASSERT_TRUE(read);
    EXPECT_EQ(read->Id, 5);
    // A field missing from the stored value keeps the default the record was made with.
    EXPECT_EQ(read->Name, "");
}

TEST_F(DataStorageTest, StoresTheRecordFormat) {
    DataStorage::Save("text", std::string("5"));
    // Compares the exact text, because a change that Save and Load both follow would go unnoticed
    // when values are merely read back.
    EXPECT_EQ(Settings::GetString("text"), "AAEAAAD/////AQAAAAAAAAAGAQAAAAE1Cw==");
    // Whatever follows the end record doesn't count.
    Settings::SetString("text", "AAEAAAD/////AQAAAAAAAAAGAQAAAAE1CwAAAAAAAAAA");
    EXPECT_EQ(DataStorage::Load<std::string>("text"), "5");
}

TEST_F(DataStorageTest, AnotherTypeIsNothingAndADamagedValueIsReported) {
    DataStorage::Save("list", std::vector<int32_t>{1, 2});
    // Types must match exactly: whole numbers are not read as floats, nor as attributes.
    EXPECT_EQ(DataStorage::Load<std::vector<float>>("list"), std::nullopt);
    EXPECT_EQ(DataStorage::Load<std::vector<ZibuAttribute>>("list"), std::nullopt);
    EXPECT_EQ(DataStorage::Load<std::string>("list"), std::nullopt);
    EXPECT_TRUE(driver.Log().empty());

    Settings::SetInt("number", 5);
    const struct {
        const char* text;
        const char* report;
    } cases[] = {{"", "Load data failed: No data found!"},
                 {"?!", "Load data failed: "},
                 {"AAEAAAD/////AQAAAAAAAAAG", "it ends too early"},
                 {"AAEAAAD/////AQAAAAAAAAAQAQAAAP///38L", "a count is too large"}};
    for (const auto& test : cases) {
        // Without this, the report of an earlier case could satisfy the check of a later one.
        driver.ForgetLog();
        Settings::SetString("text", test.text);
        EXPECT_EQ(DataStorage::Load<std::string>("text"), std::nullopt);
        EXPECT_TRUE(driver.HasLogged(test.report)) << test.report;
    }
    driver.ForgetLog();
    // An integer stands under this name instead of a stored text, which counts as damage and is
    // reported.
    EXPECT_EQ(DataStorage::Load<std::string>("number"), std::nullopt);
    EXPECT_TRUE(driver.HasLogged("Load data failed: "));
}

// Every byte in turn is changed, or is the last one. The reader may refuse that, but never read beyond the
// end, or allocate without limit.
TEST_F(DataStorageTest, ReadsDamagedValuesSafely) {
    Record record{"name", 1, 2, {{"a", 1}, {"b", 2}}, {{}, {}}};
    const std::string whole = EncodeStored(ToStored(record));
    // Only std::runtime_error counts as a refusal. Another exception, such as std::bad_alloc from
    // a huge count, leaves the function and fails the test.
    const auto tryIt = [](const std::string& bytes) {
        try {
            Record read;
            FromStored(DecodeStored(bytes), read);
        } catch (const std::runtime_error&) {
        }
    };
    for (size_t i = 0; i < whole.size(); ++i) {
        tryIt(whole.substr(0, i));
        for (const char value : {'\x00', '\x01', '\x10', '\x7f', '\xff'}) {
            std::string damaged = whole;
            damaged[i] = value;
            tryIt(damaged);
        }
    }
    std::string nested = whole.substr(0, 17);
    // A reader that calls itself for each of the 100000 pieces could run out of stack, so it has
    // to stop with an error. The length 9 is given because the piece contains zeros, at which a
    // plain C string would end.
    for (int i = 0; i < 100'000; ++i) nested.append("\x10\0\0\0\0\x01\0\0\0", 9);
    EXPECT_THROW(DecodeStored(nested), std::runtime_error);
}

TEST_F(DataStorageTest, AFailedSaveKeepsTheOldValue) {
    DataStorage::Save("text", std::string("old"));
    BreakTheDisk();
    DataStorage::Save("text", std::string("new"));
    EXPECT_TRUE(driver.HasLogged("Save data failed: "));
    // The folder has been moved away, so this comes from memory, where the failed save must not
    // leave the new value either.
    EXPECT_EQ(DataStorage::Load<std::string>("text"), "old");
}

TEST_F(DataStorageTest, KeepsThePlayersDataWithItsSize) {
    // Not 0 at first, so that the check below shows that a failed load resets it.
    int32_t size = 9;
    std::optional<std::string> data;
    EXPECT_FALSE(DataStorage::SavePlayerData(-1, SaveDataType::All, "x", 1));
    EXPECT_FALSE(DataStorage::SavePlayerData(1234, SaveDataType::All, "", 1));
    EXPECT_TRUE(driver.HasLogged("because of invalid parameters"));
    EXPECT_FALSE(DataStorage::LoadPlayerData(1234, SaveDataType::All, size, data));
    EXPECT_EQ(size, 0);

    // The length is given because the first byte is a zero. Such bytes have to survive being kept
    // as text.
    const std::string bytes("\x00\xff{}", 4);
    EXPECT_TRUE(DataStorage::SavePlayerData(1234, SaveDataType::All, bytes, 70));
    EXPECT_TRUE(Settings::Has("PlayerDataSize.All.1234") && Settings::Has("PlayerData.All.1234"));
    EXPECT_TRUE(DataStorage::LoadPlayerData(1234, SaveDataType::All, size, data));
    // The size is kept as the caller gave it, 70, and not taken from the 4 bytes of data.
    EXPECT_EQ(size, 70);
    EXPECT_EQ(data, bytes);
    EXPECT_FALSE(DataStorage::LoadPlayerData(1234, SaveDataType::Common, size, data));

    Settings::Delete("PlayerData.All.1234");
    // True means that a size was found. The data may still be missing, so callers have to check
    // both.
    EXPECT_TRUE(DataStorage::LoadPlayerData(1234, SaveDataType::All, size, data));
    EXPECT_EQ(data, std::nullopt);
}

// A size that belongs to other data would keep the account out at every later login.
TEST_F(DataStorageTest, APlayersDataAndSizeAreReplacedTogetherOrNotAtAll) {
    DataStorage::SavePlayerData(1, SaveDataType::All, "old", 30);
    BreakTheDisk();
    EXPECT_FALSE(DataStorage::SavePlayerData(1, SaveDataType::All, "newer", 50));
    // This player had nothing before, so neither the size nor the data may remain after the
    // failure.
    EXPECT_FALSE(DataStorage::SavePlayerData(2, SaveDataType::All, "first", 50));
    int32_t size = 0;
    std::optional<std::string> data;
    EXPECT_TRUE(DataStorage::LoadPlayerData(1, SaveDataType::All, size, data));
    EXPECT_EQ(size, 30);
    EXPECT_EQ(data, "old");
    EXPECT_FALSE(DataStorage::LoadPlayerData(2, SaveDataType::All, size, data));
}

TEST_F(DataStorageTest, KeepsTheIndexOfTheAssetCache) {
    EXPECT_EQ(DataStorage::LoadCachedBundle(), std::nullopt);
    // The second entry is left at its defaults, and the first has bytes at both ends of the range,
    // 0 and 255.
    DataStorage::CachedBundles bundles{{"ui/common", {"common.bundle", {0, 0xab, 255}}}, {"b", {}}};
    DataStorage::SaveCachedBundle(bundles);
    EXPECT_EQ(DataStorage::LoadCachedBundle(), bundles);

    DataStorage::Save("Cached AssetBundles", std::string("no map"));
    // Something unreadable under this name gives an empty index and a report, where a name that
    // was never saved gives nothing.
    EXPECT_EQ(DataStorage::LoadCachedBundle(), DataStorage::CachedBundles());
    EXPECT_TRUE(driver.HasLogged("Load data failed: "));
    DataStorage::DeleteCachedBundle();
    EXPECT_EQ(DataStorage::LoadCachedBundle(), std::nullopt);
}

}  // namespace
