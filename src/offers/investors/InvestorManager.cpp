/*
 * Sends investors in from the edge of the screen one after another, lets each stay for a limited
 * time and takes him away, and keeps the income boost and its counter current. InvestorManager
 * runs the loop and reaches the investors through hub events, whose InvestorType tells each
 * receiver whether he is meant. They report the end of a slide with InvestorShown and InvestorHid,
 * and the loop waits for both before it goes on. BoostInvestor writes the shared
 * Hub::IncomeBoostMultiplier, which BoostCounter reads.
 */
#include "offers/investors/InvestorManager.h"

#include <algorithm>

#include "core/data/levels/CustomerInfo.h"
#include "core/data/levels/LevelLists.h"
#include "core/hub/events/Cards.h"
#include "core/hub/events/Investors.h"
#include "core/hub/events/Offers.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Tutorials.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/ICustomerDataProvider.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/time/Stopwatch.h"
#include "core/util/FormatTime.h"
#include "core/vocabulary/Screens.h"
#include "core/vocabulary/Tutorials.h"
#include "offers/OfferTurn.h"
#include "offers/cycle/IncomeBoost.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/tasks/Waits.h"
#include "platform/text/NumberFormat.h"
#include "platform/time/Clock.h"

namespace Hub = Managers::EventManager;

REGISTER(CashInvestor)
REGISTER(BoostInvestor)
REGISTER(InvestorManager)
REGISTER(BoostCounter)

void EdgeVisitor::SetHeight(float height) const {
    // A height of 0, the default, leaves the size as it is.
    if (height > 0) rectTransform->SetSizeDelta({rectTransform->SizeDelta().x, height});
}

// The height is set before the slide in, but in Leave only after the slide out, so the size never
// changes back in view. IsShowing turns true at the start of the slide, not at its end.
void EdgeVisitor::Enter() {
    _showing = true;
    SetHeight(showHeight);
    _slide.Kill();
    _slide =
        Tween::Value(rectTransform, &RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition,
                     {showX, rectTransform->AnchoredPosition().y}, 0.5f)
            .OnComplete(this, [this] { OnShowCompleted(); });
}

void EdgeVisitor::Leave(bool instant) {
    _showing = false;
    _slide.Kill();
    const glm::vec2 away{hideX, rectTransform->AnchoredPosition().y};
    // The instant way skips the completion below, so an investor sends no InvestorHid.
    // InvestorManager waits for that event and therefore hides with false.
    if (instant) return rectTransform->SetAnchoredPosition(away);
    _slide = Tween::Value(rectTransform, &RectTransform::AnchoredPosition,
                          &RectTransform::SetAnchoredPosition, away, 0.5f)
                 .OnComplete(this, [this] {
                     SetHeight(hideHeight);
                     OnHideCompleted();
                 });
}

// Show is virtual, and a call through the member pointer still dispatches, so this one
// registration also reaches the overrides in CashInvestor and BoostInvestor.
void InvestorBase::OnCreated() {
    // He comes and goes while another screen hides him, too.
    Listen(Hub::ShowInvestorOffer, &InvestorBase::Show);
    Listen(Hub::HideInvestorOffer, &InvestorBase::Hide);
    Listen(Hub::InvestorDurationPublished, &InvestorBase::DurationUpdated);
    Listen(button->onClick, &InvestorBase::OnButtonClick);
}

void InvestorBase::Show(InvestorType type) {
    if (type != investorType) return;
    StopShake();
    Enter();
}

void InvestorBase::Hide(InvestorType type, bool instant) {
    if (type != investorType) return;
    StopShake();
    Leave(instant);
}

void InvestorBase::OnShowCompleted() { Hub::InvestorShown(); }
void InvestorBase::OnHideCompleted() { Hub::InvestorHid(); }

// The click event makes InvestorManager stop the countdown and, for a new offer, ask for a fresh
// sum.
void InvestorBase::OnButtonClick() {
    Hub::ChangeScreen(screenType);
    Hub::InvestorOfferClicked(investorType);
}

// The share falls from 1 to 0 and colours and fills the image. With a stay of 20 seconds the
// shaking starts when 5 are left, as 5 / 20 = 0.25.
void InvestorBase::DurationUpdated(InvestorType type, float share) {
    if (type != investorType) return;
    showDurationImage->SetColour(gradient.At(share));
    showDurationImage->SetFillAmount(share);
    // Updates keep coming during the last quarter, so a shake that already runs must not be
    // started again.
    if (share > 0.25f || _shakeSequence.IsRunning()) return;
    const auto tilt = [this](float degrees) {
        return Tween::LocalRotation(shakeTransform, glm::angleAxis(glm::radians(degrees), glm::vec3(0, 0, 1)),
                                    0.15f);
    };
    _shakeSequence = Sequence().Append(tilt(5)).Append(tilt(-5));
    _shakeSequence.Delay(0.5f).BackAndForth();
}

