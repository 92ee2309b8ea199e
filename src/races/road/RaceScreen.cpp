/*
 * Four components show a road race, and one of them also ends it. They don't call one another, but
 * meet in the events of two hubs and in named parameters such as RaceMode and RaceProgress. A
 * start event resets the bar and the buttons, and the launch then fades the panels in and wakes
 * the buttons. In a race for money the clock waits for Hub::RaceLaunch, counts down and sends
 * Hub::StopAllCars, which the bar answers with its last words. Then the clock has the money paid,
 * announces the finish and changes the screen.
 */
#include <DeveloperBuild.h>

#include <algorithm>
#include <cmath>

#include "core/hub/DebugAction.h"
#include "core/hub/RaceEventManager.h"
#include "core/hub/SoundManager.h"
#include "core/hub/events/Driving.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Pause.h"
#include "core/hub/events/Races.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/IRaceFunnelDataProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/screens/CanvasUtilities.h"
#include "core/screens/IInitializable.h"
#include "core/util/FormatTime.h"
#include "core/vocabulary/Presentation.h"
#include "core/vocabulary/Races.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Registry.h"
#include "platform/math/Normalize.h"
#include "platform/motion/Tween.h"
#include "platform/tasks/Waits.h"
#include "platform/text/Format.h"
#include "platform/ui/Button.h"
#include "platform/ui/CanvasGroup.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "platform/ui/RectTransform.h"
#include "races/result/RaceResults.h"

