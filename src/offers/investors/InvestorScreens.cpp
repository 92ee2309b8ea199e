/*
 * Runs the two screens on which the player takes or leaves an investor's offer, one for money or
 * gold and one for the income boost. The base class handles the buttons, the ad and the
 * announcements, while the derived classes decide how a claim starts and what it gives. A claim
 * leads to Accept, for money at once if it is the present, otherwise after a watched ad. If the
 * screen was disabled meanwhile, only the function from PayLater runs, without announcements or a
 * change of screen.
 */
#include <algorithm>
#include <cmath>

#include "core/hub/SoundManager.h"
#include "core/hub/events/Investors.h"
#include "core/hub/events/Offers.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/IAdManager.h"
#include "core/parameters/GenericParameter.h"
#include "core/screens/IInitializable.h"
#include "core/vocabulary/Offers.h"
#include "core/vocabulary/Presentation.h"
#include "core/vocabulary/Screens.h"
#include "offers/cycle/IncomeBoost.h"
#include "offers/investors/InvestorOffer.h"
#include "platform/data/Registry.h"
#include "platform/objects/Component.h"
#include "platform/text/NumberFormat.h"
#include "platform/ui/Button.h"
#include "platform/ui/RectTransform.h"

namespace Hub = Managers::EventManager;

/// What both investors' screens have in common: an offer to take, for an ad, or to leave.
class InvestorScreen : public Component, public Interfaces::IInitializable {
public:
    Ref<Button> claimButton, closeButton;
    Ref<RectTransform> contentRect;
    /// Where it opens, as high as the investor, when its anchors are at the lower left. At 0 it stays in
    /// place.
    float rightX = 0;
    FIELDS(claimButton, closeButton, contentRect, rightX)

protected:
    void OnEnabled() override {
        Listen(claimButton->onClick, &InvestorScreen::Claim);
        Listen(closeButton->onClick, &InvestorScreen::Close);
    }
    // Cancels the token that a running ad holds, which tells its callback that the player has
    // left. Coming back doesn't revive it, so that ad still pays through PayLater.
    void OnDisabled() override { visit.Renew(); }
    void PlaceBeside(InvestorType investor, float further = 0) const {
        constexpr float higher = 190;
        // With rightX 400, further 70 and an investor at 300, the content lands at 470, 490.
        if (rightX != 0)
            contentRect->SetAnchoredPosition({rightX + further, Hub::GetInvestorPosY(investor) + higher});
    }
    void ShowAd(const char* ad, const char* offer, AdReward reward = AdReward::Everywhere) {
        adName->SetValue(ad);
        // PayLater is called as the ad starts, so for money the callback holds the sum on offer
        // now, even if another is worked out before the ad ends.
        const auto onEnd = [screen = Ref(this), visit = visit.Token(), pay = PayLater()](bool isWatched) {
            // An ad that wasn't watched to the end changes nothing, and the offer stays open.
            if (isWatched) visit.IsCancelled() ? pay() : screen->Accept();
        };
        adManager->ShowReward(onEnd, reward, offer);
    }
    virtual void Claim() = 0;
    virtual void Accept() = 0;
    /// The reward alone, when the player has left before the ad ends. By then he may look at another offer.
    virtual std::function<void()> PayLater() const = 0;
    // The order matters: the first event lets BoostInvestor set its names before offerAction
    // changes, and the second ends the investor's stay before the idle screen lets his time run
    // on.
    void Accepted(InvestorType investor) {
        Hub::InvestorOfferAccepted(investor);
        Hub::OnInvestorOfferAccepted();
        Hub::ChangeScreen(ScreenType::Idle);
        Managers::SoundManager::PlaySound(SoundType::Success);
        offerAction->SetValue("offerAccepted");
    }

private:
    // The investor stays for the rest of his time and can be opened again.
    void Close() {
        Hub::OnInvestorScreenClosed();
        Hub::ChangeScreen(ScreenType::Idle);
        offerAction->SetValue("offerRejected");
    }

    Inject<Managers::IAdManager> adManager{this};
    Inject<GenericParameter<std::string>> offerAction{this, "offerAction"};
    Inject<GenericParameter<std::string>> adName{this, "adName"};
    CancelSource visit;
};

/// Money, or now and then gold. The first time it is a present.
class InvestorScreenController final : public InvestorScreen {
public:
    InvestorOffer offer;
    FIELDS_AFTER(InvestorScreen, offer)

    void Initialize() override {
        // An amount of 0 means that no sum has been worked out yet; one that exists is kept.
        if (offer.Amount() <= 0) CalculateInvestorOffer();
        offer.ShowPrice();
        PlaceBeside(InvestorType::Cash);
        Hub::OnInvestorScreenOpened();
    }

private:
    void OnCreated() override {
        // Registered at creation, not in OnEnabled, so it doesn't depend on the screen being open.
        Listen(Hub::CalcucalteInvestorOffer, &InvestorScreenController::CalculateInvestorOffer);
    }
    void CalculateInvestorOffer() { offer.Calculate(*levelMoneySettings, *gameSettings, *random); }
    void Claim() override {
        // The present is marked as used before it is paid, so Accept has to follow at once.
        if (InvestorOffer::TakePresent()) return Accept();
        ShowAd(offer.AdName(), offer.Name(), offer.Kind());
    }
    void Accept() override {
        offer.Pay();
        Accepted(InvestorType::Cash);
    }
    std::function<void()> PayLater() const override { return offer.PayLater(); }

    Inject<Interfaces::ILevelMoneySettingsProvider> levelMoneySettings{this};
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<Random> random{this};
};

// There is no present here, so each claim goes through an ad. The numbers shown come from
// BoostInvestor through the hub.
class InvestorIncomeBoostScreenController final : public InvestorScreen {
public:
    Ref<Label> multiplierText, durationText;
    FIELDS_AFTER(InvestorScreen, multiplierText, durationText)

    void Initialize() override {
        const float minutes = Hub::GetIncomeBoostDuration();
        multiplierText->SetText("x" + ToLocalText(Hub::GetIncomeBoostMultiplier()));
        // Whole minutes lose their decimals: 2 gives "FOR +2 min", while 2.5 keeps one.
        durationText->SetText("FOR +" + ToLocalText(minutes, minutes == std::floor(minutes) ? "F0" : "F1") +
                              " min");
        PlaceBeside(InvestorType::IncomeBoost, 70);
    }

private:
    void Claim() override { ShowAd("rwInvestorBoosterOffer", "boostInvestor"); }
    void Accept() override {
        IncomeBoost::Extend(*gameSettings);
        Accepted(InvestorType::IncomeBoost);
    }
    std::function<void()> PayLater() const override {
        // Captures the settings and not the screen, which may be gone by then. The boost is
        // extended when the ad ends, not when it starts.
        return [settings = gameSettings.Get()] { IncomeBoost::Extend(*settings); };
    }

    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
};

REGISTER(InvestorScreenController)
REGISTER(InvestorIncomeBoostScreenController)
