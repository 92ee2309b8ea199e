/*
 * Turns counts of driver chests into flights of the currency handler, one per tier, each starting
 * from the view that shows the tier. The rewards screen calls the shared function with new chests;
 * the display component here calls it for chests won in a race, once its flag is set.
 */
#include "progression/DriverChestFlies.h"

#include <algorithm>

#include "core/data/rewards/RewardKind.h"
#include "core/hub/events/Races.h"
#include "core/interfaces/ICurrencyFlyActionHandler.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Chests.h"
#include "core/vocabulary/Rewards.h"
#include "platform/data/Registry.h"
#include "platform/injection/Inject.h"
#include "platform/text/NumberFormat.h"

using DriverChest = InventorySystem::ChestType;
namespace Hub = Managers::EventManager;

namespace UI::Rewards {

REGISTER(ChestRewardView)

void ChestRewardView::Show(int count) {
    Object().SetActive(count > 0);
    rewardCountText->SetText(ToText(count));
}

void LetDriverChestsFly(const OrderedMap<DriverChest, int>& chests, bool areNew,
                        ICurrencyFlyActionHandler& fly, const std::vector<Ref<ChestRewardView>>& views,
                        const std::function<void()>& beforeEach) {
    // Grows by 0.33 per tier, so three tiers start at 0.1, 0.43 and 0.76 seconds.
    float delay = 0.1f;  // sec
    for (const auto& [chest, count] : chests) {
        const auto view = std::ranges::find_if(
            views, [chest = chest](const Ref<ChestRewardView>& each) { return each->chestType == chest; });
        beforeEach();
        fly.SetCurrencyType(RewardKind::Of(chest).type);
        // A tier without a view sets no source, but its amount is still changed and queued.
        if (view != views.end()) fly.SetSource(&(*view)->icon->Rect());
        fly.ChangeCurrencyAmount(count);
        fly.QueueCurrencyFly(count, areNew, {.delay = delay});
        delay += 0.33f;
    }
}

/// Shows the chests that a race gave the driver, once the road is back.
class DriverChestRewardDisplay final : public Component {
public:
    Ref<ICurrencyFlyActionHandler> flyHandler;
    std::vector<Ref<ChestRewardView>> views;
    FIELDS(flyHandler, views)

private:
    void OnEnabled() override {
        if (!raceDriverRewardsActive->Value()) return;
        LetDriverChestsFly(Hub::RaceDriverChestRewards, false, *flyHandler, views);
        // Emptied only after the flights are queued, because the map is passed by reference.
        // Together with the flag below, this keeps the next enabling from repeating them.
        Hub::RaceDriverChestRewards.Clear();
        raceDriverRewardsActive->SetValue(false);
    }
    Inject<GenericParameter<bool>> raceDriverRewardsActive{this, "RaceDriverRewardsActive"};
};
REGISTER(DriverChestRewardDisplay)

}  // namespace UI::Rewards
