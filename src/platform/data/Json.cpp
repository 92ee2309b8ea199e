/*
 * Gives typed access to a parsed JSON value, finds members and describes values for messages. A
 * value of another kind yields nothing or an empty list instead of an error, so callers can look
 * things up without asking for the kind first.
 */
#include "platform/data/Json.h"

#include <fmt/format.h>

#include <cmath>

#include "platform/text/NumberFormat.h"

std::optional<bool> Json::AsBool() const {
    const bool* found = std::get_if<bool>(&value);
    return found ? std::optional(*found) : std::nullopt;
}

std::optional<int64_t> Json::AsInteger() const {
    if (const auto* integer = std::get_if<int64_t>(&value)) return *integer;
    const auto* real = std::get_if<double>(&value);
    // 2^63 is exact as a double, while the largest int64_t is not. So the upper end is excluded
    // and -2^63 is still allowed.
    constexpr double end = 0x1p63;
    // 3.0 counts as 3, 3.5 as no integer. The range is tested before the cast, which is undefined
    // outside it; NaN fails the last comparison, as it equals nothing.
    if (!real || *real < -end || *real >= end || *real != std::trunc(*real)) return {};
    return static_cast<int64_t>(*real);
}

std::optional<double> Json::AsNumber() const {
    if (const auto* real = std::get_if<double>(&value)) return *real;
    const auto* integer = std::get_if<int64_t>(&value);
    // Beyond 2^53 the double can be a rounded value.
    return integer ? std::optional(static_cast<double>(*integer)) : std::nullopt;
}

const std::vector<Json>& Json::Items() const {
    // Static, so that the returned reference stays valid.
    static const std::vector<Json> none;
    const auto* items = std::get_if<std::vector<Json>>(&value);
    return items ? *items : none;
}

const std::vector<Json::Member>& Json::Members() const {
    static const std::vector<Member> none;
    const auto* members = std::get_if<std::vector<Member>>(&value);
    return members ? *members : none;
}

const Json* Json::Find(std::string_view name) const {
    for (const auto& [member, found] : Members()) {
        // If a name occurs twice, the first one counts.
        if (member == name) return &found;
    }
    return nullptr;
}

const Json* Json::FindPath(std::string_view path) const {
    const size_t dot = path.find('.');
    const Json* found = Find(path.substr(0, dot));
    // "wheels.size" finds "wheels", then "size" within it. Without a dot the whole path is one
    // name, so a member with a dot in its name can't be reached this way.
    return found && dot != path.npos ? found->FindPath(path.substr(dot + 1)) : found;
}

std::string Json::Describe() const {
    constexpr size_t mostShown = 40;
    switch (kind) {
        case Kind::Null:
            return "null";
        case Kind::Bool:
            // The values are taken without a test here and below: `kind` must agree with what
            // `value` holds.
            return *AsBool() ? "true" : "false";
        case Kind::Integer:
            return std::to_string(*AsInteger());
        case Kind::Real:
            return ToJsonText(*AsNumber());
        case Kind::Text:
            return AsText()->size() <= mostShown ? fmt::format("the text \"{}\"", *AsText()) : "a long text";
        case Kind::List:
            return "a list";
        case Kind::Object:
            return "an object";
    }
    return {};
}

JsonError::JsonError(std::string_view source, uint32_t line, std::string_view problem)
    : runtime_error(fmt::format("{}:{}: {}", source.empty() ? "JSON" : source, line, problem)) {}
