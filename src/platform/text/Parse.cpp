/*
 * Reads numbers and truth values strictly: the trimmed text must be used up to its end, or there
 * is no value. Whole numbers go straight to Read, while real ones first lose their thousands
 * separators in ReadReal.
 */
#include "platform/text/Parse.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <string>

#include "platform/text/Letters.h"

namespace {
template <class T>
std::optional<T> Read(std::string_view text) {
    // from_chars knows no leading plus. "+-5" keeps its plus and so fails.
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    T value{};
    const char* end = text.data() + text.size();
    const auto [rest, error] = std::from_chars(text.data(), end, value);
    if (error != std::errc() || rest != end) return std::nullopt;
    return value;
}

template <class Real>
std::optional<Real> ReadReal(std::string_view text) {
    std::string plain(Text::Trim(text));
    const auto point = std::ranges::find(plain, '.');
    // Only commas before the point go: "1,234.5" is read, "1.2,3" is not.
    plain.erase(std::remove(plain.begin(), point, ','), point);
    const std::optional<Real> value = Read<Real>(plain);
    // from_chars also accepts "inf" and "nan", which are turned away here.
    return value && std::isfinite(*value) ? value : std::nullopt;
}
}  // namespace

template <>
std::optional<int32_t> Parse(std::string_view text) {
    return Read<int32_t>(Text::Trim(text));
}
template <>
std::optional<int64_t> Parse(std::string_view text) {
    return Read<int64_t>(Text::Trim(text));
}
template <>
std::optional<float> Parse(std::string_view text) {
    return ReadReal<float>(text);
}
template <>
std::optional<double> Parse(std::string_view text) {
    return ReadReal<double>(text);
}
template <>
std::optional<bool> Parse(std::string_view text) {
    const std::string word = Text::ToLower(Text::Trim(text));
    if (word == "true") return true;
    if (word == "false") return false;
    return std::nullopt;
}
