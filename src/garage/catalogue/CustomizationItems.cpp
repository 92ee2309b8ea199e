#include "garage/catalogue/CustomizationItems.h"

void PaintCustomizationBase::Apply(PaintableSurfaces surfaces) const {
    for (const PaintableSurface& surface : surfaces) surface.Set("_BaseColor", Color);
}

void DoubleLayerColorPaintItem::Apply(PaintableSurfaces surfaces) const {
    for (const PaintableSurface& surface : surfaces) {
        surface.Set("_Color_A", Color);
        surface.Set("_Color_B", AdditiveColor);
        surface.Set("_Metallic", Metallic);
        surface.Set("_Smoothness", Smoothness);
        surface.Set("_CoatMask", CoatMask);
        surface.Set("_Coat_Smooth", CoatSmooth);
    }
}

void BodyRustCustomizationItemBase::Apply(PaintableSurfaces surfaces) const {
    for (const PaintableSurface& surface : surfaces) {
        surface.Set("_Rusted", IsRusted ? 1.0f : 0.0f);
        if (!IsRusted) continue;  // the paint follows
        surface.Set("_Color", Color);
        surface.Set("_Metallic", Metallic);
    }
}
