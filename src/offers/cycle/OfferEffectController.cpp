#include "core/hub/events/Offers.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Offers.h"
#include "offers/cycle/IncomeBoost.h"
#include "offers/cycle/TimedEffects.h"
#include "platform/data/OrderedMap.h"
#include "platform/data/Registry.h"
#include "platform/tasks/Waits.h"

namespace Hub = Managers::EventManager;

/// Says what the effects of offers multiply by, for as long as they are on. Races know none of them.
class OfferEffectController final : public Component {
public:
    OrderedMap<OfferType, bool> offerStatus;  // whether each is on
    FIELDS(offerStatus)

private:
    void OnEnabled() override {
        Listen(Hub::GetOfferStatus, &OfferEffectController::GetOfferStatus);
        Listen(Hub::GetOfferEffect, &OfferEffectController::GetOfferEffect);
        Listen(Hub::RewardedEffectActivated, &OfferEffectController::EffectActivated);
        Listen(Hub::RewardedOfferCounterExpired, &OfferEffectController::OnOfferCounterExpired);
    }
    void OnStarted() override { TellWhatRunsOn().Forget(); }

    /// The idle screen may show before the time is known, and until then no countdown runs.
    Task<> TellWhatRunsOn() {
        co_await Until(&StopwatchLib::Stopwatch::IsInitialized);
        if (GetOfferStatus(OfferType::IncomeBoost)) Hub::IncomeBoostStatusChanged();
    }

    /// Several offers can give the same effect. While the countdown of its name runs, it is on, whichever
    /// other one ends.
    bool GetOfferStatus(OfferType type) {
        return offerStatus.Get(type) || TimedEffects::Remaining(NameOf(type)) > TimeSpan();
    }
    float GetOfferEffect(OfferType type) {
        if (raceActive->Value() || !GetOfferStatus(type)) return 1;
        switch (type) {
            case OfferType::IncomeBoost:
                return IncomeBoost::Multiplier();
            case OfferType::PerformanceBoost:
                return gameSettings->GetPerformanceBoostMultiplier();
            case OfferType::DoubleStamina:
                return gameSettings->GetStaminaBoostMultiplier();
            default:
                return 1;
        }
    }
    void EffectActivated(OfferType type) { Switch(type, true); }
    void OnOfferCounterExpired(OfferType type) { Switch(type, false); }
    void Switch(OfferType type, bool on) {
        offerStatus[type] = on;
        if (type == OfferType::IncomeBoost) Hub::IncomeBoostStatusChanged();
    }

    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<GenericParameter<bool>> raceActive{this, "RaceActive"};
};

REGISTER(OfferEffectController)
