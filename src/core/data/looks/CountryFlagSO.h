#pragma once
#include <string>
#include <vector>

#include "platform/assets/Asset.h"
#include "platform/ui/Sprite.h"

class Random;

namespace CountryFlagSystem {

struct CountryInfo {
    std::string countryName;  // in English
    Sprite countryVisual;
    FIELDS(countryName, countryVisual)
};

/// Countries that share the draws from `min` up to, but not including, `max`.
struct CountryProbabilityGroup {
    float min = 0, max = 0;
    std::vector<std::string> countryNames;
    FIELDS(min, max, countryNames)

    bool IsInRange(int value) const { return min <= value && value < max; }
    std::string GetRandomCountry(Random& random) const;
};

}  // namespace CountryFlagSystem

/// The flags on leaderboards, and how often simulated players come from which country. A country is known by
/// its place in the list; the first stands in for those that are missing.
class CountryFlagSO : public Asset {
public:
    std::vector<CountryFlagSystem::CountryInfo> countryInfos;
    std::vector<CountryFlagSystem::CountryProbabilityGroup> countryProbabilityGroups;
    FIELDS(countryInfos, countryProbabilityGroups)

    /// For everybody, without injection.
    static const CountryFlagSO& Instance();

    const Sprite& GetCountryVisual(std::string_view countryName) const;
    const Sprite& GetCountryVisual(int countryIndex) const;
    int GetCountryIndex(std::string_view countryName) const;
    int GetIndexAtMainList(std::string_view countryName) const {  // spare
        return GetCountryIndex(countryName);
    }
    int GetRandomCountryIndex(Random& random) const;

private:
    void Read(const Json& content, DataReader& reader) override;
    /// None when it isn't in the list.
    const CountryFlagSystem::CountryInfo* Find(std::string_view countryName) const;
    const CountryFlagSystem::CountryProbabilityGroup* GroupOf(int draw) const;
};
