/*
 * Turns learned perks into changed stats, parameters and flags, and takes the changes back when
 * they end. A perk without a condition is applied at once and stays; one with a condition waits
 * until a watched parameter meets it, and then Run applies its effects, times them and repeats
 * them after a cooldown. Every perk has one Work, which remembers what was applied so that the
 * same can be undone. ApplyEffect and RemoveApplied both go through UpdatePerkStatEffect, which
 * picks the place that an effect changes. PerkStats and the parameters are shared with others, so
 * Reset clears them at each initialization and on destruction.
 */
#include <algorithm>
#include <cmath>
#include <map>
#include <memory>

#include "core/hub/PerkStats.h"
#include "core/hub/events/Driving.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Perks.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "perks/PerkManager.h"
#include "platform/data/Registry.h"
#include "platform/random/Random.h"
#include "platform/tasks/Waits.h"

namespace Hub = Managers::EventManager;

namespace PerkSystem {

/// Lets the learned perks work: some always, others while the car does what they ask for, now and then or for
/// some seconds.
class PerkController final : public Component {
    /// A learned perk, with what it has changed by now.
    struct Work {
        PerkItem* perk;
        const PerkLevel* level = nullptr;  // none when it was forgotten
        // Points into the effects of level, so it must be emptied before level is replaced. An
        // effect stands here once at most, and the instant ones never do.
        std::vector<const PerkEffect*> applied;
        // conditionMet follows the latest value even during a run; isRunning keeps a second Run
        // from starting beside the first.
        bool conditionMet = false, isRunning = false;
        CancelSource source;

        bool IsConditional() const { return level && level->conditionType != ConditionType::None; }
    };

    void OnEnabled() override {
        Listen(Hub::PerksInitialized, &PerkController::InitializePerks);
        Listen(Hub::ApplyPerk, [this](PerkItem* perk) { Apply(*perk); });
        for (const Watched& each : watched)
            Listen(each.parameter->OnValueChanged, [this, &each](float value) {
                // The sign is dropped, so a drift to the left counts like one to the right. The
                // factor comes before the comparison: a Speed of 100 is tested as 160.934.
                OnParameterChanged(each.type, std::abs(value) * each.factor);
            });
        Listen(gear->OnValueChanged,
               [this](int value) { OnParameterChanged(ConditionType::Gear, static_cast<float>(value)); });
        Listen(nos->OnValueChanged,
               [this](int value) { OnParameterChanged(ConditionType::Nos, static_cast<float>(value)); });
    }
    void OnDestroyed() override { Reset(); }

    // The order matters: a waiting Run holds a reference to its Work, so it is cancelled before
    // the list lets go of it. Single effects are not taken back here, as the stats and flags are
    // cleared as a whole. The list is already empty when nos is set to 0, so that change can start
    // no perk.
    void Reset() {
        for (const auto& work : _works) work->source.Cancel();
        _works.clear();
        // A type that is not listed reads as 0 from the map, and Run takes 0 to mean that the perk
        // does not repeat.
        _cooldowns = {{PerkType::AutoRefuel, 1.0f},
                      {PerkType::RecklessDrift, 10.0f},
                      {PerkType::StaminaFreeze, 2.5f},
                      {PerkType::PerfectShift, 10.0f}};
        PerkStats::Reset();
        for (const Flag& flag : flags) flag.parameter->SetValue(false);
        nos->SetValue(0);
        largeOvertake->SetValue(0);
    }

    void InitializePerks() {
        Reset();
        for (PerkItem* perk : manager->Learned()) Apply(*perk);
    }

    // Serves for a new perk, a new level and a forgotten perk alike. The old effects go while the
    // old level is still in place, because UpdatePerkStatEffect asks it whether they were
    // conditional and so which store to change. A forgotten perk keeps its Work, with no level,
    // and does nothing.
    void Apply(PerkItem& perk) {
        auto place = std::ranges::find(_works, &perk, [](const auto& work) { return work->perk; });
        if (place == _works.end()) {
            _works.push_back(std::make_unique<Work>(Work{.perk = &perk}));
            place = _works.end() - 1;
        }
        Work& work = **place;
        work.source.Cancel();
        RemoveApplied(work);
        work.source.Renew();
        work.conditionMet = work.isRunning = false;
        work.level = perk.IsLearned() ? &perk.CurrentLevel() : nullptr;
        // Effects without a condition are applied without a roll; their percentage is not looked
        // at. A conditional level starts with the next change of its parameter.
        if (work.level && !work.IsConditional())
            for (const PerkEffect& effect : work.level->perkEffects) ApplyEffect(work, effect);
    }

    void OnParameterChanged(ConditionType type, float value) {
        for (const auto& work : _works) {
            if (!work->IsConditional() || work->level->conditionType != type) continue;
            work->conditionMet = work->level->IsMet(value);
            // isRunning is set before Run starts, so a parameter that its own effects change
            // cannot start it twice. While it runs, a new value just updates conditionMet.
            if (!work->conditionMet || std::exchange(work->isRunning, true)) continue;
            Run(*work, work->source.Token()).Forget();
        }
    }

