/*
 * Fills one car's entry in the collection book from its unlock state and race counts, and offers
 * the reward for completing it. Overlays, tint and progress bar all follow from those few values,
 * so a fresh call to Initialize redraws the whole entry.
 */
#include "collection/CollectionBookCarSection.h"

#include "collection/CollectionBookFunnel.h"
#include "core/data/looks/CarSpriteHolderSO.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/interfaces/ILevelDatabaseProvider.h"
#include "platform/data/Registry.h"
#include "platform/text/Format.h"

namespace CollectionBook {

REGISTER(CollectionBookCarSection)

void CollectionBookCarSection::Initialize(CollectionEntryPoint entryPoint, int levelId, bool isUnlocked,
                                          bool isCurrentCar, int completedRaces, int totalRaces) {
    EntryPoint = entryPoint;
    LevelId = levelId;
    IsUnlocked = isUnlocked;
    // A car without races never counts as complete, though 0 of 0 would pass the comparison.
    const bool isComplete = totalRaces > 0 && completedRaces >= totalRaces;
    const bool isInProgress = isCurrentCar && !isComplete;
    carNameText->SetText(Text::Format("CAR {0}", levelId));
    lockOverlay->SetActive(!isUnlocked && !isInProgress);
    selectButton->SetInteractable(isUnlocked);
    inProgressOverlay->SetActive(isInProgress);
    raceProgressOverlay->SetActive(isUnlocked && completedRaces < totalRaces);
    // Guards the division: 3 of 5 races fill 0.6 of the bar, and no races at all leave it empty.
    raceProgressBarFill->SetFillAmount(
        totalRaces > 0 ? static_cast<float>(completedRaces) / static_cast<float>(totalRaces) : 0);
    raceProgressText->SetText(Text::Format("{0}/{1}", completedRaces, totalRaces));
    SetSelected(false);

    const Colour silhouette{0.05f, 0.1f, 0.2f, 0.75f};
    if (const LevelData* car = levelDatabase->GetLevelDataByID(entryPoint, levelId))
        carImage->SetSprite(carSpriteHolder->GetCarSprite(car->CarType));
    carImage->SetColour(isUnlocked || isInProgress ? Colour{1, 1, 1, 1} : silhouette);

    // Stays empty when the car has no reward mapped, and the reward view is still called with it.
    std::vector<CollectionBookRewardEntry> rewards;
    if (const auto given = rewardMapping->GetRewardForCarComplete(entryPoint, levelId))
        rewards.push_back(*given);
    // The callback reads the members set at the top, so it claims for the car shown when it runs.
    reward->Show(rewards, isComplete, collectionBookFunnel->IsCarRewardClaimed(entryPoint, levelId),
                 [this] { collectionBookFunnel->MarkCarRewardClaimed(EntryPoint, LevelId); });
}

}  // namespace CollectionBook
