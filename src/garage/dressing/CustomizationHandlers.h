#pragma once
#include <vector>

#include "garage/catalogue/CustomizationItems.h"
#include "platform/data/OrderedMap.h"
#include "platform/drawing/Decal.h"
#include "platform/objects/Component.h"

struct LevelData;

/// Puts the items of one kind onto a car. It stands in the car's template and stays as long as the car; the
/// car's `CustomizationController` finds it there.
class CustomizationHandlerBase : public Component {
public:
    CustomizationType customizationType{};
    bool isGeneric = true;  // its assets are for all cars, in "Generic"; else the car has its own
    std::string assetGroupKey;
    std::vector<CustomizationType> connectedCustomizationTypes;  // when one changes, this is put on anew
    FIELDS(customizationType, isGeneric, assetGroupKey, connectedCustomizationTypes)

    const LevelData* level = nullptr;  // whose car it is
    bool IsRivalCar = false;
    CustomizationItemBase* worn = nullptr;  // by this very car, whatever the player has on another one
    const OrderedMap<CustomizationType, CustomizationHandlerBase*>* all = nullptr;  // of the car

    /// An item of another class changes nothing.
    virtual void Apply(CustomizationItemBase& item) = 0;

protected:
    void OnEnabled() override;
    std::string GetAssetGroupKey() const;
    /// None, with a word in the log, when it is of another class.
    template <class Item>
    static const Item* As(const CustomizationItemBase& item) {
        const auto* wanted = dynamic_cast<const Item*>(&item);
        if (!wanted) LogUnsupported(item);
        return wanted;
    }
    /// What the car wears of another kind.
    CustomizationItemBase* Worn(CustomizationType type) const;

private:
    static void LogUnsupported(const CustomizationItemBase& item);
    void OnCustomizationApplied(CustomizationItemBase* item);
};

/// Puts a part onto the car, in one or several places, instead of what was there.
class ObjectCustomizationHandler : public CustomizationHandlerBase {
public:
    std::vector<Ref<SceneObject>> parents;
    Ref<SceneObject> builtIn;  // what the car comes with, shown while it wears nothing else there
    FIELDS_AFTER(CustomizationHandlerBase, parents, builtIn)

    void Apply(CustomizationItemBase& item) override;
    const std::vector<Ref<SceneObject>>& Instances() const { return _instances; }

protected:
    virtual std::vector<Ref<SceneObject>> Parents() const { return parents; }
    virtual size_t KeptChildren() const { return 0; }
    virtual void Place(SceneObject& part, const ObjectCustomizationItemBase& item) const;
    virtual void ShowBuiltIn(bool isSeen) const {
        if (builtIn) builtIn->SetActive(isSeen);
    }

private:
    std::vector<Ref<SceneObject>> _instances;
};

/// For wheels: what stands first in each place stays, and a part keeps its own position and size. The car's
/// body throws shadow enough.
class MultipleObjectCustomizationHandler final : public ObjectCustomizationHandler {
    size_t KeptChildren() const override { return 1; }
    void Place(SceneObject& part, const ObjectCustomizationItemBase& item) const override;
    void ShowBuiltIn(bool isSeen) const override;
};

/// For exhausts: the places are in another part, and change with it.
class ConnectedMultipleObjectCustomizationHandler final : public ObjectCustomizationHandler {
public:
    Ref<ObjectCustomizationHandler> connectedHandler;
    FIELDS_AFTER(ObjectCustomizationHandler, connectedHandler)

private:
    std::vector<Ref<SceneObject>> Parents() const override;
};

/// Changes surfaces: of the car itself, and of parts that it wears. So it handles paint, rust and materials.
class PaintCustomizationHandler final : public CustomizationHandlerBase {
public:
    std::vector<PaintableSurface> paintableMeshes;
    std::vector<Ref<ObjectCustomizationHandler>> connectedHandlers;
    int connectedSlot = 0;  // which material of the parts
    FIELDS_AFTER(CustomizationHandlerBase, paintableMeshes, connectedHandlers, connectedSlot)

    void Apply(CustomizationItemBase& item) override;

private:
    std::vector<PaintableSurface> Surfaces() const;
    /// Rust hides new paint until the car is clean again. A preview shows it all the same.
    bool IsHiddenByRust(const CustomizationItemBase& paint) const;
};

/// Shows textures where the car has places for them, and hides these for the empty one.
class TextureCustomizationHandler final : public CustomizationHandlerBase {
public:
    std::vector<Ref<Decal>> decals;
    std::vector<Ref<ObjectCustomizationHandler>> connectedHandlers;  // their parts may have places, too
    FIELDS_AFTER(CustomizationHandlerBase, decals, connectedHandlers)

    void Apply(CustomizationItemBase& item) override;
    void Show(const AssetRef<Texture>& texture) const;

private:
    std::vector<Ref<Decal>> Places() const;
};

/// Colours the light that the car throws.
class ProjectorCustomizationHandler final : public CustomizationHandlerBase {
public:
    std::vector<Ref<LightSpot>> lights;
    FIELDS_AFTER(CustomizationHandlerBase, lights)

    void Apply(CustomizationItemBase& item) override;
};

ENUM(TransformAxisType, X, Y, Z)

/// Turns parts of the car about an axis, those that are mirrored or on its left the other way.
class RotationValueCustomizationHandler final : public CustomizationHandlerBase {
public:
    std::vector<Ref<SceneObject>> targetTransforms;
    TransformAxisType axisType{};
    FIELDS_AFTER(CustomizationHandlerBase, targetTransforms, axisType)

    void Apply(CustomizationItemBase& item) override;
};
