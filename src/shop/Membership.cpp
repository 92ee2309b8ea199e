/*
 * Sells the membership, shows what it gives, and hands out a gift once a day. One save entry
 * carries it all: that it exists makes the player a member, and its content tells when the last
 * gift was claimed. The shop item leads to the offer panel, which starts the purchase; both redraw
 * when offers arrive or a purchase completes. The controller waits until a gift is due and opens
 * the daily panel, whose claim writes the date and then lets each reward visualizer give what it
 * shows.
 */
#include "core/data/rewards/IAPRewardMap.h"
#include "core/data/rewards/PremiumSerializedData.h"
#include "core/data/rewards/RewardKind.h"
#include "core/hub/FreeMoment.h"
#include "core/hub/PipwhistleAPI.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Purchases.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/IFeatureDataProvider.h"
#include "core/interfaces/ILevelMoneySettingsProvider.h"
#include "core/interfaces/IPurchasableProvider.h"
#include "core/interfaces/IRewardProvider.h"
#include "core/save/SaveSystem.h"
#include "core/screens/IInitializable.h"
#include "core/screens/UIScreen.h"
#include "core/time/Orrick.h"
#include "core/vocabulary/Screens.h"
#include "core/vocabulary/Tutorials.h"
#include "platform/data/Registry.h"
#include "platform/device/Host.h"
#include "platform/storage/Settings.h"
#include "platform/tasks/Waits.h"
#include "platform/text/Format.h"
#include "platform/text/NumberFormat.h"
#include "shop/ShopItems.h"

namespace Hub = Managers::EventManager;
using Managers::SaveSystem;
using OrrickSDK::Orrick;

namespace Shop {

namespace {
constexpr const char* premiumKey = "premium";
// The content of the entry doesn't matter here. Whoever removes it ends the membership and loses
// the date of the last claim with it.
bool IsMember() { return SaveSystem::Has(premiumKey); }

/// The setting "website" names it: { "address": "https://..." }
struct WebsiteSettings {
    std::string address;
    FIELDS(address)
};
std::string WebPage(std::string_view path) {
    return Settings::Get<WebsiteSettings>("website").address.append("/").append(path);
}
std::string PrivacyURL() { return WebPage("privacy-policy"); }
std::string TermsURL() { return WebPage("terms"); }
}  // namespace

/// One of the things that members get each day. Chests for the driver come once he has things to wear.
class IAPRewardVisualizer final : public Component {
public:
    Ref<Label> quantityText;
    Ref<Image> rewardImage;
    AssetRef<IAP::IAPReward> iapReward;
    Ref<ICurrencyFlyActionHandler> currencyFlyActionHandler;
    bool isPremiumPlus = true;  // money is what the larger membership gives, not what the shop sells
    FIELDS(quantityText, rewardImage, iapReward, currencyFlyActionHandler, isPremiumPlus)

    void UpdateVisual() { Show("x" + AmountText()); }
    /// With its name.
    void UpdateShopScreenVisual() {
        const RewardKind& kind = RewardKind::Of(iapReward->GetRewardType());
        Show("Daily " + std::string(kind.IsChest() ? "x" : "") + AmountText() + " " + kind.name);
    }
    // Uses the same IsGiven and Amount as the display, so the player gets what he was shown, and a
    // hidden reward gives nothing.
    void Give() {
        if (!IsGiven()) return;
        // A copy, so that the changed quantity doesn't end up in the reward asset. It needs at
        // least one entry in rewards, and further entries are not given.
        IAP::IAPRewardMap reward = iapReward->rewards.front();
        reward.quantity = static_cast<float>(Amount());
        reward.overrideAmount = true;
        rewards->PurchaseComplete(reward);
        // The animation is optional; the reward has been handed over by then.
        if (currencyFlyActionHandler) currencyFlyActionHandler->Show(reward.rewardType, reward.quantity);
    }

private:
    void Show(const std::string& amount) {
        Object().SetActive(IsGiven());
        if (quantityText) quantityText->SetText(amount);
        if (rewardImage) rewardImage->SetSprite(iapReward->GetItemSprite());
    }
    // Holds back just the driver's chests, until the driver feature is unlocked. Asked anew at
    // each use, so a chest can appear after an unlock without other changes.
    bool IsGiven() const {
        return !RewardKind::Of(iapReward->GetRewardType()).driverChest ||
               featureData->IsFeatureUnlocked(FeatureType::DriverButton);
    }
    double Amount() const {
        // Money depends on the level settings, so the quantity in the asset counts for the other
        // kinds only.
        if (!iapReward->IsMoneyProduct()) return iapReward->GetQuantity();
        return isPremiumPlus ? levelMoneySettings->GetPremiumPlusDailyMoneyReward()
                             : levelMoneySettings->GetShopLevelMoney();
    }
    std::string AmountText() const {
        const RewardType type = iapReward->GetRewardType();
        return RewardKind::IsChestProduct(type) ? ToLocalText(Amount())
                                                : RewardKind::GetShopQuantityString(type, Amount());
    }
    Inject<Interfaces::ILevelMoneySettingsProvider> levelMoneySettings{this};
    Inject<IAP::IRewardProvider> rewards{this};
    Inject<Interfaces::IFeatureDataProvider> featureData{this};
};
REGISTER(IAPRewardVisualizer)

/// Offers a membership, with what it gives each day.
class SubscriptionInfoPanel final : public Component, public Interfaces::IInitializable {
public:
    Ref<Button> privacyButton, termsButton, buyButton, closeButton;
    Ref<Label> itemPriceLabel;
    MerePurchaseType iapPurchaseType = MerePurchaseType::PremiumPlusMembership;
    std::string priceFormat = "{0}/mo";
    std::vector<Ref<IAPRewardVisualizer>> premiumDailyRewardVisualizerList;
    // A screen may have these, too.
    Ref<Label> originalPriceLabel;  // before the discount
    Ref<Label> descriptionLabel;
    std::string descriptionText;  // with the price as {0}
    Ref<Label> fuelDescriptionText;
    FIELDS(privacyButton, termsButton, buyButton, closeButton, itemPriceLabel, iapPurchaseType, priceFormat,
           premiumDailyRewardVisualizerList, originalPriceLabel, descriptionLabel, descriptionText,
           fuelDescriptionText)

