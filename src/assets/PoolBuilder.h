#pragma once
#include "assets/Assets.h"

class Template;

namespace MarigroveAPI::Scripts::Builders {

/// Finds the pools in the table.
struct PoolBuilder {
    AssetRef<Containers::Assets> Container;

    const Containers::References::ObjectPoolReference& GetObjectPoolReference(std::string_view poolKey) const;
    /// The template of a pool's objects.
    std::shared_ptr<Template> LoadAssetSync(std::string_view poolKey) const;
};

}  // namespace MarigroveAPI::Scripts::Builders
