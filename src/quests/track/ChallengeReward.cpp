/*
 * Shows one reward and pays it out by one of three ways: car chests go to the chest manager and
 * open the chest screen, driver chests join a queue, and the rest is paid through the currency
 * handler. Initialize must come before Give, which pays from the config stored there. Both ask
 * Kind for the type, so the picture and the payment follow the same swap of driver chests for car
 * chests.
 */
#include "quests/track/ChallengeReward.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "core/data/looks/UISpriteMappingSO.h"
#include "core/data/rewards/RewardKind.h"
#include "core/hub/InventoryEventManager.h"
#include "core/hub/events/Chests.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/IChestManager.h"
#include "core/interfaces/ICurrencyFlyActionHandler.h"
#include "core/interfaces/IFeatureDataProvider.h"
#include "core/vocabulary/Screens.h"
#include "core/vocabulary/Tutorials.h"
#include "platform/data/Registry.h"
#include "platform/text/NumberFormat.h"

namespace Hub = Managers::EventManager;

namespace SevenDayChallenge {

REGISTER(ChallengeReward)

namespace {
constexpr int mostChests = 100;  // of one reward: a mistake in a table must not fill the memory

/// What it is as long as the driver has no things.
constexpr std::pair<RewardType, RewardType> forTheCar[] = {
    {RewardType::DriverChestCommon, RewardType::ChestCommon},
    {RewardType::DriverChestRare, RewardType::ChestRare},
    {RewardType::DriverChestEpic, RewardType::ChestEpic},
    {RewardType::DriverChestLegendary, RewardType::ChestLegendary}};
}  // namespace

RewardType ChallengeReward::Kind() const {
    const RewardType type = _rewardConfig.rewardType;
    if (featureData->IsFeatureUnlocked(FeatureType::DriverInside)) return type;
    // Types outside the table pass unchanged, so only the four driver chests are ever swapped.
    const auto found = std::ranges::find(forTheCar, type, &std::pair<RewardType, RewardType>::first);
    return found == std::end(forTheCar) ? type : found->second;
}

void ChallengeReward::Initialize(const RewardConfig& reward) {
    _rewardConfig = reward;
    icon->SetSprite(Scriptables::UISpriteMappingSO::Instance().GetSpriteByRewardType(Kind()));
    amountText->SetText((fakeReward ? "x" : "") + ToText(reward.rewardAmount));
}

void ChallengeReward::Give(const RewardSource& source, const std::function<void()>& onLanded) {
    const RewardType type = Kind();
    if (type == RewardType::None) return;
    const double amount = _rewardConfig.rewardAmount;
    // Clamping comes before the cast so that the number fits an int, and a part of a chest counts
    // as a whole one: 2.5 gives 3, 250 gives 100, and -1 gives 0.
    const int chests = static_cast<int>(std::ceil(std::clamp(amount, 0.0, static_cast<double>(mostChests))));
    const std::optional<ChestType> carChest = RewardKind::Of(type).carChest;
    // A mythical chest skips this branch and, unless it has a driver chest too, is paid like a
    // currency.
    if (carChest && carChest != ChestType::MYTHICAL) {  // which flies
        std::vector<bool> manipulated;
        // Asks anew for each chest, so the flags match the chests one to one; the list of chests
        // below takes its length from them.
        for (int i = 0; i < chests; i++)
            manipulated.push_back(Hub::GetCustomizationChestManipulationStatus(*carChest));
        chestManager->AddChests(std::vector(manipulated.size(), *carChest), source.chests, manipulated);
        // The return screen and the way of opening are set before the change of screen, so they
        // are in place when the chest screen comes up.
        chestReturnScreen->SetValue(source.screen);
        customizationChestOpenType->SetValue(CustomizationChestOpenType::SingleRewarded);
        Hub::ChangeScreen(ScreenType::Chest);
    } else if (const auto chest = RewardKind::Of(type).driverChest) {
        for (int i = 0; i < chests; i++)
            InventorySystem::InventoryEventManager::AddChestToQueue(
                *chest, source.driverChests,
                Hub::GetDriverChestManipulationStatus(*chest, source.driverChests));
    } else {
        currencyFlyActionHandler->SetScreenType(source.screen);
        const bool isFlying = currencyFlyActionHandler->Pay(type, amount, 20, {.onComplete = onLanded});
        // Without flying icons nothing would call back later, so the caller is told at once. The
        // chest branches don't call back at all.
        if (!isFlying && onLanded) onLanded();
    }
}

}  // namespace SevenDayChallenge
