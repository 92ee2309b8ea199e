/*
 * Runs the shop's screens: the list of sections, the weekend event's look, the question before
 * gold is spent and the cover during a store purchase. ShopScreen lets each section decide whether
 * it is there, lays out the list and scrolls to the one that Hub::ShopSection names. The question
 * and the cover keep no purchase of their own: one reads the asked product from PurchaseSettings,
 * the other waits until the result is published.
 */
#include <algorithm>

#include "core/data/events/WeekendEvent.h"
#include "core/hub/events/Dungeon.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Purchases.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/ICurrentEventProvider.h"
#include "core/interfaces/IFeatureDataProvider.h"
#include "core/screens/CanvasUtilities.h"
#include "core/screens/IInitializable.h"
#include "core/time/Stopwatch.h"
#include "core/vocabulary/Offers.h"
#include "core/vocabulary/Screens.h"
#include "core/vocabulary/Tutorials.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/motion/Tween.h"
#include "platform/tasks/Waits.h"
#include "platform/ui/RectTransform.h"
#include "platform/ui/ScrollView.h"
#include "shop/ShopItems.h"

namespace Hub = Managers::EventManager;
using Utilities::CanvasUtilities;

namespace Shop {

/// A part of the shop's list, there when the player can use what it sells.
class ShopSection final : public Component {
public:
    ShopSectionType shopSectionType = ShopSectionType::None;
    FeatureType featureType = FeatureType::None;  // it has to be unlocked
    bool isForWeekendEvent = false;
    bool isHiddenInDungeon = false;
    FIELDS(shopSectionType, featureType, isForWeekendEvent, isHiddenInDungeon)

    void Initialize() const {
        // Find gives null when the current event isn't a weekend one.
        const bool isWeekend = WeekendEvent::Find(currentEvent->GetCurrentEventType()) != nullptr;
        // All three conditions have to hold. A weekend section stays hidden on an ordinary day
        // even if its feature is unlocked, and one hidden in the dungeon goes while that mode is
        // active.
        Object().SetActive(featureData->IsFeatureUnlocked(featureType) && (!isForWeekendEvent || isWeekend) &&
                           !(isHiddenInDungeon && Hub::DungeonModeActive));
    }

private:
    Inject<Interfaces::IFeatureDataProvider> featureData{this};
    Inject<Events::Interface::ICurrentEventProvider> currentEvent{this};
};
REGISTER(ShopSection)

/// What the shop sells, and on weekends also the event's own.
class ShopScreen final : public Component, public Interfaces::IInitializable {
public:
    Ref<ScrollView> scrollRect;
    std::vector<Ref<ShopSection>> sections;
    Ref<Button> closeButton;
    FIELDS(scrollRect, sections, closeButton)

    void Initialize() override {
        // Comes before the early return, so sections are also brought up to date when the list
        // keeps its place.
        ShowSections();
        // True once after each enabling. Later calls while the screen stays enabled don't scroll,
        // and the player finds the list where he left it.
        const bool isNew = std::exchange(_isNew, false);
        if (!isNew || Hub::RecentMainScreen == ScreenType::Shop) return;  // back from a purchase
        LocateSection(Hub::ShopSection).Forget();
    }

private:
    void OnEnabled() override {
        _isNew = true;
        // The event may become known only after the shop has opened; its section then appears
        // without reopening.
        Listen(Hub::EventInitialized, &ShopScreen::ShowSections);
        Listen(closeButton->onClick, [] { Hub::ChangeScreen(ScreenType::Idle); });
    }

    void ShowSections() {
        for (const Ref<ShopSection>& section : sections) section->Initialize();
        // Only after the loop, because the layout depends on which sections are active.
        CanvasUtilities::LayoutArranger(scrollRect->content);
    }
    Task<> LocateSection(ShopSectionType type) {
        // Position 1 is the top. The list stays there if no section is asked for or none matches.
        scrollRect->SetNormalisedPosition({0, 1});
        const auto section = std::ranges::find_if(
            sections, [type](const Ref<ShopSection>& each) { return each->shopSectionType == type; });
        // None is checked as well, because it is also a section's default type and find_if could
        // match one that was never given another.
        if (type == ShopSectionType::None || section == sections.end()) co_return;
        // Scrolls at once, so the first frame is already near the right place, and again when the
        // sizes are final.
        ScrollTo((*section)->Object());
        co_await NextFrame();  // until all of them have their last sizes
        ScrollTo((*section)->Object());
    }
    void ScrollTo(SceneObject& section) const {
        const RectTransform& place = RectTransform::On(section);
        // The place is the section's centre, counted downwards as negative. At -700 with a height
        // of 400, its upper edge lies 500 below the top of the list.
        const float above = -place.AnchoredPosition().y - place.Size().y / 2;
        const float hidden = scrollRect->content->Size().y - scrollRect->View().Size().y;
        // With a content of 2000 and a view of 1000, 1000 is hidden, and an edge at 500 gives
        // position 0.5. Sections near the end are clamped to 0, the bottom. If everything fits,
        // nothing is scrolled, which also avoids dividing by zero.
        if (hidden > 0) scrollRect->SetNormalisedPosition({0, 1 - std::clamp(above / hidden, 0.0f, 1.0f)});
    }
    bool _isNew = true;
};
REGISTER(ShopScreen)

/// Dresses the event's section for the weekend that it is.
class EventShopModifier final : public Component {
public:
    Ref<Image> packageBackgroundImage, eventHeaderImage;
    Ref<ShopNonIAPItem> chestItem, chestX10Item;
    FIELDS(packageBackgroundImage, eventHeaderImage, chestItem, chestX10Item)

private:
    void OnEnabled() override {
        const WeekendEvent* event = WeekendEvent::Find(currentEvent->GetCurrentEventType());
        // Without a weekend event, pictures and chests stay as they were set up.
        if (!event) return;
        packageBackgroundImage->SetSprite(event->shopLook.shopBgSprite);
        eventHeaderImage->SetColour(event->shopLook.shopHeaderColor);
        // Works whichever is enabled first: a running item redraws at once, another draws its new
        // reward in its own OnEnabled.
        chestItem->SetReward(event->shopChest);
        chestX10Item->SetReward(event->shopChestX10);
    }
    Inject<Events::Interface::ICurrentEventProvider> currentEvent{this};
};
REGISTER(EventShopModifier)

/// Asks before gold is spent.
class PurchaseConfirmScreen final : public Component, public Interfaces::IInitializable {
public:
    Ref<Image> productImage;
    Ref<Label> quantityText, priceText;
    Ref<Button> purchaseButton, closeButton;
    Ref<SceneObject> runsAlready;       // a boost, of which the rest is lost
    Ref<SceneObject> productSmallIcon;  // spare: beside an amount of money
    FIELDS(productImage, quantityText, priceText, purchaseButton, closeButton, runsAlready, productSmallIcon)

