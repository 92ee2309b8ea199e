#pragma once
#include <optional>
#include <string_view>
#include <type_traits>
#include <vector>

/// The members of an enumeration, in the order of the source.
class EnumNames {
public:
    struct Member {
        std::string_view name;
        int value;
    };
    /// From the text "A, B = 5, C".
    EnumNames(std::string_view enumeration, std::string_view members);
    ~EnumNames();

    std::string_view NameOf(int value) const;  // empty when it is no member
    std::optional<int> ValueOf(std::string_view name) const;

    std::string_view enumeration;
    std::vector<Member> members;
};

/// Declares an enumeration that knows its names: `ENUM(ChestType, Common = 1, Rare, Epic)`. Values are whole
/// numbers. Elsewhere `enum class ChestType;` declares it forward.
#define ENUM(Name, ...)                                    \
    enum class Name { __VA_ARGS__ };                       \
    inline const EnumNames& EnumNamesOf(Name) {            \
        static const EnumNames names(#Name, #__VA_ARGS__); \
        return names;                                      \
    }

template <class E>
concept NamedEnum = std::is_enum_v<E> && requires(E value) { EnumNamesOf(value); };

template <NamedEnum E>
std::string_view NameOf(E value) {
    return EnumNamesOf(value).NameOf(static_cast<int>(value));
}
template <NamedEnum E>
std::optional<E> EnumFrom(std::string_view name) {
    const std::optional<int> value = EnumNamesOf(E{}).ValueOf(name);
    return value ? std::optional(static_cast<E>(*value)) : std::nullopt;
}
