/*
 * Shows the open offers and the running effects as two lists of sliding items that follow the
 * hub's events. The panel adds an item for a type that its list does not show yet, and lets it
 * slide out when the offer is claimed or has expired; switched off, it then stays in the list for
 * reuse. A tapped offer slot opens a popup from a pool and announces it, upon which the slots of
 * other types release theirs. Items are enabled before they are initialized, so their data can be
 * unset or still that of the offer before.
 */
#include "offers/panels/OfferPanels.h"

#include "assets/ProjectBuilder.h"
#include "core/data/rewards/OfferData.h"
#include "core/hub/events/Offers.h"
#include "core/hub/events/Screens.h"
#include "offers/investors/InvestorOffer.h"
#include "offers/panels/InfoPopup.h"
#include "offers/panels/RewardedOfferMappingSO.h"
#include "platform/data/Registry.h"
#include "platform/input/Input.h"
#include "platform/math/Normalize.h"
#include "platform/text/Format.h"
#include "platform/text/NumberFormat.h"
#include "platform/ui/Ui.h"

namespace Hub = Managers::EventManager;

REGISTER(RewardedOfferMappingSO)
REGISTER(OfferSlot)
REGISTER(CounterSlot)
REGISTER(OffersPanel)

namespace {

constexpr float slideTime = 0.5f;

template <class Item>
std::vector<Item*> Shown(const SceneObject& list) {
    std::vector<Item*> items;
    for (SceneObject* child : list.Children()) {
        Item* item = child->IsActiveSelf() ? child->GetComponent<Item>() : nullptr;
        // An item that slides out is still active but counts as gone, so a new offer of its type
        // can come in beside it. The list is a copy, which leaves callers free to let items go
        // while they walk it.
        if (item && !item->IsLeaving()) items.push_back(item);
    }
    return items;
}

template <class Item>
Item* FindItem(const SceneObject& list, OfferType type) {
    for (Item* item : Shown<Item>(list))
        if (item->Type() == type) return item;
    return nullptr;
}

/// Those that have slid out wait in their list.
SceneObject& TakeItem(const char* pool, SceneObject& list) {
    for (SceneObject* child : list.Children()) {
        if (child->IsActiveSelf()) continue;
        child->SetActive(true);
        return *child;
    }
    return ProjectBuilder::GetObjectFromPool(pool, {.parent = &list});
}

template <class Item>
void Add(const char* pool, SceneObject& list, const OfferData& offer) {
    if (FindItem<Item>(list, offer.type)) return;  // told again after another scene
    TakeItem(pool, list).Need<Item>().Initialize(offer);
}

}  // namespace

Tween SlidingItem::SlideTo(float x) {
    // Only one slide may move the body. An item that turns round halfway goes on from where it is.
    slide.Kill();
    return slide = Tween::Value(body, &RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition,
                                {x, 0}, slideTime);
}

void SlidingItem::SlideIn() {
    isLeaving = false;
    body->SetAnchoredPosition({hideX, 0});
    SlideTo(0);
}

void SlidingItem::SlideOut() {
    // Set at once, so that searches skip the item during its slide. It is switched off only on
    // arrival, and from then on TakeItem() can hand it out again.
    isLeaving = true;
    SlideTo(hideX).OnComplete(this, [this] { Object().SetActive(false); });
}

// Valid only after Initialize(), as it reads the offer without a check.
OfferType OfferSlot::Type() const { return data->type; }
OfferType CounterSlot::Type() const { return data->type; }

void OfferSlot::OnEnabled() {
    Listen(Hub::RewardedOfferTimePublished, &OfferSlot::UpdateTime);
    Listen(Hub::ChangeScreen, &OfferSlot::CloseInfo);
    Listen(Hub::RewardedInfoRequested, &OfferSlot::OnInfoRequested);
    Listen(offerButton->onClick, &OfferSlot::OfferClicked);
}

void OfferSlot::OnDisabled() {
    ReleaseObject();
    Shake(false);
}

/// A finger on the road closes what he was told, also while the autopilot drives.
void OfferSlot::OnFrame() {
    // A press or release that meets no element of the interface counts as one on the road.
    if ((Input::MouseDown() || Input::MouseUp()) && !Ui::Front(Input::MousePosition())) CloseInfo();
}

void OfferSlot::Initialize(const OfferData& offer) {
    data = &offer;
    const OfferLook& look = looks->looks.Get(offer.type);
    bgImage->SetSprite(look.backgroundVisual);
    iconImage->SetSprite(look.offerIcon);
    // Only a cash offer whose present is still to be had goes without the mark, since claiming
    // that one shows no ad.
    adMark->SetActive(offer.type != OfferType::Cash || InvestorOffer::HadPresent());
    // Keys 2 and 3 take the offer's colour and the first two stay as they were set. A gradient
    // with fewer keys is left as it is.
    for (size_t i = 2; i < gradient.keys.size() && i < 4; i++) gradient.keys[i].colour = look.offerColor;
    // Fills the bar at once instead of waiting for the next published time.
    UpdateTime(offer.type, static_cast<float>(Hub::GetRemainingOfferTime(offer.type)),
               static_cast<float>(Hub::GetOfferDuration(offer.type)));
    SlideIn();
}

void OfferSlot::Leave() {
    CloseInfo();
    Shake(false);
    SlideOut();
}

void OfferSlot::UpdateTime(OfferType type, float current, float total) {
    // The hub publishes the times of all types to every slot, so each picks out its own. With 30
    // of 120 seconds left the share is 0.25, and the shaking begins.
    if (!data || type != data->type) return;
    const float share = Normalize(current, 0, total, 0, 1);
    fillImage->SetColour(gradient.At(share));
    fillImage->SetFillAmount(share);
    Shake(share <= 0.25f);
}

