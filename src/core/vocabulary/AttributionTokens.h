#pragma once
#include <string_view>
#include <utility>

/// By what tokens the attribution service knows the milestones that the game tells it of:
/// `PipwhistleAPI::TrackMeasurementEvent(AttributionTokens::TryGetToken("int_count"))`.
namespace AttributionTokens {

constexpr std::pair<std::string_view, std::string_view> allTokens[] = {
    {"gold1_iap", "zqaa01"},      {"gold2_iap", "zqab02"},      {"gold3_iap", "zqac03"},
    {"gold4_iap", "zqad04"},      {"gold5_iap", "zqae05"},      {"gold6_iap", "zqaf06"},
    {"rw_count", "zqag07"},       {"int_count", "zqah08"},      {"car2_unlocked", "zqai09"},
    {"car3_unlocked", "zqaj10"},  {"car4_unlocked", "zqak11"},  {"car5_unlocked", "zqal12"},
    {"car6_unlocked", "zqam13"},  {"car7_unlocked", "zqan14"},  {"car8_unlocked", "zqao15"},
    {"car9_unlocked", "zqap16"},  {"car10_unlocked", "zqaq17"}, {"car15_unlocked", "zqar18"},
    {"car20_unlocked", "zqas19"}, {"car25_unlocked", "zqat20"}, {"car30_unlocked", "zqau21"}};

/// Empty when it is no milestone.
constexpr std::string_view TryGetToken(std::string_view key) {
    for (const auto& [name, token] : allTokens) {
        if (name == key) return token;
    }
    return {};
}

}  // namespace AttributionTokens
