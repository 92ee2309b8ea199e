/*
 * While enabled, it waits for triggered attributes and acts on two of them, BulkGold and
 * BulkMoney. The response tells only which of them it was; the value comes from the attribute
 * data. Gold flies in that amount, while money is first scaled to the level and also shown as
 * rising text.
 */
#include "core/hub/AttributesTriggerManager.h"
#include "core/hub/events/Currencies.h"
#include "core/interfaces/ICurrencyFlyActionHandler.h"
#include "core/interfaces/ILevelMoneySettingsProvider.h"
#include "core/interfaces/IMetaAttributesValueDataProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/util/CurrencyFormatter.h"
#include "platform/data/Registry.h"
#include "platform/objects/Component.h"

namespace InventorySystem {

/// Pays the gold and the money that the driver's things find on the road, and lets them fly to their
/// counters.
class BulkCurrencyVFX final : public Component {
public:
    Ref<ICurrencyFlyActionHandler> goldFx, bulkMoneyFx;
    Ref<SceneObject> bulkMoneyTextStart, bulkMoneyTextEnd;  // where the amount rises
    FIELDS(goldFx, bulkMoneyFx, bulkMoneyTextStart, bulkMoneyTextEnd)

private:
    void OnEnabled() override {
        Listen(AttributesTriggerManager::OnAttributeTriggered, &BulkCurrencyVFX::Pay);
    }

    void Pay(const StaticAttributeTriggerResponse& response) {
        const StaticAttributeType type = response.AttributeType;
        if (type != StaticAttributeType::BulkGold && type != StaticAttributeType::BulkMoney) return;
        // A race stops the money only; gold found during a race is still paid below.
        if (type == StaticAttributeType::BulkMoney && raceActive->Value()) return;  // races pay by themselves
        const double value = metaAttributesValueData->GetAttributeValue(type);
        if (type == StaticAttributeType::BulkGold) {
            goldFx->QueueCurrencyFly(value, true);
            return;
        }
        // The value is a factor here, not a sum: with 200 from the level and a value of 1.5, 300
        // fly. The text is made from the same amount, so that both agree.
        const double amount = levelMoneySettings->GetDividedShopLevelMoney() * value;
        bulkMoneyFx->QueueCurrencyFly(amount, true);
        Managers::EventManager::ShowIncomeCurrencyGain(Utilities::CurrencyFormatter::Format(amount),
                                                       bulkMoneyTextStart, bulkMoneyTextEnd, true, true);
    }

    Inject<Interfaces::ILevelMoneySettingsProvider> levelMoneySettings{this};
    Inject<Interfaces::IMetaAttributesValueDataProvider> metaAttributesValueData{this};
    Inject<GenericParameter<bool>> raceActive{this, "RaceActive"};
};
REGISTER(BulkCurrencyVFX)

}  // namespace InventorySystem
