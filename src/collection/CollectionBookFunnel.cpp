/*
 * Sorts the rival races of a table into sections and keeps the player's progress in them: unlocked
 * cars, won races and claimed rewards. Questions about progress go through LoadOrCreateProgress,
 * which reads the save again when its text has changed; changes are added once and then written by
 * SaveProgress. Cars are unlocked by an event or, while the unlocked levels are being read, by
 * ApplySafetyUnlocks. A newly won race also updates a counter and may tell analytics that a
 * garage, a section or the whole book is complete.
 */
#include "collection/CollectionBookFunnel.h"

#include <algorithm>
#include <ranges>

#include "core/data/events/WeekendEvent.h"
#include "core/data/levels/LevelLists.h"
#include "core/data/tables/GameData.h"
#include "core/data/tables/TableCheck.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/hub/PipwhistleAPI.h"
#include "core/hub/events/Races.h"
#include "core/interfaces/ICustomerGarageDataProvider.h"
#include "core/interfaces/IDungeonDataProvider.h"
#include "core/save/SaveSystem.h"
#include "platform/assets/BindAsset.h"
#include "platform/data/Registry.h"
#include "platform/injection/Installer.h"
#include "platform/objects/Component.h"
#include "platform/storage/Preferences.h"
#include "platform/text/Format.h"

namespace Hub = Managers::EventManager;
using Managers::SaveSystem;

