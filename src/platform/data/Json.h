#pragma once
#include <cstdint>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

/// A JSON value as it was read: what data files, saves and replies hold before a described type takes it.
/// Members keep their order, and every value knows its line.
class Json {
public:
    enum class Kind : uint8_t { Null, Bool, Integer, Real, Text, List, Object };
    using Member = std::pair<std::string, Json>;

    Json() = default;
    explicit Json(std::string text) : kind(Kind::Text), value(std::move(text)) {}
    explicit Json(int64_t number) : kind(Kind::Integer), value(number) {}
    explicit Json(double number) : kind(Kind::Real), value(number) {}
    /// Throws a `JsonError`. `source` names the file or key in its message. Comments that begin with // are
    /// skipped.
    static Json Parse(std::string_view text, std::string_view source = {});

    /// So deep may lists and objects stand in each other.
    static constexpr int mostDepth = 64;

    Kind kind = Kind::Null;
    uint32_t line = 0;

    bool IsNull() const { return kind == Kind::Null; }

    // None when the value is of another kind.

    std::optional<bool> AsBool() const;
    std::optional<int64_t> AsInteger() const;  // a real number only when it is whole
    std::optional<double> AsNumber() const;
    const std::string* AsText() const { return std::get_if<std::string>(&value); }

    /// The elements of a list; empty for any other kind.
    const std::vector<Json>& Items() const;
    /// The members of an object, in order; empty for any other kind.
    const std::vector<Member>& Members() const;
    /// A member by name, or none.
    const Json* Find(std::string_view name) const;
    /// A member further down: "settings.cloud.enabled". None when there is none.
    const Json* FindPath(std::string_view path) const;
    /// A short word for what it is, for messages: "a list", "the text \"abc\"".
    std::string Describe() const;

private:
    friend class JsonParser;
    std::variant<std::monostate, bool, int64_t, double, std::string, std::vector<Json>, std::vector<Member>>
        value;
};

struct JsonError : std::runtime_error {
    JsonError(std::string_view source, uint32_t line, std::string_view problem);
};
