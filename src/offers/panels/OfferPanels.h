#pragma once
#include <string>
#include <vector>

#include "core/vocabulary/Offers.h"
#include "platform/motion/Gradient.h"
#include "platform/motion/Sequence.h"
#include "platform/objects/Component.h"
#include "platform/time/TimeSpan.h"
#include "platform/ui/Button.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "platform/ui/RectTransform.h"

class InfoPopup;
class RewardedOfferMappingSO;
struct OfferData;

/// Something at the edge of the idle screen that slides in and out.
class SlidingItem : public Component {
public:
    Ref<RectTransform> body;  // what slides, within the place that the list gives it
    float hideX = 0;
    FIELDS(body, hideX)

    bool IsLeaving() const { return isLeaving; }

protected:
    void SlideIn();
    /// When it is out, it waits for the next offer.
    void SlideOut();

private:
    Tween SlideTo(float x);
    Tween slide;
    bool isLeaving = false;
};

/// An offer on the idle screen, with what is left of its time. A tap tells what it is.
class OfferSlot final : public SlidingItem {
public:
    Ref<SceneObject> shakeTransform, adMark;
    Ref<Image> bgImage, iconImage, fillImage;
    Ref<Button> offerButton;
    Gradient gradient;  // of the time that is left; its later half takes the colour of the offer
    FIELDS_AFTER(SlidingItem, shakeTransform, adMark, bgImage, iconImage, fillImage, offerButton, gradient)

    void Initialize(const OfferData& data);
    OfferType Type() const;
    void Leave();

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;
    void OfferClicked();
    void ReleaseObject();
    void CloseInfo();
    void OnInfoRequested(OfferType type);
    void UpdateTime(OfferType type, float current, float total);
    void Shake(bool on);

    Inject<RewardedOfferMappingSO> looks{this};
    const OfferData* data = nullptr;
    Ref<InfoPopup> info;
    Sequence shake;
};

/// How long an effect still lasts.
class CounterSlot final : public SlidingItem {
public:
    Ref<Image> bgImage;
    Ref<Label> headerText, timerText, multiplierText;
    FIELDS_AFTER(SlidingItem, bgImage, headerText, timerText, multiplierText)

    void Initialize(const OfferData& data);
    OfferType Type() const;
    /// It leaves once its effect has ended.
    void OnExpired(OfferType type);

private:
    void OnEnabled() override;
    void UpdateTime(OfferType type, TimeSpan time);

    Inject<RewardedOfferMappingSO> looks{this};
    const OfferData* data = nullptr;
};

/// Shows the offers, and the effects that run, as the hub tells of them.
class OffersPanel final : public Component {
public:
    Ref<SceneObject> content, counterContent;
    FIELDS(content, counterContent)

private:
    void OnEnabled() override;
    void OnOffer(const OfferData* offer);
    void OnCounter(const OfferData* offer);
    void OnClaimed(const OfferData* offer);
    void OnExpired(OfferType type);
    void Clear();
};
