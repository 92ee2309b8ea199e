/*
 * Picks the races that belong to the player's current car, those against the clock and those for
 * money, and answers what the race screens and the race itself ask about them. LoadExcel copies
 * the table rows into the assets, and the queries read these copies. LevelRows tells which rows
 * apply: the looped level selects them, while wins are looked up under the real level. Most
 * answers start from GetAvailableFunnelData, and have a fallback for when it returns null.
 */
#include "races/road/RaceFunnelSO.h"

#include <fmt/format.h>

#include <algorithm>

#include "core/data/tables/GameData.h"
#include "core/data/tables/TableCheck.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/data/tables/rows/Races.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "platform/assets/BindAsset.h"
#include "platform/data/Registry.h"
#include "platform/injection/Installer.h"

namespace Race::RaceFunnel {

REGISTER(RaceFunnelSO)
REGISTER(MoneyRaceFunnelSO)

INSTALLER(RaceFunnelInstaller) {
    BindAsset<RaceFunnelSO, Interface::IRaceFunnelDataProvider>(container, "races/RaceFunnel");
    BindAsset<MoneyRaceFunnelSO, Interface::IMoneyRaceDataProvider>(container, "races/MoneyRaceFunnel");
}

namespace {
constexpr const char* customersKey = "CustomerGarage_";

// Levels are counted from 1 here, so rows for level 0 are not asked for.
template <class Race>
void HasEachLevel(const TableCheck& check, const std::vector<Race>& races, size_t levels) {
    for (int level = 1; level <= static_cast<int>(levels); level++)
        check.That(std::ranges::find(races, level, &Race::LevelId) != races.end(), &races, "LevelId",
                   fmt::format("there is no race for level {}", level));
}
}  // namespace

bool LevelRows::IsCustomers() const { return currentLevel->GetWorld() == GameWorld::CustomersGarage; }
int LevelRows::RealLevel() const { return currentLevel->GetCurrentLevelID(); }
// With 20 unique levels, level 20 keeps its number, 21 becomes 0 and 22 becomes 1.
int LevelRows::LoopedLevel() const {
    return IsCustomers() ? 0 : RealLevel() % (levelDatabase->GetUniqueLevelCount() + 1);
}

// The races against the clock.

void RaceFunnelSO::LoadExcel() {
    // Two copies of the same rows, differing in completedKey, so that a win with a customer's car
    // doesn't count for the player's own car of that level. The queries hand out pointers into
    // these vectors, which should not be kept across another load.
    raceFunnel = customersRaceFunnel = excelData->Rows(Tables::RaceFunnelData);
    for (RaceFunnelData& race : customersRaceFunnel) race.completedKey += customersKey;
}

void RaceFunnelSO::Check(const TableCheck& check) const {
    HasEachLevel(check, excelData->Rows(Tables::RaceFunnelData), excelData->Rows(Tables::LevelData).size());
    for (const RaceFunnelData& race : excelData->Rows(Tables::RaceFunnelData)) {
        check.That(race.RaceDistance > 0, &race, "RaceDistance", "must be above 0");
        check.GivesPrizes(race);
    }
}

std::vector<const RaceFunnelData*> RaceFunnelSO::GetCurrentFunnelDataList() const {
    std::vector<const RaceFunnelData*> races;
    // Both choices are members of the same type, so the loop runs over the vector itself and not a
    // copy; the pointers outlive it.
    for (const RaceFunnelData& race : level.IsCustomers() ? customersRaceFunnel : raceFunnel)
        if (race.LevelId == level.LoopedLevel()) races.push_back(&race);
    return races;
}

// The order of the rows is the order of the races: the first one not yet won is next. Null means
// that all are won, or that the level has none.
const RaceFunnelData* RaceFunnelSO::GetAvailableFunnelData() const {
    for (const RaceFunnelData* race : GetCurrentFunnelDataList())
        if (!race->IsCompleted(level.RealLevel())) return race;
    return nullptr;
}

std::vector<UI::RaceFunnelUIData> RaceFunnelSO::GetFunnelUIData() const {
    std::vector<UI::RaceFunnelUIData> shown;
    const int rating = currentLevel->GetCurrentBaseCarRating();
    const RaceFunnelData* next = GetAvailableFunnelData();
    for (const RaceFunnelData* race : GetCurrentFunnelDataList()) {
        // Comparing pointers works because both lists point into the same vector. Of three races
        // with the first one won, the states are Completed, Available and Lock.
        const auto state = race == next                           ? RacePopupUIItemState::Available
                           : race->IsCompleted(level.RealLevel()) ? RacePopupUIItemState::Completed
                                                                  : RacePopupUIItemState::Lock;
        shown.push_back({race->RewardType, race->RewardAmount, rating + race->RaceDifficulty, state,
                         race->RaceFunnelId, race});
    }
    return shown;
}

float RaceFunnelSO::GetCurrentRaceDistance() const {
    const RaceFunnelData* race = GetAvailableFunnelData();
    return race ? race->RaceDistance : 1000;
}
float RaceFunnelSO::GetDistanceToFinish() const {
    // An equal rating is not too hard yet. When it is, a penalty of 20 percent turns 1000 into
    // 1200.
    const bool isTooHard = GetCurrentRaceRating() > static_cast<float>(levelSettings->GetCarRating());
    const float penalty = isTooHard ? gameSettings->GetRaceHardLevelDistancePenalty() : 0;  // percent
    return GetCurrentRaceDistance() * (1 + penalty / 100);
}
float RaceFunnelSO::GetCurrentRaceTime() const {
    const RaceFunnelData* race = GetAvailableFunnelData();
    return race ? race->RaceTime : 60;
}
float RaceFunnelSO::GetCurrentRaceRating() const {
    const RaceFunnelData* race = GetAvailableFunnelData();
    return static_cast<float>(currentLevel->GetCurrentBaseCarRating() + (race ? race->RaceDifficulty : 10));
}
int RaceFunnelSO::GetRaceFunnelId() const {
    const RaceFunnelData* race = GetAvailableFunnelData();
    return race ? race->RaceFunnelId : -1;
}

bool RaceFunnelSO::RaceCompleted(int raceId) const {
    // Held in a variable because the iterator found below points into it. An id that is not among
    // the current level's races counts as not completed.
    const auto races = GetCurrentFunnelDataList();
    const auto race = std::ranges::find(races, raceId, &RaceFunnelData::RaceFunnelId);
    return race != races.end() && (*race)->IsCompleted(level.RealLevel());
}
int RaceFunnelSO::CompletedRaceCount() const {
    return static_cast<int>(std::ranges::count_if(
        GetCurrentFunnelDataList(),
        [&](const RaceFunnelData* race) { return race->IsCompleted(level.RealLevel()); }));
}

// The races for money.

void MoneyRaceFunnelSO::LoadExcel() {
    moneyRaceFunnel = excelData->Rows(Tables::MoneyRaceFunnelData);
    moneyRaceFunnel_B = excelData->Rows(Tables::MoneyRaceFunnelData_B);
}

void MoneyRaceFunnelSO::Check(const TableCheck& check) const {
    CheckRaces(check, excelData->Rows(Tables::MoneyRaceFunnelData));
    // An empty second table is allowed, since Races() then falls back to the first.
    if (!moneyRaceFunnel_B.empty()) CheckRaces(check, excelData->Rows(Tables::MoneyRaceFunnelData_B));
}

void MoneyRaceFunnelSO::CheckRaces(const TableCheck& check, const std::vector<MoneyRaceData>& races) const {
    HasEachLevel(check, races, excelData->Rows(Tables::LevelData).size());
    for (const MoneyRaceData& race : races) {
        const float scores[] = {0, race.MilestoneScore1, race.MilestoneScore2, race.MilestoneScore3,
                                race.MilestoneScore4};
        // With less_equal as the order, equal neighbours fail too, and the leading 0 forces the
        // first score above 0. So 100, 200, 200, 300 is refused.
        check.That(std::ranges::is_sorted(scores, std::less_equal()), &race, "MilestoneScore1",
                   "the scores must rise");
        check.That(race.RaceTime > 0, &race, "RaceTime", "must be above 0");
        check.GivesPrizes(race);
    }
}

// The second table needs both the setting and rows of its own.
const std::vector<MoneyRaceData>& MoneyRaceFunnelSO::Races() const {
    const bool isOther = gameSettings->RaceMechanicsWithoutStamina() && !moneyRaceFunnel_B.empty();
    return isOther ? moneyRaceFunnel_B : moneyRaceFunnel;
}

const MoneyRaceData* MoneyRaceFunnelSO::GetAvailableFunnelData() const {
    const std::vector<MoneyRaceData>& races = Races();
    const auto race = std::ranges::find(races, level.LoopedLevel(), &MoneyRaceData::LevelId);
    if (race == races.end()) return nullptr;
    if (!level.IsCustomers()) return &*race;
    // Copied afresh from the row at each call, or the suffix would pile up in the key. For real
    // level 7 it is "CustomerGarage_7_". The next call overwrites this copy, so a caller must not
    // hold on to the pointer.
    customersRace = *race;
    customersRace.completedKey += fmt::format("{}{}_", customersKey, level.RealLevel());
    return &customersRace;
}

std::vector<UI::MoneyRaceFunnelUIData> MoneyRaceFunnelSO::GetFunnelUIData() const {
    const MoneyRaceData* race = GetAvailableFunnelData();
    // Without a race for the level the list is empty.
    return race ? race->GetUIData() : std::vector<UI::MoneyRaceFunnelUIData>();
}

float MoneyRaceFunnelSO::GetCurrentRaceTime() const {
    const MoneyRaceData* race = GetAvailableFunnelData();
    // Without a race for the level the clock gets 45.
    return race ? race->RaceTime : 45;
}

}  // namespace Race::RaceFunnel