    // One round applies the effects, waits out their duration, takes them back and waits for the
    // cooldown. With a duration of 3 s and a cooldown of 2.5 s a new round begins every 5.5 s as
    // long as the condition holds. Effects without a duration stay through the rounds, and
    // ApplyEffect skips them, while instant ones work anew each time.
    Task<> Run(Work& work, CancelToken token) {
        for (;;) {
            // A number of 40 leaves out an effect with 30 percent and lets one with 50 through, so
            // a rarer effect never comes without the more frequent ones of its level.
            const auto number = static_cast<float>(random->Range(0, 101));  // one for all that the level does
            for (const PerkEffect& effect : work.level->perkEffects)
                if (number <= effect.percentage) ApplyEffect(work, effect);
            // Read before anything is taken back. If the level subtracts 3 from a cooldown of 10,
            // this is 7; after RemoveApplied it would be 10 again.
            const float cooldown = _cooldowns[work.perk->perkType];  // as the level wants it
            // Asked after the effects were applied, so a Duration effect of the same level already
            // counts. When the roll let nothing lasting through, there is nothing to wait for.
            if (const float duration = Duration(*work.level); duration > 0 && !work.applied.empty()) {
                co_await Seconds(duration, token);
                RemoveApplied(work);
            }
            if (cooldown <= 0) break;
            co_await Seconds(cooldown, token);
            if (!work.conditionMet) break;
        }
        // Reached when the perk does not repeat or its condition has ended. What has no duration
        // holds until then, and isRunning stays set, so a perk without a cooldown works once each
        // time its condition is met.
        co_await Until([&work] { return !work.conditionMet; }, token);
        RemoveApplied(work);
        work.isRunning = false;
    }

    /// Seconds; 0 as long as the condition holds.
    static float Duration(const PerkLevel& level) {
        for (const PerkEffect& effect : level.perkEffects) {
            if (effect.effectType == EffectType::FreezeStamina)
                return PerkStats::Get(EffectType::FreezeStaminaDuration);
            if (effect.effectType == EffectType::Nos) return PerkStats::Get(EffectType::NosDuration);
        }
        return 0;
    }

    // One effect.

    static bool IsInstant(EffectType type) { return type == EffectType::Fuel || type == EffectType::Stamina; }

    void ApplyEffect(Work& work, const PerkEffect& effect) {
        if (std::ranges::find(work.applied, &effect) != work.applied.end()) return;
        if (!IsInstant(effect.effectType)) work.applied.push_back(&effect);
        UpdatePerkStatEffect(work, effect, false);
        Hub::ApplyEffect(effect.effectType, false);
    }
    void RemoveApplied(Work& work) {
        // The list is emptied before the loop, which goes over the old contents; whatever the
        // calls below set off finds nothing left to remove.
        for (const PerkEffect* effect : std::exchange(work.applied, {})) {
            UpdatePerkStatEffect(work, *effect, true);
            Hub::ApplyEffect(effect->effectType, true);
        }
    }

    // With remove it applies the opposite operation: Multiply by 1.5 makes 150 of 100, and taking
    // it back gives 100. Multiply and Divide need a value other than 0.
    static float CalculateModifiedValue(const PerkEffect& effect, float base, bool remove) {
        switch (effect.operationType) {
            case OperationType::Multiply:
                return remove ? base / effect.value : base * effect.value;
            case OperationType::Divide:
                return remove ? base * effect.value : base / effect.value;
            case OperationType::Add:
                return remove ? base - effect.value : base + effect.value;
            case OperationType::Subtract:
                return remove ? base + effect.value : base - effect.value;
            default:
                return base;
        }
    }

