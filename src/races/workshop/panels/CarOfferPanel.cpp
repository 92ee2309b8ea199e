/*
 * Offers cars for money. The panel gives each of its buttons a car, and the button shows the name,
 * picture and price and changes its background whenever the money changes. A tap on it takes the
 * price, announces the unlocked car, ends the offer and starts the unlock routine of the garage.
 */
#include "races/workshop/panels/CarOfferPanel.h"

#include "core/hub/RaceEventManager.h"
#include "core/vocabulary/Races.h"
#include "platform/data/Registry.h"
#include "platform/ui/Button.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "races/workshop/data/CarDataSO.h"
#include "races/workshop/data/CurrencyDataSO.h"
#include "races/workshop/garage/CarUpgradeAreaController.h"
#include "races/workshop/panels/UpgradeAreaPanel.h"
#include "races/workshop/panels/Widgets.h"
#include "races/workshop/text/CalcUtils.h"

using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace RaceMechanics::Scripts::UI {

REGISTER(CarOfferButton)
REGISTER(CarOfferPanel)

using namespace Scriptables;

void CarOfferButton::OnEnabled() {
    Listen(button->onClick, &CarOfferButton::ButtonAction);
    Listen(RaceHub::MoneyAmountChanged, &CarOfferButton::ShowWhetherItIsEnough);
}

void CarOfferButton::Initialize(CarData& carData) {
    _carData = &carData;
    carNameText->SetText(carData.CarDisplayName);
    carIcon->SetSprite(carData.MenuSprite);
    unlockPriceText->SetText(Extensions::CalcUtils::FormatNumberMoney(carData.UnlockPrice));
    ShowWhetherItIsEnough();
}

void CarOfferButton::ShowWhetherItIsEnough() const {
    // The money can change before Initialize has given this button a car.
    if (!_carData) return;
    const bool isEnough = CurrencyDataSO::Instance().MoneyAmount() >= _carData->UnlockPrice;
    buttonImage->SetSprite(isEnough ? activeSprite : passiveSprite);
}

void CarOfferButton::ButtonAction() {
    CurrencyDataSO& money = CurrencyDataSO::Instance();
    // A button with the passive sprite still takes clicks, so the price is tested here too. Having
    // exactly the price is enough and leaves 0.
    if (money.MoneyAmount() < _carData->UnlockPrice) return;
    money.SetMoneyAmount(money.MoneyAmount() - _carData->UnlockPrice);
    RaceHub::UnlockCar(_carData->SaveName);
    // In this file only a purchase clears the flag; the continue button just leaves the area.
    CarDataSO::Instance().OfferActive() = false;
    Ref(Garage::CarUpgradeAreaController::Instance())->CarUnlockRoutine(_carData->SaveName);
}

void CarOfferPanel::OnEnabled() {
    Listen(tapToContinueButton->onClick, [] { LeaveUpgradeArea(); });
    Listen(RaceHub::OnChangeScreen, [this](UIScreenType newScreen) {
        if (newScreen == UIScreenType::CAROFFERPANEL) Reveal(*tapToContinueButton);
    });
}

void CarOfferPanel::Initialize(const std::vector<CarData*>& cars) {
    // An empty list leaves the buttons as they were instead of hiding them all.
    if (cars.empty()) return;
    // Goes by the buttons, not the cars: with two buttons and one car the second button is hidden,
    // and cars beyond the last button are left out.
    for (size_t i = 0; i < buttons.size(); i++) {
        buttons[i]->Object().SetActive(i < cars.size());
        if (i < cars.size()) buttons[i]->Initialize(*cars[i]);
    }
}

}  // namespace RaceMechanics::Scripts::UI
