/*
 * Turns C++ types into names for messages and for saves. TypeName gives the demangled name.
 * SavedName builds one from fixed words for basic types, lists and maps, works through elements
 * and keys by calling itself, and remembers each result by the address of its Type.
 */
#include "platform/data/TypeName.h"

#include <cxxabi.h>

#include <cstdlib>
#include <glm/gtc/quaternion.hpp>
#include <glm/vec2.hpp>
#include <glm/vec4.hpp>
#include <stdexcept>
#include <unordered_map>

#include "platform/data/Type.h"

std::string TypeName(const std::type_info& type) {
    int status = 0;
    char* readable = abi::__cxa_demangle(type.name(), nullptr, nullptr, &status);
    std::string name = readable ? readable : type.name();
    // The demangler allocates with malloc, so its text is freed here, after the copy; freeing null
    // does nothing.
    std::free(readable);
    return name;
}

namespace {
/// Compilers and libraries differ in how they call these.
std::string_view BasicName(const std::type_info& type) {
    static const std::pair<const std::type_info*, std::string_view> names[] = {
        {&typeid(uint8_t), "Integer"},   {&typeid(uint16_t), "Integer"},  {&typeid(uint32_t), "Integer"},
        {&typeid(int32_t), "Integer"},   {&typeid(int64_t), "Integer"},   {&typeid(float), "Real"},
        {&typeid(double), "Real"},       {&typeid(std::string), "Text"},  {&typeid(glm::vec2), "Vector2"},
        {&typeid(glm::vec3), "Vector3"}, {&typeid(glm::vec4), "Vector4"}, {&typeid(glm::quat), "Rotation"},
    };
    for (const auto& [known, name] : names) {
        if (*known == type) return name;
    }
    // Empty makes the caller fall back on TypeName, as for enumerations.
    return {};
}

std::string MakeSavedName(const Type& type) {
    switch (type.kind) {
        case Type::Kind::List:
            return "List<" + SavedName(*type.element) + '>';
        case Type::Kind::Map:
            return "Map<" + SavedName(*type.key) + ", " + SavedName(*type.element) + '>';
        case Type::Kind::Optional:
            // An optional is named as its element, so a list of optional ints is List<Integer>
            // too.
            return SavedName(*type.element);
        case Type::Kind::Owned:
            return TypeName(*type.pointer->target);
        case Type::Kind::Record:
            if (!type.savedAs)
                throw std::logic_error(TypeName(*type.info) + " is saved, so it needs SAVED_AS");
            return type.savedAs;
        default:
            const std::string_view basic = BasicName(*type.info);
            return basic.empty() ? TypeName(*type.info) : std::string(basic);
    }
}
}  // namespace

const std::string& SavedName(const Type& type) {
    static std::unordered_map<const Type*, std::string> names;
    const auto found = names.find(&type);
    // The name is made before it is stored, so one that throws leaves no entry. References stay
    // valid as the map grows, also when the inner calls add the names of elements.
    return found != names.end() ? found->second : names.emplace(&type, MakeSavedName(type)).first->second;
}
