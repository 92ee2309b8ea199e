/*
 * Listens to the events of the game and passes them on as progress of a type, for four uses:
 * quests, events, the seven-day challenge and daily missions. The handlers call ForQuests,
 * ForEvent, ForChallenges or ForDay for the uses that count it; these choose the key, such as a
 * car, a day or -1, and end in QuestEventManager::UpdateProgress. Values are either added or set;
 * states such as levels are set, so that telling them again changes nothing. BeginQuests and
 * BeginEvent lay the starting values, on which later additions build.
 */
#include <algorithm>

#include "core/data/levels/UpgradeQuest.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/hub/ChallengeEventManagers.h"
#include "core/hub/InventoryEventManager.h"
#include "core/hub/QuestEventManager.h"
#include "core/hub/events/Cards.h"
#include "core/hub/events/Chests.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Drivers.h"
#include "core/hub/events/Driving.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/Hall.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/Races.h"
#include "core/hub/events/Tuning.h"
#include "core/hub/events/Upgrades.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/interfaces/ICarUpgradeQuestHolderProvider.h"
#include "core/interfaces/IChestManager.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/ILevelDatabaseProvider.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "core/interfaces/IPlayerUpgradeData.h"
#include "core/interfaces/IRaceFunnelDataProvider.h"
#include "core/interfaces/IRivalFunnelDataProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Chests.h"
#include "core/vocabulary/Customization.h"
#include "core/vocabulary/Levels.h"
#include "core/vocabulary/Progress.h"
#include "core/vocabulary/Upgrades.h"
#include "garage/catalogue/CustomizationBase.h"
#include "platform/data/Registry.h"
#include "platform/objects/Component.h"

namespace Hub = Managers::EventManager;
using InventorySystem::InventoryEventManager;

namespace QuestSystem {

/// Turns what happens in the game into progress.
///
/// Quests count what the player has reached, most of it for the car that he drives. Events, the seven-day
/// challenge and daily missions count what he does while they run.
class QuestProgressEventRouter final : public Component {
    using enum ProgressType;
    // Add puts the value on top of what is stored, Set puts it in its place; UpdateProgress gets
    // the choice as a bool that is true for Set.
    enum class How { Add, Set };

