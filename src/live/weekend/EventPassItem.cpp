/*
 * Sells the pass of the current weekend event in the shop and locks the purchase once the pass is
 * active. `ShowEvent` picks the product for the event, and `Update` puts the event's look and
 * texts over what the base class shows. Whether the pass is active is read from the event's saved
 * data each time, so no copy of it is kept here.
 */
#include "core/data/ActiveEventInstance.h"
#include "core/data/events/WeekendEvent.h"
#include "core/data/events/WeekendEventSerializedData.h"
#include "core/hub/QXButton.h"
#include "core/hub/events/LiveEvents.h"
#include "core/interfaces/ICurrentEventProvider.h"
#include "core/save/SaveSystem.h"
#include "live/EventRecords.h"
#include "platform/data/Registry.h"
#include "platform/text/Format.h"
#include "shop/ShopItems.h"

namespace Events::UI {

/// The pass of the weekend that runs. Each has only one.
class EventPassItem final : public Shop::ShopIAPItem {
public:
    Ref<Label> benefitLabel;
    Ref<Image> eventPassImage;  // behind it
    FIELDS_AFTER(Shop::ShopIAPItem, benefitLabel, eventPassImage)

private:
    void OnEnabled() override {
        ShopIAPItem::OnEnabled();
        Listen(Managers::EventManager::EventInitialized, &EventPassItem::ShowEvent);
        // Called directly as well, since the event may have been initialized before this item
        // began to listen.
        ShowEvent();
    }
    void ShowEvent() {
        const WeekendEvent* event = Event();
        if (event) itemPurchaseButton->Object().GetComponent<QXButton>()->buttonType = event->passButton;
        // When no weekend event is found, the product becomes `None` and the button keeps its last
        // type.
        SetMerePurchaseType(event ? event->passProduct : MerePurchaseType::None);
    }
    void Update() const override {
        // The base goes first, because the lines below overwrite its image, texts and button
        // state.
        ShopIAPItem::Update();
        const WeekendEvent* event = Event();
        if (!event) return;
        itemImage->SetSprite(event->look.eventPassCardSprite);
        eventPassImage->SetSprite(event->shopLook.shoppPassBgSprite);
        quantityLabel->SetText(event->region + " PASS");
        benefitLabel->SetText(
            Text::Format("Each challenge pays {0} times its reward on top", settings->eventPassMultiplier));
        // A pass that can still be bought keeps the price and the button as the base has set them.
        if (!IsActive()) return;
        itemPriceLabel->SetText("ACTIVE");
        itemPurchaseButton->SetInteractable(false);
    }
    void PurchaseButtonClicked() override {
        // The pass may have become active since the last update; the press then only refreshes the
        // item.
        if (IsActive()) return Update();
        ShopIAPItem::PurchaseButtonClicked();
    }

    const WeekendEvent* Event() const { return WeekendEvent::Find(currentEvent->GetCurrentEventType()); }
    bool IsActive() const {
        const ActiveEventInstance* event = currentEvent->GetCurrentEventInstance();
        return event && Managers::SaveSystem::Load<WeekendEventSerializedData>(event->UniqueKey).IsPassActive;
    }

    Inject<Interface::ICurrentEventProvider> currentEvent{this};
    Inject<Model::EventConfigurationSettings> settings{this};
};
REGISTER(EventPassItem)

}  // namespace Events::UI
