/*
 * Packs and unpacks whole strings in memory with zlib. Reading points a stream at the input, and
 * Run calls deflate or inflate until the stream ends, fails or passes the size limit.
 */
#include "engine/base/Gzip.h"

#include <zlib.h>

namespace engine {
namespace {

constexpr int GzipWindow = 15 + 16;  // the largest one, with a .gz file's header

z_stream Reading(std::string_view bytes) {
    z_stream stream{};
    // zlib only reads through this pointer; the cast is for its non-const field. The stream
    // doesn't own the bytes, so they must outlive it.
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
    stream.avail_in = static_cast<uInt>(bytes.size());
    return stream;
}

// Runs until nothing more comes out.
template <class Step>
int Run(z_stream& stream, std::string& out, size_t most, Step step) {
    char buffer[1 << 15];
    int state = Z_OK;
    // The size is checked between blocks, so the output can pass the limit by up to one buffer.
    while (state == Z_OK && out.size() <= most) {
        stream.next_out = reinterpret_cast<Bytef*>(buffer);
        stream.avail_out = sizeof buffer;
        state = step(stream);
        out.append(buffer, sizeof buffer - stream.avail_out);
    }
    return state;
}

}  // namespace

std::string Gzip(std::string_view bytes) {
    z_stream stream = Reading(bytes);
    deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, GzipWindow, 8, Z_DEFAULT_STRATEGY);
    std::string packed;
    // All input is present from the start, so each call can ask to finish. Z_OK then means that
    // the buffer was full and more is to come.
    Run(stream, packed, SIZE_MAX, [](z_stream& s) { return deflate(&s, Z_FINISH); });
    deflateEnd(&stream);
    return packed;
}

std::optional<std::string> Gunzip(std::string_view bytes, size_t most) {
    z_stream stream = Reading(bytes);
    inflateInit2(&stream, GzipWindow);
    std::string unpacked;
    const int state = Run(stream, unpacked, most, [](z_stream& s) { return inflate(&s, Z_NO_FLUSH); });
    inflateEnd(&stream);
    // Input that is cut short never reaches Z_STREAM_END. The size is checked again because the
    // last block may both end the stream and pass the limit.
    if (state != Z_STREAM_END || unpacked.size() > most) return {};
    return unpacked;
}

}  // namespace engine
