/*
 * Fills a row of slots with rewards and pays them out on a tap. Show stores the rewards, the
 * callback and the ready state; Claim uses all three, so it depends on the latest Show. ShowState
 * brings the button and marks in line with that state.
 */
#include "collection/CollectionClaim.h"

#include "core/data/looks/UISpriteMappingSO.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Registry.h"
#include "platform/motion/Tween.h"
#include "platform/text/Format.h"

namespace CollectionBook {

REGISTER(CollectionClaim)

void CollectionClaim::Show(const std::vector<CollectionBookRewardEntry>& rewards, bool isComplete,
                           bool isClaimed, std::function<void()> markClaimed) {
    _rewards.clear();
    // Skipped rewards leave no gap, so reward i always belongs to slot i. With two slots and
    // amounts 5, 0, 3, 7, the kept ones are 5 and 3.
    for (const CollectionBookRewardEntry& reward : rewards)
        if (reward.amount > 0 && reward.rewardType != RewardType::None && _rewards.size() < slots.size())
            _rewards.push_back(reward);
    _markClaimed = std::move(markClaimed);
    // A completed area with nothing to give never becomes claimable.
    _isReadyToClaim = isComplete && !isClaimed && !_rewards.empty();
    for (size_t i = 0; i < slots.size(); i++) {
        const bool isGiven = i < _rewards.size();
        slots[i].icon->Object().SetActive(isGiven);
        slots[i].amountText->SetText(isGiven ? Text::Format("x{0:F0}", _rewards[i].amount) : "");
        if (isGiven)
            slots[i].icon->SetSprite(
                Scriptables::UISpriteMappingSO::Instance().GetSpriteByRewardType(_rewards[i].rewardType));
    }
    ShowState(isClaimed);
}

void CollectionClaim::ShowState(bool isClaimed) {
    claimRewardButton->SetInteractable(_isReadyToClaim);
    readyToClaimState->SetActive(_isReadyToClaim);
    claimedMark->SetActive(isClaimed);
}

void CollectionClaim::Claim() {
    // Reads and clears the flag in one step, so a second tap pays nothing.
    if (!std::exchange(_isReadyToClaim, false)) return;
    // The claim is recorded before any payment starts.
    _markClaimed();
    for (size_t i = 0; i < _rewards.size(); i++) {
        ICurrencyFlyActionHandler& fly = *slots[i].currencyFlyActionHandler;
        fly.SetScreenType(ScreenType::CollectionBookScreen);
        fly.Pay(_rewards[i].rewardType, _rewards[i].amount);
    }
    ShowState(true);
    // The mark starts at 2.4 times its size and shrinks to 1, like a stamp coming down.
    claimedMark->transform.SetLocalScale(2.4f);
    Tween::Scale(claimedMark, 1, 0.28f).Ease(Ease::InQuad);
}

}  // namespace CollectionBook
