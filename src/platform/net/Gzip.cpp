/*
 * Packs and unpacks gzip with zlib. Compress does it in one call; an Unpacker works in portions
 * and keeps its state between calls of Go, and Decompress is one such call for everything, with a
 * limit on the size.
 */
#include "platform/net/Gzip.h"

#include <zlib.h>

namespace {
// The added 16 makes zlib use gzip's header and checksum instead of its own.
constexpr int gzipFormat = 16 + MAX_WBITS;

// Only points to the input, which must outlive the stream.
z_stream StreamOf(std::string_view input) {
    z_stream stream{};
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(input.data()));
    stream.avail_in = static_cast<uInt>(input.size());
    return stream;
}
}  // namespace

std::string Gzip::Compress(std::string_view text) {
    z_stream stream = StreamOf(text);
    // A frame waits for it.
    deflateInit2(&stream, Z_BEST_SPEED, Z_DEFLATED, gzipFormat, 8, Z_DEFAULT_STRATEGY);
    // Room for the worst case, so that a single deflate finishes.
    std::string data(deflateBound(&stream, text.size()), '\0');
    stream.next_out = reinterpret_cast<Bytef*>(data.data());
    stream.avail_out = static_cast<uInt>(data.size());
    deflate(&stream, Z_FINISH);
    data.resize(stream.total_out);
    deflateEnd(&stream);
    return data;
}

std::optional<std::string> Gzip::Decompress(std::string_view data, size_t mostBytes) {
    Unpacker unpacker(std::string(data), mostBytes);
    // One more than allowed, so that a text of exactly `mostBytes` still runs on to its end mark
    // instead of stopping as Going.
    if (unpacker.Go(mostBytes + 1) != Unpacker::State::Done) return std::nullopt;
    return std::move(unpacker.text);
}

// The stream lives on the heap because zlib remembers its address.
Gzip::Unpacker::Unpacker(std::string packed, size_t mostBytes)
    : data(std::move(packed)), mostBytes(mostBytes), stream(std::make_unique<z_stream>(StreamOf(data))) {
    inflateInit2(stream.get(), gzipFormat);
}

Gzip::Unpacker::~Unpacker() { inflateEnd(stream.get()); }

Gzip::Unpacker::State Gzip::Unpacker::Go(size_t bytes) {
    char block[16384];
    for (const size_t start = text.size(); state == State::Going && text.size() - start < bytes;) {
        stream->next_out = reinterpret_cast<Bytef*>(block);
        stream->avail_out = sizeof block;
        // Input that breaks off makes no more progress, which isn't Z_OK, and so counts as
        // damaged.
        const int result = inflate(stream.get(), Z_NO_FLUSH);
        text.append(block, sizeof block - stream->avail_out);
        if (text.size() > mostBytes) {
            state = State::TooLarge;
        } else if (result != Z_OK) {
            state = result == Z_STREAM_END ? State::Done : State::Damaged;
        }
    }
    return state;
}
