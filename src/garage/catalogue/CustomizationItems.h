#pragma once
#include <glm/vec3.hpp>
#include <span>
#include <string>

#include "core/vocabulary/Customization.h"
#include "platform/data/Fields.h"
#include "platform/drawing/ModelView.h"
#include "platform/ui/Sprite.h"

/// One material of a part of a car: what paint and rust go onto.
struct PaintableSurface {
    Ref<ModelView> view;
    int slot = 0;
    FIELDS(view, slot)

    template <class Value>
    void Set(std::string_view name, const Value& value) const {
        if (view) view->OwnMaterial(slot).Set(name, value);
    }
};
using PaintableSurfaces = std::span<const PaintableSurface>;

namespace Customization::Base {

/// A part or paint that a car can wear, and what the player has of it on the car that was loaded last. An
/// item is known by its kind and number.
class CustomizationItemBase {
public:
    int ID = 0;  // its place in the kind, from 1
    ::CustomizationType CustomizationType{};
    ::CustomizationTierType CustomizationTierType{};  // without one it is basic, and never new to the player
    bool IsUnlocked = false;
    bool IsEquipped = false;
    bool IsPreviewed = false;  // on the car, though locked
    bool NotificationEnabled = false;
    bool IsDefaultItem = false;

    virtual ~CustomizationItemBase() = default;
    void SetNotification(bool status) {
        NotificationEnabled = status && CustomizationTierType != CustomizationTierType::None;
    }
};

}  // namespace Customization::Base
using Customization::Base::CustomizationItemBase;

/// Something that is put onto the car.
struct ObjectCustomizationItemBase : CustomizationItemBase {
    std::string Key;
    glm::vec3 Position{0};
    glm::vec3 Rotation{0};  // degrees
    glm::vec3 Scale{1};
    Sprite Icon;
    FIELDS(Key, Position, Rotation, Scale, Icon)
};

struct PaintCustomizationBase : CustomizationItemBase {
    Colour Color;
    FIELDS(Color)

    virtual void Apply(PaintableSurfaces surfaces) const;
};
struct SingleColorPaintItem : PaintCustomizationBase {};

/// Car paint, with another colour where the body turns away.
struct DoubleLayerColorPaintItem : PaintCustomizationBase {
    Colour AdditiveColor;
    float Metallic = 0.2f, Smoothness = 0.9f, CoatMask = 0.9f, CoatSmooth = 0.9f;
    FIELDS_AFTER(PaintCustomizationBase, AdditiveColor, Metallic, Smoothness, CoatMask, CoatSmooth)

    void Apply(PaintableSurfaces surfaces) const override;
};

/// The state of the body: rusted, or clean again.
struct BodyRustCustomizationItemBase : CustomizationItemBase {
    bool IsRusted = false;
    Colour Color;
    float Metallic = 0;
    FIELDS(IsRusted, Color, Metallic)

    void Apply(PaintableSurfaces surfaces) const;
};
