/*
 * Three separate components around entering, awaiting and leaving a race: a button with a badge, a
 * countdown label and an exit button. They share no state with each other but ask the injected
 * `TimeRaces`, whose `Cooldown` is null when no wait is left. Each subscribes in `OnEnabled` and
 * from then on follows events or the clock.
 */
#include "core/data/tables/rows/LevelData.h"
#include "core/hub/SoundManager.h"
#include "core/hub/events/FormulaCar.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Upgrades.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "core/interfaces/IRaceFunnelDataProvider.h"
#include "core/time/IStopwatch.h"
#include "core/time/TimeLeft.h"
#include "core/util/FormatTime.h"
#include "core/vocabulary/Presentation.h"
#include "core/vocabulary/Races.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Registry.h"
#include "platform/tasks/Waits.h"
#include "platform/ui/Button.h"
#include "platform/ui/Label.h"
#include "races/entry/RivalRaces.h"
#include "races/entry/TimeRaces.h"

namespace Hub = Managers::EventManager;

namespace Race {

/// The way to the races. Its badge says that the car is strong enough for the next one, and that one may
/// race.
class IdleScreenRaceButton final : public Component {
public:
    Ref<SceneObject> notificationObject;
    FIELDS(notificationObject)

private:
    void OnEnabled() override {
        Listen(Need<Button>().onClick, &IdleScreenRaceButton::Open);
        Listen(Hub::OnUpgraded, &IdleScreenRaceButton::Check);
        // Needed at each enabling, since `OnDisabled` has cancelled the wait that would have
        // brought the badge back.
        Check();
    }
    void OnDisabled() override { _checking.Cancel(); }

    void Open() {
        // While a race car is in the way, the press does nothing.
        if (!Hub::IsRaceCarInTheWay()) Hub::ChangeScreen(ScreenType::RaceProgressPopup);
    }

    void Check() {
        // An upgrade may come while an earlier `ShowBadge` still waits for the cooldown, so the
        // source is renewed before its token goes to the next one.
        _checking.Renew();
        ShowBadge(_checking.Token()).Forget();
    }
    Task<> ShowBadge(CancelToken token) {
        // During a cooldown the badge goes off and the coroutine waits, then falls through to the
        // same check as without one. Car and race are read after the wait, so upgrades made
        // meanwhile count.
        if (timeRaces->Cooldown()) {
            notificationObject->SetActive(false);
            co_await Until([this] { return !timeRaces->Cooldown(); }, token);
        }
        // The race is tested first, so the ratings aren't compared when none is available. An
        // equal rating is enough: a car of 350 gets the badge for a race of 350.
        notificationObject->SetActive(raceFunnel->GetAvailableFunnelData() &&
                                      static_cast<float>(levelSettings->GetCarRating()) >=
                                          raceFunnel->GetCurrentRaceRating());
    }

    Inject<RaceFunnel::Interface::IRaceFunnelDataProvider> raceFunnel{this};
    Inject<Interfaces::ILevelSettingsProvider> levelSettings{this};
    Inject<TimeRaces> timeRaces{this};
    CancelSource _checking;
};
REGISTER(IdleScreenRaceButton)

/// How long the next race has to wait.
class MoneyRaceFreeTimeIndicator final : public Component {
public:
    Ref<Label> availableDurationLabel;
    Ref<SceneObject> readyLabelObject;
    FIELDS(availableDurationLabel, readyLabelObject)

private:
    void OnEnabled() override { TellTimeLeft(*this, &MoneyRaceFreeTimeIndicator::Show); }
    void Show() {
        // Asked once per call, so the two labels can't disagree: either the time shows or the
        // ready label does.
        const auto cooldown = timeRaces->Cooldown();
        availableDurationLabel->Object().SetActive(cooldown != nullptr);
        readyLabelObject->SetActive(!cooldown);
        if (cooldown) availableDurationLabel->SetText(Utilities::FormatTimeLong(cooldown->RemainingTime()));
    }
    Inject<TimeRaces> timeRaces{this};
};
REGISTER(MoneyRaceFreeTimeIndicator)

/// Leaves the race from the settings. It gives nothing then.
class SettingsRaceButtonArea final : public Component {
public:
    Ref<Button> exitRaceButton;
    FIELDS(exitRaceButton)

private:
    void OnEnabled() override {
        Listen(exitRaceButton->onClick, &SettingsRaceButtonArea::ExitRace);
        Listen(raceActive->OnValueChanged, &SettingsRaceButtonArea::Show);
        // The listener hears changes alone, so the present value is applied by hand. Otherwise
        // settings opened in the middle of a race could show the button in a stale state.
        Show(raceActive->Value());
    }
    void Show(bool isRacing) { exitRaceButton->Object().SetActive(isRacing); }
    void ExitRace() {
        // One may leave while the countdown still sounds, so it is stopped before the race is.
        Managers::SoundManager::StopUISound(SoundType::Countdown);
        // Any mode other than `Rivalry` is left through `TimeRaces`, so a new mode with its own
        // way out needs a case here.
        raceMode->Value() == RaceMode::Rivalry ? rivalRaces->Abandon() : timeRaces->Leave();
    }
    Inject<GenericParameter<bool>> raceActive{this, "RaceActive"};
    Inject<GenericParameter<RaceMode>> raceMode{this, "RaceMode"};
    Inject<TimeRaces> timeRaces{this};
    Inject<Rival::RivalRaces> rivalRaces{this};
};
REGISTER(SettingsRaceButtonArea)

}  // namespace Race
