#pragma once
#include <optional>
#include <span>
#include <vector>

#include "core/data/looks/PersonAsset.h"
#include "core/hub/InventoryEventManager.h"
#include "core/vocabulary/ItemKinds.h"
#include "platform/data/OrderedMap.h"
#include "platform/drawing/ModelView.h"
#include "platform/motion/Tween.h"

namespace InventorySystem {

/// A person made of toy pieces: the driver, or who rides with him. He breathes, blinks and looks around,
/// wears what he is given, walks when he is moved, and is glad of new things.
///
/// His models are drawn around him as he stands, arms down. Each of their shapes names the joint that carries
/// it, such as "Head". Of "Arm" there are two, "ArmRight" and "ArmLeft": a mirrored shape goes to both.
class CharacterFigure : public Component {
public:
    std::vector<Ref<SceneObject>> joints;
    AssetRef<ModelAsset> body;
    OrderedMap<ItemType, AssetRef<ModelAsset>> bareLooks;  // where he wears nothing else
    bool castsShadow = true;
    FIELDS(joints, body, bareLooks, castsShadow)

    float Speed = 0;  // of his steps: 0 he stands, 0.5 he walks, 1 he runs

    /// By which one knows somebody, whatever he wears: his body, a beard or long hair, and the hair that hats
    /// cover. What else the person has on shows on pictures only.
    void SetFace(const PersonAsset& person);
    /// A thing without a look leaves him as he is.
    void Wear(const ItemKind& kind);
    /// Back to the bare look.
    void TakeOff(ItemType tab);
    /// These things, one of each tab, and no others.
    void WearOnly(std::span<const OwnedItem> items);
    /// Somebody else, who has all that he wears on him.
    void Become(const ModelAsset& person);
    /// Shows off what he has just put on.
    void Rejoice(ItemType tab);

private:
    void OnCreated() override;
    void OnFrame() override;

    using Pieces = std::vector<Ref<ModelView>>;
    Pieces& Change(ItemType tab, int kind);
    void ShowBare(ItemType tab);
    void DressBare(ItemType tab, Pieces& pieces);
    static void Remove(Pieces& pieces);
    void Dress(const ModelAsset& model, const std::vector<Material>& materials, Pieces& pieces);
    glm::vec3 RestingPlace(const SceneObject& joint) const;
    /// How far a joint turns in the step that he takes.
    glm::vec3 StrideOf(const std::string& joint) const;

    struct Garment {
        int kind = bare;  // which of its tab's
        Pieces pieces;
    };
    static constexpr int bare = -1;
    OrderedMap<ItemType, Garment> _worn;
    Pieces _body;
    std::optional<PersonAsset::Thing> _hair;  // of who isn't the driver
    double _age = 1;
    float _stride = 0;  // how far his legs swing, as a share
    double _steps = 0;  // taken so far
    float _joy = 0;     // how far he has gone into the pose of `_admired`, from 0 to 1
    ItemType _admired{};
    Tween _rejoicing;
};

}  // namespace InventorySystem
