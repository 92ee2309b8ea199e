/*
 * Converts colours between text, floats and packed bytes; the text has red first, while the packed
 * form has red in its lowest byte.
 */
#include "platform/drawing/Colour.h"

#include <fmt/format.h>

#include <charconv>

std::optional<Colour> Colour::Parse(std::string_view text) {
    if (text.starts_with('#')) text.remove_prefix(1);
    if (text.size() != 6 && text.size() != 8) return std::nullopt;
    unsigned bits = 0;
    auto [end, error] = std::from_chars(text.begin(), text.end(), bits, 16);
    // Refuses text whose digits end early, such as "12G456", of which only two are read.
    if (error != std::errc() || end != text.end()) return std::nullopt;
    // Without an alpha it is opaque: FF8000 becomes FF8000FF, so that both forms have red in the
    // top byte.
    if (text.size() == 6) bits = bits << 8 | 0xff;
    auto channel = [&](int shift) { return static_cast<float>(bits >> shift & 0xff) / 255; };
    return Colour(channel(24), channel(16), channel(8), channel(0));
}

Colour Colour::Lerp(Colour from, Colour to, float share) {
    auto mix = [&](float a, float b) { return a + (b - a) * share; };
    return {mix(from.r, to.r), mix(from.g, to.g), mix(from.b, to.b), mix(from.a, to.a)};
}

unsigned Colour::Packed() const {
    auto byte = [](float value) {
        // Clamps, then rounds to the nearest: 0.5 gives 127.5 + 0.5, thus 128.
        return static_cast<unsigned>((value < 0 ? 0 : value > 1 ? 1 : value) * 255 + 0.5f);
    };
    return byte(a) << 24 | byte(b) << 16 | byte(g) << 8 | byte(r);
}

std::string ToText(Colour colour) {
    const unsigned abgr = colour.Packed();
    return fmt::format("#{:02X}{:02X}{:02X}{:02X}", abgr & 0xff, abgr >> 8 & 0xff, abgr >> 16 & 0xff,
                       abgr >> 24);
}
