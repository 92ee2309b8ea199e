#pragma once
#include <optional>

#include "core/parameters/GenericParameter.h"
#include "platform/injection/Inject.h"

enum class BossType;
struct LevelData;
struct RaceRivalData;
inline namespace Enums {
enum class CarTier;
enum class LevelMode;
enum class RaceMode;
enum class ScreenType;
}  // namespace Enums
namespace CollectionBook {
enum class CollectionEntryPoint;
}
namespace Interfaces {
class ICurrentLevelProvider;
class ICustomerGarageDataProvider;
class ILevelDatabaseProvider;
class ILevelSettingsProvider;
}  // namespace Interfaces
namespace Race::RivalFunnel::Interface {
class IRivalFunnelDataProvider;
}
namespace Scriptables {
class CarSpriteHolderSO;
}

namespace Race::Rival {

struct RivalClanMember;

/// The way into the races against rivals, and out of them.
class RivalRaces final : public Injectable {
public:
    /// The car with which the next race is driven; else the current one.
    const LevelData* RaceCar() const;
    /// How strong a car is with its upgrades, whether or not it is the current one.
    int PowerOf(const LevelData& car) const;
    /// What the player has to set against a rival: the power of the best car that he has reached.
    int Power() const;
    /// Whether he is in the customers' garage, and races on the main ladder all the same.
    bool ShouldActLikeMainFunnel() const;

    void Enter(const LevelData& car);
    /// A race of the collection book, with the car of that page.
    void EnterFromBook(CollectionBook::CollectionEntryPoint entryPoint, int levelId,
                       const RaceRivalData& race);
    /// Back to idle driving, to where the player came from.
    void Leave();
    /// The same for whoever builds that world himself.
    void TakeBack();
    /// The same before anybody has won. A race that is decided ends by itself.
    void Abandon();
    /// Only ends the race, if there is one, for whoever is brought home from it: midnight ends a weekend.
    void ReturnToGarage();

    /// Whether he has the car that a race is driven with.
    bool IsOpen(const RaceRivalData& race) const;
    /// Who drives against him: a boss, or a member of the clan. None when the clan is missing.
    std::optional<RivalClanMember> Opponent(CarTier tier, int funnelId, BossType boss) const;
    /// Of the next race.
    std::optional<RivalClanMember> NextOpponent() const;

private:
    const LevelData* BestCar() const;
    /// Until `Leave`, or the next start of the game.
    void LeaveCustomerGarage();
    void Begin(const LevelData& car);

    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Interfaces::ICustomerGarageDataProvider> customerGarageData{this};
    Inject<Interfaces::ILevelDatabaseProvider> levelDatabase{this};
    Inject<Interfaces::ILevelSettingsProvider> levelSettings{this};
    Inject<RivalFunnel::Interface::IRivalFunnelDataProvider> rivalFunnel{this};
    Inject<Scriptables::CarSpriteHolderSO> carSpriteHolder{this};
    Inject<GenericParameter<ScreenType>> raceEntryScreen{this, "RaceEntryScreen"};
    Inject<GenericParameter<RaceMode>> raceMode{this, "RaceMode"};
    Inject<GenericParameter<LevelMode>> levelMode{this, "LevelMode"};
    Inject<GenericParameter<bool>> racesFromCustomerGarage{this, "RacesFromCustomerGarage"};
    Inject<GenericParameter<bool>> collectionBookRaceActive{this, "CollectionBookRaceActive"};
    Inject<GenericParameter<int>> colRaceId{this, "colRaceId"};
    Inject<GenericParameter<int>> staminaUpgradeLevel{this, "StaminaUpgradeLevel"};
    Inject<GenericParameter<int>> topSpeedUpgradeLevel{this, "TopSpeedUpgradeLevel"};
    Inject<GenericParameter<int>> accelerationUpgradeLevel{this, "AccelerationUpgradeLevel"};
};

}  // namespace Race::Rival
