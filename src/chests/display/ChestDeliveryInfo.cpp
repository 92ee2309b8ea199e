/*
 * Shows a short notice for a chest that was added. The system hears of the chest, looks up its
 * sprite and colour, takes a notice from the object pool and fills it, then leaves it to
 * `Animate`. The notice moves to the end parent, fades out and returns itself to the pool. Several
 * notices can be under way at once, as the system waits for none of them.
 */
#include "assets/ProjectBuilder.h"
#include "chests/ChestTables.h"
#include "core/hub/events/Chests.h"
#include "core/interfaces/ITierMappingProvider.h"
#include "core/screens/CanvasUtilities.h"
#include "platform/data/Registry.h"
#include "platform/tasks/Waits.h"
#include "platform/ui/CanvasGroup.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "platform/ui/RectTransform.h"

namespace Hub = Managers::EventManager;

namespace Chest {

/// Says that a chest has come, on its way to where chests wait.
class ChestDeliveryInfoItem final : public Component {
public:
    Ref<Image> chestImage;
    Ref<Label> chestNameLabel;
    Ref<CanvasGroup> canvasGroup;
    FIELDS(chestImage, chestNameLabel, canvasGroup)

    Task<> Animate(SceneObject& endParent) {
        // A pooled notice comes back with the alpha of 0 that its last run ended with, so alpha
        // and scale are set anew.
        canvasGroup->SetAlpha(1);
        Place().SetLocalScale(0);
        // The parent changes before the slide, so that {0, 0} below means the anchor under
        // `endParent`.
        Object().SetParent(&endParent, true);
        co_await NextFrame();
        co_await Seconds(0.33);
        // Not awaited: the notice grows during the first half second of the 2 second slide.
        Tween::Scale(this, 1, 0.5f).Ease(Ease::OutExpo);
        co_await Tween::Value(GetComponent<RectTransform>(), &RectTransform::AnchoredPosition,
                              &RectTransform::SetAnchoredPosition, {0, 0}, 2)
            .Ease(Ease::OutCirc)
            .Wait();
        co_await Utilities::CanvasUtilities::DOFade(*canvasGroup, 0, 1).Ease(Ease::OutQuad).Wait();
        // Must stay the last step, because after it the object may serve another chest. The whole
        // run takes about 3.3 seconds: 0.33 of waiting, 2 of sliding and 1 of fading.
        ProjectBuilder::ReleaseObjectToPool(Object());
    }
};
REGISTER(ChestDeliveryInfoItem)

/// Tells of each chest that the player gets.
class ChestDeliveryInfoSystem final : public Component {
public:
    Ref<SceneObject> animationInitialParent, animationEndParent;
    std::string deliveryInfoPoolKey = "ChestDeliveryInfo";
    FIELDS(animationInitialParent, animationEndParent, deliveryInfoPoolKey)

private:
    void OnEnabled() override { Listen(Hub::OnChestAdded, &ChestDeliveryInfoSystem::ChestAdded); }

    void ChestAdded(ChestType chestType) {
        const auto* chest = chestCollection->GetChest(ChestContentType::Customization, chestType);
        // A type that is not among the customization chests gets no notice, and nothing is taken
        // from the pool.
        if (!chest) return;
        SceneObject& toast =
            ProjectBuilder::GetObjectFromPool(deliveryInfoPoolKey, {.parent = animationInitialParent});
        // Puts a reused notice back at its starting point, since its last run left it at the end
        // of the slide.
        toast.Need<RectTransform>().SetAnchoredPosition({0, 0});
        auto& info = toast.Need<ChestDeliveryInfoItem>();
        info.chestImage->SetSprite(chest->chestSprite);
        info.chestNameLabel->SetText(std::string(NameOf(chestType)) + " CHEST");
        info.chestNameLabel->SetColour(tierMapping->GetChestColor(chestType));
        info.Animate(*animationEndParent).Forget();
    }

    Inject<ChestSystem::ChestCollectionSO> chestCollection{this};
    Inject<ITierMappingProvider> tierMapping{this};
};
REGISTER(ChestDeliveryInfoSystem)

}  // namespace Chest
