/*
 * Plays a scripted list of upgrades by itself and records what each cost and when it was bought.
 * The two components here speak through hub events: InitializeTestMode makes GeneratorTestAdapter
 * publish its prices, TestManager keeps them, waits in RunTest until the money is enough and
 * raises ApplyTestUpgrade, upon which the adapter buys and publishes the next price. Meanwhile
 * OnFrame counts the time and works the throttle. Both must be listening before ActivateAutoBot is
 * called, or RunTest finds no price and throws.
 */
#include "developer/TestManager.h"

#include <DeveloperBuild.h>

#include <stdexcept>

#include "core/data/levels/LevelUpgradeData.h"
#include "core/data/levels/TestUpgradeSO.h"
#include "core/data/levels/UpgradeQuest.h"
#include "core/hub/DebugAction.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/DeveloperTools.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Tuning.h"
#include "core/interfaces/ICarUpgradeQuestHolderProvider.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/interfaces/ILevelUpgradeSettingsProvider.h"
#include "economy/upgrades/GeneratorUpgrades.h"
#include "platform/data/Registry.h"
#include "platform/injection/Installer.h"
#include "platform/log/Log.h"
#include "platform/objects/BindComponent.h"
#include "platform/storage/Preferences.h"
#include "platform/tasks/Waits.h"
#include "platform/time/Clock.h"

namespace Hub = Managers::EventManager;

REGISTER(TestManager)
INSTALLER(TestManagerInstaller) { BindComponent<TestManager>(container); }

namespace {
constexpr const char* stepKey = "TestUpgradeId";
constexpr const char* timeKey = "TestTaskElapsedSeconds";
}  // namespace

void TestManager::OnEnabled() {
    _upgradeId = Preferences::GetInt(stepKey);
    _elapsedSeconds = Preferences::GetFloat(timeKey);
    Listen(Hub::PublishTestUpgradeCost,
           [this](TestUpgradeTypes upgrade, double cost) { testUpgradeCosts[upgrade] = cost; });
    if (!DEVELOPER_BUILD) return;
    const auto on = [this](const char* name, Key key, auto action) {
        Listen(DebugAction(name, "TEST", key, HotkeyModifier::Shift), action);
    };
    on("Activate AutoBot (Reset=true)", Key::F1, [this] { ActivateAutoBot(true); });
    on("Deactivate AutoBot", Key::F2, [this] { DeActivateAutoBot(); });
    on("Activate AutoBot (Reset=false)", Key::F3, [this] { ActivateAutoBot(false); });
    on("Debug AutoBot's Current UpgradeID", Key::F4,
       [this] { Log::Error("TargetId => {} => {}", _upgradeId, Elapsed()); });
}

void TestManager::ActivateAutoBot(bool reset) {
    if (reset) {
        _upgradeId = 0;
        _elapsedSeconds = 0;
        _upgradesMaxed = false;
        Save();
    }
    _purchases.clear();
    // Prices have to be asked for before RunTest starts, because HasCost throws for an upgrade
    // without one.
    Hub::InitializeTestMode();
    _test.Renew();
    RunTest(_test.Token()).Forget();
}

void TestManager::DeActivateAutoBot() {
    _test.Renew();
    // Saves only when a run was going: this keeps the seconds since the last step, which RunTest
    // hasn't stored yet.
    if (std::exchange(_isTestTaskRunning, false)) Save();
}

void TestManager::OnFrame() {
    if (!_isTestTaskRunning) return;
    _elapsedSeconds += Clock::Delta();
    ThrottleInput();
}

Task<> TestManager::RunTest(CancelToken token) {
    _isTestTaskRunning = true;
    // Save runs after each step, once _upgradeId has moved on. A script that is already finished
    // skips the loop and goes straight to the last message.
    for (; !script->IsFinished(_upgradeId); Save()) {
        const TestUpgradeTypes upgrade = script->GetNextUpgrade(_upgradeId);
        co_await Until([&] { return HasCost(upgrade); }, token);
        // Recorded before the purchase, as the adapter's answer to it overwrites the price.
        _purchases.push_back({_upgradeId + 1, upgrade, testUpgradeCosts[upgrade], _elapsedSeconds});
        Hub::ApplyTestUpgrade(upgrade);
        // Asks about the old index, then advances before the wait below, so a run stopped there is
        // saved with this step done and doesn't buy it again.
        const bool isMarked = script->GetDebugStatus(_upgradeId++);
        co_await EndOfFrame(token);
        CheckUpgradesMax();
        if (isMarked) Log::Error("{} => {}", _upgradeId, Elapsed());
    }
    Log::Error("Finished => {}", Elapsed());
    _isTestTaskRunning = false;
}

