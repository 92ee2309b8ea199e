/*
 * Answers a forging with a short show: the event brings the owned item and its catalogue entry,
 * and Activate opens the popup, fills the card and gives header, glow and sparks the tier's
 * colour. The card starts enlarged and settles to its normal size. The close button is hidden
 * until that tween completes, so the player can't dismiss the popup with it halfway through.
 */
#include "core/data/items/BaseInventoryItem.h"
#include "core/hub/SoundManager.h"
#include "core/hub/events/Sounds.h"
#include "core/vocabulary/Driving.h"
#include "core/vocabulary/Presentation.h"
#include "inventory/items/ItemLooks.h"
#include "inventory/screens/InventoryPopup.h"
#include "inventory/screens/ItemCard.h"
#include "platform/data/Registry.h"
#include "platform/text/Format.h"
#include "platform/ui/Glow.h"
#include "platform/ui/Sparks.h"

namespace InventorySystem {

/// The moment of a thing that was just forged.
class ForgedItemHighlightPanel final : public InventoryPopup {
public:
    Ref<ItemCard> card;
    Ref<SceneObject> _highlightTransform;
    Ref<Label> _headerText;
    Ref<Glow> glow;
    Ref<Sparks> sparks;
    FIELDS_AFTER(InventoryPopup, card, _highlightTransform, _headerText, glow, sparks)

private:
    void OnEnabled() override {
        InventoryPopup::OnEnabled();
        Listen(InventoryEventManager::OnItemForged, &ForgedItemHighlightPanel::Activate);
    }
    void OnDisabled() override {
        // Stopped before the base puts the group to sleep, as this tween both moves the card and
        // switches the close button on at its end.
        _highlightTween.Kill();
        InventoryPopup::OnDisabled();
    }

    void Activate(const OwnedItem& item, const BaseInventoryItem& base) {
        const Colour colour = ItemTierUtils::GetColorForTier(base.Tier);
        SetVisibility(true);
        card->Show(base, item.get());
        _headerText->SetText(
            Text::Format("NEW <color={0}>{1}</color> CARD\nCRAFTED", ToText(colour.WithAlpha(1)), base.Tier));
        glow->SetColour(colour);
        sparks->SetColour(colour);
        sparks->Burst(50);
        closeButton->Object().SetActive(false);
        // From 1.2 down to 1: a delay of 1 plus a run of 0.75 means the close button returns after
        // 1.75.
        _highlightTransform->transform.SetLocalScale(1.2f);
        // A second forging may come while the first tween still runs, and two would pull at the
        // same scale.
        _highlightTween.Kill();
        _highlightTween = Tween::Scale(_highlightTransform, 1, 0.75f)
                              .Delay(1)
                              .Ease(Ease::InOutBack)
                              .OnComplete(this, [this] { closeButton->Object().SetActive(true); });
        Managers::SoundManager::PlaySound(SoundType::CardFlip);
        Managers::EventManager::HapticPulse(QX::Haptic::HapticType::Light);
    }

    Tween _highlightTween;
};
REGISTER(ForgedItemHighlightPanel)

}  // namespace InventorySystem
