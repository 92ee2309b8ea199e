#include "quests/track/ChallengeReward.h"

#include <algorithm>
#include <cmath>

#include "core/data/looks/UISpriteMappingSO.h"
#include "core/data/rewards/RewardKind.h"
#include "core/hub/InventoryEventManager.h"
#include "core/hub/events/Chests.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/IChestManager.h"
#include "core/interfaces/ICurrencyFlyActionHandler.h"
#include "core/interfaces/IFeatureDataProvider.h"
#include "core/util/CurrencyFormatter.h"
#include "core/vocabulary/Screens.h"
#include "core/vocabulary/Tutorials.h"
#include "platform/data/Registry.h"

namespace Hub = Managers::EventManager;

namespace SevenDayChallenge {

REGISTER(ChallengeReward)

namespace {
constexpr int mostChests = 100;  // of one reward: a mistake in a table must not fill the memory

RewardType Moved(RewardType type, RewardType from, RewardType to) {
    return static_cast<RewardType>(static_cast<int>(type) - static_cast<int>(from) + static_cast<int>(to));
}
bool IsBetween(RewardType type, RewardType first, RewardType last) { return type >= first && type <= last; }
}  // namespace

RewardType ChallengeReward::Kind() const {
    using enum RewardType;
    const RewardType type = _rewardConfig.rewardType;
    const bool isForCar = IsBetween(type, DriverChestCommon, DriverChestLegendary) &&
                          !featureData->IsFeatureUnlocked(FeatureType::DriverInside);
    return isForCar ? Moved(type, DriverChestCommon, ChestCommon) : type;
}

void ChallengeReward::Initialize(const RewardConfig& reward) {
    _rewardConfig = reward;
    icon->SetSprite(Scriptables::UISpriteMappingSO::Instance().GetSpriteByRewardType(Kind()));
    amountText->SetText(Utilities::CurrencyFormatter::Format(reward.rewardAmount));
}

void ChallengeReward::Give(const RewardSource& source, const std::function<void()>& onLanded) {
    using enum RewardType;
    const RewardType type = Kind();
    if (type == None) return;
    const double amount = _rewardConfig.rewardAmount;
    const int chests = static_cast<int>(std::ceil(std::clamp(amount, 0.0, static_cast<double>(mostChests))));
    if (IsBetween(type, ChestCommon, ChestLegendary)) {
        const auto tier = static_cast<ChestType>(static_cast<int>(type) - static_cast<int>(ChestCommon) +
                                                 static_cast<int>(ChestType::COMMON));
        std::vector<bool> manipulated;
        for (int i = 0; i < chests; i++)
            manipulated.push_back(Hub::GetCustomizationChestManipulationStatus(tier));
        chestManager->AddChests(std::vector(manipulated.size(), tier), source.chests, manipulated);
        chestReturnScreen->SetValue(source.screen);
        customizationChestOpenType->SetValue(CustomizationChestOpenType::SingleRewarded);
        Hub::ChangeScreen(ScreenType::Chest);
    } else if (const auto chest = RewardKind::GetDriverChest(type)) {
        for (int i = 0; i < chests; i++)
            InventorySystem::InventoryEventManager::AddChestToQueue(
                *chest, source.driverChests,
                Hub::GetDriverChestManipulationStatus(*chest, source.driverChests));
    } else {
        currencyFlyActionHandler->SetScreenType(source.screen);
        const bool isFlying = currencyFlyActionHandler->Pay(type, amount, 20, {.onComplete = onLanded});
        if (!isFlying && onLanded) onLanded();
    }
}

}  // namespace SevenDayChallenge
