#pragma once
#include "platform/objects/World.h"

namespace RaceMechanics::Scripts::Extensions {

/// Base of a component of which the scene has one: `class RoadManager : public Singleton<RoadManager>`, for
/// others `RoadManager::Instance()`.
template <class T>
class Singleton : public Component {
public:
    /// None while the loaded scenes have no active one.
    static T* Instance() {
        static Ref<T> instance;
        if (!instance) instance = World::Find<T>();
        return instance;
    }
};

}  // namespace RaceMechanics::Scripts::Extensions
