#pragma once
#include <initializer_list>
#include <string>
#include <string_view>
#include <type_traits>

#include "platform/text/NumberFormat.h"

/// What "{0:pattern}" makes of a value. Enumerations give their name, or the number that has none; other
/// types what their `ToText` says.
template <class T>
std::string FormatValue(const T& value, std::string_view pattern, const Culture& culture) {
    if constexpr (std::is_convertible_v<const T&, std::string_view>) {
        return std::string(std::string_view(value));
    } else if constexpr (requires { EnumNamesOf(value); }) {
        const int number = static_cast<int>(value);
        const std::string_view name = EnumNamesOf(value).NameOf(number);
        return name.empty() ? ToText(number) : std::string(name);
    } else if constexpr (requires { ToText(value, pattern, culture); }) {
        return ToText(value, pattern, culture);
    } else if constexpr (requires { value.Format(pattern); }) {
        return pattern.empty() ? ToText(value) : value.Format(pattern);
    } else {
        return ToText(value);
    }
}

/// A value that goes into a text pattern. It refers to the value and lives as long as the call.
struct FormatArgument {
    template <class T>
    explicit FormatArgument(const T& value)
        : value(&value), format([](const void* value, std::string_view pattern, const Culture& culture) {
              return FormatValue(*static_cast<const T*>(value), pattern, culture);
          }) {}

    const void* value;
    std::string (*format)(const void* value, std::string_view pattern, const Culture& culture);
};

namespace Text {
std::string Fill(std::string_view pattern, const Culture& culture,
                 std::initializer_list<FormatArgument> arguments);

/// Fills "{0}", "{1:F1}" (with a pattern of `ToText` or `DateTime::Format`) and "{0,5}" (at least 5 wide,
/// "{0,-5}" to the left); "{{" and "}}" are braces. What fits no argument stays as it is, since patterns come
/// from content.
template <class... Args>
std::string Format(std::string_view pattern, const Args&... args) {
    return Fill(pattern, Culture::Neutral(), {FormatArgument(args)...});
}

/// The same with numbers as the player writes them.
template <class... Args>
std::string FormatLocal(std::string_view pattern, const Args&... args) {
    return Fill(pattern, Culture::Current(), {FormatArgument(args)...});
}
}  // namespace Text
