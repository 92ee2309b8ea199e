/*
 * Turns game values into texts for the player and maps one kind of value onto another. Questions
 * about a reward are answered from the record that RewardKind::Of finds, while chest names, quest
 * reward names and offer types come from tables and a switch that have an answer for unknown
 * values too. The results depend on the arguments, except that the web pages need the website
 * setting and the weekend place needs the shared WeekendEventLoaded flag.
 */
#include "core/util/GameUtilities.h"

#include <algorithm>
#include <cmath>

#include "core/data/events/WeekendEvent.h"
#include "core/data/rewards/RewardKind.h"
#include "core/hub/events/LiveEvents.h"
#include "core/util/CurrencyFormatter.h"
#include "core/vocabulary/Offers.h"
#include "core/vocabulary/Progress.h"
#include "platform/storage/Settings.h"
#include "platform/text/Format.h"
#include "platform/text/Letters.h"
#include "platform/text/NumberFormat.h"

using InventorySystem::ItemTierType;
using QuestSystem::QuestGroupRewardType;
using Utilities::GameUtilities;

namespace {
constexpr float milesPerKilometre = 0.621371f;

struct WebsiteSettings {
    std::string address;
    FIELDS(address)
};
std::string WebPage(std::string_view path) {
    // The slash is put in here, so the setting should hold the address without one at its end.
    return Settings::Get<WebsiteSettings>("website").address.append("/").append(path);
}
}  // namespace

// Taking the type from the declaration keeps the long parameter list in one place.
decltype(GameUtilities::AddTutorial) GameUtilities::AddTutorial;

std::string GameUtilities::PrivacyURL() { return WebPage("privacy-policy"); }
std::string GameUtilities::TermsURL() { return WebPage("terms"); }

float GameUtilities::EulerAngleClamp(float angle) {
    // 270 becomes -90 and -190 becomes 170, while 180 and -180 stay. An angle of 600 only comes
    // down to 240, so callers must not let turns pile up.
    if (angle > 180) return angle - 360;
    if (angle < -180) return angle + 360;
    return angle;
}

std::string GameUtilities::ConvertToMPH(float speed) { return ToLocalText(speed * milesPerKilometre, "0.0"); }
std::string GameUtilities::ConvertToMPHRounded(float speed) {
    return ToLocalText(speed * milesPerKilometre, "0");
}
std::string GameUtilities::FormatCarSpeed(float speed, bool isTopSpeed, bool inMiles) {
    // Here isTopSpeed has no effect. In miles it does: 130 km/h is 81 mph as a top speed and 80.8
    // mph otherwise.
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
        // Zero units do not use up one of the two places: 1 day, 0 hours, 5 minutes and 9 seconds
        // gives 1d 5m. Less than a second leaves all counts zero and the text empty.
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
    // Lowering first drops the capitals of the input, so only separators can start a new word:
    // rivalRace becomes rivalrace.
    for (const char sign : Text::ToLower(input)) {
        const bool isLetter = sign >= 'a' && sign <= 'z';
        const bool isDigit = sign >= '0' && sign <= '9';
        if (isLetter || isDigit) name += isLetter && startsWord ? sign - 'a' + 'A' : sign;
        // A letter ends the start of a word, a separator begins one, and a digit leaves the state
        // as it was. So "race 2win" becomes race2Win, but "race2win" stays as it is.
        startsWord = !isLetter && (startsWord || !isDigit);
    }
    // The first word was given a capital like the others and loses it here. Input without letters
    // or digits leaves nothing to replace.
    if (!name.empty()) name.replace(0, 1, Text::ToLower(name.substr(0, 1)));
    return name;
}

std::string GameUtilities::GetRewardTypeName(RewardType rewardType) {
    return RewardKind::Of(rewardType).name;
}

std::string GameUtilities::GetShopQuantityString(RewardType rewardType, double quantity) {
    // The pattern is offered both the plain number and the money text, so each kind of reward can
    // use the one that suits it.
    return Text::FormatLocal(RewardKind::Of(rewardType).shopQuantity, quantity,
                             CurrencyFormatter::Format(quantity));
}

bool GameUtilities::IsChestProduct(RewardType rewardType) { return RewardKind::Of(rewardType).IsChest(); }

ItemTierType GameUtilities::GetChestTierType(RewardType rewardType) {
    const RewardKind& kind = RewardKind::Of(rewardType);
    // COMMON is also the answer for what is no chest; ask IsChestProduct first where that matters.
    return kind.IsChest() ? kind.tier : ItemTierType::COMMON;
}

bool GameUtilities::IsDriverItemType(RewardType rewardType) {
    return RewardKind::Of(rewardType).isDriverItem;
}

ItemTierType GameUtilities::GetItemTierType(RewardType rewardType) {
    const RewardKind& kind = RewardKind::Of(rewardType);
    return kind.isDriverItem ? kind.tier : ItemTierType::COMMON;
}

std::string GameUtilities::GetChestName(ChestType chestType, bool firstLetterUpperCase) {
    constexpr std::string_view names[] = {"Unknown", "Common", "Rare", "Epic", "Legendary", "Mythical"};
    // The value serves as the index, so the names must keep the order of the enum. The check comes
    // first, so that a value outside the range gives Unknown instead of reading past the table.
    const bool isKnown = chestType >= ChestType::COMMON && chestType <= ChestType::MYTHICAL;
    const std::string_view name = names[isKnown ? static_cast<int>(chestType) : 0];
    return firstLetterUpperCase ? std::string(name) : Text::ToLower(name);
}

std::optional<InventorySystem::ChestType> GameUtilities::GetDriverChest(RewardType reward) {
    return RewardKind::Of(reward).driverChest;
}

RewardType GameUtilities::GetDriverChestReward(InventorySystem::ChestType chest) {
    return RewardKind::Of(chest).type;
}

std::string_view GameUtilities::GetQuestGroupRewardType(QuestGroupRewardType rewardType) {
    constexpr std::string_view names[] = {"none",    "garageD",       "timeRace",     "garageC",
                                          "carSlot", "playerUpgrade", "chestUpgrade", "city",
                                          "toolbox", "rivalRace",     "garageB",      "garageA"};
    // A negative value becomes a huge one as size_t, so the single comparison below catches both
    // ends and falls back to none.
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
            // A type without a case of its own counts as cash, also one that is added later.
            return OfferType::Cash;
    }
}

EnvironmentType GameUtilities::GetWeekendEventEnvironmentType(EventTypes eventType) {
    // Events are searched only while the flag says they are loaded. No loaded event and no event
    // of this type both end in Default.
    const WeekendEvent* event =
        Managers::EventManager::WeekendEventLoaded ? WeekendEvent::Find(eventType) : nullptr;
    return event ? event->environment : EnvironmentType::Default;
}
