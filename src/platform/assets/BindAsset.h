#pragma once
#include "platform/assets/Assets.h"
#include "platform/injection/Container.h"

/// Binds a configuration asset to its contracts, or to its own class when none is named. Where it can't be
/// loaded the log says why, and whoever needs it misses it by name.
template <class T, class... Contracts>
void BindAsset(Container& container, std::string_view key) {
    const std::shared_ptr<T> asset = Assets::Load<T>(key);
    if (!asset) return;
    const auto get = [asset] { return asset.get(); };  // keeps it loaded
    if constexpr (sizeof...(Contracts) == 0) {
        container.Bind<T>().By(get);
    } else {
        container.Bind<Contracts...>().By(get);
    }
}
