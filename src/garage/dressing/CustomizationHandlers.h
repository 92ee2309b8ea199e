#pragma once
#include <vector>

#include "core/interfaces/ICarModificationProvider.h"
#include "garage/catalogue/CustomizationItems.h"
#include "platform/objects/Component.h"

struct LevelData;

/// Puts the items of one kind onto a car. It stands in the car's template and stays as long as the car; the
/// car's `CustomizationController` finds it there.
class CustomizationHandlerBase : public Component {
public:
    CustomizationType customizationType{};
    FIELDS(customizationType)

    const LevelData* level = nullptr;  // whose car it is
    bool IsRivalCar = false;

    virtual void Apply(CustomizationItemBase& item) = 0;

protected:
    /// What the car wears of a kind.
    CustomizationItemBase* Worn(CustomizationType type) const;
    /// Rust hides new paint until the car is clean again. A preview shows it all the same.
    bool IsHiddenByRust(const CustomizationItemBase& paint) const;

private:
    Inject<Interfaces::ICarModificationProvider> carModification{this};
};

/// Paints parts of the car itself.
class PaintCustomizationHandler final : public CustomizationHandlerBase {
public:
    std::vector<PaintableSurface> paintableMeshes;
    FIELDS_AFTER(CustomizationHandlerBase, paintableMeshes)

    void Apply(CustomizationItemBase& item) override;
};

/// Puts a part onto the body, in the body's colour.
class BodyColorObjectCustomizationHandler final : public CustomizationHandlerBase {
public:
    std::string assetGroupKey;  // the group of the "Generic" collection with its parts
    Ref<SceneObject> parent;
    FIELDS_AFTER(CustomizationHandlerBase, assetGroupKey, parent)

    void Apply(CustomizationItemBase& item) override;

private:
    void OnEnabled() override;
    void OnCustomizationApplied(CustomizationItemBase* item);
    void PaintWithBodyColour();

    Ref<ModelView> _createdInstance;
};

/// Lets the body rust, or cleans it. The paint comes back with the next item.
class BodyRustCustomizationHandler final : public CustomizationHandlerBase {
public:
    std::vector<PaintableSurface> paintableMeshes;
    FIELDS_AFTER(CustomizationHandlerBase, paintableMeshes)

    void Apply(CustomizationItemBase& item) override;
};
