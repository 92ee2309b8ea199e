#include "core/util/GameUtilities.h"

#include <algorithm>
#include <cmath>

#include "core/hub/events/LiveEvents.h"
#include "core/util/CurrencyFormatter.h"
#include "core/vocabulary/Chests.h"
#include "core/vocabulary/Items.h"
#include "core/vocabulary/LiveEvents.h"
#include "core/vocabulary/Offers.h"
#include "core/vocabulary/Presentation.h"
#include "core/vocabulary/Progress.h"
#include "core/vocabulary/Rewards.h"
#include "platform/storage/Settings.h"
#include "platform/text/Letters.h"
#include "platform/text/NumberFormat.h"

using InventorySystem::ItemTierType;
using QuestSystem::QuestGroupRewardType;
using Utilities::GameUtilities;

namespace {
/// The chests among the rewards.
struct ChestReward {
    RewardType type;
    std::string_view name;
    ItemTierType tier;
    std::string_view shopLabel;  // in place of their number
};
constexpr std::string_view openSeveral = "OPEN X";  // the number follows
constexpr ChestReward chests[] = {
    {RewardType::ChestCommon, "Common Chest", ItemTierType::COMMON, "COMMON"},
    {RewardType::ChestRare, "Rare Chest", ItemTierType::RARE, "RARE"},
    {RewardType::ChestEpic, "Epic Chest", ItemTierType::EPIC, "EPIC"},
    {RewardType::ChestLegendary, "Legendary Chest", ItemTierType::LEGEND, "LEGENDARY"},
    {RewardType::ChestMythic, "Mythic Chest", ItemTierType::MYTHIC, openSeveral},
    {RewardType::DriverChestCommon, "Driver Chest", ItemTierType::COMMON, "COMMON"},
    {RewardType::DriverChestRare, "Driver Chest", ItemTierType::RARE, "RARE"},
    {RewardType::DriverChestEpic, "Driver Chest", ItemTierType::EPIC, "EPIC"},
    {RewardType::DriverChestLegendary, "Driver Chest", ItemTierType::LEGEND, "LEGENDARY"},
    {RewardType::DriverMythicAmerica, "Driver Chest", ItemTierType::MYTHIC, openSeveral},
    {RewardType::DriverMythicDubai, "Driver Chest", ItemTierType::MYTHIC, openSeveral},
    {RewardType::DriverMythicTokyo, "Driver Chest", ItemTierType::MYTHIC, openSeveral},
    {RewardType::DriverMythicGerman, "Driver Chest", ItemTierType::MYTHIC, openSeveral},
    {RewardType::DriverPremiumChest, "Premium Bag", ItemTierType::LEGEND, "PREMIUM"},
};
const ChestReward* ChestOf(RewardType type) {
    for (const ChestReward& chest : chests) {
        if (chest.type == type) return &chest;
    }
    return nullptr;
}

constexpr float milesPerKilometre = 0.621371f;

struct WebsiteSettings {
    std::string address;
    FIELDS(address)
};
std::string WebPage(std::string_view path) {
    return Settings::Get<WebsiteSettings>("website").address.append("/").append(path);
}
}  // namespace

decltype(GameUtilities::AddTutorial) GameUtilities::AddTutorial;

std::string GameUtilities::PrivacyURL() { return WebPage("privacy-policy"); }
std::string GameUtilities::TermsURL() { return WebPage("terms"); }

float GameUtilities::EulerAngleClamp(float angle) {
    if (angle > 180) return angle - 360;
    if (angle < -180) return angle + 360;
    return angle;
}

std::string GameUtilities::ConvertToMPH(float speed) { return ToLocalText(speed * milesPerKilometre, "0.0"); }
std::string GameUtilities::ConvertToMPHRounded(float speed) {
    return ToLocalText(speed * milesPerKilometre, "0");
}
std::string GameUtilities::FormatCarSpeed(float speed, bool isTopSpeed, bool inMiles) {
    if (!inMiles) return ToLocalText(speed, "0.##") + " km/h";
    return (isTopSpeed ? ConvertToMPHRounded(speed) : ConvertToMPH(speed)) + " mph";
}

std::string GameUtilities::FormatMultiplier(float value) {
    const bool isWhole = std::fmod(value, 1.0f) < 0.05f;
    return "x" + ToLocalText(value, isWhole ? "F0" : "F1");
}

std::string GameUtilities::FormatTime(TimeSpan time) {
    if (time <= TimeSpan()) return {};
    const std::pair<int, char> units[] = {
        {time.Days(), 'd'}, {time.Hours(), 'h'}, {time.Minutes(), 'm'}, {time.Seconds(), 's'}};
    std::string text;
    int shown = 0;
    for (const auto& [count, unit] : units) {
        if (count == 0 || shown == 2) continue;
        if (shown++ > 0) text += ' ';
        text += std::to_string(count) + unit;
    }
    return text;
}

std::string GameUtilities::FormatTimeLong(TimeSpan time) {
    if (time <= TimeSpan()) return "00:00";
    return time.Format(time.ticks < TimeSpan::hour ? "mm:ss" : "hh:mm:ss");
}