    void OnEnabled() override {
        Listen(QuestEventManager::FirstInitialization, &QuestProgressEventRouter::BeginQuests);
        Listen(Hub::StartGame, &QuestProgressEventRouter::TellWhatIs);
        Listen(QuestEventManager::EventInitialization, [this] {
            for (const ProgressType type : {UpgradeStamina, UpgradeTopSpeed, UpgradeAcceleration})
                ForEvent(type, 1, How::Set);
        });
        Listen(Hub::ResetChallengeEventData, &QuestProgressEventRouter::BeginEvent);

        Listen(Hub::AddHardCurrency, [this](double amount) { CountMoney(EarnGold, amount); });
        Listen(Hub::AddUpgradeCurrency, [this](double amount) { CountMoney(EarnBolt, amount); });
        Listen(Hub::RemoveHardCurrency, [this](double amount) { CountMoney(SpendGold, amount); });
        Listen(Hub::RemoveUpgradeCurrency, [this](double amount) { CountMoney(SpendBolt, amount); });

        Listen(Hub::OnUpgradedWithType, &QuestProgressEventRouter::CountUpgrade);
        Listen(Hub::OnUpgraded, [this] {
            ForQuests(Rating, CarRating(), How::Set, Level());
            ForChallenges(Rating, CarRating(), How::Set);
        });
        // The second value is left aside; CountGenerator reads the level from the holder, which
        // also knows whether the generator is unlocked.
        Listen(Hub::PublishUpgradeQuestLevel,
               [this](CarUpgradeQuestType type, int) { CountGenerator(type); });
        Listen(Hub::OnPlayerUpgradedWithType, &QuestProgressEventRouter::CountPlayerUpgrade);
        Listen(Hub::TuningSaved, &QuestProgressEventRouter::CountTuning);
        Listen(Hub::CustomizationAppliedQuest, [this](Customization::Base::CustomizationItemBase* item) {
            if (item && item->CustomizationTierType == CustomizationTierType::Legendary)
                ForChallenges(LegendaryCarPart, 1, How::Add);
        });
        Listen(Hub::NewCarUnlocked, &QuestProgressEventRouter::CountCar);
        Listen(Hub::GarageSlotUnlocked, [this] { CountCar(); });
        Listen(Hub::NewGarageUnlocked, [this] {
            ForQuests(UnlockGarage, 1, How::Add);
            ForChallenges(UnlockGarage, 1, How::Add);
        });

        Listen(Hub::OnChestOpeningCompleted, &QuestProgressEventRouter::CountChest);
        Listen(Hub::TotalUnlockedCardCountChanged, [this] {
            ForEvent(CardUnlocked, 1, How::Add);
            ForDay(CardUnlocked, 1, How::Add);
        });
        Listen(Hub::OnCardUpgraded, [this] {
            // One upgrade feeds two types: the number of upgrades grows by 1, while the highest
            // level is told as a whole and counts only when it beats the stored one.
            ForChallenges(CardUpgrade, 1, How::Add);
            ForChallenges(HighestCardLevel, Hub::GetHighestCardLevel(), How::Set);
        });
        Listen(InventoryEventManager::OnItemUpgraded, [this] {
            ForChallenges(DriverItemUpgrade, 1, How::Add);
            ForChallenges(DriverItemLevel, InventoryEventManager::GetInventoryMaxItemLevel(), How::Set);
        });
        // Set to 1, not added, so further bags leave the progress at 1.
        Listen(Hub::DailyDriverBagGranted, [this] { ForChallenges(DailyDriverChest, 1, How::Set); });
        Listen(Hub::RewardedWatched, [this] {
            ForEvent(WatchAd, 1, How::Add);
            ForChallenges(WatchAd, 1, How::Add);
        });

        Listen(Hub::TimeAgainstCompleted, [this] {
            // Quests take the total of the provider instead of adding 1, so a race that was missed
            // is made good by the next; without a provider they are left alone.
            if (raceFunnelData) ForQuests(RaceWin, raceFunnelData->CompletedRaceCount(), How::Set, Level());
            ForDay(RaceWin, 1, How::Add);  // for events it counts when it ends, as every race does
        });
        Listen(Hub::RivalRaceCompleted, [this] {
            if (rivalFunnelData)
                ForQuests(RivalRaceWin, rivalFunnelData->CompletedRaceCount(), How::Set, Level());
            ForEvent(RivalRaceWin, 1, How::Add);
            ForChallenges(RivalRaceWin, 1, How::Add);
        });
        Listen(Hub::RivalRaceBossCompleted, [this] { ForChallenges(RivalBossWin, 1, How::Add); });
        Listen(Hub::MoneyRaceCompleted, [this] {
            ForEvent(RaceWin, 1, How::Add);
            ForChallenges(MoneyRaceWin, 1, How::Add);
        });
        Listen(Hub::MoneyRaceHighscoreBeaten,
               [this](float score) { ForChallenges(MoneyRaceHighScore, score, How::Set); });
        Listen(Hub::OnOvertake, [this] { CountOvertake(); });
        // May come often, yet only a speed above the stored one gets through ForChallenge.
        Listen(Hub::UpdateCarSpeedOnMouseUp,
               [this](float speed) { ForChallenges(ReachSpeed, speed, How::Set); });
    }

    // For whom it counts.

