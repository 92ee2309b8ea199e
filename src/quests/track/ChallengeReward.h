#pragma once
#include <functional>

#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Chests.h"
#include "platform/objects/Component.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "quests/track/PinPoint.h"

class ICurrencyFlyActionHandler;
inline namespace Enums {
enum class CustomizationChestOpenType;
enum class ScreenType;
}  // namespace Enums
namespace ChestSystem {
class IChestManager;
}
namespace InventorySystem {
enum class ChestDropType;
}
namespace Interfaces {
class IFeatureDataProvider;
}

namespace SevenDayChallenge {

/// Where a reward comes from: it decides what becomes of chests, and which screen shows again after them.
struct RewardSource {
    ScreenType screen;
    ChestDropType chests;
    InventorySystem::ChestDropType driverChests;
};

/// One reward of a challenge, with its picture. It pays and lets icons fly to their counter.
class ChallengeReward final : public Component {
public:
    Ref<Image> icon;
    Ref<Label> amountText;
    Ref<ICurrencyFlyActionHandler> currencyFlyActionHandler;
    bool fakeReward = false;  // only tells what there will be
    FIELDS(icon, amountText, currencyFlyActionHandler, fakeReward)

    void Initialize(const RewardConfig& reward);
    /// Calls back when its icons have landed, where any fly.
    void Give(const RewardSource& source, const std::function<void()>& onLanded = {});

private:
    /// Chests for the driver are for the car as long as nobody keeps them.
    RewardType Kind() const;

    Inject<Interfaces::IFeatureDataProvider> featureData{this};
    Inject<ChestSystem::IChestManager> chestManager{this};
    Inject<GenericParameter<ScreenType>> chestReturnScreen{this, "ChestReturnScreen"};
    Inject<GenericParameter<CustomizationChestOpenType>> customizationChestOpenType{
        this, "CustomizationChestOpenType"};
    RewardConfig _rewardConfig;
};

}  // namespace SevenDayChallenge
