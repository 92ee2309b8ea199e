#pragma once
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <optional>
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
        if (IsThere()) view->OwnMaterial(slot).Set(name, value);
    }
    void Set(const Material& material) const {
        if (IsThere()) view->OwnMaterial(slot) = material;
    }

private:
    /// Not every model has every part.
    bool IsThere() const { return view && slot >= 0 && static_cast<size_t>(slot) < view->Materials().size(); }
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
    ::CustomizationTierType CustomizaitonTierType_B{};  // spare; by the table of an experiment
    bool IsUnlocked = false;
    bool IsEquipped = false;
    bool IsPreviewed = false;  // on the car, though locked
    bool NotificationEnabled = false;
    bool IsDefaultItem = false;
    bool IsFormer = false;  // the player has it from before it changed, and keeps its look

    virtual ~CustomizationItemBase() = default;
    virtual bool HasChanged() const { return false; }
    /// Changes what it is put onto. Materials and textures come from the group of assets.
    virtual void Apply(PaintableSurfaces /*surfaces*/, std::string_view /*assetGroupKey*/) const {}
    /// For lists. Paints have none; they show their colours.
    virtual Sprite GetIcon() const { return {}; }
    void SetNotification(bool status) {
        NotificationEnabled = status && CustomizationTierType != CustomizationTierType::None;
    }
};

}  // namespace Customization::Base
using Customization::Base::CustomizationItemBase;

/// Something that is put onto the car.
struct ObjectCustomizationItemBase : CustomizationItemBase {
    std::string Key;  // none: the car as it was built
    glm::vec3 Position{0};
    glm::vec3 Rotation{0};  // degrees
    glm::vec3 Scale{1};
    Sprite Icon;
    FIELDS(Key, Position, Rotation, Scale, Icon)

    Sprite GetIcon() const override { return Icon; }
};

struct PaintCustomizationBase : CustomizationItemBase {
    Colour Color;
    std::optional<Colour> FormerColor;
    FIELDS(Color, FormerColor)

    bool HasChanged() const override { return FormerColor.has_value(); }
    Colour FirstColour() const { return IsFormer ? *FormerColor : Color; }
    virtual Colour SecondColour() const { return FirstColour(); }
    void Apply(PaintableSurfaces surfaces, std::string_view assetGroupKey) const override;
};
struct SingleColorPaintItem : PaintCustomizationBase {};

/// Car paint, with another colour where the body turns away.
struct DoubleLayerColorPaintItem : PaintCustomizationBase {
    Colour AdditiveColor;
    std::optional<Colour> FormerAdditiveColor;  // none: as the first
    float Metallic = 0.2f, Smoothness = 0.9f, CoatMask = 0.9f, CoatSmooth = 0.9f;
    FIELDS_AFTER(PaintCustomizationBase, AdditiveColor, FormerAdditiveColor, Metallic, Smoothness, CoatMask,
                 CoatSmooth)

    Colour SecondColour() const override {
        return IsFormer ? FormerAdditiveColor.value_or(*FormerColor) : AdditiveColor;
    }
    void Apply(PaintableSurfaces surfaces, std::string_view assetGroupKey) const override;
};

/// Another material in place of a part's own.
struct MaterialCustomizationBase : CustomizationItemBase {
    std::string Key;
    bool UseBodyPaint = false;  // in the colour of the body
    Sprite Icon;
    FIELDS(Key, UseBodyPaint, Icon)

    void Apply(PaintableSurfaces surfaces, std::string_view assetGroupKey) const override;
    Sprite GetIcon() const override { return Icon; }
};

/// A picture on the car: a number plate, a sticker.
struct TextureCustomizationItemBase : CustomizationItemBase {
    static constexpr std::string_view emptyTexture = "transparentSquare";

    std::string Key;
    glm::vec2 Offset{0};  // from its place on the car, in its own widths and heights
    Sprite Icon;
    FIELDS(Key, Offset, Icon)

    Sprite GetIcon() const override { return Icon; }
};

struct ValueCustomizationItemBase : CustomizationItemBase {
    float Value = 0;
    Sprite Icon;
    FIELDS(Value, Icon)

    Sprite GetIcon() const override { return Icon; }
};
struct SingleValueCustomizationItem : ValueCustomizationItemBase {};

/// How much of a part has rusted, from 0 to 1.
struct MaterialValueCustomizationItem : ValueCustomizationItemBase {
    void Apply(PaintableSurfaces surfaces, std::string_view assetGroupKey) const override;
};

/// The state of the body: rusted, or clean again.
struct BodyRustCustomizationItemBase : CustomizationItemBase {
    bool IsRusted = false;
    Colour Color;      // of the old paint that is left
    float Amount = 1;  // how much of it is gone
    float Metallic = 0;
    Sprite Icon;
    FIELDS(IsRusted, Color, Amount, Metallic, Icon)

    void Apply(PaintableSurfaces surfaces, std::string_view assetGroupKey) const override;
    Sprite GetIcon() const override { return Icon; }
};
