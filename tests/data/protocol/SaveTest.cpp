/*
 * Checks the saved record on two levels: as JSON going through SaveLoadData, and as the
 * LZ4-compressed bytes that a login leaves in DataStorage. The fixture reads the storage directly
 * and decompresses by itself, so the tests see what was really stored. Damaged records go in
 * through the same storage before a login starts, and the login's message, requests and final
 * state show how it coped.
 */
#include <gtest/gtest.h>
#include <lz4.h>

#include "data/protocol/SaveLoadData.h"
#include "framework/shared/DataStorage.h"
#include "tests/support/Online.h"

using namespace game;

namespace {

TEST(SaveLoadDataTest, IsWrittenWithoutItsDefaults) {
    SaveLoadData record;
    EXPECT_EQ(record.ToJson(), "{}");
    record.IsFirstTimeLoadData = false;
    EXPECT_EQ(record.ToJson(), R"({"fl":false})");
    record.LastReceivedLoginBonusTime = 1'700'000'000'000;
    // Goes in as 20003, 7 and is expected back as 7, 20003: the keys are sorted as numbers, since
    // as text 20003 would come first.
    record.PreviousItemNumList = {{20003, 5}, {7, 1}};
    // A list that is set but empty is written as [], while one that was never set is left out.
    record.PrevCharaDataIdList.emplace();
    // Too large for 32 bits, so the ids must stay 64 bits wide both ways.
    record.LastFollowerIdList = {5'000'000'000};
    record.DeckIdForDuel = 2;
    const std::string json = R"({"fl":false,"itemPrev":{"7":1,"20003":5},"charaPrev":[],"deckIdDuel":2,)"
                             R"("followerPrev":[5000000000],"loginbonus_tm":1700000000000})";
    EXPECT_EQ(record.ToJson(), json);
    EXPECT_EQ(SaveLoadData::FromJson(json).ToJson(), json);
}

TEST(SaveLoadDataTest, IsReadOrRefusedAsAWhole) {
    EXPECT_TRUE(SaveLoadData::FromJson(R"({"unknown":[1]})").IsFirstTimeLoadData);
    for (const char* damaged : {"", "[]", "{", R"({"fl":1})", R"({"itemPrev":[1]})", R"({"charaPrev":["a"]})",
                                R"({"itemPrev":{"x":1}})", R"({"deckIdQ":"1"})"})
        EXPECT_ANY_THROW(SaveLoadData::FromJson(damaged)) << damaged;
}

class SaveTest : public ::testing::Test {
protected:
    std::optional<std::string> Stored(int64_t account) {
        int32_t size = 0;
        std::optional<std::string> bytes;
        if (!DataStorage::LoadPlayerData(account, SaveDataType::Common, size, bytes)) return {};
        std::string text(size, '\0');
        // LZ4 returns the number of bytes it wrote, so this also proves that the size stored
        // beside the bytes is the uncompressed length.
        EXPECT_EQ(LZ4_decompress_safe(bytes->data(), text.data(), static_cast<int>(bytes->size()), size),
                  size);
        return text;
    }
    static void Store(int32_t size, std::string_view bytes) {
        DataStorage::SavePlayerData(Online::Account, SaveDataType::Common, bytes, size);
    }

    Online online;
};

TEST_F(SaveTest, ALoginLeavesARecord) {
    EXPECT_EQ(Stored(Online::Account), std::nullopt);
    ASSERT_TRUE(online.Login());
    EXPECT_TRUE(Stored(Online::Account).value_or("").starts_with(R"({"fl":false)"));

    online.player.TestingMode = true;
    online.accountId = "7002";
    ASSERT_TRUE(online.Login());
    EXPECT_EQ(Stored(7002), std::nullopt);
}

TEST_F(SaveTest, ADamagedRecordFailsOneLoginAndIsGone) {
    constexpr int Size = 4000, Room = LZ4_COMPRESSBOUND(Size);
    const std::string text(Size, 'x');
    std::string compressed(Room, '\0');
    compressed.resize(LZ4_compress_default(text.data(), compressed.data(), Size, Room));
    struct Case {
        const char* what;
        int32_t size;
        std::string bytes;
    };
    // The first case decompresses well and fails as JSON; the second claims 3999 bytes for a text
    // of 4000.
    for (const Case& c : {Case{"no JSON", 4000, compressed}, Case{"another size", 3999, compressed},
                          Case{"no compressed data", 10, "something"}, Case{"negative", -5, "something"},
                          Case{"two gigabytes", 2'000'000'000, "something"}}) {
        Store(c.size, c.bytes);
        online.manager.StartOver();
        online.manager.Login();
        ASSERT_TRUE(online.Until([&] { return !online.screens.panel.empty(); })) << c.what;
        EXPECT_EQ(online.screens.panel, "LocalResourceIsCorrupt") << c.what;
        EXPECT_TRUE(online.server.Requests().empty()) << c.what;
    }
    // Nothing new was stored since the last failure, so this login can succeed only if the damaged
    // record is gone.
    online.screens.Press(online.screens.ok);
    ASSERT_TRUE(online.Until([&] { return !online.manager.IsLoginPending(); }));
    EXPECT_EQ(online.player.GetLoginState(), LoginState::Logined);
    EXPECT_TRUE(Stored(Online::Account).value_or("").starts_with(R"({"fl":false)"));
}

}  // namespace