void InvestorBase::StopShake() {
    _shakeSequence.Kill();
    // This is the identity rotation, w first. Without it a shake stopped halfway would leave him
    // tilted.
    shakeTransform->transform.SetLocalRotation({1, 0, 0, 0});
}

// The picture is chosen at each show, so it follows the main car. Without a customer for the
// garage the last sprite stays.
void CashInvestor::Show(InvestorType type) {
    const int garage = GarageOf(currentLevel->GetMainCarID()) + 1;
    const CustomerInfo* customer = customerData->GetCustomerOf(garage);
    if (customer && customerImage) customerImage->SetSprite(customer->CustomerSprite);
    InvestorBase::Show(type);
}

// Whatever may change the strength or length of the boost leads to Initialize, which starts the
// loop afresh. The last two listeners answer questions of the boost screen.
void BoostInvestor::OnCreated() {
    InvestorBase::OnCreated();
    Listen(Hub::OnCardUnlocked, &BoostInvestor::Initialize);
    Listen(Hub::OnCardUpgraded, &BoostInvestor::Initialize);
    Listen(Hub::IncomeBoostStatusChanged, &BoostInvestor::Initialize);  // also by an ad or an offer
    Listen(Hub::InvestorOfferAccepted, &BoostInvestor::OnAccepted);
    Listen(Hub::GetIncomeBoostDuration, &BoostInvestor::GetIncomeBoostDuration);
    Listen(Hub::GetIncomeBoostMultiplier, &BoostInvestor::GetIncomeBoostMultiplier);
}

// The multiplier lives in the hub and would outlast him, so it goes back to the neutral 1.
void BoostInvestor::OnDestroyed() { Hub::IncomeBoostMultiplier = 1; }

float BoostInvestor::GetIncomeBoostDuration() { return IncomeBoost::Minutes(*gameSettings); }
float BoostInvestor::GetIncomeBoostMultiplier() { return IncomeBoost::Multiplier(); }

void BoostInvestor::Show(InvestorType type) {
    Initialize();
    InvestorBase::Show(type);
}

void BoostInvestor::Initialize() {
    if (_boostMultiplierText) _boostMultiplierText->SetText("x" + ToLocalText(GetIncomeBoostMultiplier()));
    // Cancels the loop that still runs before the next one starts; otherwise several would write
    // the multiplier and publish times side by side.
    _cts.Renew();
    Run(_cts.Token()).Forget();
}

// InvestorScreen sends this event before it sets offerAction, so both names are in place when the
// action changes.
void BoostInvestor::OnAccepted(InvestorType type) {
    if (type != investorType) return;
    offerName->SetValue("boostx2Investor");
    adName->SetValue("rwBoostx2");
}

/// Tells the counter each second what is left.
Task<> BoostInvestor::Run(CancelToken token) {
    // A boost from before might not be found until the stopwatches are ready, and the loop would
    // end at once.
    if (!StopwatchLib::Stopwatch::IsInitialized())
        co_await Until(&StopwatchLib::Stopwatch::IsInitialized, token);
    while (IncomeBoost::Remaining() > TimeSpan()) {
        // Must precede the published time, because BoostCounter prints the multiplier from the hub
        // when the time arrives.
        Hub::IncomeBoostMultiplier = GetIncomeBoostMultiplier();
        Hub::ShowInvestorCounter(investorType);
        Hub::InvestorCounterTimePublished(investorType, IncomeBoost::Remaining());
        co_await Seconds(1, token);
    }
    // Also reached straight away when no boost runs, so a start without one sets the neutral value
    // as well.
    Hub::IncomeBoostMultiplier = 1;
    Hub::HideInvestorCounter(investorType, false);
}

void InvestorManager::OnCreated() {
    Hub::InvestorIndex = 0;
    std::erase_if(investorOrders, [this](InvestorType type) {  // nobody would end his turn
        if (Find(type)) return false;
        Log::Error("There is no investor {}", NameOf(type));
        return true;
    });
    // May start Run, so the orders must have been filtered by now.
    CheckActivity();

    using Me = InvestorManager;
    // The two tutorials may end in either order, so each completion checks again.
    Listen(Hub::OnTutorialCompleted, &Me::CheckActivity);
    Listen(Hub::InvestorShown, &Me::InvestorShown);
    Listen(Hub::InvestorHid, &Me::InvestorHid);
    Listen(Hub::InvestorOfferClicked, &Me::OnClicked);
    Listen(Hub::OnInvestorScreenClosed, &Me::Resume);
    Listen(Hub::OnScreenChanged, [this](ScreenType screen) {
        if (screen == ScreenType::Idle) Resume();  // whatever took the place of his screen
    });
    // Setting the time to 0 also releases Run from its wait while the offer is paused.
    Listen(Hub::OnInvestorOfferAccepted, &Me::OnAccepted);
    Listen(currentLevelID->OnValueUpdated, &Me::OnAccepted);  // a new car is worth another offer
    Listen(Hub::GetInvestorPosY, &Me::GetInvestorPosY);
}

