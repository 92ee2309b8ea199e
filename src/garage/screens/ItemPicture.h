#pragma once
#include "garage/catalogue/CustomizationItems.h"
#include "platform/ui/Image.h"

namespace UI::Customization {

/// How an item looks in lists and on cards: its colours, or the icon of the part.
struct ItemPicture {
    Ref<Image> icon, firstColour, secondColour;  // the second lies in the first
    Sprite noneSprite;
    FIELDS(icon, firstColour, secondColour, noneSprite)

    void Show(const CustomizationItemBase& item) const {
        const auto* paint = dynamic_cast<const PaintCustomizationBase*>(&item);
        const Sprite ownIcon = item.GetIcon();
        const bool hasColour = paint && paint->Color.a > 0;
        firstColour->Object().SetActive(hasColour);
        icon->Object().SetActive(!hasColour);
        if (hasColour) {
            const auto opaque = [](Colour colour) {
                colour.a = 1;  // light and tinted glass are thin on the car only
                return colour;
            };
            firstColour->SetColour(opaque(paint->FirstColour()));
            secondColour->SetColour(opaque(paint->SecondColour()));
        } else {
            icon->SetSprite(ownIcon.IsEmpty() ? noneSprite : ownIcon);
        }
    }
};

}  // namespace UI::Customization
