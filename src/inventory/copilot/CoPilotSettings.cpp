/*
 * Loads the co-pilot settings once for the whole game, checks them as they are read, and draws a
 * strength multiplier at random by weight.
 */
#include "inventory/copilot/CoPilotSettings.h"

#include <algorithm>

#include "core/data/tables/ContentCheck.h"
#include "platform/assets/Assets.h"
#include "platform/data/Registry.h"
#include "platform/random/Random.h"

namespace InventorySystem {

REGISTER(CoPilotSettings)

const CoPilotSettings& CoPilotSettings::Instance() {
    static const AssetRef asset(Assets::Load<CoPilotSettings>("inventory/CoPilots"));
    return *asset;
}

void CoPilotSettings::Read(const Json& content, DataReader& reader) {
    Asset::Read(content, reader);
    const ContentCheck check(content, reader);
    check.Complete("TierValues", TierValues);
    for (const auto& [tier, value] : TierValues) check.That(value > 0, "TierValues", "must be more than 0");
    // One weight above 0 is enough; entries at 0 may stand beside it.
    const bool hasWeight = std::ranges::any_of(
        StrengthMultipliers, [](const StrengthMultiplier& each) { return each.Percentage > 0; });
    check.That(hasWeight, "StrengthMultipliers", "none has a percentage, so no co-pilot can come");
}

const CoPilotSettings::StrengthMultiplier* CoPilotSettings::GetRandomMultiplier(Random& random) const {
    float sum = 0;
    for (const StrengthMultiplier& each : StrengthMultipliers) sum += each.Percentage;
    if (sum <= 0) return nullptr;
    // With weights 20, 30 and 50, a roll of 60 passes the first (40 left) and the second (10 left)
    // and stops at the third.
    float left = random.Range(0.f, sum);
    for (const StrengthMultiplier& each : StrengthMultipliers) {
        if (left <= each.Percentage) return &each;
        left -= each.Percentage;
    }
    // Reached only when rounding leaves a rest; the sum above 0 proves the list is not empty.
    return &StrengthMultipliers.back();
}

}  // namespace InventorySystem
