/*
 * Makes copies of loaded assets, at once or a frame later. A template becomes a scene object at
 * the given placement; any other asset is copied as an asset, and the placement is ignored.
 */
#include "startup/assets/FactoryUtils.h"

#include <stdexcept>

#include "platform/assets/Assets.h"
#include "platform/assets/Template.h"
#include "platform/objects/Copy.h"
#include "platform/tasks/Waits.h"

namespace MarigroveAPI::Scripts::Utils {

AssetCopy FactoryUtils::Instantiate(const std::shared_ptr<Asset>& original, const Placement& where) {
    if (!original) throw std::runtime_error("Failed to instantiate Object: Result array is empty");
    if (const auto* model = dynamic_cast<const Template*>(original.get())) return Copy(model->Root(), where);
    return ::Assets::Copy(*original);
}

Task<AssetCopy> FactoryUtils::InstantiateAsync(std::shared_ptr<Asset> original, Placement where,
                                               CancelToken token) {
    // Taken before the wait, because the plain pointer in `where` can't tell that the parent was
    // destroyed meanwhile.
    const Ref<SceneObject> parent = where.parent;
    co_await NextFrame(std::move(token));
    if (where.parent) where.parent = &*parent;  // an error when it is gone by now
    co_return Instantiate(original, where);
}

}  // namespace MarigroveAPI::Scripts::Utils
