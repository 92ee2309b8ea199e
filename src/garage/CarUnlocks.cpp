/*
 * Raises the count of unlocked cars, reports it to analytics and saves it; opening the customers'
 * garage does the same between unlocking that garage and promising its rewards.
 */
#include "garage/CarUnlocks.h"

#include <fmt/format.h>

#include "core/hub/PipwhistleAPI.h"
#include "core/hub/events/Garages.h"
#include "core/interfaces/ICustomerGarageDataProvider.h"
#include "core/interfaces/ILevelRewardsProvider.h"
#include "core/save/SaveSystem.h"
#include "core/vocabulary/AttributionTokens.h"

void CountCarUnlock(GenericParameter<int>& carUnlockCount) {
    carUnlockCount.Add(1);
    PipwhistleAPI::TrackEvent("carUnl");
    // The new count picks the token: going from 4 to 5 looks up car5_unlocked. A count without a
    // token sends no measurement event.
    const std::string_view token =
        AttributionTokens::TryGetToken(fmt::format("car{}_unlocked", carUnlockCount.Value()));
    if (!token.empty()) PipwhistleAPI::TrackMeasurementEvent(token);
    Managers::SaveSystem::SaveCommonParameterAssets();
}

void OpenCustomerGarage(Interfaces::ICustomerGarageDataProvider& customerGarageData,
                        Interfaces::ILevelRewardsProvider& levelRewards,
                        GenericParameter<int>& carUnlockCount) {
    customerGarageData.JoinCustomerGarage();
    customerGarageData.UnlockCustomerGarage();
    CountCarUnlock(carUnlockCount);
    Managers::EventManager::CustomerGarageOpenedForUnlock = Managers::EventManager::GiveLevelRewards = true;
    levelRewards.PromiseRewards();
}
