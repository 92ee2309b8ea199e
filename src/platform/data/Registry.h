#pragma once
#include <string>
#include <string_view>

#include "platform/data/Type.h"

/// A class that data can name.
struct ClassInfo {
    std::string name;  // with namespaces
    const Type* type;  // none for a class without fields
    Described* (*make)();
};

namespace Registry {
/// By full name, or by the name without namespaces where only one class has it. None when there is no such
/// class.
const ClassInfo* Find(std::string_view name);
const ClassInfo* Find(const std::type_info& type);
/// The classes whose name is as good as written, for "did you mean".
std::string Nearest(std::string_view name);

void Add(const std::type_info& info, const Type* type, Described* (*make)());

template <class T>
struct Entry {
    Entry() {
        const Type* type = nullptr;
        if constexpr (HasFields<T>) type = &typeOf<T>;
        Add(typeid(T), type, []() -> Described* { return new T; });
    }
};
}  // namespace Registry

#define REGISTER_JOIN(a, b) a##b
#define REGISTER_NAME(line) REGISTER_JOIN(registered, line)

/// Lets scenes, templates, assets and saves name a class. Stands once, in the class's own source file.
#define REGISTER(Class) [[maybe_unused]] static const Registry::Entry<Class> REGISTER_NAME(__LINE__);
