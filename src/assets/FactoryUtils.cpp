/*
 * Turns shared assets into copies and lends out scene objects from pools that sit in one map by
 * key. The first request for a key builds its pool, and later ones draw from the same pool. A
 * returned object goes to the pool of its key, or is destroyed if there is none. Clearing all
 * pools remembers their keys, so that objects which come back late cause no warning.
 */
#include "assets/FactoryUtils.h"

#include <map>
#include <set>
#include <stdexcept>

#include "platform/assets/Assets.h"
#include "platform/assets/Template.h"
#include "platform/log/Log.h"
#include "platform/objects/Copy.h"
#include "platform/objects/ObjectPool.h"
#include "platform/objects/World.h"
#include "platform/tasks/Waits.h"

namespace MarigroveAPI::Scripts::Utils {

namespace {
std::map<std::string, ObjectPool, std::less<>>& Pools() {
    static auto& pools = *new std::map<std::string, ObjectPool, std::less<>>;  // outlives every static object
    return pools;
}
/// Pools that were there once. What they had handed out is still in use, on a screen for example.
std::set<std::string, std::less<>>& ClearedPools() {
    static auto& keys = *new std::set<std::string, std::less<>>;
    return keys;
}
}  // namespace

AssetCopy FactoryUtils::Instantiate(const std::shared_ptr<Asset>& original, const Placement& where) {
    if (!original) throw std::runtime_error("Failed to instantiate Object: Result array is empty");
    if (const auto* model = dynamic_cast<const Template*>(original.get())) return Copy(model->Root(), where);
    return ::Assets::Copy(*original);
}

Task<AssetCopy> FactoryUtils::InstantiateAsync(std::shared_ptr<Asset> original, Placement where,
                                               CancelToken token) {
    // The raw parent pointer could dangle by the next frame, so a Ref watches it meanwhile.
    // Without a parent, the line after the wait is skipped.
    const Ref<SceneObject> parent = where.parent;
    co_await NextFrame(std::move(token));
    if (where.parent) where.parent = &*parent;  // an error when it is gone by now
    co_return Instantiate(original, where);
}

void FactoryUtils::Destroy(SceneObject* object) { World::Destroy(object); }

ObjectPool& FactoryUtils::GetOrCreatePool(std::string_view poolKey, const std::shared_ptr<Template>& original,
                                          int initialCapacity, int maxCapacity) {
    // Map entries don't move, so the returned reference holds while other pools are added, until
    // this one is erased.
    if (const auto found = Pools().find(poolKey); found != Pools().end()) return found->second;
    // The lambda holds the shared pointer, so the template stays in memory as long as its pool may
    // need new objects.
    const auto create = [original] { return &Copy(original->Root()); };
    return Pools().try_emplace(std::string(poolKey), create, initialCapacity, maxCapacity).first->second;
}

SceneObject& FactoryUtils::GetFromPool(std::string_view poolKey, const std::shared_ptr<Template>& original,
                                       int initialCapacity, int maxCapacity, bool isActive) {
    SceneObject& object = *GetOrCreatePool(poolKey, original, initialCapacity, maxCapacity).Get();
    object.SetActive(isActive);
    return object;
}

void FactoryUtils::ReturnToPool(std::string_view poolKey, SceneObject& instance) {
    if (const auto found = Pools().find(poolKey); found != Pools().end())
        return found->second.Release(instance);
    // A warning means that ClearAllPools never cleared a pool of this key, as with a misspelt one.
    if (!ClearedPools().contains(poolKey)) Log::Warning("No pool found for prefab: {}", poolKey);
    instance.SetActive(false);  // as pools do: its list may fill anew in this frame
    Destroy(&instance);
}

void FactoryUtils::ClearAllPools() {
    for (auto& [key, pool] : Pools()) {
        pool.Clear();
        // Keys only ever get added here. ReturnToPool looks for a living pool first, so a key that
        // has a new pool works as usual.
        ClearedPools().insert(key);
    }
    Pools().clear();
}

void FactoryUtils::ClearPool(const Template& original) {
    const auto found = Pools().find(original.Root().name);
    if (found == Pools().end()) return;
    found->second.Clear();
    Pools().erase(found);
}

int FactoryUtils::GetActiveCount(const Template& original) {
    const auto found = Pools().find(original.Root().name);
    return found == Pools().end() ? 0 : found->second.HandedOut();
}

}  // namespace MarigroveAPI::Scripts::Utils