void OfferSlot::Shake(bool on) {
    // UpdateTime() calls this with every published time. Without this check each call would start
    // the shake over, and it would not get past its opening pause.
    if (on == shake.IsRunning() || !shakeTransform) return;
    shake.Kill();
    // The identity rotation sets the icon upright again, wherever the shake had left it.
    if (!on) return shakeTransform->transform.SetLocalRotation({1, 0, 0, 0});
    const auto tilt = [this](float degrees) {
        return Tween::LocalRotation(shakeTransform, glm::angleAxis(glm::radians(degrees), glm::vec3(0, 0, 1)),
                                    0.15f);
    };
    // One pass rests for 0.5 seconds, then turns to 5 and to -5 degrees in 0.15 seconds each, 0.8
    // in all.
    shake = Sequence().Interval(0.5f).Append(tilt(5)).Append(tilt(-5));
    shake.BackAndForth();
}

void OfferSlot::OfferClicked() {
    if (info || IsLeaving()) return;
    SceneObject& popup = ProjectBuilder::GetObjectFromPool(looks->looks.Get(data->type).offerTemplateKey,
                                                           {.parent = &Object()});
    // This slot hears its own request too, but ignores it because the type is its own.
    Hub::RewardedInfoRequested(data->type);  // without a popup, nothing would end it
    RectTransform::On(popup).SetAnchoredPosition({-340, 0});
    info = popup.GetComponent<InfoPopup>();
    info->Initialize(*data);
}

void OfferSlot::ReleaseObject() {
    if (info) ProjectBuilder::ReleaseObjectToPool(info->Object());
    // The reference has to go with the object, because the pool may hand the same popup to another
    // slot.
    info = nullptr;
}

void OfferSlot::CloseInfo() {
    // The hub hears of a closing only if a popup was open. ReleaseObject() alone tells it nothing,
    // which suits a popup that another one replaces.
    if (!info) return;
    ReleaseObject();
    Hub::RewardedInfoDenied();
}

/// Another one opens in its place, so the countdowns go on standing still.
void OfferSlot::OnInfoRequested(OfferType type) {
    if (type != data->type) ReleaseObject();
}

void CounterSlot::OnEnabled() {
    Listen(Hub::RewardedCounterTimePublished, &CounterSlot::UpdateTime);
    Listen(Hub::RewardedOfferCounterExpired, &CounterSlot::OnExpired);
    if (data) UpdateTime(data->type, Hub::GetRemainingCounterTime(data->type));  // it ran on meanwhile
}

void CounterSlot::Initialize(const OfferData& offer) {
    data = &offer;
    const OfferLook& look = looks->looks.Get(offer.type);
    bgImage->SetSprite(look.counterBackgroundVisual);
    headerText->SetText(look.offerName);
    multiplierText->SetColour(look.offerColor);
    // A reused slot may still hold the multiplier of an earlier effect, so the text is emptied
    // when there is none to show.
    multiplierText->SetText(
        look.multiplierState ? "x" + ToLocalText(Hub::GetOfferEffect(OfferType::IncomeBoost)) : "");
    UpdateTime(offer.type, Hub::GetRemainingCounterTime(offer.type));
    SlideIn();
}

void CounterSlot::UpdateTime(OfferType type, TimeSpan time) {
    // 125 seconds show as "02:05".
    if (data && type == data->type)
        timerText->SetText(Text::Format("{0:D2}:{1:D2}", time.Minutes(), time.Seconds()));
}

/// An expiry may be that of another boost of the same kind.
void CounterSlot::OnExpired(OfferType type) {
    if (data && type == data->type && Hub::GetRemainingCounterTime(type) <= TimeSpan()) SlideOut();
}

void OffersPanel::OnEnabled() {
    // What has ended while another screen showed.
    for (OfferSlot* slot : Shown<OfferSlot>(*content))
        if (!Hub::IsOfferActive(slot->Type())) slot->Leave();
    // Each counter is asked about its own type and checks the time left, so those still running
    // stay.
    for (CounterSlot* counter : Shown<CounterSlot>(*counterContent)) counter->OnExpired(counter->Type());
    Listen(Hub::RewardedOfferRequested, &OffersPanel::OnOffer);
    Listen(Hub::RewardedCounterRequested, &OffersPanel::OnCounter);
    Listen(Hub::RewardedOfferClaimed, &OffersPanel::OnClaimed);
    Listen(Hub::RewardedOfferExpired, &OffersPanel::OnExpired);
    Listen(Hub::ClearAllOffers, &OffersPanel::Clear);
}

void OffersPanel::OnOffer(const OfferData* offer) { Add<OfferSlot>("OfferSlot", *content, *offer); }
void OffersPanel::OnCounter(const OfferData* offer) {
    Add<CounterSlot>("CounterSlot", *counterContent, *offer);
}
// For the slot a claim is the same as an expiry: it leaves. The effect gets its counter by an
// event of its own.
void OffersPanel::OnClaimed(const OfferData* offer) { OnExpired(offer->type); }

void OffersPanel::OnExpired(OfferType type) {
    // Nothing happens if the slot has already left, as when an ad ends after the offer's time.
    if (auto* slot = FindItem<OfferSlot>(*content, type)) slot->Leave();
}

void OffersPanel::Clear() {
    // Only offers go; the counters of running effects stay.
    for (OfferSlot* slot : Shown<OfferSlot>(*content)) slot->Leave();
}
