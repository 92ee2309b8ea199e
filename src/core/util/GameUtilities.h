#pragma once
#include <concepts>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

#include "platform/events/Event.h"
#include "platform/time/TimeSpan.h"

class Button;
class SceneObject;
enum class ChestType;
enum class EventTypes;
enum class OfferType;
enum class RewardType;
inline namespace Enums {
enum class EnvironmentType;
enum class TutorialType;
}  // namespace Enums
namespace InventorySystem {
enum class ChestType;
enum class ItemTierType;
}  // namespace InventorySystem
namespace QuestSystem {
enum class QuestGroupRewardType;
}
namespace RewardedSystem {
enum class OfferRewardedType;
}

namespace Utilities {

/// Small conversions and texts that screens and game parts share.
class GameUtilities {
public:
    static constexpr auto StopwatchMoneyRaceKey = "StopwatchMoneyRace";
    // Pages of the website, which the setting "website" names: { "address": "https://..." }
    static std::string PrivacyURL();
    static std::string TermsURL();

    /// Maps a value from one range to another. What lies outside becomes the nearest end.
    template <std::floating_point T>
    static T Normalize(T val, std::type_identity_t<T> minVal, std::type_identity_t<T> maxVal,
                       std::type_identity_t<T> nMin, std::type_identity_t<T> nMax) {
        if (val <= minVal) return nMin;
        if (val >= maxVal) return nMax;
        return nMin + (val - minVal) / (maxVal - minVal) * (nMax - nMin);
    }
    /// Brings an angle back within half a turn, by one turn at most.
    static float EulerAngleClamp(float angle);

    // Texts, with numbers as the player writes them.

    /// From km/h: "77.7", and "78" rounded.
    static std::string ConvertToMPH(float speed);
    static std::string ConvertToMPHRounded(float speed);
    /// What a car can do: "129.9 km/h". In miles, top speeds are whole: "81 mph".
    static std::string FormatCarSpeed(float speed, bool isTopSpeed, bool inMiles);
    /// "x2" or "x1.5".
    static std::string FormatMultiplier(float value);
    /// The two largest units: "1d 5m". Empty when no second is left.
    static std::string FormatTime(TimeSpan time);
    /// As a clock shows it: "01:15", "01:02:05", without whole days.
    static std::string FormatTimeLong(TimeSpan time);
    /// "rival race-win" becomes "rivalRaceWin".
    static std::string ToCamelCase(std::string_view input);

    // Rewards.

    static std::string GetRewardTypeName(RewardType rewardType);  // spare
    /// How the shop writes how much of it there is.
    static std::string GetShopQuantityString(RewardType rewardType, double quantity);
    /// Whether it is a chest, for the car or for the driver.
    static bool IsChestProduct(RewardType rewardType);
    static InventorySystem::ItemTierType GetChestTierType(RewardType rewardType);  // spare
    static bool IsDriverItemType(RewardType rewardType);                           // spare
    static InventorySystem::ItemTierType GetItemTierType(RewardType rewardType);

    // Other kinds.

    static std::string GetChestName(ChestType chestType, bool firstLetterUpperCase = true);
    /// Which chest of the driver a reward is; none for other rewards.
    static std::optional<InventorySystem::ChestType> GetDriverChest(RewardType reward);
    static RewardType GetDriverChestReward(InventorySystem::ChestType chest);
    /// The name by which analytics know it.
    static std::string_view GetQuestGroupRewardType(QuestSystem::QuestGroupRewardType rewardType);
    static OfferType GetOfferType(RewardedSystem::OfferRewardedType type);
    /// Where the weekend event takes place; the usual place while none is loaded.
    static EnvironmentType GetWeekendEventEnvironmentType(EventTypes eventType);

    /// Attaches a tutorial without a condition of its own to an object that a screen has just built. Call it
    /// with that object, the kind, the button to tap, what is lifted and highlighted, the step at which that
    /// happens, and a marker to show then, or none. The tutorials listen and do it.
    static Event<SceneObject&, TutorialType, Button*, SceneObject*, int, SceneObject*> AddTutorial;
};

}  // namespace Utilities
