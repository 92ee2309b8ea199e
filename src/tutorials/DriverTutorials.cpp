/*
 * Two tutorials that follow one another: the first leads to a waiting chest, the second to the
 * driver once that chest has been opened. Each restarts its check on hub and inventory events and
 * asks for its chat in a free moment. They are linked by the completion of
 * InventoryChestOpenButton, which the second one reads before it goes on. In onboarding variant B
 * the second also puts the chest into the queue, which sets off the first.
 */
#include "core/hub/FreeMoment.h"
#include "core/hub/InventoryEventManager.h"
#include "core/hub/events/Drivers.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Tutorials.h"
#include "core/hub/events/Upgrades.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/interfaces/ITutorialConditionProvider.h"
#include "core/vocabulary/Chests.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Registry.h"
#include "tutorials/BaseTutorial.h"

namespace Hub = Managers::EventManager;
using Inventory = InventorySystem::InventoryEventManager;

static bool HasChests() { return Inventory::GetQueuedChestCount() > 0; }

/// Brings the player to his first chest for the driver as soon as he has one.
class InventoryChestOpenButtonTutorial final : public BaseTutorial {
    void OnEnabled() override {
        BaseTutorial::OnEnabled();
        Listen(Inventory::ChestQueueUpdated, &InventoryChestOpenButtonTutorial::StartCheck);
        Listen(Hub::StartGame, &InventoryChestOpenButtonTutorial::StartCheck);
        StartCheck();
    }
    // Ends a wait that is under way; OnEnabled starts a new check.
    void OnDisabled() override { _wait.Cancel(); }

    void StartCheck() {
        // Several events can start a check before the flag is set, so each takes its token from a
        // renewed source.
        _wait.Renew();
        Check(_wait.Token()).Forget();
    }
    Task<> Check(CancelToken token) {
        if (gameSettings->IsTutorialSkipped() || _isTutorialTriggered || IsCompleted()) co_return;
        // Who has opened one without being asked knows how.
        if (!HasChests() && !Inventory::GetPlayerInventory().empty())
            Hub::CompleteSpesificTutorial(TutorialType);
        // An empty queue ends the check here, and the next ChestQueueUpdated brings it back.
        if (!HasChests()) co_return;
        co_await Seconds(landing, token);
        co_await FreeMomentIf([this] { return HasUpgradedCar(); }, token, Visitor::Expected);
        // Set after both waits, so a wait that was cancelled leaves the way open for the next
        // check.
        _isTutorialTriggered = true;
        TriggerTutorial();
    }

    static constexpr float landing = 1;  // seconds until the chest has flown to its button
    CancelSource _wait;
    bool _isTutorialTriggered = false;
};
REGISTER(InventoryChestOpenButtonTutorial)

/// Brings him to the driver once his first chest is open. In one variant of the first hours it gives that
/// chest.
class DriverButtonTutorial final : public BaseTutorial {
    // Compared with the sum of the three upgrade levels, in variant B alone: 59 ends the check, 60
    // lets it go on.
    static constexpr int chestAtUpgrade = 60;

    void OnEnabled() override {
        BaseTutorial::OnEnabled();
        Listen(Hub::OnScreenChanged, &DriverButtonTutorial::OnScreenChanged);
        Listen(Hub::TriggerTutorial, &DriverButtonTutorial::Reveal);
        Listen(Hub::OnSpesificTutorialCompleted, &DriverButtonTutorial::Reveal);
        Listen(Hub::OnUpgraded, [this] {
            FollowDependency();
            StartCheck();
        });
        Listen(Inventory::OnInventoryOpened, &DriverButtonTutorial::HideMarker);
        Listen(Inventory::OnChestOpened, [this] { StartCheck(); });
        if (gameSettings->IsTutorialSkipped()) return;
        // Outside variant B, a button that is enabled again may ask for its chat once more, as
        // long as the tutorial isn't completed.
        if (!gameSettings->OnboardingB() && !IsCompleted()) _isTutorialTriggered = false;
        StartCheck();
        FollowDependency();
    }

    void OnStarted() override {
        BaseTutorial::OnStarted();
        if (!IsWaiting()) return;
        FollowDependency();
        // In variant B with the chest already opened, the button unlocks at once unless more
        // chests wait. In all other cases the flags start afresh.
        if (gameSettings->OnboardingB() && IsChestOpened()) {
            if (!HasChests()) Unlock();
        } else {
            _chestAdded = _isTutorialTriggered = false;
            StartWithGame().Forget();
        }
    }
    Task<> StartWithGame() {
        // Check ends at once before the game has started, so this holds the first one back until
        // then.
        co_await Until([] { return Hub::GameStarted; });
        StartCheck();
    }

    void OnScreenChanged(ScreenType screen) {
        if (gameSettings->OnboardingB() && screen == ScreenType::DriverScreen && _isTutorialTriggered)
            HideMarker();
        StartCheck();
    }
    void HideMarker() {
        if (HighlightObject) HighlightObject->SetActive(false);
    }

    void StartCheck() { Check().Forget(); }
    Task<> Check() {
        if (!IsWaiting() || !Hub::GameStarted) co_return;
        const bool isOnboardingB = gameSettings->OnboardingB();
        if (isOnboardingB && GetTotalUpgradeLevel() < chestAtUpgrade) co_return;
        if (!IsChestOpened()) {
            // Cleared so that the check after the chest is opened isn't stopped by an earlier run.
            // Outside variant B nothing is given, and the tutorial just waits for OnChestOpened.
            _isTutorialTriggered = false;
            if (isOnboardingB) GiveChest();
            co_return;
        }
        // Chests still in the queue come first; the driver's chat waits until the last one is
        // gone.
        if (_isTutorialTriggered || HasChests()) co_return;
        // Set before the wait, so further events don't ask for a second chat meanwhile.
        _isTutorialTriggered = true;
        _wait.Renew();  // a screen that shows again asks again
        // Who plays a minute at a time never drives long enough for what comes less urgently.
        co_await FreeMoment(_wait.Token(), Visitor::Expected);
        TriggerTutorial();
        // Variant B completes the tutorial as soon as the chat has been asked for, without waiting
        // for its end.
        if (isOnboardingB) Hub::CompleteSpesificTutorial(TutorialType);
    }
    void GiveChest() {
        // The exchange returns the old value, so the first call alone touches the queue. A chest
        // that is already there is announced again instead of adding another, which makes the
        // chest tutorial look anew. The button's event below fires on every call.
        if (!std::exchange(_chestAdded, true)) {
            if (HasChests())
                Inventory::ChestQueueUpdated();
            else
                Inventory::AddChestToQueue(InventorySystem::ChestType::RARE,
                                           InventorySystem::ChestDropType::DriverReward, false);
        }
        Hub::OnDriverChestButtonShow();
    }

    static bool IsChestOpened() { return Hub::IsTutorialCompleted(::TutorialType::InventoryChestOpenButton); }
    ::TutorialType Dependency() const { return tutorialCondition->GetDependencyForDisplay(TutorialType); }
    void FollowDependency() {
        if (!IsWaiting()) return;
        if (Hub::IsTutorialCompleted(Dependency()))
            Show(true);
        else
            Hide();
    }
    void Reveal(::TutorialType begun) {
        // Pops the button when its dependency begins or is completed, whereas FollowDependency
        // shows it without animation.
        if (IsWaiting() && begun == Dependency()) Show(false);
    }

    CancelSource _wait;
    bool _chestAdded = false;
    bool _isTutorialTriggered = false;  // or waits for the right moment
};
REGISTER(DriverButtonTutorial)
