/*
 * Drives the buttons that open cards and those that give bolts for watching an ad. Initialize
 * works out what each button shows from the hub, the bolt balance and the stored preferences, and
 * runs on enabling and after every event that can change one of these. A click spends bolts, or
 * the free first opening, and asks the hub to draw; the card manager does the rest. The ad path
 * locks its buttons, waits for the callback, pays out and unlocks them. The number of ads left
 * today lives in preferences under each offer's own key.
 */
#include <algorithm>

#include "core/hub/QXButton.h"
#include "core/hub/events/Cards.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/LiveEvents.h"
#include "core/interfaces/IAdManager.h"
#include "core/interfaces/ICurrencyFlyActionHandler.h"
#include "platform/data/Registry.h"
#include "platform/storage/Preferences.h"
#include "platform/text/Format.h"
#include "platform/ui/Label.h"

namespace Hub = Managers::EventManager;

namespace CardUpgradeSystem {

/// Bolts for an ad, a few times a day.
struct RewardedBolts {
    double reward = 10;
    int total = 5;  // a day
    std::string adName;
    std::string countKey;  // under which the store keeps how many are left today
    Ref<QXButton> button;
    Ref<Label> rewardedText, availabilityText;
    Ref<ICurrencyFlyActionHandler> flyActionHandler;
    FIELDS(reward, total, adName, countKey, button, rewardedText, availabilityText, flyActionHandler)

    int Remaining() const { return std::clamp(Preferences::GetInt(countKey, total), 0, total); }
    void Give() const {
        // A key that was never stored counts as the full total, and a stored number is clamped to
        // 0..total: with a total of 5, a stored 9 reads as 5 and becomes 4 here.
        Preferences::Set(countKey, std::max(0, Remaining() - 1));
        if (flyActionHandler) {
            // Just one of the two branches runs, so the reward is handed on once.
            flyActionHandler->HandleCurrencyFly(reward, true);
        } else {  // the screen has gone meanwhile
            Hub::AddUpgradeCurrency(reward);
        }
    }
};

/// Opens boost cards for bolts, and gives bolts for ads.
class CardUpgradeButtonController final : public Component {
public:
    double open1XCost = 10, open10XCost = 100;
    Ref<QXButton> open1XButton, open10XButton;
    Ref<Label> open1XCostText, open10XCostText;
    Ref<SceneObject> open1XCostObject, open1XFreeObject;
    Ref<SceneObject> firstUpgradeButtonHighlight;
    Ref<SceneObject> allFoundObject;  // in place of all buttons, once no card is left
    std::vector<RewardedBolts> rewarded;
    FIELDS(open1XCost, open10XCost, open1XButton, open10XButton, open1XCostText, open10XCostText,
           open1XCostObject, open1XFreeObject, firstUpgradeButtonHighlight, allFoundObject, rewarded)

private:
    void OnCreated() override;
    void OnEnabled() override;
    void Initialize();
    void RewardedButtonInitialize();
    void Open1X();
    void Open10X();
    void ShowAd(const RewardedBolts& bolts);

    /// The first card is a gift.
    static bool IsFirstUpgrade() { return Preferences::GetInt("IsFirstCardUpgrade", 1) == 1; }

