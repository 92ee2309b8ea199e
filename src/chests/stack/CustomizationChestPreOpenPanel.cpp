#include "chests/ChestTables.h"
#include "core/hub/EventManager.h"
#include "core/hub/QXButton.h"
#include "core/interfaces/IChestManager.h"
#include "core/interfaces/ITierMappingProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/screens/IInitializable.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Registry.h"
#include "platform/text/Format.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

using Managers::EventManager;

namespace Chest::CustomizationChestStack {

/// Lets the player open the stack of chests one by one or all at once.
class CustomizationChestPreOpenPanel final : public Component, public Interfaces::IInitializable {
public:
    Ref<QXButton> openX1Button, openAllButton, closeButton;
    Ref<Image> chestIcon;
    Ref<Label> countText;
    std::vector<Ref<Image>> tierDisplays;
    FIELDS(openX1Button, openAllButton, closeButton, chestIcon, countText, tierDisplays)

private:
    void OnEnabled() override {
        Listen(openX1Button->onClick, [this] { Open(CustomizationChestOpenType::OneByOne); });
        Listen(openAllButton->onClick, [this] { Open(CustomizationChestOpenType::AllAtOnce); });
        Listen(closeButton->onClick, &CustomizationChestPreOpenPanel::CloseButtonAction);
    }

    void Initialize() override {
        const ChestType highest = chestManager->GetHighestTierInQueue();
        countText->SetText(Text::Format("x{0}", chestManager->GetChestCount()));
        if (const auto* chest = chestCollection->GetChest(ChestContentType::Customization, highest))
            chestIcon->SetSprite(chest->chestSprite);
        for (const Ref<Image>& display : tierDisplays)
            display->SetColour(tierMapping->GetChestColor(highest));
        for (const QXButton* button : {openX1Button.Get(), openAllButton.Get()})
            button->GetComponent<Image>()->SetSprite(tierMapping->GetButtonSprite(highest));
    }

    void CloseButtonAction() { EventManager::ChangeScreen(EventManager::RecentMainScreen); }
    void Open(CustomizationChestOpenType how) {
        CloseButtonAction();
        customizationChestOpenType->SetValue(how);
        EventManager::ChangeScreen(ScreenType::Chest);
    }

    Inject<ChestSystem::IChestManager> chestManager{this};
    Inject<ChestSystem::ChestCollectionSO> chestCollection{this};
    Inject<ITierMappingProvider> tierMapping{this};
    Inject<GenericParameter<CustomizationChestOpenType>> customizationChestOpenType{
        this, "CustomizationChestOpenType"};
};
REGISTER(CustomizationChestPreOpenPanel)

}  // namespace Chest::CustomizationChestStack
