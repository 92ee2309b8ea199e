#pragma once
#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "platform/data/Described.h"
#include "platform/data/Enum.h"
#include "platform/data/Fields.h"
#include "platform/data/ValueFormat.h"

struct Type;

/// One described field of a class.
struct Field {
    std::string_view name;
    uint32_t offset;
    const Type* type;

    void* In(void* record) const { return static_cast<std::byte*>(record) + offset; }
    const void* In(const void* record) const { return static_cast<const std::byte*>(record) + offset; }
};

/// What reading, writing, copying and checking need to know of a C++ type. `typeOf<T>` is it. One
/// description serves saves, scenes, templates, configuration and the debug console.
struct Type {
    enum class Kind : uint8_t {
        Value,      // one JSON value: numbers, texts, enumerations, vectors, colours, dates
        Record,     // a class with FIELDS
        List,       // std::vector
        Map,        // OrderedMap
        Optional,   // std::optional
        Owned,      // std::shared_ptr to a Described, or none
        Reference,  // Ref to a scene object or component
        Asset,      // a shared asset, named by its key
    };
    Kind kind;
    uint32_t size;
    const std::type_info* info;
    /// None where the parts have to be copied one by one.
    void (*assign)(void* to, const void* from) = nullptr;

    // Value
    const char* expected = "";  // what to write in data, for error messages: "a number"
    bool (*read)(const Json& from, void* to) = nullptr;
    void (*write)(JsonWriter& to, const void* from) = nullptr;
    const EnumNames& (*enumeration)() = nullptr;

    // Record
    const std::vector<Field>& (*fields)(const void* record) = nullptr;
    const char* savedAs = nullptr;  // none for what is never saved

    // List, Map and Optional, which is a list of one element at most
    const Type* element = nullptr;
    const Type* key = nullptr;  // a Value
    const struct ListAccess* list = nullptr;
    const struct MapAccess* map = nullptr;

    // Owned, Reference and Asset
    const struct PointerAccess* pointer = nullptr;
};

struct ListAccess {
    size_t (*size)(const void* list);
    void (*resize)(void* list, size_t size);
    void* (*at)(void* list, size_t index);
};
struct MapAccess {
    size_t (*size)(const void* map);
    void (*clear)(void* map);
    const void* (*keyAt)(const void* map, size_t index);
    void* (*valueAt)(void* map, size_t index);
    void* (*add)(void* map, std::string_view key);  // the value of the key; none when the key is wrong
};
/// The key that data spells in a text: a number, a date, an enumeration's name.
bool ReadKey(std::string_view text, const Type& key, void* to);

struct PointerAccess {
    /// The class that the pointer may hold, or its base.
    const std::type_info* target;
    /// What it points at, or none.
    Described* (*get)(const void* pointer);
    /// Answers false when the object is of another class. An `Owned` pointer takes the object over.
    bool (*set)(void* pointer, Described* object);
};

/// How a type is described; specialised for each family of types.
template <class T>
struct Description;

template <class T>
concept IsDescribed = requires { Description<T>::Make(); };

template <class T>
constexpr Type Describe() {
    static_assert(IsDescribed<T>,
                  "A field has a type that data can't describe: give it FIELDS, declare it with ENUM, or "
                  "specialise ValueFormat for it");
    if constexpr (IsDescribed<T>) return Description<T>::Make();
}
template <class T>
inline constexpr Type typeOf = Describe<T>();

template <class T>
void AssignValue(void* to, const void* from) {
    *static_cast<T*>(to) = *static_cast<const T*>(from);
}

// Values.

template <class T>
concept HasValueFormat = requires { ValueFormat<T>::expected; };

template <HasValueFormat T>
struct Description<T> {
    static constexpr Type Make() {
        return {.kind = Type::Kind::Value,
                .size = sizeof(T),
                .info = &typeid(T),
                .assign = AssignValue<T>,
                .expected = ValueFormat<T>::expected,
                .read = [](const Json& from,
                           void* to) { return ValueFormat<T>::Read(from, *static_cast<T*>(to)); },
                .write = [](JsonWriter& to,
                            const void* from) { ValueFormat<T>::Write(to, *static_cast<const T*>(from)); }};
    }
};

/// Enumerations read a name or a number, by the shared table of names.
bool ReadEnum(const Json& from, const EnumNames& names, int& value);
void WriteEnum(JsonWriter& to, const EnumNames& names, int value);

template <NamedEnum E>
struct Description<E> {
    static_assert(sizeof(E) == sizeof(int));
    static constexpr Type Make() {
        return {.kind = Type::Kind::Value,
                .size = sizeof(E),
                .info = &typeid(E),
                .assign = AssignValue<E>,
                .expected = "a name of the enumeration",
                .read = [](const Json& from,
                           void* to) { return ReadEnum(from, EnumNamesOf(E{}), *static_cast<int*>(to)); },
                .write =
                    [](JsonWriter& to, const void* from) {
                        WriteEnum(to, EnumNamesOf(E{}), *static_cast<const int*>(from));
                    },
                .enumeration = []() -> const EnumNames& { return EnumNamesOf(E{}); }};
    }
};

