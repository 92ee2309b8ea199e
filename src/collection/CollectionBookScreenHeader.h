#pragma once
#include "collection/CollectionClaim.h"
#include "platform/ui/RectTransform.h"

namespace CollectionBook {

class CollectionBookFunnel;

/// Heads a garage, the cars of an event, or the whole book: how many races are won, and what that gives.
class CollectionBookScreenHeader final : public Component {
public:
    RewardAreaType rewardAreaType{};
    CollectionEntryPoint entryPoint = CollectionEntryPoint::None;
    Ref<RectTransform> cars;  // below which its cars stand; the whole book has none
    Ref<Label> nameText, raceProgressText;
    Ref<Image> raceProgressBarFill;
    Ref<CollectionClaim> reward;
    FIELDS(rewardAreaType, entryPoint, cars, nameText, raceProgressText, raceProgressBarFill, reward)

    void SetData(int completedRaces, int totalRaces);

private:
    Inject<CollectionBookRewardMapping> rewardMapping{this};
    Inject<CollectionBookFunnel> collectionBookFunnel{this};
};

}  // namespace CollectionBook
