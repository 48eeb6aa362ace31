/*
 * Checks the layer that cuts a serialized message into packages and the reader that joins them
 * again. Each package starts with a header of 14 bytes, which the tests read and alter in place
 * through Number and SetNumber. Packages go into PackageReader::Receive in whatever pieces they
 * come, and Next hands out one message, or one error, at a time. The scrambling table is shared by
 * the whole process, so a test that replaces it has to put it back.
 */
#include "data/protocol/Packages.h"

#include <gtest/gtest.h>

#include "data/protocol/MsgHelper.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "data/protocol/schema/Login.pb.h"
#include "data/protocol/schema/MsgType.pb.h"
#include "engine/base/Format.h"

using namespace game;

namespace {

// A message that takes exactly so many bytes.
Msg::HelloWorldReq MessageOfSize(size_t size) {
    Msg::HelloWorldReq message;
    for (size_t i = 0; message.ByteSizeLong() < size; ++i)
        message.mutable_text()->push_back(static_cast<char>(i * i >> 3));
    while (message.ByteSizeLong() > size) message.mutable_text()->pop_back();
    // Where the length prefix grows, one more character adds two bytes: a text of 127 has a length
    // of one byte, a text of 128 one of two. A size in such a gap comes out one byte short, so a
    // caller that needs the exact size has to check it.
    return message;
}

// The type is a parameter of its own, so a test can send a message under another message's id.
std::vector<std::string> Cut(const google::protobuf::Message& message, int type = Msg::HelloWorldReqType) {
    std::vector<std::string> packages;
    EXPECT_EQ(CutIntoPackages(message, type, [&](std::string package) { packages.push_back(package); }), 0u);
    return packages;
}

// Numbers are stored low byte first: c5 09 at offset 8 is 0x09C5, or 2501. The casts keep a byte
// from 0x80 up from turning negative where char is signed.
int Number(const std::string& package, int offset) {
    return static_cast<uint8_t>(package[offset]) | static_cast<uint8_t>(package[offset + 1]) << 8;
}

void SetNumber(std::string& package, int offset, int value) {
    package[offset] = static_cast<char>(value);
    package[offset + 1] = static_cast<char>(value >> 8);
}

TEST(PackagesTest, AMessageIsCutIntoBlocksAndTheLastMayBeEmpty) {
    const std::string bytes = Cut(Msg::HelloWorldReq()).front();
    // The header in order: package size (2 bytes, here 14), block size (2), message size (4),
    // message type (2), index of the block (2) and index of the last block (2). The length is
    // given to the string because the zeros would end it.
    EXPECT_EQ(bytes, std::string("\x0e\0\0\0\0\0\0\0\xc5\x09\0\0\0\0", 14));

    struct Case {
        size_t size;
        // The expected size of each block, where -1 leaves it unchecked.
        std::vector<int> blocks;
    };
    // A message has size / 3600 + 1 blocks. Thus 3600 bytes need a second, empty block, and
    // 100,000 bytes need 27 + 1 = 28.
    for (const Case& c : {Case{3599, {3599}}, Case{3600, {3600, 0}}, Case{3601, {3600, 1}},
                          Case{7200, {3600, 3600, 0}}, Case{100'000, std::vector<int>(28, -1)}}) {
        const Msg::HelloWorldReq message = MessageOfSize(c.size);
        ASSERT_EQ(message.ByteSizeLong(), c.size);
        const auto packages = Cut(message);
        ASSERT_EQ(packages.size(), c.blocks.size());
        PackageReader reader;
        for (size_t i = 0; i < packages.size(); ++i) {
            EXPECT_EQ(Number(packages[i], 0), static_cast<int>(packages[i].size()));
            if (c.blocks[i] >= 0) EXPECT_EQ(Number(packages[i], 2), c.blocks[i]);
            EXPECT_EQ(Number(packages[i], 10), static_cast<int>(i));
            EXPECT_EQ(Number(packages[i], 12), static_cast<int>(packages.size() - 1));
            // No message may come out before its last package is in.
            EXPECT_EQ(reader.Next().message, nullptr);
            reader.Receive(packages[i]);
        }
        const auto result = reader.Next();
        ASSERT_NE(result.message, nullptr) << result.errorText;
        EXPECT_EQ(result.message->SerializeAsString(), message.SerializeAsString());
    }
}

TEST(PackagesTest, BytesMayComeInAnyPieces) {
    std::string stream;
    for (const size_t size : {5, 4000, 0})
        for (const std::string& package : Cut(MessageOfSize(size))) stream += package;
    // Pieces of 1 and 13 bytes split even the header, while 100,000 delivers the three messages at
    // once, so Next has to be called until it has nothing more.
    for (const size_t piece : {1, 13, 1000, 100'000}) {
        PackageReader reader;
        std::vector<size_t> sizes;
        for (size_t at = 0; at < stream.size(); at += piece) {
            reader.Receive(std::string_view(stream).substr(at, piece));
            while (const auto message = reader.Next().message) sizes.push_back(message->ByteSizeLong());
        }
        EXPECT_EQ(sizes, (std::vector<size_t>{5, 4000, 0})) << "pieces of " << piece;
    }
}

TEST(PackagesTest, ScramblesTheBeginningAndEveryFourthByteBeyond) {
    std::string bytes(200, '\0');
    // Zeros show which bytes are touched: those that are no longer zero.
    Scramble(bytes.data(), bytes.size());
    for (size_t i = 0; i < bytes.size(); ++i) {
        const bool expected = i < PackageDefine::EncryptionStrictLength || i % 4 == 0;
        EXPECT_EQ(bytes[i] != 0, expected) << i;
    }
    // Scrambling twice restores the data, so one function serves both directions.
    Scramble(bytes.data(), bytes.size());
    EXPECT_EQ(bytes, std::string(200, '\0'));
}

TEST(PackagesTest, CorruptDataAreToldApart) {
    const auto good = Cut(MessageOfSize(5000));
    struct Case {
        const char* what;
        std::function<void(std::vector<std::string>&)> damage;
        const char* error;
    };
    // The message of 5000 bytes has two blocks. Its size is stored as 88 13 00 00 from offset 4,
    // so 0x80 at offset 7 makes it 0x80001388, which is -2147478648 as a signed number, and 0x7f
    // makes it 2130711432. In the case with too many blocks, the 5000 in the error text is this
    // size too, not the number written at offset 12.
    const Case cases[] = {
        {"a size below the header's", [](auto& p) { SetNumber(p[0], 0, 13); },
         "Error occured while HandleReceivingData(), package header may corrupt."},
        {"a package that no block fills", [](auto& p) { SetNumber(p[0], 0, 4015); },
         "Error occured while HandleReceivingData(), package header may corrupt."},
        {"more blocks than the largest message has", [](auto& p) { SetNumber(p[0], 12, 5000); },
         "Receive package from server but its message is too large, "
         "msgType=HelloWorldReqType, msgSize=5000"},
        {"the first block is missing", [](auto& p) { p.erase(p.begin()); },
         "Receive package from server but package first BlockIndex is incorrect, msgType=HelloWorldReqType"},
        {"a block twice", [](auto& p) { p[1] = p[0]; },
         "Receive package from server but package header is incorrect, msgType=HelloWorldReqType"},
        {"another message in between", [](auto& p) { SetNumber(p[1], 8, Msg::PurchaseReqType); },
         "Receive package from server but package header is incorrect, msgType=HelloWorldReqType"},
        {"damaged bytes", [](auto& p) { p[1][14] ^= 0x55; },
         "Receive package from server but package header is incorrect, msgType=HelloWorldReqType"},
        {"a block larger than any", [](auto& p) { SetNumber(p[0], 2, 8193); },
         "Receive package from server but package header is incorrect, msgType=HelloWorldReqType"},
        {"a message that grows beyond its size", [](auto& p) { SetNumber(p[0], 4, 4500); },
         "Receive msg data from server but total received data is not equal to msg sizd, "
         "msgType=HelloWorldReqType, receivedSize=5000, msgSize=4500"},
        {"a negative size", [](auto& p) { p[0][7] = '\x80'; },
         "Receive msg data from server but total received data is not equal to msg sizd, "
         "msgType=HelloWorldReqType, receivedSize=5000, msgSize=-2147478648"},
        {"a size of two gigabytes", [](auto& p) { p[0][7] = '\x7f'; },
         "Receive package from server but its message is too large, "
         "msgType=HelloWorldReqType, msgSize=2130711432"},
    };
    for (const Case& c : cases) {
        auto packages = good;
        c.damage(packages);
        PackageReader reader;
        PackageReader::Result result;
        for (const std::string& package : packages)
            if (result.error == GameConnectionError::NoError) result = reader.Receive(package);
        // Damage may show in Receive or not until Next. The first error is kept, and nothing is
        // handed in after it.
        if (result.error == GameConnectionError::NoError) result = reader.Next();
        EXPECT_EQ(result.error, GameConnectionError::ReceivedDataIsCorrupt) << c.what;
        EXPECT_EQ(result.errorText, c.error) << c.what;
    }
}

TEST(PackagesTest, AMessageThatDoesNotParseIsCorruptAndAnUnknownOneIsOnlyLost) {
    PackageReader reader;
    Msg::UpdatePlayerNameReq name;
    name.set_name("\xff\xff\xff");  // where another message has a record
    for (const std::string& package : Cut(name, Msg::SyncPlayerDataAnsType)) reader.Receive(package);
    EXPECT_EQ(reader.Next().errorText, "Deserialize msg failed, msgType=SyncPlayerDataAnsType, msgSize=5");

    reader.Clear();
    // The + 0 turns the enum value into an int, so that both elements of the list have one type.
    for (const int type : {Msg::PingReqType + 0, 4711})
        for (const std::string& package : Cut(name, type)) reader.Receive(package);
    // A good message behind the two unknown ones shows that each of those costs one call of Next
    // and leaves the stream intact.
    for (const std::string& package : Cut(Msg::HelloWorldReq())) reader.Receive(package);
    EXPECT_EQ(reader.Next().errorText, "Receive a unregistered msg, msgType=PingReqType");
    EXPECT_EQ(reader.Next().errorText, "Receive a unregistered msg, msgType=4711");
    EXPECT_NE(reader.Next().message, nullptr);
}

TEST(PackagesTest, TheScramblingTableCanBeReplaced) {
    const PackageDefine::Key builtIn = PackageDefine::EncryptionKey();
    EXPECT_FALSE(PackageDefine::SetEncryptionKey("00ff"));
    EXPECT_FALSE(PackageDefine::SetEncryptionKey(std::string(47, '0') + "x"));
    EXPECT_EQ(PackageDefine::EncryptionKey(), builtIn);
    // The table takes 48 hex digits for 24 bytes. A refused text, too short or with another
    // character in it, leaves the table as it was.
    EXPECT_TRUE(PackageDefine::SetEncryptionKey(std::string(46, '0') + "a7"));
    EXPECT_EQ(PackageDefine::EncryptionKey().back(), 0xa7);

    std::string digits;
    for (const uint8_t byte : builtIn) digits += engine::Format("{0:X2}", byte);
    // Put back for the tests that run later in this process.
    EXPECT_TRUE(PackageDefine::SetEncryptionKey(digits));
    EXPECT_EQ(PackageDefine::EncryptionKey(), builtIn);
}

TEST(PackagesTest, AMessageLargerThanAnyAnswerIsRefusedAtItsFirstPackage) {
    std::string package = Cut(MessageOfSize(4000)).front();
    // Offset 6 is the upper half of the message size: 17 << 4 is 272, and 272 * 65536 is 17 MiB.
    // The second package is never handed in, so the refusal can't wait for it.
    SetNumber(package, 6, 17 << 4);  // 17 MiB
    PackageReader reader;
    reader.Receive(package);
    EXPECT_EQ(reader.Next().error, GameConnectionError::ReceivedDataIsCorrupt);
}

}  // namespace