    void UpdatePerkStatEffect(const Work& work, const PerkEffect& effect, bool remove) {
        const auto change = [&](float& value) { value = CalculateModifiedValue(effect, value, remove); };
        // An effect with a flag is switched and done; it never reaches PerkStats.
        const auto flag = std::ranges::find(flags, effect.effectType, &Flag::type);
        if (flag != std::end(flags)) return flag->parameter->SetValue(!remove);
        switch (effect.effectType) {
            case EffectType::Stamina: {
                const float all = levelSettings->GetStartingStamina();  // seconds
                // The effect is worked out on the full stamina and turned into a share of it. With
                // 20 s and Multiply by 0.25 that is 5 / 20, so a value of 0.6 falls to 0.35; the
                // result is kept between 0 and 1.
                const float tired = staminaValue->Value() - CalculateModifiedValue(effect, all, false) / all;
                staminaManipulation->SetValue(true);
                staminaValue->SetValue(std::clamp(tired, 0.0f, 1.0f));
                return staminaManipulation->SetValue(false);
            }
            case EffectType::Fuel: {
                // Worked out from the fuel of the level, not from what is left: with 40 and
                // Multiply by 0.1 it is 4, which PerfectShift takes away and other perks add.
                const float amount = CalculateModifiedValue(effect, levelSettings->GetFuel(), false);
                const bool isPrice = work.perk->perkType == PerkType::PerfectShift;
                return fuel->SetValue(fuel->Value() + (isPrice ? -amount : amount));
            }
            case EffectType::Cooldown:
                return change(_cooldowns[work.perk->perkType]);
            // Changes a stat that Duration reads later, and just for these perk types; on another
            // perk the effect does nothing.
            case EffectType::Duration:
                if (work.perk->perkType == PerkType::ShiftBoost)
                    change(PerkStats::Main(EffectType::NosDuration));
                if (work.perk->perkType == PerkType::StaminaFreeze ||
                    work.perk->perkType == PerkType::StaminaFreezeTime)
                    change(PerkStats::Main(EffectType::FreezeStaminaDuration));
                return;
            default:
                break;
        }
        // Effects with a condition are kept apart from the lasting ones. The same choice must be
        // made when adding and removing, which is why the level may not change in between.
        change(work.IsConditional() ? PerkStats::Conditional(effect.effectType)
                                    : PerkStats::Main(effect.effectType));
        // Hands the new total on to those who watch the parameter. The cast cuts off the fraction:
        // 1.9 becomes 1. Setting nos also reaches OnParameterChanged and may start a perk that
        // waits for it.
        if (effect.effectType == EffectType::Nos)
            nos->SetValue(static_cast<int>(PerkStats::Get(EffectType::Nos)));
        if (effect.effectType == EffectType::LargeOvertake)
            largeOvertake->SetValue(static_cast<int>(PerkStats::Get(EffectType::LargeOvertake)));
        if (!Hub::GameStarted) return;  // what builds the world asks for the rest
        if (effect.effectType == EffectType::TrafficDensity) Hub::AddNpcToTraffic();
        constexpr EffectType ofTheCar[] = {EffectType::TopSpeed, EffectType::Acceleration,
                                           EffectType::StaminaCapacity};
        if (std::ranges::find(ofTheCar, effect.effectType) != std::end(ofTheCar))
            Hub::CalculateReachableSpeed();
    }

    Inject<PerkManager> manager{this};
    Inject<Interfaces::ILevelSettingsProvider> levelSettings{this};
    Inject<Random> random{this};
    Inject<GenericParameter<float>> fuel{this, "Fuel"};
    Inject<GenericParameter<float>> staminaValue{this, "StaminaValue"};
    Inject<GenericParameter<bool>> staminaManipulation{this, "StaminaManipulation"};  // spare
    Inject<GenericParameter<int>> gear{this, "Gear"};
    Inject<GenericParameter<int>> nos{this, "Nos"};
    Inject<GenericParameter<int>> largeOvertake{this, "LargeOvertake"};  // spare

    using Live = Inject<GenericParameter<float>>;
    struct Watched {
        ConditionType type;
        Live parameter;
        float factor = 1;
    };
    // The listeners made in OnEnabled keep references to these entries, so they have to stay in
    // place as long as the component lives.
    const Watched watched[7]{{ConditionType::Fuel, Live(this, "Fuel")},
                             {ConditionType::FuelRate, Live(this, "FuelRate")},
                             {ConditionType::DriftAngle, Live(this, "PlayerCurrentDriftAngle")},
                             {ConditionType::Stamina, Live(this, "StaminaValue")},
                             {ConditionType::Speed, Live(this, "Speed"), 1.60934f},
                             {ConditionType::NormalizedSpeed, Live(this, "SpeedNormalization")},
                             {ConditionType::NormalizedDriftAngle, Live(this, "EaseDpn")}};
    /// Effects that others only ask for.
    using Switch = Inject<GenericParameter<bool>>;
    struct Flag {
        EffectType type;
        Switch parameter;
    };
    // The type is what UpdatePerkStatEffect searches for: an effect listed here becomes a plain on
    // or off, and its operation and value are not used.
    const Flag flags[7]{{EffectType::FreezeStamina, Switch(this, "FreezeStamina")},
                        {EffectType::CloseDrift, Switch(this, "CloseDrift")},
                        {EffectType::OvertakeCombo, Switch(this, "OvertakeCombo")},
                        {EffectType::PassUnderOvertake, Switch(this, "PassUnderOvertake")},
                        {EffectType::DownShift, Switch(this, "DownShift")},
                        {EffectType::DriftCombo, Switch(this, "DriftCombo")},
                        {EffectType::PerfectShift, Switch(this, "PerfectShift")}};

    // Held by pointer because a Run keeps a reference to its Work across waits, while a newly
    // learned perk may make the vector move its elements.
    std::vector<std::unique_ptr<Work>> _works;
    // Kept by type, not by perk: a Cooldown effect changes the pause for every perk of the same
    // type.
    std::map<PerkType, float> _cooldowns;  // seconds
};
REGISTER(PerkController)

}  // namespace PerkSystem
