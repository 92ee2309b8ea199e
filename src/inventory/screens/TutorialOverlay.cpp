/*
 * Leads the player through the lesson by three inventory events: opening lights up an item,
 * selecting lights up the wear button, and equipping ends the lesson and changes the screen. The
 * two lighting steps wait a moment first, on a token from _step that the next event renews or
 * cancels, so a late step can't light up what the player has already left behind. The last step
 * runs on the component's lifetime instead.
 */
#include <algorithm>

#include "core/hub/events/Screens.h"
#include "core/hub/events/Tutorials.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/vocabulary/Screens.h"
#include "core/vocabulary/Tutorials.h"
#include "inventory/items/BaseInventoryInstanceItem.h"
#include "inventory/screens/InventoryItemDisplay.h"
#include "inventory/screens/Spotlight.h"
#include "platform/data/Registry.h"
#include "platform/tasks/Waits.h"

using InventoryHub = InventorySystem::InventoryEventManager;
namespace Hub = Managers::EventManager;

namespace InventorySystem {

/// The first lesson on the driver's screen: tap a thing, and wear it. Nothing else can be tapped until then.
class TutorialOverlay final : public Component {
public:
    Ref<Spotlight> _tutorialOverlay;
    Ref<ScrollContent> items;
    Ref<QXButton> _equipButton;
    FIELDS(_tutorialOverlay, items, _equipButton)

private:
    void OnEnabled() override {
        // Asked once for each enabling; without these listeners the overlay stays out of the way.
        if (gameSettings->IsTutorialSkipped() || Hub::IsTutorialCompleted(TutorialType::InventoryInside))
            return;
        Listen(InventoryHub::OpenInventory, [this] {
            _step.Renew();
            ShowItem(_step.Token()).Forget();
        });
        Listen(InventoryHub::OnInventoryItemSelected, [this] {
            _step.Renew();
            ShowWearButton(_step.Token()).Forget();
        });
        Listen(InventoryHub::EquipItem, [this] {
            // A wear button still waiting for its 0.15 seconds would otherwise light up after
            // Finish has hidden the overlay.
            _step.Cancel();
            Finish(Lifetime()).Forget();
        });
    }
    void OnDisabled() override {
        _step.Cancel();
        if (_tutorialOverlay) _tutorialOverlay->Hide();
    }

    Task<> ShowItem(CancelToken token) {
        co_await Seconds(0.05f, token);
        auto cells = items->Object().GetComponentsInChildren<InventoryItemDisplay>();
        std::ranges::sort(cells, {}, &InventoryItemDisplay::Index);  // the first shows; a later one may not
        const auto cell = std::ranges::find_if(cells, [](const InventoryItemDisplay* each) {
            const ItemEntry* entry = each->Entry();
            // The lesson ends with EquipItem, so the item must be one that can still be put on: no
            // empty cell, no blueprint, nothing already worn.
            return entry && !entry->item->IsBlueprint &&
                   !InventoryHub::IsItemEquiped(entry->item, *entry->base);
        });
        if (cell != cells.end()) _tutorialOverlay->Show((*cell)->Object());
    }
    Task<> ShowWearButton(CancelToken token) {
        // If ShowItem found nothing to light up, a selection doesn't start the darkness either.
        if (!_tutorialOverlay->IsOn()) co_return;
        co_await Seconds(0.15f, token);  // until the panel stands
        _tutorialOverlay->Show(_equipButton->Object());
    }
    Task<> Finish(CancelToken token) {
        if (Hub::IsTutorialCompleted(TutorialType::InventoryInside)) co_return;
        _tutorialOverlay->Hide();
        // Completed before the wait, so the lesson counts even if the component goes away during
        // the half second.
        Hub::CompleteSpesificTutorial(TutorialType::InventoryInside);
        co_await Seconds(0.5f, token);
        Hub::ChangeScreen(ScreenType::DriverMetaInfo);
    }

    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    CancelSource _step;  // the next one ends what is still on its way
};
REGISTER(TutorialOverlay)

}  // namespace InventorySystem
