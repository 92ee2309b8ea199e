#pragma once
#include <string>
#include <string_view>

#include "platform/data/Json.h"
#include "platform/data/JsonWriter.h"
#include "platform/data/Type.h"

// Saved records, as the preferences store keeps them, and always in the same text for the same record:
//
//     {"$type":"Garage::Car","name":"Taxi","wheels":{"$type":"List<Integer>","$values":[17,17]},"owner":null}
//
// A save can only make objects of registered classes, where a field may hold them. Members that the class no
// longer has are skipped; what is missing or null keeps its default.

/// A record, or what a list or map holds. The records within it are checked when they are first written.
constexpr bool HasSavedName(const Type& type) {
    if (type.kind == Type::Kind::Record) return type.savedAs;
    return !type.element || HasSavedName(*type.element);
}

std::string WriteRecord(const Type& type, const void* record);
template <IsDescribed T>
std::string WriteRecord(const T& record) {
    static_assert(HasSavedName(typeOf<T>), "This record is saved, so it needs SAVED_AS");
    return WriteRecord(typeOf<T>, &record);
}

void ReadRecord(std::string_view text, const Type& type, void* to, std::string_view source = {});
/// Throws a `JsonError` when the text is no such record. `source` names the key or file in its message.
template <IsDescribed T>
T ReadRecord(std::string_view text, std::string_view source = {}) {
    T record{};
    ReadRecord(text, typeOf<T>, &record, source);
    return record;
}
/// For a list, element by element: those that can't be read are left out. Answers what was wrong with the
/// last of them, or nothing.
std::string ReadSoundItems(std::string_view text, const Type& list, void* to, std::string_view source = {});

// Messages, as services on the net take and send them:
//
//     struct Player { std::optional<std::string> Display_name; std::optional<int> Level; ... };
//     {"display_name":"Ann"}
//
// Members are called as in the class, but begin with a small letter. Those without a value are left out. On
// reading, members that the class doesn't have are skipped.

std::string NameInMessage(std::string_view field);

template <IsDescribed T>
std::string WriteMessage(const T& record) {
    JsonWriter writer(JsonWriter::Form::Message);
    writer.Value(record);
    return std::move(writer.text);
}

void ReadMessage(const Json& from, const Type& type, void* to);
/// Throws a `JsonError` when a value is none that its member can hold.
template <IsDescribed T>
T ReadMessage(const Json& from) {
    T record{};
    ReadMessage(from, typeOf<T>, &record);
    return record;
}
