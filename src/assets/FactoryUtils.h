#pragma once
#include <memory>
#include <string_view>

#include "platform/assets/Asset.h"
#include "platform/objects/Placement.h"
#include "platform/objects/SceneObject.h"
#include "platform/tasks/Task.h"

class ObjectPool;
class Template;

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

/// Makes all copies that the library hands out, and keeps the pools. These last as long as the program, so
/// that whatever ends late can still give its objects back.
namespace FactoryUtils {

AssetCopy Instantiate(const std::shared_ptr<Asset>& original, const Placement& where = {});
/// In the next frame.
Task<AssetCopy> InstantiateAsync(std::shared_ptr<Asset> original, Placement where = {},
                                 CancelToken token = {});
/// At the end of the frame.
void Destroy(SceneObject* object);

/// The pool of a key. The template and capacities count only for the first who asks.
ObjectPool& GetOrCreatePool(std::string_view poolKey, const std::shared_ptr<Template>& original,
                            int initialCapacity = 10, int maxCapacity = 100);
SceneObject& GetFromPool(std::string_view poolKey, const std::shared_ptr<Template>& original,
                         int initialCapacity, int maxCapacity, bool isActive);
/// Without a pool the object is destroyed.
void ReturnToPool(std::string_view poolKey, SceneObject& instance);
/// Destroys what lies idle. What is in use stays, and may be returned to a new pool of the same key.
void ClearAllPools();

// These two know a pool by the name of its template.

void ClearPool(const Template& original);  // spare
/// How many are in use.
int GetActiveCount(const Template& original);  // spare

}  // namespace FactoryUtils

}  // namespace MarigroveAPI::Scripts::Utils
