/*
 * Packs files into the bytes of one archive, and reads single files back from such an archive on
 * disk. Open reads and checks the index once; after that the object doesn't change, and Read
 * fetches one file's bytes by the offset kept in memory. Names and entries share their positions,
 * and look-ups are binary searches, so they rest on the strict order that Write makes and
 * ReadIndex demands. Hashes are taken of the bytes as stored, so damage shows before anything is
 * unpacked.
 */
#include "engine/assets/Bundle.h"

#include <fcntl.h>
#include <lz4.h>
#include <lz4hc.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <stdexcept>

#include "engine/base/Bytes.h"
#include "engine/base/Log.h"
#include "engine/system/Files.h"

namespace engine {
namespace {

constexpr std::string_view Mark = "HEXBUNDL";
constexpr size_t HeadSize = Mark.size() + sizeof(Hash) + sizeof(uint32_t);
// LZ4 can't compress by more than this factor. A file that claims more is damaged, and no memory is allocated
// for it.
constexpr uint64_t TightestPacking = 255;

// pread takes its offset as an argument and leaves the descriptor's own position alone, so several
// threads can read through one descriptor. A call may give fewer bytes than asked for, hence the
// loop. If the file ends early the result is none, not a shortened string.
std::optional<std::string> ReadPart(int file, uint64_t offset, size_t size) {
    std::string bytes(size, '\0');
    for (size_t done = 0; done < size;) {
        const ssize_t count =
            pread(file, bytes.data() + done, size - done, static_cast<off_t>(offset + done));
        if (count <= 0) return {};
        done += static_cast<size_t>(count);
    }
    return bytes;
}

// Gives either an LZ4 block shorter than the input or the input itself, and Read tells them apart
// by comparing the sizes. For 1000 bytes the limit is 1000 / 8 * 7 = 875: a block of 874 is kept,
// one of 875 isn't. Below 8 bytes the limit is 0, so the input stays as it is.
std::string Pack(std::string_view bytes) {
    std::string packed(static_cast<size_t>(LZ4_compressBound(static_cast<int>(bytes.size()))), '\0');
    const int size = LZ4_compress_HC(bytes.data(), packed.data(), static_cast<int>(bytes.size()),
                                     static_cast<int>(packed.size()), LZ4HC_CLEVEL_DEFAULT);
    packed.resize(static_cast<size_t>(std::max(size, 0)));
    // Pictures and the like hardly shrink: then reading them as they are is quicker.
    return size > 0 && packed.size() < bytes.size() / 8 * 7 ? packed : std::string(bytes);
}

}  // namespace

std::shared_ptr<const Bundle> Bundle::Open(const std::filesystem::path& path) {
    const std::shared_ptr<Bundle> bundle(new Bundle);
    bundle->path_ = path;
    bundle->file_ = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (bundle->file_ < 0) {
        Log::Error("The bundle {0} can't be opened", path.string());
        return nullptr;
    }
    if (!bundle->ReadIndex()) {
        Log::Error("The bundle {0} is damaged", path.string());
        return nullptr;
    }
    return bundle;
}

Bundle::~Bundle() {
    if (file_ >= 0) close(file_);
}

bool Bundle::ReadIndex() {
    struct stat info {};
    if (fstat(file_, &info) != 0 || !S_ISREG(info.st_mode)) return false;
    const auto fileSize = static_cast<uint64_t>(info.st_size);
    const auto head = ReadPart(file_, 0, HeadSize);
    if (!head || !head->starts_with(Mark)) return false;
    ByteReader headReader(std::string_view(*head).substr(Mark.size()));
    const auto indexHash = headReader.Read<Hash>();
    const auto indexSize = headReader.Read<uint32_t>();
    // The head was read in full, so the file has at least HeadSize bytes and the subtraction
    // doesn't wrap around.
    if (indexSize > fileSize - HeadSize) return false;
    const auto index = ReadPart(file_, HeadSize, indexSize);
    if (!index || Hash::Of(*index) != indexHash) return false;

    std::string_view last;
    uint64_t offset = HeadSize + indexSize;
    for (ByteReader reader(*index); reader.Left() > 0;) {
        const std::string_view name = reader.Take(reader.Read<uint16_t>());
        Entry entry{};
        entry.offset = offset;
        entry.stored = reader.Read<uint32_t>();
        entry.size = reader.Read<uint32_t>();
        entry.hash = reader.Read<Hash>();
        // last starts empty, so this refuses an empty name too, besides one out of order or there
        // twice.
        if (!reader.IsWhole() || name <= last) return false;
        // With 10 stored bytes, real sizes from 10 to 2550 pass. With none stored, only 0 does.
        if (entry.stored > entry.size || entry.size > TightestPacking * entry.stored) return false;
        last = name;
        // Counted before the name is judged: the bytes of a refused file still take up room, and
        // without them the offsets of later files would be wrong.
        offset += entry.stored;
        if (!Files::StaysInFolder(name)) {
            Log::Error("The bundle {0} has a file with the name \"{1}\", which is refused", path_.string(),
                       name);
            continue;
        }
        names_.emplace_back(name);
        entries_.push_back(entry);
    }
    // The files must fill the rest exactly, so a bundle that was cut short or lengthened fails
    // here without its files being read.
    return offset == fileSize;
}

bool Bundle::Has(std::string_view name) const {
    return std::binary_search(names_.begin(), names_.end(), name);
}

std::optional<std::string> Bundle::Read(std::string_view name) const {
    const auto found = std::lower_bound(names_.begin(), names_.end(), name);
    if (found == names_.end() || *found != name) return {};
    const Entry& entry = entries_[static_cast<size_t>(found - names_.begin())];
    auto stored = ReadPart(file_, entry.offset, entry.stored);
    if (stored && Hash::Of(*stored) != entry.hash) stored.reset();
    if (stored && entry.stored != entry.size) {
        std::string bytes(entry.size, '\0');
        const int size = LZ4_decompress_safe(stored->data(), bytes.data(), static_cast<int>(stored->size()),
                                             static_cast<int>(bytes.size()));
        // A malformed block gives a negative number. One that unpacks to fewer bytes than the
        // index says is refused as well.
        if (size >= 0 && static_cast<uint32_t>(size) == entry.size) {
            stored = std::move(bytes);
        } else {
            stored.reset();
        }
    }
    if (!stored) Log::Error("{0} is damaged in the bundle {1}", name, path_.string());
    return stored;
}

std::string Bundle::Write(std::vector<File> files) {
    std::sort(files.begin(), files.end(), [](const File& a, const File& b) { return a.name < b.name; });
    ByteWriter index;
    std::string data;
    std::string_view last;
    for (const File& file : files) {
        // Sorting has put equal names side by side, so comparing with the last one finds every
        // duplicate.
        if (!Files::StaysInFolder(file.name) || file.name.size() > UINT16_MAX || file.name == last)
            throw std::invalid_argument("A bundle can't have a file with the name \"" + file.name + "\"");
        if (file.bytes.size() > LZ4_MAX_INPUT_SIZE)
            throw std::invalid_argument(file.name + " is too large for a bundle");
        last = file.name;
        const std::string stored = Pack(file.bytes);
        index.Write(static_cast<uint16_t>(file.name.size()));
        index.bytes += file.name;
        index.Write(static_cast<uint32_t>(stored.size()));
        index.Write(static_cast<uint32_t>(file.bytes.size()));
        index.Write(Hash::Of(stored));
        data += stored;
    }
    ByteWriter bundle;
    bundle.bytes = Mark;
    // The index holds the hash of each file's stored bytes, so this hash covers them indirectly.
    // Offsets aren't written; ReadIndex adds them up from the stored sizes.
    bundle.Write(Hash::Of(index.bytes));
    bundle.Write(static_cast<uint32_t>(index.bytes.size()));
    return std::move(bundle.bytes) + index.bytes + data;
}

}  // namespace engine
