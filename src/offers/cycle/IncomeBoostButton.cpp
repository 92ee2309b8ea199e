/*
 * Offers the income boost for an ad, shows how long it still runs and keeps the hub's income
 * multiplier in step with it. Initialize starts Run, which refreshes the display each second until
 * the time is over. A change of the boost's status from elsewhere calls Initialize again, so Run
 * has to cope with being restarted in the middle of a boost.
 */
#include <algorithm>

#include "core/hub/events/Offers.h"
#include "core/hub/events/Upgrades.h"
#include "core/interfaces/IAdManager.h"
#include "core/parameters/GenericParameter.h"
#include "core/screens/IInitializable.h"
#include "core/util/FormatTime.h"
#include "offers/cycle/IncomeBoost.h"
#include "offers/cycle/TimedEffects.h"
#include "platform/data/Registry.h"
#include "platform/tasks/Waits.h"
#include "platform/text/NumberFormat.h"
#include "platform/ui/Button.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

namespace Hub = Managers::EventManager;
using StopwatchLib::Stopwatch;

/// Multiplies the income for a while, for an ad. Each further ad adds to the time.
class IncomeBoostButton final : public Component, public Interfaces::IInitializable {
public:
    Ref<Button> button;
    Ref<Label> _boostDurationText, _boostMultiplierText, _activeDurationText;
    Ref<Image> fillImage;
    FIELDS(button, _boostDurationText, _boostMultiplierText, _activeDurationText, fillImage)

    void Initialize() override {
        // The time stood still while nobody could see it.
        if (_backupRemainingTime > TimeSpan()) {
            // The exchange empties the backup, so the time is given back once. The event below
            // reaches this button's own listener and calls Initialize again, which then finds
            // nothing to give back.
            TimedEffects::Lengthen(IncomeBoost::key, std::exchange(_backupRemainingTime, {}));
            Hub::IncomeBoostStatusChanged();  // other clocks had gone on
        }
        _countdown.Renew();
        Run(_countdown.Token()).Forget();
    }

private:
    void OnEnabled() override {
        Listen(button->onClick, &IncomeBoostButton::OnButtonClick);
        Listen(Hub::IncomeBoostStatusChanged, &IncomeBoostButton::Initialize);  // others give it, too
        Listen(Hub::OnVaultUnlocked, &IncomeBoostButton::Initialize);
        Listen(Hub::OnVaultTypeUpgraded, &IncomeBoostButton::Initialize);
    }
    void OnDisabled() override {
        _countdown.Cancel();
        // Before the stopwatches are ready there is no time to read, and the backup keeps what it
        // held.
        if (Stopwatch::IsInitialized()) _backupRemainingTime = IncomeBoost::Remaining();
    }
    // The multiplier lives in the hub, not in the button, and would stay raised without a Run to
    // reset it.
    void OnDestroyed() override { Hub::IncomeBoostMultiplier = 1; }

    Task<> Run(CancelToken token) {
        ShowOffer();
        if (!Stopwatch::IsInitialized()) co_await Until(&Stopwatch::IsInitialized, token);
        ShowOffer();
        // _remainingTime still holds what was last shown, so more than that means time was added.
        // With 60 seconds shown and 300 added, the total becomes 360 and the bar starts full. A
        // restart without added time keeps the total, and the bar goes on from where it was.
        if (IncomeBoost::Remaining() > _remainingTime) _totalTime = IncomeBoost::Remaining();
        while ((_remainingTime = IncomeBoost::Remaining()) > TimeSpan()) {
            // Read anew each second, so a card upgrade counts during a running boost.
            Hub::IncomeBoostMultiplier = IncomeBoost::Multiplier();
            _activeDurationText->SetText(Utilities::FormatTime(_remainingTime));
            // The image is optional. With 90 of 360 seconds left it is filled to 0.25; the minimum
            // holds it at full if the time grows past the total.
            if (fillImage)
                fillImage->SetFillAmount(static_cast<float>(
                    std::min(1.0, _remainingTime.TotalSeconds() / _totalTime.TotalSeconds())));
            co_await Seconds(1, token);
        }
        _activeDurationText->SetText("");
        if (fillImage) fillImage->SetFillAmount(0);
        Hub::IncomeBoostMultiplier = 1;
        // The exchange makes the end known once. The event starts Run again, which finds a total
        // of zero and stays silent; otherwise the two would call each other without end.
        if (std::exchange(_totalTime, {}) > TimeSpan()) Hub::IncomeBoostStatusChanged();
    }
    void ShowOffer() const {
        _boostMultiplierText->SetText("Boost  x" + ToLocalText(IncomeBoost::Multiplier()));
        _boostDurationText->SetText("+" + ToLocalText(IncomeBoost::Minutes(*gameSettings), "F1") + " min");
    }

    void OnButtonClick() {
        adName->SetValue("rwIdleIncomex2");
        // The callback holds the settings and the parameter rather than this, so it does not need
        // the button to exist when the ad ends.
        adManager->ShowReward([settings = gameSettings.Get(), length = rwAdDuration.Get()](bool isWatched) {
            if (!isWatched) return;
            // In seconds: 2.5 minutes are set as 150.
            length->SetValue(60 * IncomeBoost::Minutes(*settings));
            IncomeBoost::Extend(*settings);
        });
    }

    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<Managers::IAdManager> adManager{this};
    Inject<GenericParameter<std::string>> adName{this, "adName"};
    Inject<GenericParameter<float>> rwAdDuration{this, "rwAdDuration"};
    // What was left when the button was disabled; zero when there is nothing to give back.
    TimeSpan _backupRemainingTime;
    TimeSpan _remainingTime, _totalTime;  // as last shown, and when time was last added
    CancelSource _countdown;
};

REGISTER(IncomeBoostButton)
