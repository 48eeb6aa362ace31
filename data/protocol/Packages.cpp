/*
 * Turns messages into packages for the wire, and received bytes back into messages.
 * CutIntoPackages() compresses, scrambles and frames the blocks one by one. On the way back
 * Receive() splits the stream at the sizes in the headers and queues the packages; Next() joins as
 * many as the front one announces, with Join() undoing both steps, and parses the result. Both
 * directions share one scrambling key, which must stay the same as long as packages are on their
 * way.
 */
#include "data/protocol/Packages.h"

#include <google/protobuf/message.h>
#include <lz4.h>

#include <algorithm>
#include <charconv>

#include "data/protocol/MsgHelper.h"
#include "engine/base/Format.h"

namespace game {
namespace {

constexpr size_t WorkBufferSize = 8192;  // for packing a block, and the most that one may unpack to
constexpr size_t LargestPackage = PackageDefine::PackageHeaderSize + PackageDefine::PackageDataMaxSize;
constexpr size_t SmallestJoinBuffer = 4096;  // messages are joined up to here, even if they claim less

PackageDefine::Key key{0x5b, 0xe1, 0x2c, 0x97, 0x40, 0xd8, 0x73, 0x1e, 0xa6, 0x0f, 0xc4, 0x39,
                       0x8d, 0x62, 0xfb, 0x14, 0xb7, 0x4a, 0x91, 0x2d, 0xe8, 0x56, 0x03, 0xcf};

template <class T>
void Put(std::string& package, size_t offset, T value) {
    // Writes the lowest byte first, whatever the machine's own order is: 3600, or 0x0e10, becomes
    // 10 0e. The package must already reach to offset + sizeof(T).
    for (size_t i = 0; i < sizeof(T); ++i) package[offset + i] = static_cast<char>(value >> (8 * i));
}

// Far above the largest answer, a whole account. Unpacked and read, a message can take a hundred times its
// size.
constexpr int32_t MostMessageBytes = 16 << 20;

template <class T>
T Read(std::string_view bytes, size_t offset) {
    uint32_t value = 0;
    // The step through uint8_t matters where char is signed: 0x90 would otherwise widen to
    // 0xffffff90 and set all the higher bytes.
    for (size_t i = 0; i < sizeof(T); ++i)
        value |= static_cast<uint32_t>(static_cast<uint8_t>(bytes[offset + i])) << (8 * i);
    return static_cast<T>(value);
}

template <class... Args>
PackageReader::Result Corrupt(std::string_view format, const Args&... args) {
    return {nullptr, GameConnectionError::ReceivedDataIsCorrupt, engine::Format(format, args...)};
}

}  // namespace

const PackageDefine::Key& PackageDefine::EncryptionKey() { return key; }

bool PackageDefine::SetEncryptionKey(std::string_view hexadecimal) {
    // Read into a copy first, so that a bad digit half way leaves the present key as it was.
    Key read{};
    if (hexadecimal.size() != 2 * read.size()) return false;
    for (size_t i = 0; i < read.size(); ++i) {
        const char* digits = hexadecimal.data() + 2 * i;
        // from_chars stops at the first character that is no hexadecimal digit: of "5g" it takes
        // one, and the pointer falls short.
        if (std::from_chars(digits, digits + 2, read[i], 16).ptr != digits + 2) return false;
    }
    key = read;
    return true;
}

// XOR undoes itself, so the same call scrambles and restores. Bytes 0 to 95 are all changed, then
// 96, 100, 104 and so on. The key moves on with each byte changed, not with the position: byte 100
// takes key[1], not key[4].
void Scramble(char* data, size_t size) {
    size_t index = 0;
    for (size_t at = 0; at < size;) {
        data[at] = static_cast<char>(data[at] ^ key[index]);
        at += at < PackageDefine::EncryptionStrictLength ? 1 : PackageDefine::EncryptionCharOffset;
        if (++index == key.size()) index = 0;
    }
}

size_t CutIntoPackages(const google::protobuf::Message& message, int32_t msgType, const PackageQueue& queue) {
    return CutIntoPackages(message.SerializeAsString(), msgType, queue);
}

size_t CutIntoPackages(std::string_view bytes, int32_t msgType, const PackageQueue& queue) {
    constexpr size_t Header = PackageDefine::PackageHeaderSize, Block = PackageDefine::PackageDataBlockSize;
    char compressed[WorkBufferSize];
    // 8000 bytes give blocks of 3600, 3600 and 800, while 7200 give 3600, 3600 and 0. An empty
    // message still sends one bare header.
    const size_t lastBlock = bytes.size() / Block;
    for (size_t i = 0; i <= lastBlock; ++i) {
        const size_t original = std::min(bytes.size() - i * Block, Block);
        size_t size = 0;
        if (original > 0) {
            // LZ4 makes 3600 bytes grow to 3630 at most, so the buffer has room for any block.
            // Compressing comes before scrambling, which breaks up the repetitions that LZ4 lives
            // on.
            size = LZ4_compress_default(bytes.data() + i * Block, compressed, static_cast<int>(original),
                                        sizeof compressed);
            if (size > PackageDefine::PackageDataMaxSize) return size;
            Scramble(compressed, size);
        }
        std::string package(Header + size, '\0');
        Put(package, 0, static_cast<uint16_t>(package.size()));
        Put(package, 2, static_cast<uint16_t>(original));
        Put(package, 4, static_cast<uint32_t>(bytes.size()));
        Put(package, 8, static_cast<uint16_t>(msgType));
        Put(package, 10, static_cast<uint16_t>(i));
        Put(package, 12, static_cast<uint16_t>(lastBlock));
        std::copy_n(compressed, size, package.begin() + Header);
        queue(std::move(package));
    }
    return 0;
}

PackageReader::Result PackageReader::Receive(std::string_view bytes) {
    stream_ += bytes;
    std::string_view rest = stream_;
    Result result;
    while (rest.size() >= PackageDefine::PackageHeaderSize) {
        const auto size = Read<uint16_t>(rest, 0);
        if (size < PackageDefine::PackageHeaderSize || size > LargestPackage) {
            // The damaged header stays at the front of stream_, so later calls stop here too until
            // Clear(). Packages cut before it stay queued.
            result = Corrupt("Error occured while HandleReceivingData(), package header may corrupt.");
            break;
        }
        if (rest.size() < size) break;
        packages_.push_back({size, Read<uint16_t>(rest, 2), Read<int32_t>(rest, 4), Read<uint16_t>(rest, 8),
                             Read<uint16_t>(rest, 10), Read<uint16_t>(rest, 12),
                             std::string(rest.substr(PackageDefine::PackageHeaderSize,
                                                     size - PackageDefine::PackageHeaderSize))});
        rest.remove_prefix(size);
    }
    stream_.erase(0, stream_.size() - rest.size());
    return result;
}

PackageReader::Result PackageReader::Next() {
    if (packages_.empty()) return {};
    const uint16_t type = packages_.front().MsgType, lastBlock = packages_.front().MaxBlockIndex;
    const int32_t msgSize = packages_.front().MsgSize;
    const auto typeName = [type] { return MsgHelper::GetMsgTypeName(type); };
    if (packages_.front().BlockIndex != 0) {
        return Corrupt("Receive package from server but package first BlockIndex is incorrect, msgType={0}",
                       typeName());
    }
    // Checked before the waiting below, so that a false header can't make the reader collect up to
    // 65536 packages first. 16 MB allow a lastBlock up to 4660.
    if (msgSize > MostMessageBytes || lastBlock > MostMessageBytes / PackageDefine::PackageDataBlockSize) {
        return Corrupt("Receive package from server but its message is too large, msgType={0}, msgSize={1}",
                       typeName(), msgSize);
    }
    // An empty result without an error means that more must come. A lastBlock of 2 needs three
    // packages.
    if (packages_.size() <= lastBlock) return {};

    // The size comes from the network: it limits what is joined, but nothing is allocated for it beforehand.
    const size_t limit = std::max<int64_t>(msgSize, SmallestJoinBuffer);
    const auto wrongSize = [&](size_t received) {
        return Corrupt(
            "Receive msg data from server but total received data is not equal to msg sizd, msgType={0}, "
            "receivedSize={1}, msgSize={2}",
            typeName(), received, msgSize);
    };
    joined_.clear();
    for (size_t i = 0; i <= lastBlock; ++i) {
        Package& package = packages_.front();
        if (package.MsgType != type || package.BlockIndex != i || !Join(package)) {
            return Corrupt("Receive package from server but package header is incorrect, msgType={0}",
                           typeName());
        }
        if (joined_.size() > limit) return wrongSize(joined_.size());
        packages_.pop_front();
    }
    if (msgSize < 0 || joined_.size() != static_cast<size_t>(msgSize)) return wrongSize(joined_.size());

    const google::protobuf::Message* parser = MsgHelper::GetMsgParser(type);
    if (!parser) {
        // The packages of this message are out of the queue by now, so the next call begins with
        // the message behind it.
        return {nullptr, GameConnectionError::UngisteredMsgReceived,
                engine::Format("Receive a unregistered msg, msgType={0}", typeName())};
    }
    MessagePointer message(parser->New());
    if (!message->ParseFromArray(joined_.data(), msgSize))
        return Corrupt("Deserialize msg failed, msgType={0}, msgSize={1}", typeName(), msgSize);
    return {std::move(message), GameConnectionError::NoError, {}};
}

// Unscrambles in place, so it may run just once for a package: a second run would scramble the
// data again. A block is good when it unpacks to exactly the announced size.
bool PackageReader::Join(Package& package) {
    const auto size = static_cast<int>(package.OriginalPackageSize);
    if (size == 0) return true;
    if (size > static_cast<int>(WorkBufferSize)) return false;
    Scramble(package.Data.data(), package.Data.size());
    const size_t before = joined_.size();
    joined_.resize(before + size);
    return LZ4_decompress_safe(package.Data.data(), joined_.data() + before,
                               static_cast<int>(package.Data.size()), size) == size;
}

// The same condition as in Next() before it joins, by the number of packages alone. Next() may
// still refuse the message.
bool PackageReader::HasWholeMessage() const {
    return !packages_.empty() && packages_.size() > packages_.front().MaxBlockIndex;
}

void PackageReader::Clear() {
    stream_.clear();
    packages_.clear();
}

}  // namespace game
