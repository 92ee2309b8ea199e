/*
 * Derives the player's country from the name of the device's culture. The part after its last '-'
 * is taken as the region, which is looked up in a fixed table of codes. Where there is no region,
 * or the table doesn't have it, the answer is the United States.
 */
#include "core/data/looks/PlayerCountryBinder.h"

#include "platform/text/Letters.h"

namespace CountryFlagSystem {

namespace {
// Codes must be in capitals, since the search converts only what it is given. The names have to
// match those in CountryFlagSO letter for letter, or the player gets the flag of the first country
// there.
constexpr struct {
    std::string_view code, name;
} countries[] = {
    {"US", "United States"},
    {"GB", "United Kingdom"},
    {"CN", "China"},
    {"IN", "India"},
    {"RU", "Russia"},
    {"FR", "France"},
    {"CA", "Canada"},
    {"DE", "Germany"},
    {"TR", "Turkey"},
    {"SA", "Saudi Arabia"},
    {"AU", "Australia"},
    {"BR", "Brazil"},
    {"BE", "Belgium"},
    {"SK", "Slovakia"},
    {"IR", "Iran"},
    {"PK", "Pakistan"},
    {"CH", "Switzerland"},
    {"NZ", "New Zealand"},
    {"ZA", "South Africa"},
    {"ES", "Spain"},
    {"IT", "Italy"},
    {"NG", "Nigeria"},
    {"AE", "United Arab Emirates"},
    {"MY", "Malaysia"},
    {"GR", "Greece"},
    {"DK", "Denmark"},
    {"PH", "Philippines"},
    {"KE", "Kenya"},
    {"PA", "Panama"},
    {"UG", "Uganda"},
    {"KP", "North Korea"},
    {"KR", "South Korea"},
    {"PT", "Portugal"},
    {"SG", "Singapore"},
    {"TH", "Thailand"},
    {"SE", "Sweden"},
    {"IE", "Ireland"},
    {"LU", "Luxembourg"},
    {"NL", "Netherlands"},
    {"MU", "Mauritius"},
    {"JP", "Japan"},
    {"CM", "Cameroon"},
};
}  // namespace

std::optional<std::string> CountryCodeMapper::TryGetCountryName(std::string_view code) {
    // Lets "de" find Germany just as "DE" does.
    const std::string capitals = Text::ToUpper(code);
    for (const auto& country : countries) {
        if (country.code == capitals) return std::string(country.name);
    }
    return {};
}

std::string PlayerCountryBinder::GetISORegionCode() {
    const std::string& culture = Culture::Current().name;
    // Searched from the end because a script may stand in between: "zh-Hans-CN" gives "CN". A name
    // without a region, such as "en", has no '-' and gives "US".
    const size_t line = culture.rfind('-');
    return line == culture.npos ? "US" : culture.substr(line + 1);
}

std::string PlayerCountryBinder::GetPlayerCountryName() {
    // Also catches what isn't a region at all, such as the "Hans" of "zh-Hans".
    return CountryCodeMapper::TryGetCountryName(GetISORegionCode()).value_or("United States");
}

}  // namespace CountryFlagSystem
