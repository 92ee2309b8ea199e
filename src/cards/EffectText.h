#pragma once
#include <string>

enum class CardUpgradeType;

namespace CardUpgradeSystem {
/// What a card does on a level, as players read it: "x1.50", "25%".
std::string EffectText(CardUpgradeType type, float multiplier);
}  // namespace CardUpgradeSystem
