#include "platform/data/Registry.h"

#include <algorithm>
#include <map>
#include <typeindex>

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

/// How many letters have to change to make one text the other.
size_t Distance(std::string_view a, std::string_view b) {
    std::vector<size_t> row(b.size() + 1);
    for (size_t j = 0; j <= b.size(); j++) row[j] = j;
    for (size_t i = 1; i <= a.size(); i++) {
        size_t diagonal = row[0];
        row[0] = i;
        for (size_t j = 1; j <= b.size(); j++) {
            const size_t above = row[j];
            row[j] = std::min({row[j - 1] + 1, above + 1, diagonal + (a[i - 1] != b[j - 1])});
            diagonal = above;
        }
    }
    return row[b.size()];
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
    std::string nearest;
    size_t best = name.size() / 2 + 1;
    for (const auto& [full, info] : Get().byName) {
        const size_t distance = Distance(ShortName(name), ShortName(full));
        if (distance >= best) continue;
        best = distance;
        nearest = full;
    }
    return nearest;
}
