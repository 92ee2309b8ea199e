#include "core/hub/FreeMoment.h"
#include "core/hub/QuestEventManager.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/FormulaCar.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Tuning.h"
#include "core/hub/events/Tutorials.h"
#include "core/hub/events/Upgrades.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/interfaces/ICarUpgradeQuestHolderProvider.h"
#include "core/interfaces/ICarUpgrades.h"
#include "core/interfaces/ICurrentLevelProvider.h"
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
#include "quests/line/QuestData.h"

namespace Hub = Managers::EventManager;

/// With his first cars the player learns what his money is for. When he rests for some time and doesn't buy
/// what he could, a hand shows it to him. From then on it comes sooner, until he buys something by himself.
class PurchaseGuide final : public Component {
    static constexpr float patience = 10, pause = 1;  // seconds of rest
    static constexpr int lastCar = 2;

    void OnEnabled() override {
        Listen(Hub::OnUpgraded, &PurchaseGuide::OnBought);
        Listen(Hub::OnTuningApplied, [this] { OnBought(); });
    }
    void OnBought() {
        _rest = 0;
        _isLed = std::exchange(_isShown, false);
    }

    void OnFrame() override {
        if (gameSettings->IsTutorialSkipped() || reachedMaxLevelID->Value() > lastCar)
            return World::Destroy(this);
        if (!IsOnRoad() || Hub::IsTutorialRunning || Hub::FormulaActive || carThrottleInput->Value()) return;
        const bool isTuning = Hub::CurrentPanelType == PanelType::Tuning;  // then he wants to know
        const ProgressType purchase = isTuning ? FindPart() : FindPurchase();
        _rest = purchase == ProgressType::None ? 0 : _rest + Clock::Delta();
        if (_rest < (_isLed || isTuning ? pause : patience)) return;
        _rest = 0;
        _isShown = true;
        QuestSystem::QuestEventManager::HighlightCurrentQuest(purchase, true);
    }

    /// After a complete car comes the next. Else upgrades come first, that of his quest before the others:
    /// the guide himself leads from them to the first new part. Last is what raises the income.
    ProgressType FindPurchase() const {
        if (currentLevel->CanUnlockNextLevel()) return ProgressType::UnlockCar;
        const ProgressType wanted = FindQuest();
        ProgressType cheapest = ProgressType::None;
        double money = Hub::GetSoftCurrency();
        for (const auto& [upgrade, progress] :
             {std::pair(CarUpgradeCondition_A::STAMINA, ProgressType::UpgradeStamina),
              {CarUpgradeCondition_A::TOPSPEED, ProgressType::UpgradeTopSpeed},
              {CarUpgradeCondition_A::ACCELERATION, ProgressType::UpgradeAcceleration}}) {
            const double cost = carUpgrades->GetCost(upgrade);
            if (carUpgrades->IsMaximized(upgrade) || cost > Hub::GetSoftCurrency()) continue;
            if (progress == wanted) return progress;
            if (cost >= money) continue;
            cheapest = progress;
            money = cost;
        }
        if (cheapest != ProgressType::None) return cheapest;
        const bool canTune = Hub::IsTutorialCompleted(TutorialType::FirstTuning);
        if (const ProgressType part = FindPart(); canTune && part != ProgressType::None) return part;
        const bool hasIncome = Hub::IsTutorialCompleted(TutorialType::FirstUpgrade);
        return hasIncome && carUpgradeQuestHolder->IsAnyQuestAvailable() ? ProgressType::GeneratorDrift
                                                                         : ProgressType::None;
    }
    /// What his quest still asks for. One that is reached only waits to be claimed.
    static ProgressType FindQuest() {
        using Quests = QuestSystem::QuestEventManager;
        const QuestSystem::QuestData* quest = Quests::GetCurrentQuest();
        if (!quest) return ProgressType::None;
        const double done = Quests::GetProgress(ProgressUseType::Quest, quest->progressType, quest->levelID);
        return done < quest->targetValue ? quest->progressType : ProgressType::None;
    }
    ProgressType FindPart() const {
        return carModification->IsAnyTuningAvailable() ? ProgressType::Tuning : ProgressType::None;
    }

    Inject<Interfaces::ICarUpgrades> carUpgrades{this};
    Inject<Interfaces::ICarModificationProvider> carModification{this};
    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Interfaces::ICarUpgradeQuestHolderProvider> carUpgradeQuestHolder{this};
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<GenericParameter<bool>> carThrottleInput{this, "CarThrottleInput"};
    Inject<GenericParameter<int>> reachedMaxLevelID{this, "ReachedMaxLevelID"};
    float _rest = 0;        // with something to buy
    bool _isShown = false;  // since the last purchase
    bool _isLed = false;    // the last purchase was one that the hand had shown
};
REGISTER(PurchaseGuide)