namespace Hub = Managers::EventManager;
using Managers::SoundManager;
using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace Race {

/// What shows over the road during a race: one panel for races for money, one for those against a rival.
class RaceScreen final : public Component, public Interfaces::IInitializable {
public:
    Ref<SceneObject> moneyRacePanel, rivaRacePanel;
    FIELDS(moneyRacePanel, rivaRacePanel)

    void Initialize() override {
        // Both panels are optional, and are chosen anew at each RacePreStarted, as the mode may
        // have changed. A mode that is neither of the two hides both.
        if (moneyRacePanel) moneyRacePanel->SetActive(raceMode->Value() == RaceMode::TimeAgainst);
        if (rivaRacePanel) rivaRacePanel->SetActive(raceMode->Value() == RaceMode::Rivalry);
    }

private:
    void OnEnabled() override { Listen(RaceHub::RacePreStarted, &RaceScreen::Initialize); }

    Inject<GenericParameter<::RaceMode>> raceMode{this, "RaceMode"};
};
REGISTER(RaceScreen)

/// How far the race is, as a bar. Near the end it also tells the metres, large, and then how it ended.
class RaceProgressIndicator final : public Component {
public:
    Ref<Image> fillerImage;
    float fillAmountMax = 0.893f;  // at the finish
    Ref<RectTransform> rivalRectTransform;
    float maxRectAnchorX = 0;  // of the rival, at the finish
    Ref<CanvasGroup> raceTopPanel, raceLeftPanel;
    Ref<Label> lastMetersLabel;
    FIELDS(fillerImage, fillAmountMax, rivalRectTransform, maxRectAnchorX, raceTopPanel, raceLeftPanel,
           lastMetersLabel)

private:
    void OnEnabled() override {
        Listen(raceProgress->OnValueChanged, &RaceProgressIndicator::UpdateProgress);
        // The hubs name the same steps differently: RaceStarted of Hub and RacePreStarted of
        // RaceHub reset the bar, RaceLaunched of Hub and RaceStarted of RaceHub fade the panels
        // in. RacePreStarted brings no distance, so 0 is passed, and the label stays hidden until
        // the cars are stopped.
        Listen(Hub::RaceStarted, &RaceProgressIndicator::RaceStarted);
        Listen(Hub::RaceLaunched, &RaceProgressIndicator::RaceLaunched);
        Listen(RaceHub::RacePreStarted, [this] { RaceStarted(0); });
        Listen(RaceHub::RaceStarted, &RaceProgressIndicator::RaceLaunched);
        Listen(Hub::StopAllCars, [this] {
            // Set first, because UpdateProgress chooses the label's words by it.
            _isOver = true;
            UpdateProgress();
        });
        if (!Hub::GameStarted) RaceStarted(0);  // else the last race shows until the next one begins
    }
    void OnDisabled() override {
        // A popup above the screen must not leave the panels half faded.
        _fadeTween.Complete();
        _leftFadeTween.Complete();
    }

    bool IsRivalry() const { return raceMode->Value() == RaceMode::Rivalry; }

    void RaceStarted(float distance) {
        // The distance counts only in a rivalry or when the funnel has data. Otherwise it is 0,
        // which hides the bar and keeps the metres away.
        _distance = IsRivalry() || raceFunnel->GetAvailableFunnelData() ? distance : 0;
        _isOver = false;
        if (rivalRectTransform) rivalRectTransform->Object().SetActive(IsRivalry());
        fillerImage->Object().Parent()->SetActive(IsRivalry() || _distance > 0);  // no bar without an end
        fillerImage->SetFillAmount(0);
        for (const Ref<CanvasGroup>& panel : {raceTopPanel, raceLeftPanel})
            if (panel) panel->SetAlpha(0);
        // Comes last, so that the bar, the rival's mark and the label follow the new _distance and
        // _isOver, not those of the race before.
        UpdateProgress();
    }

    void RaceLaunched() {
        _fadeTween = FadeIn(raceTopPanel);
        _leftFadeTween = FadeIn(raceLeftPanel);
    }
    // A panel that isn't set gives an empty tween. The others take input as soon as the fade
    // begins, not at its end.
    static Tween FadeIn(const Ref<CanvasGroup>& panel) {
        if (!panel) return {};
        panel->SetInteractable(true);
        panel->SetBlocksRaycasts(true);
        return Tween::Value(panel, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, 1, 1).Ease(Ease::OutQuad);
    }

    void UpdateProgress() {
        // Stretches the progress to the part of the image that the bar may fill: half way, with a
        // maximum of 0.893, gives 0.4465.
        fillerImage->SetFillAmount(Normalize(raceProgress->Value(), 0, 1, 0, fillAmountMax));
        if (IsRivalry() && rivalRectTransform)
            rivalRectTransform->SetAnchoredPosition(
                {Normalize(rivalRaceProgress->Value(), 0, 1, 0, maxRectAnchorX), 0});
        if (!lastMetersLabel) return;
        constexpr float nearTheEnd = 200;  // metres
        // With a _distance of 1000 and a progress of 0.857, about 143 metres are left. That is
        // within 200, so the label shows, rounded up to the next ten: "150 M".
        const float left = (1 - raceProgress->Value()) * _distance;
        // Without a finish line `left` is 0 all the time, so _distance is asked too. Otherwise
        // such a race would end with "FINISH!" instead of "TIME'S UP!".
        const bool hasFinished = _distance > 0 && left <= 0;
        lastMetersLabel->Object().SetActive(_isOver || (_distance > 0 && left <= nearTheEnd));
        lastMetersLabel->SetText(hasFinished ? "FINISH!"
                                 : _isOver   ? "TIME'S UP!"
                                             : Text::Format("{0} M", std::ceil(left / 10) * 10));
    }

    Inject<GenericParameter<float>> raceProgress{this, "RaceProgress"};
    Inject<GenericParameter<float>> rivalRaceProgress{this, "RivalRaceProgress"};
    Inject<GenericParameter<::RaceMode>> raceMode{this, "RaceMode"};
    Inject<RaceFunnel::Interface::IRaceFunnelDataProvider> raceFunnel{this};
    float _distance = 0;  // metres; 0 without a finish line
    bool _isOver = false;
    Tween _fadeTween, _leftFadeTween;
};
REGISTER(RaceProgressIndicator)

/// The clock of a race for money. At zero the cars roll out, and the race is won with the score it has.
class RaceFunnelTimer final : public Component {
public:
    Ref<Label> timeLabel;  // its parent is what shows and hides
    FIELDS(timeLabel)

private:
    void OnEnabled() override {
        // Whichever hub starts the clock, Count holds the first second back until Hub::RaceLaunch
        // is set.
        Listen(Hub::RaceStarted, &RaceFunnelTimer::StartTimer);
        Listen(RaceHub::RaceStarted, &RaceFunnelTimer::StartTimer);
        // Zero doesn't end the race on the spot: a count that is waiting out a second still takes
        // it off, arrives at -1 s and only then leaves its loop.
        if (DEVELOPER_BUILD)
            Listen(DebugAction("Open Win Screen", "RACE", Key('g'), HotkeyModifier::Shift),
                   [this] { _remainingTime = {}; });
    }
    // A popup above the screen doesn't stop the race, and so not its clock.
    void OnCreated() override {
        Listen(Hub::PauseGame, [this] { _pause = true; });
        Listen(Hub::ResumeGame, [this] { _pause = false; });
    }

    void StartTimer() {
        SoundManager::StopUISound(SoundType::Countdown);
        // Renewed before the mode is looked at, so that the count of an earlier race is given up
        // even if this one has no clock.
        _counting.Renew();
        const bool isTimed = raceMode->Value() == RaceMode::TimeAgainst;
        timeLabel->Object().Parent()->SetActive(isTimed);
        if (!isTimed) return;
        _remainingTime = TimeSpan::FromSeconds(moneyRace->GetCurrentRaceTime());
        // Has to precede Show: a race time below ten seconds starts the countdown sound right
        // there.
        _pause = _countDownSoundActive = false;
        Show();
        Count(_counting.Token()).Forget();
    }

    Task<> Count(CancelToken token) {
        co_await Seconds(0.1, token);
        co_await Until([] { return Hub::RaceLaunch; }, token);
        // A race of 60 seconds takes 60 rounds, and zero is still shown before the loop ends. A
        // race time of zero skips the loop, and the race ends as soon as it is launched.
        while (_remainingTime > TimeSpan()) {
            // The pause is looked at only here, between two seconds. One that has already begun is
            // still taken off when its wait ends.
            co_await Until([this] { return !_pause; }, token);
            co_await Seconds(1, token);
            if (!raceActive->Value()) co_return _beat.Kill();  // nothing may begin to tick any more
            _remainingTime = _remainingTime - TimeSpan::FromSeconds(1);
            Show();
        }
        co_await LatePhase(token);
        SoundManager::StopUISound(SoundType::Countdown);
        Hub::StopAllCars();
        Hub::RaceLaunch = false;  // also for a finger that stays down
        _beat.Kill();
        co_await Until([this] { return speed->Value() <= 5; }, token);
        // The player may have left while the car was rolling out, and then nothing is paid.
        if (!raceActive->Value()) co_return;
        // Paid before the wait of three seconds: who leaves during it keeps the money, but gets no
        // win screen.
        raceResults->PayMoneyRace();
        co_await Seconds(3, token);
        if (!raceActive->Value()) co_return;  // left meanwhile
        RaceHub::RaceFinished();
        Hub::ChangeScreen(ScreenType::RaceWinScreen);
        // Cleared last, so the race still counts as active when RaceFinished and the change of
        // screen are sent.
        raceActive->SetValue(false);
    }

    void Show() {
        timeLabel->SetText(Utilities::FormatTimeLong(_remainingTime));
        // Ten seconds are still white. With whole seconds, the red, the sound and the beat begin
        // at nine.
        const bool isLast = _remainingTime < TimeSpan::FromSeconds(10);
        timeLabel->SetColour(isLast ? Colour{1, 0, 0, 1} : Colour{1, 1, 1, 1});
        // A killed beat leaves the label at the size it had just reached, so the scale goes back
        // to 1 before the next beat starts from it.
        _beat.Kill();
        timeLabel->Place().SetLocalScale(1);
        if (!isLast) return;
        // The exchange starts the sound once in a race, not at each of the last seconds.
        // StartTimer clears the flag.
        if (!std::exchange(_countDownSoundActive, true)) SoundManager::PlayUISound(SoundType::Countdown);
        _beat = Tween::Scale(timeLabel, 1.07f, 0.5f).Ease(Ease::InOutSine).BackAndForth();
    }

    Inject<RaceFunnel::Interface::IMoneyRaceDataProvider> moneyRace{this};
    Inject<GenericParameter<::RaceMode>> raceMode{this, "RaceMode"};
    Inject<GenericParameter<bool>> raceActive{this, "RaceActive"};
    Inject<GenericParameter<float>> speed{this, "Speed"};
    Inject<RaceResults> raceResults{this};

    TimeSpan _remainingTime;
    bool _pause = false;
    bool _countDownSoundActive = false;
    Tween _beat;
    CancelSource _counting;
};
REGISTER(RaceFunnelTimer)

/// A button of the race that is dead until "GO!": a popup would end the countdown.
class RaceLaunchedButton final : public Component {
public:
    Ref<Button> button;
    FIELDS(button)

private:
    void OnEnabled() override {
        Listen(Hub::RaceStarted, [this] { button->SetInteractable(false); });
        Listen(Hub::RaceLaunched, [this] { button->SetInteractable(true); });
        Listen(RaceHub::RacePreStarted, [this] { button->SetInteractable(false); });
        Listen(RaceHub::RaceStarted, [this] { button->SetInteractable(true); });
        // The events may have passed while the button was disabled, so its state comes from
        // RaceLaunch. The clock clears that when time is up, so a button enabled afterwards stays
        // dead until the next launch.
        button->SetInteractable(Hub::RaceLaunch);
    }
};
REGISTER(RaceLaunchedButton)

}  // namespace Race
