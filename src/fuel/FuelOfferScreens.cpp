/*
 * Offers the player more fuel on two screens that share one base, and blinks the last segments.
 * Initialize fills in the price and the ad's amount and starts polling for a rewarded ad; from
 * there a click either spends gold for a full tank or plays an ad for some segments, and both ways
 * lead back to the idle screen. The derived screens supply the offer's names and amount and react
 * to each regeneration tick, closing themselves once their reason is gone. Disabling a screen
 * cancels its polling.
 */
#include "core/hub/PipwhistleAPI.h"
#include "core/hub/QXButton.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/IAdManager.h"
#include "core/screens/IInitializable.h"
#include "core/util/CurrencyFormatter.h"
#include "core/vocabulary/Screens.h"
#include "fuel/EnergyManager.h"
#include "fuel/EnergySystemConfig.h"
#include "platform/data/Registry.h"
#include "platform/tasks/Waits.h"
#include "platform/text/Format.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

namespace Hub = Managers::EventManager;

namespace EnergySystem {

/// Sells fuel: a full tank for gold, a little for an ad.
class FuelOfferScreen : public Component, public Interfaces::IInitializable {
public:
    Ref<QXButton> refillButton, rwButton, closeButton;
    Ref<Label> refillCostLabel;
    Ref<SceneObject> adObject, loadingObject;  // on the rewarded button, while an ad is ready or not
    FIELDS(refillButton, rwButton, closeButton, refillCostLabel, adObject, loadingObject)

    void Initialize() override {
        UpdateVisuals();
        _watch.Renew();
        // Runs on its own after Initialize returns, until an ad is ready or OnDisabled cancels the
        // token.
        RwCheckerTask(_watch.Token()).Forget();
    }

protected:
    struct Offer {
        const char *product, *screen, *ad;  // as analytics know them
        int adSegments;
    };
    virtual Offer GetOffer() const = 0;
    /// While fuel comes back.
    virtual void OnRegenTick() = 0;

    void OnEnabled() override {
        Listen(refillButton->onClick, &FuelOfferScreen::RefillButtonClicked);
        Listen(rwButton->onClick, &FuelOfferScreen::RwButtonClicked);
        Listen(closeButton->onClick, &FuelOfferScreen::CloseButtonAction);
        Listen(energyManager->OnRegenTick, [this] { OnRegenTick(); });
    }
    void OnDisabled() override { _watch.Cancel(); }
    void CloseButtonAction() { Hub::ChangeScreen(ScreenType::Idle); }

    Inject<Configs::EnergySystemConfig> config{this};
    Inject<EnergyManager> energyManager{this};

private:
    bool CanRefill() const {
        // Gold that equals the price is enough: 500 pays for 500.
        return energyManager->CanRefill() && Hub::GetHardCurrency() >= config->refillCost;
    }
    void UpdateVisuals() {
        refillCostLabel->SetText(Utilities::CurrencyFormatter::Format(config->refillCost));
        refillButton->SetInteractable(CanRefill());
        rwButton->Need<Label>().SetText(Text::Format("+{0} fuel", GetOffer().adSegments));
    }
    // Checks first and waits after, so an ad that is already loaded enables the button without the
    // delay of 0.15 seconds. The polling stops at the first ready ad.
    Task<> RwCheckerTask(CancelToken token) {
        while (!CheckRWStatus()) co_await Seconds(0.15, token);
    }
    bool CheckRWStatus() {
        const bool isReady = PipwhistleAPI::IsRewardedReady();
        rwButton->SetInteractable(isReady);
        adObject->SetActive(isReady);
        loadingObject->SetActive(!isReady);
        return isReady;
    }

    /// Gold and fuel may have changed since the screen opened.
    void RefillButtonClicked() {
        // A refused click charges nothing and repaints the price and the button instead.
        if (!CanRefill()) return UpdateVisuals();
        const Offer offer = GetOffer();
        // TrackEvent gets only the event's name, so the details of the purchase go into the
        // parameters first.
        transactionProductName->SetValue(offer.product);
        transactionScreen->SetValue(offer.screen);
        transactionSpent->SetValue(static_cast<float>(config->refillCost));
        PipwhistleAPI::TrackEvent("transComp");
        Hub::RemoveHardCurrency(config->refillCost);
        energyManager->RefillAllEnergy();
        CloseButtonAction();
    }
    void RwButtonClicked() {
        CloseButtonAction();
        const Offer offer = GetOffer();
        adName->SetValue(offer.ad);
        // The handler takes the manager and the amount rather than this screen, which has already
        // been left when the ad ends. Without a watched ad nothing is granted.
        adManager->ShowReward(
            [energyManager = energyManager.Get(), segments = offer.adSegments](bool isWatched) {
                if (isWatched) energyManager->GrantEnergyBoost(segments);
            });
    }

