/*
 * Writes paints, materials and rust into the materials of a car's surfaces; a surface that the
 * model lacks is skipped by Set. Two-layer paint and rust share the colour, metallic and
 * smoothness values, so the one applied last decides them.
 */
#include "garage/catalogue/CustomizationItems.h"

#include "assets/ProjectBuilder.h"
#include "platform/drawing/MaterialAsset.h"

void PaintCustomizationBase::Apply(PaintableSurfaces surfaces, std::string_view /*assetGroupKey*/) const {
    // Plain paint has one colour and sets nothing else, so the material keeps its other values.
    for (const PaintableSurface& surface : surfaces) surface.Set("_BaseColor", FirstColour());
}

void DoubleLayerColorPaintItem::Apply(PaintableSurfaces surfaces, std::string_view /*assetGroupKey*/) const {
    for (const PaintableSurface& surface : surfaces) {
        surface.Set("_Color_A", FirstColour());
        surface.Set("_Color_B", SecondColour());
        surface.Set("_Metallic", Metallic);
        surface.Set("_Smoothness", Smoothness);
        surface.Set("_CoatMask", CoatMask);
        surface.Set("_Coat_Smooth", CoatSmooth);
    }
}

void MaterialCustomizationBase::Apply(PaintableSurfaces surfaces, std::string_view assetGroupKey) const {
    const std::shared_ptr<MaterialAsset> material = ProjectBuilder::GetMaterial(assetGroupKey, Key);
    // Without the material the surfaces keep what they have.
    if (!material) return;
    for (const PaintableSurface& surface : surfaces) surface.Set(*material);
}

void MaterialValueCustomizationItem::Apply(PaintableSurfaces surfaces,
                                           std::string_view /*assetGroupKey*/) const {
    for (const PaintableSurface& surface : surfaces) surface.Set("_Rusted", Value);
}

void BodyRustCustomizationItemBase::Apply(PaintableSurfaces surfaces,
                                          std::string_view /*assetGroupKey*/) const {
    for (const PaintableSurface& surface : surfaces) {
        // A rusted item with an Amount of 0.7 writes 0.7. A clean one writes 0 and leaves the
        // colours as they were, so the paint has to be applied again after it.
        surface.Set("_Rusted", IsRusted ? Amount : 0.0f);
        if (!IsRusted) continue;  // the paint follows
        surface.Set("_Color_A", Color);
        surface.Set("_Color_B", Color);
        surface.Set("_Metallic", Metallic);
        surface.Set("_Smoothness", 0.3f);
    }
}