void InvestorManager::CheckActivity() {
    // Keeps a later tutorial from starting a second loop.
    if (activated) return;
    activated = gameSettings->IsTutorialSkipped() || (Hub::IsTutorialCompleted(TutorialType::FirstUpgrade) &&
                                                      Hub::IsTutorialCompleted(TutorialType::FirstTuning));
    if (activated) Run().Forget();
}

// Each round is a hidden wait, a wait for the turn, the slide in, the stay and the slide out. With
// 60 seconds hidden and 20 shown, an offer that nobody takes needs at least 80 seconds plus the
// slides.
Task<> InvestorManager::Run() {
    for (;;) {
        // Both times stand still while nobody sees him.
        for (float left = hideDuration; left > 0; left -= Clock::Delta())
            co_await Until([this] { return CanBeSeen(); });
        // Nothing is awaited between this check and OfferTurn::Take, so no other task can step in
        // between.
        co_await Until([this] { return CanBeSeen() && OfferTurn::IsFree(); });
        ShowNext();
        // Without orders the loop ends for good, before it takes a turn that it would not give
        // back.
        if (current == InvestorType::None) co_return;
        OfferTurn::Take(*this);
        // His time starts to run only once he has fully come in.
        co_await Until([this] { return !isAway; });
        for (; currentTime > 0; currentTime -= Clock::Delta()) {
            Hub::InvestorDurationPublished(current, std::clamp(currentTime / showDuration, 0.0f, 1.0f));
            // While paused or unseen he loses no time, but a time of 0 must still get through, or
            // an offer accepted on his open screen would hang here.
            co_await Until([this] { return (CanBeSeen() && !isPaused) || currentTime <= 0; });
        }
        // An accepted offer can end the stay while still paused, and the next investor would then
        // start with his time stopped.
        isPaused = false;
        Hub::HideInvestorOffer(current, false);
        // A rejected offer ends as expired too, since he stays after the rejection until his time
        // is up.
        if (offerAction->Value() != "offerAccepted") offerAction->SetValue("offerExpired");
        co_await Until([this] { return isAway; });
        OfferTurn::End(*this);
    }
}

bool InvestorManager::CanBeSeen() const {
    return Object().IsActive() && Hub::CurrentPanelType != PanelType::Tuning;
}

void InvestorManager::ShowNext() {
    if (investorOrders.empty()) return Log::Error("No investors have been selected.");
    // The index grows without a reset and the remainder wraps it: with two orders, 0, 1, 2 give
    // the first, the second, the first. The check above also prevents a division by zero.
    current = investorOrders[static_cast<size_t>(Hub::InvestorIndex++) % investorOrders.size()];
    currentTime = showDuration;
    isNewOffer = true;
    Hub::ShowInvestorOffer(current);
    offerAction->SetValue("offerShown");
}

void InvestorManager::OnClicked() {
    // Opened again, he offers the same.
    if (std::exchange(isNewOffer, false)) Hub::CalcucalteInvestorOffer();
    offerAction->SetValue("offerClicked");
    // Lasts until his screen closes or the idle screen returns.
    isPaused = true;
}

// Skips empty references; of two investors with the same type the first wins.
InvestorBase* InvestorManager::Find(InvestorType type) const {
    for (InvestorBase* investor : investors)
        if (investor && investor->investorType == type) return investor;
    return nullptr;
}

// Adds his own height to that of the manager's object, so 300 and -50 give 250. InvestorScreen
// uses it to open beside him.
float InvestorManager::GetInvestorPosY(InvestorType type) {
    const InvestorBase* investor = Find(type);
    if (!investor) return 0;
    return RectTransform::On(Object()).AnchoredPosition().y + investor->rectTransform->AnchoredPosition().y;
}

void BoostCounter::OnCreated() {
    Leave(true);
    Listen(Hub::ShowInvestorCounter, &BoostCounter::Show);
    Listen(Hub::HideInvestorCounter, &BoostCounter::Hide);
    Listen(Hub::InvestorCounterTimePublished, &BoostCounter::ShowTime);
}

void BoostCounter::Show(InvestorType type) {
    // BoostInvestor sends this every second, and without the check each one would restart the
    // slide.
    if (type == investorType && !IsShowing()) Enter();
}
void BoostCounter::Hide(InvestorType type, bool instant) {
    if (type == investorType && IsShowing()) Leave(instant);
}
void BoostCounter::ShowTime(InvestorType type, TimeSpan remaining) {
    if (type != investorType) return;
    multiplierText->SetText("x" + ToLocalText(Hub::IncomeBoostMultiplier, "F1"));
    durationText->SetText(Utilities::FormatTimeLong(remaining));
}
