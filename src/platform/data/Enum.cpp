/*
 * Turns the source text of an enumeration into names with numbers and looks them up both ways. The
 * names are views, not copies, so the text must outlive the object; ENUM passes literals, which
 * do.
 */
#include "platform/data/Enum.h"

#include <charconv>
#include <stdexcept>
#include <string>

#include "platform/data/SplitNames.h"

EnumNames::EnumNames(std::string_view enumeration, std::string_view text) : enumeration(enumeration) {
    int value = 0;
    SplitNames(text, [&](std::string_view member) {
        if (const size_t equals = member.find('='); equals != member.npos) {
            const std::string_view number = Text::Trim(member.substr(equals + 1));
            const char* end = number.data() + number.size();
            // The whole text must be a number: "1 << 2" stops after the 1 and is refused.
            if (std::from_chars(number.data(), end, value).ptr != end) {
                throw std::logic_error("ENUM reads whole numbers only, not " + std::string(number));
            }
            member = Text::Trim(member.substr(0, equals));
        }
        // Counts on from the last value, as the language does: "A, B = 5, C" gives 0, 5 and 6.
        members.push_back({member, value++});
    });
}

EnumNames::~EnumNames() = default;

std::string_view EnumNames::NameOf(int value) const {
    for (const Member& member : members) {
        // Where two members share a value, the first one gives the name.
        if (member.value == value) return member.name;
    }
    return {};
}

std::optional<int> EnumNames::ValueOf(std::string_view name) const {
    for (const Member& member : members) {
        if (member.name == name) return member.value;
    }
    return {};
}
