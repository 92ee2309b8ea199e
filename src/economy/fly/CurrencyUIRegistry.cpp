/*
 * Keeps one counter for each pair of reward type and screen, filled by panels as they are created
 * and looked up by flights. A panel files its bindings under its own screen and spreads one for
 * event chests over the chest rewards of all weekends. Entries stay when their objects are gone,
 * so Find checks the references, while FindAll leaves that to its caller.
 */
#include "economy/fly/CurrencyUIRegistry.h"

#include "core/data/events/WeekendEvent.h"
#include "core/data/rewards/RewardKind.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"

REGISTER(UICurrencyPanel)

void CurrencyUIRegistry::Set(ScreenType screen, const CurrencyUIBinding& binding, RectTransform& parent) {
    // A later panel with the same type and screen replaces the entry, which brings fresh
    // references when a screen is created again.
    counters[{binding.type, screen}] = {binding, &parent};
}

const CurrencyUIRegistry::Counter* CurrencyUIRegistry::Find(RewardType type, ScreenType screen) const {
    const auto found = counters.find({type, screen});
    if (found == counters.end()) return nullptr;
    const Counter& counter = found->second;
    return counter.target && counter.counter && counter.parent ? &counter : nullptr;
}

std::vector<const CurrencyUIRegistry::Counter*> CurrencyUIRegistry::FindAll(RewardType type) const {
    std::vector<const Counter*> found;
    for (const auto& [place, counter] : counters)
        if (place.first == type) found.push_back(&counter);
    return found;
}

void UICurrencyPanel::OnCreated() {
    // Taken by value, as the loop over the weekends overwrites its type.
    for (CurrencyUIBinding binding : bindings) {
        if (!binding.isForEventChests) {
            Add(binding);
            continue;
        }
        for (const WeekendEvent* weekend : WeekendEvent::All()) {
            binding.type = weekend->chestReward;
            Add(binding);
        }
    }
}

void UICurrencyPanel::Add(const CurrencyUIBinding& binding) const {
    if (!RewardKind::Of(binding.type).hasCounter) {
        Log::Error("UICurrencyPanel: {} has nothing to count in {}", NameOf(binding.type), NameOf(screen));
    } else if (binding.target && binding.counter) {
        registry->Set(screen, binding, RectTransform::On(Object()));
    } else {
        Log::Warning("UICurrencyPanel: Missing target or counter for {} in {}", NameOf(binding.type),
                     NameOf(screen));
    }
}
