#pragma once
#include <string>
#include <vector>

#include "platform/objects/Component.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

namespace InventorySystem {

class BaseInventoryItem;
struct BaseInventoryInstanceItem;

/// Shows a thing for the driver in the colour of its tier, with all that it has a widget for.
class ItemCard final : public Component {
public:
    Ref<Image> bgImage, iconImage;
    std::vector<Ref<Graphic>> tierDisplayImages;  // take the tier's colour
    Ref<Label> levelText, tierText, nameText, dynamicAttributeText, staticAttributeText;
    Ref<SceneObject> bluePrintBG;
    FIELDS(bgImage, iconImage, tierDisplayImages, levelText, tierText, nameText, dynamicAttributeText,
           staticAttributeText, bluePrintBG)

    /// Without an item that somebody owns, what the catalogue says of a new one.
    void Show(const BaseInventoryItem& base, const BaseInventoryInstanceItem* item = nullptr);

    static std::string ProfitText(float percent);
};

}  // namespace InventorySystem
