#pragma once
#include <vector>

#include "core/util/Singleton.h"
#include "platform/assets/Template.h"
#include "platform/data/Enum.h"

namespace RaceMechanics::Scripts::Managers {

ENUM(ObjectType, NearHitText)

/// Copies of small things, made before the race begins.
class ObjectPool : public Extensions::Singleton<ObjectPool> {
public:
    struct PoolObject {
        ObjectType Type{};
        AssetRef<Template> original;
        int Size = 0;
        std::vector<Ref<SceneObject>> ObjectList;
        FIELDS(Type, original, Size)
    };
    std::vector<PoolObject> poolObjects;
    FIELDS(poolObjects)

    /// Active, and none when nothing of this kind is kept.
    SceneObject* GetObjectFromPool(ObjectType type);
    void ReturnObjectToPool(SceneObject& object);

private:
    void OnCreated() override;
};

}  // namespace RaceMechanics::Scripts::Managers
