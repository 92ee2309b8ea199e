#include <algorithm>

#include "core/data/tables/rows/LevelData.h"
#include "core/hub/events/Currencies.h"
#include "core/interfaces/ICurrencyFlyActionHandler.h"
#include "garage/screens/TuningSection.h"
#include "hall/tuning/ArcadeTuningCostHolderSO.h"
#include "platform/data/Registry.h"
#include "platform/math/Rounding.h"
#include "platform/text/NumberFormat.h"

namespace EventManager = Managers::EventManager;

namespace UI::Tuning {

/// In the hall a step is paid with money, and gives wrenches for the driver.
class ArcadeTuningSection final : public TuningSection {
public:
    Ref<Label> wrenchText;
    Ref<ICurrencyFlyActionHandler> _actionHandler;
    FIELDS_AFTER(TuningSection, wrenchText, _actionHandler)

private:
    void OnEnabled() override {
        TuningSection::OnEnabled();
        Listen(EventManager::OnSoftCurrencyChanged, [this] { UpdateButtonActivity(); });
    }
    double GetCost(const LevelData& level, const TuningItem& item) override {
        const ArcadeTuningCostData cost = costs->GetCost(level.LevelID, item.ID);
        _reward = cost.IdleTuningReward;
        wrenchText->SetText("+" + ToText(_reward));
        _actionHandler->ChangeCurrencyAmount(std::clamp(ToInt(_reward), 1, 20));
        return cost.Cost;
    }
    double GetBalance() const override { return EventManager::GetSoftCurrency(); }
    void Pay(double cost) const override { EventManager::RemoveSoftCurrency(cost); }
    void OnBought() override { _actionHandler->HandleCurrencyFly(_reward, true); }

    Inject<ArcadeTuningCostHolderSO> costs{this};
    double _reward = 0;
};
REGISTER(ArcadeTuningSection)

}  // namespace UI::Tuning
