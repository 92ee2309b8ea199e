/*
 * Says which C++ types are single values in data and what error messages call them. Each
 * specialisation adds its `expected` text to BasicFormat, whose Read and Write are compiled in
 * ValueFormat.cpp. The description of a type looks for `expected`; where it exists, the Type gets
 * that text and both functions.
 */
#pragma once
#include <cstdint>
#include <glm/fwd.hpp>
#include <string>

// Declarations are enough, as values pass by reference here; whoever includes the header is spared
// the full classes.
class Json;
class JsonWriter;
struct Colour;
class DateTime;
struct TimeSpan;

/// How a type that is one value in data stands there. Own types join by a specialisation with `expected`,
/// which error messages show, `Read`, which answers false when the data is something else, and `Write`.
template <class T>
struct ValueFormat;

template <class T>
struct BasicFormat {
    // On false, `to` still holds what it held before.
    static bool Read(const Json& from, T& to);
    static void Write(JsonWriter& to, const T& value);
};

template <>
struct ValueFormat<bool> : BasicFormat<bool> {
    static constexpr auto expected = "true or false";
};
template <>
struct ValueFormat<uint8_t> : BasicFormat<uint8_t> {
    // The limits are those that Read enforces: -1 and 256 are both refused.
    static constexpr auto expected = "a whole number from 0 to 255";
};
template <>
struct ValueFormat<uint16_t> : BasicFormat<uint16_t> {
    static constexpr auto expected = "a whole number from 0 to 65535";
};
template <>
struct ValueFormat<uint32_t> : BasicFormat<uint32_t> {
    static constexpr auto expected = "a whole number from 0 to 4294967295";
};
template <>
struct ValueFormat<int32_t> : BasicFormat<int32_t> {
    static constexpr auto expected = "a whole number from -2147483648 to 2147483647";
};
template <>
struct ValueFormat<int64_t> : BasicFormat<int64_t> {
    // No limits are named, since the integer taken from JSON is an int64_t already.
    static constexpr auto expected = "a whole number";
};
template <>
struct ValueFormat<float> : BasicFormat<float> {
    static constexpr auto expected = "a number";
};
template <>
struct ValueFormat<double> : BasicFormat<double> {
    static constexpr auto expected = "a number";
};
template <>
struct ValueFormat<std::string> : BasicFormat<std::string> {
    static constexpr auto expected = "a text";
};
template <>
struct ValueFormat<glm::vec2> : BasicFormat<glm::vec2> {
    // Exactly two numbers: [1] and [1, 2, 3] are both refused.
    static constexpr auto expected = "[x, y]";
};
template <>
struct ValueFormat<glm::vec3> : BasicFormat<glm::vec3> {
    static constexpr auto expected = "[x, y, z]";
};
template <>
struct ValueFormat<glm::vec4> : BasicFormat<glm::vec4> {
    static constexpr auto expected = "[x, y, z, w]";
};
/// As `DegreesOf` gives it.
template <>
struct ValueFormat<glm::quat> : BasicFormat<glm::quat> {
    static constexpr auto expected = "a rotation in degrees, [x, y, z]";
};
/// Holds whatever stands there, for later.
template <>
struct ValueFormat<Json> : BasicFormat<Json> {
    // Read has no case that answers false here, but without this text the type wouldn't count as a
    // value.
    static constexpr auto expected = "any value";
};
template <>
struct ValueFormat<Colour> : BasicFormat<Colour> {
    static constexpr auto expected = "a colour, \"#RRGGBB\" or \"#RRGGBBAA\"";
};
template <>
struct ValueFormat<DateTime> : BasicFormat<DateTime> {
    static constexpr auto expected = "a time such as \"2024-03-05T07:08:09Z\"";
};
template <>
struct ValueFormat<TimeSpan> : BasicFormat<TimeSpan> {
    static constexpr auto expected = "a length of time such as \"07:30:00\" or \"2.07:30:00\" with days";
};
