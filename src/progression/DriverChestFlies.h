#pragma once
#include <functional>

#include "platform/data/OrderedMap.h"
#include "platform/objects/Component.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

class ICurrencyFlyActionHandler;
namespace InventorySystem {
enum class ChestType;
}

namespace UI::Rewards {

/// How many chests of one tier the driver gets.
class ChestRewardView final : public Component {
public:
    InventorySystem::ChestType chestType{};
    Ref<Image> icon;
    Ref<Label> rewardCountText;
    FIELDS(chestType, icon, rewardCountText)

    /// Hides for none.
    void Show(int count);
};

/// Lets chests fly from their views, one tier after the other. New ones are given at once. `beforeEach` comes
/// before each tier.
void LetDriverChestsFly(
    const OrderedMap<InventorySystem::ChestType, int>& chests, bool areNew, ICurrencyFlyActionHandler& fly,
    const std::vector<Ref<ChestRewardView>>& views, const std::function<void()>& beforeEach = [] {});

}  // namespace UI::Rewards
