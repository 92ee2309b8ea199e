#pragma once
#include <string>
#include <string_view>

#include "platform/data/Json.h"
#include "platform/data/Type.h"

// Saved records, as the preferences store keeps them, and always in the same text for the same record:
//
//     {"$type":"Garage::Car","name":"Taxi","wheels":{"$type":"List<Integer>","$values":[17,17]},"owner":null}
//
// A save can only make objects of registered classes, where a field may hold them. Members that the class no
// longer has are skipped; what is missing or null keeps its default.

std::string WriteRecord(const Type& type, const void* record);
template <IsDescribed T>
std::string WriteRecord(const T& record) {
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
