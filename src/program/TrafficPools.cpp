/*
 * Lends out traffic objects by the name of their template and takes them back. A pool is made when
 * its key is first asked for.
 */
#include "program/TrafficPools.h"

#include "platform/assets/Assets.h"
#include "platform/assets/Template.h"

ObjectPool& TrafficPools::Pool(const std::string& key) {
    std::shared_ptr<ObjectPool>& pool = pools[key];
    if (!pool) {
        // The lambda holds the template for as long as the pool may need new copies.
        const auto make = [model = Assets::Load<Template>("traffic/" + key)] { return &Copy(model->Root()); };
        pool = std::make_shared<ObjectPool>(make, 0, 50);
    }
    return *pool;
}

SceneObject& TrafficPools::GetObjectFromPool(std::string_view key) {
    SceneObject& object = *Pool(std::string(key)).Get();
    object.SetActive(true);
    return object;
}

void TrafficPools::ReleaseObjectToPool(SceneObject& object) {
    // The key is found again in the object's name: "Van(Clone)" goes back to "Van", and a name
    // without a bracket is the key itself. Renaming a lent object would send it to another pool.
    Pool(object.name.substr(0, object.name.find('('))).Release(object);
}

void TrafficPools::ClearAllPools() {
    for (auto& [key, pool] : pools) pool->Clear();
}
