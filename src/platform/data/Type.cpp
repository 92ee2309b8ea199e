#include "platform/data/Type.h"

#include "platform/data/SplitNames.h"

void FieldCollector::Add(const char* names, const Member* members) {
    SplitNames(names, [&](std::string_view name) {
        const auto offset = static_cast<const std::byte*>(members->place) - record;
        fields.push_back({name, static_cast<uint32_t>(offset), members->type});
        members++;
    });
}
