/*
 * Fills one point on the track from a milestone row: tier, experience needed, income bonus and
 * rewards, one reward to a slot. Initialize comes first, since the row it stores decides through
 * Shown which of the two looks the other methods touch. CheckReached can then run whenever
 * progress changes. When the milestone is reached, HoldPrizes keeps its prizes back until
 * TriggerRewardAnimation lets them fly.
 */
#include "inventory/autopilot/AutopilotMilestonePoint.h"

#include <algorithm>
#include <cmath>

#include "core/data/looks/GenericSpriteMappingSo.h"
#include "core/data/looks/UISpriteMappingSO.h"
#include "core/hub/UntilPress.h"
#include "core/interfaces/ICurrencyFlyActionHandler.h"
#include "core/util/CurrencyFormatter.h"
#include "inventory/autopilot/AutopilotStats.h"
#include "platform/data/Registry.h"
#include "platform/motion/Animator.h"
#include "platform/text/Format.h"
#include "platform/ui/Button.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

REGISTER(AutopilotMilestonePoint)

namespace {

/// Half of the levels that it adds, and at least one.
int LevelsOf(const AutopilotUpgradeManager::Milestone& milestone, Autopilot::AutopilotStat stat) {
    // Halved and rounded, with ties going to the even number: 3 gives 1.5 and shows 2, 5 gives 2.5
    // and also shows 2. A level of 0.8 would round to 0 and is lifted to 1. Callers take 0 as no
    // reward.
    const float levels = Autopilot::AutopilotUpgradeData::GetOwnLevel(milestone, stat) / 2;
    return levels > 0 ? std::max(1, static_cast<int>(std::nearbyint(levels))) : 0;
}

}  // namespace

void AutopilotMilestonePoint::Initialize(const Milestone& milestone) {
    _milestone = milestone;
    mainTier.parent->SetActive(IsMainTier());
    subTier.parent->SetActive(!IsMainTier());
    tierImage->SetSprite(genericSpriteMapping->GetAutopilotTierSprite(milestone.Tier));
    tierText->SetText(genericSpriteMapping->GetAutopilotTierText(milestone.Tier));
    xpRequiredText->SetText(ToText(milestone.XpRequired));
    Shown().incomeBonusLabel->Object().SetActive(milestone.IncomeBonus > 0);
    Shown().incomeBonusLabel->SetText(
        Text::Format("+%{0} INCOME", static_cast<int>(std::nearbyint(milestone.IncomeBonus))));
    // ShowRewards goes first, because CheckReached ticks only slots whose icons it has switched
    // on.
    ShowRewards();
    CheckReached();
}

void AutopilotMilestonePoint::ShowRewards() {
    const auto& sprites = Scriptables::UISpriteMappingSO::Instance();
    struct Reward {
        Sprite icon;
        std::string amount;
    };
    std::vector<Reward> rewards;
    for (const auto& [type, amount] : AutopilotUpgradeManager::PrizesOf(_milestone))
        rewards.push_back(
            {sprites.GetSpriteByRewardType(type), "x" + Utilities::CurrencyFormatter::Format(amount)});
    for (const AutopilotStatLook& look : autopilotStats) {
        if (const int levels = LevelsOf(_milestone, look.stat))
            rewards.push_back({sprites.GetSprite(look.sprite), "+" + ToText(levels)});
    }
    // The index moves on only for a used slot, so it stops at the number of rewards and the
    // remaining slots are hidden. With two rewards and three slots the third goes dark; with more
    // rewards than slots the last ones aren't shown.
    for (size_t i = 0; const Slot& slot : Shown().slots) {
        const bool isUsed = i < rewards.size();
        slot.icon->Object().SetActive(isUsed);
        slot.amountLabel->Object().SetActive(isUsed);
        if (!isUsed) continue;
        slot.icon->SetSprite(rewards[i].icon);
        slot.amountLabel->SetText(rewards[i++].amount);
    }
    // The main look's container is left alone here, as SetRewardInfoActivity opens and closes it.
    if (!IsMainTier()) subTier.rewardsContainer->SetActive(!rewards.empty() || _milestone.IncomeBonus > 0);
}

void AutopilotMilestonePoint::CheckReached() {
    const bool isReached = upgradeManager->HasReached(_milestone);
    // The icon's own flag is asked, so the ticks come out right even while the container around it
    // is hidden.
    for (const Slot& slot : Shown().slots)
        slot.tickObject->SetActive(isReached && slot.icon->Object().IsActiveSelf());
    rewardOverlay->SetActive(isReached && !IsMainTier());
}

void AutopilotMilestonePoint::HoldPrizes() {
    for (const auto& [type, amount] : AutopilotUpgradeManager::PrizesOf(_milestone))
        _prizes.emplace_back(type, amount);
}

void AutopilotMilestonePoint::TriggerRewardAnimation() {
    // The held prizes are let go just before the same amounts are sent flying. The strengths below
    // were never held, as PrizesOf doesn't list them.
    _prizes.clear();
    if (Shown().animator) Shown().animator->SetTrigger("Animate");
    for (const auto& [type, amount] : AutopilotUpgradeManager::PrizesOf(_milestone))
        currencyFlyActionHandler->Show(type, amount);
    for (const AutopilotStatLook& look : autopilotStats) {
        if (const int levels = LevelsOf(_milestone, look.stat))
            currencyFlyActionHandler->Show(look.xp, levels);
    }
}

// The rewards of a tier show when asked for, until the next press.

void AutopilotMilestonePoint::OnEnabled() {
    // The milestone is read at the press, so the handler follows the row that Initialize stored
    // last. Points of the COMMON tier open nothing.
    Listen(rewardsInfoButton->onClick, [this] {
        if (_milestone.Tier != AutopilotTierType::COMMON)
            UntilPress::Show(*this, &AutopilotMilestonePoint::SetRewardInfoActivity);
    });
    SetRewardInfoActivity(false);
}

void AutopilotMilestonePoint::SetRewardInfoActivity(bool isShown) const {
    if (isShown) Object().SetAsLastSibling();  // in front of the next milestone's rewards
    mainTier.rewardsContainer->SetActive(isShown);
}
