/*
 * Runs zlib in a loop in both directions: Feed supplies input whenever zlib has used up the last
 * piece, and each round appends what landed in a fixed chunk to the output. The loops end when
 * zlib answers anything but Z_OK, which includes the regular end of the stream.
 */
#include "base/io/Deflate.h"

#include <zlib.h>

#include <algorithm>
#include <array>
#include <limits>

namespace qro_base {

namespace {

constexpr size_t CHUNK_SIZE = 64 * 1024;

// Hands over as much as zlib can count.
void Feed(z_stream& stream, std::span<const uint8_t>& rest) {
    // avail_in is narrower than size_t where that has 64 bits: 5 GiB go in as 4294967295 bytes and
    // then 1073741825.
    const size_t count = std::min<size_t>(rest.size(), std::numeric_limits<uInt>::max());
    stream.next_in = const_cast<Bytef*>(rest.data());
    stream.avail_in = static_cast<uInt>(count);
    rest = rest.subspan(count);
}

}  // namespace

std::vector<uint8_t> Inflate(std::span<const uint8_t> data, size_t limit) {
    std::vector<uint8_t> output;
    z_stream stream{};
    if (inflateInit(&stream) != Z_OK)
        return output;
    std::array<uint8_t, CHUNK_SIZE> chunk;
    int result = Z_OK;
    // Cut data ends the loop too: without further input inflate makes no progress and answers
    // Z_BUF_ERROR. The limit is checked between rounds, so the output can pass it by at most one
    // chunk before it is dropped.
    while (result == Z_OK && output.size() <= limit) {
        if (stream.avail_in == 0)
            Feed(stream, data);
        stream.next_out = chunk.data();
        stream.avail_out = CHUNK_SIZE;
        result = inflate(&stream, Z_NO_FLUSH);
        output.insert(output.end(), chunk.begin(), chunk.end() - stream.avail_out);
    }
    inflateEnd(&stream);
    if (output.size() > limit)
        output = {};
    return output;
}

std::vector<uint8_t> Deflate(std::span<const uint8_t> data) {
    std::vector<uint8_t> output;
    z_stream stream{};
    if (deflateInit(&stream, Z_BEST_COMPRESSION) != Z_OK)
        return output;
    std::array<uint8_t, CHUNK_SIZE> chunk;
    int result = Z_OK;
    while (result == Z_OK) {
        if (stream.avail_in == 0)
            Feed(stream, data);
        stream.next_out = chunk.data();
        stream.avail_out = CHUNK_SIZE;
        // Feed has already taken its piece off data, so empty means that zlib holds the last one.
        // From then on each round must pass Z_FINISH until Z_STREAM_END comes.
        result = deflate(&stream, data.empty() ? Z_FINISH : Z_NO_FLUSH);
        output.insert(output.end(), chunk.begin(), chunk.end() - stream.avail_out);
    }
    deflateEnd(&stream);
    return output;
}

}  // namespace qro_base
