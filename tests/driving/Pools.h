/*
 * Stands in for the game's object pools, making a pool of template copies on the first request for
 * a key and letting a test refuse or replace keys.
 */
#pragma once
#include <map>
#include <memory>
#include <stdexcept>
#include <string>

#include "core/interfaces/IObjectPools.h"
#include "platform/assets/Assets.h"
#include "platform/assets/Template.h"
#include "platform/objects/ObjectPool.h"

/// The models of the traffic.
struct Pools : Interfaces::IObjectPools {
    SceneObject& GetObjectFromPool(std::string_view key) override {
        // Tested on the key as asked for, before the replacement below; an empty prefix would
        // match every key.
        if (!missing.empty() && key.starts_with(missing)) throw std::runtime_error("No such pool");
        if (!only.empty()) key = only;
        auto& pool = pools[std::string(key)];
        if (!pool) {
            const auto model = Assets::Load<Template>("traffic/" + std::string(key));
            pool = std::make_unique<ObjectPool>([model] { return &Copy(model->Root()); }, 0, 100);
        }
        SceneObject& object = *pool->Get();
        object.SetActive(true);
        return object;
    }
    void ReleaseObjectToPool(SceneObject& object) override {
        // The pool is found by the name up to the bracket, NpcTruck for NpcTruck(Clone); a name
        // without a pool makes at() throw.
        pools.at(object.name.substr(0, object.name.find('(')))->Release(object);
    }
    void ClearAllPools() override {}
    int HandedOut() const {
        int sum = 0;
        for (const auto& [key, pool] : pools) sum += pool->HandedOut();
        return sum;
    }

    std::map<std::string, std::unique_ptr<ObjectPool>> pools;
    std::string missing;  // keys that begin so have no pool
    std::string only;     // in place of every key
};
