/*
 * Holds the parts of type descriptions that need no template: reading enumerations and map keys,
 * and listing the fields of a class. Collect runs the visit, which hands Add the macro's text and
 * the members' addresses. FieldsOf keeps the result, so this happens once per class.
 */
#include "platform/data/Type.h"

#include <charconv>

#include "platform/data/Json.h"
#include "platform/data/JsonWriter.h"
#include "platform/data/SplitNames.h"

template struct ListOf<int>;
template struct ListOf<float>;
template struct ListOf<std::string>;
template void AssignValue<std::string>(void*, const void*);
template void AssignValue<std::vector<int>>(void*, const void*);
template void AssignValue<std::vector<float>>(void*, const void*);
template void AssignValue<std::vector<std::string>>(void*, const void*);

// A number is taken if it fits an int, whether or not a member has it; an unknown name fails and
// leaves value alone.
bool ReadEnum(const Json& from, const EnumNames& names, int& value) {
    const std::string* name = from.AsText();
    const std::optional<int64_t> number = from.AsInteger();
    if (!name && (!number || !std::in_range<int>(*number))) return false;
    const std::optional<int> member = name ? names.ValueOf(*name) : static_cast<int>(*number);
    if (member) value = *member;
    return member.has_value();
}

bool ReadKey(std::string_view text, const Type& key, void* to) {
    // Tried as a text first, for names and dates. Then "17" is read as the number 17, while "17a"
    // fails, as the number must reach the end.
    if (key.read(Json(std::string(text)), to)) return true;
    int64_t number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() && key.read(Json(number), to);
}

void WriteEnum(JsonWriter& to, const EnumNames& names, int value) { to.Enum(names, value); }

// Names and members run in step, so the first name belongs to members[0]; the offset is the
// member's distance from the start of the record.
void FieldCollector::Add(const char* names, const Member* members) {
    SplitNames(names, [&](std::string_view name) {
        const auto offset = static_cast<const std::byte*>(members->place) - record;
        fields.push_back({name, static_cast<uint32_t>(offset), members->type});
        members++;
    });
}

const std::vector<Field>& FieldCollector::Collect(const void* record,
                                                  void (*visit)(FieldCollector&, const void*)) {
    FieldCollector collector(record);
    visit(collector, record);
    // The vector is on the heap and outlives the collector, which only refers to it.
    return collector.fields;
}
