#pragma once
#include "platform/time/TimeSpan.h"

namespace Interfaces {
class IGameSettingsProvider;
}

/// The income boost, which an investor, a button and offers give. They share one countdown.
namespace IncomeBoost {
constexpr const char* key = "IncomeBoost";

float Multiplier();
/// What an ad adds.
float Minutes(const Interfaces::IGameSettingsProvider& gameSettings);
TimeSpan Remaining();
/// Adds what an ad adds, and tells everybody.
void Extend(const Interfaces::IGameSettingsProvider& gameSettings);
}  // namespace IncomeBoost
