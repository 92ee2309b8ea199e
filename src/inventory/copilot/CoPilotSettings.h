#pragma once
#include <string>
#include <vector>

#include "core/vocabulary/Items.h"
#include "platform/assets/Asset.h"
#include "platform/data/OrderedMap.h"
#include "platform/ui/Sprite.h"

class Random;

namespace InventorySystem {

/// How strong co-pilots are, measured by what the driver wears.
class CoPilotSettings : public Asset {
public:
    struct StrengthMultiplier {
        float Multiplier = 1;
        float Percentage = 0;  // its weight among the others
        FIELDS(Multiplier, Percentage)
    };
    OrderedMap<ItemTierType, int> TierValues;  // what one thing of the tier is worth
    std::vector<StrengthMultiplier> StrengthMultipliers;
    OrderedMap<std::string, Sprite> Faces;  // by name
    FIELDS(TierValues, StrengthMultipliers, Faces)

    static const CoPilotSettings& Instance();

    int GetTierValue(ItemTierType tier) const { return TierValues.Get(tier); }
    /// None when no multiplier has a weight.
    const StrengthMultiplier* GetRandomMultiplier(Random& random) const;

private:
    void Read(const Json& content, DataReader& reader) override;
};

}  // namespace InventorySystem
