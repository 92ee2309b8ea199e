/*
 * Works out how strong and how long the income boost is, and keeps its one countdown as a
 * stopwatch under the shared key.
 */
#include "offers/cycle/IncomeBoost.h"

#include "core/hub/SoundManager.h"
#include "core/hub/events/Cards.h"
#include "core/hub/events/Offers.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/vocabulary/Cards.h"
#include "core/vocabulary/Presentation.h"
#include "offers/cycle/TimedEffects.h"

namespace Hub = Managers::EventManager;

float IncomeBoost::Multiplier() { return Hub::GetCardEffectValue.Or(2, CardUpgradeType::AdBoostMultiplier); }

float IncomeBoost::Minutes(const Interfaces::IGameSettingsProvider& gameSettings) {
    // The card counts in seconds, the setting in minutes: 2 minutes and 30 seconds give 2.5.
    const float cardSeconds = Hub::GetCardEffectValue(CardUpgradeType::AdBoostDuration);
    return gameSettings.GetIncomeBoostData().first + cardSeconds / 60;
}

TimeSpan IncomeBoost::Remaining() { return TimedEffects::Remaining(key); }

void IncomeBoost::Extend(const Interfaces::IGameSettingsProvider& gameSettings) {
    // The new stopwatch takes the place of the old, so the time left is added first: 3 minutes
    // left and 5 more make 8.
    StopwatchLib::Stopwatch::Create(key, Remaining() + TimeSpan::FromMinutes(Minutes(gameSettings)));
    Managers::SoundManager::PlaySound(SoundType::Success);
    Hub::IncomeBoostStatusChanged();
}
