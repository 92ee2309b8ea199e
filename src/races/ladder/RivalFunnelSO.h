/*
 * Declares the table of rival races that make up three ladders, with the rewards for finishing
 * them, and serves both through the provider interface. The screens and the race results reach it
 * through that interface, so its answers depend on the injected level, event and collection book
 * flag rather than on arguments alone. A win enters through MarkAsWon, and the check for a
 * completed ladder has to come after it, since it looks at what is won by then. The ID of a reward
 * that is due goes to the claim popup by way of the save, and MarkRewardAsGiven closes the round.
 */
#pragma once
#include <optional>

#include "core/data/events/WeekendEventSerializedData.h"
#include "core/data/levels/RivalRaces.h"
#include "core/data/tables/TableAsset.h"
#include "core/interfaces/IRivalFunnelDataProvider.h"
#include "core/parameters/GenericParameter.h"

namespace Events::Interface {
class ICurrentEventProvider;
}
namespace Interfaces {
class ICurrentLevelProvider;
}

namespace Race::RivalFunnel {

/// The rewards of whole ladders that the player has. Those of weekend events are kept for each event.
struct RivalRaceCompletionRewardSaveData {
    static constexpr const char* Key = "RivalRaceCompletionRewards";
    std::vector<int> GivenRewardIDs;
    FIELDS(GivenRewardIDs)
    SAVED_AS("Race::RivalFunnel::RivalRaceCompletionRewardSaveData")
};

/// The reward that is due.
struct RivalRacePendingRewardSaveData {
    static constexpr const char* Key = "RivalRacePendingReward";
    // Minus one stands for no reward; the claim popup uses the same value for a claim that is
    // already spent.
    int PendingRewardID = -1;
    FIELDS(PendingRewardID)
    SAVED_AS("Race::RivalFunnel::RivalRacePendingRewardSaveData")
};

/// The three ladders. What is won is kept by the rows themselves, that of a weekend by its event; each answer
/// is worked out anew.
class RivalFunnelSO final : public TableAsset, public Interface::IRivalFunnelDataProvider {
public:
    // How many races each league of the customers' garage has.
    int contractGarageTier1RaceCount = 8, contractGarageTier2RaceCount = 16,
        contractGarageTier3RaceCount = 24;
    FIELDS_AFTER(TableAsset, contractGarageTier1RaceCount, contractGarageTier2RaceCount,
                 contractGarageTier3RaceCount)

    void LoadExcel() override;

    std::vector<const RaceRivalData*> GetCurrentFunnelDataList() const override;
    // Callers test the answer for null and then show no race, so null is a valid answer here.
    const RaceRivalData* GetAvailableFunnelData() const override;
    const RaceRivalData* GetAvailableMainFunnelData() const override;
    std::vector<RivalFunnelUIData> GetRivalFunnelUIData() const override;
    float GetCurrentRaceDistance() const override;
    float GetCurrentRaceRating() const override;
    int GetRaceFunnelId() const override;
    bool RaceCompleted(int raceId) const override;
    int CompletedRaceCount() const override;
    // The answer tells whether the ladder counts the win; on false the race results neither
    // announce it nor look for a ladder reward. They hand the race on untested, so it can be null.
    bool MarkAsWon(const RaceRivalData* race) override;
    bool ShouldUseMainFunnelInsteadOfCustomerGarage() const override;
    int GetVisualGarageIDForCustomerGarage(int levelID) const override;
    std::tuple<int, int, int> GetCustomerGarageTierCounts() const override;
    int GetCustomerGarageLeagueIndex() const override;
    // Drops the ID that the check returns, for callers that need just its effect.
    void CheckAndGiveCompletionRewards() override { CheckForPendingCompletionReward(); }
    int CheckForPendingCompletionReward() override;
    // Has to answer null for an unknown ID: the claim popup asks with -1 after a first tap and
    // stops on null.
    const RivalRaceCompletionReward* GetRewardByID(int rewardID) const override;
    const RivalRaceCompletionReward* GetWeekendEventCompletionReward() const override;
    const RivalRaceCompletionReward* TakeWeekendEventReward(const ActiveEventInstance& event) override;
    void MarkRewardAsGiven(int rewardID) override;
    bool IsRewardGiven(int rewardID) const override;

private:
    using Races = std::vector<const RaceRivalData*>;

    void Check(const TableCheck& check) const override;

    bool IsCustomerLadderActive() const;
    LevelMode CompletionMode() const;
    std::optional<WeekendEventSerializedData> WeekendProgress() const;
    int League() const;
    Races ShownRaces() const;
    Races RacesOfActiveGarage() const;
    Races RacesOfActiveLeague() const;

    const RivalRaceCompletionReward* DueReward() const;
    const RivalRaceCompletionReward* RewardOf(int garage, int league) const;
    // The null test comes first, so the result of a lookup can be passed in directly and a missing
    // reward counts as not due.
    bool IsDue(const RivalRaceCompletionReward* reward) const { return reward && !IsRewardGiven(reward->ID); }
    bool IsLadderWon(const ActiveEventInstance& event) const;
    std::string GivenKey(const RivalRaceCompletionReward& reward) const;

    // The rows are held by value while the interface deals in raw pointers. Refilling or growing
    // one of these vectors invalidates pointers to its elements, so none should be kept across a
    // reload.
    std::vector<RaceRivalData> rivalFunnel, eventRivalFunnel, contractGarageRivalFunnel;
    std::vector<RivalRaceCompletionReward> completionRewards;

    Inject<GenericParameter<bool>> collectionBookRaceActive{this, "CollectionBookRaceActive"};
    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Events::Interface::ICurrentEventProvider> currentEvent{this};
};

}  // namespace Race::RivalFunnel
