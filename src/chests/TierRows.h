#pragma once
#include <functional>
#include <string>
#include <vector>

#include "platform/objects/Ref.h"

class Label;
inline namespace Enums {
enum class CustomizationTierType;
}

namespace ChestSystem {

struct ChestBase;

/// The labels of a list of tiers, from `Common` on. Each stands on the row of its tier.
using TierLabels = std::vector<Ref<Label>>;
/// Shows the rows of what the chest can hold, with what `text` says of the tier.
void ShowTierRows(const TierLabels& labels, const ChestBase& chest,
                  const std::function<std::string(CustomizationTierType)>& text);

}  // namespace ChestSystem
