#include "core/data/rewards/IAPRewardMap.h"
#include "core/interfaces/IAutopilotUpgradeManager.h"
#include "core/interfaces/ICurrencyFlyActionHandler.h"
#include "core/interfaces/IRewardProvider.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Registry.h"
#include "platform/injection/Installer.h"
#include "platform/objects/Component.h"
#include "platform/ui/RectTransform.h"

/// Pays, and lets nothing fly. Content can use it as it will be.
class CurrencyFlyActionHandler : public Component, public ICurrencyFlyActionHandler {
public:
    RewardType currencyType = RewardType::None;
    ScreenType screenType = ScreenType::None;
    Ref<RectTransform> source;
    int currencyAmount = 10;
    FIELDS(currencyType, screenType, source, currencyAmount)

    void SetCurrencyType(RewardType type) override { currencyType = type; }
    bool IsEqual(RewardType type) const override { return currencyType == type; }
    void SetScreenType(ScreenType screen) override { screenType = screen; }
    void SetSource(RectTransform* from) override { source = from; }
    void ChangeCurrencyAmount(int icons) override { currencyAmount = icons; }

    void HandleCurrencyFly(double amount, bool addCurrency, const CurrencyFlyOptions&) override {
        if (!addCurrency) return;
        rewards->PurchaseComplete(
            {.rewardType = currencyType, .quantity = static_cast<float>(amount), .overrideAmount = true});
    }
    void QueueCurrencyFly(double amount, bool addCurrency, const CurrencyFlyOptions& options) override {
        HandleCurrencyFly(amount, addCurrency, options);
    }

private:
    Inject<IAP::IRewardProvider> rewards{this};
};
REGISTER(CurrencyFlyActionHandler)

namespace {

struct Beginner : IAutopilotUpgradeManager {
    float GetCurrentIncomeBonus() const override { return 0; }
};

}  // namespace

INSTALLER(EconomyStandIns) { container.Bind<IAutopilotUpgradeManager>().New<Beginner>().StandIn(); }