bool TestManager::HasCost(TestUpgradeTypes upgrade) const {
    const auto cost = testUpgradeCosts.find(upgrade);
    // An unknown price is an error and not a plain no, which would leave RunTest waiting for a
    // price that may never come.
    if (cost == testUpgradeCosts.end())
        throw std::runtime_error("Nobody tells what " + std::string(NameOf(upgrade)) +
                                 " costs. TestMode is off in GameSettings.json, or nothing sells it");
    return Hub::GetSoftCurrency() >= cost->second;
}

void TestManager::CheckUpgradesMax() {
    const LevelUpgradeData* level =
        levelUpgradeSettings->GetLevelUpgradeSettings(currentLevel->GetRealLevelID());
    const int stamina = staminaUpgradeLevel->Value();
    // All three levels have to equal the maximum: with 20 as maximum, 20, 20 and 19 don't count.
    // _upgradesMaxed then holds back further messages until a reset; it isn't saved with the
    // progress.
    if (_upgradesMaxed || !level || stamina != level->MaxUpgradeAmount ||
        stamina != accelerationUpgradeLevel->Value() || stamina != topSpeedUpgradeLevel->Value())
        return;
    _upgradesMaxed = true;
    Log::Error("UpgradesMaxed => {}", Elapsed());
}

/// Holds on until he is tired, and rests until he is fresh.
void TestManager::ThrottleInput() {
    if (!gameSettings->GetTestMode()) return;
    const float tired = staminaValue->Value();
    const bool drives = _staminaReset && tired < 1 && Hub::GameStarted && !Hub::ApplyingTuning;
    if (releaseInputRequest->Value() != drives) releaseInputRequest->SetValue(drives);
    // Two limits keep the throttle from flickering. At 0.5 he drives on; at 0.99 the flag falls
    // and the next frame lets go; at 0.4 it stays down, and only at 0 may he drive again.
    _staminaReset = drives ? tired < 0.99f : _staminaReset || tired == 0;
}

std::string TestManager::Elapsed() const { return ToText(TimeSpan::FromSeconds(_elapsedSeconds)); }

void TestManager::Save() const {
    Preferences::Set(stepKey, _upgradeId);
    Preferences::Set(timeKey, _elapsedSeconds);
}

/// Buys the generators for the test.
class GeneratorTestAdapter final : public Component {
private:
    void OnEnabled() override {
        Listen(Hub::InitializeTestMode, [this] {
            for (const UpgradeQuest_A& generator : carUpgradeQuestHolder->GetCurrentLevelQuests())
                Tell(generator);
        });
        Listen(Hub::ApplyTestUpgrade, [this](TestUpgradeTypes upgrade) {
            for (UpgradeQuest_A& generator : carUpgradeQuestHolder->GetCurrentLevelQuests()) {
                if (KindOf(generator) != upgrade || generator.IsMaximized()) continue;
                generatorUpgrades->Buy(generator, generator.NextCost());
                Tell(generator);
            }
        });
    }
    static TestUpgradeTypes KindOf(const UpgradeQuest_A& generator) {
        // The test's kinds are numbered one higher than the quest's: quest type 0 is kind 1. A
        // change of order in just one of the enums breaks the match.
        return static_cast<TestUpgradeTypes>(static_cast<int>(generator.QuestType) + 1);
    }
    static void Tell(const UpgradeQuest_A& generator) {
        Hub::PublishTestUpgradeCost(KindOf(generator), generator.NextCost());
    }
    Inject<Interfaces::ICarUpgradeQuestHolderProvider> carUpgradeQuestHolder{this};
    Inject<GeneratorUpgrades> generatorUpgrades{this};
};
REGISTER(GeneratorTestAdapter)
