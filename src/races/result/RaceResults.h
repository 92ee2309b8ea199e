#pragma once
#include <memory>
#include <vector>

#include "core/data/levels/RaceRewards.h"
#include "core/parameters/GenericParameter.h"
#include "platform/injection/Inject.h"

struct RaceFunnelData;
struct RaceRivalData;
namespace CollectionBook {
class ICollectionBookFunnel;
}
namespace Interfaces {
class ICurrentLevelProvider;
class ILevelMoneySettingsProvider;
}  // namespace Interfaces
namespace Race::RaceFunnel::Interface {
class IMoneyRaceDataProvider;
}
namespace Race::RivalFunnel::Interface {
class IRivalFunnelDataProvider;
}

namespace Race {

class TimeRaces;

/// What a won race has given.
struct RaceResult {
    std::vector<RaceRewardPack> rewards;  // of the race itself; an ad can multiply its currencies
    std::vector<RaceRewardPack> extras;   // of a race for money: new milestones, then the finish line
    const RaceRivalData* rival = nullptr;
    std::vector<RaceRewardPack> balances;  // of money, gold, bolts and tokens before it

    // Of a race for money.

    float score = 0, oldBest = 0;
    std::vector<RaceFunnel::UI::MoneyRaceFunnelUIData> milestones;  // from before
    size_t newMilestones = 0;

    std::vector<RaceRewardPack> All() const;
    /// Whether an ad makes more of it: of gold, money and tokens.
    static bool CanGrow(const RaceRewardPack& pack);
};

/// Ends races that are won. In one frame it notes the win and pays all that the race gives. The win screen
/// only shows it.
class RaceResults final : public Injectable {
public:
    /// A race for money. At the finish line it wins `finished` besides. The win screen is left to the caller.
    void PayMoneyRace(const RaceFunnelData* finished = nullptr);
    /// The same, with the win screen.
    void WinForMoney();
    /// The race that was driven against a rival, of the ladder or of the collection book.
    void WinAgainstRival(const RaceRivalData* race);

    /// Of the last race that was won; empty before the first.
    std::shared_ptr<const RaceResult> Latest() const { return latest; }

    /// Pays what is missing to so many times the reward, for an ad that the player has watched: also when it
    /// ends late, and he is somewhere else.
    void Multiply(const RaceResult& result, float factor) const;

private:
    void CountMoneyRace(size_t newMilestones);
    bool RecordWin(const RaceRivalData* race) const;

    Inject<RaceFunnel::Interface::IMoneyRaceDataProvider> moneyRace{this};
    Inject<RivalFunnel::Interface::IRivalFunnelDataProvider> rivalFunnel{this};
    Inject<CollectionBook::ICollectionBookFunnel> collectionBookFunnel{this};
    Inject<Interfaces::ILevelMoneySettingsProvider> levelMoneySettings{this};
    Inject<TimeRaces> timeRaces{this};
    Inject<GenericParameter<float>> moneyRaceScore{this, "MoneyRaceScore"};
    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<GenericParameter<bool>> collectionBookRaceActive{this, "CollectionBookRaceActive"};
    Inject<GenericParameter<bool>> rivalRaceCompleteAnimation{this, "RivalRaceCompleteAnimation"};
    Inject<GenericParameter<int>> timeRaceCount{this, "timeRaceCount"};
    Inject<GenericParameter<int>> timeRewId{this, "timeRewId"};
    Inject<GenericParameter<int>> rivRaceCount{this, "rivRaceCount"};

    std::shared_ptr<const RaceResult> latest = std::make_shared<RaceResult>();
};

}  // namespace Race