    Inject<Managers::IAdManager> adManager{this};
    Inject<GenericParameter<std::string>> adName{this, "adName"};
    Inject<GenericParameter<std::string>> transactionProductName{this, "transactionProductName"};
    Inject<GenericParameter<std::string>> transactionScreen{this, "transactionScreen"};
    Inject<GenericParameter<float>> transactionSpent{this, "transactionSpent"};
    CancelSource _watch;
};

/// Opens when little is left, and closes when the tank is full again: then an ad would bring nothing.
class EnergyEmergencyBoostOfferScreen final : public FuelOfferScreen {
public:
    Ref<Label> infoLabel;
    FIELDS_AFTER(FuelOfferScreen, infoLabel)

    void Initialize() override {
        // The base has to run too: it paints the shared buttons and starts the polling for an ad.
        FuelOfferScreen::Initialize();
        ShowFuel();
    }

private:
    void OnRegenTick() override {
        ShowFuel();
        // Initialize only fills in the text, so this test is first made at a tick.
        if (!energyManager->HasSegmentDecreased()) CloseButtonAction();
    }
    void ShowFuel() {
        infoLabel->SetText(
            Text::Format("You have only {0} fuel left!", energyManager->GetCurrentSegmentsCeil()));
    }
    Offer GetOffer() const override {
        return {"keepPlyRefill", "keepPlyRefillPopup", "rwKeepPlyFuel", config->emergencyBoostSegments};
    }
};
REGISTER(EnergyEmergencyBoostOfferScreen)

/// Opens when nothing is left, and closes when the next segment is back.
class OutOfEnergyScreenController final : public FuelOfferScreen {
public:
    Ref<Label> nextFillRemainingTimeLabel;
    FIELDS_AFTER(FuelOfferScreen, nextFillRemainingTimeLabel)

    void Initialize() override {
        FuelOfferScreen::Initialize();
        // Borrows the tick's work to fill in the countdown at once, and to leave right away if a
        // segment is already back.
        OnRegenTick();
    }

private:
    void OnRegenTick() override {
        nextFillRemainingTimeLabel->SetText(energyManager->TimeToNextSegment());
        if (energyManager->GetCurrentSegmentsCeil() > 0) CloseButtonAction();
    }
    Offer GetOffer() const override {
        return {"outOfRefill", "outOfRefillPopup", "rwOutOfFuel", config->outOfEnergyAdSegments};
    }
};
REGISTER(OutOfEnergyScreenController)

/// The last segments blink.
class FuelSegmentAnimation final : public Component {
public:
    Ref<Image> segment1, segment2;
    Sprite fillSprite, emptySprite;
    int _warningSegmentCount = 2;
    FIELDS(segment1, segment2, fillSprite, emptySprite, _warningSegmentCount)

private:
    void OnEnabled() override {
        _blinking.Renew();
        Blink(_blinking.Token()).Forget();
    }
    void OnDisabled() override { _blinking.Cancel(); }
    Task<> Blink(CancelToken token) {
        // Starts with full sprites and flips every half second, so a whole blink takes one second.
        // The loop has no end of its own and relies on the token that OnDisabled cancels.
        for (bool isFull = true;; isFull = !isFull) {
            segment1->SetSprite(isFull ? fillSprite : emptySprite);
            // With a warning count of 1 the second segment stays empty and only the first one
            // blinks; from 2 on both blink together.
            segment2->SetSprite(isFull && _warningSegmentCount > 1 ? fillSprite : emptySprite);
            co_await Seconds(0.5, token);
        }
    }
    CancelSource _blinking;
};
REGISTER(FuelSegmentAnimation)

}  // namespace EnergySystem
