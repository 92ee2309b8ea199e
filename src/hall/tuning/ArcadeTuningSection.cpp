/*
 * Adapts the common tuning section to the hall by overriding where its price, balance and payment
 * come from. Price and reward come from the same row of the hall's cost table, found by level and
 * step.
 */
#include <algorithm>

#include "core/data/tables/rows/LevelData.h"
#include "core/hub/events/Currencies.h"
#include "core/interfaces/ICurrencyFlyActionHandler.h"
#include "garage/screens/TuningSection.h"
#include "hall/tuning/ArcadeTuningCostHolderSO.h"
#include "platform/data/Registry.h"
#include "platform/math/Rounding.h"
#include "platform/text/NumberFormat.h"

namespace Hub = Managers::EventManager;

namespace UI::Tuning {

/// In the hall a step is paid with money, and one sees the wrenches that it gives the driver.
class ArcadeTuningSection final : public TuningSection {
public:
    Ref<Label> wrenchText;
    Ref<ICurrencyFlyActionHandler> _actionHandler;
    FIELDS_AFTER(TuningSection, wrenchText, _actionHandler)

    void Initialize(TuningItem* item, const TuningItem* connectedTuningItem,
                    const LevelData& level) override {
        TuningSection::Initialize(item, connectedTuningItem, level);
        // Kept in a field because OnBought is given neither the level nor the item.
        _reward = costs->GetCost(level.LevelID, item->ID).IdleTuningReward;
        wrenchText->SetText("+" + ToText(_reward));
        // The number of icons is bounded, not the reward: 350 wrenches fly as 20 icons, and a
        // reward of 0 still sends 1.
        _actionHandler->ChangeCurrencyAmount(std::clamp(ToInt(_reward), 1, 20));
    }

private:
    void OnEnabled() override {
        TuningSection::OnEnabled();
        Listen(Hub::OnSoftCurrencyChanged, [this] { UpdateButtonActivity(); });
    }
    double GetCost(const LevelData& level, const TuningItem& item) const override {
        return costs->GetCost(level.LevelID, item.ID).Cost;
    }
    double GetBalance() const override { return Hub::GetSoftCurrency(); }
    void Pay(double cost) const override { Hub::RemoveSoftCurrency(cost); }
    // Shows the wrenches flying. TuningWrenches adds them to the driver's count when ApplyTuning
    // is raised, reading the same IdleTuningReward.
    void OnBought() override { _actionHandler->HandleCurrencyFly(_reward, false); }

    Inject<ArcadeTuningCostHolderSO> costs{this};
    double _reward = 0;
};
REGISTER(ArcadeTuningSection)

}  // namespace UI::Tuning
