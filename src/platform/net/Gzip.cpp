#include "platform/net/Gzip.h"

#include <zlib.h>

namespace {
constexpr int gzipFormat = 16 + MAX_WBITS;

z_stream StreamOf(std::string_view input) {
    z_stream stream{};
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(input.data()));
    stream.avail_in = static_cast<uInt>(input.size());
    return stream;
}
}  // namespace

std::string Gzip::Compress(std::string_view text) {
    z_stream stream = StreamOf(text);
    deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, gzipFormat, 8, Z_DEFAULT_STRATEGY);
    std::string data(deflateBound(&stream, text.size()), '\0');
    stream.next_out = reinterpret_cast<Bytef*>(data.data());
    stream.avail_out = static_cast<uInt>(data.size());
    deflate(&stream, Z_FINISH);
    data.resize(stream.total_out);
    deflateEnd(&stream);
    return data;
}

std::optional<std::string> Gzip::Decompress(std::string_view data, size_t mostBytes) {
    z_stream stream = StreamOf(data);
    inflateInit2(&stream, gzipFormat);
    std::string text;
    char block[16384];
    int result = Z_OK;
    while (result == Z_OK && text.size() <= mostBytes) {
        stream.next_out = reinterpret_cast<Bytef*>(block);
        stream.avail_out = sizeof block;
        result = inflate(&stream, Z_NO_FLUSH);
        text.append(block, sizeof block - stream.avail_out);
    }
    inflateEnd(&stream);
    if (result != Z_STREAM_END || text.size() > mostBytes) return std::nullopt;
    return text;
}
