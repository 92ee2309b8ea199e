/*
 * Hands out scene objects from pools by key and takes them back. The first request for a key loads
 * its template and makes the pool, with the capacities from the container; returning an object
 * never makes one.
 */
#include "startup/assets/PoolBuilder.h"

#include <stdexcept>

#include "platform/assets/Template.h"
#include "platform/log/Log.h"
#include "platform/objects/World.h"
#include "startup/assets/AssetSystemUtils.h"

namespace MarigroveAPI::Scripts::Builders {

ObjectPool& PoolBuilder::GetOrCreatePool(std::string_view poolKey) {
    if (const auto found = pools.find(poolKey); found != pools.end()) return found->second;
    const auto& pool = Container->GetObjectPoolContainer(poolKey);
    const auto original =
        std::dynamic_pointer_cast<Template>(Utils::AssetSystemUtils::LoadObjectSync(pool.Reference));
    // Thrown before the map is touched, so a wrong reference leaves no pool behind.
    if (!original) throw std::runtime_error(pool.Reference.key + " is no scene object");
    // The captured pointer keeps the template alive as long as the pool can make copies, even
    // after the asset is released elsewhere.
    const auto create = [original] { return &Copy(original->Root()); };
    return pools.try_emplace(pool.PoolKey, create, pool.InitialCapacity, pool.MaxCapacity).first->second;
}

SceneObject& PoolBuilder::GetFromPool(std::string_view poolKey) { return *GetOrCreatePool(poolKey).Get(); }

void PoolBuilder::ReturnToPool(std::string_view poolKey, SceneObject& instance) {
    if (const auto found = pools.find(poolKey); found != pools.end()) return found->second.Release(instance);
    Log::Warning("No pool found for prefab: {}", poolKey);
    World::Destroy(&instance);
}

void PoolBuilder::ClearAllPools() {
    for (auto& [key, pool] : pools) pool.Clear();
    pools.clear();
}

}  // namespace MarigroveAPI::Scripts::Builders
