#pragma once
#include <memory>
#include <string>
#include <vector>

#include "core/vocabulary/Items.h"
#include "platform/data/OrderedMap.h"
#include "platform/drawing/ModelView.h"
#include "platform/motion/Tween.h"

namespace InventorySystem {

struct ItemObject;

/// A person made of toy pieces: the driver, or who rides with him. He breathes, blinks and looks around,
/// wears what he is given, and is glad of new things.
///
/// His models are drawn around him as he stands, arms down. Each of their shapes names the joint that carries
/// it, such as "Head". Of "Arm" there are two, "ArmRight" and "ArmLeft": a mirrored shape goes to both.
class CharacterFigure : public Component {
public:
    std::vector<Ref<SceneObject>> joints;
    AssetRef<ModelAsset> body;
    OrderedMap<ItemType, AssetRef<ModelAsset>> bareLooks;  // where he wears nothing else
    FIELDS(joints, body, bareLooks)

    /// Without a thing, the bare look.
    void Wear(ItemType tab, const ItemObject* thing);
    /// Shows off what he has just put on.
    void Rejoice(ItemType tab);

private:
    void OnCreated() override;
    void OnFrame() override;

    using Pieces = std::vector<Ref<ModelView>>;
    void Dress(const ModelAsset& model, const std::vector<Material>& materials, Pieces& pieces);
    glm::vec3 RestingPlace(const SceneObject& joint) const;

    OrderedMap<ItemType, Pieces> _worn;
    float _age = 1;
    float _joy = 0;  // how far he has gone into the pose of `_admired`, from 0 to 1
    ItemType _admired{};
    Tween _rejoicing;
};

}  // namespace InventorySystem
