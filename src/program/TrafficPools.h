#pragma once
#include "core/interfaces/IObjectPools.h"
#include "platform/data/OrderedMap.h"
#include "platform/objects/ObjectPool.h"

/// Pools of what drives on the road, by the names of its templates, until there is a library of all pools.
class TrafficPools : public Interfaces::IObjectPools {
public:
    SceneObject& GetObjectFromPool(std::string_view key) override;
    void ReleaseObjectToPool(SceneObject& object) override;
    void ClearAllPools() override;

private:
    ObjectPool& Pool(const std::string& key);
    OrderedMap<std::string, std::shared_ptr<ObjectPool>> pools;
};
