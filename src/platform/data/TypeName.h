#pragma once
#include <string>
#include <typeinfo>

/// The name of a class as the source writes it, with its namespaces.
std::string TypeName(const std::type_info& type);
template <class T>
std::string TypeName() {
    return TypeName(typeid(T));
}

/// The name of a described type as saves know it, the same on every machine: what `SAVED_AS` says of a class,
/// "List<Text>".
const std::string& SavedName(const struct Type& type);
