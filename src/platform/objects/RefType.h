#pragma once
#include "platform/data/Type.h"
#include "platform/objects/Ref.h"

/// References are described fields, too. Where a class with such fields is registered, their targets must be
/// complete types.
template <class T>
struct Description<Ref<T>> {
    static constexpr PointerAccess access = {
        .target = &typeid(T),
        .get = [](const void* pointer) -> Described* {
            return dynamic_cast<Described*>(static_cast<const Ref<T>*>(pointer)->Get());
        },
        .set =
            [](void* pointer, Described* object) {
                T* typed = dynamic_cast<T*>(object);
                if (typed || !object) *static_cast<Ref<T>*>(pointer) = typed;
                return typed || !object;
            }};
    static constexpr Type Make() {
        Type type{.kind = Type::Kind::Reference,
                  .size = sizeof(Ref<T>),
                  .info = &typeid(Ref<T>),
                  .assign = AssignValue<Ref<T>>};
        type.pointer = &access;
        return type;
    }
};

class SceneObject;

/// Points a described reference at an object, or else at the first of its components that fits.
bool PointAt(const PointerAccess& access, void* reference, SceneObject& object);
