#pragma once
#include "platform/injection/Container.h"
#include "platform/objects/World.h"

/// Binds a component that content puts into a scene to its contracts, or to its own class when none is named.
/// It is looked for when it is first needed, and may still sleep then. It has to outlive its scene.
template <class T, class... Contracts>
void BindComponent(Container& container) {
    const auto find = [] { return World::Find<T>(true); };
    if constexpr (sizeof...(Contracts) == 0) {
        container.Bind<T>().By(find);
    } else {
        container.Bind<Contracts...>().By(find);
    }
}