// Records: classes with FIELDS.

/// Collects the fields of one class.
class FieldCollector {
public:
    template <class T>
    static constexpr bool Finds =
        requires(const T& record, FieldCollector& collector) { record.VisitFields(collector); };
    template <class T>
    static constexpr bool HasOneMark =
        requires(const T& record, void (*take)(AnyFieldsMark)) { take(record); };
    template <class Base>
    void VisitBase(const Base& record) {
        record.VisitFields(*this);
    }
    template <class T>
    static void Visit(FieldCollector& collector, const void* record) {
        static_assert(
            HasOneMark<T>,
            "The base of this class has fields too, which would vanish: use FIELDS_AFTER(Base, ...)");
        static_cast<const T*>(record)->VisitFields(collector);
    }
    template <class... Members>
    void operator()(const char* names, const Members&... members) {
        const Member list[] = {{&members, &typeOf<Members>}..., {}};
        Add(names, list);
    }
    /// The fields last as long as the program.
    static const std::vector<Field>& Collect(const void* record,
                                             void (*visit)(FieldCollector&, const void* record));

private:
    struct Member {
        const void* place;
        const Type* type;
    };
    explicit FieldCollector(const void* record) : record(static_cast<const std::byte*>(record)) {}
    void Add(const char* names, const Member* members);
    const std::byte* record;
    std::vector<Field>& fields = *new std::vector<Field>;
};

template <class T>
concept HasFields = FieldCollector::Finds<T>;

template <class T>
const std::vector<Field>& FieldsOf(const void* record) {
    static const std::vector<Field>& fields = FieldCollector::Collect(record, FieldCollector::Visit<T>);
    return fields;
}

template <HasFields T>
struct Description<T> {
    static constexpr Type Make() {
        Type type{.kind = Type::Kind::Record, .size = sizeof(T), .info = &typeid(T), .fields = FieldsOf<T>};
        if constexpr (requires { T::savedAs; }) type.savedAs = T::savedAs;
        return type;
    }
};

// Lists.

template <class T>
struct ListOf {
    static_assert(!std::is_same_v<T, bool>,
                  "std::vector<bool> has no elements to point at: take another type");
    using List = std::vector<T>;
    static const ListAccess access;
};
template <class T>
const ListAccess ListOf<T>::access = {
    .size = [](const void* list) { return static_cast<const List*>(list)->size(); },
    .resize = [](void* list, size_t size) { static_cast<List*>(list)->resize(size); },
    .at = [](void* list, size_t index) -> void* { return &(*static_cast<List*>(list))[index]; }};

template <class T>
struct Description<std::vector<T>> {
    using List = std::vector<T>;
    static constexpr Type Make() {
        Type type{.kind = Type::Kind::List,
                  .size = sizeof(List),
                  .info = &typeid(List),
                  .element = &typeOf<T>,
                  .list = &ListOf<T>::access};
        if constexpr (typeOf<T>.kind == Type::Kind::Value) type.assign = AssignValue<List>;
        return type;
    }
};

// The most common ones are compiled once, in Type.cpp.
extern template struct ListOf<int>;
extern template struct ListOf<float>;
extern template struct ListOf<std::string>;
extern template void AssignValue<std::string>(void*, const void*);
extern template void AssignValue<std::vector<int>>(void*, const void*);
extern template void AssignValue<std::vector<float>>(void*, const void*);
extern template void AssignValue<std::vector<std::string>>(void*, const void*);

template <class T>
struct Description<std::optional<T>> {
    using Optional = std::optional<T>;
    static constexpr ListAccess access = {
        .size = [](const void* optional) -> size_t {
            return static_cast<const Optional*>(optional)->has_value();
        },
        .resize =
            [](void* optional, size_t size) {
                auto& typed = *static_cast<Optional*>(optional);
                size ? void(typed.emplace()) : typed.reset();
            },
        .at = [](void* optional, size_t) -> void* { return &**static_cast<Optional*>(optional); }};
    static constexpr Type Make() {
        return {.kind = Type::Kind::Optional,
                .size = sizeof(Optional),
                .info = &typeid(Optional),
                .element = &typeOf<T>,
                .list = &access};
    }
};

// Records that come in several kinds, held by pointer.

template <class T>
    requires std::is_base_of_v<Described, T>
struct Description<std::shared_ptr<T>> {
    using Pointer = std::shared_ptr<T>;
    static constexpr PointerAccess access = {
        .target = &typeid(T),
        .get = [](const void* pointer) -> Described* { return static_cast<const Pointer*>(pointer)->get(); },
        .set =
            [](void* pointer, Described* object) {
                T* typed = dynamic_cast<T*>(object);
                if (typed || !object) static_cast<Pointer*>(pointer)->reset(typed);
                return typed || !object;
            }};
    static constexpr Type Make() {
        return {
            .kind = Type::Kind::Owned, .size = sizeof(Pointer), .info = &typeid(Pointer), .pointer = &access};
    }
};
