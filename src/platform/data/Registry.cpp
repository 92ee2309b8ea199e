#include "platform/data/Registry.h"

#include <map>
#include <typeindex>

#include "platform/data/Nearest.h"
#include "platform/data/TypeName.h"

namespace {
struct Table {
    std::map<std::string, ClassInfo, std::less<>> byName;
    std::map<std::type_index, const ClassInfo*> byType;
};
Table& Get() {
    static Table table;
    return table;
}

std::string_view ShortName(std::string_view name) {
    const size_t colon = name.rfind(':');
    return colon == name.npos ? name : name.substr(colon + 1);
}

}  // namespace

void Registry::Add(const std::type_info& info, const Type* type, Described* (*make)()) {
    std::string name = TypeName(info);
    const ClassInfo& added = Get().byName.insert_or_assign(name, ClassInfo{name, type, make}).first->second;
    Get().byType[info] = &added;
}

const ClassInfo* Registry::Find(std::string_view name) {
    const Table& table = Get();
    if (const auto exact = table.byName.find(name); exact != table.byName.end()) return &exact->second;
    const ClassInfo* found = nullptr;
    for (const auto& [full, info] : table.byName) {
        if (ShortName(full) != name) continue;
        if (found) return nullptr;  // two namespaces have it: data must say which
        found = &info;
    }
    return found;
}

const ClassInfo* Registry::Find(const std::type_info& type) {
    const auto found = Get().byType.find(type);
    return found == Get().byType.end() ? nullptr : found->second;
}

std::string Registry::Nearest(std::string_view name) {
    ::Nearest nearest(ShortName(name));
    std::string found;
    for (const auto& [full, info] : Get().byName) {
        if (nearest.Consider(ShortName(full))) found = full;
    }
    return found;
}
