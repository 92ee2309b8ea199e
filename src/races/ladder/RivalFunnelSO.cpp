/*
 * Keeps the ladders of rival races and their completion rewards, and works out which ladder is
 * active, which race is next, what the popup shows and which reward is due. LoadExcel fills the
 * lists; the other methods read them together with the saved wins. A loaded weekend event goes
 * first, then, in customer mode, the customers' ladder once the main one is beaten, else the main
 * ladder. A win goes in through MarkAsWon, then CheckForPendingCompletionReward notes a due reward
 * and MarkRewardAsGiven closes it. Races and rewards are handed out as pointers into the lists,
 * which the next LoadExcel replaces.
 */
#include "races/ladder/RivalFunnelSO.h"

#include <algorithm>
#include <ranges>

#include "core/data/ActiveEventInstance.h"
#include "core/data/levels/LevelLists.h"
#include "core/data/tables/GameData.h"
#include "core/data/tables/TableCheck.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/Races.h"
#include "core/interfaces/ICurrentEventProvider.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/save/SaveSystem.h"
#include "platform/assets/BindAsset.h"
#include "platform/data/Registry.h"
#include "platform/injection/Installer.h"
#include "platform/log/Log.h"

namespace Hub = Managers::EventManager;
using Managers::SaveSystem;

