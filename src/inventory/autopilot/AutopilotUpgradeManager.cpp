/*
 * Keeps the autopilot's experience, the number of upgrades made and the place they have earned,
 * and saves them. TryUpgrade is the way forward: it takes the tokens, adds experience, walks the
 * milestones, saves, and tells of the progress last. A milestone newly reached moves the place,
 * goes to driving and analytics, is announced, and then pays. On loading, the place is worked out
 * from experience alone and nothing is paid.
 */
#include "inventory/autopilot/AutopilotUpgradeManager.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "core/data/rewards/RewardKind.h"
#include "core/hub/PipwhistleAPI.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/GameFlow.h"
#include "core/save/SaveSystem.h"
#include "driving/input/IdleThrottle.h"
#include "platform/data/Registry.h"
#include "platform/injection/Installer.h"
#include "platform/log/Log.h"
#include "platform/objects/BindComponent.h"

namespace Hub = Managers::EventManager;
using Managers::SaveSystem;

REGISTER(AutopilotUpgradeManager)
INSTALLER(AutopilotInstaller) {
    BindComponent<AutopilotUpgradeManager, AutopilotUpgradeManager, IAutopilotUpgradeManager>(container);
}

namespace {

constexpr const char* saveKey = "AutopilotUpgradeData";

// Pairs compare the tier first and the sub-tier only on a tie, so the first step of a higher tier
// outranks the last step of the one below. This rests on the tiers being declared from lowest to
// highest.
std::pair<AutopilotTierType, int> PlaceOf(const AutopilotUpgradeManager::Milestone& milestone) {
    return {milestone.Tier, milestone.SubTier};
}

}  // namespace

void AutopilotUpgradeManager::OnCreated() {
    if (SaveSystem::Has(saveKey))
        _progress = SaveSystem::Load<AutopilotSaveData>(saveKey);
    else
        _progress.currentXp = upgradeData->GetSubTierXpRequirement(AutopilotTierType::COMMON, 1);
    _progress.upgradeCount = std::max(_progress.upgradeCount, 0);
    // NaN would fail the comparisons below, and infinity would pass for full experience.
    if (!std::isfinite(_progress.currentXp)) _progress.currentXp = 0;
    // Experience alone says where it stands.
    _progress.currentTier = AutopilotTierType::COMMON;
    _progress.currentSubTier = 1;
    // The last row that fits wins, so rows must be listed by rising experience: with 120 and rows
    // at 50, 100 and 200 it stops at 100. GoTo moves the place without events or prizes, as those
    // belong to the upgrade that reached it.
    for (const Milestone& milestone : upgradeData->milestones) {
        if (milestone.XpRequired > 0 && milestone.XpRequired <= GetCurrentXp()) GoTo(milestone);
    }
    TellAnalytics();
    Listen(Hub::StartGame, &AutopilotUpgradeManager::ApplyCurrentTier);
}

void AutopilotUpgradeManager::GoTo(const Milestone& milestone) {
    std::tie(_progress.currentTier, _progress.currentSubTier) = PlaceOf(milestone);
}

bool AutopilotUpgradeManager::HasReached(const Milestone& milestone) const {
    return PlaceOf(milestone) <= std::pair(GetCurrentTier(), GetCurrentSubTier());
}

// Upgrades.

double AutopilotUpgradeManager::GetMaxXp() const {
    const int last = upgradeData->GetSubTierCount(AutopilotTierType::MYTHIC);
    return upgradeData->GetSubTierXpRequirement(AutopilotTierType::MYTHIC, last);
}
double AutopilotUpgradeManager::GetCurrentUpgradeCost() const {
    if (IsMaxXpReached()) return 0;
    // The price rises by the same step for each upgrade made, a free one included: base 100 and
    // rate 20 give 160 after three.
    return upgradeData->baseCost + upgradeData->costIncreaseRate * _progress.upgradeCount;
}
double AutopilotUpgradeManager::GetNextUpgradeXp() const {
    return upgradeData->baseXp + upgradeData->xpIncreaseRate * _progress.upgradeCount;
}
float AutopilotUpgradeManager::GetCurrentIncomeBonus() const {
    return upgradeData->GetIncomeBonusCurrent(GetCurrentTier(), GetCurrentSubTier());
}

