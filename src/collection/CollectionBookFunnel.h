/*
 * Declares the owner of the collection book's races and of the player's progress in it. LoadExcel
 * fills the sections; the public methods then ask about or mark a car, a race or a reward by its
 * key. Inside, a change follows a fixed order: LoadOrCreateProgress, then the change to the cached
 * lists, then SaveProgress. The nested structs are what is written to the save, so their fields
 * are a stored format and not just a layout in memory.
 */
#pragma once
#include <array>
#include <string>

#include "core/data/levels/CollectionBookData.h"
#include "core/data/tables/TableAsset.h"
#include "core/interfaces/ICollectionBookFunnel.h"
#include "core/parameters/GenericParameter.h"
#include "platform/data/OrderedMap.h"

namespace Interfaces {
class ICustomerGarageDataProvider;
class IDungeonDataProvider;
}  // namespace Interfaces

namespace CollectionBook {

/// The races of the collection book, and what the player has of it: unlocked cars, won races, claimed
/// rewards. Who claims a reward pays it in the same frame.
class CollectionBookFunnel final : public TableAsset, public ICollectionBookFunnel {
public:
    // Two keys are equal only if all four fields are. Marking and asking must therefore get
    // `eventType` the same way, and both take it from GetEventTypeForEntryPoint.
    struct CollectionRaceCompletionKey {
        CollectionEntryPoint entryPoint{};
        int levelId = 0, raceFunnelId = 0;
        EventTypes eventType{};
        FIELDS(entryPoint, levelId, raceFunnelId, eventType)
        SAVED_AS("CollectionBook::CollectionBookFunnel::CollectionRaceCompletionKey")
        bool operator==(const CollectionRaceCompletionKey&) const = default;
    };
    struct CollectionCarRewardKey {
        CollectionEntryPoint entryPoint{};
        int levelId = 0;
        FIELDS(entryPoint, levelId)
        SAVED_AS("CollectionBook::CollectionBookFunnel::CollectionCarRewardKey")
        bool operator==(const CollectionCarRewardKey&) const = default;
    };
    struct CollectionBookProgressData {
        // Level ids of the unlocked cars. GetListForEntryPoint chooses the list, and its table
        // must be kept in step with these fields.
        std::vector<int> unlockedMainLevels, unlockedDungeonLevels, unlockedEventTokyoLevels,
            unlockedEventGermanLevels, unlockedEventDubaiLevels, unlockedEventAmericanLevels;
        OrderedMap<CollectionEntryPoint, std::vector<int>> unlockedLaterLevels;  // of newer sections
        // Holds each race once, as its size is reported as the number of won races.
        std::vector<CollectionRaceCompletionKey> completedRaces;
        std::vector<CollectionCarRewardKey> claimedCarRewards;
        std::vector<RewardAreaType> claimedAreaRewards;
        FIELDS(unlockedMainLevels, unlockedDungeonLevels, unlockedEventTokyoLevels, unlockedEventGermanLevels,
               unlockedEventDubaiLevels, unlockedEventAmericanLevels, completedRaces, claimedCarRewards,
               claimedAreaRewards, unlockedLaterLevels)
        SAVED_AS("CollectionBook::CollectionBookFunnel::CollectionBookProgressData")
    };
    // With another key, the progress that players have already saved would not be found.
    static constexpr const char* SaveKey = "CollectionBookProgress";

    void LoadExcel() override;

    /// What is no section has the races of the main one.
    const CollectionBookData& GetDataForEntryPoint(CollectionEntryPoint entryPoint) const override;
    /// None for what is no weekend event.
    const CollectionBookData* GetEventDataForType(EventTypes event) const;  // spare
    static EventTypes GetEventTypeForEntryPoint(CollectionEntryPoint entryPoint);
    /// As analytics call it.
    static std::string GetPlaceName(CollectionEntryPoint entryPoint);

    bool IsLevelUnlocked(CollectionEntryPoint entryPoint, int levelID) override;
    void UnlockLevel(CollectionEntryPoint entryPoint, int levelID);
    // Not const, because asking can itself unlock cars that are due and save them. The reference
    // points into the cache, which a later call may read anew, so copy the list to keep it.
    const std::vector<int>& GetUnlockedLevels(CollectionEntryPoint entryPoint);

    bool IsRaceCompleted(CollectionEntryPoint entryPoint, int levelID, int raceFunnelID) override;
    // May be called again for a race already won; only the first call has an effect.
    void MarkRaceCompleted(CollectionEntryPoint entryPoint, int levelID, int raceFunnelID) override;

    bool IsCarRewardClaimed(CollectionEntryPoint entryPoint, int levelID);
    void MarkCarRewardClaimed(CollectionEntryPoint entryPoint, int levelID);
    bool IsAreaRewardClaimed(RewardAreaType area);
    void MarkAreaRewardClaimed(RewardAreaType area);

    bool TestUnlockAllCars() const override;
    void SetTestUnlockAllCars(bool isOn) override;
    bool TestAllRacesCompleted() const override;
    void SetTestAllRacesCompleted(bool isOn) override;

private:
    void Check(const TableCheck& check) const override;

    // Call this before touching `_cachedProgress`, or a change would be made to outdated progress
    // and saved over the newer one.
    CollectionBookProgressData& LoadOrCreateProgress();
    void SaveProgress();
    // Does not look at the save itself, so the progress must have been loaded before.
    std::vector<int>& GetListForEntryPoint(CollectionEntryPoint entryPoint);
    void ApplySafetyUnlocks(CollectionEntryPoint entryPoint);
    // Judges by how far the player has come, not by what is saved, and knows only the main section
    // and the dungeon.
    bool IsDue(CollectionEntryPoint entryPoint, int levelID) const;

    /// Of the cars from `first` on, counted from 0, so many.
    bool AreAllRacesCompleted(CollectionEntryPoint entryPoint, size_t first = 0, size_t count = -1);
    void LogIfRaceGroupCompleted(CollectionEntryPoint entryPoint, int levelID);
    void CheckAndTrackAllCollectionCompleted();

    Inject<GenericParameter<std::string>> colCatName{this, "colCatName"};
    Inject<GenericParameter<int>> colRaceCount{this, "colRaceCount"};
    Inject<GenericParameter<int>> reachedMaxLevelID{this, "ReachedMaxLevelID"};
    Inject<Interfaces::ICustomerGarageDataProvider> customerGarageData{this};
    Inject<Interfaces::IDungeonDataProvider> dungeonData{this};

    // None serves as the number of sections, so it must stay behind all of them in the enum.
    static constexpr size_t SectionCount = static_cast<size_t>(CollectionEntryPoint::None);
    std::array<CollectionBookData, SectionCount> sections;
    // Current only as long as `_savedProgress` equals the stored text.
    CollectionBookProgressData _cachedProgress;
    std::string _savedProgress;  // the text that `_cachedProgress` was read from
};

}  // namespace CollectionBook
