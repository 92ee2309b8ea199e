#pragma once
#include <memory>

#include "platform/assets/Asset.h"
#include "platform/objects/Placement.h"
#include "platform/objects/SceneObject.h"
#include "platform/tasks/Task.h"

namespace MarigroveAPI::Scripts::Utils {

/// A copy that somebody asked for: a scene object when the asset is a template, else an asset of its own.
///
///     SceneObject* car = ProjectBuilder::GetGameAsset("L001-L001", "PC_L001");
///     auto curves = ProjectBuilder::GetGameAsset("Generic-Curves", "Soft").As<CurveSet>();
class AssetCopy {
public:
    AssetCopy(SceneObject& object) : object(&object) {}
    AssetCopy(std::shared_ptr<Asset> asset) : asset(std::move(asset)) {}

    /// None when the asset is no template.
    operator SceneObject*() const { return object; }
    SceneObject* operator->() const { return object.operator->(); }
    /// None when it is of another class.
    template <class T>
    std::shared_ptr<T> As() const {
        return std::dynamic_pointer_cast<T>(asset);
    }

private:
    Ref<SceneObject> object;
    std::shared_ptr<Asset> asset;
};

/// Makes all copies that the library hands out.
namespace FactoryUtils {
AssetCopy Instantiate(const std::shared_ptr<Asset>& original, const Placement& where = {});
/// In the next frame.
Task<AssetCopy> InstantiateAsync(std::shared_ptr<Asset> original, Placement where = {},
                                 CancelToken token = {});
}  // namespace FactoryUtils

}  // namespace MarigroveAPI::Scripts::Utils
