/*
 * Flies icons from a source to a counter and makes the counter climb as they land.
 * AnimateCurrencyTransfer launches the icons at intervals and waits for them; each FlyIcon moves
 * one icon, runs the landing callback and lowers the rest that all copies of the flight share. The
 * text is the present balance less what hasn't landed, so flights to one counter can overlap.
 * TakeFromCounters comes before the animation, so that the climb starts from the lower number.
 */
#include "economy/fly/CurrencyFlyAnimatorService.h"

#include <algorithm>
#include <glm/geometric.hpp>
#include <glm/gtc/quaternion.hpp>

#include "assets/ProjectBuilder.h"
#include "core/data/looks/UISpriteMappingSO.h"
#include "core/data/rewards/RewardKind.h"
#include "core/hub/SoundManager.h"
#include "core/hub/events/Currencies.h"
#include "core/util/CurrencyFormatter.h"
#include "core/vocabulary/Presentation.h"
#include "economy/fly/FlyObjectFactory.h"
#include "platform/motion/Tween.h"
#include "platform/random/Random.h"
#include "platform/tasks/All.h"
#include "platform/tasks/Waits.h"
#include "platform/text/Format.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/Image.h"

namespace Hub = Managers::EventManager;
using Utilities::CurrencyFormatter;

namespace {

constexpr float duration = 0.5f;  // of a flight, seconds

bool IsWritten(const CurrencyUIBinding& counter) {
    return counter.counter && !counter.currencyStringFormat.empty();
}
// A kind without a balance uses the amount of the flight instead: of 10 with a rest of 4, it shows
// 6 if nothing else is on its way to the same counter.
double Landed(const CurrencyFlight& flight) {
    return flight.reward->Landed(FlyObjectFactory::Balance(flight.type).value_or(flight.amount));
}
void ShowLanded(const CurrencyFlight& flight, const CurrencyUIBinding& counter) {
    if (!IsWritten(counter)) return;
    const double landed = Landed(flight);
    const bool isEmptyStack = landed == 0 && RewardKind::Of(flight.type).IsChest();  // it has no number
    counter.counter->SetText(
        isEmptyStack ? "" : Text::Format(counter.currencyStringFormat, CurrencyFormatter::Format(landed)));
}

/// An icon out of its pool, for as long as it flies.
class Icon {
public:
    Icon(RewardType type, RectTransform& parent, glm::vec3 from)
        : object(&ProjectBuilder::GetObjectFromPool("CurrencyIcon", {.parent = &parent.Object()})) {
        object->Need<Image>().SetSprite(
            Scriptables::UISpriteMappingSO::Instance().GetSpriteByRewardType(type));
        object->transform.SetLocalScale(0);
        object->transform.SetPosition(from);
    }
    ~Icon() {
        if (!object) return;  // gone with its screen
        // Tweens go before the release, since the pool can hand the object out again and an old
        // tween would then move the new icon.
        Tween::KillAll(object);
        ProjectBuilder::ReleaseObjectToPool(*object);
    }
    Icon(const Icon&) = delete;

    Ref<SceneObject> object;
};

}  // namespace

Task<> CurrencyFlyAnimatorService::AnimateCurrencyTransfer(CurrencyFlight flight,
                                                           CurrencyFlyOptions options) {
    const Counter* found = registry->Find(flight.type, flight.screen);
    if (!found) co_return;
    // A copy, so that the overrides below leave the registered counter alone and a panel that
    // registers anew doesn't change a flight under way.
    Counter counter = *found;
    if (options.overrideTarget) counter.target = options.overrideTarget;
    if (options.overrideText) counter.counter = options.overrideText;
    // Joins the caller's token with that of this service, so that either of them ends the flight.
    options.token = CancelSource({options.token, _animations.Token()}).Token();
    const Transfer transfer{flight, std::move(options), counter};
    const CancelToken& token = transfer.options.token;

    // However this ends, the counter shows it.
    struct Settle {
        const Transfer& transfer;
        explicit Settle(const Transfer& transfer) : transfer(transfer) { Hub::FlyingRewards++; }
        // The rest becomes 0 before the text is written, else the counter would stay short of what
        // is still in the air. As a destructor it also runs when a wait throws, and transfer,
        // declared earlier, is still alive then.
        ~Settle() {
            Hub::FlyingRewards--;
            transfer.flight.reward->rest = 0;
            ShowLanded(transfer.flight, transfer.counter);
        }
    } const settle(transfer);

    std::vector<Task<>> icons;
    co_await Seconds(transfer.counter.delayBetweenCurrencies, token);
    for (int number = 1; number <= flight.icons; number++) {
        icons.push_back(FlyIcon(transfer, number));
        co_await Seconds(transfer.counter.delayBetweenCurrencies, token);
    }
    // All icons are launched by now, but some may still be in the air. An exception from one of
    // them skips onComplete and the event below.
    for (Task<>& icon : icons) co_await icon;
    if (transfer.options.onComplete) transfer.options.onComplete();
    Hub::CurrencyFlyCompleted(flight.type);
}

