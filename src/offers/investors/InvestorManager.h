#pragma once
#include <string>
#include <vector>

#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Offers.h"
#include "core/vocabulary/Screens.h"
#include "platform/motion/Gradient.h"
#include "platform/motion/Sequence.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"
#include "platform/time/TimeSpan.h"
#include "platform/ui/Button.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "platform/ui/RectTransform.h"

namespace Interfaces {
class ICurrentLevelProvider;
class ICustomerDataProvider;
class IGameSettingsProvider;
}  // namespace Interfaces

/// Something that comes in from the edge of the screen and goes again: an investor, or the counter of his
/// boost.
class EdgeVisitor : public Component {
public:
    InvestorType investorType{};
    Ref<RectTransform> rectTransform;
    float hideX = 0, showX = 0;
    float showHeight = 0, hideHeight = 0;
    FIELDS(investorType, rectTransform, hideX, showX, showHeight, hideHeight)

    bool IsShowing() const { return _showing; }

protected:
    void Enter();
    void Leave(bool instant);

private:
    virtual void OnShowCompleted() {}
    virtual void OnHideCompleted() {}
    void SetHeight(float height) const;
    Tween _slide;
    bool _showing = false;
};

/// An investor, who wants to give something. A tap opens his screen.
class InvestorBase : public EdgeVisitor {
public:
    ScreenType screenType{};
    Ref<Button> button;
    Ref<SceneObject> shakeTransform;
    Ref<Image> showDurationImage;
    Gradient gradient;  // of the time that he still stays
    FIELDS_AFTER(EdgeVisitor, screenType, button, shakeTransform, showDurationImage, gradient)

protected:
    void OnCreated() override;
    virtual void Show(InvestorType type);

private:
    void Hide(InvestorType type, bool instant);
    void DurationUpdated(InvestorType type, float share);
    void OnButtonClick();
    void OnShowCompleted() override;
    void OnHideCompleted() override;
    void StopShake();
    Sequence _shakeSequence;
};

/// Gives money, or now and then gold. It is whoever orders the cars of the garage, also while the player is
/// abroad.
class CashInvestor final : public InvestorBase {
public:
    Ref<Image> customerImage;
    FIELDS_AFTER(InvestorBase, customerImage)

private:
    void Show(InvestorType type) override;

    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Interfaces::ICustomerDataProvider> customerData{this};
};

/// Gives a multiplier of the income, for a time.
class BoostInvestor final : public InvestorBase {
public:
    Ref<Label> _boostMultiplierText;
    FIELDS_AFTER(InvestorBase, _boostMultiplierText)

private:
    void OnCreated() override;
    void OnStarted() override { Initialize(); }
    void OnDestroyed() override;
    void Show(InvestorType type) override;
    void Initialize();
    void OnAccepted(InvestorType type);
    Task<> Run(CancelToken token);
    float GetIncomeBoostDuration();  // minutes
    float GetIncomeBoostMultiplier();

    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<GenericParameter<std::string>> offerName{this, "offerName"};
    Inject<GenericParameter<std::string>> adName{this, "adName"};
    CancelSource _cts;
};

/// Sends one investor after another while the player drives, once he has learnt to upgrade and to tune.
class InvestorManager final : public Component {
public:
    float showDuration = 20, hideDuration = 60;  // seconds
    std::vector<Ref<InvestorBase>> investors;
    std::vector<InvestorType> investorOrders;  // comes again from the start
    FIELDS(showDuration, hideDuration, investors, investorOrders)

private:
    void OnCreated() override;
    void CheckActivity();
    void InvestorShown() { isAway = false; }
    void InvestorHid() { isAway = true; }
    void OnClicked();
    void Resume() { isPaused = false; }
    void OnAccepted() { currentTime = 0; }
    float GetInvestorPosY(InvestorType type);
    Task<> Run();
    bool CanBeSeen() const;
    void ShowNext();
    InvestorBase* Find(InvestorType type) const;

    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<GenericParameter<std::string>> offerAction{this, "offerAction"};
    Inject<GenericParameter<int>> currentLevelID{this, "CurrentLevelID"};
    InvestorType current = InvestorType::None;
    float currentTime = 0;  // seconds that he still stays
    bool isAway = true;
    bool isPaused = false;  // while his screen is open
    bool isNewOffer = false;
    bool activated = false;
};

/// How long the boost of an investor still lasts.
class BoostCounter final : public EdgeVisitor {
public:
    Ref<Label> durationText, multiplierText;
    FIELDS_AFTER(EdgeVisitor, durationText, multiplierText)

private:
    void OnCreated() override;
    void Show(InvestorType type);
    void Hide(InvestorType type, bool instant);
    void ShowTime(InvestorType type, TimeSpan remaining);
};
