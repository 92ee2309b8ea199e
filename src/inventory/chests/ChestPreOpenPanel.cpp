/*
 * Shows the chest type at the front of the queue with the number of chests waiting, and starts the
 * opening of one or of all. Initialize reads the queue through the hub and paints the panel to
 * match. The buttons answer through the hub as well, so the panel keeps no chest state of its own.
 */
#include "core/hub/InventoryEventManager.h"
#include "core/hub/QXButton.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/screens/IInitializable.h"
#include "inventory/chests/ChestContentInfoPanel.h"
#include "inventory/items/ItemLooks.h"
#include "platform/data/Registry.h"
#include "platform/text/Format.h"
#include "platform/ui/Image.h"

namespace Hub = Managers::EventManager;
using InventoryHub = InventorySystem::InventoryEventManager;

namespace InventorySystem {

/// Lets the player open one of the driver's chests, or all.
class ChestPreOpenPanel final : public Component, public Interfaces::IInitializable {
public:
    Ref<QXButton> _openX1Button, _openAllButton, _infoButton, closeButton;
    Ref<Image> _chestIcon;
    Ref<Label> _chestCountText;
    Ref<ChestContentInfoPanel> _chestContentInfoPanel;
    std::vector<Ref<Image>> _tierDisplayImages;
    FIELDS(_openX1Button, _openAllButton, _infoButton, closeButton, _chestIcon, _chestCountText,
           _chestContentInfoPanel, _tierDisplayImages)

private:
    void OnEnabled() override {
        // The order matters: closing changes to the main screen, and the opening then changes to
        // its own. The other way round, the player would end up on the main screen.
        Listen(_openX1Button->onClick, [this] {
            CloseButtonAction();
            InventoryHub::ActivateChestQueue();
        });
        // False marks the first round, in which chests may still turn out to open twice.
        Listen(_openAllButton->onClick, [this] {
            CloseButtonAction();
            InventoryHub::ActivateAllChestOpen(false);
        });
        // The type is asked for at the click, not kept from Initialize, so it follows the queue.
        Listen(_infoButton->onClick,
               [this] { _chestContentInfoPanel->Activate(InventoryHub::GetHighestTierInQueue()); });
        Listen(closeButton->onClick, &ChestPreOpenPanel::CloseButtonAction);
    }

    // With an empty queue this shows a COMMON chest and "x0".
    void Initialize() override {
        const ChestVisual& visual = UIUtils::GetChestVisual(InventoryHub::GetHighestTierInQueue());
        _chestCountText->SetText(Text::Format("x{0}", InventoryHub::GetQueuedChestCount()));
        _chestIcon->SetSprite(visual.ChestSprite);
        for (const Ref<Image>& image : _tierDisplayImages) image->SetColour(visual.ChestColor);
        for (const Ref<QXButton> button : {_openX1Button.Get(), _openAllButton.Get()})
            button->Need<Image>().SetSprite(visual.ButtonBGSprite);
    }
    void CloseButtonAction() { Hub::ChangeScreen(Hub::RecentMainScreen); }
};
REGISTER(ChestPreOpenPanel)

}  // namespace InventorySystem
