/*
 * Turns a payment into flying coins and books a share of the money when each one lands. A pool of
 * idle coins is filled at creation; `Animate` takes coins out, `Fly` moves them and `Arrive` puts
 * them back. Money in flight is kept in the stored `Owed` sum, which rises at take-off and falls
 * at landing. The panel at the end redraws the balance when the hub reports a change.
 */
#include "races/workshop/hud/CurrencyTweener.h"

#include <algorithm>

#include "core/hub/RaceEventManager.h"
#include "core/vocabulary/Races.h"
#include "platform/data/Registry.h"
#include "platform/motion/Tween.h"
#include "platform/random/Random.h"
#include "platform/ui/Label.h"
#include "platform/ui/RectTransform.h"
#include "races/rival/sound/AudioManager.h"
#include "races/workshop/data/CurrencyDataSO.h"
#include "races/workshop/text/CalcUtils.h"

using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace RaceMechanics::Scripts::UI {

REGISTER(CurrencyTweener)

void CurrencyTweener::OnCreated() {
    // The copies stay hidden until they are needed. Their number limits how many coins can be in
    // the air, across overlapping payments too.
    for (int i = 0; i < maxCurrency; i++) {
        SceneObject& copy = Copy(coin->Root(), &Object());
        copy.SetActive(false);
        _currencyQueue.push_back(copy.GetComponent<RectTransform>());
    }
    Pay(Owed());
    Owed() = 0;
}

void CurrencyTweener::Animate(glm::vec3 startPosition, int amount, float totalMoney, glm::vec2 sizeDelta) {
    const int flying = std::clamp(amount, 0, static_cast<int>(_currencyQueue.size()));
    // Divides by the coins asked for, not by those that are idle. For 500 in 10 coins a share is
    // 50; with 4 idle coins, 200 flies and 300 is paid at once below. An amount of 0 pays the
    // whole sum at once.
    const float share = flying > 0 ? totalMoney / static_cast<float>(amount) : 0;
    for (int i = 0; i < flying; i++) {
        const Ref<RectTransform> next = _currencyQueue.back();
        _currencyQueue.pop_back();
        next->Object().SetActive(true);
        next->SetSizeDelta(sizeDelta);
        next->Place().SetPosition(startPosition);
        Fly(next, startPosition, share).Forget();
    }
    const double inCoins = static_cast<double>(share) * flying;
    Owed() += inCoins;
    Pay(totalMoney - inCoins);
}

void CurrencyTweener::Animate(const RectTransform& icon, int money) {
    Animate(icon.Place().Position(), 10, static_cast<float>(money), icon.Size());
}

Task<> CurrencyTweener::Fly(Ref<RectTransform> flying, glm::vec3 start, float share) {
    constexpr glm::vec2 sizeAtCounter(62.6304f, 65.8092f);
    const float seconds = random->Range(minAnimationDuration, maxAnimationDuration);
    const glm::vec3 aside(random->Range(-spread, spread), random->Range(-spread, spread), 0);
    co_await Tween::Position(flying, start + aside, seconds * 0.25f).Wait();
    // Not awaited, so it runs beside the flight. With a duration of 1 second the coin drifts aside
    // for 0.25 s, then flies for 1 s and changes its size in the second half of that.
    Tween::Value(flying, &RectTransform::SizeDelta, &RectTransform::SetSizeDelta, sizeAtCounter,
                 seconds * 0.5f)
        .Delay(seconds * 0.5f);
    co_await Tween::Position(flying, target->transform.Position(), seconds).Ease(ease).Wait();
    Arrive(*flying, share);
}

void CurrencyTweener::Arrive(RectTransform& arrived, float share) {
    constexpr auto shake = "CurrencyTargetShake";
    arrived.Object().SetActive(false);
    _currencyQueue.push_back(&arrived);
    // What leaves the debt enters the balance, so the two together keep their sum.
    Owed() += -share;
    Pay(share);
    // Coins can land in quick succession. Completing the running shake first lets the next one
    // start from the counter's resting scale.
    Tween::CompleteAll(shake);
    Tween::Shake(target, Moved::Scale, glm::vec3(0.2f), 0.1f, {.perSecond = 100}).Id(shake);
    if (const auto* audio = Audio::AudioManager::Instance()) audio->PlayEffect(Audio::SFXType::MONEYUI);
    RaceHub::SendHapticPulse(Extensions::HapticType::Light);
}

void CurrencyTweener::Pay(double money) {
    auto& balance = Scriptables::CurrencyDataSO::Instance();
    // Skips zero, and also the tiny negative rest that rounding can leave after the shares are
    // subtracted.
    if (money > 0) balance.SetMoneyAmount(balance.MoneyAmount() + money);
}

/// The money of the workshop.
class CurrencyPanel final : public Component {
public:
    Ref<Label> moneyText;
    FIELDS(moneyText)

private:
    void OnEnabled() override { Listen(RaceHub::MoneyAmountChanged, &CurrencyPanel::UpdateMoneyText); }
    // Fills the label once at the start, as the event tells just of later changes.
    void OnStarted() override { UpdateMoneyText(); }
    void UpdateMoneyText() {
        const double money = Scriptables::CurrencyDataSO::Instance().MoneyAmount();
        moneyText->SetText(Extensions::CalcUtils::FormatNumberMoney(money));
    }
};
REGISTER(CurrencyPanel)

}  // namespace RaceMechanics::Scripts::UI
