#pragma once
#include <string>
#include <string_view>

#include "platform/data/DataReader.h"
#include "platform/data/OrderedMap.h"

/// Notes what is wrong with content whose single values make sense. Assets use it at the end of `Read`.
class ContentCheck {
public:
    ContentCheck(const Json& content, DataReader& reader) : content(content), reader(reader) {}

    /// What is wrong unless `holds`. What lies further down is named like "npcKeys/3".
    void That(bool holds, std::string_view field, std::string_view problem) const;
    /// The field names an asset that is loaded later.
    void Exists(std::string_view field, const std::string& key) const;
    /// Every member of the enumeration has an entry. `None` needs none.
    template <NamedEnum E, class V>
    void Complete(std::string_view field, const OrderedMap<E, V>& map) const {
        for (const EnumNames::Member& member : EnumNamesOf(E{}).members) {
            const bool found = member.name == "None" || map.Contains(static_cast<E>(member.value));
            That(found, field, std::string(member.name) + " is missing");
        }
    }

private:
    const Json& content;
    DataReader& reader;
};
