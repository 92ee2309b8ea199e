#pragma once
#include <map>
#include <string>
#include <string_view>

#include "platform/objects/ObjectPool.h"
#include "startup/assets/Assets.h"

namespace MarigroveAPI::Scripts::Builders {

/// The pools, each made when its key is first asked for.
class PoolBuilder {
public:
    AssetRef<Containers::Assets> Container;

    /// In whatever state it was returned, and inactive; a new copy is as its template.
    SceneObject& GetFromPool(std::string_view poolKey);
    /// Without a pool the object is destroyed.
    void ReturnToPool(std::string_view poolKey, SceneObject& instance);
    /// Destroys what lies idle. What is in use stays, and may be returned to a new pool of the same key.
    void ClearAllPools();

private:
    ObjectPool& GetOrCreatePool(std::string_view poolKey);

    std::map<std::string, ObjectPool, std::less<>> pools;
};

}  // namespace MarigroveAPI::Scripts::Builders
