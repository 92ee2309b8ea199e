/*
 * Finds flags by country name or by place in the list, and draws countries for simulated players.
 * A draw from 0 to 99 first picks a probability group, and then one of that group's names is
 * picked and turned into its place in the list. Reading checks that each of these draws has a
 * group and each name a flag, so the fallbacks to the first country are for content that failed
 * those checks or for names from elsewhere.
 */
#include "core/data/looks/CountryFlagSO.h"

#include <algorithm>

#include "core/data/tables/ContentCheck.h"
#include "platform/assets/Assets.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/random/Random.h"

using namespace CountryFlagSystem;

REGISTER(CountryFlagSO)

std::string CountryProbabilityGroup::GetRandomCountry(Random& random) const {
    // The group's range sets how often it is drawn; its countries then share that chance. A group
    // from 0 to 40 holds the draws 0 to 39, so it comes up 40 times in 100.
    if (!countryNames.empty()) return random.Pick(countryNames);
    Log::Error("CountryProbabilityGroup.countryInfos is null or empty. Returning empty string.");
    return {};
}

const CountryFlagSO& CountryFlagSO::Instance() {
    static const AssetRef asset(Assets::Load<CountryFlagSO>("CountryFlagSO"));
    return *asset;
}

void CountryFlagSO::Read(const Json& content, DataReader& reader) {
    Asset::Read(content, reader);
    const ContentCheck check(content, reader);
    check.That(!countryInfos.empty(), "countryInfos", "there are no countries");
    // Tries out each draw, which finds gaps between the groups wherever they lie: with 0 to 40 and
    // 50 to 100, the draws 40 to 49 are reported.
    for (int draw = 0; draw < 100; draw++) {
        check.That(GroupOf(draw), "countryProbabilityGroups",
                   "no group has the draw " + std::to_string(draw));
    }
    for (const CountryProbabilityGroup& group : countryProbabilityGroups) {
        check.That(!group.countryNames.empty(), "countryProbabilityGroups", "a group without countries");
        for (const std::string& name : group.countryNames) {
            // Without a flag, the name would silently become index 0, and the first country would
            // come up more often than its group says.
            check.That(Find(name), "countryProbabilityGroups", name + " has no flag");
        }
    }
}

const CountryInfo* CountryFlagSO::Find(std::string_view countryName) const {
    const auto found = std::ranges::find(countryInfos, countryName, &CountryInfo::countryName);
    return found == countryInfos.end() ? nullptr : &*found;
}

const CountryProbabilityGroup* CountryFlagSO::GroupOf(int draw) const {
    // Where ranges overlap, the earlier group gets the draw.
    const auto found =
        std::ranges::find_if(countryProbabilityGroups, [&](auto& group) { return group.IsInRange(draw); });
    return found == countryProbabilityGroups.end() ? nullptr : &*found;
}

int CountryFlagSO::GetCountryIndex(std::string_view countryName) const {
    const CountryInfo* country = Find(countryName);
    // Find points into the vector itself, so the distance from its start is the index: the third
    // country gives 2. A missing one gives 0 as well, just like the first country.
    return country ? static_cast<int>(country - countryInfos.data()) : 0;
}

const Sprite& CountryFlagSO::GetCountryVisual(std::string_view countryName) const {
    // The name is checked here because the index 0 no longer tells whether it was found. An empty
    // list is left to the other overload, which reports it.
    if (!countryInfos.empty() && !Find(countryName)) {
        Log::Error("Country '{}' NOT FOUND in CountryFlagSO. Using first element as fallback.", countryName);
    }
    return GetCountryVisual(GetCountryIndex(countryName));
}

const Sprite& CountryFlagSO::GetCountryVisual(int countryIndex) const {
    // A reference is returned, so the empty sprite has to outlive the call.
    static const Sprite none;
    if (countryInfos.empty()) {
        Log::Error("countryInfos list is NULL or EMPTY. Returning null as fallback.");
        return none;
    }
    if (countryIndex < 0 || countryIndex >= static_cast<int>(countryInfos.size())) {
        Log::Error("Country index '{}' is out of bounds. Using index 0 as fallback.", countryIndex);
        countryIndex = 0;
    }
    return countryInfos[countryIndex].countryVisual;
}

int CountryFlagSO::GetRandomCountryIndex(Random& random) const {
    if (countryProbabilityGroups.empty()) {
        Log::Error("countryProbabilityGroups list is NULL or EMPTY. Returning index 0 as fallback.");
        return 0;
    }
    const CountryProbabilityGroup* group = GroupOf(random.Range(0, 100));
    // Two random numbers are used up in turn, first for the group and then for the country, so
    // changing their order changes what a given seed yields.
    return group ? GetCountryIndex(group->GetRandomCountry(random)) : 0;
}
