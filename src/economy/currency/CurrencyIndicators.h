#pragma once
#include <string>

#include "core/parameters/GenericParameter.h"
#include "core/screens/IInitializable.h"
#include "core/vocabulary/Screens.h"
#include "core/vocabulary/Tutorials.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"
#include "platform/ui/Label.h"
#include "platform/ui/RectTransform.h"

class Button;
namespace Interfaces {
class IGameSettingsProvider;
}

namespace Indicators {

/// Shows a balance in the top bar of a screen. While the hub blocks its display, somebody else counts in its
/// label, and it leaves that alone.
class CurrencyIndicator : public Component, public Interfaces::IInitializable {
public:
    Ref<Label> _currencyText;
    FIELDS(_currencyText)

    void Initialize() override { UpdateDisplay(); }
    void UpdateDisplay();
    void BlockDisplay(bool block) { _blockDisplayUpdate = block; }

protected:
    explicit CurrencyIndicator(Event<bool>& block) : blockEvent(block) {}
    void OnCreated() override;
    /// Each also listens to the changes of its own balance.
    void OnEnabled() override;

    virtual std::string Amount() const = 0;
    /// The text may have another width now; comes also while the display is blocked.
    virtual void AfterUpdate() {}

private:
    Event<bool>& blockEvent;
    bool _blockDisplayUpdate = false;
};

/// One that follows a parameter, and shows it short.
class ParameterIndicator : public CurrencyIndicator {
protected:
    ParameterIndicator(const char* parameter, Event<bool>& block)
        : CurrencyIndicator(block), balance(this, parameter) {}
    void OnEnabled() override;

private:
    std::string Amount() const override;
    Inject<GenericParameter<double>> balance;
};

/// One with a button to the shop, which shows on the idle screen once the tutorial is past it.
class ShopCurrencyIndicator : public ParameterIndicator {
public:
    Ref<Button> plusButton;
    ScreenType currentScreen{};
    FIELDS_AFTER(CurrencyIndicator, plusButton, currentScreen)

protected:
    using ParameterIndicator::ParameterIndicator;
    void OnEnabled() override;

private:
    void AfterUpdate() override;
    Task<> UpdateOnUpgradePanel();
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
};

class SoftCurrencyIndicator final : public ShopCurrencyIndicator {
public:
    SoftCurrencyIndicator();
};
class HardCurrencyIndicator final : public ShopCurrencyIndicator {
public:
    HardCurrencyIndicator();
};
class ArcadeWrenchIndicator final : public ParameterIndicator {
public:
    ArcadeWrenchIndicator();
};
class UpgradeCurrencyIndicator final : public ParameterIndicator {
public:
    UpgradeCurrencyIndicator();
};

/// One that asks the hub, and whose panel is as wide as its text.
class HubIndicator : public CurrencyIndicator {
public:
    Ref<RectTransform> counterLayout;
    FIELDS_AFTER(CurrencyIndicator, counterLayout)

protected:
    HubIndicator(Event<bool>& block, Event<>& changed) : CurrencyIndicator(block), changedEvent(changed) {}

private:
    void OnEnabled() override;
    void AfterUpdate() override;
    Event<>& changedEvent;
};

class WrenchIndicator final : public HubIndicator {
public:
    WrenchIndicator();

private:
    std::string Amount() const override;
};
class DriverTokenIndicator final : public HubIndicator {
public:
    DriverTokenIndicator();

private:
    std::string Amount() const override;
};

/// Says which of the counters that come later in the game a screen shows.
class CurrencyIndicatorsHolder final : public Component, public Interfaces::IInitializable {
public:
    Ref<SceneObject> upgradeCurrencyIndicator;
    Ref<SceneObject> driverTokenIndicator;
    FIELDS(upgradeCurrencyIndicator, driverTokenIndicator)

    void Initialize() override;

private:
    void OnEnabled() override;
    void OnScreenChange(ScreenType screen);
    Inject<GenericParameter<int>> reachedMaxLevelID{this, "ReachedMaxLevelID"};
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
};

}  // namespace Indicators