    /// Without a level what has no car of its own.
    void ForQuests(ProgressType type, double value, How how, std::optional<int> level = {}) const {
        // An absent level is handed on as it is; TellWhatIs leaves it out for the number of cars,
        // which belongs to no single car.
        QuestEventManager::UpdateProgress(ProgressUseType::Quest, type, value, how == How::Set, level);
    }
    void ForEvent(ProgressType type, double value, How how) const {
        // Types that count with any car share the key -1; the others are kept apart by the car of
        // the event.
        ForEvent(type, value, how, CountsWithAnyCar(type) ? -1 : Car());
    }
    void ForEvent(ProgressType type, double value, How how, int key) const {
        QuestEventManager::UpdateProgress(ProgressUseType::Event, type, value, how == How::Set, key);
    }
    /// Each day of the seven-day challenge that is open, and the daily missions.
    void ForChallenges(ProgressType type, double value, How how) const {
        // With 3 days elapsed the same value goes to days 1, 2 and 3; with 0 open days the loop
        // doesn't run and only the daily missions are left.
        for (int day = 1; day <= OpenDays(); day++)
            ForChallenge(ProgressUseType::SevenDayChallenge, type, value, how, day);
        ForDay(type, value, how);
    }
    void ForDay(ProgressType type, double value, How how) const {
        if (DailyMission::EventManager::CanCountProgress())
            ForChallenge(ProgressUseType::DailyMission, type, value, how, -1);
    }
    /// What was reached once is done, though the next car begins anew.
    static void ForChallenge(ProgressUseType use, ProgressType type, double value, How how, int key) {
        // A set value passes only when it is higher: with a rating of 80 stored, a new car's 55 or
        // another 80 is dropped. Added values aren't tested.
        if (how == How::Set && value <= QuestEventManager::GetProgress(use, type, key)) return;
        QuestEventManager::UpdateProgress(use, type, value, how == How::Set, key);
    }
    static int OpenDays() {
        using SevenDays = SevenDayChallenge::EventManager;
        return SevenDays::CanCountProgress() ? SevenDays::GetElapsedDays() : 0;
    }

    // What the player has reached with this car.

    int Level() const { return currentLevelID->Value(); }
    double CarRating() const { return levelSettings->GetCarRating(); }

    /// All that the car and the garages are. Told anew with each game, it also reaches quests and weekends
    /// when the last one ended before it could be told.
    void TellWhatIs() {
        // The table holds pointers to members, so the level is read from this object's own
        // parameter, whichever the row names.
        for (const Upgrade& upgrade : upgrades)
            ForQuests(upgrade.type, (this->*upgrade.level)->Value(), How::Set, Level());
        ForQuests(UpgradeTotal, TotalUpgrades(), How::Set, Level());
        for (const CarUpgradeQuestType generator :
             {CarUpgradeQuestType::Drift, CarUpgradeQuestType::Overtake, CarUpgradeQuestType::Shift})
            SetGenerator(generator);
        // The pair holds the number of all tunings first and that of the completed ones second.
        ForQuests(Tuning, carModification->GetTuningCounts().second, How::Set, Level());
        ForQuests(Rating, CarRating(), How::Set, Level());
        ForQuests(UnlockCar, currentLevel->GetUnlockedCarCount(), How::Set);
        // CountCar compares with this number. On entering a weekend it may fall from 6 to 1; if 6
        // were kept, unlocking the second car there would look like no gain and not count.
        _cars = CarsOfWorld();
        if (currentLevel->GetWorld() != GameWorld::Weekend) return;
        // A finished car is set to 1 under its own id, so telling it again with the next game
        // doesn't count it twice.
        for (const LevelData* car : levelDatabase->GetCurrentEventDataList())
            if (carModification->IsAllTuningCompleted(*car))
                ForEvent(CarCompleted, 1, How::Set, car->LevelID);
    }
    /// Each weekend event takes its cars back at its end, also while the player is elsewhere.
    int CarsOfWorld() const {
        return currentLevel->GetWorld() == GameWorld::Weekend ? currentLevel->GetReachedMaxEventLevelID()
                                                              : currentLevel->GetUnlockedCarCount();
    }

    void BeginQuests() {
        TellWhatIs();
        // This total and the player's upgrade levels below are set here as a base, since
        // CountChest and CountPlayerUpgrade only add 1 to what is stored.
        ForQuests(Chest, chestManager->TotalChestCount(), How::Set);
        if (raceFunnelData) ForQuests(RaceWin, raceFunnelData->CompletedRaceCount(), How::Set, Level());
        if (rivalFunnelData)
            ForQuests(RivalRaceWin, rivalFunnelData->CompletedRaceCount(), How::Set, Level());
        for (const auto& [upgrade, type] : playerUpgrades)
            if (const PlayerUpgrade* found = playerUpgradeData->GetUpgrade(upgrade))
                ForQuests(type, found->Level, How::Set);
    }

