/*
 * Hands the saved state of a country's cars from one weekend event to the next. TakeUp is the
 * entry: it asks which weekend the entries belong to and has another owner's moved behind a
 * prefix, or deleted if that weekend has no record any more. Then it takes back what was set aside
 * for the new weekend and notes it as the owner. Entries of older saves are converted after that,
 * and tuning and customization are loaded last. Forget drops what is still set aside for a
 * weekend.
 */
#include "live/weekend/WeekendCars.h"

#include <fmt/format.h>

#include <algorithm>
#include <functional>

#include "core/data/ActiveEventInstance.h"
#include "core/data/events/WeekendEventSerializedData.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/hub/QuestEventManager.h"
#include "core/hub/events/Garages.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/interfaces/ICarUpgradeQuestHolderProvider.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/ILevelDatabaseProvider.h"
#include "core/save/SaveSystem.h"
#include "core/vocabulary/Progress.h"
#include "live/EventRecords.h"
#include "platform/injection/Installer.h"
#include "platform/storage/Preferences.h"
#include "platform/text/Parse.h"

using Managers::SaveSystem;

namespace Events {

INSTALLER(WeekendCarsInstaller) { container.Bind<WeekendCars>().New<WeekendCars>(); }

namespace {
// One entry per country; its value is the UniqueKey of the weekend that has the cars.
std::string OwnerKey(EventTypes country) { return fmt::format("{}_CarsOf", NameOf(country)); }
/// Behind the weekend in the keys of cars that are set aside.
constexpr std::string_view mark = "_Cars_";
// Goes in front of the whole original key, which therefore stays readable behind it.
std::string AsideOf(const std::string& weekend) { return fmt::format("{}{}", weekend, mark); }
bool HasBegun(const std::string& weekend) {
    return SaveSystem::Load<WeekendEventSerializedData>(weekend).IsEventStartedBefore;
}
}  // namespace

void WeekendCars::TakeUp(const ActiveEventInstance& weekend) const {
    const LevelList cars = levelDatabase->GetLevelDataListByEventType(weekend.EventType);
    const std::string owner = OwnerOf(weekend);
    if (owner != weekend.UniqueKey) {
        for (const LevelData* car : cars) {
            SetAside(*car, owner);
            Managers::EventManager::QuietWeekendGarage(car->LevelID, car->CarType);
        }
    }
    // Has to follow the loop above: entries taken back earlier would be found by SetAside and
    // moved away under the old owner.
    SaveSystem::TakeBack(AsideOf(weekend.UniqueKey));
    // From here on OwnerOf answers with this weekend, so the next TakeUp for it skips the loop
    // above.
    SaveSystem::Save(OwnerKey(weekend.EventType), weekend.UniqueKey);
    for (const LevelData* car : cars) {
        BringHome(*car);
        carModification->LoadTuningData(*car);
        carModification->LoadCustomizationData(*car);
    }
}

void WeekendCars::SetAside(const LevelData& car, const std::string& owner) const {
    // A weekend whose own record is gone has no claim to its cars any more, so their entries are
    // deleted instead of moved.
    const bool isForgotten = !SaveSystem::Has(owner);
    for (const std::string& key :
         Preferences::KeysWith(currentLevel->GetSaveKeyToDeleteForWeekendEvents(&car))) {
        // An entry set aside still ends with its old key, so the search finds it, too. Moving it
        // again would put a second prefix before it, and deleting it would lose the cars of that
        // weekend.
        if (key.find(mark) != key.npos) continue;  // another weekend's
        isForgotten ? SaveSystem::Delete(key) : SaveSystem::Move(key, AsideOf(owner) + key);
    }
}

void WeekendCars::Forget(const std::string& weekend) { SaveSystem::DeleteAside(AsideOf(weekend)); }

/// Older saves don't tell: there it is the one that the player has entered.
std::string WeekendCars::OwnerOf(const ActiveEventInstance& weekend) {
    const std::string key = OwnerKey(weekend.EventType);
    if (SaveSystem::Has(key)) return SaveSystem::Load<std::string>(key);
    if (HasBegun(weekend.UniqueKey)) return weekend.UniqueKey;
    const auto others = SaveSystem::Load<Model::EventsSetAside>(Model::EventsSetAside::key).events;
    // UniqueKey begins with the name of the country, which keeps weekends elsewhere out. The first
    // one that has begun is taken.
    const auto owner = std::ranges::find_if(others, [&](const Model::EventSetAside& other) {
        return other.UniqueKey.starts_with(NameOf(weekend.EventType)) && HasBegun(other.UniqueKey);
    });
    return owner == others.end() ? std::string() : owner->UniqueKey;
}

/// Older saves have money, upgrades and income of a weekend under the number of the customer's car with which
/// the player came. The highest is the last one; but it may be of an earlier weekend, with upgrades that this
/// one hasn't counted.
void WeekendCars::BringHome(const LevelData& car) const {
    constexpr std::string_view earned = "Progress";
    const std::string key = currentLevel->GetSaveKeyToDeleteForWeekendEvents(&car);
    std::vector<int> numbers;
    for (const std::string& each : Preferences::KeysWith(key)) {
        // The number stands between the two: from "Progress12" followed by the key, cutting 8
        // characters in front and the key behind leaves "12".
        if (!each.starts_with(earned) || !each.ends_with(key)) continue;
        const auto number = Parse<int>(each.substr(earned.size(), each.size() - earned.size() - key.size()));
        // The car's own number is where the values are to go, so it must not get into the list
        // that is deleted at the end.
        if (number && *number != car.LevelID) numbers.push_back(*number);
    }
    std::ranges::sort(numbers, std::greater());
    // Without an entry the answer is -1, so that even a saved income of 0 beats none.
    const auto earnedAs = [&](int number) {
        return Preferences::GetFloat(fmt::format("{}{}{}", earned, number, key), -1);
    };
    const double upgrades = QuestSystem::QuestEventManager::GetProgress(
        ProgressUseType::Event, ProgressType::UpgradeAcceleration, car.LevelID);
    const auto last = std::ranges::find_if(numbers, [&](int number) {
        // One level more than counted is still accepted: with 3 upgrades counted, level 4 fits and
        // level 5 is taken for an earlier weekend's.
        return Preferences::GetInt(fmt::format("AccelerationUpgradeLevel{}{}", number, key)) <= upgrades + 1;
    });
    // Moves only what has earned more than the car has under its own number, or newer values would
    // be overwritten by older ones.
    if (last != numbers.end() && earnedAs(*last) > earnedAs(car.LevelID)) {
        SaveSystem::MoveLevelParameterAssets(*last, car.LevelID, key);
        carUpgradeQuestHolder->MoveQuestData(*last, car.LevelID, key);
    }
    // Those that were passed over go as well, so the next call finds no old numbers and moves
    // nothing.
    for (const int number : numbers) SaveSystem::DeleteLevelParameterAssets(number, key);
}

}  // namespace Events
