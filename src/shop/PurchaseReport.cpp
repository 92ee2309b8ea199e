/*
 * Records a payment in shared parameters, saves them and then sends one analytics event. The event
 * is sent with its name alone, so the parameters have to be filled before it.
 */
#include "core/data/rewards/Purchasable.h"
#include "core/hub/PipwhistleAPI.h"
#include "core/parameters/GenericParameter.h"
#include "core/save/SaveSystem.h"
#include "platform/data/Registry.h"
#include "platform/objects/Component.h"

namespace Shop {

/// Tells analytics of each payment when it is given, also of one that came late.
class PurchaseReport final : public Component {
private:
    void OnEnabled() override { Listen(PipwhistleAPI::OnPurchaseRevenuePaidGlobal, &PurchaseReport::Report); }

    void Report(const Purchasable& product) {
        const std::string category = product.ProductCategory();
        iapProductName->SetValue(product.PurchaseServiceID);
        // These describe the latest payment and are overwritten by the next, while the revenue
        // adds up: payments of 5 and 3 leave a price of 3 and a total of 8.
        iapCurrency->SetValue(product.CurrencyCode());
        iapPrice->SetValue(product.StorePrice());
        iapPlacement->SetValue("shop");
        // A category other than these two is reported as the word "null", not left out.
        iapProductCategory->SetValue(category == "non-sub" ? "nonSub" : category == "sub" ? "sub" : "null");
        cumulativeIapRevenue->Add(product.StorePrice());
        Managers::SaveSystem::SaveCommonParameterAssets();
        PipwhistleAPI::TrackEvent("iapComp");
    }

    Inject<GenericParameter<std::string>> iapProductName{this, "iapProductName"};
    Inject<GenericParameter<std::string>> iapCurrency{this, "iapCurrency"};
    Inject<GenericParameter<float>> iapPrice{this, "iapPrice"};
    Inject<GenericParameter<std::string>> iapPlacement{this, "iapPlacement"};
    Inject<GenericParameter<std::string>> iapProductCategory{this, "iapProductCategory"};
    Inject<GenericParameter<double>> cumulativeIapRevenue{this, "cumulativeIapRevenue"};
};
REGISTER(PurchaseReport)

}  // namespace Shop