    void Initialize() override {
        // Runs again after offers are fetched and after a purchase, so each label and button is
        // set for both outcomes and nothing remains from an earlier call.
        const IAP::IAPPurchasable& product = products->GetPurchasableByType(iapPurchaseType);
        const bool isOffered = product.OfferFetchedSuccessfully();
        const std::string price = product.StorePriceStringWithCurrency();
        // With the format "{0}/mo" a price of "5 EUR" reads "5 EUR/mo". Without a fetched offer
        // there is no price to show, and the button below is off.
        itemPriceLabel->SetText(isOffered ? Text::Format(priceFormat, price) : "--");
        const auto show = [](Label* label, const std::string& words) {
            if (label) label->SetText(words);
        };
        show(originalPriceLabel, isOffered ? Text::Format(priceFormat, product.GetFakePrice()) : "");
        show(descriptionLabel, isOffered ? Text::Format(descriptionText, price) : "");
        show(fuelDescriptionText, "Fuel");
        // Off for members too, so the membership can't be bought a second time from here; the
        // completed purchase calls this again and turns it off.
        buyButton->SetInteractable(isOffered && !IsMember());
        // Both pages share one address, so testing one of them is enough to show or hide both
        // links.
        const bool hasWebsite = PrivacyURL().starts_with("http");
        for (const Ref<Button>& link : {privacyButton, termsButton}) link->Object().SetActive(hasWebsite);
        for (const auto& reward : premiumDailyRewardVisualizerList) reward->UpdateShopScreenVisual();
    }

private:
    void OnEnabled() override {
        Listen(privacyButton->onClick, [] { Host::OpenLink(PrivacyURL()); });
        Listen(termsButton->onClick, [] { Host::OpenLink(TermsURL()); });
        Listen(closeButton->onClick, &SubscriptionInfoPanel::Close);
        Listen(buyButton->onClick, [this] {
            // The product is looked up at the click, so it is the one that holds then and not one
            // remembered from an earlier Initialize.
            purchaseSettings->BuyFromStore(products->GetPurchasableByType(iapPurchaseType), nullptr);
        });
        Listen(PipwhistleAPI::OnPurchaseOffersFetched, &SubscriptionInfoPanel::Initialize);
        Listen(Hub::OnAnyPurchaseCompleted, &SubscriptionInfoPanel::Initialize);
    }
    /// An offer of fuel below it stays.
    void Close() {
        // With one of these screens open, only this panel's own screen is hidden. ChangeScreen
        // would leave for the recent main screen instead.
        if (Hub::IsScreenActive(ScreenType::EnergyEmergencyBoostOffer) ||
            Hub::IsScreenActive(ScreenType::OutOfEnergyScreen))
            return Hub::HideScreen(&Need<UI::Screens::UIScreen>(), false);
        Hub::ChangeScreen(Hub::RecentMainScreen);
    }
    Inject<Interfaces::IPurchasableProvider> products{this};
    Inject<PurchaseSettings> purchaseSettings{this};
};
REGISTER(SubscriptionInfoPanel)

/// The way to the membership, in the shop: what it gives each day, and what it costs.
class PremiumPlusShopItem final : public Component {
public:
    Ref<Button> premiumButton;
    Ref<SceneObject> activeStateObject;
    Ref<Label> priceText;
    std::vector<Ref<IAPRewardVisualizer>> premiumDailyRewardVisualizerList;
    FIELDS(premiumButton, activeStateObject, priceText, premiumDailyRewardVisualizerList)

private:
    void OnEnabled() override {
        Listen(premiumButton->onClick, [] { Hub::ChangeScreen(ScreenType::PremiumPlusMembership); });
        Listen(Hub::OnAnyPurchaseCompleted, &PremiumPlusShopItem::UpdateVisuals);
        Listen(PipwhistleAPI::OnPurchaseOffersFetched, &PremiumPlusShopItem::UpdateVisuals);
        // Offers may have arrived or a purchase may have completed before this item began to
        // listen, so it doesn't wait for the next event.
        UpdateVisuals();
    }
    void UpdateVisuals() {
        // The three follow one condition: a member sees the active state, and can neither press
        // the button nor see the price.
        activeStateObject->SetActive(IsMember());
        premiumButton->SetInteractable(!IsMember());
        priceText->Object().SetActive(!IsMember());
        priceText->SetText(
            Product().OfferFetchedSuccessfully() ? Product().StorePriceStringWithCurrency() + "/mo" : "--");
        for (const auto& reward : premiumDailyRewardVisualizerList) reward->UpdateShopScreenVisual();
    }
    const IAP::IAPPurchasable& Product() const {
        return products->GetPurchasableByType(MerePurchaseType::PremiumPlusMembership);
    }
    Inject<Interfaces::IPurchasableProvider> products{this};
};
REGISTER(PremiumPlusShopItem)

/// What a member gets today.
class PremiumDailyRewardPanel final : public Component, public Interfaces::IInitializable {
public:
    Ref<Button> claimButton;
    std::vector<Ref<IAPRewardVisualizer>> premiumDailyRewardVisualizerList;
    FIELDS(claimButton, premiumDailyRewardVisualizerList)

