#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace CountryFlagSystem {

/// The English names of countries, by their codes of two letters.
struct CountryCodeMapper {
    static std::optional<std::string> TryGetCountryName(std::string_view code);
};

/// Where the player is from, as the device's language settings tell it.
struct PlayerCountryBinder {
    static std::string GetISORegionCode();
    /// In English, as `CountryFlagSO` lists it.
    static std::string GetPlayerCountryName();
};

}  // namespace CountryFlagSystem
