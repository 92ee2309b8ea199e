#pragma once
#include <memory>
#include <string>

#include "platform/data/Fields.h"
#include "platform/data/Type.h"
#include "platform/injection/Inject.h"
#include "platform/objects/Ref.h"

class DataReader;
class Json;

/// Something that content files hold and many users share: configuration, templates, meshes, sounds. The file
/// names its class, `{ "type": "GearSettings", "gears": 5 }`. Whoever loads it only reads it.
class Asset : public Described, public Injectable, public std::enable_shared_from_this<Asset> {
public:
    /// Its file's path below the content folder, without extension.
    const std::string& Key() const { return key; }
    /// The last part of the key.
    std::string Name() const { return key.substr(key.rfind('/') + 1); }

protected:
    /// Takes its content from the file. By default that fills the described fields.
    virtual void Read(const Json& content, DataReader& reader);

private:
    friend struct AssetLoader;
    std::string key;
};

/// A field that names an asset by its key, `"engineSound": "sounds/Engine"`; it is loaded together with its
/// owner. One that nobody else uses can stand right there: `"reward": { "type": "IAPReward", ... }`.
template <class T>
class AssetRef {
public:
    AssetRef() = default;
    AssetRef(std::shared_ptr<T> asset) : asset(std::move(asset)) {}
    T* Get() const { return asset.get(); }
    operator T*() const { return asset.get(); }
    T* operator->() const {
        if (!asset) ThrowMissing(__PRETTY_FUNCTION__);
        return asset.get();
    }
    T& operator*() const { return *operator->(); }

private:
    std::shared_ptr<T> asset;
};

template <class T>
struct Description<AssetRef<T>> {
    using Pointer = AssetRef<T>;
    static constexpr PointerAccess access = {
        .target = &typeid(T),
        .get = [](const void* pointer) -> Described* { return static_cast<const Pointer*>(pointer)->Get(); },
        .set =
            [](void* pointer, Described* object) {
                T* typed = dynamic_cast<T*>(object);
                if (!typed) return false;
                *static_cast<Pointer*>(pointer) = std::shared_ptr<T>(typed->shared_from_this(), typed);
                return true;
            }};
    static constexpr Type Make() {
        Type type{.kind = Type::Kind::Asset,
                  .size = sizeof(Pointer),
                  .info = &typeid(Pointer),
                  .assign = AssignValue<Pointer>};
        type.pointer = &access;
        return type;
    }
};
