/*
 * Keeps the one table of registered classes, by C++ type and by name. REGISTER fills it through
 * Add while static objects are built; the finders only read it. The two name indexes point into
 * the entries of the class map, so those entries have to stay where they are.
 */
#include "platform/data/Registry.h"

#include <algorithm>
#include <stdexcept>
#include <typeindex>
#include <unordered_map>

#include "platform/data/Nearest.h"
#include "platform/data/TypeName.h"

namespace {
struct Name {
    const ClassInfo* info;  // none where several classes have it
    size_t depth;           // how many namespaces the class is in
};
using Names = std::unordered_map<std::string_view, Name>;

struct Table {
    std::unordered_map<std::type_index, ClassInfo> classes;
    Names full;
    Names withoutNamespace;
};
// Built on first use, because registrations in other source files may run before the statics here
// would be ready.
Table& Get() {
    static Table table;
    return table;
}

std::string_view ShortName(std::string_view name) {
    const size_t colon = name.rfind(':');
    return colon == name.npos ? name : name.substr(colon + 1);
}

// The class in the fewest namespaces gets the name; a tie leaves it with none. After Garage::Car
// and Shop::Car, with two colons each, Car finds nothing, until a Car outside namespaces, with 0,
// takes the name over.
void AddName(Names& names, std::string_view name, const ClassInfo& info) {
    const auto depth = static_cast<size_t>(std::ranges::count(info.name, ':'));
    const auto [place, isNew] = names.emplace(name, Name{&info, depth});
    if (isNew || depth > place->second.depth) return;
    place->second = {depth < place->second.depth ? &info : nullptr, depth};
}
}  // namespace

void Registry::Add(const std::type_info& type, const Type* description, Described* (*make)()) {
    Table& table = Get();
    const bool isSaved = description && description->savedAs;
    const std::string name = isSaved ? description->savedAs : TypeName(type);
    const auto [place, isNew] = table.classes.emplace(type, ClassInfo{name, description, make});
    if (!isNew) return;
    const ClassInfo& info = place->second;
    // The indexes hold views, so the names must come from the stored info, whose node stays put
    // when the map grows, and not from the local name.
    AddName(table.full, info.name, info);
    AddName(table.withoutNamespace, ShortName(info.name), info);
}

const ClassInfo* Registry::Find(std::string_view name) {
    const Table& table = Get();
    const auto exact = table.full.find(name);
    // A full name that two classes share ends here with none; the short names aren't tried.
    if (exact != table.full.end()) return exact->second.info;
    const auto found = table.withoutNamespace.find(name);
    return found == table.withoutNamespace.end() ? nullptr : found->second.info;
}

const ClassInfo* Registry::Find(const std::type_info& type) {
    const auto found = Get().classes.find(type);
    return found == Get().classes.end() ? nullptr : &found->second;
}

std::vector<const ClassInfo*> Registry::All() {
    std::vector<const ClassInfo*> all;
    for (const auto& [type, info] : Get().classes) all.push_back(&info);
    return all;
}

const ClassInfo& Registry::ClassOf(const Described& object) {
    if (const ClassInfo* info = Find(typeid(object))) return *info;
    throw std::logic_error(TypeName(typeid(object)) + " is unknown to data: its source file needs REGISTER");
}

Registry::Opened Registry::Open(const Described& object) {
    // Static, since Opened keeps a reference to it.
    static const std::vector<Field> none;
    const Type* type = ClassOf(object).type;
    // The start of the whole object, wherever its base stands in it.
    void* start = const_cast<void*>(dynamic_cast<const void*>(&object));
    return {start, type ? type->fields(start) : none};
}

std::string Registry::Nearest(std::string_view name) {
    ::Nearest nearest(ShortName(name));
    std::string found;
    for (const auto& [type, info] : Get().classes) {
        // Short names are compared, yet the full one is answered; empty when no class was
        // accepted.
        if (nearest.Consider(ShortName(info.name))) found = info.name;
    }
    return found;
}
