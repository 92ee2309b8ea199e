#include <algorithm>

#include "core/hub/EventManager.h"
#include "core/hub/SoundManager.h"
#include "core/interfaces/IAdManager.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/screens/IInitializable.h"
#include "core/util/GameUtilities.h"
#include "core/vocabulary/Cards.h"
#include "core/vocabulary/Offers.h"
#include "core/vocabulary/Presentation.h"
#include "offers/cycle/TimedEffects.h"
#include "platform/data/Registry.h"
#include "platform/tasks/Waits.h"
#include "platform/text/NumberFormat.h"
#include "platform/ui/Button.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

using Hub = Managers::EventManager;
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
        if (_backupRemainingTime > TimeSpan())
            TimedEffects::Lengthen(key, std::exchange(_backupRemainingTime, {}));
        _countdown.Renew();
        Run(_countdown.Token()).Forget();
    }

private:
    static constexpr const char* key = "IncomeBoost";

    void OnEnabled() override {
        Listen(button->onClick, &IncomeBoostButton::OnButtonClick);
        Listen(Hub::OnVaultUnlocked, &IncomeBoostButton::Initialize);
        Listen(Hub::OnVaultTypeUpgraded, &IncomeBoostButton::Initialize);
    }
    void OnDisabled() override {
        _countdown.Cancel();
        if (Stopwatch::IsInitialized()) _backupRemainingTime = TimedEffects::Remaining(key);
    }
    void OnDestroyed() override { Hub::IncomeBoostMultiplier = 1; }

    /// Minutes that an ad adds.
    float Duration() const {
        return gameSettings->GetIncomeBoostData().first +
               Hub::GetCardEffectValue(CardUpgradeType::AdBoostDuration) / 60;
    }
    static float Multiplier() { return Hub::GetCardEffectValue.Or(2, CardUpgradeType::AdBoostMultiplier); }

    Task<> Run(CancelToken token) {
        ShowOffer();
        if (!Stopwatch::IsInitialized()) co_await Until(&Stopwatch::IsInitialized, token);
        ShowOffer();
        const TimeSpan total = TimedEffects::Remaining(key);
        for (TimeSpan left = total; left > TimeSpan(); left = TimedEffects::Remaining(key)) {
            Hub::IncomeBoostMultiplier = Multiplier();
            _activeDurationText->SetText(Utilities::GameUtilities::FormatTime(left));
            if (fillImage)
                fillImage->SetFillAmount(
                    static_cast<float>(std::min(1.0, left.TotalSeconds() / total.TotalSeconds())));
            co_await Seconds(1, token);
        }
        _activeDurationText->SetText("");
        if (fillImage) fillImage->SetFillAmount(0);
        Hub::IncomeBoostMultiplier = 1;
        if (total > TimeSpan()) Hub::IncomeBoostStatusChanged();
    }
    void ShowOffer() const {
        _boostMultiplierText->SetText("Boost  x" + ToLocalText(Multiplier()));
        _boostDurationText->SetText("+" + ToLocalText(Duration(), "F1") + " min");
    }

    void OnButtonClick() {
        adName->SetValue("rwIdleIncomex2");
        adManager->ShowReward({.onSuccess = [boost = Ref(this)] {
            if (boost) boost->OnRewardedSuccess();
        }});
    }
    void OnRewardedSuccess() {
        Stopwatch::Create(key, TimedEffects::Remaining(key) + TimeSpan::FromMinutes(Duration()));
        Initialize();
        Managers::SoundManager::PlaySound(SoundType::Success);
        Hub::IncomeBoostStatusChanged();
    }

    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<Managers::IAdManager> adManager{this};
    Inject<GenericParameter<std::string>> adName{this, "adName"};
    TimeSpan _backupRemainingTime;
    CancelSource _countdown;
};

REGISTER(IncomeBoostButton)
