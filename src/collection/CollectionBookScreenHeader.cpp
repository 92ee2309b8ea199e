/*
 * Shows race progress as text and as a bar, and hands the area's reward to the CollectionClaim
 * together with a callback that records the claim.
 */
#include "collection/CollectionBookScreenHeader.h"

#include "collection/CollectionBookFunnel.h"
#include "platform/data/Registry.h"
#include "platform/text/Format.h"

namespace CollectionBook {

REGISTER(CollectionBookScreenHeader)

void CollectionBookScreenHeader::SetData(int completedRaces, int totalRaces) {
    const std::string progress = Text::Format("{0}/{1}", completedRaces, totalRaces);
    // The casts keep the fraction: 3 of 12 races fill 0.25, where integer division would give 0.
    // An area without races stays empty.
    raceProgressBarFill->SetFillAmount(
        totalRaces > 0 ? static_cast<float>(completedRaces) / static_cast<float>(totalRaces) : 0);
    // Must run before IsReadyToClaim is asked below, since Show works out that state. The callback
    // runs later, on a claim, so it holds its own copy of the progress text, which then replaces
    // "CLAIM".
    reward->Show(rewardMapping->GetRewardsForArea(rewardAreaType),
                 totalRaces > 0 && completedRaces >= totalRaces,
                 collectionBookFunnel->IsAreaRewardClaimed(rewardAreaType), [this, progress] {
                     collectionBookFunnel->MarkAreaRewardClaimed(rewardAreaType);
                     raceProgressText->SetText(progress);
                 });
    const bool isWholeBook = rewardAreaType == RewardAreaType::FullCollectionComplete;
    raceProgressText->SetText(isWholeBook && reward->IsReadyToClaim() ? "CLAIM" : progress);
}

}  // namespace CollectionBook
