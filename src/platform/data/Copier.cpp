/*
 * Copies values by their type descriptions, without knowing their classes. Copy chooses by kind
 * and calls itself through records, lists, maps and owned objects until it reaches something it
 * can assign. References go through Counterpart, where a subclass can lead them to a copied object
 * instead of the original.
 */
#include "platform/data/Copier.h"

#include "platform/data/Registry.h"

void Copier::CopyObject(const Described& from, Described& to) const {
    const auto [original, fields] = Registry::Open(from);
    // The fields of the original serve for both objects, which is why both must be of one class.
    CopyFields(fields, original, Registry::Open(to).object);
}

void Copier::Copy(const Type& type, const void* from, void* to) const {
    switch (type.kind) {
        case Type::Kind::Value:
        case Type::Kind::Asset:
            type.assign(to, from);
            break;
        case Type::Kind::Record:
            CopyFields(type.fields(from), from, to);
            break;
        case Type::Kind::List:
        case Type::Kind::Optional:
            CopyList(type, from, to);
            break;
        case Type::Kind::Map:
            // Gives the copy the same keys, so that entry i is the same one in both. Elements that
            // are not plain values are then copied again, each by its own kind.
            type.assign(to, from);
            if (type.element->kind == Type::Kind::Value) break;
            for (size_t i = 0; i < type.map->size(from); i++) {
                Copy(*type.element, type.map->valueAt(const_cast<void*>(from), i), type.map->valueAt(to, i));
            }
            break;
        case Type::Kind::Owned:
            CopyOwned(type, from, to);
            break;
        case Type::Kind::Reference:
            Described* target = type.pointer->get(from);
            // A null reference stays null and never reaches Counterpart.
            type.pointer->set(to, target ? Counterpart(target) : nullptr);
            break;
    }
}

void Copier::CopyFields(const std::vector<Field>& fields, const void* from, void* to) const {
    for (const Field& field : fields) Copy(*field.type, field.In(from), field.In(to));
}

void Copier::CopyList(const Type& type, const void* from, void* to) const {
    // Lists that can be assigned whole are done in one step; the others are sized first, then
    // copied element by element. The const_cast below only serves to read.
    if (type.assign) return type.assign(to, from);
    const size_t size = type.list->size(from);
    type.list->resize(to, size);
    for (size_t i = 0; i < size; i++) {
        Copy(*type.element, type.list->at(const_cast<void*>(from), i), type.list->at(to, i));
    }
}

void Copier::CopyOwned(const Type& type, const void* from, void* to) const {
    const Described* original = type.pointer->get(from);
    // Made from the class of the original object, which can be a more special one than the pointer
    // names.
    Described* copy = original ? Registry::ClassOf(*original).make() : nullptr;
    type.pointer->set(to, copy);
    if (original) CopyObject(*original, *copy);
}
