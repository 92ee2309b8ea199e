/*
 * Declares the view of a single chest card, which joins the scene references set in content with
 * the tables that turn an item into text, colours and sprites. A caller fills it with `Setup`, may
 * then turn on the extra effect, and shows or hides it on its own terms.
 */
#pragma once
#include "chests/CustomizationCardData.h"
#include "garage/screens/ItemPicture.h"
#include "platform/data/OrderedMap.h"
#include "platform/motion/Tween.h"
#include "platform/ui/CanvasGroup.h"
#include "platform/ui/Label.h"

// Naming the injected types is enough here. Their full headers are included by the source file,
// which calls them.
class ITierMappingProvider;

namespace ChestSystem {

class CustomizationMappingSO;
class CustomizationTierXPDatabaseSO;

/// One card of an opened chest.
class ItemCardView final : public Component {
public:
    Ref<CanvasGroup> canvasGroup;
    Ref<SceneObject> customizationBlock, currencyBlock, ownedMark, extraItemEffect;
    Ref<Image> tierBackground;
    Ref<Label> tierText, kindText, experienceText, amountText;
    UI::Customization::ItemPicture picture;
    // A kind without an entry here gets its first colour image hidden.
    OrderedMap<CustomizationType, Sprite> swatches;  // what shows the colour of a paint
    FIELDS(canvasGroup, customizationBlock, currencyBlock, ownedMark, extraItemEffect, tierBackground,
           tierText, kindText, experienceText, amountText, picture, swatches)

    CustomizationCardData data;

    // Keeps a copy of the card in `data` and switches the extra effect off, so call
    // `SetExtraItemEffect` afterwards.
    void Setup(const CustomizationCardData& card);
    void SetExtraItemEffect(bool active) { extraItemEffect->SetActive(active); }
    void ShowCard();  // spare; it fades in
    // Takes effect at once, without a fade. The object stays active, just with an alpha of 0.
    void HideCard();

private:
    void ShowItem(const CustomizationItemBase& item);

    Inject<ITierMappingProvider> tierMapping{this};
    Inject<CustomizationMappingSO> customizationMapping{this};
    Inject<CustomizationTierXPDatabaseSO> customizationTierXpDatabase{this};
    // Kept so that the next show or hide can stop the fade that still runs.
    Tween _fade;
};

}  // namespace ChestSystem
