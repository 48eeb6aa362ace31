#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <list>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace google::protobuf {
class Message;
}

// What travels on the connection, in both directions. A message is cut into blocks; each is compressed (LZ4),
// scrambled, and sent behind a header of 14 bytes, all numbers little-endian:
//
//     0   2 bytes   PackageSize           of the whole package
//     2   2         OriginalPackageSize   of the block before compression; 0: nothing follows
//     4   4         MsgSize               of the whole message
//     8   2         MsgType
//     10  2         BlockIndex            from 0
//     12  2         MaxBlockIndex         MsgSize / 3600, so the last block may be empty
namespace game {

struct PackageDefine {
    static constexpr size_t PackageHeaderSize = 14;
    static constexpr size_t PackageDataBlockSize = 3600;
    static constexpr size_t PackageDataMaxSize = 4000;  // of a compressed block
    static constexpr size_t EncryptionKeySize = 24;
    static constexpr size_t EncryptionStrictLength = EncryptionKeySize * 4;  // every byte up to here
    static constexpr size_t EncryptionCharOffset = 4;                        // every fourth beyond

    // The scrambling table. Client and server must have the same one.
    using Key = std::array<uint8_t, EncryptionKeySize>;
    static const Key& EncryptionKey();
    // Takes another table, written as 48 hexadecimal digits, before anything is sent. False when it is none.
    static bool SetEncryptionKey(std::string_view hexadecimal);
};

// Scrambles, and brings scrambled bytes back.
void Scramble(char* data, size_t size);

// Hands the message's packages to `queue`, in order. Stops at a block that is too large even compressed, and
// returns that size; 0 when all went well.
using PackageQueue = std::function<void(std::string package)>;
size_t CutIntoPackages(const google::protobuf::Message& message, int32_t msgType, const PackageQueue& queue);
size_t CutIntoPackages(std::string_view serialized, int32_t msgType, const PackageQueue& queue);

enum class GameConnectionError : int32_t {
    NoError = 0,
    SocketError = 1,
    ReceivedDataIsCorrupt = 2,
    UngisteredMsgReceived = 3,  // only this message is lost
};

// Cuts the received bytes into packages, and joins those into messages. It trusts nothing that it reads.
class PackageReader {
public:
    struct Result {
        std::shared_ptr<google::protobuf::Message> message;  // none as long as none is complete
        GameConnectionError error = GameConnectionError::NoError;
        std::string errorText;
    };

    // Takes bytes as they come, in pieces of any size.
    Result Receive(std::string_view bytes);
    // The next whole message. After corrupt data the reader is of no more use.
    Result Next();
    void Clear();
    bool HasWholeMessage() const;

private:
    struct Package {
        uint16_t PackageSize, OriginalPackageSize;
        int32_t MsgSize;
        uint16_t MsgType, BlockIndex, MaxBlockIndex;
        std::string Data;
    };

    bool Join(Package& package);  // appends its data to joined_; false when it can't be unpacked

    std::string stream_;  // the beginning of the next package
    std::list<Package> packages_;
    std::string joined_;
};

}  // namespace game