    /// At home only: it pays in money, which is worth little in a weekend's country.
    static bool IsDue() {
        // The order matters: the time is asked for further down only once Orrick is initialized,
        // and the entry is loaded only if it exists.
        if (!IsMember() || !Orrick::IsInitialized() || Hub::WeekendEventLoaded) return false;
        const auto claimed = SaveSystem::Load<PremiumSerializedData>(premiumKey).LastClaimedDate;
        // Calendar days count, not 24 hours: claimed at 23:50, the next gift is due at 0:05. A
        // member who has never claimed has no date and is due at once.
        return !claimed || claimed->StartOfDay() != Orrick::GetTime().StartOfDay();
    }

    void Initialize() override {
        for (const auto& reward : premiumDailyRewardVisualizerList) reward->UpdateVisual();
    }

private:
    void OnEnabled() override { Listen(claimButton->onClick, &PremiumDailyRewardPanel::Claim); }

    /// Noted and given in the same frame.
    void Claim() {
        // Checked again at the click. A second click finds today's date in the entry and gives
        // nothing, yet still closes the panel.
        if (IsDue()) {
            // Loaded whole and written back, so that the other fields of the entry survive.
            auto member = SaveSystem::Load<PremiumSerializedData>(premiumKey);
            member.LastClaimedDate = Orrick::GetTime();
            member.claimedDaysCount++;
            // Saved before the rewards are given, so that IsDue is already false while they are
            // handed out and the same day can't be claimed twice.
            SaveSystem::Save(premiumKey, member);
            for (const auto& reward : premiumDailyRewardVisualizerList) reward->Give();
        }
        Hub::ChangeScreen(ScreenType::Idle);
    }
};
REGISTER(PremiumDailyRewardPanel)

/// Opens a member's gift as soon as the road is free, each day anew.
class PremiumMembershipController final : public Component {
private:
    void OnCreated() override { OpenWhenDue().Forget(); }
    Task<> OpenWhenDue() {
        for (;;) {  // also again, if something else took its place
            // After a claim IsDue is false until the next day, so the loop rests here. If the
            // panel was closed unclaimed, IsDue is still true and the next free moment opens it
            // again.
            co_await FreeMomentIf(&PremiumDailyRewardPanel::IsDue, {}, Visitor::Expected);
            Hub::ChangeScreen(ScreenType::PremiumPlusDailyRewardPopup);
        }
    }
};
REGISTER(PremiumMembershipController)

}  // namespace Shop
