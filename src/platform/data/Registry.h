#pragma once
#include <string>
#include <string_view>

#include "platform/data/Type.h"

/// A class that data can name.
struct ClassInfo {
    std::string name;  // what SAVED_AS says, else that of the code, with namespaces
    const Type* type;  // none for a class without fields
    Described* (*make)();
};

namespace Registry {
/// By full name, or by the name without namespaces. None when no class has it, or more than one.
const ClassInfo* Find(std::string_view name);
const ClassInfo* Find(const std::type_info& type);
std::vector<const ClassInfo*> All();
/// Throws when the class is not registered.
const ClassInfo& ClassOf(const Described& object);

/// An object of any registered class with its described fields: `field.In(object)` is where each of them is.
struct Opened {
    void* object;
    const std::vector<Field>& fields;
};
Opened Open(const Described& object);

/// The class whose name is most like it, for "did you mean".
std::string Nearest(std::string_view name);

void Add(const std::type_info& type, const Type* description, Described* (*make)());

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