void CurrencyFlyAnimatorService::TakeFromCounters(const CurrencyFlight& flight) const {
    // Without a balance there is no number to lower. For the others the reward is already among
    // the unlanded ones, so that writing the text anew leaves it out.
    if (!RewardKind::Of(flight.type).balance) return;
    for (const Counter* counter : registry->FindAll(flight.type)) ShowLanded(flight, *counter);
}

Task<> CurrencyFlyAnimatorService::FlyIcon(const Transfer& transfer, int number) {
    const auto& [flight, options, counter] = transfer;
    // Without a place to fly in or to, this icon is skipped together with its callback and sound;
    // the end of the transfer still settles the number.
    if (!counter.parent || !counter.target) co_return;
    const glm::vec3 to = counter.target->Place().Position();
    {
        // The block around it ends before Land, so the icon is back in its pool when the callback
        // runs.
        const Icon icon(flight.type, *counter.parent, flight.from);
        // First it is thrown away from where it is to go.
        const glm::vec3 way = to - flight.from;
        // Where source and target coincide there is no direction, and normalizing a zero vector
        // would give NaN; up takes its place.
        const glm::vec3 back = glm::length(way) > 0 ? -glm::normalize(way) : glm::vec3(0, 1, 0);
        const float angle = glm::radians(random->Range(-75.0f, 75.0f));
        const Canvas* canvas = counter.parent->GetCanvas();
        // With the target straight below, the icon is thrown 40 to 80 units, times the canvas
        // scale, within 75 degrees to either side of straight up.
        const float distance = random->Range(40.0f, 80.0f) * (canvas ? canvas->Scale() : 1);
        const glm::vec3 aside = flight.from + distance * (glm::angleAxis(angle, glm::vec3(0, 0, 1)) * back);
        Tween::Scale(icon.object, counter.scaleFactor, 0.33f).Ease(Ease::OutCirc);
        co_await Tween::Position(icon.object, aside, 0.15f).Ease(Ease::OutQuad).Wait(options.token);
        if (icon.object) {  // else its screen has taken it along, and it lands at once
            co_await Tween::Position(icon.object, to, duration * counter.animationSpeedMultiplier)
                .Ease(Ease::InOutCubic)
                .Wait(options.token);
        }
    }
    // The last one is told by its number in the launch, not by the order of arrival.
    Land(transfer, number == flight.icons);
    Managers::SoundManager::PlaySound(SoundType::Tick);

    // Of 100 in 5 icons each share is 20: the second leaves a rest of 60, and its count runs from
    // 80 down to 60, which the label shows as a climb. The division is sound because an icon flies
    // only if flight.icons is at least 1.
    const double share = flight.amount / flight.icons, rest = share * (flight.icons - number);
    const RewardKind& kind = RewardKind::Of(flight.type);
    if (IsWritten(counter) && kind.balance && !kind.IsChest()) {  // chests and upgrades count one by one
        Tween::KillAll(counter.counter);
        const auto count = [flight = flight, label = counter.counter.Get()](double left) {
            // Counts of neighbouring icons can overlap, so the smaller rest wins; else an older
            // count would raise it again and the number would jump back.
            flight.reward->rest = std::min(flight.reward->rest, left);
            label->SetText(CurrencyFormatter::Format(Landed(flight)));
        };
        co_await Tween::Value(counter.counter, count, rest + share, rest, counter.delayBetweenCurrencies)
            .Ease(Ease::Linear)
            .Wait(options.token);
    }
    // Kinds that skipped the count above drop to their new rest here in one step.
    flight.reward->rest = std::min(flight.reward->rest, rest);
    ShowLanded(flight, counter);
}

void CurrencyFlyAnimatorService::Land(const Transfer& transfer, bool isLast) {
    const RewardKind& kind = RewardKind::Of(transfer.flight.type);
    // The kind's own callback takes precedence: everyFlyComplete is called only for kinds that
    // have none.
    if (kind.landed) {
        kind.landed(isLast);
    } else if (transfer.options.everyFlyComplete) {
        transfer.options.everyFlyComplete();
    }
}