    void Initialize() override {
        const IAP::IAPReward* product = purchaseSettings->GetConfirmScreenProduct();
        // Set before the early return, so with nothing asked the button is locked and not left as
        // it was the last time.
        purchaseButton->SetInteractable(product != nullptr);
        if (!product)
            return Log::Warning("Nothing is asked about: PurchaseSettings::AskForGold opens this screen");
        productImage->SetSprite(product->GetItemSprite());
        // A boost gets its factor in front, such as "x2 income: ". For other types the prefix is
        // empty.
        quantityText->SetText(BoostOf(product->GetRewardType()) + purchaseSettings->QuantityOf(*product));
        quantityText->SetColour(purchaseSettings->ColourOf(*product));
        priceText->SetText(product->GetPriceString());
        if (productSmallIcon) productSmallIcon->SetActive(product->IsMoneyProduct());
        // The same lookup by id as in the shop's list, so both agree on whether the boost is
        // running.
        const auto boost = StopwatchLib::Stopwatch::TryGet(product->GetId());
        runsAlready->SetActive(boost && !boost->IsExpired());
    }

private:
    void OnEnabled() override {
        // When the gold suffices, PayWithGold itself changes to the shop, so nothing is closed
        // here.
        Listen(purchaseButton->onClick, [this] { purchaseSettings->PayWithGold(); });
        // Only hides the question. PurchaseSettings keeps the product until the next AskForGold
        // replaces it.
        Listen(closeButton->onClick, [] { Hub::HidePopupScreen(ScreenType::PurchaseConfirm); });
    }
    static std::string BoostOf(RewardType type) {
        return type == RewardType::X2Timer ? "x2 income: " : type == RewardType::X5Timer ? "x5 income: " : "";
    }
    Inject<PurchaseSettings> purchaseSettings{this};
};
REGISTER(PurchaseConfirmScreen)

/// Lies over everything while the device's store is asked. Two colours fill each other in turn.
class ShopLoadingScreen final : public Component {
public:
    Ref<Image> fillImage, backgroundImage, innerImage;
    Colour fillerColor, bgColor, innerMinColor;
    FIELDS(fillImage, backgroundImage, innerImage, fillerColor, bgColor, innerMinColor)

private:
    void OnEnabled() override {
        // Paid or not makes no difference here: either way the cover goes and the main screen from
        // before comes back.
        Listen(Hub::OnPurchaseStatePublished, [](bool) {
            Hub::CloseShopLoadingScreen();
            Hub::ChangeScreen(Hub::RecentMainScreen);
        });
        // The last showing may have ended in the middle of a turned round.
        _isTurned = false;
        Fill();
        _fade = Tween::Value(innerImage, &Image::SetColour, innerMinColor, fillerColor, time)
                    .Ease(Ease::OutCubic)
                    .BackAndForth();
    }
    void OnDisabled() override {
        // Neither animation ends by itself: Fill starts the next round whenever one completes, and
        // the fade goes back and forth.
        _turn.Kill();
        _fade.Kill();
    }
    // One round fills the image from 0 to 1, then the colours swap. The background takes the
    // colour that has just covered it, so the jump of the fill back to 0 can't be seen.
    void Fill() {
        fillImage->SetColour(_isTurned ? bgColor : fillerColor);
        backgroundImage->SetColour(_isTurned ? fillerColor : bgColor);
        _turn = Tween::Value(fillImage, &Image::SetFillAmount, 0, 1, time)
                    .Ease(Ease::OutCubic)
                    .OnComplete(this, [this] {
                        _isTurned = !_isTurned;
                        Fill();
                    });
    }
    static constexpr float time = 1.6f;  // seconds
    Tween _turn, _fade;
    bool _isTurned = false;
};
REGISTER(ShopLoadingScreen)

}  // namespace Shop
