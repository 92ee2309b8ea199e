#include "platform/text/Parse.h"

#include <charconv>
#include <cmath>

#include "platform/text/Letters.h"

namespace {
template <class T>
std::optional<T> Read(std::string_view text) {
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    T value{};
    const char* end = text.data() + text.size();
    const auto [rest, error] = std::from_chars(text.data(), end, value);
    if (error != std::errc() || rest != end) return std::nullopt;
    return value;
}

template <class Real>
std::optional<Real> ReadReal(std::string_view text, const Culture& culture) {
    text = Text::Trim(text);
    std::string plain;
    const size_t point = text.find(culture.decimalPoint);
    if (culture.decimalPoint != '.' || text.substr(0, point).find(culture.groupSeparator) != text.npos) {
        for (size_t i = 0; i < text.size();) {
            if (i < point && text.substr(i).starts_with(culture.groupSeparator)) {
                i += culture.groupSeparator.size();
            } else {
                plain += i == point ? '.' : text[i];
                i++;
            }
        }
        text = plain;
    }
    const std::optional<Real> value = Read<Real>(text);
    return value && std::isfinite(*value) ? value : std::nullopt;
}
}  // namespace

template <>
std::optional<int32_t> Parse(std::string_view text, const Culture&) {
    return Read<int32_t>(Text::Trim(text));
}
template <>
std::optional<int64_t> Parse(std::string_view text, const Culture&) {
    return Read<int64_t>(Text::Trim(text));
}
template <>
std::optional<float> Parse(std::string_view text, const Culture& culture) {
    return ReadReal<float>(text, culture);
}
template <>
std::optional<double> Parse(std::string_view text, const Culture& culture) {
    return ReadReal<double>(text, culture);
}
template <>
std::optional<bool> Parse(std::string_view text, const Culture&) {
    const std::string word = Text::ToLower(Text::Trim(text));
    if (word == "true") return true;
    if (word == "false") return false;
    return std::nullopt;
}
