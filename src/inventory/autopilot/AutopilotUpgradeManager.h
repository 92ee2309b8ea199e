#pragma once
#include <utility>
#include <vector>

#include "core/interfaces/IAutopilotUpgradeManager.h"
#include "core/parameters/GenericParameter.h"
#include "driving/input/AutopilotUpgradeData.h"
#include "platform/memory/PerGame.h"
#include "platform/objects/Component.h"

/// What saves hold of the autopilot.
struct AutopilotSaveData {
    AutopilotTierType currentTier{};
    int currentSubTier = 1;
    double currentXp = 0;
    int upgradeCount = 0;
    FIELDS(currentTier, currentSubTier, currentXp, upgradeCount)
    SAVED_AS("AutopilotSaveData")
};

/// What the autopilot has learned. Each upgrade costs driver tokens and brings experience; at each milestone
/// it drives better, earns more, and the player gets a prize.
class AutopilotUpgradeManager final : public Component, public IAutopilotUpgradeManager {
public:
    using Milestone = Autopilot::AutopilotUpgradeData::Milestone;

    PER_GAME inline static Event<AutopilotTierType, int> OnAutopilotTierChanged;  // for each milestone
    PER_GAME inline static Event<double> OnAutopilotProgressChanged;              // experience

    /// Answers whether it brought the autopilot to a milestone, whose prizes are then paid.
    bool TryUpgrade(bool isFree);

    double GetCurrentUpgradeCost() const override;
    float GetCurrentIncomeBonus() const override;
    double GetNextUpgradeXp() const;
    AutopilotTierType GetCurrentTier() const { return _progress.currentTier; }
    int GetCurrentSubTier() const { return _progress.currentSubTier; }
    double GetCurrentXp() const { return _progress.currentXp; }
    double GetMaxXp() const;
    bool IsMaxXpReached() const { return GetMaxXp() > 0 && GetCurrentXp() >= GetMaxXp(); }
    bool HasReached(const Milestone& milestone) const;

    /// What reaching it gives, without what is empty.
    static std::vector<std::pair<RewardType, double>> PrizesOf(const Milestone& milestone);

private:
    void OnCreated() override;
    bool CanPay() const;
    void GoTo(const Milestone& milestone);
    void ApplyMilestones();
    void ApplyCurrentTier() const;
    void TellAnalytics() const;

    Inject<Autopilot::AutopilotUpgradeData> upgradeData{this};
    Inject<GenericParameter<std::string>> autoTier{this, "autoTier"};
    Inject<GenericParameter<int>> autoUpgId{this, "autoUpgId"};

    AutopilotSaveData _progress;
};