bool AutopilotUpgradeManager::CanPay() const {
    const double cost = GetCurrentUpgradeCost(), balance = Hub::GetDriverToken();
    if (cost <= 0)
        Log::Warning("Upgrade cost is 0 or negative!");
    else if (balance < cost)
        Log::Warning("Not enough DriverTokens. Required: {}, Available: {}", cost, balance);
    else
        return true;
    return false;
}

bool AutopilotUpgradeManager::TryUpgrade(bool isFree) {
    if (IsMaxXpReached() || (!isFree && !CanPay())) return false;

    // Cost and experience both depend on upgradeCount, so they are taken before it goes up.
    if (!isFree) Hub::RemoveDriverToken(GetCurrentUpgradeCost());
    _progress.currentXp += GetNextUpgradeXp();
    _progress.upgradeCount++;
    // 480 with 50 more stops at a maximum of 500. A maximum of 0 sets no limit, as in
    // IsMaxXpReached.
    if (GetMaxXp() > 0) _progress.currentXp = std::min(_progress.currentXp, GetMaxXp());

    const std::pair before(GetCurrentTier(), GetCurrentSubTier());
    ApplyMilestones();
    if (IsMaxXpReached()) PipwhistleAPI::TrackEvent("autoUpgradeComp");
    SaveSystem::Save(saveKey, _progress);
    // Sent after the tier events, so the track has queued its points by the time it begins to
    // scroll.
    OnAutopilotProgressChanged(GetCurrentXp());
    return before != std::pair(GetCurrentTier(), GetCurrentSubTier());
}

void AutopilotUpgradeManager::ApplyMilestones() {
    for (const Milestone& milestone : upgradeData->milestones) {
        // One upgrade may pass several rows, and each is announced and paid in turn. A place
        // already reached is skipped, so its prizes aren't paid twice; for the same reason a row
        // listed behind a higher one would go unpaid.
        if (milestone.XpRequired > GetCurrentXp() || HasReached(milestone)) continue;
        GoTo(milestone);
        ApplyCurrentTier();
        TellAnalytics();
        // Before it pays: who shows the prizes holds their counters.
        OnAutopilotTierChanged(milestone.Tier, milestone.SubTier);
        for (const auto& [type, amount] : PrizesOf(milestone)) {
            const RewardKind& kind = RewardKind::Of(type);
            kind.GivePrize(amount, kind.source ? kind.source() : ChestDropType::none);
        }
    }
}

std::vector<std::pair<RewardType, double>> AutopilotUpgradeManager::PrizesOf(const Milestone& milestone) {
    // Paying and showing both use this list, so they agree. Two entries of one type stay separate.
    std::vector<std::pair<RewardType, double>> prizes = {{milestone.RewardType1, milestone.RewardAmount1},
                                                         {milestone.RewardType2, milestone.RewardAmount2},
                                                         {milestone.RewardType3, milestone.RewardAmount3}};
    std::erase_if(prizes,
                  [](const auto& prize) { return prize.first == RewardType::None || prize.second <= 0; });
    return prizes;
}

// Who is told.

void AutopilotUpgradeManager::ApplyCurrentTier() const {
    // Without a throttle in the world nothing happens; StartGame brings the place to it later.
    if (auto* throttle = World::Find<Mechanic::Input::IdleThrottle>(true))
        throttle->SetAutopilotTier(GetCurrentTier(), GetCurrentSubTier());
}

void AutopilotUpgradeManager::TellAnalytics() const {
    // The tier's number is used as an unchecked index, so there must be a name for each tier, in
    // the order of the enum.
    static constexpr std::array names = {"rookie", "apprentice", "drifter", "legend", "grandMaster"};
    autoTier->SetValue(names[static_cast<size_t>(GetCurrentTier())]);
    autoUpgId->SetValue(GetCurrentSubTier());
}
