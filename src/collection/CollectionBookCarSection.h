/*
 * Holds what one car of the collection book shows and which car it stands for. The screen makes
 * one copy per car, calls Initialize at each refresh with the progress it has counted, and
 * afterwards reads EntryPoint, LevelId and IsUnlocked to find the car's next race.
 */
#pragma once
#include "collection/CollectionClaim.h"

namespace Interfaces {
class ILevelDatabaseProvider;
}
namespace Scriptables {
class CarSpriteHolderSO;
}

namespace CollectionBook {

class CollectionBookFunnel;

/// A car on its page of the collection book: a silhouette until it is the player's.
class CollectionBookCarSection final : public Component {
public:
    Ref<Button> selectButton;
    Ref<Label> carNameText, raceProgressText;
    Ref<Image> carImage, raceProgressBarFill;
    Ref<SceneObject> lockOverlay, inProgressOverlay, raceProgressOverlay, selectedHighlight;
    Ref<CollectionClaim> reward;
    FIELDS(selectButton, carNameText, raceProgressText, carImage, raceProgressBarFill, lockOverlay,
           inProgressOverlay, raceProgressOverlay, selectedHighlight, reward)

    CollectionEntryPoint EntryPoint = CollectionEntryPoint::None;
    // Names the car only together with EntryPoint, as the same id can occur in several sections.
    int LevelId = 0;
    bool IsUnlocked = false;

    void Initialize(CollectionEntryPoint entryPoint, int levelId, bool isUnlocked, bool isCurrentCar,
                    int completedRaces, int totalRaces);
    // Touches this car alone, so the caller has to take the highlight off the car chosen before.
    void SetSelected(bool selected) { selectedHighlight->SetActive(selected); }

private:
    Inject<Interfaces::ILevelDatabaseProvider> levelDatabase{this};
    Inject<Scriptables::CarSpriteHolderSO> carSpriteHolder{this};
    Inject<CollectionBookRewardMapping> rewardMapping{this};
    Inject<CollectionBookFunnel> collectionBookFunnel{this};
};

}  // namespace CollectionBook