namespace Race::RivalFunnel {

REGISTER(RivalFunnelSO)

INSTALLER(RivalFunnelInstaller) {
    BindAsset<RivalFunnelSO, Interface::IRivalFunnelDataProvider>(container, "races/RivalFunnel");
}

namespace {

using Races = std::vector<const RaceRivalData*>;

// Counted from 1, one more than GarageOf gives. The saved wins and the GarageID of rewards use the
// same count.
int GarageOfRace(const RaceRivalData& race) { return GarageOf(race.PlayerCarID) + 1; }

bool IsWon(const RaceRivalData& race, LevelMode mode) { return race.IsCompleted(GarageOfRace(race), mode); }

// Goes by the order of the table, not by ID. Null when all are won or there are none; otherwise it
// points into the caller's list.
const RaceRivalData* FirstOpen(const std::vector<RaceRivalData>& races, LevelMode mode) {
    const auto race = std::ranges::find_if(races, [&](const auto& each) { return !IsWon(each, mode); });
    return race == races.end() ? nullptr : &*race;
}

int WonCount(const std::vector<RaceRivalData>& races, LevelMode mode) {
    return static_cast<int>(
        std::ranges::count_if(races, [&](const auto& race) { return IsWon(race, mode); }));
}

Races SortedById(const std::vector<RaceRivalData>& races) {
    Races sorted;
    for (const RaceRivalData& race : races) sorted.push_back(&race);
    std::ranges::stable_sort(sorted, {}, &RaceRivalData::RaceFunnelId);
    return sorted;
}

Races RacesOfGarage(const std::vector<RaceRivalData>& races, int garage) {
    Races found = SortedById(races);
    std::erase_if(found, [&](const RaceRivalData* race) { return GarageOfRace(*race) != garage; });
    return found;
}

/// One without races never is.
bool IsGarageCompleted(const std::vector<RaceRivalData>& races, int garage) {
    const Races itsRaces = RacesOfGarage(races, garage);
    return !itsRaces.empty() && std::ranges::all_of(itsRaces, [](const RaceRivalData* race) {
        return IsWon(*race, LevelMode::MainFunnel);
    });
}

}  // namespace

void RivalFunnelSO::LoadExcel() {
    rivalFunnel = excelData->Rows(Tables::RivalFunnelData);
    eventRivalFunnel = excelData->Rows(Tables::EventRivalFunnelData);
    contractGarageRivalFunnel = excelData->Rows(Tables::ContractGarageRivalFunnelData);
    completionRewards.clear();
    for (const RivalRaceCompletionReward& reward : excelData->Rows(Tables::RivalRaceCompletionRewardData)) {
        // Looks in the list being built: of two rows with the same ID the first stays and the
        // second is logged and dropped.
        if (!GetRewardByID(reward.ID)) {
            completionRewards.push_back(reward);
            continue;
        }
        Log::Error(
            "[RivalFunnelSO] Duplicate reward ID found: {}. All reward IDs must be unique across Main "
            "Funnel, Customer Garage, and Weekend Event rewards!",
            reward.ID);
    }
}

void RivalFunnelSO::Check(const TableCheck& check) const {
    const size_t levels = excelData->Rows(Tables::LevelData).size();
    const auto checkLadder = [&](const std::vector<RaceRivalData>& races, size_t cars) {
        const RaceRivalData* previous = nullptr;
        for (const RaceRivalData& race : races) {
            // The events' ladders follow one another in one table, so a new event type starts
            // again at 1 and may be easier. IDs 1, 2, 3 and then 1, 2 for another event pass; 1, 3
            // fails, as 2 is expected.
            const bool isFirst = !previous || previous->EventTypes != race.EventTypes;
            check.That(race.RaceFunnelId == (isFirst ? 1 : previous->RaceFunnelId + 1), &race, "RaceFunnelId",
                       "races must count up from 1");
            check.That(isFirst || race.RaceDifficulty >= previous->RaceDifficulty, &race, "RaceDifficulty",
                       "must not be below that of the race before");
            check.IsLevel(race.PlayerCarID, cars, &race, "PlayerCarID");
            check.That(race.RaceDistance > 0, &race, "RaceDistance", "must be above 0");
            check.GivesPrizes(race);
            previous = &race;
        }
    };
    checkLadder(excelData->Rows(Tables::RivalFunnelData), levels);
    checkLadder(excelData->Rows(Tables::ContractGarageRivalFunnelData), levels);
    checkLadder(excelData->Rows(Tables::EventRivalFunnelData), levelsPerEventGarage);
    check.BelongToWeekendEvents(excelData->Rows(Tables::EventRivalFunnelData));
    check.CoverWeekendEvents(excelData->Rows(Tables::EventRivalFunnelData));
    for (const RivalRaceCompletionReward& reward : excelData->Rows(Tables::RivalRaceCompletionRewardData))
        check.GivesPrizes(reward);
    // A race beyond the leagues is never shown, and a league without all its races never pays.
    const auto& customersRaces = excelData->Rows(Tables::ContractGarageRivalFunnelData);
    const int inLeagues =
        contractGarageTier1RaceCount + contractGarageTier2RaceCount + contractGarageTier3RaceCount;
    // Leagues of 5, 6 and 7 need exactly 18 rows. cmp_equal compares int with size_t without
    // turning a negative sum into a huge number.
    check.That(std::cmp_equal(inLeagues, customersRaces.size()), &customersRaces, "RaceFunnelId",
               "the leagues in races/RivalFunnel.json have " + std::to_string(inLeagues) + " races");
}

// Which ladder.

bool RivalFunnelSO::ShouldUseMainFunnelInsteadOfCustomerGarage() const {
    return currentLevel->GetCurrentLevelMode() == LevelMode::CustomerGarage && GetAvailableMainFunnelData();
}

// The customers' ladder waits until the main one is won; until then that garage runs the main
// races. It must ask GetAvailableMainFunnelData, since GetAvailableFunnelData calls back here and
// would not end.
bool RivalFunnelSO::IsCustomerLadderActive() const {
    return currentLevel->GetCurrentLevelMode() == LevelMode::CustomerGarage && !GetAvailableMainFunnelData();
}

LevelMode RivalFunnelSO::CompletionMode() const {
    return IsCustomerLadderActive() ? LevelMode::CustomerGarage : LevelMode::MainFunnel;
}

Races RivalFunnelSO::GetCurrentFunnelDataList() const {
    Races races;
    if (Hub::WeekendEventLoaded) {
        for (const RaceRivalData& race : eventRivalFunnel)
            if (race.EventTypes == currentEvent->GetCurrentEventType()) races.push_back(&race);
    } else {
        // Both sides are the members themselves and not copies, so the pointers stay good after
        // the return.
        for (const RaceRivalData& race : IsCustomerLadderActive() ? contractGarageRivalFunnel : rivalFunnel)
            races.push_back(&race);
    }
    return races;
}

// Empty when no weekend event is loaded or nothing has been saved under its key yet. During an
// event, MarkAsWon then fails and there is no next race.
std::optional<WeekendEventSerializedData> RivalFunnelSO::WeekendProgress() const {
    const ActiveEventInstance* event = currentEvent->GetCurrentEventInstance();
    if (!Hub::WeekendEventLoaded || !event || !SaveSystem::Has(event->UniqueKey)) return {};
    return SaveSystem::Load<WeekendEventSerializedData>(event->UniqueKey);
}

bool RivalFunnelSO::MarkAsWon(const RaceRivalData* race) {
    if (Hub::WeekendEventLoaded) {
        std::optional<WeekendEventSerializedData> progress = WeekendProgress();
        if (!progress) return false;
        // The given race is not looked at: wins of an event go up by one ID at a time, from 3 to
        // 4, the same one that GetAvailableFunnelData finds as next.
        progress->CompleteRivalFunnel(progress->GetLastCompletedRivalFunnelId() + 1);
        SaveSystem::Save(currentEvent->GetCurrentEventInstance()->UniqueKey, *progress);
    } else {
        if (!race) return false;
        // The mode is worked out before the win is stored. The last main race, won in the
        // customers' garage, thus still counts for the main ladder, and the customers' ladder is
        // active from then on.
        race->MarkAsCompleted(GarageOfRace(*race), CompletionMode());
    }
    return true;
}

// The next race.

const RaceRivalData* RivalFunnelSO::GetAvailableMainFunnelData() const {
    return FirstOpen(rivalFunnel, LevelMode::MainFunnel);
}

const RaceRivalData* RivalFunnelSO::GetAvailableFunnelData() const {
    if (collectionBookRaceActive->Value()) return Hub::CollectionBookCurrentRivalRaceData;
    if (Hub::WeekendEventLoaded) {
        const auto progress = WeekendProgress();
        if (!progress) return nullptr;
        const Races races = GetCurrentFunnelDataList();
        const auto next = std::ranges::find(races, progress->GetLastCompletedRivalFunnelId() + 1,
                                            &RaceRivalData::RaceFunnelId);
        return next == races.end() ? nullptr : *next;
    }
    if (IsCustomerLadderActive()) return FirstOpen(contractGarageRivalFunnel, LevelMode::CustomerGarage);
    return GetAvailableMainFunnelData();
}

// Without a next race this gives 1000, the rating below 60 and the ID -1, so callers get a value
// to work with.
float RivalFunnelSO::GetCurrentRaceDistance() const {
    const RaceRivalData* race = GetAvailableFunnelData();
    return race ? race->RaceDistance : 1000;
}
float RivalFunnelSO::GetCurrentRaceRating() const {
    const RaceRivalData* race = GetAvailableFunnelData();
    return race ? static_cast<float>(race->RaceDifficulty) : 60;
}
int RivalFunnelSO::GetRaceFunnelId() const {
    const RaceRivalData* race = GetAvailableFunnelData();
    return race ? race->RaceFunnelId : -1;
}

// The races that are shown.

Races RivalFunnelSO::ShownRaces() const {
    if (Hub::WeekendEventLoaded) return GetCurrentFunnelDataList();
    return IsCustomerLadderActive() ? RacesOfActiveLeague() : RacesOfActiveGarage();
}

Races RivalFunnelSO::RacesOfActiveGarage() const {
    std::vector<int> garages;
    for (const RaceRivalData& race : rivalFunnel) garages.push_back(GarageOfRace(race));
    if (garages.empty()) return {};
    // Sorted so that the lowest garage with an open race is found first; repeated numbers do no
    // harm. With 1, 1, 2, 2 and garage 1 won, garage 2 is shown, and it stays shown when all are
    // won.
    std::ranges::sort(garages);
    const auto open =
        std::ranges::find_if(garages, [&](int garage) { return !IsGarageCompleted(rivalFunnel, garage); });
    return RacesOfGarage(rivalFunnel, open == garages.end() ? garages.back() : *open);
}

Races RivalFunnelSO::RacesOfActiveLeague() const {
    const Races races = SortedById(contractGarageRivalFunnel);
    const auto [first, second, third] = GetCustomerGarageTierCounts();
    // Leagues of 5, 6 and 7 races begin after 0, 5 and 11.
    const int skip[] = {0, first, first + second}, take[] = {first, second, third};
    const int league = League();
    if (first + second + third == 0 || std::cmp_greater_equal(skip[league], races.size())) return races;
    // At least one is taken, so a league with a count of 0 does not come out empty.
    const auto slice = races | std::views::drop(skip[league]) | std::views::take(std::max(take[league], 1));
    return {slice.begin(), slice.end()};
}

std::vector<RivalFunnelUIData> RivalFunnelSO::GetRivalFunnelUIData() const {
    std::vector<RivalFunnelUIData> shown;
    const auto weekend = WeekendProgress();
    const LevelMode mode = CompletionMode();
    bool isOpen = false;  // whether the next race has come
    for (const RaceRivalData* race : ShownRaces()) {
        const bool isWon = weekend ? weekend->IsRivalFunnelCompleted(race->RaceFunnelId) : IsWon(*race, mode);
        const auto state = isWon    ? RacePopupUIItemState::Completed
                           : isOpen ? RacePopupUIItemState::Lock
                                    : RacePopupUIItemState::Available;
        // Set after the state is chosen, so the first open race becomes Available and later open
        // ones Lock. Won, won, open, open gives Completed, Completed, Available, Lock, and so
        // there is at most one Available, on which the popup relies.
        isOpen |= !isWon;
        shown.push_back({race->RaceFunnelId, race->RaceTier, race->RivalType, race->Boss,
                         race->RaceDifficulty, state, race, race->PlayerCarID});
    }
    return shown;
}

bool RivalFunnelSO::RaceCompleted(int raceId) const {
    // Each ladder counts its IDs from 1, so raceId means a race of the active one. An unknown ID
    // counts as not won.
    const Races races = GetCurrentFunnelDataList();
    const auto race = std::ranges::find(races, raceId, &RaceRivalData::RaceFunnelId);
    return race != races.end() && IsWon(**race, CompletionMode());
}

int RivalFunnelSO::CompletedRaceCount() const {
    if (Hub::WeekendEventLoaded) {
        const auto progress = WeekendProgress();
        return progress ? progress->GetRivalFunnelCompletedCount() : 0;
    }
    return IsCustomerLadderActive() ? WonCount(contractGarageRivalFunnel, LevelMode::CustomerGarage)
                                    : WonCount(rivalFunnel, LevelMode::MainFunnel);
}

// The leagues of the customers' garage.

std::tuple<int, int, int> RivalFunnelSO::GetCustomerGarageTierCounts() const {
    // A count below 0 would shift where the later leagues begin, so it is taken as 0.
    return {std::max(contractGarageTier1RaceCount, 0), std::max(contractGarageTier2RaceCount, 0),
            std::max(contractGarageTier3RaceCount, 0)};
}

// With leagues of 5, 6 and 7, 4 wins give 0, 5 to 10 give 1, and 11 or more give 2. It stays 2
// after the last win, so the last league remains on show.
int RivalFunnelSO::League() const {
    const auto [first, second, third] = GetCustomerGarageTierCounts();
    const int won = WonCount(contractGarageRivalFunnel, LevelMode::CustomerGarage);
    if (won < first) return 0;
    return second > 0 && won < first + second ? 1 : 2;
}

int RivalFunnelSO::GetCustomerGarageLeagueIndex() const {
    return IsCustomerLadderActive() && !contractGarageRivalFunnel.empty() ? League() : -1;
}

int RivalFunnelSO::GetVisualGarageIDForCustomerGarage(int levelID) const {
    const int league = GetCustomerGarageLeagueIndex();
    return league >= 0 ? league + 1 : GarageOf(levelID) + 1;
}

// What a whole ladder gives.

const RivalRaceCompletionReward* RivalFunnelSO::GetRewardByID(int rewardID) const {
    const auto reward = std::ranges::find(completionRewards, rewardID, &RivalRaceCompletionReward::ID);
    return reward == completionRewards.end() ? nullptr : &*reward;
}

const RivalRaceCompletionReward* RivalFunnelSO::GetWeekendEventCompletionReward() const {
    // One reward serves all weekend events; GivenKey tells them apart by event.
    const auto reward = std::ranges::find_if(completionRewards, &RivalRaceCompletionReward::IsWeekendEvent);
    return reward == completionRewards.end() ? nullptr : &*reward;
}

// Garages are asked for with league -1 and leagues with garage -1. Rewards of weekend events are
// left out whatever their numbers.
const RivalRaceCompletionReward* RivalFunnelSO::RewardOf(int garage, int league) const {
    const auto reward = std::ranges::find_if(completionRewards, [&](const auto& each) {
        return each.GarageID == garage && each.LeagueIndex == league && !each.IsWeekendEvent;
    });
    return reward == completionRewards.end() ? nullptr : &*reward;
}

// Reads the save of the given event and not of the loaded one, so TakeWeekendEventReward can ask
// about an event that is not loaded.
bool RivalFunnelSO::IsLadderWon(const ActiveEventInstance& event) const {
    const auto progress = SaveSystem::Load<WeekendEventSerializedData>(event.UniqueKey);
    int races = 0;
    for (const RaceRivalData& race : eventRivalFunnel) {
        if (race.EventTypes != event.EventType) continue;
        if (!progress.IsRivalFunnelCompleted(race.RaceFunnelId)) return false;
        races++;
    }
    // An event without races would otherwise count as won.
    return races > 0;
}

const RivalRaceCompletionReward* RivalFunnelSO::DueReward() const {
    if (Hub::WeekendEventLoaded) {
        const ActiveEventInstance* event = currentEvent->GetCurrentEventInstance();
        const RivalRaceCompletionReward* reward = GetWeekendEventCompletionReward();
        return event && IsLadderWon(*event) && IsDue(reward) ? reward : nullptr;
    }
    const int garages = static_cast<int>(excelData->Rows(Tables::LevelData).size()) / levelsPerGarage;
    // The lowest garage goes first, and this also runs in customer mode, so a garage's reward is
    // found before any league's.
    for (int garage = 1; garage <= garages; garage++) {
        const RivalRaceCompletionReward* reward = RewardOf(garage, -1);
        if (IsDue(reward) && IsGarageCompleted(rivalFunnel, garage)) return reward;
    }
    if (!IsCustomerLadderActive() || contractGarageRivalFunnel.empty()) return nullptr;
    const auto [first, second, third] = GetCustomerGarageTierCounts();
    // Wins are counted over the whole ladder, so leagues of 5, 6 and 7 need 5, 11 and 18.
    const int needed[] = {first, first + second, first + second + third};
    const int won = WonCount(contractGarageRivalFunnel, LevelMode::CustomerGarage);
    for (int league = 2; league >= 0; league--) {
        const RivalRaceCompletionReward* reward = RewardOf(-1, league);
        if (won >= needed[league] && IsDue(reward)) return reward;
    }
    return nullptr;
}

int RivalFunnelSO::CheckForPendingCompletionReward() {
    const RivalRaceCompletionReward* reward = DueReward();
    if (!reward) return -1;
    // There is one pending entry, so a later one replaces it. The reward is not marked as given
    // yet; that is for MarkRewardAsGiven.
    SaveSystem::Save(RivalRacePendingRewardSaveData::Key, RivalRacePendingRewardSaveData{reward->ID});
    return reward->ID;
}

namespace {
using Given = RivalRaceCompletionRewardSaveData;

// Events share the reward's ID, so each keeps its own list; with one list for all, the second
// event would find it already given.
std::string GivenKeyOf(const ActiveEventInstance& event) {
    return std::string(Given::Key) + "_" + event.UniqueKey;
}
bool IsGiven(const std::string& key, int rewardID) {
    const std::vector<int> given = SaveSystem::Load<Given>(key).GivenRewardIDs;
    return std::ranges::find(given, rewardID) != given.end();
}
void MarkAsGiven(const std::string& key, int rewardID) {
    auto given = SaveSystem::Load<Given>(key);
    given.GivenRewardIDs.push_back(rewardID);
    SaveSystem::Save(key, given);
}
}  // namespace

/// Empty for that of a weekend event when there is none any more.
std::string RivalFunnelSO::GivenKey(const RivalRaceCompletionReward& reward) const {
    if (!reward.IsWeekendEvent) return Given::Key;
    const ActiveEventInstance* event = currentEvent->GetCurrentEventInstance();
    return event ? GivenKeyOf(*event) : "";
}

bool RivalFunnelSO::IsRewardGiven(int rewardID) const {
    const RivalRaceCompletionReward* reward = GetRewardByID(rewardID);
    const std::string key = reward ? GivenKey(*reward) : "";
    // False also for an unknown ID or when the event is gone, so it does not mean that the reward
    // is still to be had.
    return !key.empty() && IsGiven(key, rewardID);
}

void RivalFunnelSO::MarkRewardAsGiven(int rewardID) {
    const RivalRaceCompletionReward* reward = GetRewardByID(rewardID);
    if (!reward || IsRewardGiven(rewardID)) return;
    const std::string key = GivenKey(*reward);
    // With the event gone there is no list to note it in, so the pending entry is dropped instead
    // of staying for good.
    if (key.empty()) return SaveSystem::Delete(RivalRacePendingRewardSaveData::Key);
    MarkAsGiven(key, rewardID);
}

const RivalRaceCompletionReward* RivalFunnelSO::TakeWeekendEventReward(const ActiveEventInstance& event) {
    using Pending = RivalRacePendingRewardSaveData;
    const RivalRaceCompletionReward* reward = GetWeekendEventCompletionReward();
    if (!reward || !IsLadderWon(event) || IsGiven(GivenKeyOf(event), reward->ID)) return nullptr;
    // Marked before it is returned, so a second call gives null and the caller has to hand out the
    // prizes.
    MarkAsGiven(GivenKeyOf(event), reward->ID);
    // The entry may belong to another reward, such as a garage's, and that one must stay pending.
    if (SaveSystem::Load<Pending>(Pending::Key).PendingRewardID == reward->ID)
        SaveSystem::Delete(Pending::Key);
    return reward;
}

}  // namespace Race::RivalFunnel
