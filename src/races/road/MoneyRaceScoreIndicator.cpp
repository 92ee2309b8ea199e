/*
 * Counts and shows the score of a money race, and shows the best score on a label of its own. A
 * throttle press after the launch starts Cycle, which fills the bar, books the points through
 * AddPoints, drains the bar and begins again; a release cancels it. The score itself lives in the
 * shared parameter moneyRaceScore, while the label runs after it in a tween. PreInit has to come
 * before the launch, as it clears the score and fetches the period limits.
 */
#include <algorithm>

#include "core/data/tables/rows/Races.h"
#include "core/hub/RaceEventManager.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Races.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/interfaces/IRaceFunnelDataProvider.h"
#include "core/parameters/GenericParameter.h"
#include "platform/data/Registry.h"
#include "platform/math/Normalize.h"
#include "platform/motion/Tween.h"
#include "platform/tasks/Waits.h"
#include "platform/text/Format.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

namespace Hub = Managers::EventManager;
using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace Race {

/// The score of a race for money. While the player accelerates a bar fills, the sooner the faster he drives;
/// each time it is full he gets his speed times his gear.
class MoneyRaceScoreIndicator final : public Component {
public:
    Ref<Label> scoreText, gearMultiplierText;
    Ref<Image> periodIndicator, gearRpmIndicator;
    FIELDS(scoreText, gearMultiplierText, periodIndicator, gearRpmIndicator)

private:
    void OnEnabled() override {
        Listen(carThrottleInput->OnValueChanged, &MoneyRaceScoreIndicator::ThrottleInputUpdated);
        Listen(gear->OnValueChanged, &MoneyRaceScoreIndicator::GearValueUpdated);
        Listen(rpmNormalization->OnValueChanged,
               [this](float share) { gearRpmIndicator->SetFillAmount(share); });
        Listen(Hub::RaceLaunched, &MoneyRaceScoreIndicator::RaceLaunched);
        Listen(RaceHub::RaceStarted, &MoneyRaceScoreIndicator::RaceLaunched);
        Listen(Hub::StartGame, &MoneyRaceScoreIndicator::PreInit);
        Listen(RaceHub::RacePreStarted, &MoneyRaceScoreIndicator::PreInit);
    }
    // The tween may be cut off halfway through its count, so the label is set to the booked score.
    void OnDisabled() override {
        _cycle.Cancel();
        _textTween.Kill();
        SetScore(moneyRaceScore->Value());
    }

    void PreInit() {
        _raceLaunched = false;
        moneyRaceScore->SetValue(0);
        SetScore(0);
        gearMultiplierText->SetText("x1");
        std::tie(_periodMin, _periodMax) = gameSettings->GetMoneyRaceIntervals();
    }
    void RaceLaunched() { _raceLaunched = true; }

    void ThrottleInputUpdated(bool held) {
        if (!_raceLaunched) return;
        // Ends the running cycle on a release, and on a press makes sure that no second one fills
        // the same bar.
        _cycle.Renew();
        if (held) Cycle(_cycle.Token()).Forget();
    }

    void SetScore(float value) { scoreText->SetText(Text::Format("{0:F0}", value)); }
    void GearValueUpdated(int value) {
        // The limits are for the label alone: AddPoints multiplies by the gear as it is.
        gearMultiplierText->SetText(Text::Format("x{0}", std::clamp(value, 1, 10)));
    }

    // The period shrinks evenly from its maximum at speed 50 to its minimum at 250. With limits of
    // 0.1 and 1 second, a speed of 150 gives 0.1 + 0.9 * 0.5 = 0.55 seconds.
    float CalculatePeriod() const {
        const float pace = Normalize(speed->Value(), 50, 250, 0, 1);
        return _periodMin + (_periodMax - _periodMin) * (1 - pace);
    }

    /// It goes on until the throttle is released; the next press fills the bar from there.
    Task<> Cycle(CancelToken token) {
        for (;;) {
            // Fixed for one filling; a change of speed shows in the next.
            const float period = CalculatePeriod();
            const auto fill = [this, period](float seconds) {
                _periodCurrent = seconds;
                // Seconds kept from a slower drive can exceed the new period: 0.8 of 0.55 would be
                // 1.45, so the bar is held at 1.
                periodIndicator->SetFillAmount(std::min(1.0f, seconds / period));
            };
            co_await Tween::Value(this, fill, _periodCurrent, period, period).Ease(Ease::Linear).Wait(token);
            co_await NextFrame(token);
            AddPoints(period);
            // A tenth of the period just filled, so it must be read before the reset: 0.55 seconds
            // give 0.055, while 0.3 are raised to 0.05.
            const float pause = std::clamp(_periodCurrent * 0.1f, 0.05f, 1.0f);
            // Reset before the bar drains, so that a release during the pause lets the next press
            // start from empty.
            _periodCurrent = 0;
            co_await Tween::Value(periodIndicator, &Image::FillAmount, &Image::SetFillAmount, 0, pause)
                .Wait(token);
        }
    }

    // Speed and gear count as they are when the bar is full: 120 in third gear gives 360 points.
    void AddPoints(float period) {
        const float points = speed->Value() * static_cast<float>(gear->Value());
        _textTween.Kill();
        // It starts from the booked score, so it is built before the new sum is stored. Its time
        // is shorter than the period, 0.34 seconds for 0.55, to let the count end before the next
        // points at a steady speed.
        _textTween = Tween::Value(this, &MoneyRaceScoreIndicator::SetScore, moneyRaceScore->Value(),
                                  moneyRaceScore->Value() + points, period / 1.6f)
                         .Ease(Ease::OutSine);
        moneyRaceScore->SetValue(moneyRaceScore->Value() + points);
        Hub::DisplayMoneyRacePoints(points);
    }

    Inject<GenericParameter<float>> speed{this, "Speed"};
    Inject<GenericParameter<int>> gear{this, "Gear"};
    Inject<GenericParameter<bool>> carThrottleInput{this, "CarThrottleInput"};
    Inject<GenericParameter<float>> rpmNormalization{this, "RpmNormalization"};
    Inject<GenericParameter<float>> moneyRaceScore{this, "MoneyRaceScore"};
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};

    bool _raceLaunched = false;
    float _periodMin = 0.1f, _periodMax = 1;  // seconds
    // Kept in seconds, not as a share, and not cleared by a release.
    float _periodCurrent = 0;                 // how far the bar is
    Tween _textTween;
    CancelSource _cycle;
};
REGISTER(MoneyRaceScoreIndicator)

/// The best score so far, which the money of the race goes by.
class MoneyRaceHighScoreIndicator final : public Component {
public:
    Ref<Label> highScoreLabel;
    FIELDS(highScoreLabel)

private:
    // Read once on enabling, so a new record shows when the label is next enabled. Without a race
    // for the level it shows 0.
    void OnEnabled() override {
        const MoneyRaceData* race = moneyRace->GetAvailableFunnelData();
        highScoreLabel->SetText(Text::Format("{0:F0}", race ? race->GetPlayerHighScore() : 0));
    }
    Inject<RaceFunnel::Interface::IMoneyRaceDataProvider> moneyRace{this};
};
REGISTER(MoneyRaceHighScoreIndicator)

}  // namespace Race
