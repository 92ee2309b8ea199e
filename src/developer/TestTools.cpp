#include <DeveloperBuild.h>

#include "core/data/rewards/RewardKind.h"
#include "core/hub/DebugAction.h"
#include "core/interfaces/ICurrencyFlyActionHandler.h"
#include "core/vocabulary/Chests.h"
#include "platform/data/OrderedMap.h"
#include "platform/data/Registry.h"
#include "platform/text/Format.h"
#include "platform/time/Clock.h"
#include "platform/ui/Label.h"

// Small things that developers look at in the running game. The debug console shows them.

/// The time that frames take, smoothed.
class FPSDisplay final : public Component {
private:
    void OnCreated() override {
        if (DEVELOPER_BUILD)
            Listen(DebugAction("Show Frame Rate", ""),
                   [this] { Object().SetActive(!Object().IsActiveSelf()); });
        Object().SetActive(false);
    }
    void OnFrame() override {
        _smoothed += (Clock::Delta() - _smoothed) * 0.1f;
        if (_smoothed > 0)
            Need<Label>().SetText(Text::Format("{0:0.0} ms ({1:0.} fps)", _smoothed * 1000, 1 / _smoothed));
    }
    float _smoothed = 0;
};
REGISTER(FPSDisplay)

/// Lets chests for the driver fly to their counter, one kind after the other.
class TestDriverChestFlyer final : public Component {
public:
    OrderedMap<InventorySystem::ChestType, int> chests;  // how many of each
    Ref<ICurrencyFlyActionHandler> flyHandler;
    FIELDS(chests, flyHandler)

private:
    void OnEnabled() override {
        if (DEVELOPER_BUILD)
            Listen(DebugAction("Fly Driver Chests", "DRIVER"), &TestDriverChestFlyer::GiveChest);
    }
    void GiveChest() {
        float delay = 0.1f;  // seconds
        for (const auto& [chest, amount] : chests) {
            flyHandler->SetCurrencyType(RewardKind::Of(chest).type);
            flyHandler->QueueCurrencyFly(amount, true, {.delay = delay});
            delay += 0.33f;
        }
    }
};
REGISTER(TestDriverChestFlyer)
