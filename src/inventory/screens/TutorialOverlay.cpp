#include <algorithm>

#include "core/hub/events/Screens.h"
#include "core/hub/events/Tutorials.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/vocabulary/Screens.h"
#include "core/vocabulary/Tutorials.h"
#include "inventory/items/BaseInventoryInstanceItem.h"
#include "inventory/screens/InventoryItemDisplay.h"
#include "platform/data/Registry.h"
#include "platform/objects/World.h"
#include "platform/tasks/Waits.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/RectTransform.h"

using Hub = InventorySystem::InventoryEventManager;
namespace EventManager = Managers::EventManager;

namespace InventorySystem {

/// The first lesson on the driver's screen: tap a thing, and wear it. Nothing else can be tapped until then.
class TutorialOverlay final : public Component {
public:
    Ref<SceneObject> _tutorialOverlay;  // darkens all but what is lifted above it
    Ref<SceneObject> pointer;
    Ref<ScrollContent> items;
    Ref<QXButton> _equipButton;
    FIELDS(_tutorialOverlay, pointer, items, _equipButton)

private:
    void OnEnabled() override {
        if (gameSettings->IsTutorialSkipped() ||
            EventManager::IsTutorialCompleted(TutorialType::InventoryInside))
            return;
        Listen(Hub::OpenInventory, [this] { ShowItem(Lifetime()).Forget(); });
        Listen(Hub::OnInventoryItemSelected, [this] { ShowWearButton(Lifetime()).Forget(); });
        Listen(Hub::EquipItem, [this] { Finish(Lifetime()).Forget(); });
    }
    void OnDisabled() override { End(); }

    Task<> ShowItem(CancelToken token) {
        co_await Seconds(0.05f, token);
        const auto cells = items->Object().GetComponentsInChildren<InventoryItemDisplay>();
        const auto cell = std::ranges::find_if(cells, [](const InventoryItemDisplay* each) {
            const ItemEntry* entry = each->Entry();
            return entry && !entry->item->IsBlueprint && !Hub::IsItemEquiped(entry->item, *entry->base);
        });
        if (cell != cells.end()) Lift((*cell)->Object());
    }
    Task<> ShowWearButton(CancelToken token) {
        if (!_lift) co_return;
        co_await Seconds(0.15f, token);  // until the panel stands
        Lift(_equipButton->Object());
    }
    Task<> Finish(CancelToken token) {
        if (EventManager::IsTutorialCompleted(TutorialType::InventoryInside)) co_return;
        End();
        EventManager::CompleteSpesificTutorial(TutorialType::InventoryInside);
        co_await Seconds(0.5f, token);
        EventManager::ChangeScreen(ScreenType::DriverMetaInfo);
    }

    void Lift(SceneObject& target) {
        End();
        _lift = &target.AddComponent<Canvas>();
        _lift->overrideSorting = true;
        _lift->sortingOrder = 7;
        _tutorialOverlay->SetActive(true);
        const auto corners = RectTransform::On(target).WorldCorners();
        pointer->transform.SetPosition((corners[0] + corners[2]) / 2.0f);
    }
    void End() {
        if (_lift) World::DestroyNow(_lift);
        if (_tutorialOverlay) _tutorialOverlay->SetActive(false);
    }

    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Ref<Canvas> _lift;
};
REGISTER(TutorialOverlay)

}  // namespace InventorySystem
