#pragma once
#include <map>
#include <string>
#include <vector>

#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Upgrades.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"

namespace Interfaces {
class ICurrentLevelProvider;
class IGameSettingsProvider;
class ILevelUpgradeSettingsProvider;
}  // namespace Interfaces
namespace Scriptables {
class TestUpgradeSO;
}

/// The balance test: drives and buys, with the road's real money and prices, what `TestUpgradeData.csv`
/// lists, and tells how long it took. It goes on where it was when the game ended. Only with `TestMode` in
/// `GameSettings.json`; `build/game/bench/balance` plays it as fast as it goes.
class TestManager final : public Component {
public:
    struct Purchase {
        int step = 0;
        TestUpgradeTypes upgrade{};
        double cost = 0, seconds = 0;  // since the test began
    };
    const std::vector<Purchase>& Purchases() const { return _purchases; }
    bool IsRunning() const { return _isTestTaskRunning; }

    /// `reset` begins anew.
    void ActivateAutoBot(bool reset);
    void DeActivateAutoBot();

private:
    void OnEnabled() override;
    void OnDisabled() override { DeActivateAutoBot(); }
    void OnFrame() override;

    Task<> RunTest(CancelToken token);
    bool HasCost(TestUpgradeTypes upgrade) const;
    void CheckUpgradesMax();
    void ThrottleInput();
    std::string Elapsed() const;
    void Save() const;

    Inject<Scriptables::TestUpgradeSO> script{this};
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Interfaces::ILevelUpgradeSettingsProvider> levelUpgradeSettings{this};
    Inject<GenericParameter<bool>> releaseInputRequest{this, "ReleaseInputRequest"};
    Inject<GenericParameter<float>> staminaValue{this, "StaminaValue"};
    Inject<GenericParameter<int>> staminaUpgradeLevel{this, "StaminaUpgradeLevel"};
    Inject<GenericParameter<int>> accelerationUpgradeLevel{this, "AccelerationUpgradeLevel"};
    Inject<GenericParameter<int>> topSpeedUpgradeLevel{this, "TopSpeedUpgradeLevel"};

    std::map<TestUpgradeTypes, double> testUpgradeCosts;  // as they were last told
    std::vector<Purchase> _purchases;
    int _upgradeId = 0;  // the next step
    double _elapsedSeconds = 0;
    bool _isTestTaskRunning = false;
    bool _upgradesMaxed = false;
    bool _staminaReset = true;  // he is fresh, and drives until he is tired
    CancelSource _test;
};