namespace CollectionBook {

REGISTER(CollectionBookFunnel)

INSTALLER(CollectionBookInstaller) {
    BindAsset<CollectionBookFunnel, CollectionBookFunnel, ICollectionBookFunnel>(container,
                                                                                 "collection/Funnel");
}

/// A car that is complete enters the book.
class CollectionBookUnlocker final : public Component {
    void OnEnabled() override {
        Listen(Hub::UnlockCollectionLevel, [this](CollectionEntryPoint entryPoint, int level) {
            // The event may come more than once for a car, as UnlockLevel returns early for one
            // that is listed.
            collectionBookFunnel->UnlockLevel(entryPoint, level);
        });
    }
    Inject<CollectionBookFunnel> collectionBookFunnel{this};
};
REGISTER(CollectionBookUnlocker)

namespace {

// A car's garage is not stored: it is the car's place in the main section divided by this. The
// screen cuts its garages with a constant of its own, garageCarCount, and the two must stay equal,
// or analytics would report other groups than the player sees.
constexpr size_t garageSize = 8;  // cars

template <class T>
bool Contains(const std::vector<T>& list, const T& value) {
    return std::ranges::find(list, value) != list.end();
}

/// Answers whether it is new.
template <class T>
bool AddOnce(std::vector<T>& list, const T& value) {
    if (Contains(list, value)) return false;
    list.push_back(value);
    return true;
}

// Keeps the first of equal values and the order, so {3, 5, 3} becomes {3, 5}. Each value is looked
// up in the result so far: slow for long lists, but the type needs nothing beyond ==.
template <class T>
void Deduplicate(std::vector<T>& list) {
    std::vector<T> distinct;
    for (const T& value : list) AddOnce(distinct, value);
    list = std::move(distinct);
}

}  // namespace

// The races.

void CollectionBookFunnel::LoadExcel() {
    // Without this a second load would add every race again.
    for (CollectionBookData& section : sections) section.Clear();
    auto races = excelData->Rows(Tables::CollectionBookRivalFunnelData);
    // Cars must be added by rising id, because garages are counted by position. The sort is stable
    // so that the races of one car are added in the order of the table.
    std::ranges::stable_sort(races, {}, &RaceRivalData::PlayerCarID);
    for (const RaceRivalData& race : races) {
        const WeekendEvent* weekend = WeekendEvent::Find(race.EventTypes);
        // The dungeon flag decides before the event type does. An event type that belongs to no
        // weekend event ends as None.
        const auto entryPoint = race.IsDungeonFunnel == 1             ? CollectionEntryPoint::Dungeon
                                : race.EventTypes == EventTypes::None ? CollectionEntryPoint::MainFunnel
                                : weekend                             ? weekend->collectionEntry
                                                                      : CollectionEntryPoint::None;
        // None equals SectionCount, so its index would lie just past the end of `sections`.
        if (entryPoint != CollectionEntryPoint::None)
            sections[static_cast<size_t>(entryPoint)].AddRival(race.PlayerCarID, race);
    }
}

void CollectionBookFunnel::Check(const TableCheck& check) const {
    const auto& races = excelData->Rows(Tables::CollectionBookRivalFunnelData);
    check.CoverWeekendEvents(races);
    for (auto race = races.begin(); race != races.end(); ++race) {
        // Looks only at the rows above, so of two equal rows the later one is reported. Progress
        // knows a race by these same values, and two equal rows would be won together.
        const bool isTaken = std::any_of(races.begin(), race, [&](const RaceRivalData& other) {
            return other.RaceFunnelId == race->RaceFunnelId && other.PlayerCarID == race->PlayerCarID &&
                   other.EventTypes == race->EventTypes && other.IsDungeonFunnel == race->IsDungeonFunnel;
        });
        check.That(!isTaken, &*race, "RaceFunnelId", "the car has such a race already");
        const bool isWeekend = race->EventTypes != EventTypes::None;
        check.IsLevel(race->PlayerCarID,
                      isWeekend ? levelsPerEventGarage : excelData->Rows(Tables::LevelData).size(), &*race,
                      "PlayerCarID");
        check.GivesPrizes(*race);
    }
}

const CollectionBookData& CollectionBookFunnel::GetDataForEntryPoint(CollectionEntryPoint entryPoint) const {
    const auto index = static_cast<size_t>(entryPoint);
    // A negative value becomes a huge size_t, so this one comparison covers both ends of the
    // array.
    return sections[index < SectionCount ? index : 0];
}

const CollectionBookData* CollectionBookFunnel::GetEventDataForType(EventTypes event) const {
    const WeekendEvent* weekend = WeekendEvent::Find(event);
    return weekend ? &GetDataForEntryPoint(weekend->collectionEntry) : nullptr;
}

// The result is saved as part of the key of a won race. If an entry point were given another
// event, races won there before would no longer be found.
EventTypes CollectionBookFunnel::GetEventTypeForEntryPoint(CollectionEntryPoint entryPoint) {
    if (entryPoint == CollectionEntryPoint::None) return EventTypes::None;
    const WeekendEvent* weekend = WeekendEvent::Find(&WeekendEvent::collectionEntry, entryPoint);
    return weekend ? weekend->event : EventTypes::None;
}

// An entry point that is neither the dungeon nor that of a weekend event, such as the main
// section, is called "idle".
std::string CollectionBookFunnel::GetPlaceName(CollectionEntryPoint entryPoint) {
    if (entryPoint == CollectionEntryPoint::Dungeon) return "restoRush";
    const WeekendEvent* weekend = WeekendEvent::Find(&WeekendEvent::collectionEntry, entryPoint);
    return weekend ? weekend->collectionPlace : "idle";
}

// What the player has.

/// Read anew whenever the saved text is another: the cloud may bring one, and a reset takes it away.
CollectionBookFunnel::CollectionBookProgressData& CollectionBookFunnel::LoadOrCreateProgress() {
    const std::string_view saved = Preferences::GetText(SaveKey);
    // Comparing the raw text spares the parsing as long as nothing has changed.
    if (saved == _savedProgress) return _cachedProgress;
    _savedProgress = saved;
    _cachedProgress = SaveSystem::Load<CollectionBookProgressData>(SaveKey);
    // The lists are made distinct right after reading, because later code relies on it: the size
    // of completedRaces, for one, is reported as the number of won races.
    for (int section = 0; section < static_cast<int>(SectionCount); section++)
        Deduplicate(GetListForEntryPoint(static_cast<CollectionEntryPoint>(section)));
    Deduplicate(_cachedProgress.completedRaces);
    Deduplicate(_cachedProgress.claimedCarRewards);
    Deduplicate(_cachedProgress.claimedAreaRewards);
    return _cachedProgress;
}

void CollectionBookFunnel::SaveProgress() {
    SaveSystem::Save(SaveKey, _cachedProgress);
    // The text is read back so that the next LoadOrCreateProgress takes the cache for current and
    // does not parse what was just written.
    _savedProgress = Preferences::GetText(SaveKey);
}

std::vector<int>& CollectionBookFunnel::GetListForEntryPoint(CollectionEntryPoint entryPoint) {
    using Progress = CollectionBookProgressData;
    // Indexed by the entry point, so the order must follow the enum: index 1 gives
    // unlockedDungeonLevels. Values from 6 on have no field of their own and go to the map below.
    static constexpr std::vector<int> Progress::*lists[] = {
        &Progress::unlockedMainLevels,       &Progress::unlockedDungeonLevels,
        &Progress::unlockedEventTokyoLevels, &Progress::unlockedEventGermanLevels,
        &Progress::unlockedEventDubaiLevels, &Progress::unlockedEventAmericanLevels};
    const auto index = static_cast<size_t>(entryPoint);
    if (index < std::size(lists)) return _cachedProgress.*lists[index];
    return _cachedProgress.unlockedLaterLevels[entryPoint];
}

/// Cars that were complete before the book existed, or while nobody listened.
void CollectionBookFunnel::ApplySafetyUnlocks(CollectionEntryPoint entryPoint) {
    std::vector<int>& unlocked = GetListForEntryPoint(entryPoint);
    bool isNew = false;
    // `|=` evaluates its right side for each car, where `isNew || ...` would stop adding after the
    // first. AddOnce runs only for cars that are due.
    for (const auto& [level, races] : GetDataForEntryPoint(entryPoint).RivalsByLevelId())
        isNew |= IsDue(entryPoint, level) && AddOnce(unlocked, level);
    // This runs each time the unlocked levels are asked for, so it writes only when a car was
    // added.
    if (!isNew) return;
    std::ranges::sort(unlocked);
    SaveProgress();
}

bool CollectionBookFunnel::IsDue(CollectionEntryPoint entryPoint, int levelID) const {
    // Once the customer garage is open, any positive level is due. Before that only levels below
    // the highest one reached are: with 5 reached, 1 to 4.
    if (entryPoint == CollectionEntryPoint::MainFunnel)
        return levelID > 0 &&
               (customerGarageData->CustomerGarageIsUnlocked() || levelID < reachedMaxLevelID->Value());
    // Weekend cars are never due here; they enter the book through UnlockLevel alone.
    if (entryPoint != CollectionEntryPoint::Dungeon) return false;
    // At dungeon level 33 only car 1 is due, at 34 car 2 as well. Each number is one more than its
    // counterpart in `lastLevels` of the screen (17, 33, 49), so change both together.
    constexpr int firstLevelBehind[] = {18, 34, 50};  // each of the three cars
    return levelID >= 1 && levelID <= 3 &&
           dungeonData->GetCurrentDungeonLevelID() >= firstLevelBehind[levelID - 1];
}

bool CollectionBookFunnel::IsLevelUnlocked(CollectionEntryPoint entryPoint, int levelID) {
    // With the developers' switch on, the progress is neither read nor changed.
    return TestUnlockAllCars() || Contains(GetUnlockedLevels(entryPoint), levelID);
}

const std::vector<int>& CollectionBookFunnel::GetUnlockedLevels(CollectionEntryPoint entryPoint) {
    // Must come first: ApplySafetyUnlocks may save the cache, and a stale one would overwrite
    // newer progress.
    LoadOrCreateProgress();
    ApplySafetyUnlocks(entryPoint);
    return GetListForEntryPoint(entryPoint);
}

void CollectionBookFunnel::UnlockLevel(CollectionEntryPoint entryPoint, int levelID) {
    LoadOrCreateProgress();
    if (Contains(GetListForEntryPoint(entryPoint), levelID)) return;
    Hub::NewCollectionBookCarUnlocked();  // who hears it still finds the car locked
    // A listener may have changed the progress meanwhile, so it is fetched again. AddOnce then
    // also covers a listener that has unlocked this very car.
    LoadOrCreateProgress();
    AddOnce(GetListForEntryPoint(entryPoint), levelID);
    SaveProgress();
}

bool CollectionBookFunnel::IsRaceCompleted(CollectionEntryPoint entryPoint, int levelID, int raceFunnelID) {
    return TestAllRacesCompleted() ||
           Contains(LoadOrCreateProgress().completedRaces,
                    {entryPoint, levelID, raceFunnelID, GetEventTypeForEntryPoint(entryPoint)});
}

void CollectionBookFunnel::MarkRaceCompleted(CollectionEntryPoint entryPoint, int levelID, int raceFunnelID) {
    auto& completed = LoadOrCreateProgress().completedRaces;
    // Only a new win gets past this, so repeating the call neither saves nor reports a completed
    // group a second time.
    if (!AddOnce(completed, {entryPoint, levelID, raceFunnelID, GetEventTypeForEntryPoint(entryPoint)}))
        return;
    SaveProgress();
    // This is the number of saved wins over all sections, whether or not the table still has their
    // races.
    colRaceCount->SetValue(static_cast<int>(completed.size()));  // the book shows it only later
    LogIfRaceGroupCompleted(entryPoint, levelID);
}

bool CollectionBookFunnel::IsCarRewardClaimed(CollectionEntryPoint entryPoint, int levelID) {
    return Contains(LoadOrCreateProgress().claimedCarRewards, {entryPoint, levelID});
}

void CollectionBookFunnel::MarkCarRewardClaimed(CollectionEntryPoint entryPoint, int levelID) {
    if (AddOnce(LoadOrCreateProgress().claimedCarRewards, {entryPoint, levelID})) SaveProgress();
}

bool CollectionBookFunnel::IsAreaRewardClaimed(RewardAreaType area) {
    return Contains(LoadOrCreateProgress().claimedAreaRewards, area);
}

void CollectionBookFunnel::MarkAreaRewardClaimed(RewardAreaType area) {
    if (AddOnce(LoadOrCreateProgress().claimedAreaRewards, area)) SaveProgress();
}

// Told to analytics: the race that was the last of a garage or a section, and the last of all.

bool CollectionBookFunnel::AreAllRacesCompleted(CollectionEntryPoint entryPoint, size_t first, size_t count) {
    const auto& cars = GetDataForEntryPoint(entryPoint).RivalsByLevelId();
    // Written as a difference because `count` is the largest size_t by default: `first + count`
    // would wrap, with 8 as `first` to 7, and no car would be looked at. A range without cars
    // counts as completed.
    for (size_t car = first; car < cars.Count() && car - first < count; car++) {
        const auto& [level, races] = cars.At(car);
        for (const RaceRivalData& race : races)
            if (!IsRaceCompleted(entryPoint, level, race.RaceFunnelId)) return false;
    }
    return true;
}

void CollectionBookFunnel::LogIfRaceGroupCompleted(CollectionEntryPoint entryPoint, int levelID) {
    const auto& cars = GetDataForEntryPoint(entryPoint).RivalsByLevelId();
    // A section without cars would otherwise pass as completed.
    if (cars.IsEmpty()) return;
    std::string name = GetPlaceName(entryPoint);
    if (entryPoint == CollectionEntryPoint::MainFunnel) {
        size_t place = 0;
        // Counts the cars with a lower id, which is this car's index as long as the cars are in
        // rising order. With ids 1 to 24, level 10 gets place 9 and garage 1, so cars 8 to 15 are
        // tested and the name is "garage2".
        for (const auto& [level, races] : cars) place += level < levelID;
        // A level that is not in the section would still have got a place, and with it the garage
        // of other cars.
        if (!cars.Contains(levelID)) return;
        const size_t garage = place / garageSize;
        if (!AreAllRacesCompleted(entryPoint, garage * garageSize, garageSize)) return;
        // Garages after the third have no name. Their completion sends no colCatComp, but the
        // whole book is still tested below.
        name = garage < 3 ? Text::Format("garage{0}", garage + 1) : "";
    } else if (!AreAllRacesCompleted(entryPoint)) {
        return;
    }
    if (!name.empty()) {
        // The event is sent without the name, so the parameter has to be set before it.
        colCatName->SetValue(name);
        PipwhistleAPI::TrackEvent("colCatComp");
    }
    CheckAndTrackAllCollectionCompleted();
}

void CollectionBookFunnel::CheckAndTrackAllCollectionCompleted() {
    // With the switch on every race counts as won, and colComp would be sent without the player
    // having earned it.
    if (TestAllRacesCompleted()) return;
    for (int section = 0; section < static_cast<int>(SectionCount); section++)
        if (!AreAllRacesCompleted(static_cast<CollectionEntryPoint>(section))) return;
    PipwhistleAPI::TrackEvent("colComp");
}

// For developers.

bool CollectionBookFunnel::TestUnlockAllCars() const { return Preferences::GetInt("TestUnlockAllCars") == 1; }
void CollectionBookFunnel::SetTestUnlockAllCars(bool isOn) {
    Preferences::Set("TestUnlockAllCars", int(isOn));
}
// The switch only changes answers and adds nothing to completedRaces, so turning it off brings the
// real progress back.
bool CollectionBookFunnel::TestAllRacesCompleted() const {
    return Preferences::GetInt("TestAllRacesCompleted") == 1;
}
void CollectionBookFunnel::SetTestAllRacesCompleted(bool isOn) {
    Preferences::Set("TestAllRacesCompleted", int(isOn));
}

}  // namespace CollectionBook