std::string GameUtilities::ToCamelCase(std::string_view input) {
    std::string name;
    bool startsWord = true;
    for (const char sign : Text::ToLower(input)) {
        const bool isLetter = sign >= 'a' && sign <= 'z';
        const bool isDigit = sign >= '0' && sign <= '9';
        if (isLetter || isDigit) name += isLetter && startsWord ? sign - 'a' + 'A' : sign;
        startsWord = !isLetter && (startsWord || !isDigit);
    }
    if (!name.empty()) name.replace(0, 1, Text::ToLower(name.substr(0, 1)));
    return name;
}

std::string GameUtilities::GetRewardTypeName(RewardType rewardType) {
    if (rewardType == RewardType::Money) return "Cash";
    const ChestReward* chest = ChestOf(rewardType);
    return std::string(chest ? chest->name : NameOf(rewardType));
}

std::string GameUtilities::GetShopQuantityString(RewardType rewardType, double quantity) {
    if (rewardType == RewardType::Money) return CurrencyFormatter::Format(quantity);
    if (rewardType == RewardType::X2Timer || rewardType == RewardType::X5Timer)
        return ToLocalText(quantity) + " mins";
    const ChestReward* chest = ChestOf(rewardType);
    const std::string label(chest ? chest->shopLabel : "");
    return chest && label != openSeveral ? label : label + ToLocalText(quantity, "F0");
}

bool GameUtilities::IsChestProduct(RewardType rewardType) { return ChestOf(rewardType); }

ItemTierType GameUtilities::GetChestTierType(RewardType rewardType) {
    const ChestReward* chest = ChestOf(rewardType);
    return chest ? chest->tier : ItemTierType::COMMON;
}

bool GameUtilities::IsDriverItemType(RewardType rewardType) {
    return rewardType >= RewardType::CommonItem && rewardType <= RewardType::LegendaryItem;
}

ItemTierType GameUtilities::GetItemTierType(RewardType rewardType) {
    switch (rewardType) {
        case RewardType::RareItem:
            return ItemTierType::RARE;
        case RewardType::EpicItem:
            return ItemTierType::EPIC;
        case RewardType::LegendaryItem:
            return ItemTierType::LEGEND;
        default:
            return ItemTierType::COMMON;
    }
}

std::string GameUtilities::GetChestName(ChestType chestType, bool firstLetterUpperCase) {
    constexpr std::string_view names[] = {"Unknown", "Common", "Rare", "Epic", "Legendary", "Mythical"};
    const bool isKnown = chestType >= ChestType::COMMON && chestType <= ChestType::MYTHICAL;
    const std::string_view name = names[isKnown ? static_cast<int>(chestType) : 0];
    return firstLetterUpperCase ? std::string(name) : Text::ToLower(name);
}

namespace {
using DriverChest = InventorySystem::ChestType;
constexpr std::pair<RewardType, DriverChest> driverChests[] = {
    {RewardType::DriverChestCommon, DriverChest::COMMON},
    {RewardType::DriverChestRare, DriverChest::RARE},
    {RewardType::DriverChestEpic, DriverChest::EPIC},
    {RewardType::DriverChestLegendary, DriverChest::LEGEND},
    {RewardType::DriverMythicAmerica, DriverChest::AMERICAN},
    {RewardType::DriverMythicDubai, DriverChest::DUBAI},
    {RewardType::DriverMythicTokyo, DriverChest::JAPAN},
    {RewardType::DriverMythicGerman, DriverChest::GERMAN},
    {RewardType::DriverPremiumChest, DriverChest::PREMIUM}};
}  // namespace

std::optional<DriverChest> GameUtilities::GetDriverChest(RewardType reward) {
    const auto* found = std::ranges::find(driverChests, reward, &std::pair<RewardType, DriverChest>::first);
    return found == std::end(driverChests) ? std::nullopt : std::optional(found->second);
}

RewardType GameUtilities::GetDriverChestReward(DriverChest chest) {
    const auto* found = std::ranges::find(driverChests, chest, &std::pair<RewardType, DriverChest>::second);
    return found == std::end(driverChests) ? RewardType::None : found->first;
}

std::string_view GameUtilities::GetQuestGroupRewardType(QuestGroupRewardType rewardType) {
    constexpr std::string_view names[] = {"none",    "garageD",       "timeRace",     "garageC",
                                          "carSlot", "playerUpgrade", "chestUpgrade", "city",
                                          "toolbox", "rivalRace",     "garageB",      "garageA"};
    const auto index = static_cast<size_t>(rewardType);
    return names[index < std::size(names) ? index : 0];
}

OfferType GameUtilities::GetOfferType(RewardedSystem::OfferRewardedType type) {
    using RewardedSystem::OfferRewardedType;
    switch (type) {
        case OfferRewardedType::IncomeBoost:
            return OfferType::IncomeBoost;
        case OfferRewardedType::PerformanceBoost:
            return OfferType::PerformanceBoost;
        case OfferRewardedType::DoubleStamina:
            return OfferType::DoubleStamina;
        default:
            return OfferType::Cash;
    }
}

EnvironmentType GameUtilities::GetWeekendEventEnvironmentType(EventTypes eventType) {
    if (!Managers::EventManager::WeekendEventLoaded) return EnvironmentType::Default;
    switch (eventType) {
        case EventTypes::TokyoStreets:
            return EnvironmentType::Tokyo;
        case EventTypes::GermanAutobahn:
            return EnvironmentType::Germany;
        case EventTypes::DubaiDeserts:
            return EnvironmentType::Dubai;
        case EventTypes::AmericanCountryside:
            return EnvironmentType::America;
        default:
            return EnvironmentType::Default;
    }
}
