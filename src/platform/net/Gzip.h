#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>

struct z_stream_s;

namespace Gzip {
std::string Compress(std::string_view text);
/// None when the data is damaged or would become longer than this.
std::optional<std::string> Decompress(std::string_view data, size_t mostBytes);

/// Unpacks piece by piece, so that no frame has to wait for a large text.
class Unpacker {
public:
    enum class State { Going, Done, Damaged, TooLarge };

    Unpacker(std::string data, size_t mostBytes);
    ~Unpacker();
    /// Adds this many bytes to the text, and a few more.
    State Go(size_t bytes);

    std::string text;

private:
    const std::string data;
    const size_t mostBytes;
    std::unique_ptr<z_stream_s> stream;
    State state = State::Going;
};
}  // namespace Gzip
