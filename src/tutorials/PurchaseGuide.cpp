#include "core/hub/FreeMoment.h"
#include "core/hub/QuestEventManager.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Tuning.h"
#include "core/hub/events/Tutorials.h"
#include "core/hub/events/Upgrades.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/interfaces/ICarUpgrades.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Progress.h"
#include "core/vocabulary/Screens.h"
#include "core/vocabulary/Tutorials.h"
#include "core/vocabulary/Upgrades.h"
#include "platform/data/Registry.h"
#include "platform/objects/Component.h"
#include "platform/objects/World.h"
#include "platform/time/Clock.h"

namespace Hub = Managers::EventManager;

/// With his first car the player learns what his money is for. When he rests for some time and doesn't buy
/// what he could, a hand shows it to him. From then on it comes sooner, until he buys something by himself.
class PurchaseGuide final : public Component {
    static constexpr float patience = 10, pause = 1;  // seconds of rest

    void OnEnabled() override {
        Listen(Hub::OnUpgraded, &PurchaseGuide::OnBought);
        Listen(Hub::OnTuningApplied, [this] { OnBought(); });
    }
    void OnBought() {
        _rest = 0;
        _isLed = std::exchange(_isShown, false);
    }

    void OnFrame() override {
        if (gameSettings->IsTutorialSkipped() || reachedMaxLevelID->Value() > 1) return World::Destroy(this);
        if (!IsOnRoad() || Hub::IsTutorialRunning || carThrottleInput->Value()) return;
        const bool isTuning = Hub::CurrentPanelType == PanelType::Tuning;  // then he wants to know
        const ProgressType purchase = isTuning ? FindPart() : FindPurchase();
        _rest = purchase == ProgressType::None ? 0 : _rest + Clock::Delta();
        if (_rest < (_isLed || isTuning ? pause : patience)) return;
        _rest = 0;
        _isShown = true;
        QuestSystem::QuestEventManager::HighlightCurrentQuest(purchase, true);
    }

    /// Upgrades come first: the guide himself leads from them to the first new part.
    ProgressType FindPurchase() const {
        ProgressType cheapest = ProgressType::None;
        double money = Hub::GetSoftCurrency();
        for (const auto& [upgrade, progress] :
             {std::pair(CarUpgradeCondition_A::STAMINA, ProgressType::UpgradeStamina),
              {CarUpgradeCondition_A::TOPSPEED, ProgressType::UpgradeTopSpeed},
              {CarUpgradeCondition_A::ACCELERATION, ProgressType::UpgradeAcceleration}}) {
            const double cost = carUpgrades->GetCost(upgrade);
            if (carUpgrades->IsMaximized(upgrade) || cost >= money) continue;
            cheapest = progress;
            money = cost;
        }
        if (cheapest != ProgressType::None) return cheapest;
        return Hub::IsTutorialCompleted(TutorialType::FirstTuning) ? FindPart() : ProgressType::None;
    }
    ProgressType FindPart() const {
        return carModification->IsAnyTuningAvailable() ? ProgressType::Tuning : ProgressType::None;
    }

    Inject<Interfaces::ICarUpgrades> carUpgrades{this};
    Inject<Interfaces::ICarModificationProvider> carModification{this};
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<GenericParameter<bool>> carThrottleInput{this, "CarThrottleInput"};
    Inject<GenericParameter<int>> reachedMaxLevelID{this, "ReachedMaxLevelID"};
    float _rest = 0;        // with something to buy
    bool _isShown = false;  // since the last purchase
    bool _isLed = false;    // the last purchase was one that the hand had shown
};
REGISTER(PurchaseGuide)