    void BeginEvent() {
        // The three upgrades begin at level 1 and their total therefore at 3. The key -1 is for
        // types that aren't kept by car; it has to agree with what ForEvent chooses, or the reset
        // would miss the entry that later progress goes to.
        const struct {
            ProgressType type;
            double value;
            int key;
        } starts[] = {{Tuning, 0, Car()},          {CarCompleted, 0, Car()},
                      {UnlockCar, 0, Car()},       {WatchAd, 0, -1},
                      {Chest, 0, Car()},           {RaceWin, 0, -1},
                      {RivalRaceWin, 0, -1},       {UpgradeStamina, 1, Car()},
                      {UpgradeTopSpeed, 1, Car()}, {UpgradeAcceleration, 1, Car()},
                      {UpgradeTotal, 3, Car()},    {CardUnlocked, 0, -1}};
        for (const auto& [type, value, key] : starts)
            QuestEventManager::ResetProgress(ProgressUseType::Event, type, value, true, key);
    }
    // Events key their progress by this parameter, quests by that of Level(); the two cars can
    // differ.
    int Car() const { return currentEventCarId->Value(); }

    // What he does.

    void CountMoney(ProgressType type, double amount) {
        ForQuests(type, amount, How::Add);
        ForChallenges(type, amount, How::Add);
    }

    double TotalUpgrades() const {
        return staminaUpgradeLevel->Value() + topSpeedUpgradeLevel->Value() +
               accelerationUpgradeLevel->Value();
    }
    void CountUpgrade(CarUpgradeCondition_A which) {
        const auto upgrade = std::ranges::find(upgrades, which, &Upgrade::condition);
        // A condition that isn't in the table counts nothing, not even towards the total.
        if (upgrade == std::end(upgrades)) return;
        // Going from stamina 4 to 5 sets the quest to 5 but adds 1 for events and challenges. The
        // parameter has to hold the new level when this event arrives, as it is read here and
        // again for the total.
        ForQuests(upgrade->type, (this->*upgrade->level)->Value(), How::Set, Level());
        ForEvent(upgrade->type, 1, How::Add);
        ForChallenges(upgrade->type, 1, How::Add);
        ForQuests(UpgradeTotal, TotalUpgrades(), How::Set, Level());
        ForEvent(UpgradeTotal, TotalUpgrades(), How::Set);
        ForChallenges(UpgradeTotal, TotalUpgrades(), How::Set);
    }

    static ProgressType TypeOf(CarUpgradeQuestType generator) {
        // Any value besides Drift and Overtake counts as Shift.
        return generator == CarUpgradeQuestType::Drift      ? GeneratorDrift
               : generator == CarUpgradeQuestType::Overtake ? GeneratorOvertake
                                                            : GeneratorShift;
    }
    std::optional<int> GeneratorLevel(CarUpgradeQuestType type) {
        // No value means that the car has no such generator, and then the stored progress is left
        // as it is. A locked one gives 0, which is told like any other level.
        for (const UpgradeQuest_A& generator : carUpgradeQuestHolder->GetCurrentLevelQuests())
            if (generator.QuestType == type) return generator.IsUnlocked ? generator.Level : 0;
        return {};
    }
    void SetGenerator(CarUpgradeQuestType type) {
        if (const auto level = GeneratorLevel(type)) ForQuests(TypeOf(type), *level, How::Set, Level());
    }
    void CountGenerator(CarUpgradeQuestType type) {
        SetGenerator(type);
        // Challenges get the level through the test for higher values, so a car with weaker
        // generators doesn't take anything back.
        if (const auto level = GeneratorLevel(type)) ForChallenges(TypeOf(type), *level, How::Set);
    }

    void CountPlayerUpgrade(PlayerUpgradeType which) {
        for (const auto& [upgrade, type] : playerUpgrades) {
            if (upgrade != which) continue;
            ForQuests(type, 1, How::Add);
            ForChallenges(type, 1, How::Add);
            // Marks that some upgrade was made and stays at 1 however many follow. A type outside
            // the table never gets here.
            ForQuests(PlayerUpgradeUnlocked, 1, How::Set);
            ForChallenges(PlayerUpgradeUnlocked, 1, How::Set);
        }
    }

    void CountTuning() {
        const auto [all, completed] = carModification->GetTuningCounts();
        // Quests take the number of completed tunings of this car, events and daily missions one
        // for each save; the seven-day challenge doesn't count them.
        ForQuests(Tuning, completed, How::Set, Level());
        ForEvent(Tuning, 1, How::Add);
        ForDay(Tuning, 1, How::Add);
        // With 7 of 8 done it ends here; with 8 of 8 the car as a whole counts, too.
        if (completed < all) return;
        ForEvent(CarCompleted, 1, How::Add);
        ForChallenges(CarCompleted, 1, How::Add);
    }

