/*
 * Looks up a pool's entry in the asset table by key and loads the template that the entry refers
 * to.
 */
#include "assets/PoolBuilder.h"

#include <stdexcept>

#include "assets/AssetSystemUtils.h"
#include "platform/assets/Template.h"

namespace MarigroveAPI::Scripts::Builders {

const Containers::References::ObjectPoolReference& PoolBuilder::GetObjectPoolReference(
    std::string_view poolKey) const {
    return Container->GetObjectPoolContainer(poolKey);
}

std::shared_ptr<Template> PoolBuilder::LoadAssetSync(std::string_view poolKey) const {
    const AssetKey& reference = GetObjectPoolReference(poolKey).Reference;
    auto original = std::dynamic_pointer_cast<Template>(Utils::AssetSystemUtils::LoadObjectSync(reference));
    // The cast also gives null for an asset of another class, so callers never get an empty
    // pointer.
    if (!original) throw std::runtime_error(reference.key + " is no scene object");
    return original;
}

}  // namespace MarigroveAPI::Scripts::Builders
