/*
 * Shows the chest stack before it is opened, dressed in the colours of its best chest, and passes
 * on whether to open one by one or all at once. The choice travels through a shared parameter that
 * the chest screen reads when its run starts. An info panel lists the chances for the best chest
 * in the queue and goes away at a press.
 */
#include "chests/ChestTables.h"
#include "chests/TierRows.h"
#include "core/hub/QXButton.h"
#include "core/hub/UntilPress.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/IChestManager.h"
#include "core/interfaces/ITierMappingProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/screens/CanvasUtilities.h"
#include "core/screens/IInitializable.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Registry.h"
#include "platform/text/Format.h"
#include "platform/ui/CanvasGroup.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

namespace Hub = Managers::EventManager;

namespace Chest::CustomizationChestStack {

/// Lists what is how likely in a chest, until the player taps anywhere.
class CustomizationChestContentInfo final : public Component {
public:
    Ref<CanvasGroup> canvasGroup;
    ChestSystem::TierLabels infos;
    FIELDS(canvasGroup, infos)

    void Activate(const ChestSystem::ChestBase& chest) {
        UntilPress::Show(*this, &CustomizationChestContentInfo::SetVisibility);
        ShowTierRows(infos, chest, [&](CustomizationTierType tier) {
            // Two decimals, so a chance of 12.5 is written with 50 behind the decimal mark.
            return ToLocalText(chest.GetTierPercentageFloat(tier), "F2") + "%";
        });
    }

private:
    // Starts hidden; Activate brings it up through the same method that the press calls to hide
    // it.
    void OnCreated() override { SetVisibility(false); }
    void SetVisibility(bool visible) {
        Utilities::CanvasUtilities::SetPanelVisibility(*canvasGroup, visible, _fade, _scale, 0.1f, 0.8f);
    }

    Tween _fade, _scale;
};
REGISTER(CustomizationChestContentInfo)

/// Lets the player open the stack of chests one by one or all at once.
class CustomizationChestPreOpenPanel final : public Component, public Interfaces::IInitializable {
public:
    Ref<QXButton> openX1Button, openAllButton, infoButton, closeButton;
    Ref<Image> chestIcon;
    Ref<Label> countText;
    std::vector<Ref<Image>> tierDisplays;
    Ref<CustomizationChestContentInfo> contentInfo;
    FIELDS(openX1Button, openAllButton, infoButton, closeButton, chestIcon, countText, tierDisplays,
           contentInfo)

private:
    void OnEnabled() override {
        Listen(openX1Button->onClick, [this] { Open(CustomizationChestOpenType::OneByOne); });
        Listen(openAllButton->onClick, [this] { Open(CustomizationChestOpenType::AllAtOnce); });
        Listen(infoButton->onClick, &CustomizationChestPreOpenPanel::InfoButtonAction);
        Listen(closeButton->onClick, &CustomizationChestPreOpenPanel::CloseButtonAction);
    }

    // Reads the queue once, so count, icon and colours show how it stood when the panel opened.
    void Initialize() override {
        const ChestType highest = chestManager->GetHighestTierInQueue();
        countText->SetText(Text::Format("x{0}", chestManager->GetChestCount()));
        // A type without an entry keeps the former icon, but still gets its colour and button
        // sprite.
        if (const auto* chest = chestCollection->GetChest(ChestContentType::Customization, highest))
            chestIcon->SetSprite(chest->chestSprite);
        // Compares enum values, so the order of the chest types decides which of them offer the
        // info.
        infoButton->Object().SetActive(highest <= ChestType::LEGENDARY);  // beyond, all is rare
        for (const Ref<Image>& display : tierDisplays)
            display->SetColour(tierMapping->GetChestColor(highest));
        for (const Ref<QXButton> button : {openX1Button.Get(), openAllButton.Get()})
            button->Need<Image>().SetSprite(tierMapping->GetButtonSprite(highest));
    }

    // Asks for the best chest again at each press instead of keeping the one from Initialize; if
    // it has no entry, nothing opens.
    void InfoButtonAction() {
        const auto* chest =
            chestCollection->GetChest(ChestContentType::Customization, chestManager->GetHighestTierInQueue());
        if (chest) contentInfo->Activate(*chest);
    }
    void CloseButtonAction() { Hub::ChangeScreen(Hub::RecentMainScreen); }
    // Goes back to the recent main screen first and opens the chest screen from there. The
    // parameter has to be set before the second change, because the chest screen decides by it how
    // to go through the queue.
    void Open(CustomizationChestOpenType how) {
        CloseButtonAction();
        customizationChestOpenType->SetValue(how);
        Hub::ChangeScreen(ScreenType::Chest);
    }

    Inject<ChestSystem::IChestManager> chestManager{this};
    Inject<ChestSystem::ChestCollectionSO> chestCollection{this};
    Inject<ITierMappingProvider> tierMapping{this};
    // The chest screen injects a parameter of the same type under this same name; renaming it here
    // alone would break the link between them.
    Inject<GenericParameter<CustomizationChestOpenType>> customizationChestOpenType{
        this, "CustomizationChestOpenType"};
};
REGISTER(CustomizationChestPreOpenPanel)

}  // namespace Chest::CustomizationChestStack
