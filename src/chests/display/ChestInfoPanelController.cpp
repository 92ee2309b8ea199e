/*
 * Offers the next waiting chest in the garage. `GarageChestOffer` picks the chest and decides
 * whether the panel shows at all, while `ChestInfoPanelController` only displays it and reports
 * the click. On that click the offer stores how chests are to be opened and where to return, then
 * changes to the chest screen. The two stored parameters are what links this code to that screen.
 */
#include "chests/ChestBase.h"
#include "chests/ChestTables.h"
#include "chests/opening/ChestPanelBase.h"
#include "core/hub/QXButton.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/IChestManager.h"
#include "core/parameters/GenericParameter.h"
#include "core/screens/IInitializable.h"
#include "core/vocabulary/Chests.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Registry.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

namespace Hub = Managers::EventManager;

namespace ChestSystem {

/// Shows a chest, with a button to open it.
class ChestInfoPanelController final : public ChestPanelBase {
public:
    Ref<Image> chestImage;
    Ref<Label> chestNameText;
    Ref<QXButton> openButton;
    FIELDS_AFTER(ChestPanelBase, chestImage, chestNameText, openButton)

    Event<> OnOpenClicked;

    // Fills image and name before showing, so that the panel does not appear with the content of
    // an earlier chest.
    void Setup(const ChestBase& config) {
        chestImage->SetSprite(config.chestSprite);
        chestNameText->SetText(NameOf(config.chestType));
        Show(true);
    }

private:
    void OnCreated() override {
        // Passes the click on as the panel's own event, so the panel needs to know nothing of
        // screens or parameters.
        Listen(openButton->onClick, [this] { OnOpenClicked(); });
    }
};
REGISTER(ChestInfoPanelController)

/// In the garage: the next of the chests that wait, to be opened on the spot.
class GarageChestOffer final : public Component, public Interfaces::IInitializable {
public:
    Ref<ChestInfoPanelController> panel;
    FIELDS(panel)

private:
    void OnEnabled() override {
        Listen(panel->OnOpenClicked, [this] {
            // Both parameters are set before the screen changes, so that they already hold their
            // new values when the chest screen opens.
            chestReturnScreen->SetValue(ScreenType::Garage);
            customizationChestOpenType->SetValue(CustomizationChestOpenType::OneByOne);
            Hub::ChangeScreen(ScreenType::Chest);
        });
    }
    void Initialize() override {
        // Either flag is enough to keep the panel hidden while the garage is open to unlock a car.
        const bool isForNewCar = Hub::GarageOpenedForUnlock || Hub::GarageScreenOpenedForUnlock;
        const std::vector<ChestType> chests = chestManager->GetNextChests();
        // The empty list has to be ruled out before the index below is used.
        if (chests.empty() || isForNewCar) return panel->Hide(true);
        // `GetNextPlace` is an index into the list from `GetNextChests`, so the two must agree:
        // place 1 takes the second entry.
        const ChestType next = chests[chestManager->GetNextPlace()];
        const ChestBase* chest = chestCollection->GetChest(ChestContentType::Customization, next);
        // A type without an entry in the collection hides the panel, so that no earlier chest
        // stays on it.
        chest ? panel->Setup(*chest) : panel->Hide(true);
    }

    Inject<IChestManager> chestManager{this};
    Inject<ChestCollectionSO> chestCollection{this};
    Inject<GenericParameter<CustomizationChestOpenType>> customizationChestOpenType{
        this, "CustomizationChestOpenType"};
    Inject<GenericParameter<ScreenType>> chestReturnScreen{this, "ChestReturnScreen"};
};
REGISTER(GarageChestOffer)

}  // namespace ChestSystem
