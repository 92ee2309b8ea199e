/*
 * Holds the rules of the workshop's cars: which one is upgraded, which are offered and what an
 * upgrade costs. Most answers are worked out at each call from the saved levels and unlocks, so
 * they shift as the player gets on. The number of fully upgraded cars chooses the price list, and
 * the number of unlocked ones chooses how many upgrades a level allows.
 */
#include "races/workshop/data/CarDataSO.h"

#include <numeric>

#include "platform/data/Registry.h"
#include "races/workshop/data/LevelDataSO.h"

namespace RaceMechanics::Scripts::Scriptables {

REGISTER(CarDataSO)
REGISTER(PriceHolderSO)

namespace {
constexpr int fullyUpgraded = 4;  // the car level from which on prices rise and other cars come first
}

bool WorkshopItem::ReadyToUnlock() {
    return !Unlocked() && LevelDataSO::Instance().LevelID() >= RequiredLevelToUnlock;
}

const std::vector<int>& CarData::UpgradeAmountsPerLevel() {
    return CarDataSO::Instance().GetUpgradeAmountPerLevel();
}
int CarData::GetTotalUpgradeAmount() {
    return std::accumulate(UpgradeAmountsPerLevel().begin(), UpgradeAmountsPerLevel().end(), 0);
}
// Levels count from 1, so level 1 reads the first entry. Level 4, past the three entries, gives 0,
// and each stat then counts as maximized.
int CarData::GetUpgradeAmount() {
    const std::vector<int>& amounts = UpgradeAmountsPerLevel();
    const int level = CarLevel();
    return level >= 1 && level <= std::ssize(amounts) ? amounts[level - 1] : 0;
}

double CarData::UpgradeCost(int totalLevel) {
    const PriceHolderSO& prices = PriceHolderSO::Instance();
    // With no car fully upgraded, the first list applies and costs 0 past its end. With one, the
    // common list applies and its last price goes on. From two on the price also grows: three such
    // cars, a price of 100 and a multiplier of 1.5 give 2 * 100 * 1.5 = 300.
    const int maximized = CarDataSO::Instance().GetMaximizedCarAmount();
    const std::vector<int>& list = maximized == 0 ? prices.FirstCarUpgradePrices : prices.CommonUpgradePrices;
    const bool isPastEnd = totalLevel >= std::ssize(list);
    if (list.empty() || (isPastEnd && maximized == 0)) return 0;
    const int price = isPastEnd ? list.back() : list[std::max(totalLevel, 0)];
    if (maximized <= 1) return price;
    return static_cast<float>((maximized - 1) * price) * prices.UpgradePriceMultiplier;
}

void CarDataSO::Read(const Json& content, DataReader& reader) {
    Catalogue::Read(content, reader);
    const auto complete = [&](std::string_view field, std::vector<int>& amounts) {
        constexpr size_t levels = fullyUpgraded - 1;
        ContentCheck(content, reader).That(amounts.size() == levels, field, "needs an entry for each level");
        // Keeps GetUpgradeAmount in range whatever the data holds: {2} becomes {2, 1, 1}, and a
        // fourth entry is dropped.
        amounts.resize(levels, 1);
    };
    complete("FirstCarUpgradeAmountsPerLevel", FirstCarUpgradeAmountsPerLevel);
    complete("UpgradeAmountsPerLevel", UpgradeAmountsPerLevel);
}

CarData* CarDataSO::GetUpgradableCar() {
    const auto open = std::ranges::find_if(
        Cars, [](CarData& car) { return car.CarLevel() < fullyUpgraded && car.Unlocked(); });
    CarData* car = open == Cars.end() ? nullptr : &*open;
    // A name that is set overrules the search, even for a car that is locked or fully upgraded. If
    // it yields no car, the equipped one is taken, not the one found above.
    if (!CarNameToUpgrade.empty()) car = GetCarDataBySaveName(CarNameToUpgrade);
    return car ? car : GetCurrentEquipedCar();
}

CarData* CarDataSO::GetNextCarToUnlock() {
    const auto locked = std::ranges::find_if(Cars, [](CarData& car) { return !car.Unlocked(); });
    return locked == Cars.end() ? nullptr : &*locked;
}

const std::vector<CarData*>& CarDataSO::GetCarsToOffer() {
    const auto firstLocked = [this](Scriptables::CarGroup group, const CarData* other) -> CarData* {
        for (CarData& car : Cars)
            if (!car.Unlocked() && car.CarGroup == group && &car != other) return &car;
        return nullptr;
    };
    CarData* first = firstLocked(CarGroup::GROUP_1, nullptr);
    CarData* second = firstLocked(CarGroup::GROUP_2, nullptr);
    // A group without locked cars gives its place to the other. If only GROUP_2 has some, A and
    // then B, `second` is A and `first` becomes B. `other` keeps one car from being offered twice.
    if (!first) first = firstLocked(CarGroup::GROUP_2, second);
    if (!second) second = firstLocked(CarGroup::GROUP_1, first);
    OfferCars.clear();
    for (CarData* car : {first, second})
        if (car) OfferCars.push_back(car);
    OfferActive() = true;
    // Callers get the member itself, so the next offer changes the list they hold. Its pointers
    // lead into Cars and last only while that vector keeps its elements in place.
    return OfferCars;
}

int CarDataSO::GetMaximizedCarAmount() {
    return std::ranges::count_if(Cars, [](CarData& car) { return car.CarLevel() >= fullyUpgraded; });
}

const std::vector<int>& CarDataSO::GetUpgradeAmountPerLevel() {
    // Goes by the cars unlocked, not by the car asked about: once there is a second one, the first
    // car follows the common amounts too.
    return GetUnlockedItemCount() == 1 ? FirstCarUpgradeAmountsPerLevel : UpgradeAmountsPerLevel;
}

}  // namespace RaceMechanics::Scripts::Scriptables