    Inject<GenericParameter<double>> upgradeCurrency{this, "UpgradeCurrency"};
    Inject<GenericParameter<std::string>> adName{this, "adName"};
    Inject<Managers::IAdManager> adManager{this};
    // Locks the buttons of all offers, not just the one clicked, from the click until the ad's
    // callback.
    bool _isShowingAd = false;
};
REGISTER(CardUpgradeButtonController)

void CardUpgradeButtonController::OnCreated() {
    open1XCostText->SetText(ToLocalText(open1XCost));
    open10XCostText->SetText(ToLocalText(open10XCost));
    for (const RewardedBolts& bolts : rewarded)
        bolts.rewardedText->SetText(Text::FormatLocal("x{0}", bolts.reward));
}

void CardUpgradeButtonController::OnEnabled() {
    using Me = CardUpgradeButtonController;
    // An ad begun before the screen was last closed must not leave the buttons locked.
    _isShowingAd = false;
    Initialize();
    Listen(open1XButton->onClick, &Me::Open1X);
    Listen(open10XButton->onClick, &Me::Open10X);
    // The handlers hold references to the elements of `rewarded`, so that vector must not be
    // resized while they listen.
    for (const RewardedBolts& bolts : rewarded)
        Listen(bolts.button->onClick, [this, &bolts] { ShowAd(bolts); });
    Listen(Hub::CardUnlockCompleted, &Me::Initialize);
    Listen(Hub::UtcMidnightReached, &Me::Initialize);
    // Spending or gaining bolts comes back through here, so the click handlers needn't refresh the
    // buttons themselves.
    Listen(upgradeCurrency->OnValueUpdated, &Me::Initialize);
}

void CardUpgradeButtonController::Initialize() {
    const bool isAnyLeft = Hub::CanOpenCards(1);
    allFoundObject->SetActive(!isAnyLeft);
    open1XButton->Object().SetActive(isAnyLeft);
    open10XButton->Object().SetActive(isAnyLeft);
    for (const RewardedBolts& each : rewarded) each.button->Object().SetActive(isAnyLeft);

    const double bolts = upgradeCurrency->Value();
    const bool isFree = IsFirstUpgrade();
    open1XButton->SetInteractable(isFree || bolts >= open1XCost);
    // Ten cards need both the price and room for ten: 100 bolts with room for 6 leave this button
    // locked, while the single one still works.
    open10XButton->SetInteractable(bolts >= open10XCost && Hub::CanOpenCards(10));
    open1XCostObject->SetActive(!isFree);
    open1XFreeObject->SetActive(isFree);

    // Read before it is set below, so the first run can show the highlight. Each later run, also
    // one caused by an event, finds the flag set and hides it.
    const bool wasHighlighted = Preferences::GetInt("IsFirstCardUpgradeHighlighted") == 1;
    firstUpgradeButtonHighlight->SetActive(isFree && !wasHighlighted);
    if (!wasHighlighted) Preferences::Set("IsFirstCardUpgradeHighlighted", 1);

    // Refills the daily counts. This has to precede RewardedButtonInitialize, which shows them.
    if (Hub::IsCardRewardsUpdated()) {
        for (const RewardedBolts& each : rewarded) Preferences::Set(each.countKey, each.total);
    }
    RewardedButtonInitialize();
}

void CardUpgradeButtonController::RewardedButtonInitialize() {
    for (const RewardedBolts& bolts : rewarded) {
        bolts.button->SetInteractable(bolts.Remaining() > 0 && !_isShowingAd);
        bolts.availabilityText->SetText(
            Text::FormatLocal("Available: {0} / {1}", bolts.Remaining(), bolts.total));
    }
}

// Neither this nor Open10X looks at the balance; both count on Initialize having enabled the
// button only while the price can be met.
void CardUpgradeButtonController::Open1X() {
    if (IsFirstUpgrade()) {
        // Stored before the draw, so that an Initialize run caused by it already shows the price.
        // No bolts change hands on this path, hence the highlight is switched off by hand.
        Preferences::Set("IsFirstCardUpgrade", 0);
        firstUpgradeButtonHighlight->SetActive(false);
    } else {
        Hub::RemoveUpgradeCurrency(open1XCost);
    }
    Hub::UnlockCards(1);
}

void CardUpgradeButtonController::Open10X() {
    Hub::RemoveUpgradeCurrency(open10XCost);
    Hub::UnlockCards(10);
}

void CardUpgradeButtonController::ShowAd(const RewardedBolts& bolts) {
    // Set before the ad starts, so that the parameter names this offer while it runs.
    adName->SetValue(bolts.adName);
    _isShowingAd = true;
    RewardedButtonInitialize();
    // The callback can outlive the screen. It therefore owns a copy of the offer, and pays out
    // before it checks whether the controller is still there: a player who has left gets the
    // bolts, and only the button update is skipped.
    adManager->ShowReward([me = Ref(this), bolts](bool isWatched) {
        if (isWatched) bolts.Give();
        if (!me) return;
        me->_isShowingAd = false;
        me->RewardedButtonInitialize();
    });
}

}  // namespace CardUpgradeSystem
