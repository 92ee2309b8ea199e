/*
 * Reads and writes the basic value types as JSON. A pair of Read and Write overloads serves each
 * type or family, and BasicFormat, at the end, picks the pair by the type of its argument. A Read
 * that answers false leaves its target as it was, so a default survives bad data.
 */
#include "platform/data/ValueFormat.h"

#include <cmath>
#include <concepts>
#include <glm/vec2.hpp>
#include <glm/vec4.hpp>
#include <limits>

#include "platform/data/Json.h"
#include "platform/data/JsonWriter.h"
#include "platform/drawing/Colour.h"
#include "platform/math/Angles.h"
#include "platform/time/DateTime.h"

namespace {
// How each type, or family of types, is read and written.

template <class T>
bool Take(const std::optional<T>& found, T& to) {
    if (found) to = *found;
    return found.has_value();
}

// bool counts as integral too; these plain functions win over the templates below.
bool Read(const Json& from, bool& to) { return Take(from.AsBool(), to); }
void Write(JsonWriter& to, bool value) { to.Bool(value); }

template <std::integral Int>
bool Read(const Json& from, Int& to) {
    const std::optional<int64_t> value = from.AsInteger();
    // The range is checked before the cast: 256 for a uint8_t is refused instead of becoming 0.
    if (!value || !std::in_range<Int>(*value)) return false;
    to = static_cast<Int>(*value);
    return true;
}
void Write(JsonWriter& to, std::integral auto value) { to.Integer(value); }

template <std::floating_point Real>
bool Read(const Json& from, Real& to) {
    const std::optional<double> value = from.AsNumber();
    // 1e39 is a valid double but beyond the largest float, about 3.4e38, so it is refused for a
    // float.
    if (!value || std::abs(*value) > std::numeric_limits<Real>::max()) return false;
    to = static_cast<Real>(*value);
    return true;
}
void Write(JsonWriter& to, std::floating_point auto value) { to.Real(value); }

bool Read(const Json& from, std::string& to) {
    if (const std::string* text = from.AsText()) to = *text;
    return from.AsText();
}
void Write(JsonWriter& to, const std::string& value) { to.Text(value); }

template <int size>
bool Read(const Json& from, glm::vec<size, float>& to) {
    if (from.Items().size() != size) return false;
    // Filled apart from the target, so that [1, 2, "a"] doesn't leave a half-changed vector.
    glm::vec<size, float> read;
    for (int i = 0; i < size; i++) {
        if (!Read(from.Items()[i], read[i])) return false;
    }
    to = read;
    return true;
}
template <int size>
void Write(JsonWriter& to, const glm::vec<size, float>& value) {
    to.BeginList();
    for (int i = 0; i < size; i++) to.Real(value[i]);
    to.EndList();
}

bool Read(const Json& from, glm::quat& to) {
    // Three angles stand in the data, not the four parts of the quaternion, so a list of four is
    // refused.
    glm::vec3 angles;
    if (!Read(from, angles)) return false;
    to = RotationFrom(angles);
    return true;
}
void Write(JsonWriter& to, const glm::quat& value) { Write(to, DegreesOf(value)); }

bool Read(const Json& from, Json& to) {
    to = from;
    return true;
}
void Write(JsonWriter& to, const Json& value) { to.Value(value); }

// AsText is asked first, so that && keeps a null from being dereferenced when the value is no
// text.
bool Read(const Json& from, Colour& to) { return from.AsText() && Take(Colour::Parse(*from.AsText()), to); }
void Write(JsonWriter& to, const Colour& value) { to.Text(ToText(value)); }

bool Read(const Json& from, DateTime& to) {
    return from.AsText() && Take(DateTime::Parse(*from.AsText()), to);
}
void Write(JsonWriter& to, DateTime value) { to.Text(ToText(value)); }

bool Read(const Json& from, TimeSpan& to) {
    return from.AsText() && Take(TimeSpan::Parse(*from.AsText()), to);
}
void Write(JsonWriter& to, TimeSpan value) { to.Text(ToText(value)); }
}  // namespace

template <class T>
bool BasicFormat<T>::Read(const Json& from, T& to) {
    // The :: passes over the member of the same name. Such a call sees only overloads declared
    // above it, so a new one has to stand before this.
    return ::Read(from, to);
}
template <class T>
void BasicFormat<T>::Write(JsonWriter& to, const T& value) {
    ::Write(to, value);
}

// The bodies above are seen by this source file alone, so a type that uses BasicFormat needs its
// line here to link.
template struct BasicFormat<bool>;
template struct BasicFormat<uint8_t>;
template struct BasicFormat<uint16_t>;
template struct BasicFormat<uint32_t>;
template struct BasicFormat<int32_t>;
template struct BasicFormat<int64_t>;
template struct BasicFormat<float>;
template struct BasicFormat<double>;
template struct BasicFormat<std::string>;
template struct BasicFormat<glm::vec2>;
template struct BasicFormat<glm::vec3>;
template struct BasicFormat<glm::vec4>;
template struct BasicFormat<glm::quat>;
template struct BasicFormat<Json>;
template struct BasicFormat<Colour>;
template struct BasicFormat<DateTime>;
template struct BasicFormat<TimeSpan>;