    /// The hall tells of a new car, too, and of each that only gets its place there.
    void CountCar() {
        const int cars = CarsOfWorld();
        // The new number is stored in any case. Going from 3 to 4 counts, and a second event for
        // the same car then compares 4 with 4 and leaves.
        if (std::exchange(_cars, cars) >= cars) return;
        ForQuests(UnlockCar, currentLevel->GetUnlockedCarCount(), How::Set);
        ForEvent(UnlockCar, 1, How::Add);
        ForChallenges(UnlockCar, 1, How::Add);
    }

    void CountChest(ChestType type) {
        ForQuests(Chest, 1, How::Add);
        ForEvent(Chest, 1, How::Add);
        if (type == ChestType::LEGENDARY) ForChallenges(LegendaryCarChest, 1, How::Add);
        if (type == ChestType::EPIC) ForChallenges(EpicCarChest, 1, How::Add);
        ForChallenges(Chest, 1, How::Add);
    }

    void CountOvertake() {
        const LevelData* level = carModification->GetCurrentLevelData();
        // Overtaking with a car of tier A has no type of its own and counts nothing, as does a
        // missing level. Any tier besides A, B and C falls to OvertakeDTier.
        if (!level || level->CarTier == CarTier::A) return;
        ForChallenges(level->CarTier == CarTier::B   ? OvertakeBTier
                      : level->CarTier == CarTier::C ? OvertakeCTier
                                                     : OvertakeDTier,
                      1, How::Add);
    }

    using UpgradeLevel = Inject<GenericParameter<int>>;
    UpgradeLevel staminaUpgradeLevel{this, "StaminaUpgradeLevel"};
    UpgradeLevel topSpeedUpgradeLevel{this, "TopSpeedUpgradeLevel"};
    UpgradeLevel accelerationUpgradeLevel{this, "AccelerationUpgradeLevel"};
    struct Upgrade {
        CarUpgradeCondition_A condition;
        ProgressType type;
        // A pointer to the member instead of the parameter itself, because the table is constant
        // and shared by all objects.
        UpgradeLevel QuestProgressEventRouter::*level;
    };
    static constexpr Upgrade upgrades[] = {
        {CarUpgradeCondition_A::STAMINA, UpgradeStamina, &QuestProgressEventRouter::staminaUpgradeLevel},
        {CarUpgradeCondition_A::TOPSPEED, UpgradeTopSpeed, &QuestProgressEventRouter::topSpeedUpgradeLevel},
        {CarUpgradeCondition_A::ACCELERATION, UpgradeAcceleration,
         &QuestProgressEventRouter::accelerationUpgradeLevel}};
    static constexpr std::pair<PlayerUpgradeType, ProgressType> playerUpgrades[] = {
        {PlayerUpgradeType::BrakeDeceleration, PlayerUpgradeBrakeDeceleration},
        {PlayerUpgradeType::ShiftSpeed, PlayerUpgradeShiftSpeed},
        {PlayerUpgradeType::StaminaReload, PlayerUpgradeStaminaReload}};

    Inject<GenericParameter<int>> currentLevelID{this, "CurrentLevelID"};
    Inject<GenericParameter<int>> currentEventCarId{this, "CurrentEventCarId"};
    Inject<Interfaces::ICarModificationProvider> carModification{this};
    Inject<Interfaces::ICarUpgradeQuestHolderProvider> carUpgradeQuestHolder{this};
    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Interfaces::ILevelDatabaseProvider> levelDatabase{this};
    Inject<Interfaces::ILevelSettingsProvider> levelSettings{this};
    Inject<Interfaces::IPlayerUpgradeData> playerUpgradeData{this};
    Inject<ChestSystem::IChestManager> chestManager{this};
    // This and the next may be missing, so test them before use; the quests for those races then
    // stay as they are.
    InjectOptional<Race::RaceFunnel::Interface::IRaceFunnelDataProvider> raceFunnelData{this};
    InjectOptional<Race::RivalFunnel::Interface::IRivalFunnelDataProvider> rivalFunnelData{this};
    int _cars = 0;  // that he has
};

REGISTER(QuestProgressEventRouter)

}  // namespace QuestSystem
